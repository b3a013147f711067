#include "ui/effects/KX_CameraLookAt.h"

#include "engine/Fields.h"
#include "engine/Object.h"

REGISTER_COMPONENT(KX_CameraLookAt);

void KX_CameraLookAt::OnCreate() {
  if (!LookAtTarget) LookAt = false;
}
void KX_CameraLookAt::OnFrame() {
  if (LookAt) TartgetLoock();
}
void KX_CameraLookAt::TartgetLoock() {
  if (LookAtTarget) object->LookAt(LookAtTarget->Position());
}
void KX_CameraLookAt::Describe(Fields& f) {
  f.optional("LookAtTarget", LookAtTarget)("LookAt", LookAt).call("TartgetLoock", &KX_CameraLookAt::TartgetLoock);
}
