#pragma once

#include <cstdint>
#include <string>

#include "engine/objects/Component.h"
#include "net/records/Quests.h"

class Button;
class Fields;
class Image;
class Object;
class SlotItemCard;
class Text;

/// A milestone along a gauge: its reward, the count that it takes, and a button while the reward waits. The layouts
/// "SlotQuestGaugeCard" and "SlotQuestGaugeCardBig" stand on their lower end. Make new ones for each drawing of a
/// gauge.
class SlotQuestGaugeCard : public Component {
 public:
  struct QuestGaugeCardRow {
    Ref<SlotItemCard> slotItemCard;
    Ref<Text> AmountText, CountText;
    Ref<Image> Complete, Line;
    Ref<Button> RecieveButton;
    void Describe(Fields& f);
  };

  /// Without a count text it shows what the quest requires, or the amount.
  void SetCardData(std::int32_t nQuestIndex, _tagQUESTSTATUS eStatus, bool isDrawLine, const std::string& sCountText);
  void SetCardDatabyItemID(std::int32_t nItemID, std::int32_t nAmount, _tagQUESTSTATUS eStatus, bool isDrawLine,
                           const std::string& sCountText);
  void UpdateCardData();
  void UpdateCardDatabyItemID();
  void OnButtonReceive();

  void Describe(Fields& f) override;

 private:
  void Draw(std::int32_t itemID, std::int32_t amount, std::int32_t count);

  Ref<Object> m_Panel;
  QuestGaugeCardRow m_CardRow;
  std::int32_t m_nQuestIndex = 0, m_nItemID = 0, m_nAmount = 0;
  _tagQUESTSTATUS m_eStatus = _tagQUESTSTATUS::PROGRESS;
  std::string m_sCountText;
  bool m_isDrawLine = false;
};
