/*
 * Plays whole battles through the buttons and tiles a player would touch, and checks the state of
 * the battle as well as what the screen shows. A test begins a stage, waits until a button shows
 * that input is possible, then taps and lets time pass before it looks. The account data is static
 * and is changed directly where a test needs a certain hero or progress. Pictures are taken at
 * moments worth seeing.
 */
#include <gmock/gmock.h>

#include "battle/model/InstantHero.h"
#include "battle/view/hud/controls/ArrangementManager.h"
#include "battle/view/hud/controls/InGameOptionManager.h"
#include "battle/view/hud/controls/SkillManager.h"
#include "battle/view/hud/info/IngameInfoManager.h"
#include "battle/view/hud/info/SkillInfoManager.h"
#include "battle/view/hud/units/UITextOverlayManager.h"
#include "battle/view/hud/units/UIUnitOverlay.h"
#include "battle/view/scene/effects/OverlayManager.h"
#include "battle/view/scene/effects/SkillEffectManager.h"
#include "cards/hero/SlotSkillCard.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/drawing/Rendering.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "net/records/Decks.h"
#include "support/BattleHarness.h"
#include "support/Toasts.h"

namespace {
constexpr int storyStage = 100203, bossStage = 100106, arenaStage = 600100, raidStage = 120101;

/// Real battles, played with the pointer.
class Controls : public testing::Test {
 protected:
  // Starts at the lowest speed, which the test of the speed button relies on: its first tap has to
  // lead to x2.
  PlayerBase& BeginByHand(int stage) {
    app.Begin({.stage = stage, .isAutomatic = false, .speed = StageGameSpeedType::SPEED_1});
    return AwaitOwnTurn();
  }

  PlayerBase& AwaitOwnTurn() {
    // A visible PassBtn is the sign of the player's turn. The method returns a reference, so a
    // gtest ASSERT, which needs a void function, cannot be used and it throws instead.
    if (!app.PlayUntil([&] { return IsShown("PassBtn"); })) throw std::runtime_error("the player gets no turn");
    app.Run(1);
    return *app.Units().GetCurrentTurnPlayer();
  }

  void BeginArranging(int stage) {
    app.Begin({.stage = stage, .isAutomatic = false});
    // A failed ASSERT leaves only this helper; the calling test would go on.
    ASSERT_TRUE(app.PlayUntil([&] { return IsShown("StartBtn"); }));
  }

  bool IsShown(std::string_view path) { return app.At(path)->ActiveInHierarchy(); }

  static UnitList Side(bool isPlayers) {
    // Works on a copy, so that removing the dead and the other side leaves the battle's own list
    // alone.
    UnitList side = PlayerManager::GetAllUnit();
    std::erase_if(side, [&](const PlayerBase* unit) { return unit->m_bPlayerTeam != isPlayers || unit->bDead; });
    return side;
  }

  BattleHarness app;
};
}  // namespace

TEST_F(Controls, ThePlayerChoosesASkillSeesWhomItHitsAndStrikes) {
  PlayerBase* hero = &BeginByHand(storyStage);
  app.Picture("KxGamePlay02");
  // Relies on the marks of the current turn and skill, so it has to be asked again after either
  // changes.
  const auto inReach = [&]() -> PlayerBase* {
    for (PlayerBase* enemy : Side(false))
      if (enemy->m_sCurHex->m_bAttackable) return enemy;
    return nullptr;
  };
  // An enemy may be out of reach at first; passing gives the sides time to approach. Another hero
  // may have the next turn, so the pointer is renewed.
  while (!inReach()) {
    app.Tap("PassBtn");
    hero = &AwaitOwnTurn();
  }
  const auto& buttons = SkillManager::GetInstance()->buttonList;
  app.Tap(buttons[1]->object);
  EXPECT_EQ(hero->m_nSelectSkillID, buttons[1]->skillShowData->skillIndex);
  // Goes back to the first skill, so the reach is drawn for this one when the enemy is picked
  // below.
  app.Tap(buttons[0]->object);
  app.Run(1.5f);
  app.Picture("BattleHud_Reach");

  PlayerBase* enemy = inReach();
  // The first tap on an enemy only aims and shows the element icon; the second, below, strikes.
  app.TapTile(*enemy->m_sCurHex);
  app.Run(1.5f);
  EXPECT_TRUE(enemy->m_sUIUnitOverlay->object->Find("ElementRelationIcon")->Active());
  app.Picture("BattleHud_Aim");

  app.TapTile(*enemy->m_sCurHex);
  // The first number over a unit is the sign that the blow has landed.
  ASSERT_TRUE(
      app.RunUntil([] { return UITextOverlayManager::instance->object->Find("firstNumber", Search::ActiveOnly); }));
  EXPECT_FALSE(IsShown("PassBtn"));
  EXPECT_TRUE(SkillEffectManager::GetInstance()->object->Find<SpriteRenderer>(Search::ActiveOnly));
  app.Run(0.1f);
  app.Picture("BattleHud_Blow");
}

