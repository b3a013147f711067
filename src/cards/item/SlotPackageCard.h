#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "engine/base/Thing.h"
#include "engine/objects/Component.h"

class Image;
class SlotItemCard;
class Text;

/// A line for one thing of a package, or for one that a ticket lets the player choose. Layouts: "SlotPackageCard", and
/// "SlotSelectCard", which can be tapped.
class SlotPackageCard : public Component {
 public:
  using ClickHandler = std::function<void(std::int32_t selectID)>;

  struct PackageCardRow {
    Ref<SlotItemCard> sSlotItemCard;
    Ref<Text> ItemName;
    Ref<Image> SelectImage;
    void Describe(Fields& f);
  };

  /// From the next drawing on the amount stands behind the name. Colours: "ffe682".
  void SetShowAmount(bool isShowAmount, std::string sNameColor, std::string sAmountColor);
  void SetCardData(std::int32_t ItemID, std::int32_t Amount, std::int32_t SelectID);
  void SetSelect(bool isSelect);
  void OnButton();
  void OnButtonPackageInfo();
  void Describe(Fields& f) override;

  ClickHandler m_ClickHandler;
  std::int32_t m_SelectID = 0;

 private:
  void UpdateCardData();

  Ref<Object> m_Panel;
  PackageCardRow m_SlotCard;
  std::int32_t m_ItemID = 0, m_Amount = 0;
  bool m_isShowAmount = false;
  std::string m_sNameColor = "ffffff", m_sAmountColor = "ffe682";
};
