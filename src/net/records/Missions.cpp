/*
 * Keeps the player's challenge and request missions by slot and works out what is new, open or
 * ready. Challenge missions hold no progress of their own: it stands in the shared
 * dOnceQuestValueDatas under a key made from the achievement. Two sets, of open quests and of new
 * slots, are derived from the missions after reading and in SetData, and new slots are also
 * counted in the shared indicator data. Request missions compare their completion times with the
 * server clock and their parties with a limit that grows with the player's level.
 */
#include "net/records/Missions.h"

#include <algorithm>
#include <cstdlib>

#include "core/time/ServerTime.h"
#include "data/general/DataMain_Config.h"
#include "data/quest/DataQuest_Achievement.h"
#include "data/quest/DataQuest_Request_List.h"
#include "net/records/Account.h"
#include "net/records/Quests.h"
#include "net/session/UserData.h"

using NetworkModule::UserData;

namespace {
/// One more for each `config` levels, up to 5.
std::int32_t OpenAtLevel(std::int32_t first, std::string_view config) {
  // From 3 with a step of 20, level 45 gives 3 + 2 = 5, and level 100 would give 8 but is cut to
  // 5. A step of 0 or less must not reach the division.
  const auto levels = DataMain_Config::GetConfigInt(config);
  return levels > 0 ? std::min(first + UserData::sCharacterData->GetPlayerLevel() / levels, 5) : first;
}
}  // namespace

void ChallengeMissionData::fields(Wire& w) {
  w(nSlot)(nQuestIndex)(nRegDate)(nRewardIndex)(nRewardCount)(nCompleteDate)(nRequire);
}

Ptr<ChallengeMissionData> ChallengeMissionDatas::GetDataByQuestIndex(std::int32_t nQuestIndex) const {
  for (const auto& [slot, mission] : Datas)
    if (mission->nQuestIndex == nQuestIndex) return mission;
  return {};
}

Ptr<ChallengeMissionData> ChallengeMissionDatas::GetDataQuick() const {
  Ptr<ChallengeMissionData> lastOpen;
  for (const auto& [slot, mission] : Datas) {
    if (mission->nCompleteDate >= 1) continue;
    if (const auto quest = DataQuest_Achievement::Instance()->GetResource(mission->nQuestIndex)) {
      const auto value = UserData::dOnceQuestValueDatas->GetData(Net::GetQuestValueKey(quest));
      // A missing counter is taken as 0. A mission whose achievement has no row never gets here
      // and can only be the fallback.
      if ((value ? value->Count : 0) >= mission->nRequire) return mission;
    }
    lastOpen = mission;
  }
  return lastOpen;
}

void ChallengeMissionDatas::ClearNewChallengeMissionInfo() {
  UserData::sIndicatorData->nAddChallengeMissionCount = 0;
  m_dNewQuest.clear();
}

void ChallengeMissionDatas::SetData(const Ptr<ChallengeMissionData>& mission) {
  // Named with its base, since a plain SetData would call this method again.
  RecordMap::SetData(mission);
  // A counter left under the same key could make the new mission look finished at once.
  if (const auto quest = DataQuest_Achievement::Instance()->GetResource(mission->nQuestIndex))
    UserData::dOnceQuestValueDatas->DeleteData(Net::GetQuestValueKey(quest));
  CheckNew(*mission);
  FindOpenQuests();
}

void ChallengeMissionDatas::RemoveData(std::int32_t nSlot) {
  DeleteData(nSlot);
  FindOpenQuests();
}

void ChallengeMissionDatas::CheckNew(const ChallengeMissionData& mission) {
  constexpr std::int64_t newFor = 300;
  if (mission.nCompleteDate > 0) return void(m_dNewQuest.erase(mission.nSlot));
  // Counts in both directions, as the clocks may differ: 299 seconds before or after now is new,
  // 300 is not. The 64 bits keep the subtraction from overflowing.
  if (std::abs(std::int64_t{UtilFunction::GetNowGmTimeSecond()} - mission.nRegDate) >= newFor) return;
  m_dNewQuest.insert(mission.nSlot);
  ++UserData::sIndicatorData->nAddChallengeMissionCount;
}

void ChallengeMissionDatas::FindNew() {
  // Takes back what the set stands for before counting again; otherwise slots that are still new
  // would count twice.
  UserData::sIndicatorData->nAddChallengeMissionCount -= static_cast<std::int32_t>(m_dNewQuest.size());
  m_dNewQuest.clear();
  for (const auto& [slot, mission] : Datas) CheckNew(*mission);
}

void ChallengeMissionDatas::FindOpenQuests() {
  // Built afresh rather than erasing one quest, because another slot may hold the same quest.
  m_dQuestIndex.clear();
  for (const auto& [slot, mission] : Datas)
    if (mission->nCompleteDate == 0) m_dQuestIndex.insert(mission->nQuestIndex);
}

void ChallengeMissionDatas::fields(Wire& w) {
  w(Datas);
  if (!w.IsReading()) return;
  for (const auto& [slot, mission] : Datas) CheckNew(*mission);
  FindOpenQuests();
}

void RequestMissionData::fields(Wire& w) {
  w(nSlot)(nRequestIndex)(nRequestLv)(nCompleteTime)(nAutoResetTime)(nNormalRewardID)(nNormalRewardAmount);
  w(nBigRewardID)(nBigRewardCount)(nGetBigRaewardRate)(aBonusDeckID)(aSlotHero);
  if (w.IsReading()) FindBaseData();
}

void RequestMissionData::FindBaseData() {
  sRequestBaseData = nRequestIndex > 0 ? DataQuest_Request_List::Instance()->GetResource(nRequestIndex) : nullptr;
  // Without a row the type falls back to 0, so nothing stays from an earlier request.
  nBonusDeckType = sRequestBaseData ? sRequestBaseData->excelData.bonus_type : 0;
}

void RequestMissionDatas::SetData(const Ptr<RequestMissionData>& mission) {
  if (mission->nSlot > 0) RecordMap::SetData(mission);
}

std::int32_t RequestMissionDatas::GetRequestMissionOpenSlot() { return OpenAtLevel(3, "c_request_list_lv"); }
std::int32_t RequestMissionDatas::GetRequestMissionOpenPartyCount() { return OpenAtLevel(2, "c_request_party_lv"); }

std::int32_t RequestMissionDatas::GetRequestMissionRunningPartyCount() const {
  std::int32_t count = 0;
  // A party that is back still counts as running until its nCompleteTime is 0 again.
  for (const auto& [slot, mission] : Datas) count += mission->nCompleteTime > 0;
  return count;
}

bool RequestMissionDatas::CheckRequestMissionEvent() const {
  const std::int32_t now = UtilFunction::GetNowGmTimeSecond();
  // The test for at least 1 matters: 0 means that no party is out, yet it lies before now.
  for (const auto& [slot, mission] : Datas)
    if (mission->nCompleteTime >= 1 && mission->nCompleteTime <= now) return true;
  return GetRequestMissionRunningPartyCount() < GetRequestMissionOpenPartyCount();
}

void RequestMissionResetData::fields(Wire& w) { w(aSlotReset); }
