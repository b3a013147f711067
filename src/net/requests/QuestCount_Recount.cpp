/*
 * Rebuilds the sums that badges and pages read: totals, finished quests, waiting rewards, the
 * quest to show, and the list of quests to announce. GetQuestCount resets the sums and hands each
 * achievement row to Recount, which joins the row with its progress and the stars by area in a
 * Quest. CountTotals and one check for each kind of quest then work on that. Results are kept in
 * questCounts, announcements in dCompleteQuestDatas, which a recount only adds to. The sums don't
 * follow the session by themselves, so its records have to be changed before GetQuestCount runs.
 */
#include <algorithm>

#include "core/time/ServerTime.h"
#include "data/item/DataItem_event_Pass.h"
#include "data/quest/DataQuest_Achievement.h"
#include "data/quest/LevelPackages.h"
#include "data/quest/QuestType.h"
#include "data/stage/DataStage_AreaBase.h"
#include "net/records/Account.h"
#include "net/records/GuildDungeon.h"
#include "net/records/Inventory.h"
#include "net/records/Missions.h"
#include "net/records/ServerEvents.h"
#include "net/records/StageProgress.h"
#include "net/requests/QuestCount.h"
#include "net/session/UserData.h"
#include "net/wire/NetworkManager.h"

// The sums over all quests, made anew after each answer.

using NetworkModule::UserData;
using enum _tagQUESTCATEGORY;
using Type = _tagQUESTTYPE;

Net::QuestCounts Net::questCounts;
QuestDatas Net::dCompleteQuestDatas;

namespace {
// Only these types are set to 0 and summed up. A row of another type can still count for the
// season pass, which Recount looks at before it checks this list.
constexpr Type countedTypes[] = {
    Type::DAILY_QUEST,   Type::PLAYER_LEVEL,  Type::TOTAL_LOGIN,        Type::GUIDE_QUEST_1,     Type::GUIDE_QUEST_2,
    Type::GUIDE_QUEST_3, Type::GUIDE_QUEST_4, Type::GUIDE_QUEST_5,      Type::GUIDE_QUEST_6,     Type::GUIDE_QUEST_7,
    Type::ONCE_QUEST,    Type::STAGE_QUEST,   Type::GUILDDUNGEON_QUEST, Type::CHALLENGE_MISSION, Type::GUILD_QUEST};

// Looks up without making an entry; a missing key counts as 0.
std::int32_t At(const OrderedMap<std::int32_t, std::int32_t>& counts, std::int32_t key) {
  const std::int32_t* count = counts.Find(key);
  return count ? *count : 0;
}

/// A quest as the recount sees it.
struct Quest {
  // The row and the stars are references, so a Quest must not outlive the Recount call that makes
  // it.
  const stDataQuest_Achievement& row;
  Type type;
  bool isDone;
  Ptr<QuestValueData> value;  // none: nothing counted yet
  const OrderedMap<std::int32_t, std::int32_t>& starsByArea;

