#pragma once

#include "engine/base/Thing.h"

class Material;

/// The materials that all units of a battle share.
struct ResManagerDataVFX {
  static ResManagerDataVFX* Instance();
  Ref<Material> RimEffectMaterial;
  Ref<Material> OutLineEffectMaterial;  // around the unit whose turn it is
  Ref<Material> DefaultBlankMaterial;   // draws nothing
  Ref<Material> UnitGrayMaterial;
};
