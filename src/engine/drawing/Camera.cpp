/*
 * Turns points between world, viewport and screen, makes the view and projection matrices, and
 * keeps the list of cameras that are on. The conversions rest on one pair, WorldToViewport and
 * ViewportToWorld: the screen versions only scale by the screen's size, and ScreenRay builds on
 * them. OnEnable and OnDisable maintain the shared list that Main and InDrawingOrder read.
 */
#include "engine/drawing/Camera.h"

#include <algorithm>
#include <numbers>

#include "engine/device/Device.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"

REGISTER_COMPONENT(Camera);

namespace {
std::vector<Camera*> cameras;  // that are on, in the order they were switched on

float Aspect() { return static_cast<float>(Device::ScreenWidth()) / static_cast<float>(Device::ScreenHeight()); }

/// Half the height of what is seen at a distance.
float HalfHeight(const Camera& camera, float distance) {
  if (camera.Orthographic()) return camera.OrthographicSize();
  // The full angle in degrees, divided by 360, gives half of it in radians: 60 degrees at distance
  // 10 yield 10 * tan(30 degrees), about 5.77.
  return distance * std::tan(camera.FieldOfView() * std::numbers::pi_v<float> / 360.0f);
}
}  // namespace

// The scale is fixed at 1, so a scaled object doesn't stretch what its camera sees.
Mat4 Camera::View() const { return Mat4::Placement(object->Position(), object->Rotation(), {1, 1, 1}).Inverse(); }

Mat4 Camera::Projection() const {
  if (orthographic_) return Mat4::Orthographic(orthographicSize_ * Aspect(), orthographicSize_, near_, far_);
  return Mat4::Perspective(fieldOfView_, Aspect(), near_, far_);
}

Vec3 Camera::WorldToViewport(Vec3 world) const {
  const Vec3 seen = object->Rotation().Inverse() * (world - object->Position());
  const float half = HalfHeight(*this, seen.z);
  // In perspective this is the plane of the eye, where the divisions below would have no result.
  if (half == 0) return {0.5f, 0.5f, seen.z};
  return {seen.x / (half * Aspect()) * 0.5f + 0.5f, seen.y / half * 0.5f + 0.5f, seen.z};
}

Vec3 Camera::ViewportToWorld(Vec3 viewport) const {
  const float half = HalfHeight(*this, viewport.z);
  const Vec3 seen{(viewport.x * 2 - 1) * half * Aspect(), (viewport.y * 2 - 1) * half, viewport.z};
  return object->Position() + object->Rotation() * seen;
}

Vec3 Camera::WorldToScreen(Vec3 world) const {
  const Vec3 at = WorldToViewport(world);
  return {at.x * Device::ScreenWidth(), at.y * Device::ScreenHeight(), at.z};
}

Vec3 Camera::ScreenToWorld(Vec3 screen) const {
  return ViewportToWorld({screen.x / Device::ScreenWidth(), screen.y / Device::ScreenHeight(), screen.z});
}

void Camera::ScreenRay(Vec2 screen, Vec3& origin, Vec3& direction) const {
  origin = ScreenToWorld({screen, near_});
  // A second point one unit deeper gives the direction in both projections; orthographic rays come
  // out parallel.
  direction = (ScreenToWorld({screen, near_ + 1}) - origin).Normalized();
}

Camera* Camera::Main() {
  for (Camera* camera : cameras)
    if (camera->object->Tag() == "MainCamera") return camera;
  return nullptr;
}

const std::vector<Camera*>& Camera::InDrawingOrder() {
  static std::vector<Camera*> sorted;
  const auto earlier = [](const Camera* a, const Camera* b) { return a->depth_ < b->depth_; };
  sorted = cameras;
  // Equal depths keep the order of switching on. The next call refills the same list.
  if (!std::is_sorted(sorted.begin(), sorted.end(), earlier)) std::stable_sort(sorted.begin(), sorted.end(), earlier);
  return sorted;
}

void Camera::OnEnable() { cameras.push_back(this); }
void Camera::OnDisable() { std::erase(cameras, this); }

void Camera::Describe(Fields& f) {
  f("depth", depth_)("clear", clear_)("background", background_)("fieldOfView", fieldOfView_);
  f("orthographic", orthographic_)("orthographicSize", orthographicSize_)("layerMask", layerMask_);
  f("near", near_)("far", far_);
}
