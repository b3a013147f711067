#pragma once

#include "engine/objects/Component.h"

class Image;
class ResManager;
class Text;

/// The dial over the start-up of the managers; shown, it starts them. Once they stand it reads 0 again.
class KxGameLoadTable : public Component {
 public:
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  Ref<ResManager> resManager;
  Ref<Object> sliderPanel;
  Ref<Image> RadialSliderImage;
  Ref<Text> sliderText;
};
