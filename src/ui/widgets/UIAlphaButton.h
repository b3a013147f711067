#pragma once

#include "engine/objects/Component.h"

class Image;

/// Lets touches through where the picture is transparent.
class UIAlphaButton : public Component {
 public:
  void SetAlphaImage(Image* target);
  void OnFirstFrame() override;
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  Ref<Image> alphaImage;
  float alphaThreshold = 0.1f;
  bool _isItemUpdate = false;
};
