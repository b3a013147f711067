/*
 * Draws the frame in the Draw phase and redraws only what changed. DrawFrame compares the inputs
 * with those of the last frame, gets the changed parts from UiRenderer, and draws cameras and then
 * UI into each part. Under a veil the lower layers go into a kept target first and are copied from
 * there. App::SaveFrame reads the frame target back and writes it as a PNG.
 */
#include <SDL_image.h>
#include <epoxy/gl.h>

#include <algorithm>
#include <vector>

#include "engine/App.h"
#include "engine/Camera.h"
#include "engine/Device.h"
#include "engine/Log.h"
#include "engine/SceneRenderer.h"
#include "engine/Surface.h"
#include "engine/UiChanges.h"
#include "engine/UiRenderer.h"
#include "engine/Window.h"

namespace {
/// Everything that the picture of a frame without a scene depends on.
struct Inputs {
  struct Seen {
    const Camera* camera;
    Camera::Clear clear;
    Color background;
    std::uint32_t layers;
    Mat4 toClip;
    bool operator==(const Seen& other) const {
      return camera == other.camera && clear == other.clear && background == other.background &&
             layers == other.layers && std::equal(std::begin(toClip.m), std::end(toClip.m), std::begin(other.toClip.m));
    }
  };
  UiVersions ui;
  int width = 0, height = 0;
  std::vector<Seen> cameras;
  bool operator==(const Inputs&) const = default;
};

// Ui means that only the UI versions differ; More means that the screen size or a camera differs
// as well.
enum class Change { None, Ui, More };

Change ChangeOfInputs() {
  // Both are static so that the camera lists keep their memory from frame to frame.
  static Inputs last, now;
  now.ui = UiNow();
  now.width = Device::ScreenWidth();
  now.height = Device::ScreenHeight();
  now.cameras.clear();
  for (const Camera* camera : Camera::InDrawingOrder())
    now.cameras.push_back({camera, camera->ClearMode(), camera->Background(), camera->LayerMask(),
                           camera->Projection() * camera->View()});
  if (now == last) return Change::None;
  std::swap(last, now);
  // After the swap `now` holds the previous inputs. Given the new UI versions, it equals `last`
  // only if nothing but the UI had changed.
  now.ui = last.ui;
  return now == last ? Change::Ui : Change::More;
}

void DrawCameras(Rect part) {
  // The scissor limits the clears as well as the drawing, so pixels outside the part stay. The
  // caller must have enabled the scissor test.
  glScissor(ToInt(part.x), ToInt(part.y), ToInt(part.width), ToInt(part.height));
  glClearColor(0, 0, 0, 1);
  glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
  for (const Camera* camera : Camera::InDrawingOrder()) {
    const bool fills = camera->ClearMode() == Camera::Clear::Color;
    if (fills) {
      const Color c = camera->Background();
      glClearColor(c.r, c.g, c.b, 1);
    }
    // Color clears colour and depth, Nothing clears neither, and other modes clear depth alone, so
    // the picture of earlier cameras stays behind.
    if (camera->ClearMode() != Camera::Clear::Nothing) glClear(GL_DEPTH_BUFFER_BIT | (fills ? GL_COLOR_BUFFER_BIT : 0));
    SceneRenderer::Draw(*camera);
    UiRenderer::Draw(camera, part);
  }
}

void DrawFrame() {
  if (!Surface::IsOpen()) return;
  // Only what stands in the scene needs depth and smooth edges; menus are drawn straight into the frame.
  const bool hasScene = !SceneRenderer::IsEmpty() && !Camera::InDrawingOrder().empty();
  // The first frame without a scene must still be drawn whole, or the scene's last picture would
  // remain. It starts as true, so the first frame is whole too.
  static bool hadScene = true;  // in the last frame
  static UiRenderer::Changes changes;
  changes.parts.clear();
  if (const Rect views = SceneRenderer::DrawModelViews(); views.width > 0) changes.parts.push_back(views);
  Change change = ChangeOfInputs();
  // Model views can have a new picture while all inputs are the same; their rectangle then has to
  // be redrawn.
  if (change == Change::None && !changes.parts.empty()) change = Change::Ui;
  if (hasScene || hadScene) change = Change::More;
  hadScene = hasScene;
  if (change != Change::None) {
    const Rect whole{0, 0, static_cast<float>(Device::ScreenWidth()), static_cast<float>(Device::ScreenHeight())};
    // Update stands first so that it runs even when everything is redrawn, since `changes` is also
    // read for the veil. If it returns false, or more than the UI changed, one rectangle covers
    // the screen.
    if (!UiRenderer::Update(changes, !hasScene) || change == Change::More) {
      changes.parts.assign(1, whole);
      changes.below.assign(1, whole);
    }
    glViewport(0, 0, Device::ScreenWidth(), Device::ScreenHeight());
    glEnable(GL_SCISSOR_TEST);
    // The layers below the veil are redrawn only in their own changed parts; the loop further down
    // takes the rest from the kept target.
    if (changes.hasVeil) {
      glBindFramebuffer(GL_FRAMEBUFFER, Surface::KeptTarget());
      for (const Rect& part : changes.below) {
        DrawCameras(part);
        UiRenderer::Draw(nullptr, part, UiRenderer::Layers::BelowVeil);
      }
    }
    glBindFramebuffer(GL_FRAMEBUFFER, Surface::FrameTarget());
    // A scene always makes the change More, so there is exactly one part and BeginScene is matched
    // by a single EndScene in the loop.
    if (hasScene) Surface::BeginScene();
    for (const Rect& part : changes.parts) {
      if (changes.hasVeil)
        Surface::CopyKept(part);
      else
        DrawCameras(part);
      // The scene is finished before the UI is drawn, which keeps menus out of the scene's target.
      if (hasScene) Surface::EndScene();
      UiRenderer::Draw(nullptr, part, changes.hasVeil ? UiRenderer::Layers::FromVeil : UiRenderer::Layers::All);
    }
    glDisable(GL_SCISSOR_TEST);
  }
  Window::Present();
}

const AtPhase draw(Phase::Draw, 0, DrawFrame);
}  // namespace

