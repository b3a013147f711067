#pragma once

#include <cstdint>

#include "engine/base/Thing.h"
#include "items/rewards/RewardParts.h"
#include "net/records/RewardShowData.h"
#include "ui/stack/RvController.h"

class SlotItemCard;
class Text;
struct ItemShowData;

/// One thing that has come, with what it is good for. Payload: a Ptr<RewardShowData>, alone or in a list.
class KxGamePopup_GetItem : public RvController {
 public:
  using PopupShowData = RewardShowData;

  void OnSet(const Value& data) override;
  void OnFrame() override;
  void Describe(Fields& f) override;

  void OnButton_Close() { CloseThis(); }

 private:
  void DrawItem(const Ptr<ItemShowData>& shown, std::int32_t amount);

  Ref<SlotItemCard> m_SlotItemCard;
  Ref<Text> m_ItemName, m_ItemMessage, m_ItemAmount, m_StatDesc;
  Ref<Object> m_StatPanel;
  HeldAmounts heldAmounts;
  RepeatBattleTimer autoClose_;
};
