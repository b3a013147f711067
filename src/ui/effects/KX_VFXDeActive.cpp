/*
 * Starts two independent timers at each enabling: one hides the object, the other brings a part of
 * it in late.
 */
#include "ui/effects/KX_VFXDeActive.h"

#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"

REGISTER_COMPONENT(KX_VFXDeActive);

void KX_VFXDeActive::OnEnable() {
  Start(HideLater());
  if (VFXActiveSubObj) Start(ShowPartLater());
}
Routine KX_VFXDeActive::HideLater() {
  co_await Seconds(VFXDeActiveTime);
  object->SetActive(false);
}
Routine KX_VFXDeActive::ShowPartLater() {
  // With the defaults the part appears at 0.5 seconds and is seen until the whole goes at 1.
  VFXActiveSubObj->SetActive(false);
  co_await Seconds(VFXSubOBJActiveTime);
  VFXActiveSubObj->SetActive(true);
}
void KX_VFXDeActive::Describe(Fields& f) {
  FIELDS(f, VFXDeActiveTime);
  OPTIONAL_FIELDS(f, VFXActiveSubObj);
  FIELDS(f, VFXSubOBJActiveTime);
}
