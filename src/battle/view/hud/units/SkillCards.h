#pragma once

#include <cstdint>
#include <vector>

#include "engine/base/Value.h"

class Object;
class PlayerBase;
class SlotSkillCard;
struct DataHero_SkillBaseRow;
struct SkillShowData;

/// What the skill bar, the bars of bosses and the information panel have in common.
namespace Hud {
using SkillCards = std::vector<Ref<SlotSkillCard>>;
inline constexpr std::size_t skillCardCount = 4;  // a unit's further skills are not shown

/// Hidden, and without their levels.
SkillCards MakeSkillCards(Object* parent, const Object* source);
void HideSkillCards(const SkillCards& cards, std::size_t from);
/// The card that shows that record; 0 when none does.
std::int32_t FindSkillCard(const SkillCards& cards, const Ptr<SkillShowData>& shown);
/// Selects exactly that card; -1: none.
void SelectSkillCard(const SkillCards& cards, std::int32_t index);
/// Neither sealed nor covered.
bool IsSkillCardReady(const SlotSkillCard& card);

bool IsPassiveSkill(std::int32_t skillID);
/// The first skill never is.
bool IsSkillSealed(const PlayerBase& unit, std::size_t slot);
/// For a passive that fires at every n-th of its unit's turns: how many are left. 0: it is due, or no such skill.
std::int32_t TurnsUntilPassive(const DataHero_SkillBaseRow& skill, std::int32_t ownTurns);

enum class Rhythm { Hidden, Shown };  // of such passives
/// Shows the card with the cool-down and seal of the unit's slot. It must have its record already.
void DrawSkillState(SlotSkillCard& card, const PlayerBase& unit, std::size_t slot, Rhythm rhythm);
}  // namespace Hud
