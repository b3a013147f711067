#include <benchmark/benchmark.h>
#include <epoxy/gl.h>

#include "engine/widgets/ScrollView.h"
#include "modes/tower/TowerStageList.h"
#include "net/records/Account.h"
#include "net/records/Tower.h"
#include "support/GameHarness.h"
#include "ui/lists/Ringscroll.h"
#include "ui/stack/Screens.h"

namespace {
struct AtTheTower : GameHarness {
  static constexpr const char* screen = "KxGameScreen_TowerStageList";
  AtTheTower() {
    Start();
    BackToLobby();
    Touch({"Adventure", "Tower/AreaButton", "KxGamePopup_TowerStageMode/Normal"});
  }
};

/// The hundred floors, built anew each time: the longest frame of the opening, and the work of all until it stands.
void OpenTower(benchmark::State& state) {
  AtTheTower game;
  const char* const tower = game.screen;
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

/// From the foot to the roof by a third of a floor each frame, drawn, with the sky passing by.
void ScrollTower(benchmark::State& state) {
  constexpr int framesToTheTop = 300;
  AtTheTower game;
  ScrollView* const floors = FindObject(game.screen)->Find<TowerStageList>()->tabScroll->object->Get<ScrollView>();
  App::SkipDrawing(false);
  for (int frame = 0; frame < 30; ++frame) App::Step(game.frame);  // shaders and pictures are loaded
  for (int frame = 0; auto _ : state) {
    floors->SetNormalizedPosition({0, static_cast<float>(frame++ % framesToTheTop) / framesToTheTop});
    App::Step(game.frame);
    glFinish();
  }
}
BENCHMARK(ScrollTower)->UseRealTime()->Iterations(600)->Unit(benchmark::kMillisecond);
}  // namespace
