#pragma once

#include <cstdint>
#include <functional>

#include "engine/base/Thing.h"
#include "engine/objects/Component.h"

class SlotItemCard;
class Text;
struct ItemShowData;
struct RuneOptionData;

/// One option of the rune that is worked on.
class RuneItemOpCard : public Component {
 public:
  using CheckItemHandler = std::function<bool(RuneItemOpCard*)>;

  /// None hides it. Positions count from 1.
  void SetCardData(const Ptr<RuneOptionData>& data, std::int32_t nSeqOP, std::int32_t convertedPosition);
  void OnClickSlotCard();
  void OnLateFrame() override;
  void Describe(Fields& f) override;

  CheckItemHandler checkClickHandler, checkToggleHandler;  // it was tapped; is it the chosen one?
  Ptr<RuneOptionData> itemShowData;
  std::int32_t nSeqRuneOP = 0;
  std::int32_t nMsgValue1 = 0;  // the message that tells why it can't be chosen; 0: it can
  bool IsUpdateSlot = false;

 private:
  Ref<Object> m_Panel, toggleButton, DisableBG, rune_refresh, rune_up;
  Ref<Text> itemOp_0;
  std::int32_t nRuneConvertSlot = 0;
};

/// One kind of stone in a RuneWorkList.
class RuneWorkCard : public Component {
 public:
  using CheckItemHandler = std::function<bool(RuneWorkCard*)>;

  void SetCardData(const Ptr<ItemShowData>& data);
  void SlotUpdate() { IsUpdateSlot = true; }  // uncalled
  void OnClickSlotCard();
  void OnLateFrame() override;
  void Describe(Fields& f) override;

  CheckItemHandler checkClickHandler, checkToggleHandler;
  Ptr<ItemShowData> itemShowData;

 private:
  Ref<Object> cardPanel, DisableBG, slotCheck;
  Ref<SlotItemCard> slotItemCard;
  Ref<Text> itemDesc;
  bool IsUpdateSlot = false;
};
