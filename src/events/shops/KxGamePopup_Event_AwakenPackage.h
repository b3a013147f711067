#pragma once

#include <vector>

#include "events/common/EventPage.h"

class Button;
class SlotItemCard;
struct stDataItem_shop;

/// What awakens the five-star hero that the player has just got, for crystals and for a few days.
class KxGamePopup_Event_AwakenPackage : public EventPage {
 public:
  struct ContentRow {
    Ref<SlotItemCard> Card;
    Ref<Text> ItemName;
    void Describe(Fields& f);
  };
  void MakeList(std::int32_t nElement);  // 1 (water) to 5 (dark)
  void PlayVoice() const;
  void MakeNotice(_tagEVENT_TYPE type) override;
  void Describe(Fields& f) override;

 private:
  std::int32_t EndTime() const override;
  void Draw() override;
  void DrawContents(const stDataItem_shop& product) const;
  bool IsFirstOffer() const;
  std::int32_t HeroID() const;
  void OnButtonBuyItem();

  Ref<Text> m_PackageNameText, m_PriceText, m_LimitText, m_BuyText;
  std::vector<Ref<Object>> m_ElementBG;
  std::vector<ContentRow> m_Contents;
  Ref<Button> m_BuyButton;
  Ref<Object> m_BigSale;
  std::int32_t m_ShopID = 0, m_nElement = 0;
};
