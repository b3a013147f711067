/*
 * Fits canvases to the screen and keeps the layout below them up to date. Setters raise the tree
 * version, refit the canvas, or both. In the layout phase UpdateAll goes through the enabled
 * canvases, skips those for which nothing has changed, refits the others and has their content
 * laid out again if the scale differs from the one last used. A canvas below another is not
 * fitted: it takes its scale from the outermost one.
 */
#include "engine/widgets/Canvas.h"

#include <algorithm>
#include <cmath>
#include <typeinfo>
#include <utility>

#include "engine/device/Device.h"
#include "engine/drawing/Camera.h"
#include "engine/objects/App.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/LayoutGroup.h"
#include "engine/widgets/UiChanges.h"

REGISTER_COMPONENT(Canvas);
static const AtPhase layout(Phase::Layout, 0, Canvas::UpdateAll);

// Enabled canvases in the order they were enabled. The pointers don't own; OnDisable must take
// each out again.
static std::vector<Canvas*>& ShownCanvases() {
  static std::vector<Canvas*> canvases;
  return canvases;
}

void Canvas::SetMode(Mode mode) {
  if (mode_ == mode) return;
  mode_ = mode;
  ++UiNow().tree;
  FitScreen();
}

void Canvas::SetCamera(Camera* camera) {
  if (camera_.Get() == camera) return;
  camera_ = camera;
  ++UiNow().tree;
  FitScreen();
}

void Canvas::SetPlaneDistance(float distance) {
  planeDistance_ = distance;
  FitScreen();
}

void Canvas::SetSortingOrder(int order) {
  if (sortingOrder_ == order) return;
  sortingOrder_ = order;
  ++UiNow().tree;
}

void Canvas::SetOverridesSorting(bool on) {
  if (overridesSorting_ == on) return;
  overridesSorting_ = on;
  ++UiNow().tree;
}

float Canvas::ScaleFactor() const {
  const Canvas* outer = Above(object->Parent());
  return outer ? outer->ScaleFactor() : scaleFactor_;
}

void Canvas::SetScaleFactor(float factor) {
  // Written as a negation so that NaN is turned away along with zero and negative factors.
  if (!(factor > 0) || factor == scaleFactor_) return;
  scaleFactor_ = factor;
  FitScreen();
}

Vec2 Canvas::Size() const { return object->Size(); }

// The exact comparison misses no derived class only because Canvas is final.
Canvas* Canvas::Above(const Object* object) {
  // Every text that is measured asks for this: comparing the class itself is much faster than a cast.
  for (; object; object = object->Parent())
    for (Component* component : object->Components())
      if (&typeid(*component) == &typeid(Canvas)) return static_cast<Canvas*>(component);
  return nullptr;
}
std::vector<Canvas*> Canvas::Below(const Object* object) {
  return object ? object->FindAll<Canvas>() : std::vector<Canvas*>();
}

void Canvas::FitScreen() {
  const Vec2 screen = Device::ScreenSize();
  // A canvas in the world keeps the size it was given, and a nested one follows its outer canvas.
  // A screen without a size would lead to a scale of zero and divisions by zero below.
  if (mode_ == Mode::InWorld || Above(object->Parent()) || !(screen.x > 0 && screen.y > 0)) return;
  const CanvasScaler* scaler = object->Get<CanvasScaler>();
  if (scaler && scaler->Enabled()) scaleFactor_ = scaler->FactorFor(screen);
  if (scaleFactor_ != fittedScale_) ++UiNow().tree;  // texts follow the scale of their canvas
  fittedScale_ = scaleFactor_;

  // Over the screen the centre lies at half the pixels: 1280 × 720 with scale 2 gives position
  // (640, 360) and a size of 640 × 360 units.
  Vec3 position{screen / 2};
  Quat rotation;
  float scale = scaleFactor_;
  if (const Camera* camera = mode_ == Mode::ThroughCamera ? camera_.Get() : nullptr) {
    const float halfHeight = camera->Orthographic() ? camera->OrthographicSize()
                                                    : planeDistance_ * std::tan(camera->FieldOfView() * 0.00872664626f);
    rotation = camera->object->Rotation();
    position = camera->object->Position() + rotation * Vec3(0, 0, planeDistance_);
    // The visible height at the plane, divided by the screen's pixels, is the world size of one
    // pixel. Orthographic size 5 on a screen 720 high gives 10 / 720, about 0.014.
    scale *= 2 * halfHeight / screen.y;
  }
  object->SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
  object->SetPivot({0.5f, 0.5f});
  const float factor = scaleFactor_;
  object->SetSizeDelta(screen / factor);
  if (scaleFactor_ != factor) return;  // who heard of the new size has changed the scale, and so fitted the canvas anew
  const Object* parent = object->Parent();
  const Vec3 outer = parent ? parent->WorldScale() : Vec3(1, 1, 1);
  // Takes the parent's scale out again, so that the world scale comes out as wanted: 1 below a
  // parent of 2 needs 0.5. A parent of 0 can't be undone and would divide by zero.
  const auto within = [scale](float parentScale) { return parentScale == 0 ? scale : scale / parentScale; };
  object->SetRotation(rotation);
  object->SetLocalScale({within(outer.x), within(outer.y), within(outer.z)});
  object->SetPosition(position);
}

void Canvas::UpdateAll() {
  // By index: a canvas may appear or go while its size is told.
  const Vec2 screen = Device::ScreenSize();
  for (std::size_t i = 0; i < ShownCanvases().size(); ++i) {
    Canvas* canvas = ShownCanvases()[i];
    // A canvas with a camera is fitted every time, as its place depends on where the camera is
    // now.
    if (!canvas->camera_ && canvas->fittedAt_ == UiNow() && canvas->fittedScreen_ == screen) continue;
    canvas->FitScreen();
    const float before = std::exchange(canvas->measuredScale_, canvas->scaleFactor_);
    // Zero means not yet measured since it was enabled. From 1 to 1.5 the content is laid out
    // again; from 0 to 1.5 it is not.
    if (before != 0 && before != canvas->scaleFactor_) Layout::Rebuild(canvas->object);
    // Read after the fitting, which may itself have raised the versions; an earlier reading would
    // make the canvas look changed next time.
    canvas->fittedAt_ = UiNow();
    canvas->fittedScreen_ = screen;
  }
  Layout::Settle();
}

void Canvas::OnEnable() {
  ShownCanvases().push_back(this);
  measuredScale_ = 0;  // what appears is laid out anyway
  FitScreen();
  UiTreeChanged(object);
}

void Canvas::OnDisable() {
  std::erase(ShownCanvases(), this);
  ++UiNow().tree;
}

void Canvas::OnFieldsSet() {
  ++UiNow().tree;
  FitScreen();
}

void Canvas::Describe(Fields& f) {
  f("mode", mode_).optional("camera", camera_)("distance", planeDistance_)("scale", scaleFactor_);
  f("order", sortingOrder_)("overridesSorting", overridesSorting_);
}
