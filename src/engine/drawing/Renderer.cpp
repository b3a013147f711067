/*
 * Components that the scene draws or is lit by: renderers and lights are known to SceneRenderer
 * just while they are enabled. Renderer also keeps the materials, shared until somebody asks for
 * an own one. Billboards turn with the main camera in the late part of a frame.
 */
#include <algorithm>

#include "engine/base/Clock.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/Rendering.h"
#include "engine/drawing/SceneRenderer.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Text.h"

REGISTER_COMPONENT(MeshRenderer);
REGISTER_COMPONENT(SpriteRenderer);
REGISTER_COMPONENT(WorldText);
REGISTER_COMPONENT(Billboard);
REGISTER_COMPONENT(Light);

void Renderer::SetSharedMaterial(Material* material) {
  if (materials_.empty()) materials_.emplace_back();
  materials_[0] = material;
  // The next OwnMaterial must copy again, or it would hand out the shared material for changing.
  ownsFirst_ = false;
}

Material* Renderer::OwnMaterial() {
  if (!SharedMaterial()) return nullptr;
  // Copied at the first call only; later calls return the same copy.
  if (!ownsFirst_) materials_[0] = materials_[0]->Copy();
  ownsFirst_ = true;
  return materials_[0];
}

void Renderer::OnEnable() { SceneRenderer::Add(this); }
void Renderer::OnDisable() { SceneRenderer::Remove(this); }

void Renderer::Describe(Fields& f) {
  f("materials", materials_);
  FIELDS(f, sortingOrder, castsShadows);
}

void MeshRenderer::Describe(Fields& f) {
  Renderer::Describe(f);
  FIELDS(f, mesh, lightmap, lightmapScale, lightmapOffset);
}

void SpriteRenderer::Describe(Fields& f) {
  Renderer::Describe(f);
  FIELDS(f, sprite, color, pixelsPerUnit);
}

WorldText::WorldText() : anchor(TextAnchor::MiddleCenter) {}

void WorldText::Describe(Fields& f) {
  Renderer::Describe(f);
  FIELDS(f, text, size, anchor, color);
}

void Billboard::OnLateFrame() {
  const Camera* camera = Camera::Main();
  if (!camera) return;
  Vec3 forward = camera->object->Forward();
  if (upright) forward.y = 0;
  // An upright one under a camera that looks straight down has no direction left, and keeps its
  // rotation.
  if (forward.Length() > 1e-4f)
    object->SetRotation(Quat::Look(forward, upright ? Vec3{0, 1, 0} : camera->object->Rotation() * Vec3{0, 1, 0}));
}
void Billboard::Describe(Fields& f) { FIELDS(f, upright); }

void Light::OnEnable() { SceneRenderer::Add(this); }
void Light::OnDisable() { SceneRenderer::Remove(this); }
void Light::Describe(Fields& f) { FIELDS(f, color, intensity); }
