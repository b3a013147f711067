/*
 * Works out the floors, rewards and seasons of the towers. A mode leads through AreaOf to an area
 * and from there to its floors, while the current month picks what a floor holds. Month, reset
 * time and best floor come from the shared UserData::sTowerStageData. The seasons of the hard
 * towers are computed from the calendar instead, with the current time passed in by the caller.
 */
#include "cards/stage/TowerRules.h"

#include <algorithm>
#include <cmath>

#include "cards/stage/StageMessage.h"
#include "cards/stage/StageRules.h"
#include "core/settings/Region.h"
#include "core/settings/UserPrefs.h"
#include "core/time/ServerTime.h"
#include "data/general/DataMain_Config.h"
#include "data/quest/DataQuest_Achievement.h"
#include "data/resources/ResManagerMessage.h"
#include "data/stage/DataStage_StageBase.h"
#include "net/records/Quests.h"
#include "net/records/Tower.h"
#include "net/session/Calendar.h"
#include "net/session/UserData.h"
#include "ui/overlays/Dialogs.h"

using NetworkModule::UserData;

namespace {
constexpr const char* towerModeKey = "UserPrefs_SelectTowerMode";
constexpr int secondHalfBegins = 15;
}  // namespace

std::int32_t TowerRules::SelectedMode() { return GameUserData::UserPrefs::PreGetInt(towerModeKey); }

void TowerRules::SelectMode(std::int32_t mode) { GameUserData::UserPrefs::PreSetInt(towerModeKey, mode); }

Ptr<const DataStage_AreaBaseRow> TowerRules::AreaOf(std::int32_t mode) {
  // The three modes are consecutive areas from normalTower on: 50001, 50002 and 50003. A stored
  // mode outside them gives null, and FloorsOf then gives an empty list.
  return mode >= normal && mode <= secondHalf
             ? DataStage_AreaBase::Instance()->GetResource(AreaIndex::normalTower + mode)
             : nullptr;
}

std::vector<TowerRules::FloorRow> TowerRules::FloorsOf(std::int32_t mode) {
  std::vector<FloorRow> floors;
  const auto area = AreaOf(mode);
  for (std::int32_t number = 1; area && number <= area->excelData.start_stage_vol; ++number)
    if (const auto floor = DataStage_Tower_Floor::Instance()->GetResource(area->excelData.start_stage + number))
      floors.push_back(floor);
  return floors;
}

TowerRules::FloorRow TowerRules::FloorOfStage(std::int32_t stage) {
  const auto area = StageRules::AreaOf(DataStage_StageBase::Instance()->GetResource(stage));
  return area ? DataStage_Tower_Floor::Instance()->GetResourceByStage(
                    area, UserData::sTowerStageData->nTowerCurrentMonth, stage)
              : nullptr;
}

bool TowerRules::IsHardTowerLocked() {
  return UtilFunction::Region_Server() != "kr" && DataMain_Config::GetConfigInt("c_lock_tower_hard") > 0;
}

bool TowerRules::RefuseWhileSettling() {
  if (!UtilFunction::checkTowerStageCalculate(UserData::sTowerStageData->nNextResetTime)) return false;
  // The division drops part minutes before the doubling: 1800 seconds are told as 60 minutes, and
  // 90 seconds as 2.
  Dialogs::ShowMessage(ResManagerMessage::GetMsg(StageMessage::towerSettles,
                                                 DataMain_Config::GetConfigInt("c_arena_calculate_time") / 60 * 2));
  return true;
}

std::int64_t TowerRules::SecondsOfMonth() {
  const std::int64_t left = UtilFunction::GetRemainTime(UserData::sTowerStageData->nNextResetTime);
  // Once the reset time has passed, the remainder is negative and is taken from the settling time:
  // 600 seconds after it, with 1800 to settle, 1200 are left.
  return left > 0 ? left : std::max<std::int64_t>(0, left + DataMain_Config::GetConfigInt("c_arena_calculate_time"));
}

