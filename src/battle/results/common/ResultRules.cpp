/*
 * Works out what can be said and done once a battle is over: sums and texts for the result,
 * whether the same place may be entered again, and whether a series of repeated battles goes on.
 * StagePlace turns a stage number into its stage and area rows, and the rules on repeating start
 * from such a place. Player progress is read from UserData and the settings of the series from
 * PreLocalStatus::g_SelectStageInfo, so the answers follow those shared records at the time of the
 * call. StopReason asks the conditions of the series first and those of the place last.
 */
#include "battle/results/common/ResultRules.h"

#include <algorithm>

#include "battle/model/GameManager.h"
#include "cards/rules/GameRules.h"
#include "cards/stage/StageMessage.h"
#include "core/time/ServerTime.h"
#include "data/general/DataMain_Config.h"
#include "data/resources/ResManagerMessage.h"
#include "data/stage/Unlocks.h"
#include "net/records/BattleResult.h"
#include "net/records/Decks.h"
#include "net/records/Inventory.h"
#include "net/records/Rifts.h"
#include "net/records/ServerEvents.h"
#include "net/records/Tower.h"
#include "net/session/Calendar.h"
#include "net/session/UserData.h"
#include "net/wire/Sum.h"

using NetworkModule::UserData;

// The area is derived from the member `stage`, so `stage` has to be declared before `area` in the
// class.
StagePlace::StagePlace(std::int32_t stageIndex)
    : stage(DataStage_StageBase::Instance()->GetResource(stageIndex)), area(StageRules::AreaOf(stage)) {}

std::int32_t StagePlace::Cost() const {
  return StageRules::DiscountedCost(stage, area).value_or(stage->excelData.cost);
}

// May find no row; callers test the result before reading a floor number from it.
DataStage_Tower_Floor::Row StagePlace::Floor() const {
  return DataStage_Tower_Floor::Instance()->GetResourceByStage(area, UserData::sTowerStageData->nTowerCurrentMonth,
                                                               stage->excelData.Index);
}

std::int32_t StagePlace::BestFloor() const {
  const TowerStageData& tower = *UserData::sTowerStageData;
  return StageRules::IsHardTower(area) ? tower.nTowerHardBestFloor : tower.nTowerNormalBestFloor;
}

std::int32_t StagePlace::CurrentFloor() const { return UserData::sTowerStageData->GetCurrentFloor(area); }

// An item can be spread over several entries, so all of them are added up; 0 when there is none.
std::int32_t ResultRules::SumOf(const ListInventoryDatas& items, std::int32_t itemID) {
  std::int32_t sum = 0;
  for (const Ptr<InventoryData>& item : items.Datas)
    if (item->ItemID == itemID) Records::Add(sum, item->Amount);
  return sum;
}

// The last figure is hundredths of a second: 83456 ms gives 1, 23 and 45. Negative times show as
// zero, and anything beyond an hour as 60, 0 and 0.
std::string ResultRules::ClearTimeText(std::int32_t milliseconds) {
  constexpr std::int32_t second = 1000, minute = 60 * second, hour = 60 * minute;
  const std::int32_t time = std::clamp(milliseconds, 0, hour);
  return ResManagerMessage::GetMsg(StageMessage::playTime, time / minute, time % minute / second, time % second / 10);
}

bool ResultRules::HasFriendsHero(const BattleResultData& result) {
  return std::ranges::any_of(result.aMyHeroData->aUnitDatas, [](const EndGameHeroUnitData& unit) {
    return unit.nFriendCSN > 0 && unit.nFriendHSN > 0;
  });
}

// In a deck the hero's number is in the slot itself, so nSlotHSN is tested here and not a friend's
// field as in the result.
bool ResultRules::HasFriendsHero(const DeckData& deck) {
  return std::ranges::any_of(deck.aSlotHero,
                             [](const SelectDeckHeroData& slot) { return slot.nFriendCSN > 0 && slot.nSlotHSN > 0; });
}

// --- Entering again