bool App::SaveFrame(const std::string& file) {
  if (!Surface::IsOpen()) {
    Log::Error("No frame to save: " + file);
    return false;
  }
  const int width = Device::ScreenWidth(), height = Device::ScreenHeight();
  const std::size_t row = std::size_t(width) * 4;
  std::vector<std::uint8_t> pixels(row * height);
  glBindFramebuffer(GL_READ_FRAMEBUFFER, Surface::FrameTarget());
  glPixelStorei(GL_PACK_ALIGNMENT, 1);
  glReadPixels(0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
  // OpenGL delivers the bottom row first, a PNG starts at the top. Rows are swapped in pairs: with
  // a height of 5, 0 with 4 and 1 with 3, while row 2 stays.
  for (int y = 0; y < height / 2; ++y)
    std::swap_ranges(pixels.begin() + row * y, pixels.begin() + row * (y + 1), pixels.begin() + row * (height - 1 - y));
  // Every fourth byte is alpha. It is set to opaque, or leftovers from blending would make the
  // picture see-through.
  for (std::size_t alpha = 3; alpha < pixels.size(); alpha += 4) pixels[alpha] = 255;
  // The surface only borrows the memory of `pixels`, which must outlive it.
  SDL_Surface* picture = SDL_CreateRGBSurfaceWithFormatFrom(pixels.data(), width, height, 32, static_cast<int>(row),
                                                            SDL_PIXELFORMAT_RGBA32);
  const bool saved = picture && IMG_SavePNG(picture, file.c_str()) == 0;
  SDL_FreeSurface(picture);
  if (!saved) Log::Error("Could not save the frame to " + file + ": " + SDL_GetError());
  return saved;
}
