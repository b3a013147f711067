#include "ui/effects/KX_SkillCamera_Controll.h"

#include "engine/Camera.h"
#include "engine/Fields.h"
#include "engine/Object.h"

REGISTER_COMPONENT(KX_SkillCamera_Controll);

void KX_SkillCamera_Controll::FindObjects() {
  if (skillCam) return;
  skillCam = object->Get<Camera>();
  cameraFOVSetup(baseFOV);
}

void KX_SkillCamera_Controll::SetCameraCullMask(const std::vector<std::string>& inLayer) {
  std::uint32_t mask = 0;
  for (const std::string& name : inLayer) mask |= Layers::Mask({name});
  if (skillCam) skillCam->SetLayerMask(mask);
}
void KX_SkillCamera_Controll::cameraFOVSetup(float inFov) {
  if (skillCam) skillCam->SetFieldOfView(inFov);
}

void KX_SkillCamera_Controll::Describe(Fields& f) {
  f.optional("skillCam", skillCam)("baseFOV", baseFOV)("layer1", layer1)("layer2", layer2)("layer3", layer3);
  f.call("cameraMaskSelectLayer1", &KX_SkillCamera_Controll::cameraMaskSelectLayer1);
  f.call("cameraMaskSelectLayer2", &KX_SkillCamera_Controll::cameraMaskSelectLayer2);
  f.call("cameraMaskSelectLayer3", &KX_SkillCamera_Controll::cameraMaskSelectLayer3);
  f.call("cameraFOVSetup", &KX_SkillCamera_Controll::cameraFOVSetup);
}
