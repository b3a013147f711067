/*
 * Deals challenges and missions from their tables into numbered slots. Both kinds pick with
 * NextErrand, which goes on in the table behind what the slot held and passes over whatever the
 * slots hold now. The slot records are the only memory of where the round stands, so a new errand
 * has to be chosen before the old record is replaced. A challenge for which no candidate is left
 * leaves its slot untouched, whereas a mission is stored in any case.
 */
#include "standin/world/Errands.h"

#include <algorithm>
#include <vector>

#include "data/general/DataMain_Collection.h"
#include "data/general/DataMain_Config.h"
#include "data/quest/DataQuest_Achievement.h"
#include "data/quest/DataQuest_Request_List.h"
#include "data/quest/QuestType.h"
#include "data/stage/Unlocks.h"
#include "lobby/missions/RequestRules.h"
#include "net/records/Account.h"
#include "net/records/Missions.h"
#include "net/records/Quests.h"
#include "net/records/StageProgress.h"
#include "standin/Account.h"

namespace {
/// The next of `all` behind `last` that isn't `taken`; 0: none.
std::int32_t NextErrand(std::vector<std::int32_t> all, std::int32_t last, const std::vector<std::int32_t>& taken) {
  // Brings `last` to the front, so the search runs from there round to the entry before it. With 1
  // 2 3 4, last 3 and 3 and 4 taken, the order becomes 3 4 1 2 and the answer is 1. If `last`
  // isn't in the list, the order stays and the search begins at the front.
  std::ranges::rotate(all, std::ranges::find(all, last));
  const auto next = std::ranges::find_if(all, [&](std::int32_t id) { return std::ranges::count(taken, id) == 0; });
  return next == all.end() ? 0 : *next;
}

/// A group of the hero book is named by its title.
void NameBonusHeroes(RequestMissionData& mission, const stDataQuest_Request_List& row) {
  // For other kinds of bonus the row names the slots itself; it must not hold more of them than
  // the mission has room for.
  if (_tagRequestMissionBonusType(row.bonus_type) != _tagRequestMissionBonusType::HEROBOOK) {
    std::ranges::copy(row.bonus_slot, mission.aBonusDeckID.begin());
    return;
  }
  // Here the second entry of the row is a group's name, and the heroes of that group are written
  // one after another. Heroes beyond the size of the array are left out.
  std::size_t named = 0;
  for (const auto& [index, entry] : DataMain_Collection::Instance()->GetResEnumerator())
    if (entry->excelData.CollectionGroupName == row.bonus_slot[1] && named < mission.aBonusDeckID.size())
      mission.aBonusDeckID[named++] = entry->excelData.CollectionHeroID;
}
}  // namespace

ChallengeMissionData* Errands::DealChallenge(Account& account, std::int32_t slot) {
  auto& challenges = account.dChallengeMissionDatas->Datas;
  std::vector<std::int32_t> all, taken;
  for (const auto& [index, row] : DataQuest_Achievement::Instance()->GetResEnumerator())
    if (_tagQUESTTYPE(row->excelData.type) == _tagQUESTTYPE::CHALLENGE_MISSION &&
        account.dStageClearGrades->IsCleared(row->excelData.stage_limit))
      all.push_back(index);
  // Includes what this very slot holds, so a challenge isn't followed by itself, even if it is the
  // only candidate.
  for (const auto& [place, dealt] : challenges) taken.push_back(dealt->nQuestIndex);
  const Ptr<ChallengeMissionData>* held = challenges.Find(slot);
  const auto row =
      DataQuest_Achievement::Instance()->GetResource(NextErrand(all, held ? (*held)->nQuestIndex : 0, taken));
  // Nothing has been changed so far, so the slot keeps what it had and DealChallenges doesn't
  // count it.
  if (!row) return nullptr;
  const auto challenge = Make<ChallengeMissionData>();
  challenge->nSlot = slot;
  challenge->nQuestIndex = row->excelData.index;
  challenge->nRegDate = Account::Now();
  challenge->nRewardIndex = row->excelData.rewarditem;
  challenge->nRewardCount = row->excelData.count;
  challenge->nRequire = row->excelData.challenge_mission_require_min;
  challenges.Set(slot, challenge);
  // The progress is kept under the row's key, apart from the slot. Without this a challenge that
  // comes round again would begin with the count of its last time.
  account.dOnceQuestValueDatas->Datas.Remove(row->valueKey);
  return challenge.get();
}

void Errands::DealChallenges(Account& account, std::int32_t count) {
  // Until that stage is cleared this does nothing, so callers needn't ask.
  if (!account.dStageClearGrades->IsCleared(StageThatOpens(Unlock::Missions))) return;
  const std::int32_t slots = DataMain_Config::GetConfigInt("c_challenge_mission_max_slot");
  for (std::int32_t slot = 1; slot <= slots && count > 0; ++slot) {
    const Ptr<ChallengeMissionData>* held = account.dChallengeMissionDatas->Datas.Find(slot);
    // Just a challenge that was really dealt uses up the count. With a count of 2, slot 1 done,
    // slot 2 running and slot 3 empty, slots 1 and 3 get new ones.
    if ((!held || (*held)->nCompleteDate != 0) && DealChallenge(account, slot)) --count;
  }
}

RequestMissionData& Errands::PostMission(Account& account, std::int32_t slot) {
  auto& missions = account.dRequestMissionDatas->Datas;
  std::vector<std::int32_t> all, taken;
  for (const auto& [index, row] : DataQuest_Request_List::Instance()->GetResEnumerator()) all.push_back(index);
  for (const auto& [place, posted] : missions) taken.push_back(posted->nRequestIndex);
  const Ptr<RequestMissionData>* held = missions.Find(slot);
  const auto mission = Make<RequestMissionData>();
  mission->nSlot = slot;
  // Reads the old record through `held`, so it must come before the slot is set anew.
  mission->nRequestIndex = NextErrand(all, held ? (*held)->nRequestIndex : 0, taken);
  // Stored before its row is looked up: the reference returned then belongs to the board on both
  // ways out. If no row was free, the mission stays with index 0 and without rewards.
  missions.Set(slot, mission);
  const auto found = DataQuest_Request_List::Instance()->GetResource(mission->nRequestIndex);
  if (!found) return *mission;

  const stDataQuest_Request_List& row = found->excelData;
  // A level below 1 in the table counts as 1.
  mission->nRequestLv = std::max(row.lv, 1);
  mission->nNormalRewardID = row.reward_id[1];
  mission->nNormalRewardAmount = static_cast<std::int32_t>(row.reward_vol[1]);
  mission->nBigRewardID = row.reward_id[2];
  mission->nBigRewardCount = static_cast<std::int32_t>(row.reward_vol[2]);
  NameBonusHeroes(*mission, row);
  // Without an emergency time the mission gets no moment at which it resets itself.
  if (row.emergency_time > 0) mission->nAutoResetTime = Account::Now() + row.emergency_time;
  return *mission;
}

void Errands::FillBoard(Account& account) {
  for (std::int32_t slot = 1; slot <= missionSlots; ++slot)
    if (!account.dRequestMissionDatas->Datas.Has(slot)) PostMission(account, slot);
}

void Errands::Begin(Account& account) {
  constexpr std::int32_t firstChallenges = 3;
  FillBoard(account);
  // Calling this again deals nothing while challenges are there, and the limit by stage in
  // DealChallenges holds here too.
  if (account.dChallengeMissionDatas->Datas.Empty()) DealChallenges(account, firstChallenges);
}
