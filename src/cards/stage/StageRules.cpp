/*
 * Answers questions about stages and areas by joining rows of the design tables with the player's
 * records in UserData. Most functions take a row or an index, look up what belongs to it and give
 * back a plain value, a text or null. Missing rows mostly lead to an empty answer, so lookups can
 * be chained and tested once at the end. The functions keep no state of their own; StopRepeating
 * is the one that changes something, namely the shared repeat status in PreLocalStatus.
 */
#include "cards/stage/StageRules.h"

#include <algorithm>

#include "cards/rules/GameRules.h"
#include "cards/stage/StageMessage.h"
#include "core/time/ServerTime.h"
#include "data/general/DataMain_Config.h"
#include "data/hero/DataHero_SkillBase.h"
#include "data/resources/ResManagerMessage.h"
#include "data/stage/DataStage_Difficulty.h"
#include "data/stage/DataStage_Tower_Floor.h"
#include "data/table/DesignTable.h"
#include "engine/base/Format.h"
#include "engine/base/Math.h"
#include "net/records/Heroes.h"
#include "net/records/Rifts.h"
#include "net/records/ServerEvents.h"
#include "net/records/StageProgress.h"
#include "net/records/Tower.h"
#include "net/session/PreLocalStatus.h"
#include "net/session/UserData.h"

using NetworkModule::UserData;

StageRules::AreaRow StageRules::AreaOf(const StageRow& stage) {
  return stage ? DataStage_AreaBase::Instance()->GetResource(stage->excelData.area) : nullptr;
}

// Zero or less means that nothing comes before, so the stage or area is open from the start.
bool StageRules::IsOpenAfter(std::int32_t previous) { return previous <= 0 || UtilFunction::IsStageCleared(previous); }

std::string StageRules::LockMessage(const AreaRow& area) {
  const StageRow stage = DataStage_StageBase::Instance()->GetResource(area->excelData.prev_stage);
  const AreaRow before = AreaOf(stage);
  const auto level = before ? DataStage_Difficulty::Instance()->GetResource(stage->excelData.difficulty) : nullptr;
  // The level is looked up only when the area before was found, and that only when the stage was,
  // so this test covers all three.
  if (!level) return {};
  return ResManagerMessage::GetMsg(StageMessage::lockedBy, before->excelData.areaname,
                                   ResManagerMessage::GetMsg(StageMessage::withAddition, stage->excelData.stagename,
                                                             level->excelData.difficulty_name),
                                   area->excelData.areaname);
}

std::string StageRules::GateMessage(const AreaRow& area) {
  const AreaRow needed = DataStage_AreaBase::Instance()->GetResource(area->excelData.area_open_3star);
  const auto level = needed ? DataStage_Difficulty::Instance()->GetResource(needed->excelData.difficulty) : nullptr;
  // An area that needs no other has no row under area_open_3star and so no level, which gives the
  // same empty text as a gate that is already passed.
  if (!level || UtilFunction::CheckAllClearArea(area->excelData.area_index)) return {};
  return ResManagerMessage::GetMsg(StageMessage::levelGated, AreaTitle(needed->excelData.ui_area_id),
                                   needed->excelData.areaname, level->excelData.difficulty_name);
}

std::string StageRules::AreaTitle(std::int32_t number) {
  // The titles of the story's areas must have consecutive message numbers: area 1 takes firstArea
  // and area 7 takes firstArea + 6. Area 8 falls back to "Area.8".
  return number >= 1 && number <= AreaIndex::storyAreas
             ? ResManagerMessage::GetMsg(StageMessage::firstArea + number - 1)
             : Format("Area.{0}", number);
}

std::int32_t StageRules::StarCount(std::int32_t stage) {
  const auto clear = UserData::dStageClearGrades->GetData(stage);
  // The clamp keeps the count within what a stage can show, whatever the record holds; a stage
  // without a record has 0.
  return clear ? std::clamp(clear->GetStarCount(), 0, starsOfStage) : 0;
}

