/*
 * Works out the player's standing in the season pass from the session and the data tables, keeping
 * nothing itself. The level reached and the highest level paid on a track together decide the
 * status of a level's reward, while quests are judged by their own state.
 */
#include "events/pass/SeasonPass.h"

#include <vector>

#include "data/item/DataItem_event_Pass.h"
#include "data/quest/DataQuest_Achievement.h"
#include "events/common/EventQuest.h"
#include "net/records/Inventory.h"
#include "net/records/MiniGames.h"
#include "net/records/ServerEvents.h"
#include "net/requests/QuestCount.h"
#include "net/requests/events/EventDots.h"
#include "net/session/UserData.h"

using NetworkModule::UserData;

std::int32_t SeasonPass::Exp() { return InventoryDatas::GetAmountByItemID(passExp); }
std::int32_t SeasonPass::Level() { return Net::GetDravelPassLevel(); }
bool SeasonPass::IsAtTop() { return Level() >= DataItem_event_Pass::Instance()->GetMaxLevel(); }

std::int32_t SeasonPass::ExpNeeded(std::int32_t level) {
  if (level < 1 || level > DataItem_event_Pass::Instance()->GetMaxLevel()) return 0;
  const auto row = DataItem_event_Pass::Instance()->GetResource(level);
  return row ? row->excelData.pass_need_exp : 0;
}

bool SeasonPass::HasPremium() { return Net::HoldsPremiumPass(); }

namespace {
std::int32_t Received(SeasonPass::Track track) {
  const EventDravelPassData& pass = *UserData::sEventDravelPassData;
  return track == SeasonPass::Track::Normal ? pass.nGetNormalRewardLevel : pass.nGetSpecialRewardLevel;
}
}  // namespace

_tagQUESTSTATUS SeasonPass::StatusOf(std::int32_t level, Track track) {
  // At level 5 with 3 received, levels 1 to 3 are FINISH, 4 and 5 CLEAR and 6 PROGRESS, and IsNext
  // holds for 4 alone. Without the premium pass the special track stays at PROGRESS, whatever was
  // received.
  if (level > Level() || (track == Track::Special && !HasPremium())) return _tagQUESTSTATUS::PROGRESS;
  return Received(track) < level ? _tagQUESTSTATUS::CLEAR : _tagQUESTSTATUS::FINISH;
}

bool SeasonPass::IsNext(std::int32_t level, Track track) { return level == Received(track) + 1; }

bool SeasonPass::HasRewardWaiting() {
  // Asking about the level now reached is enough: levels pay in order, so once it is paid, those
  // below it are too.
  return StatusOf(Level(), Track::Normal) == _tagQUESTSTATUS::CLEAR ||
         StatusOf(Level(), Track::Special) == _tagQUESTSTATUS::CLEAR;
}

std::vector<DataQuest_Achievement::Row> SeasonPass::QuestsOf(std::int32_t missionCategory) {
  std::vector<DataQuest_Achievement::Row> quests;
  for (const auto& [index, row] : DataQuest_Achievement::Instance()->GetResEnumerator())
    if (_tagGMEVENT_TYPE(row->excelData.event_check) == _tagGMEVENT_TYPE::EVENTPAGE_DRAVEL_PASS &&
        row->excelData.mission_category_check == missionCategory)
      quests.push_back(row);
  return quests;
}

// The top level ends only the quests; rewards of levels can still be waiting there.
bool SeasonPass::IsClaimable(const EventQuest& quest) { return quest.IsWaiting() && !IsAtTop(); }