  // Without a counter a quest isn't reached, even if it requires 0.
  bool IsReached() const { return value && value->Count >= row.require; }
  /// Quests for having done other quests.
  bool IsOfQuests() const {
    const auto category = _tagQUESTCATEGORY(row.category);
    return category == QUEST_CLEAR_DAILY || category == QUEST_CLEAR_ONCE || category == QUEST_CLEAR_GUILD;
  }
};

void Announce(std::int32_t index) {
  // However often a quest is found reached, it is entered once.
  if (Net::dCompleteQuestDatas.Datas.Has(index)) return;
  const auto quest = Make<QuestData>();
  quest->QuestIndex = index;
  Net::dCompleteQuestDatas.Datas.Set(index, quest);
}

void CountSeasonPass(const Quest& quest) {
  if (quest.isDone || !quest.IsReached()) return;
  // Counted at the highest pass level too; only the announcement stops there.
  ++Net::questCounts.nDravelPassQuestClearCount;
  if (Net::GetDravelPassLevel() < DataItem_event_Pass::Instance()->GetMaxLevel()) Announce(quest.row.index);
}

void CountTotals(const Quest& quest) {
  // These are left out of total and finished, yet Recount still adds their waiting rewards to
  // QuestClearCount.
  if (quest.IsOfQuests()) return;
  Net::QuestCounts& counts = Net::questCounts;
  const std::int32_t type = quest.row.type;
  ++counts.QuestTotalCount[type];
  if (quest.isDone) ++counts.QuestFinishCount[type];
  // The same index serves levelPackages and the arrays of four in QuestCounts, so the table can't
  // grow beyond four unless they grow with it.
  for (std::size_t pack = 0; pack < std::size(levelPackages); ++pack) {
    if (quest.row.category != std::int32_t(levelPackages[pack].category)) continue;
    ++counts.nTotalLevelupPackQuest[pack];
    if (quest.isDone) ++counts.nFinishLevelupPackQuest[pack];
  }
}

/// The quest that the lobby shows: the first whose reward waits, else the first that is open.
void Choose(const Quest& quest, std::int32_t& current, std::int32_t& clear) {
  // Depends on the order of the rows. With 11 open, 12 and 13 reached: 11 becomes current, 12 then
  // replaces it and is kept as clear, and 13 changes nothing.
  if (current == 0) current = quest.row.index;
  if (clear == 0 && quest.IsReached()) current = clear = quest.row.index;
}

bool IsGuideQuestClear(const Quest& quest) {
  if (!Net::isOpenGuideQuest(quest.row.type)) return false;
  Net::QuestCounts& counts = Net::questCounts;
  // The first guide type has its own pair of indices; the types 2 to 7 share the other, so the
  // first fitting quest among all of them is shown.
  if (quest.type == Type::GUIDE_QUEST_1) {
    // Quests of other steps are neither shown nor announced, even when they are reached.
    if (!Net::IsOfMainQuestStep(quest.row.index)) return false;
    Choose(quest, counts.CurMainQuestIndex, counts.ClearMainQuestIndex);
  } else {
    Choose(quest, counts.CurGuideQuestIndex, counts.ClearGuideQuestIndex);
  }
  if (quest.IsReached()) Announce(quest.row.index);
  return quest.IsReached();
}

bool IsPlayerLevelClear(const Quest& quest) {
  // Measured by the player's level itself, not by a counter.
  if (UserData::sCharacterData->GetPlayerLevel() < quest.row.require) return false;
  if (quest.row.category == std::int32_t(_tagQUESTCATEGORY::PLAYER_LEVEL)) return true;
  // 0 means that the category belongs to no package. Otherwise the reward waits only while the
  // package is in the inventory.
  const std::int32_t package = LevelPackageFor(quest.row.category);
  return package != 0 && UserData::dInventoryDatas->GetDataByItemID(package);
}

bool IsStageClear(const Quest& quest) {
  // For this type value[0] is the area. The count by area goes up here, the one by type in
  // Recount.
  const std::int32_t area = quest.row.value[0];
  if (At(quest.starsByArea, area) < quest.row.require) return false;
  ++Net::questCounts.StageQuestClearCount[area];
  return true;
}

bool IsGuildDungeonClear(const Quest& quest) {
  const auto area = DataStage_AreaBase::Instance()->GetResource(quest.row.value[0]);
  const DateTime today = UtilFunction::GetNowGmTimeAddHour(0, UtilFunction::GetResionSeasonInitOffSetTime());
  // The quest counts only on its own weekday: prev_stage of the area is compared with today's, and
  // the same number then picks the dungeon's record.
  if (!area || quest.row.reveal != 1 || area->excelData.prev_stage != today.DayOfWeek()) return false;
  const Ptr<GuildDungeonData> dungeon = UserData::mMyGuildDungeonDatas->GetData(area->excelData.prev_stage);
  return dungeon && dungeon->nAllSeasonBestRound >= quest.row.require;
}

/// Open challenges are announced on their way, too.
bool IsChallengeClear(const Quest& quest) {
  const Ptr<ChallengeMissionData> mission = UserData::dChallengeMissionDatas->GetDataByQuestIndex(quest.row.index);
  // Whether a challenge is over is told by nCompleteDate, and its goal is nRequire of the mission,
  // not the row's. With nRequire 5, a count of 2 is announced but not clear; 5 is both.
  if (!mission || mission->nCompleteDate != 0 || !quest.value || quest.value->Count < 0) return false;
  if (quest.row.category != std::int32_t(QUEST_CLEAR_ONCE)) Announce(quest.row.index);
  return quest.value->Count >= mission->nRequire;
}

bool IsPlainClear(const Quest& quest, _tagQUESTCATEGORY ofQuests) {
  if (!quest.IsReached()) return false;
  // Quests for having done other quests do count as waiting, but aren't announced.
  if (quest.row.category != std::int32_t(ofQuests)) Announce(quest.row.index);
  return true;
}

/// Whether the reward waits.
bool IsClear(const Quest& quest) {
  // Challenges come before the test of isDone because they keep their own completion date. Login
  // quests appear in the totals, but never as waiting here.
  switch (quest.type) {
    case Type::CHALLENGE_MISSION: return IsChallengeClear(quest);
    case Type::TOTAL_LOGIN: return false;
    default: break;
  }
  if (quest.isDone) return false;
  switch (quest.type) {
    case Type::DAILY_QUEST: return IsPlainClear(quest, QUEST_CLEAR_DAILY);
    case Type::ONCE_QUEST: return IsPlainClear(quest, QUEST_CLEAR_ONCE);
    case Type::GUILD_QUEST: return IsPlainClear(quest, QUEST_CLEAR_GUILD);
    case Type::PLAYER_LEVEL: return IsPlayerLevelClear(quest);
    case Type::STAGE_QUEST: return IsStageClear(quest);
    case Type::GUILDDUNGEON_QUEST: return IsGuildDungeonClear(quest);
    default: return IsGuideQuestClear(quest);
  }
}

void Recount(const Ptr<const DataQuest_AchievementRow>& row, bool hasGuildQuests,
             const OrderedMap<std::int32_t, std::int32_t>& starsByArea) {
  const stDataQuest_Achievement& columns = row->excelData;
  const std::string& key = row->valueKey;
  // Has to come before the counter is fetched below: a counter made here would otherwise be
  // missing from the Quest.
  Net::SetForceQuestValueData(_tagQUESTCATEGORY(columns.category), key);
  const Net::QuestProgress progress = Net::ProgressOf(columns.type);
  const Quest quest{columns, Type(columns.type), progress.done.GetData(columns.index) != nullptr,
                    progress.values.GetData(key), starsByArea};
  constexpr auto seasonPass = _tagGMEVENT_TYPE::EVENTPAGE_DRAVEL_PASS;
  if (columns.event_check == std::int32_t(seasonPass)) {
    // Without the running event, or with earlier quests unfinished, the row is left out of the
    // totals as well.
    if (!UserData::lGMEventDatas->GetData(seasonPass) || !Net::FinishPreCondition(columns.index)) return;
    CountSeasonPass(quest);
  }
  if (columns.reveal == 0 || std::ranges::find(countedTypes, quest.type) == std::end(countedTypes) ||
      (quest.type == Type::GUILD_QUEST && !hasGuildQuests))
    return;
  CountTotals(quest);
  // The totals include quests whose predecessors are still open; a waiting reward needs those
  // done.
  if (Net::FinishPreCondition(columns.index) && IsClear(quest)) ++Net::questCounts.QuestClearCount[columns.type];
}

// Set while statics are initialised, which gives NetworkManager the function to call. The value
// itself is never read.
const bool isRecountSet = [] {
  NetworkManager::GetQuestCount = Net::GetQuestCount;
  return true;
}();
}  // namespace

