/*
 * Decides whether a stage can be started or repeated, what it costs, which heroes a raid takes and
 * which round is shown. The private checks return a message number, with 0 for no objection, and
 * OfStage turns the first objection into text. Its order is season, entries, AP, deck, so a player
 * sees one reason at a time. Answers are worked out from UserData and the data tables on each
 * call; nothing is kept here between calls.
 */
#include "modes/start/StartRules.h"

#include <algorithm>

#include "cards/rules/GameRules.h"
#include "cards/stage/StageMessage.h"
#include "core/time/ServerTime.h"
#include "data/general/DataMain_Config.h"
#include "data/resources/ResManagerMessage.h"
#include "data/stage/DataRaid_RaidBoss_Config.h"
#include "data/stage/DataStage_Tower_Floor.h"
#include "data/stage/StageTypes.h"
#include "data/stage/Unlocks.h"
#include "engine/base/Math.h"
#include "net/records/Account.h"
#include "net/records/BossRaid.h"
#include "net/records/Friends.h"
#include "net/records/Guild.h"
#include "net/records/GuildDungeon.h"
#include "net/records/Heroes.h"
#include "net/records/Tower.h"
#include "net/session/Calendar.h"
#include "net/session/UserData.h"

using NetworkModule::UserData;

namespace {
constexpr const char* raidConditions = "hero_select_condition";

std::int32_t SeasonRefusal(const StageRules::AreaRow& area) {
  // The hard tower and areas outside the towers are not bound to the season's reset, so they pass
  // at once.
  if (area->eAreaModeType != AreaModeType::TowerDungeon || StageRules::IsHardTower(area)) return 0;
  const std::int32_t reset = UserData::sTowerStageData->nNextResetTime;
  // Settling is tested first and therefore wins when both tests would hold.
  if (UtilFunction::checkTowerStageCalculate(reset)) return StageMessage::towerSettling;
  return UtilFunction::checkEndTowerStage(reset) ? StageMessage::towerReset : 0;
}

std::int32_t EntryRefusal(const StageRules::AreaRow& area, std::int32_t nRID, bool isFree) {
  const StageRules::Entries entries = StageRules::EntriesOf(area, nRID);
  // A free start gets past used-up entries in the hard tower only; elsewhere a cost of 0 doesn't
  // help.
  if (entries.AreUsedUp() && !(isFree && StageRules::IsHardTower(area))) return StageMessage::noEntries;
  if (area->eAreaModeType == AreaModeType::SpecialDungeon && entries.limit > 0 &&
      !StageRules::IsSpecialDungeonOpen(area->excelData.area_index))
    return StageMessage::closed;
  if (area->eAreaModeType != AreaModeType::RiftDungeon) return 0;
  const auto rift = StageRules::RiftOf(nRID);
  // A rift that can't be found counts as closed. The last second still belongs to it: with a
  // RunoutTime of 1000, a start at 1000 passes and one at 1001 is refused.
  return !rift || rift->RunoutTime < UtilFunction::GetNowGmTimeSecond() ? StageMessage::closed : 0;
}

std::int32_t ClimbRefusal(const StageRules::StageRow& stage, const StageRules::AreaRow& area) {
  if (StageRules::IsRetryFloor(stage, area)) return StageMessage::floorCleared;
  const TowerStageData& tower = *UserData::sTowerStageData;
  const auto floor =
      DataStage_Tower_Floor::Instance()->GetResourceByStage(area, tower.nTowerCurrentMonth, stage->excelData.Index);
  const std::int32_t best = StageRules::IsHardTower(area) ? tower.nTowerHardBestFloor : tower.nTowerNormalBestFloor;
  // The best floor itself may be repeated: with a best of 12, floor 12 passes and 13 is refused. A
  // stage without a floor row for the current month is refused too.
  return !floor || best < floor->excelData.floor ? StageMessage::floorNeverCleared : 0;
}
}  // namespace

// A retry floor is free before any discount is looked at. The table's cost is used only when there
// is no discounted one, so a discount down to 0 stands.
std::int32_t StartRules::CostOf(const StageRules::StageRow& stage, const StageRules::AreaRow& area) {
  return StageRules::IsRetryFloor(stage, area)
             ? 0
             : StageRules::DiscountedCost(stage, area).value_or(stage->excelData.cost);
}

