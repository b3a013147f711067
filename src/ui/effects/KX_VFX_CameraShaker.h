#pragma once

#include <string>
#include <vector>

#include "engine/base/Math.h"
#include "engine/objects/Component.h"
#include "ui/effects/KX_CameraShakeInstance.h"

namespace KX_CameraShaker {
/// Trembles: its object's local place and turn are the sum of all running shakes, and zero without one. It stands on a
/// joint of the camera's rig that has no place of its own. The shakes of battle reach 4 units: the
/// scale of its parent makes that fit the scene.
///
///   if (auto* shaker = KX_VFX_CameraShaker::Instance()) shaker->Shake(KX_CameraShakePresets::Critical());
class KX_VFX_CameraShaker : public Component {
 public:
  using Shaking = Ptr<KX_CameraShakeInstance>;

  /// The one created last; none once it is destroyed.
  static KX_VFX_CameraShaker* Instance() { return instance_; }
  /// By the name of its object; none and an error when there is none.
  static KX_VFX_CameraShaker* GetInstance(const std::string& name);

  Vec3 DefaultPosInfluence{0.15f, 0.15f, 0.15f}, DefaultRotInfluence{1, 1, 1};

  Shaking Shake(Shaking shake);
  Shaking ShakeOnce(float magnitude, float roughness, float fadeInTime, float fadeOutTime);
  Shaking ShakeOnce(float magnitude, float roughness, float fadeInTime, float fadeOutTime, Vec3 posInfluence,
                    Vec3 rotInfluence);
  /// Lasts until StartFadeOut is called on what it returns.
  Shaking StartShake(float magnitude, float roughness, float fadeInTime);
  Shaking StartShake(float magnitude, float roughness, float fadeInTime, Vec3 posInfluence, Vec3 rotInfluence);
  std::vector<Shaking> ShakeInstances() const { return cameraShakeInstances; }

  void OnCreate() override;
  void OnFrame() override;
  void OnDestroy() override;
  void Describe(Fields& f) override;

 private:
  static inline Ref<KX_VFX_CameraShaker> instance_;
  Vec3 posAddShake, rotAddShake;
  std::vector<Shaking> cameraShakeInstances;
};
}  // namespace KX_CameraShaker
