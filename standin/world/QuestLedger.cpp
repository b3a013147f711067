/*
 * Counts what the player has done and decides which quests may be paid. A deed goes by its
 * category and up to three values to LedgerCounters, which gathers the counters of the quests that
 * ask for it now; Count then adds to them, while Reach only lifts them to a level. Quests with the
 * same value key in the same store share one counter. IsRewardDue weighs that counter, or other
 * records of the account, against the quest's goal, and CountRewarded feeds the quests that ask
 * for rewarded ones.
 */
#include "standin/world/QuestLedger.h"

#include <algorithm>
#include <array>
#include <set>

#include "cards/stage/TowerRules.h"
#include "core/time/ServerTime.h"
#include "data/quest/DataQuest_Achievement.h"
#include "data/quest/LevelPackages.h"
#include "data/quest/QuestType.h"
#include "data/stage/DataStage_AreaBase.h"
#include "data/stage/Unlocks.h"
#include "net/records/Account.h"
#include "net/records/GuildDungeon.h"
#include "net/records/Heroes.h"
#include "net/records/Missions.h"
#include "net/records/Quests.h"
#include "net/records/ServerEvents.h"
#include "net/records/StageProgress.h"
#include "net/records/Tower.h"
#include "net/records/Values.h"
#include "net/wire/PacketProtocol.h"
#include "standin/Account.h"
#include "standin/world/EventCalendar.h"

namespace {
using DeedValues = std::array<std::int32_t, 3>;

/// Parts of the season open with the story, and the weeks one after the other.
bool IsPassPartOpen(const Account& account, const GMEventData& pass, const stDataQuest_Achievement& quest) {
  enum Kind { ofSeason = 1, ofWeek = 2 };
  constexpr std::pair<std::int32_t, Unlock> partOfTab[] = {
      {2, Unlock::Tower}, {3, Unlock::Arena}, {4, Unlock::SeasonPassGuildQuests}};
  if (quest.mission_category_check == ofWeek) {
    // Week 1 begins with the pass itself, and each later one at the weekly time computed from the
    // week before, so week 3 takes two steps from the start.
    std::int32_t begins = pass.nStartDate;
    for (std::int32_t week = 1; week < quest.mission_tap; ++week) begins = UtilFunction::GetWeeklyInitTime(begins);
    return begins <= Account::Now();
  }
  // Only the season tabs 2 to 4 hang on a stage; the other tabs fall through and are open from the
  // beginning.
  for (const auto& [tab, part] : partOfTab)
    if (quest.mission_category_check == ofSeason && quest.mission_tap == tab)
      return account.dStageClearGrades->IsCleared(StageThatOpens(part));
  return true;
}

bool IsAskedNow(const Account& account, const stDataQuest_Achievement& quest) {
  if (_tagQUESTTYPE(quest.type) == _tagQUESTTYPE::GUILD_QUEST && account.sCharacterData->GuildSN < 1) return false;
  if (quest.event_check <= 0) return true;
  // Without a running event this is null and the deed isn't counted. For the pass, a deed done
  // before its part opens is passed over as well.
  const Ptr<GMEventData> event = EventCalendar::Running(account, _tagGMEVENT_TYPE(quest.event_check));
  return event && (event->nType != _tagGMEVENT_TYPE::EVENTPAGE_DRAVEL_PASS || IsPassPartOpen(account, *event, quest));
}

/// Each once, though quests share them.
std::set<QuestValueData*> LedgerCounters(Account& account, _tagQUESTCATEGORY category, DeedValues values) {
  // A set of addresses: if a quest for 3 wins and one for 10 share a counter, a win adds 1 to it
  // instead of 2. All three values must match, with 0 for those that the deed doesn't give.
  // Counters that don't exist yet are made on the way.
  std::set<QuestValueData*> counters;
  for (const auto& [index, row] : DataQuest_Achievement::Instance()->GetResEnumerator(std::int32_t(category))) {
    const stDataQuest_Achievement& quest = row->excelData;
    if (quest.category == std::int32_t(category) &&
        DeedValues{quest.value[0], quest.value[1], quest.value[2]} == values && IsAskedNow(account, quest))
      counters.insert(&QuestLedger::CounterOf(account, *row));
  }
  return counters;
}

/// Not with the choice: he has to grow or fight. A hero of many stars then counts as if he had their level.
void CountPupil(Account& account) {
  constexpr std::int32_t fewestStars = 4, levelsOfStar = 10;
  const Ptr<HeroData>* pupil = account.dHeroDatas->Datas.Find(account.sCharacterData->EventHeroSN);
  if (!pupil) return;
  const std::int32_t stars = (*pupil)->StarGrade;
  // Level 12 with 5 stars counts as max(12, 50) = 50, with 3 stars as 12, and level 45 with 4
  // stars as 45. Reach keeps the highest, so calling this without a change does no harm.
  QuestLedger::Reach(account, _tagQUESTCATEGORY::SELECTHERO_LEVELUP,
                     std::max((*pupil)->Level, stars >= fewestStars ? stars * levelsOfStar : 0));
  QuestLedger::Reach(account, _tagQUESTCATEGORY::SELECTHERO_GRADEUP, stars);
}

bool HoldsLevelPackage(const Account& account, std::int32_t category) {
  const std::int32_t package = LevelPackageFor(category);
  return package == 0 || account.Amount(package) > 0;
}

/// The area of a guild's dungeon tells its weekday as `prev_stage`.
std::int32_t BestGuildRound(const Account& account, std::int32_t areaIndex) {
  const auto area = DataStage_AreaBase::Instance()->GetResource(areaIndex);
  const Ptr<GuildDungeonData> run = area ? account.mMyGuildDungeonDatas->GetData(area->excelData.prev_stage) : nullptr;
  return run ? run->nAllSeasonBestRound : 0;
}

/// Each half month has a hard tower of its own.
bool IsFloorReached(const Account& account, const stDataQuest_Achievement& quest) {
  // An even season opens the first half's tower. The quest must also belong to a floor of the open
  // tower, since the best floor is a mere number that could satisfy a quest of the other one too.
  const std::int32_t open = account.hardTowerSeason % 2 == 0 ? TowerRules::firstHalf : TowerRules::secondHalf;
  return account.sTowerStageData->nTowerHardRewardBestFloor >= quest.require &&
         std::ranges::any_of(TowerRules::FloorsOf(open),
                             [&](const auto& floor) { return floor->excelData.quest_index == quest.index; });
}

bool IsQuestFulfilled(Account& account, const DataQuest_AchievementRow& row) {
  using enum _tagQUESTTYPE;
  const stDataQuest_Achievement& quest = row.excelData;
  switch (_tagQUESTTYPE(quest.type)) {
    case TOTAL_LOGIN:
    case GACHA_QUEST: return false;  // these are paid unasked
    case PLAYER_LEVEL:
      return account.sCharacterData->GetPlayerLevel() >= quest.require && HoldsLevelPackage(account, quest.category);
    case STAGE_QUEST: return account.dStageClearGrades->GetAreaStarGradeCount(quest.value[0]) >= quest.require;
    case GUILDDUNGEON_QUEST: return BestGuildRound(account, quest.value[0]) >= quest.require;
    case TOWER_HARD_QUEST: return IsFloorReached(account, quest);
    // The goal is that of the mission dealt to the player, not the quest's own `require`. A
    // mission that wasn't dealt, or that already has a completion date, isn't fulfilled.
    case CHALLENGE_MISSION: {
      const Ptr<ChallengeMissionData> dealt = account.dChallengeMissionDatas->GetDataByQuestIndex(quest.index);
      return dealt && dealt->nCompleteDate == 0 && QuestLedger::CounterOf(account, row).Count >= dealt->nRequire;
    }
    default: return QuestLedger::CounterOf(account, row).Count >= quest.require;
  }
}
}  // namespace

