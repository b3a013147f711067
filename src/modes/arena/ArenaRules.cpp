/*
 * Works out the arena's opening times, season numbers, master ratios and tower levels from config
 * values, tables and the player's records. CheckWeekOpen and CheckSeasonOpen are more than
 * queries: when the answer is no they also open a dialog, so call them in response to something
 * the player does and not every frame. ShowSeason writes straight into the texts it is given. The
 * other functions only look up or calculate.
 */
#include "modes/arena/ArenaRules.h"

#include <algorithm>
#include <utility>

#include "core/time/DateTime.h"
#include "core/time/ServerTime.h"
#include "data/general/DataMain_Config.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/resources/ResManager.h"
#include "data/resources/ResManagerMessage.h"
#include "data/stage/DataStage_Arena_Rank_Reward.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Text.h"
#include "modes/arena/ArenaText.h"
#include "modes/common/ModeScreens.h"
#include "modes/versus/Showing.h"
#include "net/records/Account.h"
#include "net/records/Arena.h"
#include "net/records/Decks.h"
#include "net/session/Calendar.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"
#include "ui/overlays/Dialogs.h"

using NetworkModule::UserData;
using UtilFunction::GetArenaWeekRewardCalcurateTime, UtilFunction::GetNowGmTimeSecond, UtilFunction::GetNumberComma,
    UtilFunction::GetRemainTimeStr, UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_Text,
    UtilFunction::UnixTimeStampToDateTime, UtilFunction::checkArenaCalculate, UtilFunction::checkArenaRewardCalulate;

bool ArenaRules::CheckWeekOpen() {
  // A positive value is the time left until the arena opens again, and zero or less means open.
  // ShowSeason uses the same test to choose between countdown and message.
  const std::int32_t left = checkArenaRewardCalulate();
  if (left > 0) Dialogs::ShowMessage(ResManagerMessage::GetMsg(ArenaText::arenaCloses, GetRemainTimeStr(left)));
  return left <= 0;
}

bool ArenaRules::CheckSeasonOpen() {
  if (!checkArenaCalculate()) return true;
  Dialogs::ShowMessage(ArenaText::arenaSeasonOver, ModeScreens::ReturnToWorldMap);
  return false;
}

void ArenaRules::ShowSeason(Text* countdown, Text* label) {
  constexpr std::int64_t week = 604800, season = 2 * week;
  const std::int64_t now = GetNowGmTimeSecond();
  std::int64_t end = DataMain_Config::GetConfigInt("c_arena_origin_time");
  std::int32_t number = 0, year = UnixTimeStampToDateTime(end).Year();
  // Steps from the first season's start in two-week strides until end is the close of the running
  // season. The number counts the seasons begun in one calendar year: starts on 10 December, 24
  // December and 7 January give 1, 2 and 1 again. The year is the one in which the season began,
  // even if it closes in the next.
  for (; end < now; end += season) {
    const std::int32_t startYear = UnixTimeStampToDateTime(end).Year();
    number = std::exchange(year, startYear) == startYear ? number + 1 : 1;
  }
  // Counts down to the shutdown, which lies the configured time before the weekly reckoning. The
  // cast makes the subtraction 64-bit.
  const std::int64_t left =
      std::int64_t{GetArenaWeekRewardCalcurateTime()} - DataMain_Config::GetConfigInt("c_arena_shutdown_time") - now;
  SetUI_Text(countdown, checkArenaRewardCalulate() < 1 ? GetRemainTimeStr(static_cast<double>(left))
                                                       : ResManagerMessage::GetMsg(ArenaText::counting));
  // The number is still 0 when the first season hasn't begun, and the label is then hidden.
  SetUI_ActiveSelf(label, number >= 1);
  // With ten days left it is week 1; from exactly seven days on, week 2.
  SetUI_Text(label, ResManagerMessage::GetMsg(ArenaText::season, year, number, end - now <= week ? 2 : 1));
}

std::int32_t ArenaRules::WeekOfYear(const DateTime& date) {
  // Turns a weekday counted from Sunday as 0 into the days since Monday. If 1 January is a
  // Thursday this gives 3, so 4 January yields (3 + 3) / 7 + 1 = 1 and Monday the 5th yields (4 +
  // 3) / 7 + 1 = 2.
  const std::int32_t daysBeforeNewYear = (DateTime(date.Year(), 1, 1).DayOfWeek() + 6) % 7;
  return (Versus::DayOfYear(date) - 1 + daysBeforeNewYear) / 7 + 1;
}

std::int32_t ArenaRules::MasterRatio(std::int32_t points, std::int32_t rank) {
  constexpr std::int32_t firstMasterGrade = 401, all = 1000;
  const std::int32_t masters = UserData::nCurrentArenaRankMasterGradeUserCount;
  const auto grade = DataStage_Arena_Rank_Reward::Instance()->GetResource(firstMasterGrade);
  // Having no masters also ends here, which keeps the division below from dividing by zero.
  if (!grade || points < grade->excelData.rank_require_pt_min || masters < 1) return all;
  // Place 11 among 50 masters gives 10 * 1000 / 50 = 200, and place 1 gives 0. The clamp catches a
  // rank of 0 and ranks beyond the number of masters; the 64-bit product keeps large ranks from
  // overflowing.
  return static_cast<std::int32_t>(std::clamp<std::int64_t>((std::int64_t{rank} - 1) * all / masters, 0, all));
}

bool ArenaRules::GoesByPlace(const DataStage_Arena_Rank_RewardRow& grade) {
  // One limit other than zero is enough; a grade with both at 0 goes by points alone.
  return grade.excelData.rank_require_master_prob_min != 0 || grade.excelData.rank_require_master_prob_max != 0;
}

std::string ArenaRules::RankingText(std::int32_t rank) {
  return rank < 1 ? ResManagerMessage::GetMsg(ArenaText::unranked) : GetNumberComma(rank);
}

std::int32_t ArenaRules::TowerLevel(std::int32_t skill) {
  const auto tower = UserData::mGuardTowerDatas->GetData(skill);
  // A tower without a record counts as level 0, and a recorded 15 is read as 10.
  return tower ? std::clamp(tower->Level, 0, highestTowerLevel) : 0;
}

Object* ArenaRules::TowerModel() {
  const auto tower = DataHero_HeroBase::Instance()->GetResource(towerHero);
  return tower ? ResManager::GetResPrefab(tower->excelData.heroPrefab) : nullptr;
}

std::int32_t ArenaRules::FirstHeroOf(const DeckData& deck) {
  // A place counts as filled when its number is above 0: 0, 0, 57, 12 gives 57.
  for (std::size_t slot = 0; slot < deckSize; ++slot)
    if (deck.aSlotHero[slot].nSlotHSN > 0) return deck.aSlotHero[slot].nSlotHSN;
  return 0;
}

Ptr<DeckData> ArenaRules::OwnDeck(std::int32_t key) { return UserData::sCharacterData->mStageDeckData->GetData(key); }
