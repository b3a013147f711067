#pragma once

#include <cstdint>
#include <string>

#include "engine/objects/Component.h"
#include "net/records/Quests.h"

class SlotItemCard;
class Text;

/// A milestone along a gauge whose reward is no quest's: it only shows what its owner tells.
class SlotGaugeCard : public Component {
 public:
  struct CardRow {
    Ref<SlotItemCard> slotItemCard;
    Ref<Text> AmountText, CountText;
    Ref<Object> Complete, Line;
    void Describe(Fields& f);
  };
  void SetCardData(std::int32_t nItemID, std::int32_t nItemCnt, _tagQUESTSTATUS eStatus, bool isDrawLine,
                   const std::string& sCountText);
  void Describe(Fields& f) override;

 private:
  CardRow m_CardRow;
};
