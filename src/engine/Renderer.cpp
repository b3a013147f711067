/*
 * Ties what is drawn in the scene to SceneRenderer: renderers and lights are added when enabled
 * and removed when disabled. Each Describe hands its fields on after those of Renderer, where it
 * derives from it.
 */
#include <algorithm>

#include "engine/Camera.h"
#include "engine/Clock.h"
#include "engine/Fields.h"
#include "engine/Rendering.h"
#include "engine/SceneRenderer.h"
#include "engine/Text.h"

REGISTER_COMPONENT(MeshRenderer);
REGISTER_COMPONENT(SpriteRenderer);
REGISTER_COMPONENT(WorldText);
REGISTER_COMPONENT(Billboard);
REGISTER_COMPONENT(Light);

void Renderer::SetSharedMaterial(Material* material) {
  if (materials_.empty()) materials_.emplace_back();
  materials_[0] = material;
  // Otherwise OwnMaterial would hand out this shared material as if it were the copy.
  ownsFirst_ = false;
}

// Copies at the first call and keeps the copy in slot 0, so changes to it don't reach others that
// use the shared one. Later calls return the same copy until SetSharedMaterial replaces it.
Material* Renderer::OwnMaterial() {
  if (!SharedMaterial()) return nullptr;
  if (!ownsFirst_) materials_[0] = materials_[0]->Copy();
  ownsFirst_ = true;
  return materials_[0];
}

void Renderer::OnEnable() { SceneRenderer::Add(this); }
void Renderer::OnDisable() { SceneRenderer::Remove(this); }

void Renderer::Describe(Fields& f) {
  f("materials", materials_)("sortingOrder", sortingOrder)("castsShadows", castsShadows);
}

void MeshRenderer::Describe(Fields& f) {
  Renderer::Describe(f);
  f("mesh", mesh)("lightmap", lightmap)("lightmapScale", lightmapScale)("lightmapOffset", lightmapOffset);
}

void SpriteRenderer::Describe(Fields& f) {
  Renderer::Describe(f);
  f("sprite", sprite)("color", color)("pixelsPerUnit", pixelsPerUnit);
}

WorldText::WorldText() : anchor(TextAnchor::MiddleCenter) {}

void WorldText::Describe(Fields& f) {
  Renderer::Describe(f);
  f("text", text)("size", size)("anchor", anchor)("color", color);
}

void Billboard::OnLateFrame() {
  const Camera* camera = Camera::Main();
  if (!camera) return;
  Vec3 forward = camera->object->Forward();
  if (upright) forward.y = 0;
  // An upright billboard under a camera that looks straight down has no direction left; it keeps
  // its last rotation.
  if (forward.Length() > 1e-4f)
    object->SetRotation(Quat::Look(forward, upright ? Vec3{0, 1, 0} : camera->object->Rotation() * Vec3{0, 1, 0}));
}
void Billboard::Describe(Fields& f) { f("upright", upright); }

void Light::OnEnable() { SceneRenderer::Add(this); }
void Light::OnDisable() { SceneRenderer::Remove(this); }
void Light::Describe(Fields& f) { f("color", color)("intensity", intensity); }
