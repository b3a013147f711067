#pragma once

#include <vector>

#include "engine/objects/Component.h"

class Image;
class Sprite;

/// A flip-book of sprites on its image.
class KX_UI_SpriteAnimation : public Component {
 public:
  void OnEnable() override;
  void Describe(Fields& f) override;

 private:
  Routine Play();
  Ref<Image> image;
  std::vector<Ref<Sprite>> spImg;
  float aniPlayTime = 1;  // seconds of one pass
  bool loop = true;
};
