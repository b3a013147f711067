/*
 * Tells fairies from other heroes by following a chain: hero id to hero row, row to first skill,
 * skill to the name of its first effect. Nothing on the hero itself marks it, so changing that
 * skill changes the answer. A missing hero or skill counts as no fairy.
 */
#include "data/hero/MaterialHeroes.h"

SkillFairy SkillFairyOf(const DataHero_SkillBase::Row& sFirstSkill) {
  if (!sFirstSkill) return SkillFairy::None;
  // Only effect 1 is looked at; a fairy effect in a later column goes unnoticed.
  const std::string& effect = sFirstSkill->excelData.sub_act_system_efx[1];
  return effect == "fairy_evolve"  ? SkillFairy::Evolve
         : effect == "fairy_skill" ? SkillFairy::Skill
         : effect == "fairy_exp"   ? SkillFairy::Exp
                                   : SkillFairy::None;
}

SkillFairy SkillFairyOf(const DataHero_HeroBase::Row& sHeroBase) {
  if (!sHeroBase) return SkillFairy::None;
  return SkillFairyOf(DataHero_SkillBase::Instance()->GetResource(sHeroBase->excelData.skill[1]));
}

bool UtilFunction::IsExceptionHero(const DataHero_HeroBase::Row& sHeroBase, bool bCheckEvolveHero, bool bCheckSkillHero,
                                   bool bCheckExpHero) {
  // Each flag answers for its own kind, and other heroes give false even with all three set.
  switch (SkillFairyOf(sHeroBase)) {
    case SkillFairy::Evolve: return bCheckEvolveHero;
    case SkillFairy::Skill: return bCheckSkillHero;
    case SkillFairy::Exp: return bCheckExpHero;
    default: return false;
  }
}

bool UtilFunction::IsExceptionHero(std::int32_t HeroID, bool bCheckEvolveHero, bool bCheckSkillHero,
                                   bool bCheckExpHero) {
  return IsExceptionHero(DataHero_HeroBase::Instance()->GetResource(HeroID), bCheckEvolveHero, bCheckSkillHero,
                         bCheckExpHero);
}

bool UtilFunction::IsExpHero(std::int32_t HeroID) { return IsExceptionHero(HeroID, false, false, true); }

std::int32_t UtilFunction::GetMonsterGrade(std::int32_t nMonsterLevel) {
  // Levels up to 20 are grade 1, then each ten levels add one: 21 to 30 give 2, 51 to 60 give 5.
  // From 61 on it is 6.
  return nMonsterLevel <= 20 ? 1 : nMonsterLevel > 60 ? 6 : (nMonsterLevel - 1) / 10;
}
