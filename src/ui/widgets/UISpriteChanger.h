#pragma once

#include <vector>

#include "engine/objects/Component.h"

class Image;
class Sprite;

/// Another picture of the list each time it is shown.
class UISpriteChanger : public Component {
 public:
  void OnCreate() override;
  void OnEnable() override;
  void Describe(Fields& f) override;

 private:
  Ref<Image> _bgImage;
  std::vector<Ref<Sprite>> bgSprite;
};
