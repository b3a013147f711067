#pragma once

#include "engine/base/Math.h"
#include "engine/objects/Component.h"
#include "engine/widgets/Pointer.h"

class Image;
class Sprite;

/// Takes only touches on pixels of the picture that are dense enough, also where its nine slices stretch it.
class UIAlphaRaycastMask : public Component, public FiltersHits {
 public:
  bool IsRaycastLocationValid(Vec2 screenPoint);
  bool IsHit(Vec2 screenPoint) const override {
    return const_cast<UIAlphaRaycastMask*>(this)->IsRaycastLocationValid(screenPoint);
  }
  /// The pixel of the texture that is shown at a point of the element, counted from its lower left corner.
  static Vec2 PixelAt(const Sprite& sprite, bool isSliced, Vec2 size, Vec2 point);
  void OnFirstFrame() override;
  void Describe(Fields& f) override;

 private:
  Ref<Image> _image;
  Ref<Sprite> _sprite;
  float alphaThreshold = 1;
  bool isDebugLog = false;
};
