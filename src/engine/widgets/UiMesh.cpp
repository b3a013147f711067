/*
 * Collects quads in one vertex list, cut into parts that share a texture and ink. Use begins a
 * part, and quads added after it extend that part's count.
 */
#include "engine/widgets/UiMesh.h"

std::uint32_t PackColor(Color color) {
  // Rounds to the nearest byte: 0.5 gives 128.
  const auto byte = [](float v) { return static_cast<std::uint32_t>(Clamp01(v) * 255.0f + 0.5f); };
  return byte(color.r) | byte(color.g) << 8 | byte(color.b) << 16 | byte(color.a) << 24;
}

void UiMesh::Clear() {
  vertices.clear();
  parts.clear();
}

void UiMesh::Use(Texture* texture, UiInk ink) {
  if (!parts.empty() && parts.back().texture.Get() == texture && parts.back().ink == ink) return;
  // A part that got no quads is dropped, so none stays empty between others.
  if (!parts.empty() && parts.back().count == 0) parts.pop_back();
  parts.push_back({texture, ink, static_cast<std::uint32_t>(vertices.size()), 0});
}

void UiMesh::Quad(Rect area, Rect uv, Color color) {
  const std::uint32_t packed = PackColor(color);
  Quad({{{area.x, area.y}, {uv.x, uv.y}, packed},
        {{area.x, area.Top()}, {uv.x, uv.Top()}, packed},
        {{area.Right(), area.Top()}, {uv.Right(), uv.Top()}, packed},
        {{area.Right(), area.y}, {uv.Right(), uv.y}, packed}});
}

void UiMesh::Quad(const UiVertex (&corners)[4]) {
  // Without a Use before it, the quad is plain colour.
  if (parts.empty()) Use(nullptr);
  vertices.insert(vertices.end(), std::begin(corners), std::end(corners));
  parts.back().count += 4;
}
