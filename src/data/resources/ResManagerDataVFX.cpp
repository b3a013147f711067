/*
 * Loads the shared materials on first use and hands out one instance that is never deleted.
 */
#include "data/resources/ResManagerDataVFX.h"

#include "engine/drawing/Rendering.h"

ResManagerDataVFX* ResManagerDataVFX::Instance() {
  static auto* const shared = new ResManagerDataVFX;
  // This one is loaded last and stands for the others when checked.
  if (!shared->UnitGrayMaterial) {  // the first time, and after all assets were let go
    shared->RimEffectMaterial = Assets::Load<Material>("unit_rim");
    shared->OutLineEffectMaterial = Assets::Load<Material>("unit_outline");
    shared->DefaultBlankMaterial = Assets::Load<Material>("unit_blank");
    shared->UnitGrayMaterial = Assets::Load<Material>("unit_gray");
  }
  return shared;
}
