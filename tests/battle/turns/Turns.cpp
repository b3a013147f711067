/*
 * Plays battles through a harness and checks how turns are counted, resolved and ended. A test
 * opens a battle with Begin, alters the units or the table of effects, lets time pass with
 * PlayToEnd, PlayUntil or Run, and then reads the result record, the units and the log.
 * Alterations come after Begin, since they reach the units through the running battle. The tests
 * of the turn counter call it directly instead of waiting for turns to be played.
 */
#include "battle/model/BattleView.h"
#include "battle/model/InstantHero.h"
#include "data/hero/DataHero_SkillBase.h"
#include "data/stage/DataStage_Arena_Stat_Adjust.h"
#include "engine/motion/Animator.h"
#include "engine/widgets/Text.h"
#include "support/BattleHarness.h"
#include "support/TableFile.h"

class Turns : public testing::Test {
 protected:
  // Hands over the unit together with its stats. The stats pointer is followed unchecked, so a
  // listed unit must already have them.
  template <class Change>
  void ForEachUnit(Change change) {
    for (PlayerBase* unit : app.Units().m_lPlayers) change(*unit, *unit->m_sInstantHero);
  }
  /// Every skill is shown by this row.
  void ShowAllSkillsBy(const std::string& columns) {
    // The columns are pasted in as bare JSON members, so callers pass them without braces or a
    // trailing comma. The row gets id 1, the id that the loop below writes into the skill slots.
    effects.emplace("DataVFX_VFX", R"([{"VFX_id":1,)" + columns + "}]");
    ForEachUnit([](PlayerBase& unit, InstantHero&) {
      for (UnitSkillData& slot : unit.m_lSkillData) slot.nVFXID = 1;
    });
  }
  static void Give(InstantHero& stats, const char* effect, float value, int turns) {
    stats.m_SystemEffects.AddBuff(stats, effect, value, 0, 0, turns, false, 0);
  }

  BattleHarness app;
  // Empty until a test replaces the table. Being declared after app, it is destroyed before it.
  std::optional<TableFile> effects;
};

TEST_F(Turns, TheFirstStagePlaysItself) {
  app.Begin({});
  const BattleResultData& result = app.PlayToEnd();
  EXPECT_EQ(result.eResult, _tagGAME_RESULT_TYPE::WIN);
  // What is left is the battle's m_nTurn less the turns of the player's own side: 30 with 8 used
  // would leave 22. Enemy turns do not enter into it.
  EXPECT_EQ(result.nTurn, app.Battle().m_nTurn - result.nMyUseTurnCount);
  EXPECT_EQ(app.Units().GetReaminHeroCount(false), 0);
  EXPECT_FALSE(app.Logged("tells no hit"));
}

TEST_F(Turns, TheFallenLeaveNoShadow) {
  app.Begin({.seed = 7});
  // Collected before the battle is played, while the enemies are still there to be asked. A
  // missing shadow counts as gone, so the check below tests for null first.
  std::vector<Ref<Object>> shadows;
  ForEachUnit([&](const PlayerBase& unit, InstantHero&) {
    if (!unit.m_bPlayerTeam) shadows.push_back(unit.m_sShadowSimple);
  });
  ASSERT_EQ(app.PlayToEnd().eResult, _tagGAME_RESULT_TYPE::WIN);
  for (const Object* shadow : shadows) EXPECT_FALSE(shadow && shadow->ActiveInHierarchy());
}

TEST_F(Turns, AMotionWithoutAMarkStillHits) {
  app.Begin({});
  // With this component off, the battle has to resolve hits without it and logs that. The win
  // shows that damage was still dealt.
  ForEachUnit([](PlayerBase& unit, InstantHero&) { unit.m_sUnitAction->SetEnabled(false); });
  EXPECT_EQ(app.PlayToEnd().eResult, _tagGAME_RESULT_TYPE::WIN);
  EXPECT_TRUE(app.Logged("tells no hit"));
}

