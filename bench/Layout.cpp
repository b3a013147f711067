/*
 * Times placement on a scroll view with nested layouts: a column of rows, each of which lays out
 * its own cells. List builds the tree and steps one frame, so a benchmark starts from a settled
 * state; its destructor removes the tree and steps again, so nothing is carried into the next run.
 * Loops with Canvas::UpdateAll measure layout alone, those with App::Step a whole undrawn frame.
 */
#include <benchmark/benchmark.h>

#include "engine/objects/App.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/LayoutGroup.h"
#include "engine/widgets/ScrollView.h"

// What placement and layout cost with n elements, without texts and without drawing.

namespace {
Object* Element(const char* name, Object* parent, Vec2 size) {
  Object* element = Object::Create(name, parent);
  element->MakeUi();
  element->SetSizeDelta(size);
  return element;
}

/// A scroll view with rows of ten elements each.
class List {
 public:
  explicit List(std::int64_t elements) {
    App::SkipDrawing(true);
    canvas->Add<Canvas>();
    Object* frame = Element("View", canvas, {600, 500});
    view = frame->Add<ScrollView>();
    // Starts without a height, which the fitter takes from the rows. The pivot at the top keeps
    // the first row in place while the content grows downwards.
    content = Element("Content", frame, {600, 0});
    content->SetPivot({0.5f, 1});
    content->Add<ColumnLayout>()->SetSpacing(4);
    content->Add<ContentFitter>();
    view->SetContent(content);
    // A row and its nine cells make ten elements. The division rounds down: 512 elements give 51
    // rows, 510 in truth.
    for (std::int64_t i = 0; i < elements / 10; ++i) AddRow();
    App::Step(1 / 60.0f);
  }
  ~List() {
    Object::DestroyNow(canvas);
    App::Step(0);
  }
  void AddRow() {
    Object* row = Element("Row", content, {600, 60});
    row->Add<RowLayout>()->SetPadding({4, 4, 4, 4});
    row->Add<Image>();
    for (int i = 0; i < 9; ++i) Element("Cell", row, {50, 50})->Add<Image>();
  }
  Object* const canvas = Element("Canvas", nullptr, {800, 600});
  ScrollView* view = nullptr;
  Object* content = nullptr;
};

void NothingChanges(benchmark::State& state) {
  const List list(state.range(0));
  for (auto _ : state) Canvas::UpdateAll();
}

void FrameOfRestingList(benchmark::State& state) {
  const List list(state.range(0));
  for (auto _ : state) App::Step(1 / 60.0f);
}

/// Scrolls, and reads every placement as drawing does.
void Scrolls(benchmark::State& state) {
  List list(state.range(0));
  float position = 0;
  for (auto _ : state) {
    // Moves a little in each round, so no frame finds the list at rest, and returns to 0 after
    // reaching the end.
    position = position < 1 ? position + 0.001f : 0;
    list.view->SetVerticalPosition(position);
    App::Step(1 / 60.0f);
    list.canvas->Walk(Search::ActiveOnly, [](Object* element) {
      benchmark::DoNotOptimize(element->ToWorld());
      return true;
    });
  }
  state.SetComplexityN(state.range(0));
}

void OneRowChanges(benchmark::State& state) {
  List list(state.range(0));
  float height = 50;
  for (auto _ : state) {
    // Switches between 40 and 50. Setting the same height again might count as no change, and a
    // cell inside a row inside the column lets the change travel through both layouts.
    list.content->Child(0)->Child(0)->SetHeight(height = 90 - height);
    Canvas::UpdateAll();
  }
  state.SetComplexityN(state.range(0));
}

void Opens(benchmark::State& state) {
  for (auto _ : state) {
    state.PauseTiming();
    List list(10);
    // Hidden while the remaining rows are added, so their layout falls into the timed part, when
    // the canvas is shown. One row exists already, hence the count from 1: for 100 elements nine
    // more are added.
    list.canvas->SetActive(false);
    for (std::int64_t i = 1; i < state.range(0) / 10; ++i) list.AddRow();
    state.ResumeTiming();
    list.canvas->SetActive(true);
    Canvas::UpdateAll();
    state.PauseTiming();
    benchmark::DoNotOptimize(list.content->Size());
    state.ResumeTiming();
  }
  state.SetComplexityN(state.range(0));
}
}  // namespace

// The library steps by powers of eight between the ends, so the sizes are 100, 512, 4096 and
// 10000.
BENCHMARK(NothingChanges)->Range(100, 10000);
BENCHMARK(FrameOfRestingList)->Range(100, 10000);
BENCHMARK(Scrolls)->Range(100, 10000)->Complexity(benchmark::oN);
BENCHMARK(OneRowChanges)->Range(100, 10000)->Complexity(benchmark::oN);
BENCHMARK(Opens)->Range(100, 10000)->Complexity(benchmark::oN);
