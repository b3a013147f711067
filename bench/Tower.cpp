#include <benchmark/benchmark.h>

#include "net/records/Account.h"
#include "net/records/Tower.h"
#include "support/GameHarness.h"
#include "ui/stack/Screens.h"

namespace {
/// The hundred floors, built anew each time: the longest frame of the opening, and the work of all until it stands.
void OpenTower(benchmark::State& state) {
  constexpr const char* tower = "KxGameScreen_TowerStageList";
  GameHarness game;
  game.Start();
  game.BackToLobby();
  game.Touch({"Adventure", "Tower/AreaButton", "KxGamePopup_TowerStageMode/Normal"});
  double longest = 0, frames = 0;
  for (auto _ : state) {
    state.PauseTiming();
    game.Settle();
    game.Back();
    if (game.Top() == tower) return state.SkipWithError("the tower stays open");
    ++NetworkModule::UserData::sTowerStageData->nTowerNormalFloor;
    state.ResumeTiming();
    double begin = Clock::Stopwatch();
    Screens::AddScreen(tower);
    do {
      game.Step();
      ++frames;
      const double now = Clock::Stopwatch();
      longest = std::max(longest, now - std::exchange(begin, now));
    } while (game.Top() != tower || game.Stack().m_IsBusy());
  }
  state.counters["frames"] = benchmark::Counter(frames, benchmark::Counter::kAvgIterations);
  state.counters["longest frame, ms"] = longest * 1000;
}
BENCHMARK(OpenTower)->Unit(benchmark::kMillisecond)->Iterations(20);
}  // namespace
