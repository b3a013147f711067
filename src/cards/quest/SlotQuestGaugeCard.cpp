/*
 * Fills in a gauge card from one of two sources and sends the claim for its reward. Both setters
 * store what they are given and redraw at once. Both update methods look a row up, hide the whole
 * panel if there is none, and otherwise hand over to the shared Draw. The stored status then
 * decides which marks show and whether a press of the button sends anything.
 */
#include "cards/quest/SlotQuestGaugeCard.h"

#include "cards/item/ItemShowData.h"
#include "cards/item/SlotItemCard.h"
#include "data/item/DataItem_Item.h"
#include "data/quest/DataQuest_Achievement.h"
#include "engine/base/Math.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "net/requests/Quest.h"
#include "ui/UiSetters.h"

REGISTER_COMPONENT(SlotQuestGaugeCard);

void SlotQuestGaugeCard::QuestGaugeCardRow::Describe(Fields& f) {
  FIELDS(f, slotItemCard, AmountText, CountText, Complete, Line, RecieveButton);
}

void SlotQuestGaugeCard::Describe(Fields& f) {
  FIELDS(f, m_Panel, m_CardRow);
  CALLS(f, OnButtonReceive);
}

void SlotQuestGaugeCard::SetCardData(std::int32_t nQuestIndex, _tagQUESTSTATUS eStatus, bool isDrawLine,
                                     const std::string& sCountText) {
  m_nQuestIndex = nQuestIndex;
  m_eStatus = eStatus;
  m_isDrawLine = isDrawLine;
  m_sCountText = sCountText;
  UpdateCardData();
}

void SlotQuestGaugeCard::SetCardDatabyItemID(std::int32_t nItemID, std::int32_t nAmount, _tagQUESTSTATUS eStatus,
                                             bool isDrawLine, const std::string& sCountText) {
  m_nItemID = nItemID;
  m_nAmount = nAmount;
  m_eStatus = eStatus;
  m_isDrawLine = isDrawLine;
  m_sCountText = sCountText;
  UpdateCardDatabyItemID();
}

void SlotQuestGaugeCard::UpdateCardData() {
  const auto quest = DataQuest_Achievement::Instance()->GetResource(m_nQuestIndex);
  UtilFunction::SetUI_ActiveSelf(m_Panel, quest != nullptr);
  // Mind the names: the row's `count` is how many of the reward are given and becomes Draw's
  // amount, while `require` becomes Draw's count.
  if (quest) Draw(quest->excelData.rewarditem, quest->excelData.count, quest->excelData.require);
}

void SlotQuestGaugeCard::UpdateCardDatabyItemID() {
  const bool isKnown = DataItem_Item::Instance()->GetResource(m_nItemID) != nullptr;
  UtilFunction::SetUI_ActiveSelf(m_Panel, isKnown);
  // The amount goes in twice, so it also stands in for the count text when that is empty.
  if (isKnown) Draw(m_nItemID, m_nAmount, m_nAmount);
}

void SlotQuestGaugeCard::Draw(std::int32_t itemID, std::int32_t amount, std::int32_t count) {
  constexpr Color reached = Color::Bytes(0xffe682ff);
  // For an item without a row, the slot and the amount stay as they were, and the rest is still
  // drawn.
  if (DataItem_Item::Instance()->GetResource(itemID)) {
    m_CardRow.slotItemCard->SetCardData(Make<ItemShowData>(itemID, 0), false);
    UtilFunction::SetUI_ActiveSelf(m_CardRow.slotItemCard, true);
    UtilFunction::SetUI_TextNumber(m_CardRow.AmountText, amount);
  }
  UtilFunction::SetUI_Text(m_CardRow.CountText,
                           m_sCountText.empty() ? UtilFunction::GetNumberComma(count) : m_sCountText);
  UtilFunction::SetUI_ActiveSelf(m_CardRow.Line, m_isDrawLine);
  // The mark and the button exclude each other: FINISH shows Complete, CLEAR shows the button, and
  // other statuses show neither.
  UtilFunction::SetUI_ActiveSelf(m_CardRow.Complete, m_eStatus == _tagQUESTSTATUS::FINISH);
  UtilFunction::SetUI_ActiveSelf(m_CardRow.RecieveButton, m_eStatus == _tagQUESTSTATUS::CLEAR);
  // Nothing here sets the colour back, so a card once drawn as FINISH keeps it through later
  // calls.
  if (m_eStatus == _tagQUESTSTATUS::FINISH) m_CardRow.CountText->SetColor(reached);
}

void SlotQuestGaugeCard::OnButtonReceive() {
  if (m_eStatus == _tagQUESTSTATUS::CLEAR) Net::SendPacket_QuestReward(m_nQuestIndex);
}
