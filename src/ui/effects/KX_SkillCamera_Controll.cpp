/*
 * Sets a camera's layer mask and field of view through methods that are also offered by name in
 * Describe.
 */
#include "ui/effects/KX_SkillCamera_Controll.h"

#include "engine/drawing/Camera.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"

REGISTER_COMPONENT(KX_SkillCamera_Controll);

void KX_SkillCamera_Controll::FindObjects() {
  // Runs at creation and at each enabling. A camera that was assigned beforehand keeps its own
  // field of view; baseFOV goes only to one found here.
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
  OPTIONAL_FIELDS(f, skillCam);
  FIELDS(f, baseFOV, layer1, layer2, layer3);
  CALLS(f, cameraMaskSelectLayer1, cameraMaskSelectLayer2, cameraMaskSelectLayer3, cameraFOVSetup);
}
