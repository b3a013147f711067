/*
 * Builds show data for the monsters of a stage, a tower floor or a raid slot from the design
 * tables. NewEnemy makes the common part, and OfRound and OfRaid then add level and position or
 * raid marks. OfLastRound, OfFloor and BossOf build on OfRound, so they share its order and its
 * gaps. Each call makes new objects, which lets a caller change them without touching the tables.
 */
#include "cards/stage/StageEnemies.h"

#include <algorithm>

#include "cards/rules/GameRules.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/stage/DataRaid_RaidBoss_Info.h"
#include "data/stage/DataStage_Roundgroup.h"
#include "data/stage/DataStage_StageBase.h"
#include "data/stage/DataStage_StageCorrectionBase.h"
#include "data/stage/DataStage_StageMonsterGroupBase.h"
#include "data/stage/StageTypes.h"
#include "engine/objects/Fields.h"
#include "net/records/BattleResult.h"
#include "net/records/HeroShowData.h"
#include "net/records/Heroes.h"

namespace {
/// None for a kind that the tables don't know.
Ptr<HeroShowData> NewEnemy(std::int32_t stage, std::int32_t heroID, bool isLeader, bool isBoss) {
  // Level and stars are left to the caller, as they come from different tables. The corrections
  // are looked up by stage, and without such a row they keep their defaults.
  const auto kind = DataHero_HeroBase::Instance()->GetResource(heroID);
  if (!kind) return {};
  const auto enemy = Make<HeroShowData>();
  enemy->HeroID = heroID;
  enemy->heroBaseData = kind;
  enemy->sHeroUnitData = Make<HeroUnitData>();
  HeroUnitData& unit = *enemy->sHeroUnitData;
  unit.nUnitIndex = heroID;
  unit.nLeader = isLeader ? 1 : 0;
  if (const auto row = DataStage_StageCorrectionBase::Instance()->GetResource(stage)) {
    const auto& percent = row->excelData;
    unit.nCorrectionHP = isBoss ? percent.boss_hp : percent.hp;
    unit.nCorrectionAtk = isBoss ? percent.boss_attack : percent.attack;
    unit.nCorrectionDef = isBoss ? percent.boss_defense : percent.defense;
  }
  return enemy;
}
}  // namespace

StageEnemies::Enemies StageEnemies::OfRound(const DataStage_StageBaseRow& stage, std::int32_t round) {
  const auto& told = stage.excelData;
  const auto fight = DataStage_Roundgroup::Instance()->GetResource(told.roundgroup_id, round);
  const auto group =
      fight ? DataStage_StageMonsterGroupBase::Instance()->GetResource(fight->excelData.monstergroup_id) : nullptr;
  if (!group) return {};
  Enemies enemies;
  std::int32_t number = 0;
  for (const StageMonsterInfo& monster : group->listStageMonsterInfo) {
    // mon_leader counts from 1, and the number rises before a monster without a hero's row is
    // skipped. With mon_leader 3 and the second monster missing, the third is still the leader,
    // though it is second in the result.
    const bool isLeader = ++number == group->excelData.mon_leader;
    const auto enemy =
        NewEnemy(told.Index, monster.nIndex, isLeader, isLeader && stage.eStageClearType == StageClearType::BOSS_WAR);
    if (!enemy) continue;
    enemy->Level = told.monsterlv + monster.nAddLevel;
    enemy->StarGrade = told.monsterstargrade + monster.nAddStarGrade;
    enemy->sHeroUnitData->nUnitRespawnPos = monster.nRespawn_pos;
    // The additions may be negative, so the unit's values are kept at 1 or more while the shown
    // ones are not: level 3 with an addition of -5 shows -2 but gives the unit 1.
    enemy->sHeroUnitData->nUnitLevel = std::max(1, enemy->Level);
    enemy->sHeroUnitData->nUnitStarGrade = std::max(1, enemy->StarGrade);
    enemies.push_back(enemy);
  }
  return enemies;
}

StageEnemies::Enemies StageEnemies::OfLastRound(std::int32_t stage) {
  const auto row = DataStage_StageBase::Instance()->GetResource(stage);
  // roundgroup_vol is the number of rounds and so also the number of the last one.
  return row ? OfRound(*row, row->excelData.roundgroup_vol) : Enemies();
}

StageEnemies::Enemies StageEnemies::OfFloor(std::int32_t stage, std::int32_t level) {
  Enemies enemies = OfLastRound(stage);
  for (const Ptr<HeroShowData>& enemy : enemies) {
    enemy->Level = enemy->sHeroUnitData->nUnitLevel = level;
    // A floor sets one level for the whole group, so the levels and stars that OfRound worked out
    // are overwritten in both places where they are kept.
    enemy->StarGrade = enemy->sHeroUnitData->nUnitStarGrade = 1;
  }
  return enemies;
}

Ptr<HeroShowData> StageEnemies::OfRaid(std::int32_t stage, std::int32_t slot, bool isBoss) {
  constexpr std::int32_t firstPattern = 1;
  const auto row = DataRaid_RaidBoss_Info::Instance()->GetResource(stage, slot, firstPattern);
  const Ptr<HeroShowData> enemy =
      row ? NewEnemy(stage, row->excelData.raidboss_info_heroid, slot == 1, isBoss) : nullptr;
  // An enemy exists only if the row does, so this one test also covers the uses of the row below.
  if (!enemy) return {};
  enemy->Level = enemy->sHeroUnitData->nUnitLevel = row->excelData.raidboss_info_hero_lv;
  enemy->isBossRaidEnemy = true;
  return enemy;
}

bool StageEnemies::IsBoss(const DataStage_StageBaseRow& stage, const HeroShowData& enemy) {
  // Relies on the nLeader that NewEnemy set, so the enemy must carry its unit data.
  return stage.eStageClearType == StageClearType::BOSS_WAR && enemy.sHeroUnitData->nLeader > 0;
}

Ptr<HeroData> StageEnemies::LeaderOf(std::int32_t stage) {
  const auto leader = Make<HeroData>();
  UtilFunction::GetStageLeaderHero(stage, *leader);
  return leader;
}

Ptr<HeroShowData> StageEnemies::BossOf(const DataStage_StageBaseRow& stage) {
  Ptr<HeroShowData> boss;
  for (const Ptr<HeroShowData>& enemy : OfRound(stage, stage.excelData.roundgroup_vol))
    if (!boss || boss->heroBaseData->excelData.heroPrefab.empty() || IsBoss(stage, *enemy)) boss = enemy;
  return boss;
}
