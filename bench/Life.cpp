/*
 * Times the engine's bookkeeping without pictures: components called each frame, waiting and
 * running routines, and cards copied, destroyed, hidden and shown. The global operator new is
 * replaced by one that counts, so the frame benchmarks can also report allocations. Those build
 * their objects and hand over to Frames, which warms up, measures and then ends everything, so
 * their pointers are dead once it returns. The card benchmarks clean up themselves.
 */
#include <benchmark/benchmark.h>

#include <atomic>
#include <cstdlib>
#include <new>

#include "engine/objects/App.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Life.h"
#include "engine/objects/Object.h"

// Atomic because operator new can be called from several threads at once.
static std::atomic<long> allocations = 0;
// The standard array form calls this one, so arrays are counted too.
void* operator new(std::size_t size) {
  ++allocations;
  if (void* memory = std::malloc(size)) return memory;
  throw std::bad_alloc();
}
// The memory comes from malloc, so both the plain and the sized form have to give it back with
// free.
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, std::size_t) noexcept { std::free(memory); }

namespace {
class Worker : public Component {
 public:
  int frames = 0;
  Ref<Object> other;
  // With 21 characters it exceeds the 15 that libstdc++ keeps inside the string, so copying a
  // Worker costs an allocation.
  std::string text = "a text of some length";
  void OnFrame() override { ++frames; }
  void Describe(Fields& f) override { FIELDS(f, frames, other, text); }
  Routine Wait(float seconds) {
    for (;;) co_await Seconds(seconds);
  }
  Routine EachFrame() {
    // The increment runs after each resumption, so it counts the frames that the routine has
    // waited through.
    for (;; ++frames) co_await NextFrame();
  }
};
REGISTER_COMPONENT(Worker);
// Has no OnFrame of its own: the baseline against which Worker shows the cost of the call.
class Idle : public Component {};
REGISTER_COMPONENT(Idle);

/// Frames without drawing, in an empty world; tells how many allocations one of them needs.
void Frames(benchmark::State& state) {
  App::SkipDrawing(true);
  // What happens only in the first frames, such as starting new components, is done before the
  // count of allocations is read.
  for (int i = 0; i < 3; ++i) App::Step(0.001f);
  const long before = allocations;
  for (auto _ : state) App::Step(0.001f);
  // Divided by the number of iterations: 500 allocations in 1000 frames show as 0.5.
  state.counters["allocations"] =
      benchmark::Counter(static_cast<double>(allocations - before), benchmark::Counter::kAvgIterations);
  state.SetComplexityN(state.range(0));
  Life::EndAll();
}

template <class T>
void FrameOfObjects(benchmark::State& state) {
  Object* root = Object::Create("Root");
  for (std::int64_t i = 0; i < state.range(0); ++i) Object::Create("Child", root)->Add<T>();
  Frames(state);
}
BENCHMARK(FrameOfObjects<Idle>)->RangeMultiplier(10)->Range(100, 10000)->Complexity();
BENCHMARK(FrameOfObjects<Worker>)->RangeMultiplier(10)->Range(100, 10000)->Complexity();

void FrameOfWaitingRoutines(benchmark::State& state) {
  Worker* worker = Object::Create("Worker")->Add<Worker>();
  // A million seconds, at a thousandth per frame, is a billion frames, so none of these routines
  // wakes up while it is measured.
  for (std::int64_t i = 0; i < state.range(0); ++i) worker->Start(worker->Wait(1e6f));
  Frames(state);
}
BENCHMARK(FrameOfWaitingRoutines)->RangeMultiplier(10)->Range(10, 10000)->Complexity();

void FrameOfRunningRoutines(benchmark::State& state) {
  Worker* worker = Object::Create("Worker")->Add<Worker>();
  for (std::int64_t i = 0; i < state.range(0); ++i) worker->Start(worker->EachFrame());
  Frames(state);
}
BENCHMARK(FrameOfRunningRoutines)->RangeMultiplier(10)->Range(10, 10000)->Complexity();

Object* CardTemplate() {
  Object* card = Object::CreateTemplate("Card");
  for (int i = 0; i < 9; ++i) {
    Object* part = Object::CreateTemplate("Part");
    // Each part refers back to its card, so a copy has references within its own tree to deal
    // with.
    part->Add<Worker>()->other = card;
    part->SetParent(card);
  }
  return card;
}

/// A card of ten objects, copied, shown and destroyed with so many others.
void CopyAndDestroyCards(benchmark::State& state) {
  App::SkipDrawing(true);
  Object* card = CardTemplate();
  Object* list = Object::Create("List");
  for (auto _ : state) {
    for (std::int64_t i = 0; i < state.range(0); ++i) Object::Copy(card, list);
    list->DestroyChildren();
    // Timed as well, so destruction that the engine puts off until a frame is still counted.
    App::Step(0.001f);
  }
  state.SetComplexityN(state.range(0));
  Object::DestroyNow(card);
  Life::EndAll();
}
BENCHMARK(CopyAndDestroyCards)->RangeMultiplier(10)->Range(10, 1000)->Complexity();

void HideAndShow(benchmark::State& state) {
  Object* card = CardTemplate();
  Object* list = Object::Create("List");
  for (std::int64_t i = 0; i < state.range(0); ++i) Object::Copy(card, list);
  // No frame is stepped: this is the direct cost of SetActive, for one hiding and one showing
  // together.
  for (auto _ : state) {
    list->SetActive(false);
    list->SetActive(true);
  }
  state.SetComplexityN(state.range(0));
  Object::DestroyNow(card);
  Life::EndAll();
}
BENCHMARK(HideAndShow)->RangeMultiplier(10)->Range(10, 1000)->Complexity();
}  // namespace
