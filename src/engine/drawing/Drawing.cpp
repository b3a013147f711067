#include <SDL_image.h>
#include <epoxy/gl.h>

#include <algorithm>
#include <utility>
#include <vector>

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/device/Device.h"
#include "engine/device/Window.h"
#include "engine/drawing/Bloom.h"
#include "engine/drawing/Breath.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/FrameParts.h"
#include "engine/drawing/PictureRate.h"
#include "engine/drawing/SceneRenderer.h"
#include "engine/drawing/Surface.h"
#include "engine/drawing/UiRenderer.h"
#include "engine/objects/App.h"
#include "engine/objects/Object.h"
#include "engine/widgets/UiChanges.h"

// Everything is drawn straight into the picture of the last frame, and only where it has changed: FrameParts.h tells
// how.

namespace {
Bounds WholeScreen() {
  return {0, 0, static_cast<float>(Device::ScreenWidth()), static_cast<float>(Device::ScreenHeight())};
}

bool HasScene() { return !SceneRenderer::IsEmpty() && !Camera::InDrawingOrder().empty(); }

/// What cameras leave of the screen when nothing stands before them.
Color Background() {
  Color color = Colors::black;
  for (const Camera* camera : Camera::InDrawingOrder())
    if (camera->ClearMode() == Camera::Clear::Color) color = camera->Background();
  return color.WithAlpha(1);
}

void Clear(Color color, GLbitfield what = GL_COLOR_BUFFER_BIT) {
  glClearColor(color.r, color.g, color.b, 1);
  glClear(what);
}

/// What cameras see, as far as it lies in that part of the picture.
void DrawScene(Surface::Picture picture, const Bounds& part, bool hasLand) {
  Surface::BeginScene(picture);
  if (!hasLand) Clear(Colors::black);
  const std::vector<Camera*>& cameras = Camera::InDrawingOrder();
  for (std::size_t i = 0; i < cameras.size(); ++i) {
    const Camera& camera = *cameras[i];
    if (i == 0 && hasLand) {
      SceneRenderer::DrawOnLand(part);
    } else {
      if (camera.ClearMode() == Camera::Clear::Color) Clear(camera.Background());
      if (camera.ClearMode() != Camera::Clear::Nothing) glClear(GL_DEPTH_BUFFER_BIT);
      SceneRenderer::Draw(i, part);
    }
    UiRenderer::Draw(camera, part);
  }
  Surface::EndScene(picture, part);
}

/// The glow of a scene spreads: it is drawn as a whole or not at all.
std::vector<const Bloom*> GlowsNow() {
  std::vector<const Bloom*> glows;
  for (const Camera* camera : Camera::InDrawingOrder())
    if (const Bloom* bloom = camera->object->Get<Bloom>(); bloom && bloom->Enabled()) glows.push_back(bloom);
  return glows;
}

/// All that can be seen on the screen, from back to front, until the next call.
struct Sight {
  std::vector<Shown> shown;
  bool hasScene = false, hasLand = false;
  const Shown* cover = nullptr;  // the lowest of it, when that hides all else

  void Gather(bool leavesOut = true) {  // what is covered
    shown.clear();
    UiRenderer::Update(leavesOut);
    UiRenderer::Gather(shown);
    const auto top = std::find_if(shown.rbegin(), shown.rend(), [](const Shown& one) { return one.isCover; });
    const bool isCovered = leavesOut && top != shown.rend();
    if (isCovered) shown.erase(shown.begin(), top.base() - 1);
    hasScene = !isCovered && HasScene();
    if (hasScene) GatherScene();
    cover = isCovered ? shown.data() : nullptr;
  }

