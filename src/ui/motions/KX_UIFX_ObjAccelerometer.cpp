/*
 * Turns the change of the normalized acceleration from one frame to the next into a shove of the
 * element, then damps its position back towards TargetPosition. The first frame fills befAcc, so
 * that the element doesn't start with a jolt.
 */
#include "ui/motions/KX_UIFX_ObjAccelerometer.h"

#include <limits>

#include "engine/base/Clock.h"
#include "engine/device/Device.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"

REGISTER_COMPONENT(KX_UIFX_ObjAccelerometer);

void KX_UIFX_ObjAccelerometer::OnFirstFrame() { acsX = befAcc = Device::Acceleration().Normalized(); }

void KX_UIFX_ObjAccelerometer::OnFrame() {
  acsX = Device::Acceleration().Normalized();
  const Vec3 change = acsX - befAcc;
  befAcc = acsX;
  const float seconds = Clock::DeltaTime(), push = moveSpeed * AccAmount * seconds;
  // Up and down count half. At the default values and a frame of 1/60 second push is 50: a change
  // of 0.1 moves the element by 5 sideways, but by 2.5 vertically.
  const Vec3 pushed = object->Position() + Vec3(change.x * push, change.y * push * 0.5f);
  nPosX = pushed.x;
  nPosY = pushed.y;
  // Without a marker the shoves add up and nothing here brings the element back.
  if (TargetPosition && seconds > 0) {
    constexpr float any = std::numeric_limits<float>::infinity();
    const Vec3 rest = TargetPosition->Position();
    nPosX = SmoothDamp(pushed.x, rest.x, acVelocity.x, movSmoothTime, any, seconds);
    nPosY = SmoothDamp(pushed.y, rest.y, acVelocity.y, movSmoothTime, any, seconds);
  }
  object->SetPosition({nPosX, nPosY, pushed.z});
}

void KX_UIFX_ObjAccelerometer::Describe(Fields& f) { FIELDS(f, moveSpeed, AccAmount, TargetPosition, movSmoothTime); }
