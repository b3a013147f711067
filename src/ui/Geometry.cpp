/*
 * Converts points between screen, canvas and world, scrolls a list to an item and computes angles,
 * distances and clip lengths. The canvas mode decides the path: over the screen, world positions
 * already are pixels, otherwise a camera translates them. Canvas units are pixels divided by the
 * canvas scale. The functions hold no state, and most answer missing objects with zero or the
 * unchanged input.
 */
#include "ui/Geometry.h"

#include <algorithm>
#include <cmath>

#include "core/log/Log.h"
#include "core/log/Trace.h"
#include "engine/base/Format.h"
#include "engine/device/Device.h"
#include "engine/drawing/Camera.h"
#include "engine/motion/Animator.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/ScrollView.h"

namespace {
constexpr float degrees = 57.29578f;

// Always above 0, so callers may divide by it; a missing canvas counts as 1.
float ScaleOf(const Canvas* canvas) {
  const float scale = canvas ? canvas->ScaleFactor() : 1;
  return scale > 0 ? scale : 1;
}
/// The camera that draws the element's canvas; none over the screen.
const Camera* CameraOf(const Canvas* canvas) {
  return canvas && canvas->GetMode() != Canvas::Mode::OverScreen ? canvas->GetCamera() : nullptr;
}
// atan2 gives -180 to 180 degrees, and the negative half is moved up by a full turn: y = -1, x = 0
// gives -90 and so 270.
float Bearing(float y, float x) {
  const float angle = std::atan2(y, x) * degrees;
  return angle < 0 ? angle + 360 : angle;
}
}  // namespace

