/*
 * Dresses an after-image in its material, lowers the rim power with time and destroys the object
 * when its life is over. unitLife has to be set before enabling, as the fading rate is worked out
 * there.
 */
#include "ui/effects/KX_VFX_UnitGhostTrail.h"

#include "engine/base/Clock.h"
#include "engine/drawing/Rendering.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"

REGISTER_COMPONENT(KX_VFX_UnitGhostTrail);

void KX_VFX_UnitGhostTrail::OnEnable() {
  destroyTime = 0;
  ghostPower = 1;
  // A life of 0.5 seconds gives a rate of 2 a second, which takes the power from 1 to about 0.
  rdcColor = unitLife > 0 ? 1 / unitLife : 0;
  Renderer* renderer = object->Get<Renderer>();
  if (!renderer) return;
  // Read before the material is replaced, or the unit's picture would be lost.
  const Ref<Texture> picture = renderer->SharedMaterial() ? renderer->SharedMaterial()->MainTexture() : nullptr;
  if (m_Material) renderer->SetSharedMaterial(m_Material);
  uMaterial = renderer->OwnMaterial();
  if (uMaterial && picture) uMaterial->SetMainTexture(picture);  // of the unit
}

void KX_VFX_UnitGhostTrail::OnFrame() {
  destroyTime += Clock::DeltaTime();
  if (uMaterial) uMaterial->SetFloat("_RimPower", ghostPower);
  ghostPower -= rdcColor * Clock::DeltaTime();
  if (destroyTime < unitLife) return;
  destroyTime = 0;
  Object::Destroy(object);
}

void KX_VFX_UnitGhostTrail::Describe(Fields& f) {
  OPTIONAL_FIELDS(f, m_Material);
  FIELDS(f, unitLife);
}
