/*
 * Declares the card for one offer of the silver store: SetCardData fills it, SetSelect switches
 * the selection image, and presses reach the owner through a callback.
 */
#pragma once

#include <cstdint>
#include <functional>

#include "engine/base/Value.h"
#include "engine/objects/Component.h"

class Image;
class SlotItemCard;
class Text;
struct SilverStoreData;

/// An offer of the silver store: for sale, sold, or in a place that is still locked.
class SlotSilverStoreCard : public Component {
 public:
  struct CardRow {
    Ref<SlotItemCard> sSlotItemCard;
    Ref<Text> NameText, PriceText, LockPrice;
    Ref<Image> LockMoneyIcon;
    Ref<Object> PriceIcon, CompleteText, SelectImage, CompletePanel, LockPanel;
    void Describe(Fields& f);
  };
  void SetCardData(const Ptr<SilverStoreData>& offer, std::int32_t nSlot, bool isLock);
  void SetSelect(bool isSelect);
  void OnButton();
  void Describe(Fields& f) override;

  // Called by OnButton with the values from the last SetCardData. If left empty, a press does
  // nothing.
  std::function<void(std::int32_t offerID, std::int32_t nSlot, bool isLock)> m_ClickHandler;

 private:
  void UpdateCardData(const SilverStoreData& offer);

  Ref<Object> m_Panel;
  CardRow m_SlotCard;
  std::int32_t m_SelectID = 0, m_nSlot = 0;
  bool m_isLock = false;
};
