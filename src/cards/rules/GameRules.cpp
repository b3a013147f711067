/*
 * Answers questions about heroes, stages and quests from the tables and the session's records. The
 * checks for single decks come first, and IsDeckHero and IsValuable build on them;
 * DifficultyCheckAllClearArea does the same with CheckAllClearArea. GetStageLeaderHero differs in
 * that it writes into a hero that the caller owns. The last lines hand a stage check to Upward()
 * while static objects are set up, so it is there without a call from anyone.
 */
#include "cards/rules/GameRules.h"

#include <algorithm>

#include "core/Upward.h"
#include "core/log/Log.h"
#include "core/time/ServerTime.h"
#include "data/general/DataMain_Config.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/item/DataItem_Item.h"
#include "data/item/DataItem_Itemdrop.h"
#include "data/quest/DataQuest_Achievement.h"
#include "data/stage/DataRaid_RaidBoss_Config.h"
#include "data/stage/DataStage_AreaBase.h"
#include "data/stage/DataStage_Roundgroup.h"
#include "data/stage/DataStage_StageBase.h"
#include "data/stage/DataStage_StageMonsterGroupBase.h"
#include "net/records/BossRaid.h"
#include "net/records/Decks.h"
#include "net/records/GuildWarMembers.h"
#include "net/records/HeroBook.h"
#include "net/records/HeroShowData.h"
#include "net/records/Missions.h"
#include "net/records/StageProgress.h"
#include "net/session/UserData.h"

using NetworkModule::UserData;

namespace {
constexpr std::int32_t firstGuildDungeon = 80000;  // plus the day of the week
constexpr std::int32_t challengeMission = 50;      // a type of quest

}  // namespace

bool UtilFunction::IsInArenaDefence(std::int32_t hsn) {
  const Ptr<DeckData>* deck = UserData::sCharacterData->mStageDeckData->Datas.Find(DeckKey::arenaDefence);
  // Only the first four places count, and the array must have at least that many. There may be no
  // such deck at all, hence the test of the pointer.
  return deck && std::any_of((*deck)->aSlotHero.begin(), (*deck)->aSlotHero.begin() + 4,
                             [hsn](const SelectDeckHeroData& slot) { return slot.nSlotHSN == hsn; });
}
bool UtilFunction::IsInGuildWarDefence(std::int32_t hsn) {
  const Ptr<GuildPVPDeckData>* deck = UserData::sMyGuildPVPUserData->mGuildPVPDeckData->Datas.Find(DeckKey::warDefence);
  return deck && std::ranges::find((*deck)->aSlotHeroHSN, hsn) != (*deck)->aSlotHeroHSN.end();
}
// Compares the kind of hero, not the single one: a second hero with the same HeroID also gives
// true. It reads the heroes kept with the guild war data, not the slots of the deck.
bool UtilFunction::IsKindInGuildWarDefence(std::int32_t heroID) {
  return std::ranges::any_of(UserData::sMyGuildPVPUserData->sHeroData->Datas,
                             [heroID](const auto& entry) { return entry.second->sHeroData->HeroID == heroID; });
}
bool UtilFunction::IsInTeam(std::int32_t hsn) {
  // A slot with a friend's CSN holds a borrowed hero, which isn't the player's even if the number
  // is the same.
  const auto isHis = [hsn](const SelectDeckHeroData& slot) { return slot.nSlotHSN == hsn && slot.nFriendCSN < 1; };
  // Numbers below 1 are no hero. Without this test, one could match a slot that holds the same
  // number.
  if (hsn < 1) return false;
  for (const auto& [key, deck] : UserData::sCharacterData->mStageDeckData->Datas)
    if (std::ranges::any_of(deck->aSlotHero, isHis)) return true;
  for (const auto& [key, deck] : UserData::sMyGuildPVPUserData->mGuildPVPDeckData->Datas)
    if (std::ranges::count(deck->aSlotHeroHSN, hsn) > 0) return true;
  return false;
}

bool UtilFunction::IsValuable(const HeroData& hero, bool isAwakeningCounted) {
  return hero.isHighGradeHero(false, isAwakeningCounted) || IsInTeam(hero.HSN);
}

