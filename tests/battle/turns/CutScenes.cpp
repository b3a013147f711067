/*
 * Checks that a battle halts while one unit is shown alone and then goes on with the right number
 * of turns. The tests recognise such a scene by which unit objects are active, and use the turns
 * of both sides added together as their clock. Each waits for the scene, notes the count, and then
 * plays or skips on until the count rises.
 */
#include "battle/model/InstantHero.h"
#include "battle/view/hud/rounds/UICutSceneSkillInfoManager.h"
#include "data/hero/DataHero_SkillBase.h"
#include "support/BattleHarness.h"

class CutScenes : public testing::Test {
 protected:
  bool IsAloneOnStage(const PlayerBase* unit) {
    // The unit itself has to be visible and all others hidden, so a stage on which nobody is shown
    // does not count.
    return std::ranges::all_of(app.Units().m_lPlayers,
                               [&](const PlayerBase* other) { return other->object->Active() == (other == unit); });
  }
  bool AreAllShown() {
    return std::ranges::all_of(app.Units().m_lPlayers, [](const PlayerBase* unit) { return unit->object->Active(); });
  }
  std::int32_t Turns() {
    return app.Battle().m_sBattleResultData->nMyUseTurnCount + app.Battle().m_sBattleResultData->nMonsterUseTurnCount;
  }
  /// Until its change of phase is being shown.
  PlayerBase& FightRaidBoss() {
    app.Begin({.stage = 120101});
    // Gives the player's units enough health to last until the boss changes his phase.
    for (const PlayerBase* unit : app.Units().m_lPlayers)
      if (unit->m_bPlayerTeam) unit->m_sInstantHero->m_nCurHP = unit->m_sInstantHero->m_nInitHP = 100'000;
    PlayerBase& boss = *app.Units().GetBossRaid();
    EXPECT_TRUE(app.PlayUntil([&] { return Turns() == 1 && app.Board().m_lMoveAbleHexs.size() > 1; }));
    app.Picture("Battle_Raid");
    EXPECT_TRUE(app.PlayUntil([&] { return IsAloneOnStage(&boss); }));
    return boss;
  }

  BattleHarness app;
};

TEST_F(CutScenes, ASkillIsShownAloneAndThenHitsOnce) {
  const std::int32_t hero = app.account.AddHero(9437, 5, 20)->HSN;
  app.Begin({.stage = 100104, .deck = {hero}}).m_bPassRandomPlayCutScene = true;
  const PlayerBase* unit = app.Units().GetPlayerTeamFirstPlayerBase();
  ASSERT_TRUE(app.PlayUntil([&] { return IsAloneOnStage(unit); }));
  // Noted while the scene is running. Damage must be the same once all units are back, and greater
  // when the turn has been counted.
  const std::int32_t damage = app.Battle().m_sBattleResultData->nMonsterTotalDamaged, turns = Turns();
  app.Run(0.9f);
  app.Picture("Battle_CutScene");
  ASSERT_TRUE(app.PlayUntil([&] { return AreAllShown(); }));
  EXPECT_EQ(app.Battle().m_sBattleResultData->nMonsterTotalDamaged, damage) << "its clip's mark is no hit";
  ASSERT_TRUE(app.PlayUntil([&] { return Turns() > turns; }));
  EXPECT_GT(app.Battle().m_sBattleResultData->nMonsterTotalDamaged, damage);
  EXPECT_EQ(Turns(), turns + 1);
}

TEST_F(CutScenes, TheRaidBossChangesItsPhaseAndTheFightGoesOn) {
  PlayerBase& boss = FightRaidBoss();
  const std::int32_t turns = Turns();
  app.Run(0.8f);
  app.Picture("Battle_Phase");
  ASSERT_TRUE(app.PlayUntil([&] { return Turns() > turns; }));
  EXPECT_TRUE(AreAllShown());
  EXPECT_EQ(boss.m_sInstantHero->m_nPhase_index, 2);
  // Phase 2 goes with the prefab at index 1.
  EXPECT_TRUE(boss.lChangeUnitPrefab[1]->Active());

  const Ref<Hex> before = boss.m_sBeforeMoveHex;
  // Once the boss has moved on, his parts must have come along and stand one step from him.
  ASSERT_TRUE(app.PlayUntil([&] { return boss.m_sBeforeMoveHex != before; }));
  for (const PlayerBase* unit : app.Units().m_lPlayers)
    if (unit->IsRaidPart()) EXPECT_EQ(MapManager::GetDistance(unit->m_sCurHex, boss.m_sCurHex), 1);
  app.Run(1.5f);
  app.Picture("Battle_Raging");
}

TEST_F(CutScenes, ASkippedChangeOfPhaseEndsOnce) {
  // Saved before the battle begins, so that it is already in place when the phase changes.
  PreLocalStatus::g_SelectStageInfo.SaveBossPhaseSkipStageIndex(120101);
  PlayerBase& boss = FightRaidBoss();
  const std::int32_t turns = Turns();
  // Nothing is stepped between the button and the check, so the skip has to bring all units back
  // at once. The exact turn count afterwards would show an end that was handled twice.
  UICutSceneSkillInfoManager::GetInstance()->OnButtonChangeUnitSkip();
  EXPECT_TRUE(AreAllShown());
  ASSERT_TRUE(app.PlayUntil([&] { return Turns() > turns; }));
  EXPECT_EQ(Turns(), turns + 1);
  EXPECT_EQ(boss.m_sInstantHero->m_nPhase_index, 2);
}
