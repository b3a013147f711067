#pragma once

#include <functional>

#include "engine/base/Math.h"
#include "engine/objects/Component.h"

class PlayerBase;

/// A projectile. It flies straight to a point, calls what its launch gave it, and hides.
class ArrowObject : public Component {
 public:
  using HitCallback = std::function<void()>;
  using RevengeHitCallback = std::function<void()>;
  using DoubleHitCallback = std::function<void(PlayerBase*)>;

  float speed = 50, hitThreshold = 0.15f, missileSpeedModifier = 1;
  Vec3 targetPos;
  bool isUsedOnce = false;  // it belongs to no pool, and goes when it has hit

  // One that is near enough already hits inside the call.
  void Shoot(Vec3 target, float hitTH, float nSpeed, HitCallback callback);
  void DoubleShoot(Vec3 target, float hitTH, float nSpeed, DoubleHitCallback callback, PlayerBase* sTarget);
  void RevengeShoot(Vec3 target, float hitTH, float nSpeed, RevengeHitCallback callback);
  void Hit();
  Routine ArrowRoutine();
  /// Lets it gather speed for a second. No launch does that by itself.
  Routine ArrowSpeedRoutine();                                                    // uncalled
  static float GetProjectileShootAngle(Vec3 /*from*/, Vec3 /*to*/) { return 0; }  // uncalled

  void OnDisable() override;
  void Describe(Fields& f) override;

 private:
  std::function<void()> onArrival_;
  RoutineHandle flight_;
};
