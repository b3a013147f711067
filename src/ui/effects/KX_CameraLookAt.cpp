/*
 * Turns its object to face LookAtTarget each frame while LookAt is set.
 */
#include "ui/effects/KX_CameraLookAt.h"

#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"

REGISTER_COMPONENT(KX_CameraLookAt);

void KX_CameraLookAt::OnCreate() {
  // A target given after this moves nothing in OnFrame until LookAt is set again.
  if (!LookAtTarget) LookAt = false;
}
void KX_CameraLookAt::OnFrame() {
  if (LookAt) TartgetLoock();
}
void KX_CameraLookAt::TartgetLoock() {
  if (LookAtTarget) object->LookAt(LookAtTarget->Position());
}
void KX_CameraLookAt::Describe(Fields& f) {
  OPTIONAL_FIELDS(f, LookAtTarget);
  FIELDS(f, LookAt);
  CALLS(f, TartgetLoock);
}
