/*
 * Counts the time since the component was enabled and writes the curve's value at that time into
 * the material's blankName property each frame. Without a renderer or material nothing is written.
 */
#include "ui/effects/KX_VFX_Material_Blank.h"

#include "engine/base/Clock.h"
#include "engine/drawing/Rendering.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"

REGISTER_COMPONENT(KX_VFX_Material_Blank);

void KX_VFX_Material_Blank::OnEnable() {
  if (!rend) rend = object->Get<Renderer>();
  // Each showing plays the curve from its beginning, after initBlankValue has been set.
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
  FIELDS(f, blankName, matAlpha, initBlankValue);
  CALLS(f, setPositionCurve);
}
