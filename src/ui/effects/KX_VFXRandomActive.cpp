/*
 * Draws a number from 0 to 100 and keeps the object active only when it is at most ActivePercent.
 */
#include "ui/effects/KX_VFXRandomActive.h"

#include "engine/base/Clock.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"

REGISTER_COMPONENT(KX_VFXRandomActive);

void KX_VFXRandomActive::SetActiveFX() { object->SetActive(Random::Range(0.0f, 100.0f) <= ActivePercent); }
void KX_VFXRandomActive::Describe(Fields& f) {
  FIELDS(f, ActivePercent);
  CALLS(f, SetActiveFX);
}
