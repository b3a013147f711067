/*
 * Drifts a cloud sprite from CloudStart to CloudEnd over and over. OnFrame moves it at a constant
 * velocity, while the CheckPosition routine looks now and then whether it has passed the end,
 * fades it out and sends it back to the start. Enabling restores the place and colour that
 * OnCreate stored.
 */
#include "ui/effects/KX_VFXDecalCloudSystem.h"

#include "engine/base/Clock.h"
#include "engine/drawing/Rendering.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"

REGISTER_COMPONENT(KX_VFXDecalCloudSystem);

namespace {
constexpr int fadeSteps = 10;
constexpr float stepSeconds = 0.05f, secondsBetweenChecks = 6;
}  // namespace

void KX_VFXDecalCloudSystem::OnCreate() {
  if (!CloudObj) return;
  StartPosition = CloudObj->object->Position();
  StartColor = CloudObj->color;
  SpriteAlpha = StartColor.a;
}

void KX_VFXDecalCloudSystem::OnEnable() {
  // HasPassed uses all three without a check, so the routine must not start unless they are there.
  if (!CloudObj || !CloudStart || !CloudEnd) return;
  CloudObj->object->SetPosition(StartPosition);
  CloudObj->color = StartColor;
  MeasureSpeed();
  CloudFire();
  Start(CheckPosition());
}

void KX_VFXDecalCloudSystem::MeasureSpeed() {
  const Vec3 way = CloudEnd->Position() - CloudStart->Position();
  // AnimationRange is the time of the trip in seconds: 12 units in 4 give 3 a second. At zero or
  // less the cloud stands still.
  speedX = AnimationRange > 0 ? way.x / AnimationRange : 0;
  speedZ = AnimationRange > 0 ? way.z / AnimationRange : 0;
}
void KX_VFXDecalCloudSystem::CloudFire() { velocity_ = {speedX, 0, speedZ}; }
void KX_VFXDecalCloudSystem::OnFrame() {
  if (CloudObj) CloudObj->object->SetPosition(CloudObj->object->Position() + velocity_ * Clock::DeltaTime());
}

bool KX_VFXDecalCloudSystem::HasPassed() const {
  const float cloud = CloudObj->object->Position().x, from = CloudStart->Position().x, to = CloudEnd->Position().x;
  // Only x counts, in the direction of travel: from 0 to 10, a cloud at 10.5 has passed. With
  // equal ends it never does.
  return from < to ? cloud > to : from > to && cloud < to;
}

Routine KX_VFXDecalCloudSystem::CheckPosition() {
  while (true) {
    if (HasPassed()) {
      fadingOut_ = Start(FadeOut());
      // The fade takes at most 10 steps of 0.05, half a second, so it is over before the restart.
      co_await Seconds(1);
      RestartCloud();
    }
    co_await Seconds(secondsBetweenChecks);
  }
}

void KX_VFXDecalCloudSystem::RestartCloud() {
  if (!CloudObj || !CloudStart || !CloudEnd) return;
  // Keeps the old fade from writing the alpha while the new one raises it.
  fadingOut_.Stop();
  CloudObj->object->SetPosition(CloudStart->Position());
  Start(FadeIn());
  MeasureSpeed();
  CloudFire();
}

void KX_VFXDecalCloudSystem::SetAlpha(float alpha) { CloudObj->color = StartColor.WithAlpha(alpha); }

Routine KX_VFXDecalCloudSystem::FadeIn() {
  SetAlpha(0);
  if (AnimationRange < 1) co_return;
  for (int i = 0; i < fadeSteps; ++i) {
    // A sprite of alpha 0.8 gains 0.08 a step, so it ends at its own alpha and not at 1.
    if (CloudObj->color.a < SpriteAlpha) SetAlpha(CloudObj->color.a + SpriteAlpha / fadeSteps);
    co_await Seconds(stepSeconds);
  }
}
Routine KX_VFXDecalCloudSystem::FadeOut() {
  SetAlpha(SpriteAlpha);
  if (AnimationRange < 1) co_return;
  for (int i = 0; i < fadeSteps && CloudObj->color.a > 0; ++i) {
    SetAlpha(CloudObj->color.a - SpriteAlpha / fadeSteps);
    co_await Seconds(stepSeconds);
  }
}

void KX_VFXDecalCloudSystem::Describe(Fields& f) {
  FIELDS(f, CloudObj, CloudStart, CloudEnd, AnimationRange);
  CALLS(f, CloudFire, RestartCloud);
}
