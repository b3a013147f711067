/*
 * Builds one list of reward cards from either the tower's floors or the event's board, as the
 * payload's flag decides. OnSet must empty the list before it calls one of the two makers, since
 * both only append. Only the board's cards can be shown as completed.
 */
#include "modes/tower/KxGamePopup_TowerReward.h"

#include "cards/stage/SlotTowerRewardCard.h"
#include "cards/stage/StageMessage.h"
#include "cards/stage/TowerRules.h"
#include "data/item/DataItem_event_Marble.h"
#include "data/resources/ResManagerMessage.h"
#include "data/stage/DataStage_Tower_Floor.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/ScrollView.h"
#include "modes/common/ModeScreens.h"
#include "net/records/MiniGames.h"
#include "net/session/UserData.h"
#include "ui/stack/PayloadReader.h"

using NetworkModule::UserData;

REGISTER_COMPONENT(KxGamePopup_TowerReward);

void KxGamePopup_TowerReward::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, m_ScrollRect, m_SlotTowerRewardCard, m_SlotTowerRewardCard_s);
  CALLS(f, OnButtonClose);
}

void KxGamePopup_TowerReward::OnSet(const Value& data) {
  RvController::OnSet(data);
  // Set before the payload is read, so the tower is the default.
  bool isTower = true;
  PayloadReader(this, data)(isTower);
  m_ScrollRect->Content()->DestroyChildren();
  if (isTower)
    MakeTowerRewardList();
  else
    MakeMarbleRewardList();
}

void KxGamePopup_TowerReward::MakeTowerRewardList() {
  for (const auto& floor : TowerRules::FloorsOf(TowerRules::SelectedMode())) {
    const std::int32_t number = floor->excelData.floor;
    if (number % 10 != 0) continue;
    const TowerRules::FloorOfMonth month = TowerRules::ThisMonth(floor);
    // Floor 30 gets the plain card, floor 100 the _s one, and floor 35 was skipped above.
    ModeScreens::AddCard(m_ScrollRect->Content(), number % 100 == 0 ? m_SlotTowerRewardCard_s : m_SlotTowerRewardCard)
        ->SetCardData(ResManagerMessage::GetMsg(StageMessage::towerFloor, number), month.rewardItem, month.rewardCount,
                      false);
  }
}

void KxGamePopup_TowerReward::MakeMarbleRewardList() {
  constexpr std::int32_t lastSlot = 50;
  for (const auto& [key, row] : DataItem_event_Marble::Instance()->GetResEnumerator()) {
    const auto& slot = row->excelData;
    // A set may have rows for other slots; only what slot 50 pays gets a card.
    if (slot.Slot_number != lastSlot) continue;
    // A set is complete once nCompleteCount reaches its Set_Index: with 3 completed, sets 1 to 3
    // are and set 4 is not.
    ModeScreens::AddCard(m_ScrollRect->Content(), m_SlotTowerRewardCard)
        ->SetCardData(ResManagerMessage::GetMsg(StageMessage::times, slot.Set_Index), slot.Reward_item,
                      slot.Reward_amount, UserData::sEventMarbleData->nCompleteCount >= slot.Set_Index);
  }
}