// --- Counting

void QuestLedger::Count(Account& account, _tagQUESTCATEGORY category, std::int32_t value0, std::int32_t count) {
  // The values left out become 0, so a quest that also asks for a second or third value isn't
  // reached from here.
  for (QuestValueData* counter : LedgerCounters(account, category, {value0})) counter->Count += count;
}

void QuestLedger::Reach(Account& account, _tagQUESTCATEGORY category, std::int32_t level) {
  for (QuestValueData* counter : LedgerCounters(account, category, {}))
    counter->Count = std::max(counter->Count, level);
}

void QuestLedger::CountTold(Account& account, const ValueDatas& quests) {
  // Of quests that share a counter only the first one told is added: two told 5 times each raise
  // it by 5, not by 10. An index that the table doesn't know is skipped.
  std::set<QuestValueData*> counted;
  for (const auto& [index, times] : quests.Datas) {
    const auto row = DataQuest_Achievement::Instance()->GetResource(index);
    if (!row) continue;
    QuestValueData& counter = CounterOf(account, *row);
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
                                                                  {CI_Arena_Start, PVP_ENTER_TOTAL},
                                                                  {CI_GuildDonation, GUILD_DONATION}};
  for (const auto& [deed, category] : deeds)
    if (request == std::int32_t(deed)) Count(account, category);
  constexpr ECLIENTINTER heroesGrow[] = {CI_LevelUpHero,        CI_GradeUpHeroes,   CI_ItemUse,
                                         CI_ExploreStageResult, CI_Arena_Result,    CI_GuildDungeonResult,
                                         CI_GuildPVP_Result,    CI_BossRaid_Result, CI_RequestMission_GetReward};
  // Has to come after the request has changed the hero, because CountPupil reads his present level
  // and stars.
  if (std::ranges::count(heroesGrow, request) > 0) CountPupil(account);
}

void QuestLedger::CountGain(Account& account, std::int32_t itemID, std::int32_t amount) {
  using enum _tagQUESTCATEGORY;
  // Silver has a category of its own and is counted without an item id. Other items are counted by
  // their id, once for each of the two categories below.
  if (_tagITEMID(itemID) == _tagITEMID::SILVER) return Count(account, SILVER_GET_TOTAL, 0, amount);
  Count(account, MATERIAL_GET, itemID, amount);
  Count(account, KNIGHT_OF_THE_ROUND_TABLE_GET_JEWEL, itemID, amount);
}

