#pragma once

#include <cstdint>
#include <vector>

#include "engine/base/Math.h"
#include "engine/objects/Component.h"

/// Lets a camera's rig follow a target smoothly, zooms the camera between two markers, and restarts the effects that
/// hang on the camera.
class KX_CameraFollow : public Component {
 public:
  enum class FXsLoops { oneShot, loop };
  struct CameraVFX {
    bool _openStart = false;
    FXsLoops _fxLoop = FXsLoops::oneShot;
    float vfxTime = 0;  // seconds that a oneShot stays on
    Ref<Object> _vfxObj;
    void Describe(Fields& f);
  };

  void SetCamZoomPosition();
  void SetCamBasePosition();
  void CallCameraVfx(std::int32_t nParam);

  void OnCreate() override { cameraFXSetup(); }
  void OnFirstFrame() override;
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  void cameraFXSetup();
  static Routine HideLater(Ref<Object> effect, float seconds);
  Ref<Object> CameraPosition, cameraPosTarget, cameraPosBase, cameraZoomPos, cameraBase, camTarget;
  float fallowTime = 0.3f, velocity = 0, posZ = 0, fallowSmooth = 0.25f;
  Vec3 velocity3;
  bool autoZoom = false, autoFallow = false;
  std::vector<CameraVFX> cameraVFX;
};
