/*
 * Turns a tower's number and level into records that cards can draw. Both ways go from the tower's
 * row to the row of its hero, and a missing row leaves the rest none. TowerAsHero fills in a
 * hero's record, while SlotGuildTowerShowData follows the chain of skills up to the level.
 */
#include "modes/guildwar/towers/WarTowers.h"

#include "data/guild/DataGuild_Guild_Tower.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/hero/DataHero_SkillBase.h"
#include "net/records/GuildWarMembers.h"
#include "net/records/HeroShowData.h"

namespace {
DataHero_SkillBase::Row NextTowerSkill(const DataHero_SkillBase::Row& skill) {
  // A skill that names itself as the next one ends the chain. Without this test the highest level
  // would always seem to have another above it.
  if (!skill || skill->excelData.nextskill == skill->excelData.id) return {};
  return DataHero_SkillBase::Instance()->GetResource(skill->excelData.nextskill);
}
}  // namespace

Ptr<HeroShowData> TowerAsHero(std::int32_t towerIndex, std::int32_t level) {
  const auto row = towerIndex > 0 ? DataGuild_Guild_Tower::Instance()->GetResource(towerIndex) : nullptr;
  const auto base = row ? DataHero_HeroBase::Instance()->GetResource(row->excelData.guildtower_heroid) : nullptr;
  if (!base) return {};
  const auto tower = Make<HeroShowData>();
  tower->HSN = towerIndex;
  tower->HeroID = row->excelData.guildtower_heroid;
  tower->StarGrade = base->excelData.stargrade;
  tower->Level = level;
  tower->typeHeroTower = row->excelData.guildtower_type;
  tower->FindBaseData();
  return tower;
}

SlotGuildTowerShowData::SlotGuildTowerShowData(std::int32_t tower, std::int32_t level)
    : towerHSN(tower), towerLevel(level) {
  guildTowerData = tower > 0 ? DataGuild_Guild_Tower::Instance()->GetResource(tower) : nullptr;
  heroBaseData = guildTowerData
                     ? DataHero_HeroBase::Instance()->GetResource(guildTowerData->excelData.guildtower_heroid)
                     : nullptr;
  if (!heroBaseData || heroBaseData->listSkill[0] < 1) return;
  heroSkillBefore = DataHero_SkillBase::Instance()->GetResource(heroBaseData->listSkill[0]);
  heroSkillAfter = NextTowerSkill(heroSkillBefore);
  // The first skill belongs to level 1, so level 3 takes two steps: the third skill is present and
  // the fourth comes next. A level beyond the chain stops at its last skill, and one below 1 gives
  // the first.
  for (std::int32_t reached = 1; reached < level && heroSkillAfter; ++reached) {
    heroSkillBefore = heroSkillAfter;
    heroSkillAfter = NextTowerSkill(heroSkillBefore);
  }
}
