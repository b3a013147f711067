#include "ui/effects/KX_VFXRandomActive.h"

#include "engine/Clock.h"
#include "engine/Fields.h"
#include "engine/Object.h"

REGISTER_COMPONENT(KX_VFXRandomActive);

void KX_VFXRandomActive::SetActiveFX() { object->SetActive(Random::Range(0.0f, 100.0f) <= ActivePercent); }
void KX_VFXRandomActive::Describe(Fields& f) {
  f("ActivePercent", ActivePercent).call("SetActiveFX", &KX_VFXRandomActive::SetActiveFX);
}