bool ResultRules::IsRiftOpen(std::int32_t nRID) {
  const Ptr<RiftDungeonData> rift = StageRules::RiftOf(nRID);
  // A rift that is no longer found counts as closed; the second in which it runs out still counts
  // as open.
  return rift && rift->RunoutTime >= UtilFunction::GetNowGmTimeSecond();
}

// The order of the tests decides the answer when both refusals apply: a special dungeon reports
// UsedUp, a rift Closed. Other areas are Open whatever their entries say, so callers must ask
// about those separately.
ResultRules::Entry ResultRules::EntryOf(const StageRules::AreaRow& area, std::int32_t nRID) {
  switch (area->eAreaModeType) {
    case AreaModeType::SpecialDungeon:
      if (StageRules::EntriesOf(area, nRID).AreUsedUp()) return Entry::UsedUp;
      return StageRules::IsSpecialDungeonOpen(area->excelData.area_index) ? Entry::Open : Entry::Closed;
    case AreaModeType::RiftDungeon:
      if (!IsRiftOpen(nRID)) return Entry::Closed;
      return StageRules::EntriesOf(area, nRID).AreUsedUp() ? Entry::UsedUp : Entry::Open;
    default: return Entry::Open;
  }
}

// Meant for refusals only: Open would get the text for closed places too.
std::int32_t ResultRules::MessageOf(Entry refusal) {
  return refusal == Entry::UsedUp ? StageMessage::noEntries : StageMessage::closed;
}

bool ResultRules::AreHardTowerEntriesUsedUp(const StageRules::AreaRow& area) {
  return StageRules::IsHardTower(area) && StageRules::EntriesOf(area, 0).AreUsedUp();
}

// Counts down to the end of the first window that holds the present moment, both ends included.
// With an event that lasts three more days and a window that closes in two hours, it shows two
// hours. An inactive or finished event shows zero.
std::string ResultRules::OpenTimeText(const GMEventData& event) {
  const std::int64_t now = UtilFunction::GetNowGmTimeSecond();
  std::int64_t end = event.nEndDate;  // the first and the last day may be open without a whole window
  for (const Ptr<DateTimeData>& window : event.lOpenDateTimes().Datas) {
    if (window->sStartTime.seconds > now || window->sEndTime.seconds < now) continue;
    end = window->sEndTime.seconds;
    break;
  }
  return event.isActive() && end > now ? UtilFunction::GetRemainTimeStr24(static_cast<double>(end - now))
                                       : UtilFunction::GetRemainTimeNumberStr(0);
}

// --- A series

AutoWarSettingData& ResultRules::Series() { return PreLocalStatus::g_SelectStageInfo.sRepeatWarSettingData; }

// Other states than AUTO count as not going on.
bool ResultRules::GoesOn() {
  return PreLocalStatus::g_SelectStageInfo.CheckAutoRepeatWarStatus() == _tagREPEATWAR_STATUS_TYPE::AUTO;
}

// With 10 battles chosen and 7 remaining, 3 have been started.
std::int32_t ResultRules::BattlesStarted() { return Series().nSaveAutoCount - Series().nRemainRepeatWarCount; }

std::int32_t ResultRules::MostBattles() { return DataMain_Config::GetConfigInt("c_battle_repeat_max_count"); }

std::int32_t ResultRules::GetRepeatMaxCount(const StagePlace& place, std::int32_t nRID) {
  if (!place) return MostBattles();
  const std::int32_t limit = place.area->excelData.rift_enter_count;
  // Without an entry limit a tower allows as many as the best floor reached, at least 1 and at
  // most topFloor.
  if (limit <= 0) return place.IsTower() ? std::clamp(place.BestFloor(), 1, topFloor) : MostBattles();

  const bool isRift = place.Is(AreaModeType::RiftDungeon);
  if (!isRift && !place.Is(AreaModeType::SpecialDungeon)) return std::max(1, MostBattles());
  const std::int32_t used = StageRules::EntriesOf(place.area, nRID).used;
  if (isRift ? !StageRules::RiftOf(nRID) || used >= limit : used > limit) return limit;
  if (!StageRules::IsRepeating()) return std::max(1, limit - used);
  // The battle under way has been started, and has used up no entry yet.
  const GameManager* const battle = GameManager::GetInstance();
  const bool isUnderWay = battle && !battle->m_bResultTaken;
  // Adding back the battles of this series keeps the maximum where it stood when the series began.
  // With a limit of 5 and 1 entry used before, it was 4; during the third battle 3 are used, and 5
  // - 3 + 3 - 1 is 4 again.
  return std::max(1, limit - used + BattlesStarted() - isUnderWay);
}

