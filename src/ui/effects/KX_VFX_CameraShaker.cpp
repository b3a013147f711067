/*
 * Adds up running camera shakes and writes the sum to the object's local place and angles every
 * frame. ShakeOnce and StartShake build a shake, give it its influences and pass it to Shake,
 * which puts it in the list that OnFrame works through. Shakers also register under their object's
 * name in a shared map, from creation until they are destroyed.
 */
#include "ui/effects/KX_VFX_CameraShaker.h"

#include <map>
#include <utility>

#include "core/log/Log.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"

namespace KX_CameraShaker {
REGISTER_COMPONENT(KX_VFX_CameraShaker);

namespace {
std::map<std::string, Ref<KX_VFX_CameraShaker>> instanceList;
}

KX_VFX_CameraShaker* KX_VFX_CameraShaker::GetInstance(const std::string& name) {
  const auto found = instanceList.find(name);
  // An entry may still be there with an empty reference, so finding the name is not enough.
  if (found != instanceList.end() && found->second) return found->second;
  UtilFunction::LogError("KX_VFX_CameraShake " + name + " not found!");
  return nullptr;
}

void KX_VFX_CameraShaker::OnCreate() {
  instance_ = this;
  // The lookup adds an empty entry for a new name; an empty reference therefore means that the
  // name is free. When two share a name, the first keeps it, though the newer one still becomes
  // the instance.
  Ref<KX_VFX_CameraShaker>& named = instanceList[object->Name()];
  if (named)
    UtilFunction::LogError("*** Error KX_VFX_CameraShaker::OnCreate() there is already one named " + object->Name());
  else
    named = this;
}
void KX_VFX_CameraShaker::OnDestroy() {
  // Takes out emptied entries along with its own. A shaker that was refused its name is not in the
  // map and so leaves the holder's entry alone.
  std::erase_if(instanceList, [this](const auto& entry) { return !entry.second || entry.second == this; });
}

KX_VFX_CameraShaker::Shaking KX_VFX_CameraShaker::Shake(Shaking shake) {
  cameraShakeInstances.push_back(shake);
  // The list and the caller hold the same shake, so the caller can still change or end it while it
  // runs.
  return shake;
}
KX_VFX_CameraShaker::Shaking KX_VFX_CameraShaker::ShakeOnce(float magnitude, float roughness, float fadeInTime,
                                                            float fadeOutTime) {
  return ShakeOnce(magnitude, roughness, fadeInTime, fadeOutTime, DefaultPosInfluence, DefaultRotInfluence);
}
KX_VFX_CameraShaker::Shaking KX_VFX_CameraShaker::ShakeOnce(float magnitude, float roughness, float fadeInTime,
                                                            float fadeOutTime, Vec3 posInfluence, Vec3 rotInfluence) {
  const auto shake = Make<KX_CameraShakeInstance>(magnitude, roughness, fadeInTime, fadeOutTime);
  shake->PositionInfluence = posInfluence;
  shake->RotationInfluence = rotInfluence;
  return Shake(shake);
}
KX_VFX_CameraShaker::Shaking KX_VFX_CameraShaker::StartShake(float magnitude, float roughness, float fadeInTime) {
  return StartShake(magnitude, roughness, fadeInTime, DefaultPosInfluence, DefaultRotInfluence);
}
KX_VFX_CameraShaker::Shaking KX_VFX_CameraShaker::StartShake(float magnitude, float roughness, float fadeInTime,
                                                             Vec3 posInfluence, Vec3 rotInfluence) {
  const auto shake = Make<KX_CameraShakeInstance>(magnitude, roughness);
  shake->PositionInfluence = posInfluence;
  shake->RotationInfluence = rotInfluence;
  shake->StartFadeIn(fadeInTime);
  return Shake(shake);
}

void KX_VFX_CameraShaker::OnFrame() {
  // Summed anew each frame, so that ended shakes leave no displacement behind.
  posAddShake = rotAddShake = {};
  std::erase_if(cameraShakeInstances, [this](const Shaking& shake) {
    // An inactive shake adds nothing. It leaves the list only if DeleteOnInactive is set;
    // otherwise it stays and can count again once it is active.
    if (shake->CurrentState() == KXCameraShakeState::Inactive) return shake->DeleteOnInactive;
    posAddShake += shake->UpdateShake() * shake->PositionInfluence;
    rotAddShake += shake->UpdateShake() * shake->RotationInfluence;
    return false;
  });
  object->SetLocalPosition(posAddShake);
  object->SetLocalAngles(rotAddShake);
}

void KX_VFX_CameraShaker::Describe(Fields& f) { FIELDS(f, DefaultPosInfluence, DefaultRotInfluence); }
}  // namespace KX_CameraShaker
