/*
 * Builds a scene in a headless window and times App::Step on it: a canvas of list rows that
 * scrolls, rests or changes its tree, or a lit board of tiles under a camera. Rows steps one frame
 * before it returns, so the first layout of the list stays outside the timed loop. Where a
 * benchmark calls Finish after the step, the rendering itself is inside the measured time. End
 * comes last in each benchmark, since the next one opens a window of its own.
 */
#include <benchmark/benchmark.h>
#include <epoxy/gl.h>

#include <string>

#include "engine/device/Window.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/Font.h"
#include "engine/drawing/Rendering.h"
#include "engine/objects/App.h"
#include "engine/objects/Life.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"

// What a drawn frame costs with n elements on the screen's size of a phone, the software renderer's work included.

namespace {
constexpr float frame = 1 / 60.0f;

Object* Element(Object* parent, Rect place) {
  Object* made = Object::Create("Element", parent);
  made->MakeUi();
  // Both anchors and the pivot sit in the same corner, so the size delta is the size itself and x
  // and y are plain offsets from the parent's corner.
  made->SetAnchors({0, 0}, {0, 0});
  made->SetPivot({0, 0});
  made->SetSizeDelta(place.Size());
  made->SetAnchoredPosition({place.x, place.y});
  return made;
}

/// Rows with a frame, an icon, a button and three texts, in a masked window. The list itself.
Object* Rows(int count) {
  App::Options options;
  options.headless = true;
  if (!Window::Open(options)) return nullptr;
  Object* canvas = Object::Create("Canvas");
  canvas->Add<Canvas>();
  Element(canvas, {0, 0, 1138, 640})->Add<Image>()->SetColor({0.1f, 0.12f, 0.2f});
  Object* window = Element(canvas, {100, 20, 938, 600});
  window->Add<RectMask>();
  // The mask is 600 high and a row takes 60, so about ten rows are in view whatever the count; the
  // others test how well hidden rows are passed over.
  Object* list = Element(window, {0, 0, 938, 60.0f * static_cast<float>(count)});
  for (int i = 0; i < count; ++i) {
    Object* row = Element(list, {0, 60.0f * static_cast<float>(i), 938, 56});
    row->Add<Image>()->SetColor({0.2f, 0.25f, 0.4f});
    Element(row, {6, 6, 44, 44})->Add<Image>()->SetColor({0.9f, 0.7f, 0.3f});
    Element(row, {800, 8, 120, 40})->Add<Image>()->SetColor({0.3f, 0.45f, 0.8f});
    for (const float x : {60.0f, 400.0f, 800.0f}) {
      Text* text = Element(row, {x, 8, 330, 40})->Add<Text>();
      text->SetSize(18);
      text->SetAlignment(TextAnchor::MiddleLeft);
      // The number makes the strings differ from row to row, and the Hangul needs glyphs beyond
      // the Latin ones.
      text->SetText("영웅 Hero " + std::to_string(i));
    }
  }
  App::Step(frame);
  return list;
}

void Finish() {
  // Reading a pixel back into memory can't return before the frame is rendered. Without it the
  // time would cover little more than handing over the commands.
  std::uint32_t pixel = 0;
  glReadPixels(0, 0, 1, 1, GL_RGBA, GL_UNSIGNED_BYTE, &pixel);
  benchmark::DoNotOptimize(pixel);
}

// The objects end while the window is still open; closing it first would take the GL context away
// from under them.
void End() {
  Life::EndAll();
  Window::Close();
}

void ScrollRows(benchmark::State& state) {
  Object* list = Rows(static_cast<int>(state.range(0)));
  float at = 0;
  for (auto _ : state) {
    at += 7;
    // Starts over once the last row is in view. With 20 rows the list is 1200 high, so the offset
    // climbs to 595 and the next step, 602, becomes 0.
    if (at > list->Size().y - 600) at = 0;
    list->SetAnchoredPosition({0, -at});
    App::Step(frame);
    Finish();
  }
  state.SetComplexityN(state.range(0));
  End();
}
BENCHMARK(ScrollRows)->Arg(20)->Arg(100)->Arg(500)->Arg(1500)->Unit(benchmark::kMillisecond)->Complexity();

void StillRows(benchmark::State& state) {
  Rows(static_cast<int>(state.range(0)));
  // Nothing is changed and no pixel is read back: this is the cost of the step alone.
  for (auto _ : state) App::Step(frame);
  state.SetComplexityN(state.range(0));
  End();
}
BENCHMARK(StillRows)->Arg(20)->Arg(100)->Arg(500)->Arg(1500)->Unit(benchmark::kMicrosecond)->Complexity();

/// A row appears: the tree of all canvases is walked again.
void ChangedTree(benchmark::State& state) {
  Object* list = Rows(static_cast<int>(state.range(0)));
  bool shown = false;
  for (auto _ : state) {
    // The first row starts visible, so the first round hides it and later ones alternate. Every
    // round is thus a real change.
    list->Child(0)->SetActive(shown);
    shown = !shown;
    App::Step(frame);
    Finish();
  }
  state.SetComplexityN(state.range(0));
  End();
}
BENCHMARK(ChangedTree)->Arg(20)->Arg(100)->Arg(500)->Arg(1500)->Unit(benchmark::kMillisecond)->Complexity();

/// A battle board: n tiles, a token on every sixth, light and smooth edges.
void Board(benchmark::State& state) {
  App::Options options;
  options.headless = true;
  if (!Window::Open(options)) return;
  Object* eye = Object::Create("Camera");
  eye->SetPosition({0, 9, -11});
  eye->SetAngles({40, 0, 0});
  eye->Add<Camera>();
  Object::Create("Sun")->Add<Light>();
  const Ref<Mesh> hexagon = Mesh::Hexagon(0.95f, 0.2f), disc = Mesh::Disc(0.6f, 0.1f);
  const Ref<Material> ground = Material::Create("Lit"), token = Material::Create("Lit");
  ground->SetColor("_Color", {0.4f, 0.6f, 0.4f});
  const int columns = 12;
  for (int i = 0; i < state.range(0); ++i) {
    Object* tile = Object::Create("Tile");
    const int row = i / columns;
    // Twelve tiles to a row, centred, with odd rows shifted by half a tile. Tile 13 is in row 1,
    // column 1: x = (1 - 6 + 0.5) * 1.732 = -7.794 and z = (1 - 5) * 1.5 = -6.
    tile->SetPosition({(static_cast<float>(i % columns - columns / 2) + (row % 2 ? 0.5f : 0)) * 1.732f, -0.2f,
                       static_cast<float>(row - 5) * 1.5f});
    MeshRenderer* renderer = tile->Add<MeshRenderer>();
    renderer->mesh = hexagon;
    renderer->SetSharedMaterial(ground);
    if (i % 6 != 0) continue;
    MeshRenderer* unit = Object::Create("Unit", tile)->Add<MeshRenderer>();
    // Relative to the tile, which lies at -0.2, so the token stands at height 0.
    unit->object->SetLocalPosition({0, 0.2f, 0});
    unit->mesh = disc;
    unit->SetSharedMaterial(token);
  }
  for (auto _ : state) {
    App::Step(frame);
    Finish();
  }
  End();
}
BENCHMARK(Board)->Arg(120)->Arg(600)->Unit(benchmark::kMillisecond);
}  // namespace