TowerRules::FloorOfMonth TowerRules::InMonth(const FloorRow& floor, std::int32_t month) {
  // The length is checked on the first list alone, so the four lists of a floor must be equally
  // long. A negative month is refused first, before the comparison with an unsigned size.
  if (!floor || month < 0 || month >= floor->listStageMonsterInfo.size()) return {};
  return {floor->listStageMonsterInfo[month], floor->listStageEmpowerInfo[month], floor->listStageRewardDrawInfo[month],
          floor->listStageRewardDrawCountInfo[month]};
}

TowerRules::FloorOfMonth TowerRules::ThisMonth(const FloorRow& floor) {
  return InMonth(floor, UserData::sTowerStageData->nTowerCurrentMonth);
}

bool TowerRules::IsFirstRewardTaken(const FloorRow& floor) {
  return UserData::dOnceQuestDatas->GetData(floor->excelData.quest_index) != nullptr;
}

bool TowerRules::IsFirstRewardWaiting(const FloorRow& floor) {
  const auto quest = DataQuest_Achievement::Instance()->GetResource(floor->excelData.quest_index);
  return quest && quest->excelData.rewarditem > 0 && !IsFirstRewardTaken(floor) &&
         UserData::sTowerStageData->nTowerHardRewardBestFloor >= floor->excelData.floor;
}

std::int32_t TowerRules::HardModeOf(const DateTime& now) {
  return now.Day() < secondHalfBegins ? firstHalf : secondHalf;
}

TowerRules::HardSeason TowerRules::SeasonOf(std::int32_t mode, const DateTime& now, std::int32_t notBefore) {
  constexpr int days = 13, lastHour = 22, december = 12;
  const int year = now.Year(), month = now.Month(), firstDay = mode == firstHalf ? 1 : secondHalfBegins;
  // The first half runs from day 1 to day 13 at 22:00 and is ranked from day 14, the second from
  // day 15 to day 27 at 22:00 and from day 28, a day that every month has.
  HardSeason season{DateTime(year, month, firstDay), DateTime(year, month, firstDay + days - 1, lastHour),
                    DateTime(year, month, firstDay + days)};
  // Only the start moves on, to whichever half opens next, even if that is the other tower. The
  // end and the ranking time stay in the past, as RankingFlag needs them.
  if (now.seconds >= season.end.seconds) {
    const DateTime nextMonth = month == december ? DateTime(year + 1, 1, 1) : DateTime(year, month + 1, 1);
    season.start = HardModeOf(now) == firstHalf ? DateTime(year, month, secondHalfBegins) : nextMonth;
  }
  if (notBefore > 0) {
    const DateTime first = UtilFunction::UnixTimeStampToDateTime(notBefore);
    // A late first opening shortens the season, because the end does not move with it.
    if (first.seconds > season.start.seconds) season.start = first;
  }
  return season;
}

std::int32_t TowerRules::HardSeason::RankingFlag(const DateTime& now) const {
  // The flag is 1 before a season starts and again once it is ranked. It is 0 during the season
  // and in the gap after it: for the first half, 0 on day 13 at 23:00 and 1 from day 14.
  return (end.seconds > now.seconds ? start.seconds > now.seconds : ranked.seconds <= now.seconds) ? 1 : 0;
}

float TowerRules::RankPercent(std::int32_t rank, std::int32_t players) {
  if (rank < 1) return -1;
  if (players < 1) return 0;
  // Counts the players ahead, so rank 6 of 300 gives 5 / 300, about 1.67, rounded up to 1.7. Rank
  // 1 would give 0 and is raised to 0.1. The 64-bit product keeps large ranks from overflowing.
  const float percent =
      std::max(static_cast<float>(std::int64_t{rank} * 100 - 100) / static_cast<float>(players), 0.1f);
  return std::ceil(10 * percent) / 10;
}
