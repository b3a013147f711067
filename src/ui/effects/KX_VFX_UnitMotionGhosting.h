#pragma once

#include <vector>

#include "engine/base/Math.h"
#include "engine/objects/Component.h"

class Material;
class Mesh;

/// Leaves after-images of a unit along its way: fading ones while the trail is on, and lasting ones when asked.
class KX_VFX_UnitMotionGhosting : public Component {
 public:
  void ghostOnOff(bool OnOff) { ghostTrailOn = OnOff; }
  void unitGhostAdd();
  void unitGhostAllDestroy();
  const std::vector<Ref<Object>>& Lasting() const { return GhostingObj; }
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  /// The shape of the unit as it stands now, as seen from its place, with the picture that lies on it.
  struct Pose {
    Ref<Mesh> mesh;
    Ref<Material> material;
  };
  Pose Bake() const;
  void PutOn(Object* ghost, const Pose& pose) const;
  Ref<Object> skinnedMeshRenderer;  // what is seen of the unit, with all below it
  Ref<Object> skinTransform;        // whose way is followed
  Ref<Material> m_Material;         // of the lasting ones
  Ref<Object> unitGhostTrail;       // template of the fading ones
  std::vector<Ref<Object>> GhostingObj;
  bool ghostTrailOn = false;
  Vec3 befPos, aftPos;
  float ghostRange = 0.5f, ghostLife = 0.5f;
};
