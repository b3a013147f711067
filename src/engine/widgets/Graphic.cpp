/*
 * Keeps an element's mesh and builds it only when asked. Changes of colour, tint or rectangle set
 * the dirty flag and raise the looks version; Mesh then builds, multiplies the tint in and lets
 * the enabled effects work on the tinted result, in component order.
 */
#include "engine/widgets/Graphic.h"

#include "engine/drawing/Rendering.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/UiChanges.h"

REGISTER_COMPONENT(HitArea);

void Graphic::SetColor(Color color) {
  if (color == color_) return;
  color_ = color;
  SetDirty();
}

void Graphic::SetTint(Color tint) {
  if (tint == tint_) return;
  tint_ = tint;
  SetDirty();
}

void Graphic::SetMaterial(Material* material) {
  if (material_ == material) return;
  material_ = material;
  // The material is no part of the mesh, so nothing needs to be built again.
  ++UiNow().looks;
}

void Graphic::SetDirty() {
  dirty_ = true;
  ++UiNow().looks;
}

static std::uint32_t Multiply(std::uint32_t color, Color tint) {
  const float factors[4] = {tint.r, tint.g, tint.b, tint.a};
  std::uint8_t bytes[4];
  static_assert(sizeof(bytes) == sizeof(color));
  __builtin_memcpy(bytes, &color, 4);
  // Half is added because the cast cuts off: 100 × 0.78 = 78 stays 78, and 101 × 0.78 = 78.78
  // becomes 79. The clamp keeps tints above 1 from wrapping round.
  for (int i = 0; i < 4; ++i) bytes[i] = static_cast<std::uint8_t>(Clamp(float(bytes[i]) * factors[i] + 0.5f, 0, 255));
  __builtin_memcpy(&color, bytes, 4);
  return color;
}

const UiMesh& Graphic::Mesh() {
  if (!dirty_ && !IsStale()) return mesh_;
  // Cleared before building, so that a SetDirty during the build still leads to another one.
  dirty_ = false;
  ++meshVersion_;
  mesh_.Clear();
  BuildMesh(mesh_);
  if (tint_ != Color())
    for (UiVertex& vertex : mesh_.vertices) vertex.color = Multiply(vertex.color, tint_);
  if (!mesh_.vertices.empty()) {
    const Rect area = object->Area();
    for (Component* component : object->Components())
      if (auto* effect = dynamic_cast<MeshEffect*>(component); effect && effect->Enabled()) effect->Change(mesh_, area);
  }
  return mesh_;
}

void Graphic::Describe(Fields& f) { f("color", color_)("takesTouches", takesTouches_).optional("material", material_); }

void Graphic::OnFieldsSet() { SetDirty(); }

void Graphic::OnEnable() {
  SetDirty();
  ++UiNow().tree;
}

void Graphic::OnDisable() { ++UiNow().tree; }

void Graphic::OnRectChanged() { SetDirty(); }
