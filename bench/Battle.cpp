#include <benchmark/benchmark.h>
#include <epoxy/gl.h>

#include "battle/model/InstantHero.h"
#include "support/BattleHarness.h"

// The real scene with its HUD, against the stand-in. Loading and the result's answer are left out.

namespace {
constexpr std::int32_t crowdedStage = 100105;

/// Nobody falls and the turns don't run out, so the board stays as full as it is.
void KeepFighting() {
  for (const PlayerBase* unit : BattleHarness::Units().m_lPlayers)
    unit->m_sInstantHero->m_nCurHP = unit->m_sInstantHero->m_nInitHP = 10'000'000;
  TurnManager::GetInstance()->SetRemainTurn(1'000'000);
}

std::int32_t TurnsTaken() {
  const BattleResultData& result = *BattleHarness::Battle().m_sBattleResultData;
  return result.nMyUseTurnCount + result.nMonsterUseTurnCount;
}

/// Undrawn, at the fastest speed, in frames of a tenth of a second.
void BattleTurn(benchmark::State& state) {
  BattleHarness app;
  app.Begin({.stage = crowdedStage});
  KeepFighting();
  for (auto _ : state)
    for (const std::int32_t before = TurnsTaken(); TurnsTaken() == before;) app.Step(0.1f);
  state.counters["turns"] = benchmark::Counter(static_cast<double>(state.iterations()), benchmark::Counter::kIsRate);
}
BENCHMARK(BattleTurn)->Unit(benchmark::kMillisecond)->Iterations(1000);

/// Skill, ranges and way of each unit in turn, while the teams are still far apart and the searches are longest.
void BattleDecision(benchmark::State& state) {
  BattleHarness app;
  app.Begin({.stage = crowdedStage});
  PlayerManager& units = app.Units();
  std::size_t next = 0;
  for (auto _ : state) {
    PlayerBase& unit = *(units.m_sCurrentPlayer = units.m_lPlayers[next++ % units.m_lPlayers.size()]);
    unit.InitState();
    unit.setSkillSlot(unit.getAutoPlayerSkillSlot());
    app.Board().DrawMoveHexbyMoveRange(&unit, unit.m_sInstantHero->GetMoveRange(&unit), false);
    unit.AIProc();
  }
}
BENCHMARK(BattleDecision)->Unit(benchmark::kMillisecond)->Iterations(1000);

/// A drawn frame of a fight between all that the stage holds, at 1138 × 640.
void BattleFrame(benchmark::State& state) {
  BattleHarness app;
  app.Begin({.stage = crowdedStage, .speed = StageGameSpeedType::SPEED_1});
  KeepFighting();
  App::SkipDrawing(false);
  for (int i = 0; i < 60; ++i) App::Step(Harness::frame);
  for (auto _ : state) {
    App::Step(Harness::frame);
    glFinish();
  }
  state.counters["units"] = static_cast<double>(app.Units().m_lPlayers.size());
}
BENCHMARK(BattleFrame)->Unit(benchmark::kMillisecond)->Iterations(600)->UseRealTime();
}  // namespace
