#include <SDL_image.h>
#include <epoxy/gl.h>

#include <algorithm>
#include <utility>
#include <vector>

#include "engine/base/Log.h"
#include "engine/device/Device.h"
#include "engine/device/Window.h"
#include "engine/drawing/Bloom.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/FrameParts.h"
#include "engine/drawing/PictureRate.h"
#include "engine/drawing/SceneRenderer.h"
#include "engine/drawing/Surface.h"
#include "engine/drawing/UiRenderer.h"
#include "engine/objects/App.h"
#include "engine/objects/Object.h"
#include "engine/widgets/UiChanges.h"

// A frame with a scene is drawn as a whole, with depth and smooth edges. Menus are drawn straight into the picture of
// the last frame, and only where they have changed: FrameParts.h tells how.

namespace {
Bounds WholeScreen() {
  return {0, 0, static_cast<float>(Device::ScreenWidth()), static_cast<float>(Device::ScreenHeight())};
}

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

void DrawScene() {
  Surface::BeginScene();
  Clear(Colors::black);
  for (const Camera* camera : Camera::InDrawingOrder()) {
    if (camera->ClearMode() == Camera::Clear::Color) Clear(camera->Background());
    if (camera->ClearMode() != Camera::Clear::Nothing) glClear(GL_DEPTH_BUFFER_BIT);
    SceneRenderer::Draw(*camera);
    UiRenderer::Draw(*camera);
  }
  Surface::EndScene();
  for (const Camera* camera : Camera::InDrawingOrder())
    if (const Bloom* bloom = camera->object->Get<Bloom>(); bloom && bloom->Enabled()) bloom->Apply();
}

/// Lets drawing go only to this part of the picture.
void Cut(const Bounds& part) {
  glEnable(GL_SCISSOR_TEST);
  glScissor(ToInt(part.left), ToInt(part.bottom), ToInt(part.right - part.left), ToInt(part.top - part.bottom));
}

void DrawMenus(const FrameParts& parts, Color background) {
  const Shown* const veil = parts.Veil();
  if (veil) {
    Surface::Begin(Surface::Picture::Below);
    for (const Bounds& part : parts.ChangedBelowVeil()) {
      Cut(part);
      Clear(background);
      UiRenderer::DrawOverScreen(part, nullptr, veil);
    }
  }
  Surface::Begin(Surface::Picture::Frame);
  for (const Bounds& part : parts.Changed()) {
    Cut(part);
    if (veil)
      Surface::CopyBelow(part);
    else
      Clear(background);
    UiRenderer::DrawOverScreen(part, veil, nullptr);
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
    Surface::BeginScene();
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
  static UiVersions lastUi;
  static Color lastBackground;
  const Bounds models = SceneRenderer::DrawModelViews();
  const bool hasScene = !SceneRenderer::IsEmpty() && !Camera::InDrawingOrder().empty();
  const UiVersions ui = UiNow();
  const Color background = Background();
  const bool isLost =
      !Surface::KeepPictures() || background != lastBackground || ui.texturesGone != lastUi.texturesGone;
  if (isLost || hasScene) parts.Forget();
  bool isChanged = hasScene;
  if (hasScene) {
    UiRenderer::Update();
    DrawScene();
    UiRenderer::DrawOverScreen(WholeScreen(), nullptr, nullptr);
  } else if (parts.IsForgotten() || ui != lastUi || !models.IsEmpty()) {
    parts.Follow(UiRenderer::Update(), models);
    DrawMenus(parts, background);
    isChanged = !parts.Changed().empty();
  }
  lastUi = ui;
  lastBackground = background;
  Window::Present(isChanged);
}

const AtPhase draw(Phase::Draw, 0, DrawFrame);
}  // namespace

void Surface::DrawProof() {
  Begin(Picture::Proof);
  Clear(Background());
  UiRenderer::DrawAnew();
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