TEST_F(Controls, TheLookAtTheUnitsGivesTheTurnBackAsItWas) {
  PlayerBase& hero = BeginByHand(bossStage);
  // Picks a skill other than the first, so that a return to the first one would be noticed at the
  // end.
  app.Tap(SkillManager::GetInstance()->buttonList[1]->object);
  const int chosen = hero.m_nSelectSkillID;
  const HexList reach = app.Board().m_lMoveAbleHexs;

  app.Tap("InfoBtn");
  app.Run(1.5f);
  EXPECT_FALSE(IsShown("SkillManager"));
  PlayerBase& enemy = *Side(false).front();
  // Lowering the initial attack by 20 makes the current one 20 higher by comparison, hence +20;
  // raising the initial defence by 50 gives -50.
  enemy.m_nInitAtk -= 20;
  enemy.m_nInitDef += 50;
  app.TapPoint(TileTaps::FaceOf(enemy));
  EXPECT_EQ(IngameInfoManager::GetInstance()->m_sPlayerBase, &enemy);
  app.Tap("StatBtn");
  app.Tap("LeaderBtn");
  EXPECT_THAT(app.TextOf("m_sAttText"), testing::HasSubstr("+20"));
  EXPECT_THAT(app.TextOf("m_sDefText"), testing::HasSubstr("(-50)"));
  // Choosing a skill for the enemy in this view changes the enemy's selection; the hero's choice
  // and reach must survive it.
  app.Tap(app.At<SkillInfoManager>("sSkillManager")->buttonList[1]->object);
  EXPECT_EQ(enemy.m_nSelectSkillID, enemy.m_lSkillData[1].nSkillID);
  app.Run(1.5f);
  app.Picture("IngameInfoManager");

  app.Tap("IngameInfoManager/CloseBtn");
  app.Run(1);
  EXPECT_EQ(hero.m_nSelectSkillID, chosen);
  EXPECT_TRUE(SkillManager::GetInstance()->GetSelectSlot(1));
  EXPECT_EQ(app.Board().m_lMoveAbleHexs, reach);
  EXPECT_TRUE(IsShown("PassBtn"));
}

TEST_F(Controls, SpeedAndCameraGoRoundAndAutomaticPlayFinishesTheBattle) {
  BeginByHand(bossStage);
  // The fourth tap comes round to x2 again, so the time scale checked below is that of x2.
  for (const char* icon : {"i_x2", "i_x3", "i_x1", "i_x2"}) {
    app.Tap("SpeedBtn");
    EXPECT_EQ(app.At<Image>("SpeedBtn/Icon")->SpriteName(), icon);
  }
  EXPECT_FLOAT_EQ(Clock::TimeScale(), 1.75f);
  for (const int message : {21964, 21965, 21966}) {
    app.Tap("CameraBtn");
    EXPECT_EQ(TakeToast(), ResManagerMessage::GetMsg(message));
  }
  app.Tap("SettingBtn");
  app.Rest();
  app.Tap("m_3Set_Panel/Boss");
  app.Tap("KxGamePopup_IngameSetting/Ok");
  app.Rest();
  EXPECT_TRUE(app.Battle().checkGameInplayStatus());
  EXPECT_EQ(app.At<Image>("m_sAutoTargetIcon")->SpriteName(), "i_be_target_boss");

  app.Tap("AutoBtn");
  EXPECT_FALSE(IsShown("PassBtn"));
  ASSERT_TRUE(app.PlayUntil([] { return FindObject("UIBossUnitOverlay"); }, 300));
  // The condition never holds, so the battle simply plays on for the whole span before the
  // picture.
  app.PlayUntil([] { return false; }, 8);
  app.Picture("UIBossUnitOverlay");
  app.Finish();
}

