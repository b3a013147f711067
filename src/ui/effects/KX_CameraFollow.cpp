#include "ui/effects/KX_CameraFollow.h"

#include <limits>

#include "engine/Clock.h"
#include "engine/Fields.h"
#include "engine/Object.h"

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
  if (seconds <= 0) return;
  if (autoZoom && CameraPosition && cameraZoomPos) {
    const Vec3 now = CameraPosition->LocalPosition();
    posZ = SmoothDamp(now.z, cameraZoomPos->LocalPosition().z, velocity, fallowTime, any, seconds);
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
  effect._vfxObj->SetActive(false);
  effect._vfxObj->SetActive(true);
  if (effect._fxLoop == FXsLoops::oneShot) Start(HideLater(effect._vfxObj, effect.vfxTime));
}

Routine KX_CameraFollow::HideLater(Ref<Object> effect, float seconds) {
  co_await Seconds(seconds);
  if (effect) effect->SetActive(false);
}

void KX_CameraFollow::CameraVFX::Describe(Fields& f) {
  f("_openStart", _openStart)("_fxLoop", _fxLoop)("vfxTime", vfxTime)("_vfxObj", _vfxObj);
}
void KX_CameraFollow::Describe(Fields& f) {
  f.optional("CameraPosition", CameraPosition).optional("cameraPosTarget", cameraPosTarget);
  f.optional("cameraPosBase", cameraPosBase).optional("cameraBase", cameraBase).optional("camTarget", camTarget);
  f("fallowTime", fallowTime)("autoZoom", autoZoom)("fallowSmooth", fallowSmooth)("autoFallow", autoFallow);
  f.optional("cameraVFX", cameraVFX);
  f.call("SetCamZoomPosition", &KX_CameraFollow::SetCamZoomPosition);
  f.call("SetCamBasePosition", &KX_CameraFollow::SetCamBasePosition);
  f.call("CallCameraVfx", &KX_CameraFollow::CallCameraVfx);
}
