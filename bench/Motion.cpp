/*
 * Times App::Step over scenes of 100 to 10000 objects and lets the library fit the results to a
 * linear cost. Each benchmark builds its objects under one root, times frames of a sixtieth of a
 * second, then destroys the root and steps once more with no time passing. The animated objects
 * all share one controller and one clip, so what grows with n is the work per object.
 */
#include <benchmark/benchmark.h>

#include "engine/motion/Animator.h"
#include "engine/motion/Tween.h"
#include "engine/objects/App.h"
#include "engine/objects/Object.h"

// What a frame costs with n moving objects, without drawing.

namespace {
// Each of the three tracks goes from 0 to 1 at 0.2 s and back to 0 at 0.4 s, so a looping clip
// joins end to start without a jump.
Clip* Hop(bool loops) {
  Clip* clip = new Clip;
  clip->length = 0.4f;
  clip->loops = loops;
  for (const Clip::Target target : {Clip::Target::PositionY, Clip::Target::AngleX, Clip::Target::ScaleY})
    clip->tracks.push_back({"Body", target, Curve({{0, 0, 0, 0}, {0.2f, 1, 0, 0}, {0.4f, 0, 0, 0}}), {}});
  return clip;
}

void Animators(benchmark::State& state, bool loops) {
  App::SkipDrawing(true);
  const Ref<AnimatorController> controller = new AnimatorController;
  const Ref<Clip> clip = Hop(loops);
  controller->parameters = {{"attack", true, false}, {"die", false, false}};
  controller->states = {{"Idle", "", clip, 1}, {"Atk", "", clip, 1}, {"Die", "", clip, 1}};
  controller->transitions = {{"*", "Atk", 0, false, {{"attack", true}}}, {"*", "Die", 0, false, {{"die", true}}}};
  const Ref<Object> root = Object::Create("Bench");
  for (int i = 0; i < state.range(0); ++i) {
    Object* object = Object::Create("Token", root);
    Object::Create("Body", object);
    object->Add<Animator>()->SetController(controller);
  }
  // Sixty steps make one second, more than twice the 0.4 s of the clip, so one that does not loop
  // has run out before the timing starts.
  for (int i = 0; i < 60; ++i) App::Step(1 / 60.0f);
  for (auto _ : state) App::Step(1 / 60.0f);
  state.SetComplexityN(state.range(0));
  Object::DestroyNow(root);
  App::Step(0);
}
void MovingAnimators(benchmark::State& state) { Animators(state, true); }
void RestingAnimators(benchmark::State& state) { Animators(state, false); }

void Tweens(benchmark::State& state) {
  App::SkipDrawing(true);
  const Ref<Object> root = Object::Create("Bench");
  for (int i = 0; i < state.range(0); ++i)
    TweenPosition::Begin(Object::Create("Row", root), 1, {1, 1})->style = Tween::Style::PingPong;
  for (auto _ : state) App::Step(1 / 60.0f);
  state.SetComplexityN(state.range(0));
  Object::DestroyNow(root);
  App::Step(0);
}
}  // namespace

BENCHMARK(MovingAnimators)->Range(100, 10000)->Complexity(benchmark::oN);
BENCHMARK(RestingAnimators)->Range(100, 10000)->Complexity(benchmark::oN);
BENCHMARK(Tweens)->Range(100, 10000)->Complexity(benchmark::oN);
