/*
 * Finds the colliders under a screen point by sending a ray from each camera, and turns the
 * pointer's moves and presses into their events. The enabled colliders, the one under the pointer
 * and the pressed one are kept in one shared state. RaiseColliderEvents runs in the input phase
 * and tells leaving and entering first, then the press, then the release. The release goes to the
 * collider that took the press, even if the pointer is elsewhere by then.
 */
#include "engine/widgets/Collider.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <ranges>
#include <utility>
#include <vector>

#include "engine/device/Input.h"
#include "engine/drawing/Camera.h"
#include "engine/objects/App.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Echo.h"
#include "engine/widgets/Pointer.h"

REGISTER_COMPONENT(Collider);

namespace {
struct CollidersState {
  std::vector<Collider*> shown;
  Ref<Collider> under, pressed;
};
}  // namespace

static CollidersState& AllColliders() {
  static CollidersState state;
  return state;
}

void Collider::OnEnable() { AllColliders().shown.push_back(this); }
void Collider::OnDisable() { std::erase(AllColliders().shown, this); }
void Collider::Describe(Fields& f) {
  FIELDS(f, hexagonal, oval);
  FIELDS(f, center, size);
  f("pressed", onPressed);
  f("released", onReleased);
  f("entered", onEntered);
  f("left", onLeft);
}

/// How far along the ray the box begins, in lengths of the direction; infinite when it is missed.
static float DistanceTo(const Collider& box, Vec3 origin, Vec3 direction) {
  constexpr float missed = std::numeric_limits<float>::infinity();
  // In the box's own space its sides lie along the axes. The direction is not normalized after the
  // change, so distances along one ray stay comparable between boxes of different scale.
  const Mat4 toLocal = box.object->ToWorld().Inverse();
  const Vec3 from = toLocal.Point(origin) - box.center, along = toLocal.Direction(direction), half = box.size * 0.5f;
  if (along == Vec3()) return missed;  // squeezed to nothing
  if (box.oval) {
    // Meets the plane through the centre. A parallel ray gets -1 and so counts as missed. With
    // size 4 × 2, the point (1, 0.5) becomes (0.5, 0.5), length 0.71, a hit; (2, 1) becomes length
    // 1.41, a miss.
    const float distance = along.z == 0 ? -1 : -from.z / along.z;
    const Vec3 met = from + along * distance;
    return distance >= 0 && Vec2(met.x / half.x, met.y / half.y).Length() <= 1 ? distance : missed;
  }
  // Starts at 0, so a box behind the origin is missed and one around it is met at 0.
  float near = 0, far = missed;
  // Narrows near and far to the stretch between two parallel sides: from -5 along 1 with half 1
  // leaves 4 to 6. A parallel ray lies between them all the way or not at all.
  const auto cut = [&](float from1, float along1, float half1) {
    if (along1 == 0) return std::abs(from1) <= half1;
    const float a = (-half1 - from1) / along1, b = (half1 - from1) / along1;
    near = std::max(near, std::min(a, b));
    far = std::min(far, std::max(a, b));
    return near <= far;
  };
  if (!cut(from.x, along.x, half.x) || !cut(from.y, along.y, half.y)) return missed;
  if (!box.hexagonal) return cut(from.z, along.z, half.z) ? near : missed;
  // The cut along x was the first of three pairs of sides; these normals are turned 60 and 120
  // degrees from it. All three use half of size.x, and size.z plays no part.
  for (const Vec3 side : {Vec3(0.5f, 0, 0.8660254f), Vec3(-0.5f, 0, 0.8660254f)})
    if (!cut(Dot(from, side), Dot(along, side), half.x)) return missed;
  return near;
}

std::vector<Collider*> Collider::AllAt(Vec2 screenPoint) {
  const std::vector<Camera*>& cameras = Camera::InDrawingOrder();
  // From the camera drawn last to the first. The first one that meets anything decides alone, as
  // distances along different cameras' rays don't compare.
  for (std::size_t i = cameras.size(); i-- > 0;) {
    const Camera* camera = cameras[i];
    Vec3 origin, direction;
    camera->ScreenRay(screenPoint, origin, direction);
    std::vector<std::pair<float, Collider*>> met;
    for (Collider* collider : AllColliders().shown) {
      if (!(camera->LayerMask() >> collider->object->Layer() & 1)) continue;
      const float distance = DistanceTo(*collider, origin, direction);
      if (distance < std::numeric_limits<float>::infinity()) met.emplace_back(distance, collider);
    }
    if (met.empty()) continue;
    // Stable, so that at equal distance the one enabled first comes first.
    std::ranges::stable_sort(met, {}, &std::pair<float, Collider*>::first);
    const auto colliders = met | std::views::values;
    return {colliders.begin(), colliders.end()};
  }
  return {};
}

Collider* Collider::At(Vec2 screenPoint) {
  const std::vector<Collider*> met = AllAt(screenPoint);
  return met.empty() ? nullptr : met.front();
}

static void RaiseColliderEvents() {
  CollidersState& now = AllColliders();
  // With none shown, one still held as under or pressed has to be let go below, so only a wholly
  // empty state returns here.
  if (now.shown.empty() && !now.under && !now.pressed) return;
  const Ref<Collider> under = Collider::At(Input::PointerPosition());
  if (now.under != under) {
    const Ref<Collider> left = std::exchange(now.under, under);
    if (left && left->ActiveAndEnabled()) left->onLeft();
    if (under) under->onEntered();
  }
  if (Input::PointerDown()) {
    now.pressed = Pointers::IsPressTaken() ? nullptr : under;
    if (now.pressed && now.pressed->ActiveAndEnabled()) now.pressed->onPressed();
  }
  if (Input::PointerUp()) {
    // Emptied at every release, also a cancelled one, so that a later release can't reach an old
    // press.
    const Ref<Collider> pressed = std::exchange(now.pressed, nullptr);
    const auto isCancelled = [](const Touch& touch) { return touch.phase == Touch::Phase::Cancelled; };
    const bool isTap = std::ranges::none_of(Input::Touches(), isCancelled);  // not when the window lost the focus
    if (pressed && pressed->ActiveAndEnabled() && isTap && !Echo::IsOvertaken()) pressed->onReleased();
  }
}
static const AtPhase raiseColliderEvents(Phase::Input, 210, RaiseColliderEvents);
