#include "standin/world/QuestLedger.h"

#include <algorithm>
#include <set>

#include "data/general/DataMain_Config.h"
#include "data/quest/DataQuest_Achievement.h"
#include "data/quest/DataQuest_Request_List.h"
#include "data/quest/QuestType.h"
#include "net/records/Account.h"
#include "net/records/Missions.h"
#include "net/records/Quests.h"
#include "net/records/StageProgress.h"
#include "net/records/Values.h"
#include "net/wire/PacketProtocol.h"
#include "standin/Account.h"

namespace {
QuestValueData& LedgerCounter(Account& account, const DataQuest_AchievementRow& quest) {
  const auto type = _tagQUESTTYPE(quest.excelData.type);
  QuestValueDatas& values = type == _tagQUESTTYPE::DAILY_QUEST   ? *account.dDailyQuestValueDatas
                            : type == _tagQUESTTYPE::GUILD_QUEST ? *account.dWeeklyQuestValueDatas
                                                                 : *account.dOnceQuestValueDatas;
  if (!values.Datas.Has(quest.valueKey)) values.Datas.Set(quest.valueKey, Make<QuestValueData>(quest.valueKey));
  return **values.Datas.Find(quest.valueKey);
}

/// Each once, though quests share them.
std::set<QuestValueData*> LedgerCounters(Account& account, _tagQUESTCATEGORY category, std::int32_t value0) {
  std::set<QuestValueData*> counters;
  for (const auto& [index, row] : DataQuest_Achievement::Instance()->GetResEnumerator(std::int32_t(category))) {
    const stDataQuest_Achievement& quest = row->excelData;
    const bool lacksGuild =
        _tagQUESTTYPE(quest.type) == _tagQUESTTYPE::GUILD_QUEST && account.sCharacterData->GuildSN < 1;
    if (quest.category == std::int32_t(category) && quest.value[0] == value0 && !lacksGuild)
      counters.insert(&LedgerCounter(account, *row));
  }
  return counters;
}

DataQuest_Achievement::Row UndealtChallenge(const Account& account) {
  for (const auto& [index, row] : DataQuest_Achievement::Instance()->GetResEnumerator()) {
    const auto isIt = [&](const auto& entry) { return entry.second->nQuestIndex == row->excelData.index; };
    if (_tagQUESTTYPE(row->excelData.type) == _tagQUESTTYPE::CHALLENGE_MISSION &&
        std::ranges::none_of(account.dChallengeMissionDatas->Datas, isIt))
      return row;
  }
  return nullptr;
}
}  // namespace

void QuestLedger::Count(Account& account, _tagQUESTCATEGORY category, std::int32_t value0, std::int32_t count) {
  for (QuestValueData* counter : LedgerCounters(account, category, value0)) counter->Count += count;
}

void QuestLedger::Reach(Account& account, _tagQUESTCATEGORY category, std::int32_t level) {
  for (QuestValueData* counter : LedgerCounters(account, category, 0)) counter->Count = std::max(counter->Count, level);
}

void QuestLedger::CountTold(Account& account, const ValueDatas& quests) {
  std::set<QuestValueData*> counted;
  for (const auto& [index, times] : quests.Datas) {
    const auto row = DataQuest_Achievement::Instance()->GetResource(index);
    if (!row) continue;
    QuestValueData& counter = LedgerCounter(account, *row);
    if (counted.insert(&counter).second) counter.Count += times->nValueNum;
  }
}