void Net::GetQuestCount() {
  const bool hasGuildQuests = HasGuildQuests();
  // Everything not moved over starts at 0 again: package sums, chosen quests, stars rewards by
  // area and the pass count. Otherwise the increments would pile up and Choose would hold on to
  // old quests.
  QuestCounts fresh;
  fresh.QuestTotalCount = std::move(questCounts.QuestTotalCount);  // what isn't counted now keeps its sums
  fresh.QuestFinishCount = std::move(questCounts.QuestFinishCount);
  fresh.QuestClearCount = std::move(questCounts.QuestClearCount);
  questCounts = std::move(fresh);
  for (const Type type : countedTypes) {
    // While guild quests are switched off their old sums stay, since Recount skips their rows too.
    if (type == Type::GUILD_QUEST && !hasGuildQuests) continue;
    for (auto* counts : {&questCounts.QuestTotalCount, &questCounts.QuestFinishCount, &questCounts.QuestClearCount})
      counts->Set(std::int32_t(type), 0);
  }
  // Made once for all rows; each Quest refers to it during the loop.
  const auto starsByArea = UserData::dStageClearGrades->GetStarsByArea();
  for (const auto& [index, row] : DataQuest_Achievement::Instance()->GetResEnumerator())
    Recount(row, hasGuildQuests, starsByArea);
}

std::int32_t Net::GetQuestTotalCount(std::int32_t nType) { return At(questCounts.QuestTotalCount, nType); }
std::int32_t Net::GetQuestFinishCount(std::int32_t nType) { return At(questCounts.QuestFinishCount, nType); }
// A completed step gives 1 in place of the count, not in addition to it.
std::int32_t Net::GetQuestClearCount(std::int32_t nType) {
  // The reward of a whole step waits as well.
  if (nType == std::int32_t(Type::GUIDE_QUEST_1) && Check_MainQuest_StepComplete()) return 1;
  return At(questCounts.QuestClearCount, nType);
}
std::int32_t Net::GetStageQuestClearCount(std::int32_t nArea) { return At(questCounts.StageQuestClearCount, nArea); }
