/*
 * Times what a text widget does: measuring, building its mesh, fitting its size, and being given
 * the text it already has. A last benchmark looks for the element under a point. All of them use
 * one Text in one headless client, so whatever a benchmark changes on it is still there for the
 * next.
 */
#include <benchmark/benchmark.h>

#include <string>

#include "engine/objects/App.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Pointer.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/TextLines.h"

namespace {
/// One headless client for all runs, with a text on a canvas.
Text& SharedText() {
  // The app is started by the first call only; later calls return the same widget. It is never
  // freed here, so the reference holds until the process ends.
  static Text* text = [] {
    App::Options options;
    options.headless = options.quiet = true;
    App::Start(options);
    Object* canvas = Object::Create("Canvas");
    canvas->MakeUi();
    canvas->Add<Canvas>();
    Object* element = Object::Create("Text", canvas);
    element->MakeUi();
    element->SetSizeDelta({400, 2000});
    return element->Add<Text>();
  }();
  return *text;
}

std::string Sample(std::int64_t letters) {
  constexpr std::string_view words = "영웅을 모아 battle에 나가자. <color=#ffcc00>勝利</color>は私たちのもの! ";
  // Whole phrases are added until the size is reached, so no character or color tag is cut in two.
  // The size counts UTF-8 bytes, not letters: one phrase has 90, so a request for 64 gives one
  // phrase and a request for 100 gives two.
  std::string text;
  while (std::int64_t(text.size()) < letters) text += words;
  return text;
}

void LayingOut(benchmark::State& state) {
  Text& text = SharedText();
  const std::string sample = Sample(state.range(0));
  for (auto _ : state) benchmark::DoNotOptimize(text.MeasureHeight(sample, {400, 0}));
  state.SetComplexityN(state.range(0));
}
BENCHMARK(LayingOut)->Range(64, 16384)->Complexity(benchmark::oN);

void BuildingTheMesh(benchmark::State& state) {
  Text& text = SharedText();
  text.SetText(Sample(state.range(0)));
  for (auto _ : state) {
    // Without this the mesh of the last round could be handed out again; marking the text dirty
    // makes each round pay for a new one.
    text.SetDirty();
    benchmark::DoNotOptimize(text.Mesh().vertices.data());
  }
}
BENCHMARK(BuildingTheMesh)->Range(64, 4096);

void BestFit(benchmark::State& state) {
  Text& text = SharedText();
  text.SetText("영웅을 모아 battle에 나가자");
  // The size is not put back at the end. A benchmark that needs the 400 by 2000 of SharedText must
  // be registered before this one or set it itself.
  text.object->SetSizeDelta({200, 30});
  text.SetBestFit(true, 10, 40);
  for (auto _ : state) {
    text.SetDirty();
    benchmark::DoNotOptimize(text.Mesh().vertices.data());
  }
  // Turned off again because the widget is shared, and later texts would otherwise be fitted as
  // well.
  text.SetBestFit(false, 10, 40);
}
BENCHMARK(BestFit);

void EqualText(benchmark::State& state) {
  Text& text = SharedText();
  text.SetText("00:59:59");
  for (auto _ : state) text.SetText("00:59:59");
}
BENCHMARK(EqualText);

/// The frontmost element under a point, among so many that lie elsewhere.
void HitTest(benchmark::State& state) {
  Object* canvas = Canvas::Above(SharedText().object)->object;
  Object* panel = Object::Create("Panel", canvas);
  panel->MakeUi();
  for (std::int64_t i = 0; i < state.range(0); ++i) {
    Object* element = Object::Create("Element", panel);
    element->MakeUi();
    element->SetSizeDelta({10, 10});
    element->Add<Image>();
  }
  for (auto _ : state) benchmark::DoNotOptimize(Pointers::HitAt({5, 5}));
  // The elements go before the next size runs, otherwise its count would include those of this
  // run.
  Object::DestroyNow(panel);
  App::Step(0);
  state.SetComplexityN(state.range(0));
}
BENCHMARK(HitTest)->Range(100, 10000)->Complexity(benchmark::oN);
}  // namespace
