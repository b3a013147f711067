/*
 * Turns one fought stage into quest counts. CountStageQuests first lets CountMode pick the
 * counters by the mode of the area, then adds those for wins without a borrowed hero, for runes
 * among the rewards, for defeats and for won areas, and last has the star quests worked out.
 * Conditions on the team are answered by SlotsThat, which counts the player's slots that pass a
 * test. Nothing here remembers that a result has been counted, so the caller must pass each battle
 * once.
 */
#include "battle/flow/session/StageQuests.h"

#include <algorithm>

#include "battle/flow/session/ResultSteps.h"
#include "data/general/DataMain_HeroExp.h"
#include "data/item/DataItem_Item.h"
#include "data/stage/DataStage_AreaBase.h"
#include "data/stage/DataStage_StageBase.h"
#include "net/records/BattleResult.h"
#include "net/records/Inventory.h"
#include "net/records/Quests.h"
#include "net/records/Tower.h"
#include "net/requests/QuestCount.h"
#include "net/session/UserData.h"

namespace {
using Quest = _tagQUESTCATEGORY;
using Slot = EndGameHeroUnitData;
constexpr std::ptrdiff_t aFullParty = 4;

// Slots are not filtered beforehand: a test that cares whether a slot holds a hero has to check
// that itself, as the one for ownHeroes does.
template <class Test>
std::ptrdiff_t SlotsThat(const BattleResultData& result, Test test) {
  return std::ranges::count_if(result.aMyHeroData->aUnitDatas, test);
}

// Looked up from star grade and experience together, not taken from the level field of the record.
std::int32_t LevelOfSlot(const Slot& slot) {
  return DataMain_HeroExp::Instance()->GetHeroLevelByExp(slot.nUnitStarGrade, slot.nUnitExp);
}

void CountStoryWin(const BattleResultData& result, const DataStage_StageBaseRow& stage) {
  constexpr std::pair<std::int32_t, Quest> levelMarks[] = {
      {15, Quest::EXPLORE_CLEAR_LV15_HERO}, {20, Quest::EXPLORE_CLEAR_LV20_HERO}, {30, Quest::EXPLORE_CLEAR_LV30_HERO},
      {40, Quest::EXPLORE_CLEAR_LV40_HERO}, {50, Quest::EXPLORE_CLEAR_LV50_HERO}, {60, Quest::EXPLORE_CLEAR_LV60_HERO},
      {70, Quest::EXPLORE_CLEAR_LV70_HERO}};
  Net::CountQuest(Quest::EXPLORE_CLEAR_TOTAL);
  Net::CountQuest(Quest::EXPLORE_CLEAR_STAGE, stage.excelData.Index);
  if (stage.eStageClearType == StageClearType::BOSS_WAR) Net::CountQuest(Quest::EXPLORE_BOSS_CLEAR_TOTAL);
  // The marks are not exclusive. Four slots at levels 42, 45, 50 and 61 count for 15, 20, 30 and
  // 40, but not for 50, which just two of them reach.
  for (const auto& [level, quest] : levelMarks)
    if (SlotsThat(result, [&](const Slot& slot) { return LevelOfSlot(slot) >= level; }) >= aFullParty)
      Net::CountQuest(quest, stage.excelData.Index);
}

void CountTowerWin(const BattleResultData& result, std::int32_t difficulty) {
  constexpr std::pair<std::int32_t, Quest> floorMarks[] = {{30, Quest::TOWER_CLEAR_ALIVE_30},
                                                           {50, Quest::TOWER_CLEAR_ALIVE_50},
                                                           {70, Quest::TOWER_CLEAR_ALIVE_70},
                                                           {90, Quest::TOWER_CLEAR_ALIVE_90}};
  // The floors come from the session's tower record, not from the result, so what is counted
  // depends on what that record holds at the time of the call.
  const TowerStageData& tower = *NetworkModule::UserData::sTowerStageData;
  if (difficulty == 1 || difficulty == 2) ResultSteps::RaiseQuest(Quest::TOWER_HARD_CLEAR_FLOOR, tower.nTowerHardFloor);
  // Difficulties 1 and 2 share the hard counter above; what follows is for difficulty 0 alone.
  if (difficulty != 0) return;
  ResultSteps::RaiseQuest(Quest::TOWER_CLEAR_FLOOR, tower.nTowerNormalFloor);
  Net::CountQuest(Quest::TOWER_CLEAR_FLOOR_FOR_GUIDE, tower.nTowerNormalFloor);
  // Fewer than four survivors end the count here, after the floor counters have been brought up.
  if (SlotsThat(result, [](const Slot& slot) { return slot.nEndHP > 0; }) < aFullParty) return;
  // A win with the record at floor 55 counts for both 30 and 50, since lower marks are included.
  for (const auto& [floor, quest] : floorMarks)
    if (tower.nTowerNormalFloor >= floor) Net::CountQuest(quest);
}

void CountRiftWin(std::int32_t area) {
  // Both ends belong to the range: 30200 and 39999 count for the guild, 30199 and 40000 do not.
  const bool isOfGuild = area >= 30200 && area <= 39999;
  Net::CountQuest(Quest::DUNGEON_CLEAR_TOTAL);
  Net::CountQuest(Quest::RIFTDUNGEON_AREA_CLEAR, area);
  Net::CountQuest(isOfGuild ? Quest::GUILD_RIFTDUNGEON_CLEAR_TOTAL : Quest::RIFTDUNGEON_CLEAR_TOTAL);
}

void CountMode(const BattleResultData& result, const DataStage_StageBaseRow& stage, const DataStage_AreaBaseRow& area) {
  const bool isWon = result.eResult == _tagGAME_RESULT_TYPE::WIN;
  // Shared by the modes whose win raises one counter of their own plus the total of dungeons.
  const auto countDungeonWin = [&](Quest quest) {
    if (!isWon) return;
    Net::CountQuest(quest);
    Net::CountQuest(Quest::DUNGEON_CLEAR_TOTAL);
  };
  switch (area.eAreaModeType) {
    case AreaModeType::Explore:
      if (isWon) CountStoryWin(result, stage);
      break;
    case AreaModeType::RuneDungeon:
      // Entering counts whatever the result; the clear counters need a win. The rift branch below
      // works the same way.
      Net::CountQuest(Quest::RUNEDUNGEON_ENTER_TOTAL);
      countDungeonWin(Quest::RUNEDUNGEON_CLEAR_TOTAL);
      break;
    case AreaModeType::RiftDungeon:
    case AreaModeType::SpecialDungeon:
      Net::CountQuest(Quest::RIFTDUNGEON_ENTER_TOTAL);
      if (isWon) CountRiftWin(area.excelData.area_index);
      break;
    case AreaModeType::AwakenDungeon: countDungeonWin(Quest::AWAKENDUNDEON_CLEAR_TOTAL); break;
    case AreaModeType::TowerDungeon:
      if (isWon) CountTowerWin(result, area.excelData.difficulty);
      break;
    default: break;
  }
}

void CountWinWithoutHelper(const BattleResultData& result, std::int32_t stage, std::int32_t area, bool wasAutomatic) {
  // A slot with a friend's CSN but no friend's HSN is no helper to CountStageQuests, so it can get
  // this far; the test for zero keeps it from passing as an own hero.
  const auto ownHeroes = SlotsThat(result, [](const Slot& slot) { return slot.nHSN >= 1 && slot.nFriendCSN == 0; });
  Net::CountQuest(Quest::STAGE_CLEAR_STAGE_NOFRIEND, stage);
  if (wasAutomatic) Net::CountQuest(Quest::STAGE_CLEAR_STAGE_NOFRIEND_AUTO, stage);
  if (ownHeroes == 1) Net::CountQuest(Quest::STAGE_CLEAR_1HERO_NOFRIEND, stage);
  if (ownHeroes == 1 && wasAutomatic) Net::CountQuest(Quest::STAGE_CLEAR_1HERO_NOFRIEND_AUTO, stage);
  // Asks for three or more slots at exactly level 1. The rest of the team may have any level.
  if (wasAutomatic && SlotsThat(result, [](const Slot& slot) { return LevelOfSlot(slot) == 1; }) >= 3)
    Net::CountQuest(Quest::STAGE_CLEAR_LV1_3HERO_NOFRIEND_AUTO, stage);
  // This count and the next are kept by area instead of by stage, and do not depend on automatic
  // play.
  if (SlotsThat(result, [](const Slot& slot) { return slot.nUnitStarGrade >= 5; }) >= aFullParty)
    Net::CountQuest(Quest::AREA_CLEAR_STARGRADE_HERO, area);
  if (SlotsThat(result, [](const Slot& slot) { return slot.nStartHP >= 1500; }) >= aFullParty)
    Net::CountQuest(Quest::AREA_CLEAR_HP_HERO, area);
}

void CountRunesFound(AreaModeType mode, const ListInventoryDatas& rewards) {
  using enum AreaModeType;
  if (mode != RuneDungeon && mode != RiftDungeon && mode != AwakenDungeon && mode != SpecialDungeon) return;
  // Counts one for each reward entry that is a rune. Entries without base data are passed over, as
  // their type can't be told.
  for (const Ptr<InventoryData>& reward : rewards.Datas)
    if (reward->itemBaseData && reward->itemBaseData->excelData.type == static_cast<std::int32_t>(_tagITEMTYPE::RUNE))
      Net::CountQuest(Quest::RUNE_GET_FROM_DUNGEON_TOTAL);
}
}  // namespace

void CountStageQuests(const BattleResultData& result, const DataStage_StageBaseRow& stage,
                      const DataStage_AreaBaseRow& area, const ListInventoryDatas& rewards, bool wasAutomatic) {
  const bool isWon = result.eResult == _tagGAME_RESULT_TYPE::WIN;
  const bool hadHelper = SlotsThat(result, [](const Slot& s) { return s.nFriendCSN >= 1 && s.nFriendHSN >= 1; }) > 0;
  CountMode(result, stage, area);
  if (isWon && !hadHelper)
    CountWinWithoutHelper(result, stage.excelData.Index, area.excelData.area_index, wasAutomatic);
  CountRunesFound(area.eAreaModeType, rewards);
  // LOSE is tested by itself because a result that is no win need not be a defeat; any third kind
  // counts for neither.
  if (result.eResult == _tagGAME_RESULT_TYPE::LOSE) Net::CountQuest(Quest::COMBAT_LOSE);
  if (isWon) Net::CountQuest(Quest::AREA_CLEAR_TOTAL, area.excelData.area_index);
  Net::MakeAreaGetStarQuestValueData();
}
