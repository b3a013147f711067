/*
 * Computes a shake's offset from noise, scaled by a strength that rises and falls with time.
 * UpdateShake moves currentFadeTime and the place in the noise on by one step, and sustain decides
 * which way the fade goes: up or held while true, down once false. The constructors and the two
 * StartFade methods only set up that state. The presets build ready shakes with their influences,
 * which the user of the offset has to apply.
 */
#include "ui/effects/KX_CameraShakeInstance.h"

#include <limits>

#include "engine/base/Clock.h"

namespace KX_CameraShaker {
namespace {
// Different starting places keep shakes that begin together from moving alike.
float RandomTick() { return static_cast<float>(Random::Range(-100, 100)); }

KX_CameraShakePresets::Shake Preset(float magnitude, float roughness, float fadeIn, float fadeOut, Vec3 position,
                                    Vec3 rotation = {}) {
  const auto shake = Make<KX_CameraShakeInstance>(magnitude, roughness, fadeIn, fadeOut);
  shake->PositionInfluence = position;
  shake->RotationInfluence = rotation;
  return shake;
}
}  // namespace

// Without a fade-in the shake starts at full strength and already falling; with one it starts at 0
// and rises.
KX_CameraShakeInstance::KX_CameraShakeInstance(float magnitude, float roughness, float fadeInTime, float fadeOutTime)
    : Magnitude(magnitude),
      Roughness(roughness),
      fadeOutDuration(fadeOutTime),
      fadeInDuration(fadeInTime),
      sustain(fadeInTime > 0),
      currentFadeTime(fadeInTime > 0 ? 0 : 1),
      tick(RandomTick()) {}
// Both durations stay 0 and sustain stays true, so UpdateShake leaves the strength at 0.
KX_CameraShakeInstance::KX_CameraShakeInstance(float magnitude, float roughness)
    : Magnitude(magnitude), Roughness(roughness), tick(RandomTick()) {}

Vec3 KX_CameraShakeInstance::UpdateShake() {
  const float seconds = Clock::DeltaTime();
  // Each axis reads the noise along another path, and taking off a half lets the offset swing both
  // ways.
  amt = Vec3(Noise(tick, 0), Noise(0, tick), Noise(tick, tick)) - Vec3(0.5f, 0.5f, 0.5f);
  // With 0.2 in, 1 out and steps of 0.1 seconds, the strength goes 0.5, 1, and the third step
  // clears sustain and falls to 0.9 at once. A fade-out of 0 keeps the shake at full strength.
  if (fadeInDuration > 0 && sustain) {
    if (currentFadeTime < 1)
      currentFadeTime += seconds / fadeInDuration;
    else if (fadeOutDuration > 0)
      sustain = false;
  }
  // A duration of 0 ends the shake at once instead of dividing by zero.
  if (!sustain) currentFadeTime = fadeOutDuration > 0 ? currentFadeTime - seconds / fadeOutDuration : 0;
  tick += seconds * Roughness * ScaleRoughness * (sustain ? 1 : currentFadeTime);
  return amt * (Magnitude * ScaleMagnitude * currentFadeTime);
}

void KX_CameraShakeInstance::StartFadeIn(float fadeInTime) {
  if (fadeInTime == 0) currentFadeTime = 1;
  // Any other time rises from the present strength, so a shake that is fading out turns back
  // without a jump.
  fadeInDuration = fadeInTime;
  fadeOutDuration = 0;
  sustain = true;
}
void KX_CameraShakeInstance::StartFadeOut(float fadeOutTime) {
  if (fadeOutTime == 0) currentFadeTime = 0;
  fadeOutDuration = fadeOutTime;
  fadeInDuration = 0;
  sustain = false;
}

// Rising is tested first because sustain is true then too.
KXCameraShakeState KX_CameraShakeInstance::CurrentState() const {
  if (IsFadingIn()) return KXCameraShakeState::FadingIn;
  if (sustain) return KXCameraShakeState::Sustained;
  return currentFadeTime > 0 ? KXCameraShakeState::FadingOut : KXCameraShakeState::Inactive;
}

// The shaker steps each shake twice a frame: seconds here last half as long.
using Shake = KX_CameraShakePresets::Shake;
Shake KX_CameraShakePresets::SlashSide_Small() { return Preset(1.5f, 12, 0, 0.5f, {1, 0, 0}); }
// Starts full and lasts 0.4 seconds of steps: at 0.02 each, a step takes off 0.05, so 20 steps end
// it.
Shake KX_CameraShakePresets::Normal() { return Preset(0.6f, 10, 0, 0.4f, {1.2f, 1.2f, 0}); }
Shake KX_CameraShakePresets::Smash() { return Preset(1.2f, 15, 0, 0.65f, {4.5f, 4.5f, 0}); }
Shake KX_CameraShakePresets::Critical() { return Preset(1.6f, 20, 0, 0.8f, {6.5f, 6.5f, 0}); }
Shake KX_CameraShakePresets::Shaker_Grade01() { return Preset(1, 5, 0, 0.3f, {0, 0.7f, 0}); }
Shake KX_CameraShakePresets::Shaker_Grade02() { return Preset(1, 10, 0, 0.4f, {0.5f, 0.5f, 0}); }
Shake KX_CameraShakePresets::Shaker_Grade03() { return Preset(0.7f, 5, 0, 0.3f, {0, 0.5f, 0}); }
Shake KX_CameraShakePresets::Shaker_Grade04() { return Preset(0.7f, 10, 0.2f, 1, {0.5f, 0.5f, 0}); }
Shake KX_CameraShakePresets::Shaker_Grade05() { return Preset(0.5f, 10, 0, 0.4f, {0.5f, 0.5f, 0}); }
Shake KX_CameraShakePresets::Explosion() { return Preset(5, 10, 0, 1.5f, {0.25f, 0.25f, 0.25f}, {4, 1, 1}); }
Shake KX_CameraShakePresets::Earthquake() { return Preset(0.6f, 3.5f, 2, 10, {0.25f, 0.25f, 0.25f}, {1, 1, 4}); }

Vec3 KX_CameraUtilities::SmoothDampEuler(Vec3 current, Vec3 target, Vec3& velocity, float smoothTime) {
  constexpr float any = std::numeric_limits<float>::infinity();
  const float seconds = Clock::DeltaTime();
  return {SmoothDampAngle(current.x, target.x, velocity.x, smoothTime, any, seconds),
          SmoothDampAngle(current.y, target.y, velocity.y, smoothTime, any, seconds),
          SmoothDampAngle(current.z, target.z, velocity.z, smoothTime, any, seconds)};
}
}  // namespace KX_CameraShaker