StartRules::Refusal StartRules::OfStage(const StageRules::StageRow& stage, const StageRules::AreaRow& area,
                                        std::int32_t nRID, const std::string& deckFault) {
  if (const std::int32_t message = SeasonRefusal(area))
    return {.text = ResManagerMessage::GetMsg(message), .endsSeason = true};
  const std::int32_t cost = CostOf(stage, area);
  if (const std::int32_t message = EntryRefusal(area, nRID, cost <= 0)) return {ResManagerMessage::GetMsg(message)};
  // AP equal to the cost is enough: a cost of 10 passes with 10 AP and fails with 9.
  if (UserData::sTicketData->AP < cost)
    return {
        .text = ResManagerMessage::GetMsg(StageMessage::tooLittle, ResManagerMessage::GetMsg(StageMessage::stamina)),
        .lacksAP = true};
  // An empty deckFault makes the empty refusal that lets the battle start.
  return {deckFault};
}

std::int32_t StartRules::StageBeforeRepeating() {
  const std::int32_t stage = StageThatOpens(Unlock::RepeatedBattles);
  return StageRules::IsOpenAfter(stage) ? 0 : stage;
}

std::int32_t StartRules::RepeatRefusal(const StageRules::StageRow& stage, const StageRules::AreaRow& area,
                                       std::int32_t nRID) {
  const AreaModeType mode = area->eAreaModeType;
  // Story stages are judged by their stars alone and return before entries are counted.
  if (mode == AreaModeType::Explore)
    return StageRules::StarCount(stage->excelData.Index) < StageRules::starsOfStage ? StageMessage::needsThreeStars : 0;
  const StageRules::Entries entries = StageRules::EntriesOf(area, nRID);
  if (entries.AreUsedUp() || (mode == AreaModeType::SpecialDungeon && entries.limit <= 0))
    return StageMessage::noEntriesToRepeat;
  // Towers go by the best floor reached instead of the cleared mark that the remaining modes use
  // below.
  if (mode == AreaModeType::TowerDungeon) return ClimbRefusal(stage, area);
  return UtilFunction::IsStageCleared(stage->excelData.Index) ? 0 : StageMessage::needsOneWin;
}

std::int32_t StartRules::LeastRaidLevel() {
  return ToInt(DataRaid_RaidBoss_Config::Instance()->GetResource(raidConditions, 0));
}

std::int32_t StartRules::LeastRaidHeroes() {
  return ToInt(DataRaid_RaidBoss_Config::Instance()->GetResource(raidConditions, 1));
}

bool StartRules::IsBarredFromRaid(const HeroData& hero, bool isPractice) {
  // Practice lifts only the rule that a hero fights once; the least level holds in both cases. The
  // config value 0 switches that rule on, and another value lets heroes be used again.
  const bool fightsOnce = !isPractice && DataMain_Config::GetConfigInt("c_raidboss_hero_use_overlap_disable") == 0;
  return (fightsOnce && UserData::dBossRaidDeckUseDatas->GetData(hero.HeroID) > 0) || hero.Level < LeastRaidLevel();
}

std::int32_t StartRules::Weekday() {
  return UtilFunction::GetNowGmTimeAddHour(0, UtilFunction::GetResionSeasonInitOffSetTime()).DayOfWeek();
}

Ptr<GuildDungeonData> StartRules::GuildDungeonRuns(std::int32_t weekday) {
  // The result is null both when the player has no member entry and when that day has no runs, so
  // callers have to test it.
  const auto member = UserData::sGuildData->dMemberDatas->GetData(UserData::CSN);
  return member ? member->mGuildDungeonDatas->GetData(weekday) : nullptr;
}

std::int32_t StartRules::ShownRound(const StageRules::StageRow& stage, const StageRules::AreaRow& area) {
  // Areas of the guild's dungeon carry their weekday in prev_stage, which is why it is passed as
  // the day here.
  const auto runs =
      area->eAreaModeType == AreaModeType::GuildDungeon ? GuildDungeonRuns(area->excelData.prev_stage) : nullptr;
  return runs ? runs->GetStartRound(runs->nEnterCount) : stage->excelData.roundgroup_vol;
}
