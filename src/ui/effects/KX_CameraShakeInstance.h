#pragma once

#include "engine/base/Math.h"
#include "engine/base/Value.h"

namespace KX_CameraShaker {
enum class KXCameraShakeState { FadingIn, FadingOut, Sustained, Inactive };

/// One shake: noise with a strength and a speed that fades in and out. Who made it may steer it while it runs.
class KX_CameraShakeInstance {
 public:
  /// Once: fades in, out, and is over.
  KX_CameraShakeInstance(float magnitude, float roughness, float fadeInTime, float fadeOutTime);
  /// Lasting; silent until StartFadeIn.
  KX_CameraShakeInstance(float magnitude, float roughness);

  float Magnitude, Roughness;  // how far; how many waves a second
  Vec3 PositionInfluence, RotationInfluence;
  bool DeleteOnInactive = true;
  float ScaleRoughness = 1, ScaleMagnitude = 1;

  /// One step of the frame's length; the offset that it gives, without the influences.
  Vec3 UpdateShake();
  void StartFadeIn(float fadeInTime);
  void StartFadeOut(float fadeOutTime);
  float NormalizedFadeTime() const { return currentFadeTime; }  // uncalled
  KXCameraShakeState CurrentState() const;
  bool IsShaking() const { return currentFadeTime > 0 || sustain; }     // uncalled
  bool IsFadingOut() const { return !sustain && currentFadeTime > 0; }  // uncalled
  bool IsFadingIn() const { return currentFadeTime < 1 && sustain && fadeInDuration > 0; }

 private:
  float fadeOutDuration = 0, fadeInDuration = 0;
  bool sustain = true;
  float currentFadeTime = 0;  // 0 silent … 1 full
  float tick;                 // where in the noise
  Vec3 amt;
};

/// The shakes of battle.
struct KX_CameraShakePresets {
  using Shake = Ptr<KX_CameraShakeInstance>;
  static Shake SlashSide_Small();
  static Shake Normal();
  static Shake Smash();
  static Shake Critical();
  static Shake Shaker_Grade01();
  static Shake Shaker_Grade02();
  static Shake Shaker_Grade03();
  static Shake Shaker_Grade04();
  static Shake Shaker_Grade05();
  static Shake Explosion();   // uncalled
  static Shake Earthquake();  // uncalled
};

struct KX_CameraUtilities {
  static Vec3 SmoothDampEuler(Vec3 current, Vec3 target, Vec3& velocity, float smoothTime);  // uncalled
  static Vec3 MultiplyVectors(Vec3 v, Vec3 w) { return v * w; }                              // uncalled
};
}  // namespace KX_CameraShaker
