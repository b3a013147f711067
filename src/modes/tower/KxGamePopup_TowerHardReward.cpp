/*
 * Fills two lists of reward cards, one for floors of the selected tower mode and one for the ranks
 * of the hard season. OnSet rebuilds both from the data tables and the ranking in UserData. A tap
 * on a floor card only sends a request; the answer arrives through the checkPacketResponse event,
 * and the floor cards then update themselves in place without a rebuild.
 */
#include "modes/tower/KxGamePopup_TowerHardReward.h"

#include <utility>

#include "cards/stage/SlotTowerRewardCard.h"
#include "cards/stage/StageMessage.h"
#include "cards/stage/TowerRules.h"
#include "core/UtilEventManager.h"
#include "data/quest/DataQuest_Achievement.h"
#include "data/resources/ResManager.h"
#include "data/resources/ResManagerMessage.h"
#include "data/stage/DataStage_Tower_Floor.h"
#include "data/stage/DataStage_Tower_Rank.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "modes/common/ModeScreens.h"
#include "net/records/Ranking.h"
#include "net/requests/LogAnswer.h"
#include "net/requests/Quest.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"

using NetworkModule::UserData;

REGISTER_COMPONENT(KxGamePopup_TowerHardReward);
REGISTER_COMPONENT(SlotTowerHardRewardCard);

void SlotTowerHardRewardCard::Describe(Fields& f) {
  FIELDS(f, gradeImage, gradeRoman, arena_my_list, gradeText, gradeScore, rewardItemParent, itemCard);
}

void SlotTowerHardRewardCard::SetCardData(const DataStage_Tower_RankRow& rank, bool isComplete) {
  const auto& told = rank.excelData;
  UtilFunction::SetUI_ImageSizeEnabled(gradeImage, ResManager::GetResSprite(told.rank_image));
  UtilFunction::SetUI_ImageSizeEnabled(gradeRoman, ResManager::GetResSprite(told.rank_image_roman));
  UtilFunction::SetUI_Text(gradeText, ResManagerMessage::GetMsg(StageMessage::gradeName, told.rank_text));
  // The bound is stored in tenths of a percent, so 50 is shown as 5. MakeTowerHardRewardList
  // divides by 10 for the same reason.
  UtilFunction::SetUI_Text(gradeScore, ResManagerMessage::GetMsg(StageMessage::amongBest, told.rank_prob_max / 10));
  rewardItemParent->DestroyChildren();
  // The reward at index 2 is added before the one at index 1, and a count of 0 or less adds no
  // item.
  for (const int reward : {2, 1})
    if (const std::int32_t count = told.season_reward_index_count[reward]; count > 0)
      ModeScreens::AddItem(rewardItemParent, itemCard, told.season_reward_index[reward], count);
  UtilFunction::SetUI_ActiveSelf(arena_my_list, isComplete);
}

void KxGamePopup_TowerHardReward::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, listTabMenu, m_FirstScrollRect, m_ScrollRect, m_SlotTowerRewardCard, m_SlotTowerRewardCard_s,
         m_SlotTowerHardRewardCard);
  CALLS(f, OnButtonClose);
}

void KxGamePopup_TowerHardReward::OnCreate() {
  RvController::OnCreate();
  listTabMenu.Bind(this);
}

void KxGamePopup_TowerHardReward::OnEnable() {
  RvController::OnEnable();
  Listen(UtilEventManager::checkPacketResponse, &KxGamePopup_TowerHardReward::HandleEventManagerCheckPacketResponse);
}

void KxGamePopup_TowerHardReward::OnSet(const Value& data) {
  RvController::OnSet(data);
  MakeTowerRewardList();
  MakeTowerHardRewardList();
}

void KxGamePopup_TowerHardReward::MakeTowerRewardList() {
  Object* const list = m_FirstScrollRect->Content();
  list->DestroyChildren();
  for (const auto& floor : TowerRules::FloorsOf(TowerRules::SelectedMode())) {
    const std::int32_t number = floor->excelData.floor;
    // Floors that are not multiples of 5 skip the quest lookup: floor 7 gets no card, floor 10
    // gets one if its quest row exists.
    const auto quest =
        number % 5 == 0 ? DataQuest_Achievement::Instance()->GetResource(floor->excelData.quest_index) : nullptr;
    if (!quest) continue;
    // Multiples of 50 use the _s template, the other multiples of 5 the plain one.
    SlotTowerRewardCard* const card =
        ModeScreens::AddCard(list, number % 50 == 0 ? m_SlotTowerRewardCard_s : m_SlotTowerRewardCard);
    // Captures nothing, so the card holds no pointer back to the popup. It changes nothing on the
    // card either; that waits for the answer.
    card->slotClickHandler = [](std::int32_t questIndex, SlotTowerRewardCard*) {
      Net::SendPacket_QuestReward(questIndex);
      return true;
    };
    card->SetCardData(ResManagerMessage::GetMsg(StageMessage::towerFloor, number), quest->excelData.rewarditem,
                      quest->excelData.count, false, quest->excelData.index, number);
  }
}

void KxGamePopup_TowerHardReward::MakeTowerHardRewardList() {
  const float fRankPercent =
      TowerRules::RankPercent(UserData::sMyTowerHardRankingData->nRanking, UserData::nTowerHardTotalRankingCount);
  Object* const list = m_ScrollRect->Content();
  list->DestroyChildren();
  // At most one row is marked, the first in table order whose bound covers the player's percent.
  // With bounds 10, 50 and 100 and a player at 3.2 percent, 1 fails, 5 is marked, and 10 also
  // covers the player but stays unmarked. Rows must therefore run from the narrowest bound to the
  // widest.
  bool isMarked = false;
  for (const auto& [index, rank] : DataStage_Tower_Rank::Instance()->GetResEnumerator()) {
    // A percent of 0 or less reaches no row, so no card is marked.
    const bool isReached = fRankPercent > 0 && static_cast<float>(rank->excelData.rank_prob_max) / 10 >= fRankPercent;
    // The exchange runs only when isReached is true. With the operands swapped, the first row
    // would use up the mark even if the player missed it.
    ModeScreens::AddCard(list, m_SlotTowerHardRewardCard)
        ->SetCardData(*rank, isReached && !std::exchange(isMarked, true));
  }
}

void KxGamePopup_TowerHardReward::HandleEventManagerCheckPacketResponse(PacketProtocol::EINTERCLIENT packet,
                                                                        std::int32_t nResult, const Value::List&) {
  Net::LogAnswer(this, packet, nResult);
  // The result is not looked at here, so a refused claim refreshes the floor cards just as a
  // granted one does.
  if (packet != PacketProtocol::IC_QuestReward) return;
  for (SlotTowerRewardCard* const card : m_FirstScrollRect->Content()->FindAll<SlotTowerRewardCard>())
    card->SetUpdate();
}
