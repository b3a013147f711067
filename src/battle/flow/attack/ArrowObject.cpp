/*
 * Moves a projectile in a straight line to a fixed point and calls back once when it gets there.
 * The three ways to shoot all go through Shoot, and ArrowRoutine then moves it frame by frame
 * until Hit. The callback waits in onArrival_; whoever calls it or hands it on empties that first.
 */
#include "battle/flow/attack/ArrowObject.h"

#include <algorithm>
#include <numbers>

#include "battle/model/PlayerBase.h"
#include "battle/model/PlayerManager.h"
#include "engine/base/Clock.h"
#include "engine/objects/Fields.h"

REGISTER_COMPONENT(ArrowObject);

void ArrowObject::Describe(Fields& f) { FIELDS(f, speed, hitThreshold, missileSpeedModifier); }

void ArrowObject::Shoot(Vec3 target, float hitTH, float nSpeed, HitCallback callback) {
  targetPos = target;
  hitThreshold = hitTH;
  speed = nSpeed;
  onArrival_ = std::move(callback);
  flight_.Stop();
  // Routines need an active object; a hidden one counts as having arrived.
  if (object->ActiveInHierarchy())
    flight_ = Start(ArrowRoutine());
  else
    Hit();
}

void ArrowObject::DoubleShoot(Vec3 target, float hitTH, float nSpeed, DoubleHitCallback callback, PlayerBase* sTarget) {
  Shoot(target, hitTH, nSpeed, [callback = std::move(callback), struck = Ref(sTarget)] { callback(struck); });
}

void ArrowObject::RevengeShoot(Vec3 target, float hitTH, float nSpeed, RevengeHitCallback callback) {
  Shoot(target, hitTH, nSpeed, std::move(callback));
}

Routine ArrowObject::ArrowRoutine() {
  object->LookAt(targetPos);
  for (Vec3 way; (way = targetPos - object->Position()).Length() >= hitThreshold;) {
    // Never further than the target: with 0.6 left and a step of 1, it moves 0.6 and lands on it.
    const float step = std::min(speed * Clock::DeltaTime() * missileSpeedModifier, way.Length());
    object->SetPosition(object->Position() + way.Normalized() * step);
    co_await EndOfFrame();
  }
  Hit();
}

Routine ArrowObject::ArrowSpeedRoutine() {
  constexpr float quarterTurn = std::numbers::pi_v<float> / 2;
  missileSpeedModifier = 0.05f;
  for (float t = 0; t < 1; t += Clock::DeltaTime()) {
    // Rises steeply, then levels out: 0 at the start, about 0.9 after half a second. ArrowRoutine
    // reads it each frame.
    missileSpeedModifier = std::sin(std::sin(t * quarterTurn) * quarterTurn);
    co_await NextFrame();
  }
  missileSpeedModifier = 1;
}

void ArrowObject::Hit() {
  // Emptied before the call, so that OnDisable, set off by the hiding below, finds nothing to call
  // again.
  if (const auto arrived = std::exchange(onArrival_, nullptr)) arrived();
  object->SetActive(false);
  if (isUsedOnce) Object::Destroy(object);
}

// Hidden in mid-flight, it still owes the battle its hit.
void ArrowObject::OnDisable() {
  // Left to the manager, as the arrow itself is being switched off.
  if (PlayerManager* units = PlayerManager::GetInstance(); units && onArrival_)
    units->CallLater("lost projectile", 0, std::exchange(onArrival_, nullptr));
}