struct SkillForSeveral {
  const char* name;
  int hero;
  std::size_t slot;
  // Enemies up to this distance must be hurt; 99 takes in the whole board.
  int steps;  // around the enemy that is aimed at
};
class ControlsOfSkills : public Controls, public testing::WithParamInterface<SkillForSeveral> {};

TEST_P(ControlsOfSkills, OneTapStrikesSeveralEnemies) {
  const SkillForSeveral& at = GetParam();
  const std::int32_t hsn = app.account.AddHero(at.hero, 3, 40)->HSN;
  // With a deck of one hero, each turn of the player belongs to it: the reference stays right and
  // no other hero adds wounds.
  app.Begin({.stage = storyStage, .deck = {hsn}, .isAutomatic = false, .speed = StageGameSpeedType::SPEED_1});
  PlayerBase& hero = AwaitOwnTurn();
  app.Tap(SkillManager::GetInstance()->buttonList[at.slot]->object);
  PlayerBase* aimed = nullptr;
  while (!aimed) {
    for (PlayerBase* enemy : Side(false))
      if (enemy->m_sCurHex->m_bAttackable) aimed = enemy;
    if (aimed) break;
    app.Tap("PassBtn");
    AwaitOwnTurn();
    // The skill is chosen anew in each turn, because the marks read above have to be those of this
    // skill.
    app.Tap(SkillManager::GetInstance()->buttonList[at.slot]->object);
  }
  app.TapTile(*aimed->m_sCurHex);
  ASSERT_TRUE(app.PlayUntil([&] { return hero.m_sAct == ACT::ATTACKHILIGHT; }));
  app.Picture(std::string("BattleHud_") + at.name);
  // Listed before the blow, so that enemies who die from it are still counted; isHurt takes an
  // empty reference as hurt.
  const UnitList enemies = Side(false);
  const auto around = std::ranges::count_if(enemies, [&](const Ref<PlayerBase>& enemy) {
    return MapManager::GetDistance(aimed->m_sCurHex, enemy->m_sCurHex) <= at.steps;
  });
  // With fewer than two enemies near the aim, the test would say nothing about a skill for
  // several.
  ASSERT_GE(around, 2);
  app.TapTile(*aimed->m_sCurHex);
  AwaitOwnTurn();
  const auto isHurt = [](const Ref<PlayerBase>& enemy) { return !enemy || enemy->GetHPPecent() < 100; };
  EXPECT_EQ(std::ranges::count_if(enemies, isHurt), around);
}
INSTANTIATE_TEST_SUITE_P(All, ControlsOfSkills,
                         testing::Values(SkillForSeveral{"LongNight", 1004, 2, 99},
                                         SkillForSeveral{"FallingStars", 9417, 2, 2}),
                         [](const auto& at) { return std::string(at.param.name); });

