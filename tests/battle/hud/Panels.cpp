/*
 * Checks the panels around the board: the skill buttons, the strip of coming turns, the damage
 * ranking of a raid and the round banner, along with the countdown of passive skills. The tests
 * drive the panels through their managers and through taps, and compare them with the battle's own
 * state once the animations have had time to end. Some of them disturb an animation halfway, by a
 * further update, a tap or hiding the panel, to see that it still comes to rest in the right
 * state.
 */
#include "battle/hud/HudOnBoard.h"
#include "battle/view/hud/controls/SkillManager.h"
#include "battle/view/hud/rounds/MissionManager.h"
#include "battle/view/hud/rounds/UIFX_ingame_round.h"
#include "battle/view/hud/rounds/UIObjectManager.h"
#include "battle/view/hud/turns/HeroScoreManager.h"
#include "battle/view/hud/turns/HeroTurnManager.h"
#include "battle/view/hud/turns/SlotHeroScoreCard.h"
#include "battle/view/hud/turns/SlotHeroTurn.h"
#include "battle/view/hud/units/SkillCards.h"
#include "cards/hero/SlotSkillCard.h"
#include "core/settings/UserPrefs.h"
#include "data/hero/DataHero_SkillBase.h"
#include "engine/motion/Tween.h"
#include "net/records/BattleReport.h"

using Panels = HudOnBoard;

TEST_F(Panels, APassiveCountsDownToItsTurn) {
  const struct {
    int condition;
    // The parameter 3 makes a cycle of three turns. Condition 16 first waits out the cycle and
    // reads 2, 1, 0, 2; condition 17 fires on the first turn and reads 0, 2, 1, 0. For condition 1
    // there is nothing to count.
    std::vector<int> left;  // by the unit's own turns
  } cases[] = {{16, {2, 1, 0, 2}}, {17, {0, 2, 1, 0}}, {1, {0, 0, 0, 0}}};
  for (const auto& c : cases) {
    const auto skill = DataHero_SkillBase::Instance()->GetResource(Skill(
        Format("is_passive=1 sub_act1_system_efx=Cnd_turn_start_evt_cast sub_act1_param1=3 sub_act1_condition_id={0}",
               c.condition)));
    for (int turns = 0; const int left : c.left)
      EXPECT_EQ(Hud::TurnsUntilPassive(*skill, turns++), left) << c.condition;
  }
}

TEST_F(Panels, ButtonsSkipLeaderSkillsAndRefuseWhatIsNotReady) {
  PlayerBase& hero = Named(Hero());
  // Of the five slots, 1 is a leader skill, 3 is cooling down and 4 is locked. The bar thus draws
  // three buttons, for slots 0, 2 and 3, so button 1 picks slot 2 and button 2 meets the cooldown.
  for (int slot = 0; slot < 5; ++slot) Teach(hero, Blow());
  hero.m_lSkillData[1].nLeaderSkill = 1;
  hero.m_lSkillData[4].m_bLock = true;
  hero.m_lSkillData[3].nRemainTurn = 2;
  hero.m_bAuto = false;
  hero.m_sAct = ACT::MOVEHILIGHT;
  hero.setSkillSlot(0);
  units->m_sCurrentPlayer = &hero;
  SkillManager& bar = *SkillManager::GetInstance();
  const auto slotAfterTap = [&](std::size_t button) {
    // Goes back to slot 0 before each tap, so that a refused tap reads as 0. The bar is told of
    // the unit again because the cases change its state in between.
    hero.setSkillSlot(0);
    bar.OnUnitSelected(&hero);
    app.Step();
    app.Tap(bar.buttonList[button]->object);
    return hero.getSkillSlot(hero.m_nSelectSkillID);
  };
  EXPECT_EQ(slotAfterTap(1), 0) << "before the battle";
  battle->m_bGameStart = true;
  EXPECT_EQ(slotAfterTap(1), 2);
  EXPECT_TRUE(bar.GetSelectSlot(1));
  EXPECT_EQ(bar.GetDrawCount(), 3);
  EXPECT_EQ(slotAfterTap(2), 0) << "cooling down";
  hero.m_sAct = ACT::MOVEING;
  EXPECT_EQ(slotAfterTap(1), 0) << "walking";
  hero.m_sAct = ACT::IDLE;
  EXPECT_EQ(slotAfterTap(1), 0) << "picked, but its turn has not begun";
  hero.m_sAct = ACT::MOVEHILIGHT;
  Stats(hero).m_nState_no_skilluse = 1;
  EXPECT_EQ(slotAfterTap(1), 0) << "sealed";
}

