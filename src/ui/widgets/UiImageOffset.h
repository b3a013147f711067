#pragma once

#include "engine/widgets/Graphic.h"

/// Shows only a part of the sprite of the image beside it: `spriteScale` is the part's size and `spriteOffset` its
/// lower left corner, both as shares of the whole.
class UiImageOffset : public MeshEffect {
 public:
  void Change(UiMesh& mesh, Rect area) override;
  void Describe(Fields& f) override;

 private:
  Vec2 spriteScale{0.25f, 0.25f}, spriteOffset;
};
