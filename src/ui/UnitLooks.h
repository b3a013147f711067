#pragma once

#include <cstdint>

#include "engine/base/Math.h"
#include "engine/objects/Component.h"

class Material;

/// What the motions, cameras and effects of this room know of a battle unit. The battle's own unit derives from it.
class UnitLooks : public Component {
 public:
  std::int32_t m_nSelectSkillID = 0;  // the skill it is about to use; 0: none

  /// A missing material is white, without a rim, and writing it does nothing.
  static Color GetMaterialColor(const Material* sMaterial);
  static void SetMaterialColor(Material* sMaterial, Color sColor);
  static float GetDamageMaterialPower(const Material* sMaterial);
  static void SetDamageMaterialPower(Material* sMaterial, float nPower);
};
