#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/objects/Component.h"
#include "lobby/shop/ShopRules.h"

class Button;
class Text;

/// One package on a page: its name, limit and price, and the button that buys it. What is inside is drawn by the page,
/// into widgets that it finds here by name.
class PackageOffer : public Component {
 public:
  const stDataItem_shop* Product() const;  // none: the table lacks it
  std::vector<ShopRules::Content> Contents() const;
  std::int32_t Remaining() const;
  /// "Per week: 2 of 3 left"
  std::string Limit() const;
  void Show(const std::string& limit, bool isOnSale) const;
  void OnButtonBuyItem();
  void Describe(Fields& f) override;

  std::int32_t ShopID = 0;  // told by the layout

 private:
  Ref<Text> NameText, LimitText, PriceText;
  Ref<Button> BuyButton;
};
