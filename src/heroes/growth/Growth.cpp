/*
 * Holds the rules for using heroes up as material: which records mean the same hero, what
 * materials yield and cost, who may take part and what to warn about. The functions keep no state
 * of their own and work on lists passed in, on data tables and on the player's records. IsSameHero
 * underlies the list searches, and IsFairy underlies the special treatment of fairy heroes. A few
 * helpers at the end serve cards, voices and payloads.
 */
#include "heroes/growth/Growth.h"

#include <algorithm>

#include "cards/hero/HeroListTypes.h"
#include "cards/hero/SlotHeroCard.h"
#include "cards/rules/GameRules.h"
#include "cards/rules/HeroVoice.h"
#include "data/general/DataMain_Grade.h"
#include "data/general/DataMain_HeroGainExp.h"
#include "data/general/DataVoice_HeroVoice.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/hero/DataHero_SkillBase.h"
#include "data/hero/MaterialHeroes.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/base/Format.h"
#include "engine/objects/Object.h"
#include "heroes/common/HeroScreens.h"
#include "net/records/HeroShowData.h"
#include "net/records/Heroes.h"
#include "net/session/UserData.h"

using NetworkModule::UserData;

namespace Growth {
// Identity needs both numbers to agree. Null matches nothing, and a record with an HSN of 0 or
// less doesn't even match itself.
bool IsSameHero(const Ptr<HeroShowData>& one, const Ptr<HeroShowData>& other) {
  return one && other && one->HSN > 0 && one->HSN == other->HSN && one->CSN == other->CSN;
}

bool IsAmong(const Heroes& heroes, const Ptr<HeroShowData>& hero) {
  return std::ranges::any_of(heroes, [&](const Ptr<HeroShowData>& other) { return IsSameHero(hero, other); });
}

bool TakeOut(Heroes& heroes, const Ptr<HeroShowData>& hero) {
  // The lambda holds a copy of the Ptr because hero may refer to an element of this very list,
  // which erase_if moves around while it compares.
  return std::erase_if(heroes, [hero](const Ptr<HeroShowData>& other) { return IsSameHero(hero, other); }) > 0;
}

bool IsLockedNow(const Ptr<HeroShowData>& hero) {
  // Reads the player's current record and not the one passed in, which may be older. A hero that
  // isn't among the player's counts as unlocked.
  const Ptr<HeroData> owned = UserData::dHeroDatas->GetData(hero->HSN);
  return owned && owned->Lock > 0;
}

bool IsFairy(const HeroData& hero, SkillFairy kind) {
  return hero.heroBaseData && SkillFairyOf(hero.heroBaseData) == kind;
}

Meal MealOf(const HeroData& target, const Heroes& materials) {
  DataMain_HeroGainExp& gains = *DataMain_HeroGainExp::Instance();
  Meal meal;
  for (const Ptr<HeroShowData>& hero : materials) {
    if (!hero->heroBaseData) continue;
    const auto skill = DataHero_SkillBase::Instance()->GetResource(hero->heroBaseData->excelData.skill[1]);
    meal.exp += IsFairy(*hero, SkillFairy::Exp) ? skill->excelData.sub_act_system_efx_param1[1]
                                                : gains.getHeroGainExpInfobyLevelGrade(hero->Level, hero->StarGrade);
    // Silver is charged for fairies too, and the cap below doesn't lower it.
    meal.silver += gains.getHeroGainExpInfobyLevelCostGrade(hero->Level, hero->StarGrade);
  }
  // With 900 of 1000 experience, materials worth 300 give only 100. The inner max keeps the room
  // at 0 if the target is already past its limit.
  meal.exp = std::min(meal.exp, std::max(0, target.GetMaxExp() - target.Exp));
  return meal;
}

std::int32_t MaxLevelOf(std::int32_t starGrade) {
  constexpr std::int32_t withoutRow = 60;
  const auto grade = DataMain_Grade::Instance()->GetResource(starGrade);
  return grade ? grade->excelData.MaxLv : withoutRow;
}

std::int32_t PromotionPrice(std::int32_t starGrade) {
  const auto grade = DataMain_Grade::Instance()->GetResource(starGrade);
  return grade ? grade->excelData.Price_Hero_Promotion : 0;
}

bool TakesNoPartInPromotion(const HeroData& hero) {
  return hero.StarGrade >= highestStarGrade || IsFairy(hero, SkillFairy::Skill) || IsFairy(hero, SkillFairy::Exp);
}

std::vector<std::string> WarningsFor(const Heroes& materials, bool warnsOfStars) {
  constexpr std::int32_t forStars = 21005, goOn = 21008;  // those for runes and skills follow the first
  std::vector<std::string> warnings;
  const auto warn = [&](const std::string& reason) {
    warnings.push_back(Format("{0}\n{1}", reason, ResManagerMessage::GetMsg(goOn)));
  };
  std::string inTeams;
  for (const Ptr<HeroShowData>& hero : materials) {
    if (!hero->heroBaseData || !UtilFunction::IsInTeam(hero->HSN)) continue;
    const std::string& name = hero->heroBaseData->excelData.name;
    // Names are joined pairwise: A and B are merged first, and the result is then merged with C.
    inTeams = inTeams.empty() ? name : ResManagerMessage::GetMsg("growth_names", inTeams, name);
  }
  if (!inTeams.empty()) warn(ResManagerMessage::GetMsg("growth_in_team", inTeams));
  // The number is both the index of the flag and the offset of its message, so the order is 21007,
  // 21006, 21005. Each reason is added once, however many heroes it applies to.
  for (const std::int32_t reason : {2, 1, 0}) {
    const auto applies = [=](const Ptr<HeroShowData>& hero) {
      return hero->isHighGradeHeroMessage(warnsOfStars)[reason];
    };
    if (std::ranges::any_of(materials, applies)) warn(ResManagerMessage::GetMsg(forStars + reason));
  }
  return warnings;
}

// The list is taken by value, so the caller's own list keeps its fairies.
Heroes WithoutFairies(Heroes materials, SkillFairy kind) {
  std::erase_if(materials, [=](const Ptr<HeroShowData>& hero) { return IsFairy(*hero, kind); });
  return materials;
}

bool CanRise(const HeroData& hero, std::int32_t skillID) {
  // Ids below 1 are treated as no skill, without a lookup. If a skill asks for awakening 3, a hero
  // at 2 can't raise it yet.
  const auto skill = skillID >= 1 ? DataHero_SkillBase::Instance()->GetResource(skillID) : nullptr;
  return skill && skill->excelData.nextskill != skillID && hero.Awaken >= skill->excelData.awakenskill;
}

void ShowOnCards(const std::vector<Ref<SlotHeroCard>>& cards, const Heroes& heroes) {
  // Each card gets its own copy of the record, so changes made to the card's record don't reach
  // the list. Heroes beyond the last card aren't shown.
  for (std::size_t i = 0; i < cards.size(); ++i)
    cards[i]->SetCardData(i < heroes.size() ? Make<HeroShowData>(*heroes[i]) : nullptr, false);
}

SoundObject* PlayVoice(std::int32_t heroID) {
  return UtilFunction::PlayHeroVoice(UtilFunction::GetHeroVoiceAudioID(heroID, HeroVoiceType::growth));
}

// The result is a reference, so data must outlive its use.
const Value& ListIn(const Value& data) {
  const Value& first = HeroScreens::Argument(data, 0);
  return first.IsList() ? first : data;
}
}  // namespace Growth
