/*
 * Each frame runs two separate dampings: the camera's local z towards the marker in cameraZoomPos,
 * and the rig's position towards camTarget. The two zoom setters only swap the marker, and OnFrame
 * makes the move. Effects are apart from this: they get their first state at creation and are
 * restarted by index.
 */
#include "ui/effects/KX_CameraFollow.h"

#include <limits>

#include "engine/base/Clock.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"

REGISTER_COMPONENT(KX_CameraFollow);

void KX_CameraFollow::cameraFXSetup() {
  for (const CameraVFX& effect : cameraVFX)
    if (effect._vfxObj) effect._vfxObj->SetActive(effect._openStart);
}
void KX_CameraFollow::OnFirstFrame() { cameraZoomPos = cameraPosBase; }

void KX_CameraFollow::SetCamZoomPosition() {
  if (cameraPosTarget) cameraZoomPos = cameraPosTarget;
}
void KX_CameraFollow::SetCamBasePosition() {
  if (cameraPosBase) cameraZoomPos = cameraPosBase;
}

void KX_CameraFollow::OnFrame() {
  constexpr float any = std::numeric_limits<float>::infinity();
  const float seconds = Clock::DeltaTime();
  // When no time has passed, positions and the stored velocities stay as they are.
  if (seconds <= 0) return;
  if (autoZoom && CameraPosition && cameraZoomPos) {
    const Vec3 now = CameraPosition->LocalPosition();
    posZ = SmoothDamp(now.z, cameraZoomPos->LocalPosition().z, velocity, fallowTime, any, seconds);
    // Only z is damped; x and y go back as read, so other code may move them.
    CameraPosition->SetLocalPosition({now.x, now.y, posZ});
  }
  if (autoFallow && cameraBase && camTarget)
    cameraBase->SetPosition(
        SmoothDamp(cameraBase->Position(), camTarget->Position(), velocity3, fallowSmooth, any, seconds));
}

void KX_CameraFollow::CallCameraVfx(std::int32_t nParam) {
  if (nParam < 0 || nParam >= static_cast<std::int32_t>(cameraVFX.size())) return;
  const CameraVFX& effect = cameraVFX[nParam];
  if (!effect._vfxObj) return;
  // Switching on an effect that is already on would change nothing, so it goes off first to start
  // again.
  effect._vfxObj->SetActive(false);
  effect._vfxObj->SetActive(true);
  // A loop effect gets no timer and stays on.
  if (effect._fxLoop == FXsLoops::oneShot) Start(HideLater(effect._vfxObj, effect.vfxTime));
}

Routine KX_CameraFollow::HideLater(Ref<Object> effect, float seconds) {
  co_await Seconds(seconds);
  // The object may have gone during the wait.
  if (effect) effect->SetActive(false);
}

void KX_CameraFollow::CameraVFX::Describe(Fields& f) { FIELDS(f, _openStart, _fxLoop, vfxTime, _vfxObj); }
void KX_CameraFollow::Describe(Fields& f) {
  OPTIONAL_FIELDS(f, CameraPosition, cameraPosTarget, cameraPosBase, cameraBase, camTarget);
  FIELDS(f, fallowTime, autoZoom, fallowSmooth, autoFallow);
  OPTIONAL_FIELDS(f, cameraVFX);
  CALLS(f, SetCamZoomPosition, SetCamBasePosition, CallCameraVfx);
}
