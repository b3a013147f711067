#pragma once

#include <string>

#include "engine/objects/Component.h"

class Image;
class Text;

/// A hero in the list of chances.
class SlotGachaRateInfoCard : public Component {
 public:
  void SetCardData(std::int32_t elenemt, const std::string& name, float rate);
  void Describe(Fields& f) override;

 private:
  Ref<Image> Element;
  Ref<Text> NameText, RateText;
};
