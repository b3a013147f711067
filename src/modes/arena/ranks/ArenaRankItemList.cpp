/*
 * Builds the rows of one list from the session's data and answers clicks on them. MakeItemList
 * picks the source by itemListType, lets one of the Add methods fill listShowData, then finds the
 * player's own row, shows the rows and scrolls. ShowCard binds a row to its card and passes
 * OnClickBtn along as the handler. From there a click either asks for another player's details or
 * starts a revenge battle.
 */
#include "modes/arena/ranks/ArenaRankItemList.h"

#include <algorithm>

#include "data/stage/DataStage_Arena_Rank_Reward.h"
#include "data/stage/StageTypes.h"
#include "engine/base/Value.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "modes/arena/ArenaRules.h"
#include "modes/common/ModeScreens.h"
#include "net/records/Account.h"
#include "net/records/Arena.h"
#include "net/records/Ranking.h"
#include "net/requests/Arena.h"
#include "net/requests/Friend.h"
#include "net/session/UserData.h"
#include "ui/lists/Ringscroll.h"

using NetworkModule::UserData;

REGISTER_COMPONENT(ArenaRankItemList);

void ArenaRankItemList::Describe(Fields& f) {
  CardList::Describe(f);
  FIELDS(f, itemListType);
  CALLS(f, MakeItemList);
}

std::int32_t ArenaRankItemList::MakeItemList() {
  using enum eArenaRankList;
  listShowData.clear();
  switch (itemListType) {
    case ArenaRank_Result: AddRecords(*UserData::sArenaResultDatas); break;
    case ArenaRank_Defense: AddRecords(*UserData::sArenaResultNoticeDatas); break;
    case ArenaRank_MyOrder: AddPlayers(*UserData::lMyRankingData); break;
    case ArenaRank_World: AddPlayers(*UserData::lWorldRankingData); break;
    case TowerRank_World: AddPlayers(*UserData::lTowerHardRankingData); break;
    case ArenaRank_Reward: AddGrades(); break;
  }
  // The order matters: scrolling needs the index that FindOwnRow leaves, and the new rows must be
  // shown before the list can move to one of them.
  FindOwnRow();
  ShowRows(listShowData.size());
  ScrollToOwnRow();
  return _totalItem;
}

bool ArenaRankItemList::ShowCard(Object* card, std::int32_t index) {
  return Bind<SlotArenaRankCard>(card, listShowData, index, itemListType, OnClickBtn);
}

// Before the first build myListIndex is still -1, so this does nothing then.
void ArenaRankItemList::OnEnable() { ScrollToOwnRow(); }

void ArenaRankItemList::OnFirstFrame() {
  if (!isMakeLists) MakeItemList();
}

void ArenaRankItemList::AddRecords(const ArenaResultDatas& records) {
  for (const auto& [serial, record] : records.Datas) listShowData.push_back({record->Clone(), {}, 0, false});
  // Newest first: battle times 100, 300, 200 become 300, 200, 100. The sort is stable, so records
  // with equal times keep the order in which they were read.
  std::ranges::stable_sort(listShowData, std::greater(),
                           [](const SlotShowData& row) { return row.arenaResultData->tBattleTime; });
}

void ArenaRankItemList::AddPlayers(const RankingDatas& ranking) {
  for (const Ptr<RankingData>& player : ranking.Datas) {
    // The row is the player's own if its CSN is that of the session's character. The order of
    // ranking.Datas is kept, as nothing sorts these rows.
    listShowData.push_back({{}, player->Clone(), 0, player->nCSN == UserData::sCharacterData->CSN});
    // Called on the clone in the row, not on the session's record.
    listShowData.back().arenaRankingData->FindBaseData();
  }
}

void ArenaRankItemList::AddGrades() {
  for (const auto& [index, grade] : DataStage_Arena_Rank_Reward::Instance()->GetResEnumerator())
    listShowData.push_back({{}, {}, index, index == UserData::sArenaData->_nArenaRankIndex});
  // Highest index first: grades 1, 2, 3 are listed as 3, 2, 1. This runs before FindOwnRow, which
  // needs the final positions.
  std::ranges::sort(listShowData, std::greater(), &SlotShowData::rankRewardID);
}

void ArenaRankItemList::FindOwnRow() {
  // Reset first, so that a rebuilt list without an own row doesn't scroll to an old index. Should
  // several rows be marked, the last one counts.
  myListIndex = -1;
  for (std::int32_t i = 0; i < std::ssize(listShowData); ++i)
    if (listShowData[i].isSelect) myListIndex = i;
  // The grade list can have an own row too, but it carries no ranking data, so points and place
  // are 0 there.
  const Ptr<RankingData> own = myListIndex >= 0 ? listShowData[myListIndex].arenaRankingData : nullptr;
  myArenaPoint = own ? own->nScore : 0;
  myArenaPointRank = own ? own->nRanking : 0;
}

void ArenaRankItemList::ScrollToOwnRow() {
  if (myListIndex >= 0) tabScroll->SetMoveIndexRow(myListIndex, true);
}

void ArenaRankItemList::OnClickBtn(const SlotShowData& row, SlotArenaRankCard::_tagBtnClickType what) {
  const Ptr<ArenaResultData>& record = row.arenaResultData;
  // A battle click presumes a row with a record, whose nRSN names the battle to avenge. The other
  // kinds of click all lead to the requests below.
  if (what == SlotArenaRankCard::_tagBtnClickType::Battle) return TakeRevenge(record->nRSN);
  if (record && record->nAttackerCSN > 0)
    Net::SendPacket_OtherUserDetailInfo(record->nAttackerCSN, record->sAttackerName);
  if (const auto player = row.arenaRankingData; player && player->nCSN > 0)
    Net::SendPacket_OtherUserDetailInfo(player->nCSN, player->sName);
}

void ArenaRankItemList::TakeRevenge(std::int32_t record) {
  // The request goes out before the week is checked. If it returns a true value, or CheckWeekOpen
  // refuses, the current opponent stays as it was and no screen opens.
  if (Net::SendPacket_ArenaRevengeData(record) || !ArenaRules::CheckWeekOpen()) return;
  UserData::sCurrentBattleMatchUserData = UserData::sRevengeArenaMatchUserDatas->GetData(record);
  ModeScreens::OpenStart(StageIndex::arena, record);
}
