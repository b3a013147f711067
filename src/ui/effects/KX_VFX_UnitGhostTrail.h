#pragma once

#include "engine/objects/Component.h"

class Material;

/// An after-image of a unit: its rim fades, then it is gone.
class KX_VFX_UnitGhostTrail : public Component {
 public:
  float unitLife = 0.5f;
  void OnEnable() override;
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  Ref<Material> m_Material;  // given to the after-image
  Ref<Material> uMaterial;   // its own copy
  float destroyTime = 0, ghostPower = 1, rdcColor = 2;
};