TEST_F(Controls, ASkillForAllAlliesShowsThemAll) {
  constexpr int maren = 1001, pia = 1005, dawnSong = 2;
  app.Begin({.stage = storyStage,
             .deck = {app.account.AddHero(pia, 3, 40)->HSN, app.account.AddHero(maren, 3, 40)->HSN},
             .isAutomatic = false,
             .speed = StageGameSpeedType::SPEED_1});
  PlayerBase* hero = &AwaitOwnTurn();
  // The order of turns need not follow the deck, so other heroes pass until this one acts.
  while (hero->m_sInstantHero->m_nHeroID != pia) {
    app.Tap("PassBtn");
    hero = &AwaitOwnTurn();
  }
  app.Tap(SkillManager::GetInstance()->buttonList[dawnSong]->object);
  app.TapTile(*hero->m_sCurHex);
  app.Run(1);
  app.Picture("BattleHud_DawnSong");
  // The icon must be on for the whole own side and off for the enemies, so one loop checks both.
  for (const PlayerBase* unit : PlayerManager::GetAllUnit())
    EXPECT_EQ(unit->m_sUIUnitOverlay->object->Find("ElementRelationIcon")->Active(), unit->m_bPlayerTeam);
}

TEST_F(Controls, ATapOnAutoDuringABlowIsIgnored) {
  BeginByHand(storyStage);
  app.Tap("AutoBtn");
  // Waits for a blow by the player's own side. Between turns there may be no current unit, hence
  // the check for null.
  ASSERT_TRUE(app.PlayUntil([&] {
    const PlayerBase* const unit = app.Units().GetCurrentTurnPlayer();
    return unit && unit->m_bPlayerTeam && unit->m_sAct == ACT::ATTACK;
  }));
  app.Tap("AutoBtn");
  EXPECT_TRUE(IsShown("m_sGameAutoOn"));
}

TEST_F(Controls, AutomaticPlayBegunWhileAimingLosesNoTurn) {
  constexpr int linden = 1003;
  app.Begin({.stage = storyStage,
             .deck = {app.account.AddHero(linden, 4, 40)->HSN},
             .seed = 7,
             .isAutomatic = false,
             .speed = StageGameSpeedType::SPEED_1});
  PlayerBase& hero = AwaitOwnTurn();
  const auto inReach = [&] {
    const UnitList enemies = Side(false);
    const auto found =
        std::ranges::find_if(enemies, [](const PlayerBase* enemy) { return enemy->m_sCurHex->m_bAttackable; });
    return found == enemies.end() ? nullptr : found->Get();
  };
  while (!inReach()) {
    app.Tap("PassBtn");
    AwaitOwnTurn();
  }
  app.TapTile(*inReach()->m_sCurHex);
  ASSERT_TRUE(app.PlayUntil([&] { return hero.m_sAct == ACT::ATTACKHILIGHT; }));
  // Both values are kept before the tap on AutoBtn, which may change the range at once.
  const std::int32_t turns = hero.m_nRunActionTurnCount, aimed = hero.m_nAttackRange;
  app.Tap("AutoBtn");
  ASSERT_NE(hero.m_nAttackRange, aimed) << "with this seed it chooses a skill for another distance";
  ASSERT_TRUE(app.PlayUntil([&] { return hero.m_nRunActionTurnCount > turns; }));
  // The turn has ended, and it ended with a skill used, not with the aim dropped and nothing done.
  EXPECT_TRUE(hero.m_bUsedSkill);
}

TEST_F(Controls, GivingUpAsksFirst) {
  BeginByHand(storyStage);
  const auto answer = [&](const std::function<void()>& with) {
    app.Tap("ExitBtn");
    app.Rest();
    // The battle takes no touches while the question is open. No and Escape both resume it; Yes
    // ends it as a defeat.
    EXPECT_EQ(app.Battle().GetGamePlayerStatus(), GamePlayStutas::NoTouch);
    with();
    app.Rest();
  };
  answer([&] { app.Tap("OpTypedPopup/Message/No"); });
  EXPECT_TRUE(app.Battle().checkGameInplayStatus());
  answer([&] { app.Type(Key::Escape); });
  EXPECT_TRUE(app.Battle().checkGameInplayStatus());
  answer([&] { app.Tap("OpTypedPopup/Message/Yes"); });
  EXPECT_EQ(app.Finish().eResult, _tagGAME_RESULT_TYPE::LOSE);
}

