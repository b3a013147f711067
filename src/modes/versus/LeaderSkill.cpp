/*
 * Answers two questions about a hero: which leader skill applies in a mode, and whether the
 * running tutorial wants another card tapped.
 */
#include "modes/versus/LeaderSkill.h"

#include <cstdint>

#include "cards/hero/SlotHeroCard.h"
#include "cards/rules/GameRules.h"
#include "data/hero/DataHero_SkillBase.h"
#include "engine/objects/Object.h"
#include "net/records/HeroShowData.h"
#include "net/records/Heroes.h"
#include "ui/stack/TutorialDirector.h"

using UtilFunction::GetLeaderSkillMode;

Ptr<const DataHero_SkillBaseRow> FindLeaderSkillIn(AreaModeType mode, const HeroData* leader) {
  Ptr<const DataHero_SkillBaseRow> found;
  if (!leader) return found;
  // The loop doesn't stop at a match, so a later skill replaces an earlier one. A skill that needs
  // more awakening than the leader has is passed over.
  for (const std::int32_t id : leader->SkillID) {
    const auto skill = id > 0 ? DataHero_SkillBase::Instance()->GetResource(id) : nullptr;
    if (skill && skill->excelData.leaderskill > 0 && skill->excelData.awakenskill <= leader->Awaken &&
        GetLeaderSkillMode(skill, mode))
      found = skill;
  }
  return found;
}

// A hero without a card is not barred, as there is no object name to compare.
bool IsBarredByTutorial(const Ptr<HeroShowData>& hero) {
  const TutorialDirector& tutorial = *TutorialDirector::Instance();
  return tutorial.IsShowTutorial() && hero->slotHeroCard &&
         !tutorial.IsTutorialTarget(hero->slotHeroCard->object->Name());
}