 private:
  void GatherScene() {
    static std::vector<Shown> above;
    above.swap(shown);
    shown.clear();
    const std::vector<Camera*>& cameras = Camera::InDrawingOrder();
    for (std::size_t i = 0; i < cameras.size(); ++i) {
      SceneRenderer::Gather(i, *cameras[i], shown);
      UiRenderer::Gather(*cameras[i], shown);
    }
    shown.insert(shown.end(), above.begin(), above.end());
  }
};

/// Lets drawing go only to this part of the picture.
void Cut(const Bounds& part) {
  glEnable(GL_SCISSOR_TEST);
  glScissor(ToInt(part.left), ToInt(part.bottom), ToInt(part.right - part.left), ToInt(part.top - part.bottom));
}

/// What lies at the bottom: the scene, or nothing.
void DrawGround(Surface::Picture picture, const Bounds& part, const Sight& sight) {
  if (!sight.hasScene) return Clear(Background());
  DrawScene(picture, part, sight.hasLand);
  glDisable(GL_SCISSOR_TEST);
  for (const Bloom* glow : GlowsNow()) glow->Apply();
  Cut(part);
}

void DrawParts(const FrameParts& parts, const Sight& sight) {
  const Shown* const veil = parts.Veil();
  if (veil) {
    Surface::Begin(Surface::Picture::Below);
    for (const Bounds& part : parts.ChangedBelowVeil()) {
      Cut(part);
      DrawGround(Surface::Picture::Below, part, sight);
      UiRenderer::DrawOverScreen(part, sight.cover, veil);
    }
  } else {
    Surface::Drop(Surface::Picture::Below);
  }
  Surface::Begin(Surface::Picture::Frame);
  for (const Bounds& part : parts.Changed()) {
    Cut(part);
    if (veil)
      Surface::CopyBelow(part);
    else
      DrawGround(Surface::Picture::Frame, part, sight);
    UiRenderer::DrawOverScreen(part, veil ? veil : sight.cover, nullptr);
  }
  glDisable(GL_SCISSOR_TEST);
}

/// A driver makes code and takes memory for each kind of drawing when it first meets it, which would hold up the first
/// screen with a model, and the first battle. So it meets them before, one a frame, once the quality is settled.
void Rehearse() {
  constexpr std::size_t buffersTurn = 15, bloomTurn = buffersTurn + 1, firstKindsTurn = bloomTurn + 1;
  static int quality = 0;
  static std::size_t frames = 0;  // with that quality
  if (std::exchange(quality, Device::QualityLevel()) != Device::QualityLevel()) frames = 0;
  const std::size_t turn = frames++;
  if (turn == buffersTurn) {
    Surface::BeginScene(Surface::Picture::Frame);
  } else if (turn == bloomTurn && quality >= Surface::bestQuality) {
    Surface::Begin(Surface::Picture::Frame);
    Bloom::Rehearse();
  } else if (turn >= firstKindsTurn) {
    SceneRenderer::Rehearse(turn - firstKindsTurn);
  }
}

void DrawFrame() {
  if (!Surface::IsOpen() || !PictureRate::IsPictureDue()) return;
  if (!Window::IsHeadless()) Rehearse();
  static FrameParts parts;
  static Sight sight;
  static Breath breath;
  static UiVersions lastUi;
  static Color lastBackground;
  static std::uint64_t lastAge = 0;
  const Bounds models = SceneRenderer::DrawModelViews();
  const UiVersions ui = UiNow();
  const Color background = Background();
  const std::uint64_t age = Surface::Age();
  const bool isLost =
      !Surface::KeepFrame() || age != lastAge || background != lastBackground || ui.texturesGone != lastUi.texturesGone;
  if (isLost) parts.Forget();
  bool isChanged = false, isHeld = false;
  if (sight.hasScene || HasScene() || parts.IsForgotten() || ui != lastUi || !models.IsEmpty()) {
    const bool hadScene = sight.hasScene;
    sight.Gather();
    if (sight.hasScene != hadScene) parts.Forget();
    const bool isEarly = !parts.IsForgotten() && models.IsEmpty() && PictureRate::IsTooSoonForBreath();
    if (!breath.IsPictureDue(sight.shown, Clock::Stopwatch(), isEarly)) return;
    isHeld = !sight.cover && models.IsEmpty() && !PictureRate::IsPictureDueBehindShade() &&
             parts.HoldBehindShade(sight.shown);
    parts.Follow(sight.shown, models);
    isChanged = !parts.Changed().empty();
    float area = 0;
    for (const Bounds& part : parts.Changed()) area += part.Area();
    PictureRate::NoteChange(area / WholeScreen().Area());
    if (isChanged && sight.hasScene && !GlowsNow().empty()) {
      parts.Forget();
      parts.Follow(sight.shown, models);
    }
    sight.hasLand = sight.hasScene && SceneRenderer::PrepareLand(*Camera::InDrawingOrder().front());
    if (isChanged || !parts.ChangedBelowVeil().empty()) DrawParts(parts, sight);
  }
  UiRenderer::SplitAt(parts.Restless());
  if (!isHeld) lastUi = ui;  // else what was held would never be looked at again
  lastBackground = background;
  lastAge = age;
  static const std::vector<Bounds> nothing;
  Window::Present(isChanged ? parts.Changed() : nothing);
}

const AtPhase draw(Phase::Draw, 0, DrawFrame);
}  // namespace

void Surface::DrawProof() {
  Begin(Picture::Proof);
  UiRenderer::DrawAnew([] {
    Sight all;
    all.Gather(false);
    DrawGround(Picture::Proof, WholeScreen(), all);
    UiRenderer::DrawOverScreen(WholeScreen(), nullptr, nullptr);
  });
  glDisable(GL_SCISSOR_TEST);
}

bool Surface::Save(Pixels pixels, const std::string& file) {
  auto& [width, height, rgba] = pixels;
  const std::size_t row = std::size_t(width) * 4;
  for (int y = 0; y < height / 2; ++y)
    std::swap_ranges(rgba.begin() + row * y, rgba.begin() + row * (y + 1), rgba.begin() + row * (height - 1 - y));
  SDL_Surface* picture =
      SDL_CreateRGBSurfaceWithFormatFrom(rgba.data(), width, height, 32, static_cast<int>(row), SDL_PIXELFORMAT_RGBA32);
  const bool saved = picture && IMG_SavePNG(picture, file.c_str()) == 0;
  SDL_FreeSurface(picture);
  if (!saved) Log::Error("Could not save the frame to " + file + ": " + SDL_GetError());
  return saved;
}

bool App::SaveFrame(const std::string& file) {
  if (Surface::IsOpen()) return Surface::Save(Surface::Read(Surface::Picture::Frame), file);
  Log::Error("No frame to save: " + file);
  return false;
}