TEST_F(Turns, AShotWithoutAProjectileStillHits) {
  app.Begin({});
  ShowAllSkillsBy(R"("VFX_type":1,"VFX_bullet":"Ef_None","VFX_my_node":6)");
  EXPECT_EQ(app.PlayToEnd().eResult, _tagGAME_RESULT_TYPE::WIN);
}

TEST_F(Turns, TwoVolleysAreResolvedOnce) {
  app.Begin({});
  ShowAllSkillsBy(R"("VFX_type":1,"VFX_bullet":"Ef_Arrow")");
  ForEachUnit([](PlayerBase& unit, InstantHero& stats) {
    // Cuts the list down to its first skill, so all attacks use the same one. The second argument
    // would only fill a longer list, but front() is evaluated anyway, so the list must not be
    // empty.
    unit.m_lSkillData.resize(1, unit.m_lSkillData.front());
    stats.m_nExtra_dmg_mul_double_atk = 10;
    // So much life that the first attack should fell nobody and its damage is booked in full.
    stats.m_nCurHP = stats.m_nInitHP = 1'000'000;
  });
  const BattleResultData& result = *app.Battle().m_sBattleResultData;
  ASSERT_TRUE(app.PlayUntil([&] { return result.nMaxDamage > 0; }));
  const PlayerBase& attacker = *app.Units().m_sAttackPlayer;
  // Read as soon as the first damage is booked, before the turn is counted. By the end it must
  // have risen by exactly one.
  const std::int32_t turns = attacker.m_nRunActionTurnCount;
  ASSERT_TRUE(app.PlayUntil([&] { return attacker.m_sAct == ACT::IDLE; }));
  // The damage of both sides together equals the largest single damage, so only one was booked.
  // Two of 500 would give 1000 against 500.
  EXPECT_EQ(result.nMonsterTotalDamaged + result.nMyTotalDamaged, result.nMaxDamage);
  // Leaves time for a late second volley to count the turn again.
  app.Run(0.3f);
  EXPECT_EQ(attacker.m_nRunActionTurnCount, turns + 1);
}

TEST_F(Turns, AnUnknownKindOfAttackEndsItsTurnAndTheLimitEndsTheBattle) {
  app.Begin({});
  ShowAllSkillsBy(R"("VFX_type":9)");
  // Eleven turns are still shown in white. No attack lands here, so only the counter running down
  // to 0 can end the battle.
  TurnManager::GetInstance()->SetRemainTurn(11);
  EXPECT_EQ(TurnManager::GetInstance()->m_sTextObject->GetColor(), Colors::white);
  const BattleResultData& result = app.PlayToEnd();
  EXPECT_EQ(result.eResult, _tagGAME_RESULT_TYPE::LOSE);
  EXPECT_EQ(result.nTurn, 0);
  EXPECT_EQ(result.nMonsterTotalDamaged, 0);
  EXPECT_EQ(TurnManager::GetInstance()->m_sTextObject->GetColor(), TurnManager::red);
  EXPECT_TRUE(app.Logged("has no usable row of effects"));
}

TEST_F(Turns, TheStunnedLoseTheirTurnsAndThePoisonedDieAtTheirStart) {
  app.Begin({});
  ForEachUnit([](PlayerBase& unit, InstantHero& stats) {
    // The stunned side cannot strike, so a win with a largest damage of 0 can only come from the
    // poison. As many enemy turns as enemies means that each of them fell on its first.
    Give(stats, unit.m_bPlayerTeam ? "State_stun" : "State_dot_dmg", 100, 9);
  });
  // Counted before play, because the number falls as they die.
  const auto enemies = app.Units().GetReaminHeroCount(false);
  const BattleResultData& result = app.PlayToEnd();
  EXPECT_EQ(result.eResult, _tagGAME_RESULT_TYPE::WIN);
  EXPECT_EQ(result.nMonsterUseTurnCount, enemies);
  EXPECT_EQ(result.nMaxDamage, 0);
  EXPECT_EQ(app.Units().GetTeamDeadCount(false), enemies);
}

