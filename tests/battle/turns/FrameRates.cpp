/*
 * Plays the same seeded battle at several frame lengths and speeds and compares the units as text
 * after turns, then the final result. The units are changed beforehand so that pushes,
 * provocations and counter-attacks occur and their delays compete closely. A second test sets the
 * delays of a death and of the end of a turn by hand and checks which comes first.
 */
#include "battle/model/InstantHero.h"
#include "data/hero/DataHero_SkillBase.h"
#include "support/BattleHarness.h"

namespace {
// Holds the state of the units as turns are counted, with the result as the last entry. The flags
// tell whether the run contained the events that make the comparison worth something.
struct Course {
  std::vector<std::string> turns;
  bool sawCounterAttack = false, sawProvoke = false, sawPush = false;
};

std::string StateOfUnits() {
  std::string all;
  // One line for each unit with what could differ between runs: place, health, gauge, turns taken,
  // skill cooldowns and running effects. Two runs agree only if these texts are equal.
  for (const PlayerBase* unit : BattleHarness::Units().m_lPlayers) {
    const InstantHero& stats = *unit->m_sInstantHero;
    all += Format("{0}{1}{2} at {3} health {4} gauge {5}", unit == BattleHarness::Units().m_sCurrentPlayer ? "*" : "",
                  unit->m_bPlayerTeam ? "hero" : "enemy", unit->m_nInitSlot, unit->m_sCurHex->m_sMapPos.ToString(),
                  stats.m_nCurHP, unit->m_nTurnValue);
    all += Format(" turns {0}", unit->m_nRunActionTurnCount);
    for (const UnitSkillData& slot : unit->m_lSkillData) all += Format(" {0}", slot.nRemainTurn);
    for (const auto& effect : stats.m_SystemEffects.GetSystemEffectList())
      all += Format(" {0}:{1}", effect->GetEffectID(), effect->GetRemainTurn());
    all += "\n";
  }
  return all;
}

template <class Test>
const DataHero_SkillBaseRow& AttackThat(Test fits) {
  // Takes the first active attack skill in the order of the table that fits, and throws if there
  // is none, so that no test goes on without the event it needs.
  for (const auto& [id, skill] : DataHero_SkillBase::Instance()->GetResEnumerator())
    if (skill->eSkillType == SkillType::Attack && !skill->excelData.is_passive && fits(*skill)) return *skill;
  throw std::runtime_error("the game has no such skill");
}

/// Everybody pushes, provokes and strikes back, and lasts long enough for it. The slots differ in their timing, so that
/// each race is run both ways and as a tie.
void MakeEventful(PlayerBase& unit) {
  const auto pushes = [](const DataHero_SkillBaseRow& skill) { return skill.eSkillPosType == SkillPosType::Knockback; };
  const auto provokes = [](const DataHero_SkillBaseRow& skill) {
    return skill.excelData.sub_act_system_efx[1] == "State_provoke";
  };
  // Leaves the first skill alone, so the list must not be empty. With the two added below, each
  // unit has exactly three.
  unit.m_lSkillData.resize(1, unit.m_lSkillData.front());
  for (const DataHero_SkillBaseRow* skill : {&AttackThat(provokes), &AttackThat(pushes)})
    unit.m_lSkillData.emplace_back(skill->excelData.id, 0, "", 0, false).nCoolTime = skill->excelData.skill_cool;
  // The text delay is 0.2 for all, while the motion delay is 0.19, 0.2 or 0.21, so the motion
  // comes before, with or after the text. Slot 4 gives variant 1: a tie at 0.2 and a turn end of
  // 1.0.
  const int variant = unit.m_nInitSlot % 3;
  for (UnitSkillData& slot : unit.m_lSkillData) {
    slot.nVFX_tg_text_delay = 0.2f;
    slot.lVFX_tg_motion_delay = {std::array{0.19f, 0.2f, 0.21f}[variant]};
    slot.nVFX_turnend_delay = std::array{1.02f, 1.0f, 1.45f}[variant];
  }
  InstantHero& stats = *unit.m_sInstantHero;
  stats.m_nState_revenge = 50;
  // The starting health is doubled first and the current health then set to it: 500 becomes 1000
  // for both, even if the enemy was already hurt.
  if (!unit.m_bPlayerTeam) stats.m_nCurHP = stats.m_nInitHP *= 2;
}

Course Play(float frame, StageGameSpeedType speed) {
  BattleHarness app;
  const BattleResultData& result =
      *app.Begin({.stage = 100104, .seed = 5, .speed = speed, .frame = frame}).m_sBattleResultData;
  Course course;
  std::int32_t turns = 0, round = 0;
  const auto watch = [&] {
    PlayerManager& units = app.Units();
    if (!app.Battle().m_bGameOver && std::exchange(round, app.Battle().m_nCurrentRoundStage) != round)
      for (PlayerBase* unit : units.m_lPlayers)
        if (round == 1 || !unit->m_bPlayerTeam) MakeEventful(*unit);
    if (std::exchange(turns, result.nMyUseTurnCount + result.nMonsterUseTurnCount) != turns)
      course.turns.push_back(StateOfUnits());
    // The flags only ever turn on, so an event that is seen in a single frame is enough.
    course.sawCounterAttack |= units.m_bRevengeAttackState;
    for (const PlayerBase* unit : units.m_lPlayers) course.sawProvoke |= unit->IsProvoked();
    // An attacker in the middle of his attack who is farther from his target than his range must
    // have pushed it away, for instance at distance 2 with a range of 1.
    if (PlayerBase* attacker = units.m_sAttackPlayer;
        attacker && attacker->m_sAct == ACT::ATTACK && units.m_sDefenderPlayer)
      course.sawPush |=
          MapManager::GetDistance(attacker->m_sCurHex, units.m_sDefenderPlayer->m_sCurHex) > attacker->m_nAttackRange;
    return result.nRound != 0;
  };
  EXPECT_TRUE(app.PlayUntil(watch, 900));
  EXPECT_GE(result.nRound, 2);
  course.turns.push_back(Format("result {0} turns {1} exp {2} silver {3} damage {4} {5} {6}",
                                static_cast<int>(result.eResult), result.nTurn, result.nGetMonsterRewardExp,
                                result.nGetMonsterRewardSilver, result.nMyTotalDamaged, result.nMonsterTotalDamaged,
                                result.nMaxDamage));
  return course;
}
}  // namespace

