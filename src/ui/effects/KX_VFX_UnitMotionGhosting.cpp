/*
 * Freezes the unit's present shape into a single mesh and leaves it behind as an after-image.
 * While the trail is on, OnFrame measures the way covered and copies the template for each fading
 * image; unitGhostAdd makes lasting ones, which stay listed until unitGhostAllDestroy. Both go
 * through Bake for the shape and PutOn for place, mesh and material.
 */
#include "ui/effects/KX_VFX_UnitMotionGhosting.h"

#include "engine/drawing/Rendering.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "ui/effects/KX_VFX_UnitGhostTrail.h"

REGISTER_COMPONENT(KX_VFX_UnitMotionGhosting);

KX_VFX_UnitMotionGhosting::Pose KX_VFX_UnitMotionGhosting::Bake() const {
  Pose pose{Ref<Mesh>(new Mesh), nullptr};
  if (!skinnedMeshRenderer) return pose;
  // One material covers the after-image: the parts with the unit's picture, or all when none has one.
  const std::vector<MeshRenderer*> parts = skinnedMeshRenderer->FindAll<MeshRenderer>(Search::ActiveOnly);
  const Texture* picture = nullptr;
  for (const MeshRenderer* part : parts) {
    const Material* material = part->SharedMaterial();
    // The first part that has a picture decides; later ones are only compared with it.
    if (picture || !material || !material->MainTexture()) continue;
    picture = material->MainTexture();
    pose.material = part->SharedMaterial();
  }
  // The unit's scale is left out here and thus stays in the baked vertices. PutOn sets only place
  // and turn, so the after-image still gets the right size.
  const Mat4 toUnit = Mat4::Placement(skinTransform->Position(), skinTransform->Rotation(), {1, 1, 1}).Inverse();
  for (const MeshRenderer* part : parts) {
    const Material* material = part->SharedMaterial();
    if (!part->mesh || (picture && (!material || material->MainTexture() != picture))) continue;
    const Mat4 place = toUnit * part->object->ToWorld();
    // Indices count from the start of their own part. If 100 vertices are already in the mesh, the
    // next part's index 5 becomes 105.
    const auto first = static_cast<std::uint32_t>(pose.mesh->vertices.size());
    for (Mesh::Vertex vertex : part->mesh->vertices) {
      vertex.position = place.Point(vertex.position);
      vertex.normal = place.Direction(vertex.normal).Normalized();
      // Parts may differ in scale and offset, but share one material afterwards, so both are
      // worked into the coordinates. PutOn then resets them on the material, or they would apply
      // twice.
      if (material) vertex.uv = vertex.uv * material->textureScale + material->textureOffset;
      pose.mesh->vertices.push_back(vertex);
    }
    for (const std::uint32_t index : part->mesh->indices) pose.mesh->indices.push_back(first + index);
  }
  pose.mesh->Changed();
  return pose;
}

void KX_VFX_UnitMotionGhosting::PutOn(Object* ghost, const Pose& pose) const {
  ghost->SetRotation(skinTransform->Rotation());
  ghost->SetPosition(skinTransform->Position());
  MeshRenderer* renderer = ghost->GetOrAdd<MeshRenderer>();
  renderer->mesh = pose.mesh;
  // A set material goes before the unit's own. Either is copied, so the changes below do not touch
  // the source.
  const Ref<Material> material = m_Material ? m_Material->Copy() : pose.material ? pose.material->Copy() : nullptr;
  if (!material) return;
  if (pose.material) material->SetMainTexture(pose.material->MainTexture());
  material->textureScale = {1, 1};
  material->textureOffset = {};
  renderer->SetSharedMaterial(material);
}

void KX_VFX_UnitMotionGhosting::OnFrame() {
  if (!ghostTrailOn || !skinTransform) return;
  aftPos = skinTransform->Position();
  const float moved = (aftPos - befPos).Length();
  // Even with a ghostRange of 0 the unit has to move more than 0.1, so one that stands still
  // leaves no images.
  if (moved <= 0.1f || moved < ghostRange) return;
  befPos = aftPos;
  if (!unitGhostTrail) return;
  // A template that stands in the scene is hidden itself; only its copies are to be seen.
  if (unitGhostTrail->InScene()) unitGhostTrail->SetActive(false);
  Object* ghost = Object::Copy(unitGhostTrail);
  // Hidden while it is fitted out: KX_VFX_UnitGhostTrail reads the material and unitLife when
  // enabled, so both must be in place before it is shown.
  ghost->SetActive(false);
  PutOn(ghost, Bake());
  if (KX_VFX_UnitGhostTrail* trail = ghost->Get<KX_VFX_UnitGhostTrail>()) trail->unitLife = ghostLife;
  ghost->SetActive(true);
}

void KX_VFX_UnitMotionGhosting::unitGhostAdd() {
  if (!skinTransform) return;
  Object* ghost = Object::Create("VFX_UnitGhost");
  PutOn(ghost, Bake());
  GhostingObj.push_back(ghost);
}
void KX_VFX_UnitMotionGhosting::unitGhostAllDestroy() {
  for (const Ref<Object>& ghost : GhostingObj) Object::Destroy(ghost);
  // Drops the references too, so that the next call does not destroy the same objects again.
  GhostingObj.clear();
}

void KX_VFX_UnitMotionGhosting::Describe(Fields& f) {
  FIELDS(f, skinnedMeshRenderer, skinTransform);
  OPTIONAL_FIELDS(f, m_Material, unitGhostTrail);
  FIELDS(f, ghostTrailOn, ghostRange, ghostLife);
  CALLS(f, ghostOnOff, unitGhostAdd, unitGhostAllDestroy);
}