TEST_F(Turns, NobodyIsPushedOntoTheArenasTower) {
  app.Begin({.stage = 600100});
  const Hex* tower = app.Units().m_lIncludeTowerPlayers.back()->m_sCurHex;
  // The hex so many columns before the tower in the same row. With the tower at X 10, a push from
  // 8 against 9 by one step would end on 10, which must be refused with null.
  const auto before = [&](int steps) { return app.Board().GetHex(tower->m_sMapPos.X - steps, tower->m_sMapPos.Y); };
  EXPECT_EQ(app.Board().GetKnockbackPos(before(2), before(1), 1), nullptr);
}

TEST_F(Turns, TheOfferToGiveUpHoldsTheBattleUntilItIsAnswered) {
  const BattleResultData& result = *app.Begin({}).m_sBattleResultData;
  const auto turns = [&] { return result.nMyUseTurnCount + result.nMonsterUseTurnCount; };
  const auto answer = [&](const char* button) {
    // If 4 turns are over now, the offer is made once the fifth has been counted, and a sixth must
    // not follow while the popup is open.
    const std::int32_t before = turns();
    ASSERT_TRUE(app.PlayUntil([&] { return turns() != before; }));
    View().OfferToGiveUp();
    EXPECT_FALSE(app.PlayUntil([&] { return turns() > before + 1; }, 5));
    app.Tap(button);
    app.Rest();
  };
  // The first answer must let the battle go on, or the second call would wait in vain for another
  // turn.
  answer("OpTypedPopup/No");
  answer("OpTypedPopup/Yes");
  EXPECT_EQ(app.Finish().eResult, _tagGAME_RESULT_TYPE::LOSE);
}

TEST_F(Turns, TheTenthLastTurnIsToldForTheSameRealTimeAtEverySpeed) {
  app.Begin({.isAutomatic = false});
  app.Run(8);  // the stage's own tip is over
  TurnManager& counter = *TurnManager::GetInstance();
  counter.SetRemainTurn(11);
  // The first call takes 11 to 10, which is still white; the second takes it to 9, the first
  // number in red.
  counter.TurnOver(true);
  EXPECT_EQ(counter.m_sTextObject->GetColor(), Colors::white);
  counter.TurnOver(true);
  EXPECT_EQ(counter.m_sTextObject->GetText(), "9");
  EXPECT_EQ(counter.m_sTextObject->GetColor(), TurnManager::red);
  // At a scale of 1 game time and real time would agree, and the times below would prove nothing.
  ASSERT_GT(Clock::TimeScale(), 1);
  app.Run(3.8f);
  EXPECT_GT(counter.m_sIngameText->GetColor().a, 0.9f);
  app.Picture("Battle_FewTurnsLeft");
  app.Run(1);
  EXPECT_EQ(counter.m_sIngameText->GetColor().a, 0);
  counter.DisibleIngameTip();
  EXPECT_FALSE(counter.m_sIngameText->object->ActiveInHierarchy());
}

TEST_F(Turns, NoOtherMessageCoversThatTheArenaGrowsFiercer) {
  app.Begin({.isAutomatic = false});
  app.Battle().m_eAreaModeType = AreaModeType::PVPDungeon;
  TurnManager& counter = *TurnManager::GetInstance();
  // The key of a row is the number of turns left, set just before the turn ends. Some keys may
  // also call for the counter's own message, and the row's text has to win.
  for (const auto& [left, row] : DataStage_Arena_Stat_Adjust::Instance()->GetResEnumerator()) {
    counter.SetRemainTurn(left);
    counter.TurnOver(true);
    EXPECT_EQ(counter.m_sIngameText->GetText(), row->excelData.arena_stat_message);
  }
}
