/*
 * Gives an account a thousand heroes and times the hero list on it. The account is filled before
 * Start, and the game then waits in the lobby. Opening is timed by hand, because its result is the
 * longest single frame; the other benchmarks open the list first and time one action with the
 * frame after it. Drawing is switched on only for scrolling.
 */
#include <benchmark/benchmark.h>
#include <epoxy/gl.h>

#include "cards/hero/HeroItemList.h"
#include "data/hero/DataHero_HeroBase.h"
#include "engine/widgets/ScrollView.h"
#include "net/records/Account.h"
#include "support/GameHarness.h"
#include "ui/stack/Screens.h"

// The list of a player with a thousand heroes. Opening, filtering and sorting may take two frames each, drawing aside.

namespace {
struct ThousandHeroes : GameHarness {
  static constexpr std::int32_t count = 1000;
  static constexpr const char* screen = "KxGameScreen_HeroList";

  ThousandHeroes() {
    account.sCharacterData->HeroInventorySlotLimitCount = count;
    // Goes through the hero table again and again until the count is reached, so it needs at least
    // one row with book 1. The inner check on held stops in the middle of a pass, at exactly 1000.
    // The second argument runs 3, 4, 5, 6 and over again.
    while (account.dHeroDatas->Datas.Count() < count)
      for (const auto& [id, row] : DataHero_HeroBase::Instance()->GetResEnumerator())
        if (const std::int32_t held = account.dHeroDatas->Datas.Count(); row->excelData.book == 1 && held < count)
          account.AddHero(id, 3 + held % 4);
    Start();
    BackToLobby();
  }
  HeroItemList* Open() {
    Screens::Screen(screen);
    Settle();
    return FindObject(screen)->Find<HeroItemList>();
  }
};

/// The longest frame between the request and the list at rest.
void OpenHeroList(benchmark::State& state) {
  ThousandHeroes game;
  for (auto _ : state) {
    double longest = 0, begin = Clock::Stopwatch();
    Screens::Screen(game.screen);
    for (int frame = 0; frame < 60; ++frame) {
      game.Step();
      const double now = Clock::Stopwatch();
      // The exchange stores now and returns the previous mark, so no time falls between two
      // frames. Marks at 0, 30 and 42 ms give frames of 30 and 12, and the longest stays 30. The
      // first frame includes the request for the screen.
      longest = std::max(longest, now - std::exchange(begin, now));
    }
    state.SetIterationTime(longest);
    game.BackToLobby();
  }
}
// Registered ahead of the ten-fold run and under its own name, so that what is loaded just once
// doesn't distort that average.
BENCHMARK(OpenHeroList)->UseManualTime()->Iterations(1)->Name("OpenHeroListFirst")->Unit(benchmark::kMillisecond);
BENCHMARK(OpenHeroList)->UseManualTime()->Iterations(10)->Unit(benchmark::kMillisecond);

void FilterHeroList(benchmark::State& state) {
  ThousandHeroes game;
  game.Open();
  Button* const element = FindObject(game.screen)->Find<Button>("BtnAttr_2");
  for (auto _ : state) {
    element->onClick();
    game.Step();
  }
}
BENCHMARK(FilterHeroList)->Unit(benchmark::kMillisecond);

void SortHeroList(benchmark::State& state) {
  ThousandHeroes game;
  HeroItemList* const list = game.Open();
  for (std::int32_t key = 0; auto _ : state) {
    // Runs through the keys 0 to 9, so no round asks for the order that the list already has from
    // the last one.
    list->SortSelectionChangedDropList(key++ % 10);
    game.Step();
  }
}
BENCHMARK(SortHeroList)->Unit(benchmark::kMillisecond);

/// By a third of a row each frame, drawn.
void ScrollHeroList(benchmark::State& state) {
  ThousandHeroes game;
  Object* const content = game.Open()->object->Find<ScrollView>()->Content();
  App::SkipDrawing(false);
  for (int frame = 0; frame < 30; ++frame) App::Step(1 / 60.0f);  // shaders and pictures are loaded
  for (float at = 0; auto _ : state) {
    content->SetAnchoredPosition({0, at = at < 9000 ? at + 33 : 0});
    App::Step(1 / 60.0f);
    // Waits for the renderer. Its work may run on other threads, which is why real time is
    // measured.
    glFinish();
  }
}
BENCHMARK(ScrollHeroList)->UseRealTime()->Unit(benchmark::kMillisecond);
}  // namespace
