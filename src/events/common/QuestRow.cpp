/*
 * Shows one quest with its reward and sends the claim when the button is pressed. Show keeps the
 * quest's index for OnButtonReceive, so the page needs no handler of its own. The row doesn't
 * change after a press; it takes another Show with the new status.
 */
#include "events/common/QuestRow.h"

#include "cards/item/SlotItemCard.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "events/common/EventQuest.h"
#include "events/common/PageParts.h"
#include "net/requests/Quest.h"
#include "ui/UiSetters.h"

using UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_ButtonInteractable, UtilFunction::SetUI_Text,
    UtilFunction::SetUI_TextNumber;

REGISTER_COMPONENT(QuestRow);

void QuestRow::Describe(Fields& f) {
  FIELDS(f, TitleText, slotItemCard, RecieveButton, CompletePanel);
  OPTIONAL_FIELDS(f, ValueText, AmountText, IconImage, RedDot, Arrow);
  CALLS(f, OnButtonReceive);
}

// The quest must have a row, since its fields are read without a check.
void QuestRow::Show(const EventQuest& quest, const std::string& value) {
  m_nQuestIndex = quest->index;
  SetUI_Text(TitleText, quest->name);
  SetUI_Text(ValueText, value);
  // `quest->count` is the row's amount of the reward, `quest.count` would be the player's
  // progress. A layout with AmountText shows the amount there, so the item card is given 0.
  if (PageParts::ShowItem(slotItemCard, quest->rewarditem, AmountText ? 0 : quest->count))
    SetUI_TextNumber(AmountText, quest->count);
  SetUI_ButtonInteractable(RecieveButton, quest.IsWaiting());
  SetUI_ActiveSelf(RedDot, quest.IsWaiting());
  SetUI_ActiveSelf(CompletePanel, quest.IsClaimed());
}

void QuestRow::OnButtonReceive() {
  if (m_nQuestIndex > 0) Net::SendPacket_QuestReward(m_nQuestIndex);
}