// Empty once repeating is unlocked, otherwise the stage still to be cleared.
std::optional<std::int32_t> ResultRules::StageBeforeRepeating() {
  const std::int32_t stage = StageThatOpens(Unlock::RepeatedBattles);
  return UtilFunction::IsStageCleared(stage) ? std::nullopt : std::optional(stage);
}

// Returns a message number, or 0 when repeating is allowed.
std::int32_t ResultRules::RepeatRefusal(const StagePlace& place) {
  const std::int32_t stage = place.stage->excelData.Index;
  if (place.IsTower()) {
    const auto floor = place.Floor();
    const bool isAtBest = floor && floor->excelData.floor >= place.BestFloor();
    // A new series has to start below the best floor, but one that is running may climb to it and
    // past it.
    return isAtBest && !StageRules::IsRepeating() ? StageMessage::needsOneWin : 0;
  }
  if (place.Is(AreaModeType::Explore))
    return StageRules::StarCount(stage) < StageRules::starsOfStage ? StageMessage::needsThreeStars : 0;
  return UtilFunction::IsStageCleared(stage) ? 0 : StageMessage::needsOneWin;
}

namespace {
/// What the place itself says against another battle.
_tagREPEATWAR_STOP_TYPE StopReasonOfPlace(const StagePlace& place, std::int32_t nRID) {
  using enum _tagREPEATWAR_STOP_TYPE;
  if (place.IsTower()) {
    const auto floor = place.Floor();
    if (!floor || floor->excelData.floor >= ResultRules::Series().nSaveTowerModeFloorAutoCount) return COUNT_ZERO;
  }
  // Asked ahead of EntryOf, which ignores the entries of a tower and would call a rift closed
  // before looking at its entries.
  if (StageRules::EntriesOf(place.area, nRID).AreUsedUp()) return SHORTAGE_TICKET;
  if (place.Is(AreaModeType::RiftDungeon) && !StageRules::RiftOf(nRID)) return NONE;  // the next start finds that out
  return ResultRules::EntryOf(place.area, nRID) == ResultRules::Entry::Closed ? CLOSE_DUNGEON : NONE;
}
}  // namespace

// NONE lets the series go on. Several reasons can hold at once and the first one tested is
// reported: if defeats stop the series, losing its last battle gives LOSE and not COUNT_ZERO.
_tagREPEATWAR_STOP_TYPE ResultRules::StopReason(const StagePlace& place, const BattleNews& news) {
  using enum _tagREPEATWAR_STOP_TYPE;
  enum : std::int32_t { never, atOneHero, atAllHeroes };
  const AutoWarSettingData& series = Series();
  const std::int32_t loseStop = place.IsTower() ? series.nTowerModeLoseStopStatus : series.nLoseStopStatus;
  // The flag overrides the chosen level stop, so neither hero test below can then match.
  const std::int32_t levelStop = series.bNoCheckMaxHeroLevel ? never : series.nMaxLevelStopType;

  if (loseStop > 0 && !news.isWon) return LOSE;
  if (levelStop == atOneHero && news.hasMaxedHero) return MAX_HERO_ONE;
  if (levelStop == atAllHeroes && news.areAllHeroesMaxed) return ALL_MAX_HERO;
  if (series.nOpenRiftStop > 0 && news.hasFoundRift) return OPEN_RIFT;
  if (series.nRemainRepeatWarCount <= 0 && !series.bNoCheckRemainRepeatWarCount) return COUNT_ZERO;
  if (PreLocalStatus::g_SelectStageInfo.EndAutoRepeatWarGetItemID()) return GET_HERO_PIECE;
  return StopReasonOfPlace(place, news.nRID);
}