bool StageRules::HasStar(std::int32_t stage, std::size_t mission) {
  const auto clear = UserData::dStageClearGrades->GetData(stage);
  if (!clear || mission >= clear->aLastClearStar.size()) return false;
  // With the full total every mission within the array counts as won, even one whose own entry is
  // 0.
  return clear->nTotalStar >= starsOfStage || clear->aLastClearStar[mission] > 0;
}

std::string StageRules::MissionText(const StageStarRank& mission) {
  const std::int32_t count = mission.nStageStarRankParam;
  switch (mission.eStageStarRankType) {
    case StageStarRankType::CHECK_WIN: return ResManagerMessage::GetMsg(StageMessage::missionWin);
    case StageStarRankType::CHECK_REMAIN_TURN: return ResManagerMessage::GetMsg(StageMessage::missionTurns, count);
    case StageStarRankType::Check_DEAD_COUNT:
      // A count of 1 or less takes the text that has no number in it.
      return count > 1 ? ResManagerMessage::GetMsg(StageMessage::missionLosses, count)
                       : ResManagerMessage::GetMsg(StageMessage::missionOneLoss);
  }
  return {};
}

std::optional<std::int32_t> StageRules::DiscountedCost(const StageRow& stage, const AreaRow& area) {
  constexpr std::int32_t allModes = 0;
  const auto& events = *UserData::lGMEventDatas;
  auto event = events.GetActiveDataByValue2(_tagGMEVENT_TYPE::AP_PRICE, area->excelData.mode);
  // An event for the area's own mode goes before one for all modes, so the two are not added up.
  if (!event) event = events.GetActiveDataByValue2(_tagGMEVENT_TYPE::AP_PRICE, allModes);
  if (!event || stage->excelData.cost == 0) return {};
  // nValue1 is the percentage still to be paid, not the part taken off. A cost of 5 at 50 gives
  // 2.5 and is rounded up to 3. A free stage has left above, so it shows no discount.
  return CeilToInt(static_cast<float>(stage->excelData.cost) * (static_cast<float>(event->nValue1) / 100.0f));
}

bool StageRules::IsHardTower(const AreaRow& area) {
  return area->eAreaModeType == AreaModeType::TowerDungeon && area->excelData.difficulty != 0;
}

bool StageRules::IsRetryFloor(const StageRow& stage, const AreaRow& area) {
  if (area->eAreaModeType != AreaModeType::TowerDungeon) return false;
  const TowerStageData& tower = *UserData::sTowerStageData;
  // The next floor is the one above the highest reached, at most one past the top. In a tower of
  // 100 floors, 7 gives 8, and both 100 and 120 give 101.
  const std::int32_t next = std::min(tower.GetCurrentFloor(area), area->excelData.start_stage_vol) + 1;
  return DataStage_Tower_Floor::Instance()->CheckRetryTowerMode(area, tower.nTowerCurrentMonth, stage->excelData.Index,
                                                                next);
}

std::string StageRules::Entries::StartCaption() const {
  const std::string start = ResManagerMessage::GetMsg(StageMessage::start);
  // Shows what is left, not what is used: 2 of 5 used reads "(3/5)". If the limit was lowered
  // below the use, it shows 0. The subtraction is done in 64 bits so that it can't overflow.
  return limit > 0 ? Format("{0} ({1}/{2})", start, std::max<std::int64_t>(0, std::int64_t{limit} - used), limit)
                   : start;
}

StageRules::Entries StageRules::EntriesOf(const AreaRow& area, std::int32_t nRID) {
  // The hard tower takes its limit from the configuration, the dungeons from their area's row.
  // Other areas get the default limit of 0, which AreUsedUp reads as unlimited. nRID matters for
  // rifts alone.
  if (IsHardTower(area))
    return {UserData::sTowerStageData->nTowerHardEnterCount, DataMain_Config::GetConfigInt("c_towerhard_repeat_count")};
  if (area->eAreaModeType == AreaModeType::SpecialDungeon)
    return {UserData::dSpecialDungeonTicketDatas->GetData(area->excelData.area_index)->nEnterCount,
            area->excelData.rift_enter_count};
  const auto rift = area->eAreaModeType == AreaModeType::RiftDungeon ? RiftOf(nRID) : nullptr;
  return rift ? Entries{rift->MyTicketCount, area->excelData.rift_enter_count} : Entries{};
}

