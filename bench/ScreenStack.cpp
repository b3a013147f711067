/*
 * Drives a real RvSceneManager through opening and closing a popup, with two tiny scenes in place
 * of the game's own. The home screen has to stand first; then the popup is opened and closed once,
 * as often again as the argument says, and at last under the clock. Objects and scenes are counted
 * before and after the untimed rounds, and a difference fails the run.
 */
#include <benchmark/benchmark.h>

#include "bench/Client.h"
#include "engine/objects/Object.h"
#include "engine/objects/Scenes.h"
#include "support/TestScenes.h"
#include "ui/stack/RvSceneManager.h"

// What it costs to open and close a small popup, for the first time and after thousands of times.

namespace {
std::pair<int, int> CountObjectsAndScenes() {
  int objects = 0;
  WalkScenes(Search::All, [&](Object*) { return ++objects > 0; });
  return {objects, Scenes::Count()};
}

void PopupOpensAndCloses(benchmark::State& state) {
  const Client client;
  App::SkipDrawing(true);
  const TestScenes scenes(client.home, {{"Home", "<Screen name='Home' is='RvController'><Text text='Home'/></Screen>"},
                                        {"Ask",
                                         "<Popup name='Ask' is='RvController' size='420,260' title='Ask'>"
                                         "<Button text='Ok' anchor='bottom'/></Popup>"}});
  Scenes::Create("Bench");
  RvSceneManager* stack = Object::Create("Manager")->Add<RvSceneManager>();
  stack->Screen("Home");
  const auto rest = [&] {
    while (stack->m_IsBusy()) App::Step(0.1f);
  };
  const auto openAndClose = [&] {
    stack->PopUp("Ask");
    // Steps until the stack is no longer busy; only then can the check below tell whether the
    // popup is active.
    rest();
    if (!stack->IsSceneActive("Ask")) state.SkipWithError("the popup did not open");
    stack->Close();
    App::Step(0.1f);
  };
  rest();
  // This round comes before the count, so that what a first opening creates and keeps is not taken
  // for something left behind.
  openAndClose();
  const auto before = CountObjectsAndScenes();
  for (std::int64_t i = 0; i < state.range(0); ++i) openAndClose();
  if (CountObjectsAndScenes() != before) state.SkipWithError("popups leave something behind");
  for (auto _ : state) openAndClose();
}
BENCHMARK(PopupOpensAndCloses)->Arg(0)->Arg(10'000)->ArgName("opened")->Unit(benchmark::kMicrosecond)->Iterations(2000);
}  // namespace
