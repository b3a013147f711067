#pragma once

#include <cstdint>
#include <string>

#include "engine/objects/Component.h"

class Button;
class Image;
class SlotItemCard;
class Text;
struct EventQuest;

/// A quest whose page words its progress and may change its looks afterwards. It claims the reward by itself.
class QuestRow : public Component {
 public:
  /// The button can be pressed while the reward waits.
  void Show(const EventQuest& quest, const std::string& value);
  void Describe(Fields& f) override;

  Ref<Text> TitleText, ValueText, AmountText;
  Ref<Image> IconImage;
  Ref<SlotItemCard> slotItemCard;
  Ref<Button> RecieveButton;
  Ref<Object> CompletePanel, RedDot, Arrow;

 private:
  void OnButtonReceive();
  std::int32_t m_nQuestIndex = 0;
};