TEST(FrameRates, ASeedGivesTheSameBattleAtEveryRateAndSpeed) {
  // The events are checked in this run alone, as the others have to match it entry by entry.
  const Course smooth = Play(1.0f / 60, StageGameSpeedType::SPEED_1);
  EXPECT_TRUE(smooth.sawCounterAttack);
  EXPECT_TRUE(smooth.sawProvoke);
  EXPECT_TRUE(smooth.sawPush);
  for (const auto [frame, speed] : {std::pair{1.0f / 60, StageGameSpeedType::SPEED_3},
                                    {0.1f, StageGameSpeedType::SPEED_1},
                                    {0.1f, StageGameSpeedType::SPEED_3}}) {
    const Course other = Play(frame, speed);
    // A run with fewer entries makes at() throw. One with more fails too, because it has a state
    // of units where this one has its result.
    for (std::size_t turn = 0; turn < smooth.turns.size(); ++turn)
      ASSERT_EQ(other.turns.at(turn), smooth.turns[turn]) << "turn " << turn << " in frames of " << frame;
  }
}

// When the last death of a round is over first, the turn that caused it is never closed. Both take longer here than any
// text of the blow, and fall due in the same frame.
TEST(FrameRates, StatedSecondsOrderADeathAndTheEndOfItsTurn) {
  // Deaths take 2 seconds. A turn end of 2.0 still closes the turn, so the difference is 0; at
  // 2.02 the death is over first and one turn stays open.
  for (const auto [turnEnd, turnsNotClosed] : {std::pair{2.0f, 0}, {2.02f, 1}}) {
    BattleHarness app;
    GameManager& battle = app.Begin({.stage = 100104});
    battle.m_fDeadMotionDealy = 2;
    for (PlayerBase* unit : app.Units().m_lPlayers) {
      unit->m_lSkillData.resize(1, unit->m_lSkillData.front());
      unit->m_lSkillData.front().nVFX_turnend_delay = turnEnd;
      // With 1 health left, the enemies of the first round fall to any blow that does damage.
      if (!unit->m_bPlayerTeam) unit->m_sInstantHero->m_nCurHP = 1;
    }
    ASSERT_TRUE(app.PlayUntil([&] { return battle.m_nCurrentRoundStage == 2; }));
    app.Run(0.5f);
    std::int32_t closed = 0;
    for (const PlayerBase* unit : app.Units().m_lPlayers) closed += unit->m_nRunActionTurnCount;
    EXPECT_EQ(battle.m_sBattleResultData->nMyUseTurnCount - closed, turnsNotClosed) << turnEnd;
  }
}
