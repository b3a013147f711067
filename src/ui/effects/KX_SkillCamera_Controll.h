#pragma once

#include <string>
#include <vector>

#include "engine/objects/Component.h"

class Camera;

/// What marks in the motion of a cut-scene's camera may change: the layers that it draws, and its field of view.
class KX_SkillCamera_Controll : public Component {
 public:
  void cameraMaskSelectLayer1() { SetCameraCullMask(layer1); }
  void cameraMaskSelectLayer2() { SetCameraCullMask(layer2); }
  void cameraMaskSelectLayer3() { SetCameraCullMask(layer3); }
  void SetCameraCullMask(const std::vector<std::string>& inLayer);  // exactly these; unknown names add nothing
  void cameraFOVSetup(float inFov);

  void OnCreate() override { FindObjects(); }
  void OnEnable() override { FindObjects(); }
  void Describe(Fields& f) override;

 private:
  void FindObjects();
  Ref<Camera> skillCam;
  float baseFOV = 45;
  std::vector<std::string> layer1{"Default", "SkillEffect", "Unit"},
      layer2{"Default", "TransparentFX", "SkillEffect", "Terrain", "Unit"}, layer3{"Nothing"};
};