namespace UtilFunction {
Vec2 CalculatePositionFromMousePositionToAnchoredPosition(const CanvasScaler* scaler, Vec2 mousePosition) {
  const Vec2 screen = Device::ScreenSize();
  if (!scaler || screen.x <= 0 || screen.y <= 0) return mousePosition;
  const Vec2 reference = scaler->ReferenceResolution();
  // Each axis is scaled by itself: on a screen of 1920 x 1080 with a reference of 1280 x 720,
  // (960, 540) becomes (640, 360).
  return {mousePosition.x * reference.x / screen.x, mousePosition.y * reference.y / screen.y};
}

Vec3 CalculatePositionFromMouseToRectTransform(const Canvas* canvas, const Camera* cam, Vec2 mousePosition) {
  if (!canvas) return {};
  if (canvas->GetMode() == Canvas::Mode::OverScreen) return mousePosition;
  if (canvas->GetMode() == Canvas::Mode::InWorld || !cam) return {};
  Vec3 origin, direction;
  cam->ScreenRay(mousePosition, origin, direction);
  Vec2 local;
  // The ray meets the canvas plane in the canvas's local coordinates, hence the way back to the
  // world. A ray that misses gives zero.
  return MeetPlane(canvas->object->ToWorld(), origin, direction, local) ? canvas->object->ToWorld(Vec3(local)) : Vec3();
}

Rect RectTransformToScreenSpace(const Object* rect) {
  if (!rect) return {};
  const Vec3 at = rect->Position(), scale = rect->WorldScale();
  const Vec2 size = rect->Size();
  return {at.x, float(Device::ScreenHeight()) - at.y, size.x * scale.x, size.y * scale.y};
}

void RectTransformOverlayCanvas(Object* rt, Rect screenRect) {
  if (!rt) return;
  // Anchors and pivot go to the upper left corner first. The position then means that corner, and
  // with both anchors on one point the size delta is the whole size.
  rt->SetAnchors({0, 1}, {0, 1});
  rt->SetPivot({0, 1});
  rt->SetPosition({screenRect.x, float(Device::ScreenHeight()) - screenRect.y, rt->Position().z});
  rt->SetSizeDelta(screenRect.Size());
}

Vec2 WorldToCanvasPosition(const Object* canvas_rect, Vec3 position, const Camera* camera) {
  const Camera* through = camera ? camera : Camera::Main();
  if (!canvas_rect || !through) return {};
  const Vec2 size = canvas_rect->Size();
  // The viewport runs from 0 to 1 and the result counts from the pivot: on a canvas 1280 wide with
  // its pivot at 0.5, a viewport x of 0.75 gives 960 - 640 = 320.
  return through->WorldToViewport(position).XY() * size - size * canvas_rect->Pivot();
}

Vec2 CalcPointWorldToScreen(const Object* target, bool isPivotCenter) {
  if (!target || !target->IsUi()) return {};
  const Canvas* canvas = Canvas::Above(target);
  const Camera* camera = CameraOf(canvas);
  const Vec3 at = camera ? camera->WorldToScreen(target->Position()) : target->Position();
  const Vec2 point = at.XY() / ScaleOf(canvas);
  // The middle is added after the division because the element's area is in canvas units already,
  // not in pixels.
  return isPivotCenter ? point + target->Area().Center() : point;
}

Vec3 CalcPointScreenToWorld(const Object* target, Vec2 screenPosition) {
  const Canvas* canvas = target ? Canvas::Above(target) : nullptr;
  const Camera* camera = CameraOf(canvas);
  // The reverse of CalcPointWorldToScreen: canvas units become pixels before the camera sees them.
  const Vec3 point = screenPosition * ScaleOf(canvas);
  return camera ? camera->ScreenToWorld(point) : point;
}

// Works in the view's local space and sets the content's anchored position directly, without
// limiting it to the content's ends.
void CenterOnScrollRect(ScrollView* scrollRect, const Object* targetItem, const Object* maskPos) {
  Object* content = scrollRect ? scrollRect->Content() : nullptr;
  if (!content) return;
  const Object* view = scrollRect->object;
  const Vec2 viewSize = view->Size(), contentSize = content->Size(), before = content->AnchoredPosition();

  Vec2 target;  // where it stands while the content is at its origin
  if (targetItem) {
    const Vec2 size = targetItem->Size(), pivot = targetItem->Pivot();
    // The pivot correction leads to the item's middle, and subtracting `before` removes the
    // current scrolling. Content at -200 with the item seen at 50 gives 250; a marker at 0 then
    // needs -250, which moves the item by the missing -50.
    target = view->ToLocal(targetItem->Position()).XY() + size * (Vec2(0.5f, 0.5f) - pivot) - before;
  } else {
    // Half of what overflows the view: content of 1000 in a view of 400 gives 300, and content
    // that fits gives 0.
    target = {std::max(0.0f, contentSize.x - viewSize.x) / 2, std::max(0.0f, contentSize.y - viewSize.y) / 2};
  }
  const Vec2 place = (maskPos ? view->ToLocal(maskPos->Position()).XY() : Vec2()) - target;
  if (place == before) return;
  Trace(
      "UtilFunction::CenterOnScrollRect(), anchoredPosition=({0}, {1}), newAnchoredPosition=({2}, {3}), width={4}, "
      "height={5}, targetItem={6}",
      before.x, before.y, place.x, place.y, viewSize.x, viewSize.y, targetItem ? targetItem->Name() : "null");
  // Stopped first, so that a scroll still under way doesn't carry the content on from its new
  // place.
  scrollRect->StopMovement();
  content->SetAnchoredPosition(place);
}

// Passing x as the first argument turns the zero direction to +y: (1, 0) gives 90. The two
// functions below count from +x instead.
float FindDegree(float x, float y) { return Bearing(x, y); }
float AngleToXZ(Vec3 vec1, Vec3 vec2) { return Bearing(vec2.z - vec1.z, vec2.x - vec1.x); }
float AngleToXY(Vec3 vec1, Vec3 vec2) { return Bearing(vec2.y - vec1.y, vec2.x - vec1.x); }
float DistanceToXY(Vec2 a, Vec2 b) {
  // Doubles keep the squares of large or nearly equal coordinates from losing digits or
  // overflowing.
  const double x = double(a.x) - double(b.x), y = double(a.y) - double(b.y);
  return static_cast<float>(std::sqrt(x * x + y * y));
}

float GetAnimatorLength(const Animator* anim, std::string_view track) {
  if (!anim) return 0;
  // A clip that is missing or has a negative length is passed over, and the current state's length
  // answers instead.
  if (!track.empty())
    for (const Ref<Clip>& clip : anim->Clips())
      if (clip && clip->Name() == track && clip->length >= 0) return clip->length;
  return anim->StateLength();
}
}  // namespace UtilFunction
