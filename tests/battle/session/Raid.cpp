// The raid's boss: his entrance, his parts and what he summons.
#include "battle/model/InstantHero.h"
#include "battle/view/scene/InGameCameraControl.h"
#include "cards/stage/StageEnemies.h"
#include "data/hero/DataHero_SkillBase.h"
#include "engine/drawing/Rendering.h"
#include "net/records/HeroShowData.h"
#include "support/BattleHarness.h"

TEST(RaidBoss, EntersWithACutSceneAndHasHisPartsAboutHim) {
  BattleHarness app;
  app.Open({.stage = 120101, .isAutomatic = false});
  // The entrance has a camera of its own. The usual one is kept to see first that another takes
  // over, and then that it is back by the time the heroes are arranged.
  const Camera* const usual = InGameManager::Instance()->gameCameraMain;
  ASSERT_TRUE(app.PlayUntil([&] { return Camera::Main() != usual; }));
  app.Run(0.6f);
  app.Picture("raid_entrance");
  ASSERT_TRUE(app.PlayUntil([&] { return app.Battle().GetGamePlayerStatus() == GamePlayStutas::Arrange; }));
  EXPECT_EQ(Camera::Main(), usual);

  const PlayerBase* const boss = app.Units().GetBossRaid();
  // Builds the boss a second time from the page shown before the battle. Attack and defence must
  // agree, so that the player is told the values he will really meet.
  InstantHero told;
  const Ptr<HeroShowData> page = StageEnemies::OfRaid(120101, 1, true);
  told.SetInstantHero(page, false, nullptr, nullptr, page->sHeroUnitData.get());
  EXPECT_EQ(std::pair(boss->m_nInitAtk, boss->m_nInitDef), std::pair(told.GetAtk(), told.GetDef()));
  // Starts with the boss's own hex. An insert fails when the hex is taken already, so no part may
  // share a place with him or with another part.
  std::set<const Hex*> taken = {boss->m_sCurHex.Get()};
  for (const Ref<PlayerBase>& unit : app.Units().m_lPlayers)
    if (unit->IsRaidPart()) EXPECT_TRUE(unit->m_sCurHex && taken.insert(unit->m_sCurHex.Get()).second);
  // Without this a boss with no parts at all would pass the loop above.
  EXPECT_GT(taken.size(), 1u);
}

TEST(RaidBoss, LeavesTheBoardLitAfterHisChangeOfPhase) {
  BattleHarness app;
  app.Begin({.stage = 120101, .speed = StageGameSpeedType::SPEED_1});
  // Enough health for the team to live until the boss changes his phase. Current and initial value
  // are set together, so they still count as unhurt.
  for (const PlayerBase* unit : app.Units().m_lPlayers)
    if (unit->m_bPlayerTeam) unit->m_sInstantHero->m_nCurHP = unit->m_sInstantHero->m_nInitHP = 100'000;
  const PlayerBase& boss = *app.Units().GetBossRaid();
  // True while the boss is the only unit whose object is active, which is how the change of phase
  // looks from outside. The test waits for it to begin and then to end before it measures the
  // light.
  const auto isAlone = [&] {
    return std::ranges::all_of(app.Units().m_lPlayers,
                               [&](const PlayerBase* unit) { return unit->object->Active() == (unit == &boss); });
  };
  ASSERT_TRUE(app.PlayUntil(isAlone));
  ASSERT_TRUE(app.PlayUntil([&] { return !isAlone(); }));
  app.Run(0.9f);
  EXPECT_NEAR(Lighting::Ambient().r, app.Units().m_InitRightColor.r, 0.01f);
}

TEST(RaidBoss, SummonsNoMoreThanHisSkillAllows) {
  BattleHarness app;
  app.Begin({.stage = 120101, .isAutomatic = false});
  const auto twoOfAtMostFour = DataHero_SkillBase::Instance()->GetResource(220140);
  // Offers five hexes, more than the four summoned that may live at once, so that the skill's
  // limit and not the lack of places stops the third call: 2, then 4, then still 4.
  for (std::int32_t row = 1; row <= 5; ++row) app.Board().m_lAttackTargetHexs.emplace_back(app.Board().GetHex(4, row));
  for (const std::int32_t alive : {2, 4, 4}) {
    app.Units().CreateSummonMonster(app.Units().GetBossRaid(), twoOfAtMostFour);
    EXPECT_EQ(app.Units().GetLiveSummonHeroCount(), alive);
  }
}

TEST(RaidBoss, DoesWhatHeHasShownAndLetsNoTurnPass) {
  const std::pair<std::int32_t, std::uint64_t> battles[] = {{120101, 1}, {120101, 2}, {120201, 1}, {120301, 1},
                                                            {120401, 1}, {120501, 1}};  // in the second he finds no way
  for (const auto& [stage, seed] : battles) {
    BattleHarness app;
    app.Begin({.stage = stage, .seed = seed});
    // Neither side may fall within the fourteen turns, so the team and the boss both get far more
    // health than they can lose.
    for (const PlayerBase* unit : app.Units().m_lPlayers)
      if (unit->m_bPlayerTeam) unit->m_sInstantHero->m_nCurHP = unit->m_sInstantHero->m_nInitHP = 1'000'000;
    PlayerBase& boss = *app.Units().GetBossRaid();
    boss.m_sInstantHero->m_nCurHP = boss.m_sInstantHero->m_nInitHP = 100'000'000;
    const auto acts = [&] { return app.Units().m_sCurrentPlayer == &boss && boss.m_sAct != ACT::IDLE; };
    for (int turn = 1; turn <= 14; ++turn) {
      SCOPED_TRACE(std::to_string(stage) + ", turn " + std::to_string(turn));
      std::int32_t shown = -1;
      // Polled until the boss acts. Up to then it keeps the slot announced over his head, so that
      // shown holds the last announcement before the act and stays -1 if there was none.
      const auto begins = [&] {
        if (acts()) return true;
        shown = boss.GetHeadsUpSkillSlot();
        return false;
      };
      ASSERT_TRUE(app.PlayUntil(begins));
      if (shown >= 0) EXPECT_EQ(boss.getSkillSlot(boss.m_nSelectSkillID), shown);
      // Read while he acts, as the place he came from. At the end of the turn he must have used a
      // skill or stand on another hex; a turn with neither would be lost.
      const Hex* const from = boss.m_sBeforeMoveHex;
      ASSERT_TRUE(app.PlayUntil([&] { return !acts(); }));
      EXPECT_TRUE(boss.m_bUsedSkill || boss.m_sCurHex.Get() != from);
    }
  }
}