void QuestLedger::CountRequest(Account& account, std::int32_t request) {
  using namespace PacketProtocol;
  using enum _tagQUESTCATEGORY;
  constexpr std::pair<ECLIENTINTER, _tagQUESTCATEGORY> deeds[] = {{CI_RequestMission_GetReward, REQUEST_SUCCESS},
                                                                  {CI_ChangeName, CHANGE_NAME},
                                                                  {CI_ChangePassword, CHANGE_PASSWORD},
                                                                  {CI_AwakenHero, HERO_AWAKEN},
                                                                  {CI_RuneEquip, RUNE_EQUIP_TOTAL},
                                                                  {CI_HeroRuneUpgrade, RUNE_UPGRADE_TOTAL},
                                                                  {CI_InventoryRuneUpgrade, RUNE_UPGRADE_TOTAL},
                                                                  {CI_SendFriendPoint, SEND_FRIENDPOINT},
                                                                  {CI_GuildDonation, GUILD_DONATION}};
  for (const auto& [deed, category] : deeds)
    if (request == std::int32_t(deed)) Count(account, category);
}

void QuestLedger::DealChallenges(Account& account, std::int32_t count) {
  constexpr std::int32_t openingStage = 100306;
  if (account.sCharacterData->StageClear < openingStage) return;
  auto& challenges = account.dChallengeMissionDatas->Datas;
  for (std::int32_t slot = 1; slot <= DataMain_Config::GetConfigInt("c_challenge_mission_max_slot") && count > 0;
       ++slot) {
    if (const auto* held = challenges.Find(slot); held && (*held)->nCompleteDate == 0) continue;
    challenges.Remove(slot);
    const auto row = UndealtChallenge(account);
    if (!row) return;
    const auto challenge = Make<ChallengeMissionData>();
    challenge->nSlot = slot;
    challenge->nQuestIndex = row->excelData.index;
    challenge->nRegDate = Account::Now();
    challenge->nRewardIndex = row->excelData.rewarditem;
    challenge->nRewardCount = row->excelData.count;
    challenge->nRequire = row->excelData.challenge_mission_require_min;
    challenges.Set(slot, challenge);
    account.dOnceQuestValueDatas->Datas.Remove(row->valueKey);
    --count;
  }
}

RequestMissionData& QuestLedger::PostMission(Account& account, std::int32_t slot) {
  const auto& all = DataQuest_Request_List::Instance()->GetResEnumerator();
  const Ptr<RequestMissionData>* held = account.dRequestMissionDatas->Datas.Find(slot);
  std::int32_t place = slot - 1;
  for (std::int32_t i = 0; held && i < all.Count(); ++i)
    if (all.At(i).first == (*held)->nRequestIndex) place = i + 1;
  const auto mission = Make<RequestMissionData>();
  mission->nSlot = slot;
  account.dRequestMissionDatas->Datas.Set(slot, mission);
  if (all.Empty()) return *mission;

  const stDataQuest_Request_List& row = all.At(place % all.Count()).second->excelData;
  mission->nRequestIndex = row.request_id;
  mission->nRequestLv = std::max(row.lv, 1);
  mission->nNormalRewardID = row.reward_id[1];
  mission->nNormalRewardAmount = static_cast<std::int32_t>(row.reward_vol[1]);
  mission->nBigRewardID = row.reward_id[2];
  mission->nBigRewardCount = static_cast<std::int32_t>(row.reward_vol[2]);
  constexpr std::int32_t groupOfBook = 2;  // its slot names the group, not heroes
  if (row.bonus_type != groupOfBook) std::ranges::copy(row.bonus_slot, mission->aBonusDeckID.begin());
  if (row.emergency_time > 0) mission->nAutoResetTime = Account::Now() + row.emergency_time;
  return *mission;
}

void QuestLedger::Begin(Account& account) {
  constexpr std::int32_t missionSlots = 5, firstChallenges = 3;
  for (std::int32_t slot = 1; slot <= missionSlots; ++slot)
    if (!account.dRequestMissionDatas->Datas.Has(slot)) PostMission(account, slot);
  if (account.dChallengeMissionDatas->Datas.Empty()) DealChallenges(account, firstChallenges);
  for (const auto& [stage, grade] : account.dStageClearGrades->Datas)
    Count(account, _tagQUESTCATEGORY::EXPLORE_CLEAR_STAGE, stage);
}
