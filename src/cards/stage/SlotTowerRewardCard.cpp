/*
 * Shows one tower reward and lets the player claim it. SetCardData stores the values, FindStatus
 * compares the quest with the player's records, and UpdateCardData draws the result. A claim goes
 * out through slotClickHandler and leaves the card as it is; SetUpdate must follow for it to show
 * as taken.
 */
#include "cards/stage/SlotTowerRewardCard.h"

#include <utility>

#include "cards/item/ItemShowData.h"
#include "cards/item/SlotItemCard.h"
#include "data/item/DataItem_Item.h"
#include "data/quest/DataQuest_Achievement.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Text.h"
#include "net/records/Tower.h"
#include "net/requests/QuestCount.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"

using NetworkModule::UserData;

REGISTER_COMPONENT(SlotTowerRewardCard);

void SlotTowerRewardCard::TowerRewardCardRow::Describe(Fields& f) {
  FIELDS(f, FloorText, RewardText, slotItemCard, CompletePanel, RewardButtonPanel);
}

void SlotTowerRewardCard::Describe(Fields& f) {
  FIELDS(f, m_Panel, m_CardRow);
  CALLS(f, OnClickRewardButton);
}

void SlotTowerRewardCard::SetCardData(const std::string& sTitle, std::int32_t nItemID, std::int32_t nItemAmount,
                                      bool isComplete, std::int32_t nQuestIndex, std::int32_t floor) {
  m_sTitle = sTitle;
  m_nItemID = nItemID;
  m_nItemAmount = nItemAmount;
  m_isComplete = isComplete;
  m_nQuestIndex = nQuestIndex;
  m_nFloor = floor;
  // FindStatus can move the status on from PROGRESS but never back to it, so a reused card must
  // start afresh here.
  eStatus = _tagQUESTSTATUS::PROGRESS;
  FindStatus();
  UpdateCardData();
}

void SlotTowerRewardCard::FindStatus() {
  const auto quest = DataQuest_Achievement::Instance()->GetResource(m_nQuestIndex);
  if (!quest) return;
  Net::CounterOf(*UserData::dOnceQuestValueDatas, Net::GetQuestValueKey(quest));  // the answer to a claim counts on it
  // A claimed quest is tested before the floor, since its floor stays reached and would show the
  // button again. Unclaimed, with a best floor of 12, floor 10 becomes CLEAR and floor 13 stays in
  // PROGRESS.
  if (UserData::dOnceQuestDatas->GetData(m_nQuestIndex)) {
    eStatus = _tagQUESTSTATUS::FINISH;
    m_isComplete = true;
  } else if (UserData::sTowerStageData->nTowerHardRewardBestFloor >= m_nFloor) {
    eStatus = _tagQUESTSTATUS::CLEAR;
  }
}

void SlotTowerRewardCard::SetUpdate() {
  FindStatus();
  isUpdate = true;
}

void SlotTowerRewardCard::OnFrame() {
  // The exchange clears the flag, so several SetUpdate calls before a frame cost one redraw.
  if (std::exchange(isUpdate, false)) UpdateCardData();
}

void SlotTowerRewardCard::UpdateCardData() {
  UtilFunction::SetUI_ActiveSelf(m_Panel, true);
  UtilFunction::SetUI_Text(m_CardRow.FloorText, m_sTitle);
  if (const auto item = DataItem_Item::Instance()->GetResource(m_nItemID)) {
    m_CardRow.slotItemCard->SetCardData(Make<ItemShowData>(m_nItemID, m_nItemAmount), false);
    UtilFunction::SetUI_ActiveSelf(m_CardRow.slotItemCard, true);
    UtilFunction::SetUI_Text(m_CardRow.RewardText, item->excelData.name);
  }
  UtilFunction::SetUI_ActiveSelf(m_CardRow.CompletePanel, m_isComplete);
  UtilFunction::SetUI_ActiveSelf(m_CardRow.RewardButtonPanel, eStatus == _tagQUESTSTATUS::CLEAR);
}

void SlotTowerRewardCard::OnClickRewardButton() {
  if (eStatus == _tagQUESTSTATUS::CLEAR && slotClickHandler) slotClickHandler(m_nQuestIndex, this);
}
