#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/base/Thing.h"
#include "engine/base/Value.h"

class SlotHeroCard;
class SoundObject;
struct HeroData;
struct HeroShowData;
enum class SkillFairy : std::int32_t;

/// What the screens share on which heroes are used up for another.
namespace Growth {
using Heroes = std::vector<Ptr<HeroShowData>>;

bool IsSameHero(const Ptr<HeroShowData>& one, const Ptr<HeroShowData>& other);
bool IsAmong(const Heroes& heroes, const Ptr<HeroShowData>& hero);
bool TakeOut(Heroes& heroes, const Ptr<HeroShowData>& hero);  // false: it wasn't among them
bool IsLockedNow(const Ptr<HeroShowData>& hero);              // its details can be opened while it is chosen
bool IsFairy(const HeroData& hero, SkillFairy kind);

// --- Levels
struct Meal {
  std::int32_t exp = 0, silver = 0;
};
/// What the materials give and cost. Experience beyond the target's highest level is left out.
Meal MealOf(const HeroData& target, const Heroes& materials);

// --- Stars
std::int32_t MaxLevelOf(std::int32_t starGrade);
std::int32_t PromotionPrice(std::int32_t starGrade);
/// Neither raised nor used up for a star: heroes with all stars, and the fairies of skill and experience.
bool TakesNoPartInPromotion(const HeroData& hero);

/// The questions before valuable heroes are used up: about teams, skills, runes and, if asked for, stars.
std::vector<std::string> WarningsFor(const Heroes& materials, bool warnsOfStars);
Heroes WithoutFairies(Heroes materials, SkillFairy kind);

// --- Skills
/// The last level of a skill leads to itself, and some wait for the hero's awakening.
bool CanRise(const HeroData& hero, std::int32_t skillID);

// --- Screens
void ShowOnCards(const std::vector<Ref<SlotHeroCard>>& cards, const Heroes& heroes);  // the others are emptied
SoundObject* PlayVoice(std::int32_t heroID);
/// The list that a payload holds as its first argument, or is itself.
const Value& ListIn(const Value& data);
}  // namespace Growth
