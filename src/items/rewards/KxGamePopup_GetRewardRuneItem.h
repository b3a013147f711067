#pragma once

#include "cards/rune/RuneBlock.h"
#include "engine/base/Thing.h"
#include "items/rewards/RewardParts.h"
#include "ui/stack/RvController.h"

class Button;
class Text;
struct InventoryData;

/// A rune that has just come: the player takes it or sells it on the spot. Payload: its serial number, or a list of
/// that and true when it is only to be looked at.
class KxGamePopup_GetRewardRuneItem : public RvController {
 public:
  void OnSet(const Value& data) override;
  void OnFrame() override;
  void Describe(Fields& f) override;

  void OnButton_Close() { CloseThis(); }
  void OnButton_Sell();

 private:
  void ShowButtons(bool isInfoOnly);
  void Send_ItemSell();

  RuneBlock runeInfo;
  Ref<Button> uiGetButton, uiSellButton, uiCloseButton;
  Ref<Text> uiItemRefundPrice;
  Ptr<InventoryData> invenItem;  // none once it is sold
  RepeatBattleTimer autoClose_;
};
