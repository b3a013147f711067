#pragma once

#include <cstdint>
#include <functional>
#include <vector>

#include "cards/hero/HeroOrder.h"
#include "engine/base/Thing.h"

class Button;
class Component;
class Image;

/// The buttons for elements, classes and stars that the filter's panel and its popup both have: "BtnAttr_0" … below
/// "Group_Attr" and so on, each with a "SelectImage". Button 0 stands for all values.
class HeroFilterButtons {
 public:
  using Mask = std::int32_t HeroListFilter::*;
  struct contentButton {
    std::int32_t nIndex = 0;
    Ref<Button> btnObj;
    Ref<Image> selectImage;
  };

  /// `lastElement`: 6 also offers the heroes without one.
  void Bind(Component* owner, std::int32_t lastElement, const std::function<void(Mask, std::int32_t index)>& tapped);
  void Show(const HeroListFilter& filter) const;

  static void SetBitFilter(std::int32_t index, std::int32_t& mask);            // on or off, beside the others
  static void SetBitFilter_Exclusive(std::int32_t index, std::int32_t& mask);  // alone, or off

 private:
  std::vector<contentButton> listGroupAttr, listGroupClass, listGroupStar;
};
