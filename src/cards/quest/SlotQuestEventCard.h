#pragma once

#include <optional>
#include <string>

#include "engine/objects/Component.h"

class Button;
class Fields;
class Object;
class SlotItemCard;
class Text;
struct QuestData;

/// A quest as a line of an event's page. The page works out its progress and listens for the answer to a claim.
class SlotQuestEventCard : public Component {
 public:
  using OwnText = std::optional<std::string>;  // none: the card's own
  struct QuestCardRow {
    Ref<SlotItemCard> slotItemCard;
    Ref<Text> Title, ValueText, SubText;
    Ref<Button> RecieveButton;
    Ref<Object> CompletePanel;
    void Describe(Fields& f);
  };

  void SetCardData(const Ptr<QuestData>& data, OwnText sTitleText = {}, OwnText sValueText = {}, OwnText sSubText = {});
  /// Before SetCardData. False: the button shows only while the reward waits.
  void SetRecieveButtonActive(bool isActive) { m_isRecieveButtonActive = isActive; }
  void UpdateCardData();
  void OnButtonReceive();

  void Describe(Fields& f) override;

 private:
  Ref<Object> m_Panel;
  QuestCardRow m_CardRow;
  Ptr<QuestData> m_QuestData;
  OwnText m_sTitleText, m_sValueText, m_sSubText;
  bool m_isRecieveButtonActive = true;
};