/// A row of wins that has reached its goal stays.
void QuestLedger::CountArenaFight(Account& account, bool isWon) {
  using enum _tagQUESTCATEGORY;
  if (isWon) {
    Count(account, PVP_WIN_TOTAL);
    return Count(account, PVP_WIN_CONTINUE);
  }
  // With a goal of 5, a defeat sets 4 wins back to 0 but leaves 5 alone, so a reward not yet
  // fetched isn't lost.
  for (const auto& [index, row] : DataQuest_Achievement::Instance()->GetResEnumerator(std::int32_t(PVP_WIN_CONTINUE)))
    if (QuestValueData& wins = CounterOf(account, *row); wins.Count < row->excelData.require) wins.Count = 0;
}

void QuestLedger::CountRewarded(Account& account, const DataQuest_AchievementRow& row) {
  using enum _tagQUESTCATEGORY;
  constexpr std::pair<_tagQUESTTYPE, _tagQUESTCATEGORY> milestones[] = {
      {_tagQUESTTYPE::DAILY_QUEST, QUEST_CLEAR_DAILY},
      {_tagQUESTTYPE::ONCE_QUEST, QUEST_CLEAR_ONCE},
      {_tagQUESTTYPE::GUILD_QUEST, QUEST_CLEAR_GUILD}};
  const stDataQuest_Achievement& quest = row.excelData;
  // A quest of the milestone's own category is left out, else the reward for finishing quests
  // would count as one more finished quest. Those without a `reveal` above 0 don't count either.
  for (const auto& [type, category] : milestones)
    if (quest.type == std::int32_t(type) && quest.category != std::int32_t(category) && quest.reveal > 0)
      Count(account, category);
  if (quest.event_check <= 0) return;
  const bool isOfPass = _tagGMEVENT_TYPE(quest.event_check) == _tagGMEVENT_TYPE::EVENTPAGE_DRAVEL_PASS;
  // A quest of the pass counts for its own part: category 2 and tab 3 look for the values
  // {event_check, 2, 3}. Other events leave the last two at 0. Count takes a single value only, so
  // the counters are raised directly here.
  const DeedValues part = {quest.event_check, isOfPass ? quest.mission_category_check : 0,
                           isOfPass ? quest.mission_tap : 0};
  for (QuestValueData* counter : LedgerCounters(account, EVENT_QUEST_CLEAR_COUNT, part)) ++counter->Count;
}

// --- How a quest stands

QuestValueData& QuestLedger::CounterOf(Account& account, const DataQuest_AchievementRow& quest) {
  const auto type = _tagQUESTTYPE(quest.excelData.type);
  QuestValueDatas& values = type == _tagQUESTTYPE::DAILY_QUEST   ? *account.dDailyQuestValueDatas
                            : type == _tagQUESTTYPE::GUILD_QUEST ? *account.dWeeklyQuestValueDatas
                                                                 : *account.dOnceQuestValueDatas;
  if (!values.Datas.Has(quest.valueKey)) values.Datas.Set(quest.valueKey, Make<QuestValueData>(quest.valueKey));
  return **values.Datas.Find(quest.valueKey);
}

QuestDatas& QuestLedger::Rewarded(Account& account, const DataQuest_AchievementRow& quest) {
  // Must divide the types as CounterOf does, so that a quest's count and the mark of its reward
  // belong to the same period.
  const auto type = _tagQUESTTYPE(quest.excelData.type);
  return type == _tagQUESTTYPE::DAILY_QUEST   ? *account.dDailyQuestDatas
         : type == _tagQUESTTYPE::GUILD_QUEST ? *account.dWeeklyQuestDatas
                                              : *account.dOnceQuestDatas;
}

bool QuestLedger::IsRewardDue(Account& account, const DataQuest_AchievementRow& quest) {
  const auto& rewarded = Rewarded(account, quest).Datas;
  // Entries of 0 or less name no quest. The others are sought among the rewards of this quest's
  // own period, so a quest that comes before it must be of that period too, and must be rewarded,
  // not just fulfilled.
  const auto isDone = [&](std::int32_t before) { return before <= 0 || rewarded.Has(before); };
  return !rewarded.Has(quest.excelData.index) && std::ranges::all_of(quest.excelData.pre_quest_condition, isDone) &&
         IsQuestFulfilled(account, quest);
}

void QuestLedger::CreditWins(Account& account) {
  // One is a lower bound and not an addition: 0 becomes 1 and 4 stays 4, so this may run again
  // without counting a stage twice.
  for (const auto& [stage, grade] : account.dStageClearGrades->Datas)
    for (QuestValueData* wins : LedgerCounters(account, _tagQUESTCATEGORY::EXPLORE_CLEAR_STAGE, {stage}))
      wins->Count = std::max(wins->Count, 1);
}