TEST_F(Controls, ABeginnerIsToldWhatOpensTheLockedButtons) {
  BeginByHand(storyStage);
  // Without any cleared stage the buttons count as locked: a tap brings a message, and the battle
  // goes on without a popup.
  BattleHarness::UserData::dStageClearGrades->Datas.Clear();
  for (const char* button : {"AutoBtn", "SettingBtn", "ExitBtn"}) {
    app.Tap(button);
    EXPECT_NE(TakeToast(), "") << button;
    EXPECT_TRUE(app.Battle().checkGameInplayStatus()) << button;
  }
  EXPECT_FALSE(InGameOptionManager::GetInstance()->m_bAuto);
}

TEST_F(Controls, HeroesAreSwappedBeforeTheBattleAndTheDeckRemembers) {
  BeginArranging(arenaStage);
  app.Run(1);
  app.Picture("ArrangementManager");
  PlayerBase &first = *Side(true).at(0), &second = *Side(true).at(1);
  // Both tiles are kept before the swap, since the units' own tiles change with it.
  const Ref<Hex> one = first.m_sCurHex, other = second.m_sCurHex;
  app.TapTile(*one);
  // Longer than the countdown, which in the raid test below has run out after 5.5 + 1.2. That the
  // hero's details still show proves that it stopped.
  app.Run(8);
  EXPECT_TRUE(IsShown("m_rfHeroInfo")) << "a touch ends the countdown";
  app.Picture("ArrangementManager_Picked");
  // A second tap on the same tile drops the selection, so the swap below starts afresh.
  app.TapTile(*one);
  EXPECT_FALSE(app.Board().GetSelectedRespawnHex());
  app.TapPoint(TileTaps::FaceOf(first));
  app.TapPoint(TileTaps::FaceOf(second));
  EXPECT_EQ(first.m_sCurHex, other);
  EXPECT_EQ(second.m_sCurHex, one);

  app.Tap("InfoBtn");
  app.Run(1);
  EXPECT_FALSE(IsShown("StartBtn"));
  app.Tap("IngameInfoManager/CloseBtn");
  app.Run(1);
  app.Tap("StartBtn");
  const auto deck = BattleHarness::UserData::sCharacterData->mStageDeckData->GetDataByStageIndex(arenaStage);
  // The deck is saved under the hero's own slot and holds the number of the tile it was moved to.
  EXPECT_EQ(deck->slotOrders[first.m_nInitSlot], other->m_nRespownNumber);

  AwaitOwnTurn();
  EXPECT_FALSE(IsShown("DrawBtn"));
  // DrawBtn is hidden at first. With only five turns left it appears, here after passing on to the
  // next own turn.
  TurnManager::GetInstance()->SetRemainTurn(5);
  app.Tap("PassBtn");
  AwaitOwnTurn();
  app.Picture("BattleHud_Arena");
  app.Tap("DrawBtn");
  app.Rest();
  app.Tap("OpTypedPopup/Message/Yes");
  EXPECT_EQ(app.PlayToEnd().eResult, _tagGAME_RESULT_TYPE::DRAW);
}

TEST_F(Controls, LeftAloneTheRaidBeginsByItself) {
  BeginArranging(raidStage);
  // No touch comes before this, so the countdown runs on to its last number and then starts the
  // battle without StartBtn.
  app.Run(5.5f);
  EXPECT_EQ(app.At<Image>("m_countIcon")->SpriteName(), "bg_automatic_nb_1");
  app.Run(1.2f);
  EXPECT_FALSE(IsShown("StartBtn"));
  AwaitOwnTurn();
  for (const bool isShown : {true, false}) {  // also without the counter of turns beside it
    app.Tap("PlayTimeArea");
    EXPECT_EQ(IsShown("PlayTimePanel"), isShown);
  }
  app.Tap("AutoBtn");
  app.Tap("HeroScoreManager/closeBtn");
  // Plays on long enough for automatic play to score; the total must then differ from 0.
  app.PlayUntil([] { return false; }, 15);
  EXPECT_NE(app.TextOf("m_ntTotalScore"), "0");
  app.Picture("UIBossRaidUnitOverlay");
}
