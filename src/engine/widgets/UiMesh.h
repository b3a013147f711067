#pragma once

#include <cstdint>
#include <vector>

#include "engine/assets/Assets.h"
#include "engine/base/Math.h"

/// Quads that a graphic draws, in the coordinates of its own rectangle (the pivot is 0, 0).
struct UiVertex {
  Vec2 position;
  Vec2 uv;
  std::uint32_t color;  // RGBA bytes, as the graphics card reads them
};
std::uint32_t PackColor(Color color);

/// What makes the shader paint a quad: a plain or textured surface, or a glyph whose texture is only coverage.
enum class UiInk : std::uint8_t { Texture, Glyph };

class UiMesh {
 public:
  struct Part {
    Ref<Texture> texture;  // none: plain colour
    UiInk ink = UiInk::Texture;
    std::uint32_t first = 0, count = 0;  // vertices, four a quad
  };
  void Clear();
  /// Following quads use this texture.
  void Use(Texture* texture, UiInk ink = UiInk::Texture);
  void Quad(Rect area, Rect uv, Color color);
  void Quad(const UiVertex (&corners)[4]);  // lower left, upper left, upper right, lower right
  std::vector<UiVertex> vertices;
  std::vector<Part> parts;
};
