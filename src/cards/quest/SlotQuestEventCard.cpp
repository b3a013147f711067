/*
 * Draws a quest of an event with its progress, reward and receive button, letting the caller
 * replace the texts. SetCardData keeps the record and the texts and redraws at once; the button
 * sends the quest's index and leaves the card unchanged until it is drawn again.
 */
#include "cards/quest/SlotQuestEventCard.h"

#include <algorithm>
#include <utility>

#include "cards/item/ItemShowData.h"
#include "cards/item/SlotItemCard.h"
#include "data/item/DataItem_Item.h"
#include "data/quest/DataQuest_Achievement.h"
#include "data/table/DesignTable.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Text.h"
#include "net/records/Quests.h"
#include "net/requests/Quest.h"
#include "ui/UiSetters.h"

REGISTER_COMPONENT(SlotQuestEventCard);

void SlotQuestEventCard::QuestCardRow::Describe(Fields& f) {
  FIELDS(f, slotItemCard, Title, ValueText, SubText, RecieveButton, CompletePanel);
}

void SlotQuestEventCard::Describe(Fields& f) {
  FIELDS(f, m_Panel, m_CardRow);
  CALLS(f, OnButtonReceive);
}

void SlotQuestEventCard::SetCardData(const Ptr<QuestData>& data, OwnText sTitleText, OwnText sValueText,
                                     OwnText sSubText) {
  m_QuestData = data;
  m_sTitleText = std::move(sTitleText);
  m_sValueText = std::move(sValueText);
  m_sSubText = std::move(sSubText);
  UpdateCardData();
}

void SlotQuestEventCard::UpdateCardData() {
  const auto row = m_QuestData ? DataQuest_Achievement::Instance()->GetResource(m_QuestData->QuestIndex) : nullptr;
  UtilFunction::SetUI_ActiveSelf(m_Panel, row != nullptr);
  if (!row) return;
  const auto& quest = row->excelData;
  // A text that was passed in wins even if it is empty; the quest's name is used just when none
  // was given.
  UtilFunction::SetUI_Text(m_CardRow.Title, m_sTitleText.value_or(quest.name));
  // The count is capped at the requirement, so 8 of 5 reads "5/5".
  UtilFunction::SetUI_Text(
      m_CardRow.ValueText,
      m_sValueText.value_or(Format("{0:#,0}/{1:#,0}", std::min(m_QuestData->Count, quest.require), quest.require)));
  // Without a text of its own the line keeps what it showed before.
  if (m_sSubText) UtilFunction::SetUI_Text(m_CardRow.SubText, *m_sSubText);
  if (DataItem_Item::Instance()->GetResource(quest.rewarditem)) {
    UtilFunction::SetUI_ActiveSelf(m_CardRow.slotItemCard, true);
    m_CardRow.slotItemCard->SetCardData(Make<ItemShowData>(quest.rewarditem, quest.count), false);
  }
  const bool isWaiting = m_QuestData->eStatus == _tagQUESTSTATUS::CLEAR;
  // The flag keeps the button in view while no reward waits, but the next call lets it be pressed
  // in the CLEAR state alone.
  UtilFunction::SetUI_ActiveSelf(m_CardRow.RecieveButton, isWaiting || m_isRecieveButtonActive);
  UtilFunction::SetUI_ButtonInteractable(m_CardRow.RecieveButton, isWaiting);
  UtilFunction::SetUI_ActiveSelf(m_CardRow.CompletePanel, m_QuestData->eStatus == _tagQUESTSTATUS::FINISH);
}

void SlotQuestEventCard::OnButtonReceive() {
  if (m_QuestData) Net::SendPacket_QuestReward(m_QuestData->QuestIndex);
}