// The first reason that applies is returned, so the order of the tests sets their rank: a leader
// who also defends in the arena gives 1, not the arena's key. The two boss raid reasons come
// before all others, but are tested only for a hero shown for that mode.
std::int32_t UtilFunction::IsDeckHero(const Ptr<HeroShowData>& heroShowData, bool bUseRequestMissionLock) {
  if (!heroShowData || heroShowData->HSN <= 0) return 0;
  const HeroShowData& hero = *heroShowData;
  if (hero.eAreaModeType == AreaModeType::BossRaidDungeon) {
    if (hero.Level < DataRaid_RaidBoss_Config::Instance()->GetResource("hero_select_condition", 0)) return 4;
    // The setting works in reverse: 0 turns this lock on. Use is looked up by HeroID, so having
    // fought with one hero locks others of his kind too.
    if (DataMain_Config::GetConfigInt("c_raidboss_hero_use_overlap_disable") == 0 &&
        UserData::dBossRaidDeckUseDatas->GetData(hero.HeroID) > 0)
      return 3;
  }
  if (hero.HSN == UserData::sCharacterData->DefenderHero) return 1;
  if (bUseRequestMissionLock && hero.RequestMissionStatus > 0) return 2;
  if (IsInArenaDefence(hero.HSN)) return DeckKey::arenaDefence;
  return IsInGuildWarDefence(hero.HSN) ? DeckKey::warDefence : 0;
}

bool UtilFunction::checkHadHero(std::int32_t nItemID) {
  const DataItem_Item::Row ticket = DataItem_Item::Instance()->GetResource(nItemID);
  if (!ticket) return false;
  const std::string& effect = ticket->excelData.system_efx;
  // Only these two effects depend on heroes once owned; any other item with a row passes here.
  if (effect != "Cash_exist_select_hero" && effect != "Cash_exist_random_hero") return true;
  // Follows the ticket to its drops, each drop to an item, and that item to a hero.
  // `system_efx_param[1]` changes its meaning on the way: on the ticket it names the group of
  // drops, on the offered item the hero. One hero found in the player's book is enough, and drops
  // that lead to no hero are passed over.
  for (const auto& drop : DataItem_Itemdrop::Instance()->GetResources(ticket->excelData.system_efx_param[1])) {
    const DataItem_Item::Row offer = DataItem_Item::Instance()->GetResource(drop->excelData.reward_itemidx);
    const auto hero =
        offer ? DataHero_HeroBase::Instance()->GetResource(offer->excelData.system_efx_param[1]) : nullptr;
    if (hero && UserData::dHeroBookDatas->GetData(hero->excelData.id)) return true;
  }
  return false;
}

bool UtilFunction::GetLeaderSkillMode(const DataHero_SkillBase::Row& sSkillBase, AreaModeType eAreaMode) {
  using enum AreaModeType;
  // A skill without a row counts as mode 0 and works nowhere. Explore is in neither list, so there
  // only mode 99 works.
  switch (sSkillBase ? sSkillBase->excelData.leaderskill_mode : 0) {
    case 1:  // against monsters
      return eAreaMode == RuneDungeon || eAreaMode == RiftDungeon || eAreaMode == AwakenDungeon ||
             eAreaMode == TowerDungeon || eAreaMode == GuildDungeon || eAreaMode == SpecialDungeon ||
             eAreaMode == BossRaidDungeon;
    case 2:  // against players
      return eAreaMode == Guild_PVP_Dungeon || eAreaMode == PVPDungeon;
    case 99: return true;
    default: return false;
  }
}

void UtilFunction::GetStageLeaderHero(std::int32_t nStageIndex, HeroData& sHeroData) {
  // The number in the log tells which link of the chain is missing: 1 the stage, 2 its round, 3
  // the round's group of monsters.
  const auto fail = [nStageIndex](int step, const std::string& more = {}) {
    LogError(Format("*** Error UtilFunction::GetStageLeaderHero() #{0}, nStageIndex={1}{2}", step, nStageIndex, more));
  };
  const auto stage = DataStage_StageBase::Instance()->GetResource(nStageIndex);
  if (!stage) return fail(1);
  const stResData_Stage& sStageBase = stage->excelData;
  const auto round = DataStage_Roundgroup::Instance()->GetResource(sStageBase.roundgroup_id, sStageBase.roundgroup_vol);
  if (!round)
    return fail(2, Format(", sStageBase.roundgroup_id={0}, sStageBase.roundgroup_vol={1}", sStageBase.roundgroup_id,
                          sStageBase.roundgroup_vol));
  const std::int32_t groupID = round->excelData.monstergroup_id;
  const auto group = DataStage_StageMonsterGroupBase::Instance()->GetResource(groupID);
  if (!group) return fail(3, Format(", sRoundgroupBase.monstergroup_id={0}", groupID));

  const std::int32_t leader = group->excelData.mon_leader;  // from 1
  // A group may have no leader, so this returns without a log entry. The position counts from 1: a
  // leader of 1 takes entry 0 of the list.
  if (leader < 1 || leader > static_cast<std::int32_t>(group->listStageMonsterInfo.size())) return;
  const StageMonsterInfo& monster = group->listStageMonsterInfo[static_cast<std::size_t>(leader - 1)];
  const auto hero = DataHero_HeroBase::Instance()->GetResource(monster.nIndex);
  if (!hero) return;
  // Nothing is written until every lookup has succeeded, which leaves the caller's hero untouched
  // otherwise. Only these four fields are set. The monster's values are added to the stage's:
  // level 30 with 2 added gives 32.
  sHeroData.HeroID = hero->excelData.id;
  sHeroData.heroBaseData = hero;
  sHeroData.Level = sStageBase.monsterlv + monster.nAddLevel;
  sHeroData.StarGrade = sStageBase.monsterstargrade + monster.nAddStarGrade;
}

