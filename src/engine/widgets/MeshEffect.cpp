/*
 * Changes the finished mesh of the graphics on the same object: shadow and outline put coloured
 * copies behind it, and a gradient tints its vertices from bottom to top. Enabling, disabling or
 * setting fields marks these graphics dirty, so that their meshes are built anew with or without
 * the effect.
 */
#include <algorithm>
#include <array>

#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Graphic.h"

REGISTER_COMPONENT(ShadowEffect);
REGISTER_COMPONENT(OutlineEffect);
REGISTER_COMPONENT(GradientEffect);

void MeshEffect::SetDirty() {
  for (Component* component : object->Components())
    if (auto* graphic = dynamic_cast<Graphic*>(component)) graphic->SetDirty();
}

void MeshEffect::OnEnable() { SetDirty(); }
void MeshEffect::OnDisable() { SetDirty(); }
void MeshEffect::OnFieldsSet() { SetDirty(); }

/// Puts copies of the mesh in one colour behind it, one for each offset.
static void PutBehind(UiMesh& mesh, Color color, std::initializer_list<Vec2> offsets) {
  // The old content is moved out first, because the mesh is cleared and refilled from it below.
  const std::vector<UiVertex> vertices = std::move(mesh.vertices);
  const std::vector<UiMesh::Part> parts = std::move(mesh.parts);
  mesh.Clear();
  for (const Vec2 offset : offsets) {
    for (const UiMesh::Part& part : parts) {
      mesh.Use(part.texture, part.ink);
      // Each four vertices form one quad; a rest of fewer than four is skipped.
      for (std::uint32_t at = part.first; at + 4 <= part.first + part.count; at += 4) {
        UiVertex corners[4];
        for (int i = 0; i < 4; ++i) {
          corners[i] = vertices[at + i];
          const float alpha = float(Color::Bytes(__builtin_bswap32(corners[i].color)).a);
          corners[i].position += offset;
          // The copy takes the new colour but multiplies in the vertex's own alpha, so
          // half-transparent parts cast a half-transparent copy: 0.5 * 0.5 gives 0.25.
          corners[i].color = PackColor(color.WithAlpha(color.a * alpha));
        }
        mesh.Quad(corners);
      }
    }
  }
  // The unchanged mesh goes in last, so it is drawn over its copies.
  for (const UiMesh::Part& part : parts) {
    mesh.Use(part.texture, part.ink);
    for (std::uint32_t at = part.first; at + 4 <= part.first + part.count; at += 4) {
      const UiVertex corners[4] = {vertices[at], vertices[at + 1], vertices[at + 2], vertices[at + 3]};
      mesh.Quad(corners);
    }
  }
}

void ShadowEffect::Change(UiMesh& mesh, Rect) { PutBehind(mesh, color, {distance}); }

void ShadowEffect::Describe(Fields& f) { FIELDS(f, color, distance); }

void OutlineEffect::Change(UiMesh& mesh, Rect) {
  const Vec2 d = distance;
  // Four diagonal copies, one for each pairing of signs, surround the shape.
  PutBehind(mesh, color, {{d.x, d.y}, {d.x, -d.y}, {-d.x, d.y}, {-d.x, -d.y}});
}

void GradientEffect::SetColors(Color top, Color bottom) {
  if (top == top_ && bottom == bottom_) return;
  top_ = top;
  bottom_ = bottom;
  SetDirty();
}

void GradientEffect::Change(UiMesh& mesh, Rect) {
  // Over the mesh itself: the letters of a text rarely fill its rectangle.
  float low = mesh.vertices[0].position.y, high = low;
  for (const UiVertex& vertex : mesh.vertices) {
    low = std::min(low, vertex.position.y);
    high = std::max(high, vertex.position.y);
  }
  const float height = high - low;
  for (UiVertex& vertex : mesh.vertices) {
    const Color own = Color::Bytes(__builtin_bswap32(vertex.color));
    // Multiplies rather than replaces, so a vertex keeps its own tint and alpha. A mesh without
    // height takes the top colour.
    vertex.color = PackColor(own * Lerp(bottom_, top_, height > 0 ? (vertex.position.y - low) / height : 1));
  }
}

void GradientEffect::Describe(Fields& f) { f("top", top_)("bottom", bottom_); }
