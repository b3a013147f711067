#pragma once

#include <functional>

#include "engine/objects/Component.h"

class Text;

/// One subject of the help.
class SlotIngameTipCard : public Component {
 public:
  struct SlotShowData;
  using ItemClickHandler = std::function<void(const SlotShowData&)>;
  struct SlotShowData {
    std::int32_t nTipIndex = 0;
    bool isUpdateSlot = false;
    ItemClickHandler slotClickHandler;
    void SetShowData(const SlotShowData& other) { nTipIndex = other.nTipIndex; }  // uncalled
  };
  struct SlotCardRow {
    Ref<Text> TitleText;
    void Describe(Fields& f);
  };

  void SetCardData(const Ptr<SlotShowData>& data);
  void UpdateTipData();
  void OnClickSlotCard();
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  Ptr<SlotShowData> slotShowData;
  SlotCardRow slotCard;
  bool IsUpdateSlot = false;
};