Ptr<RiftDungeonData> StageRules::RiftOf(std::int32_t nRID) {
  return nRID > 0 ? UserData::lRiftDungeonDatas->GetData(nRID) : nullptr;
}

bool StageRules::HasRunOut(const Ptr<RiftDungeonData>& rift) {
  // The second of RunoutTime itself already counts as over.
  return rift && UtilFunction::GetNowGmTimeSecond() >= rift->RunoutTime;
}

bool StageRules::IsSpecialDungeonOpen(std::int32_t areaIndex) {
  return UserData::lGMEventDatas->GetActiveDataByValue1(_tagGMEVENT_TYPE::DUNGEON_OPEN, areaIndex) != nullptr;
}

Ptr<GMEventData> StageRules::OpeningOf(std::int32_t areaIndex) {
  constexpr auto opening = _tagGMEVENT_TYPE::DUNGEON_OPEN;
  const GMEventDatas& events = *UserData::lGMEventDatas;
  if (const auto running = events.GetActiveDataByValue1(opening, areaIndex)) return running;
  Ptr<GMEventData> next;
  for (const Ptr<GMEventData>& event : events.Datas)
    if (event->nType == opening && event->nValue1 == areaIndex &&
        event->nEndDate >= UtilFunction::GetNowGmTimeSecond() && (!next || event->nStartDate < next->nStartDate))
      next = event;
  return next ? next : events.GetDataByValue1(opening, areaIndex);
}

std::vector<Ptr<const DataHero_SkillBaseRow>> StageRules::LeaderSkillsOf(const HeroData& hero, AreaModeType mode) {
  std::vector<Ptr<const DataHero_SkillBaseRow>> skills;
  for (const std::int32_t id : hero.SkillID) {
    // Slots with an id of 0 or less are empty. A skill counts once the hero's awakening reaches
    // awakenskill, so the result can change as the hero grows.
    const auto skill = id > 0 ? DataHero_SkillBase::Instance()->GetResource(id) : nullptr;
    if (skill && skill->excelData.leaderskill > 0 && hero.Awaken >= skill->excelData.awakenskill &&
        UtilFunction::GetLeaderSkillMode(skill, mode))
      skills.push_back(skill);
  }
  return skills;
}

bool StageRules::CanResume(std::int32_t stage) {
  constexpr std::int32_t firstStage = 100101;
  if (stage <= 0 || stage == StageIndex::arena || !UtilFunction::IsStageCleared(firstStage)) return false;
  const auto row = DataStage_StageBase::Instance()->GetResource(stage);
  const auto area = AreaOf(row);
  // A stage whose area isn't found can be resumed, since only a known area can rule it out.
  return !area || !IsRetryFloor(row, area);  // such a battle has no result: the server may hold it for broken off
}

bool StageRules::IsRepeating() {
  // Any status other than STOP counts as repeating.
  return PreLocalStatus::g_SelectStageInfo.CheckAutoRepeatWarStatus() != _tagREPEATWAR_STATUS_TYPE::STOP;
}

void StageRules::StopRepeating() {
  PreLocalStatus::g_SelectStageInfo.UpdateRepeatWarStatus(_tagREPEATWAR_STATUS_TYPE::STOP);
}

std::string StageRules::MusicOf(std::int32_t areaIndex, const std::string& other) {
  switch (areaIndex) {
    case AreaIndex::halloween: return "bgm_halloween_lobby_bridge";
    case AreaIndex::santa: return "bgm_santa_bridge";
    case AreaIndex::newYear: return "bgm_dungeon_lobby_new_year";
    default: return other;
  }
}
