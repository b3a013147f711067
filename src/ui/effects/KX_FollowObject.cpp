/*
 * Places its object at a set distance from the target along a direction, sets the height
 * separately, then turns it to the target.
 */
#include "ui/effects/KX_FollowObject.h"

#include "engine/base/Clock.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"

REGISTER_COMPONENT(KX_FollowObject);

void KX_FollowObject::fallowUp() {
  if (!TargetObject) return;
  const Vec3 now = object->Position(), target = TargetObject->Position();
  const Vec3 direction = useFixedLookDirection ? fixedLookDirection : target - now;
  Vec3 goal = target - direction.Normalized() * followDistance;
  // Replaces the y from the direction: at distance 5, height 2 and direction (0, 0, 1), the goal
  // is (0, 2, -5) from the target.
  goal.y = target.y + followHeight;
  const Vec3 next = smoothedFollow ? now + (goal - now) * (Clock::DeltaTime() * smoothSpeed) : goal;
  object->SetPosition(next);
  object->SetRotation(Quat::Look((target - next).Normalized()));
}

void KX_FollowObject::Describe(Fields& f) {
  FIELDS(f, TargetObject, followDistance, followHeight, smoothedFollow, smoothSpeed, useFixedLookDirection,
         fixedLookDirection);
  CALLS(f, fallowUp);
}
