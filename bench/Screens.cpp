#include <benchmark/benchmark.h>
#include <epoxy/gl.h>

#include "bench/Client.h"
#include "engine/assets/Assets.h"
#include "engine/device/Window.h"
#include "engine/objects/Object.h"
#include "engine/objects/Scenes.h"
#include "engine/widgets/Canvas.h"

// What the fullest layout costs: the gallery, which shows some of everything. The lobby, which needs a session, is
// measured on the way there (bench/start).

namespace {
/// Stands still, with all its pictures.
struct Gallery : Client {
  Gallery() {
    Scenes::Load(name);
    while (!Scenes::Find(name) || Texture::AnyOnItsWay()) Draw();
    root = Scenes::Find(name)->Roots()[0];
    for (int i = 0; i < 120; ++i) Draw();  // what comes in has come in
  }
  static void Draw() {
    App::Step(1 / 60.0f);
    glFinish();
  }
  static constexpr const char* name = "Gallery";
  Ref<Object> root;
};

/// From the read layout to a screen that stands, without drawing.
void OpenGallery(benchmark::State& state) {
  const Gallery gallery;
  const Ref<Object> layout = Assets::Load<Object>(Gallery::name);
  App::SkipDrawing(true);
  for (auto _ : state) {
    Object* copy = Object::Copy(layout);
    Canvas::UpdateAll();
    Object::DestroyNow(copy);
    App::Step(0);
  }
}
BENCHMARK(OpenGallery)->Unit(benchmark::kMillisecond);

/// The window gets another width.
void LayOutGallery(benchmark::State& state) {
  const Gallery gallery;
  int width = 1138;
  for (auto _ : state) {
    Window::Resize(width = 2400 - width, 640);
    Canvas::UpdateAll();
  }
}
BENCHMARK(LayOutGallery)->Unit(benchmark::kMillisecond);

/// A frame in which only that moves what always does.
void DrawGallery(benchmark::State& state) {
  const Gallery gallery;
  for (auto _ : state) Gallery::Draw();
}
BENCHMARK(DrawGallery)->Unit(benchmark::kMillisecond);

/// All of the picture anew, as when a screen slides in.
void SlideGallery(benchmark::State& state) {
  const Gallery gallery;
  float step = 3;
  for (auto _ : state) {
    for (Canvas* canvas : Canvas::Below(gallery.root))
      for (Object* child : canvas->object->Children())
        child->SetAnchoredPosition(child->AnchoredPosition() + Vec2(step, 0));
    step = -step;
    Gallery::Draw();
  }
}
BENCHMARK(SlideGallery)->Unit(benchmark::kMillisecond);
}  // namespace
