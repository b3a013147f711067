/*
 * Lists the star rewards, one card per row of the reward table. OnEnable rebuilds the list from
 * the player's present number of stars.
 */
#include "modes/arena/rewards/KxGamePopup_Arena_StarReward.h"

#include "cards/stage/SlotTowerRewardCard.h"
#include "data/quest/DataQuest_Arena_Star_Reward.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/ScrollView.h"
#include "modes/versus/Showing.h"
#include "net/records/Arena.h"
#include "net/session/UserData.h"

using NetworkModule::UserData;

REGISTER_COMPONENT(KxGamePopup_Arena_StarReward);

void KxGamePopup_Arena_StarReward::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, m_ScrollRect, m_SlotRewardCard);
  CALLS(f, OnButtonClose);
}

void KxGamePopup_Arena_StarReward::OnEnable() {
  RvController::OnEnable();
  Object* content = m_ScrollRect->Content();
  // Without this, each further showing would add the same cards again below the old ones.
  content->DestroyChildren();
  for (const auto& [index, row] : DataQuest_Arena_Star_Reward::Instance()->GetResEnumerator()) {
    const auto& reward = row->excelData;
    // The fourth argument tells whether the reward is reached: with 10 stars it is true for rows
    // that require 10 or fewer.
    Versus::AddCard(content, m_SlotRewardCard.Get())
        ->SetCardData(Format("★ {0}", reward.require), reward.rewarditem, reward.count,
                      UserData::sArenaData->nArenaStar >= reward.require, 0, 0);
  }
}