bool UtilFunction::CheckAllClearArea(std::int32_t nAreaID) {
  DataStage_AreaBase* areas = DataStage_AreaBase::Instance();
  const auto area = areas->GetResource(nAreaID);
  // The stages checked are those of the area named in `area_open_3star`, not those of nAreaID
  // itself. If either area has no row, the answer is false.
  const auto toClear = area ? areas->GetResource(area->excelData.area_open_3star) : nullptr;
  if (!toClear) return false;
  const std::int32_t first = toClear->excelData.start_stage;
  // The stages of an area have consecutive numbers: a start of 101 and a volume of 3 checks 101,
  // 102 and 103. A volume of 0 gives true.
  for (std::int32_t i = 0; i < toClear->excelData.start_stage_vol; ++i) {
    const Ptr<StageClearGrade> clear = UserData::dStageClearGrades->GetData(first + i);
    // A stage without a record hasn't been cleared, which counts the same as too few stars.
    if (!clear || clear->nTotalStar < 3) return false;
  }
  return true;
}

bool UtilFunction::DifficultyCheckAllClearArea(std::int32_t nDifficulty) {
  // One such area is enough; the others of that difficulty needn't pass.
  for (const auto& [index, area] : DataStage_AreaBase::Instance()->GetResEnumerator())
    if (area->excelData.difficulty == nDifficulty && CheckAllClearArea(index)) return true;
  return false;
}

// The modes are listed one by one, so a new mode can't be repeated until it is added here. Guild,
// boss raid and player battles give false.
bool UtilFunction::checkRepeatWarMode(const Ptr<const DataStage_AreaBaseRow>& sAreaBase) {
  if (!sAreaBase) return false;
  switch (sAreaBase->eAreaModeType) {
    case AreaModeType::Explore:
    case AreaModeType::RuneDungeon:
    case AreaModeType::RiftDungeon:
    case AreaModeType::AwakenDungeon:
    case AreaModeType::TowerDungeon:
    case AreaModeType::SpecialDungeon: return true;
    default: return false;
  }
}

std::int32_t UtilFunction::GetGuildDungeonArea(std::int32_t nOffsetDay) {
  const int day = GetNowGmTimeAddHour(nOffsetDay, GetResionSeasonInitOffSetTime()).DayOfWeek();
  // Day 3 of the week gives 80000 + 3 = 80003. The area ids must therefore follow the days in
  // order.
  return day >= 1 && day <= 5 ? firstGuildDungeon + day : 0;
}

bool UtilFunction::CheckResetCalculateSpecialDungeonTicket(const Ptr<SpecialDungeonTicketData>&,
                                                           const Ptr<GMEventData>&) {
  return false;
}

std::int32_t UtilFunction::GetQuestRequire(const Ptr<const DataQuest_AchievementRow>& quest) {
  if (!quest) return 0;
  // For a challenge mission, the player's own record goes before the table. Without a record, the
  // table's number is used like that of any other quest.
  if (quest->excelData.type == challengeMission)
    if (const auto mission = UserData::dChallengeMissionDatas->GetDataByQuestIndex(quest->excelData.index))
      return mission->nRequire;
  return quest->excelData.require;
}

// The value is never of interest: the variable is there so that its initializer runs and sets the
// function. The check passed on is the lenient one, which also returns true for stages that the
// tables don't know.
static const bool areStagesKnown = [] {
  Upward().IsStageCleared = [](std::int32_t stage, bool tells) {
    return UtilFunction::CheckGame_StageClear(stage, tells ? 1 : 0);
  };
  return true;
}();