TEST_F(Panels, TheStripTellsTheForetoldTurnsHoweverItsUpdatesFall) {
  HeroTurnManager& strip = *HeroTurnManager::GetInstance();
  // The speeds 80, 115, 150 and 185 all differ, and the units alternate between the sides. With
  // four units in a strip of five, at least one unit has to appear twice.
  for (int i = 0; i < 4; ++i) Stats(Named(Unit(i % 2 == 0, i, 0), 1001 + i)).m_nTurnSpeed = 80 + 35 * i;
  const auto pick = [&] {
    // Ends the turn of the current unit by emptying its turn value before the next one is chosen;
    // otherwise it could be chosen again. After a death there is no current unit to empty.
    if (units->m_sCurrentPlayer) units->m_sCurrentPlayer->m_nTurnValue = 0;
    units->m_sCurrentPlayer = units->m_lPlayers.at(static_cast<std::size_t>(units->UpdateCurrentTurnIndex()));
    strip.UpdateHeroTurnUI();
  };
  const auto expectAtRest = [&](const char* when) {
    app.Run(1.5f);
    const UnitList foretold = units->GetPlayerTurnQueue(5);
    // Counting the slots under the strip and not just those in its list also finds any left over
    // from an interrupted move.
    EXPECT_EQ(strip.object->FindAll<SlotHeroTurn>().size(), 5u) << when;
    for (int i = 0; const SlotHeroTurn* slot : strip.m_slotHeroTurnList) {
      ASSERT_TRUE(slot) << when;
      EXPECT_EQ(slot->m_playerBase, foretold.at(static_cast<std::size_t>(i))) << when;
      EXPECT_TRUE(Near(slot->object->AnchoredPosition(), strip.GetHeroSlotRect(i)->AnchoredPosition())) << when;
      // The label counts from one, so the index is raised here, after its last use as an index.
      EXPECT_EQ(slot->object->Find<Text>()->GetText(), std::to_string(++i)) << when;
    }
  };
  pick();
  expectAtRest("at first");
  // These updates come 0.1 seconds apart, far less than the 1.5 seconds the strip gets to come to
  // rest.
  for (int i = 0; i < 5; ++i, app.Run(0.1f)) pick();
  expectAtRest("after hasty turns");
  pick();
  UIObjectManager::GetInstance()->SetObjectActive(false);
  // This turn is chosen while the layer is inactive, and the strip must have caught up with it
  // once the layer is back.
  pick();
  UIObjectManager::GetInstance()->SetObjectActive(true);
  expectAtRest("after a cut-scene");
  // The unit is kept by a reference of its own, as it is still needed after leaving the list. It
  // must be out of the list before the next pick, which would otherwise count it in.
  const Ref<PlayerBase> falls = strip.m_slotHeroTurnList[2]->m_playerBase;
  units->m_sCurrentPlayer = nullptr;
  std::erase(units->m_lPlayers, falls);
  Object::DestroyNow(falls->object);
  pick();
  expectAtRest("after a death");

  app.Tap("HeroTurnManager/closeBtn");
  app.Tap("HeroTurnManager/closeBtn");  // while it folds
  // The second tap had no effect: the stored value is 0 and not switched back. The default of 1
  // shows that it was really stored.
  EXPECT_EQ(GameUserData::UserPrefs::PreGetInt(HeroTurnManager::ON_OFF_KEY, 1), 0);
}

TEST_F(Panels, TheRaidRanksHeroesByTheirDamage) {
  HeroScoreManager& panel = *HeroScoreManager::GetInstance();
  for (int i = 0; i < 4; ++i) Named(Hero(i, 0), 1001 + i);
  battle->m_eAreaModeType = AreaModeType::BossRaidDungeon;
  panel.InitScoreUI();
  // The bars are measured against the best hero: 1000 gives 1.0 and 500 gives 0.5. Hero 4 has no
  // report but is still ranked, with 0.0, and of the two equal heroes 3 comes before 1.
  for (const auto& [hsn, damage] : {std::pair{1, 500}, {2, 1000}, {3, 500}})
    battle->AddBattleReportData(true, hsn, _tagBattleReportType::Attack_Normal_RaidBoss, damage);

  app.Step();
  app.Tap("HeroScoreManager/closeBtn");
  panel.object->SetActive(false);  // in the middle of unfolding
  panel.object->SetActive(true);
  // Unfolding was cut off by hiding the panel, yet a second later the cards and bars must be
  // complete.
  app.Run(1);
  std::string ranking;
  for (const SlotHeroScoreCard* card : panel.object->FindAll<SlotHeroScoreCard>(Search::ActiveOnly))
    ranking += Format("{0}:{1:F1} ", card->m_nHSN, card->object->Find<Slider>()->Value());
  EXPECT_EQ(ranking, "2:1.0 3:0.5 1:0.5 4:0.0 ");
  EXPECT_EQ(app.TextOf("m_ntTotalScore"), "2,000");
  app.Picture("HeroScoreManager");
  app.Tap("HeroScoreManager/closeBtn");
  app.Run(1);
  EXPECT_FALSE(IsShown("m_bestScorePanel"));
}

TEST_F(Panels, TheBannerOfAGuildDungeonRunsThroughSkippedRounds) {
  battle->m_eAreaModeType = AreaModeType::GuildDungeon;
  battle->m_nPrevRoundStage = 3;
  UIObjectManager::GetInstance()->CreateRound(6, 100);
  app.Run(1.2f);
  std::string numbers;
  for (const Text* number : app.At("NumberPanel")->FindAll<Text>()) numbers += number->GetText();
  // The banner goes from round 3 to round 6. Its number texts, joined in the order they are found,
  // hold the 4, 5 and 6 it runs through and then a 3.
  EXPECT_EQ(numbers, "4563");
  EXPECT_EQ(app.TextOf("JumpText"), ResManagerMessage::GetMsg(21345, 3));
  app.Picture("UIFX_ingame_round_guild");
  app.Run(1);
  EXPECT_FALSE(FindInScenes<UIFX_ingame_round>());
}
