#include "ui/effects/KX_VFX_Material_Blank.h"

#include "engine/Clock.h"
#include "engine/Fields.h"
#include "engine/Object.h"
#include "engine/Rendering.h"

REGISTER_COMPONENT(KX_VFX_Material_Blank);

void KX_VFX_Material_Blank::OnEnable() {
  if (!rend) rend = object->Get<Renderer>();
  aniTime = 0;
  setPositionCurve(initBlankValue);
}
void KX_VFX_Material_Blank::OnFrame() {
  aniTime += Clock::DeltaTime();
  setPositionCurve(matAlpha.At(aniTime));
}
void KX_VFX_Material_Blank::setPositionCurve(float inVal) {
  if (Material* material = rend ? rend->OwnMaterial() : nullptr) material->SetFloat(blankName, inVal);
}
void KX_VFX_Material_Blank::Describe(Fields& f) {
  f("blankName", blankName)("matAlpha", matAlpha)("initBlankValue", initBlankValue);
  f.call("setPositionCurve", &KX_VFX_Material_Blank::setPositionCurve);
}
