/*
 * Makes, selects and draws the skill cards that several parts of the HUD share. MakeSkillCards
 * creates them hidden; DrawSkillState shows a card and works out its number and cover from the
 * cool-down, the seal and the rhythm of a passive. IsSkillCardReady later reads that result back
 * from the card itself.
 */
#include "battle/view/hud/units/SkillCards.h"

#include "battle/model/InstantHero.h"
#include "battle/model/PlayerBase.h"
#include "cards/hero/SlotSkillCard.h"
#include "data/hero/DataHero_SkillBase.h"
#include "engine/objects/Object.h"
#include "ui/UiSetters.h"

Hud::SkillCards Hud::MakeSkillCards(Object* parent, const Object* source) {
  SkillCards cards;
  // Without a parent or a source the list stays empty, and the loops over it do nothing.
  while (parent && source && cards.size() < skillCardCount) {
    Object* copy = UtilFunction::AddChildPlaced(parent, source);
    copy->SetActive(false);
    cards.emplace_back(copy->Find<SlotSkillCard>())->isShowLevel = false;
  }
  return cards;
}

void Hud::HideSkillCards(const SkillCards& cards, std::size_t from) {
  for (std::size_t i = from; i < cards.size(); ++i) UtilFunction::SetActiveObject(cards[i], false);
}

std::int32_t Hud::FindSkillCard(const SkillCards& cards, const Ptr<SkillShowData>& shown) {
  for (std::size_t i = 0; i < cards.size(); ++i)
    if (cards[i]->skillShowData == shown) return static_cast<std::int32_t>(i);
  return 0;
}

void Hud::SelectSkillCard(const SkillCards& cards, std::int32_t index) {
  // Hidden cards may still hold the record of one that is shown.
  for (SlotSkillCard* card : cards) card->isSelect(false);
  if (index >= 0 && index < std::ssize(cards)) cards[static_cast<std::size_t>(index)]->isSelect(true);
  // The cards are redrawn after the selection is settled.
  for (SlotSkillCard* card : cards) card->UpdateCardData();
}

// DrawSkillState sets the slider to exactly 1 for a covered card, so the comparison needs no
// tolerance.
bool Hud::IsSkillCardReady(const SlotSkillCard& card) { return !card.isCardDisable() && card.SliderCooltime() != 1; }

bool Hud::IsPassiveSkill(std::int32_t skillID) {
  const auto skill = DataHero_SkillBase::Instance()->GetResource(skillID);
  return skill && skill->excelData.is_passive == 1;
}

bool Hud::IsSkillSealed(const PlayerBase& unit, std::size_t slot) {
  return slot > 0 && unit.m_sInstantHero->m_nState_no_skilluse > 0;
}

std::int32_t Hud::TurnsUntilPassive(const DataHero_SkillBaseRow& skill, std::int32_t ownTurns) {
  if (skill.excelData.is_passive != 1) return 0;
  for (const stCheckSystemEffect& effect : skill.listSystemEffect) {
    const std::int32_t period = effect.sub_act_param1;
    if (period < 1) continue;
    // With a period of 3, turn 3 is due and turn 4 has 2 left. The first effect with a fitting
    // condition and a period of at least 1 decides.
    if (effect.sub_act_condition_id == SystemEffectConditionType::My_Action_Turn_Current_First)
      return ownTurns % period == 0 ? 0 : period - ownTurns % period;
    // Here the turn to come is counted: with a period of 3, 2 turns are due, while 0 and 3 turns
    // both have 2 left. Before the first turn it is never due, even with a period of 1.
    if (effect.sub_act_condition_id == SystemEffectConditionType::My_Action_Turn_Current)
      return ownTurns != 0 && (ownTurns + 1) % period == 0 ? 0 : period - (ownTurns + 1) % period;
  }
  return 0;
}

void Hud::DrawSkillState(SlotSkillCard& card, const PlayerBase& unit, std::size_t slot, Rhythm rhythm) {
  const UnitSkillData& data = unit.m_lSkillData[slot];
  const auto skill = DataHero_SkillBase::Instance()->GetResource(data.nSkillID);
  const std::int32_t untilPassive =
      skill && rhythm == Rhythm::Shown ? TurnsUntilPassive(*skill, unit.m_nRunActionTurnCount) : 0;
  card.object->SetActive(true);
  // The wait of a passive takes the place of the cool-down; with Rhythm::Hidden the cool-down is
  // shown.
  card.RemainTurn(untilPassive > 0 ? untilPassive : data.nRemainTurn);
  if (!IsSkillSealed(unit, slot)) {
    card.isCardDisable(false);
    card.SliderCooltime(card.RemainTurn() > 0 ? 1.0f : 0.0f);
  } else if (!IsPassiveSkill(data.nSkillID)) {
    // A sealed active skill is covered without a number, whatever its cool-down.
    card.isCardDisable(true);
    card.RemainTurn(0);
    card.SliderCooltime(1);
  } else if (untilPassive > 0) {
    card.SliderCooltime(1);
  }
  card.UpdateCardData();
}
