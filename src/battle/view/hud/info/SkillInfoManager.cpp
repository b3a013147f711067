/*
 * Shows the skills of the unit looked at on a row of cards made once in OnCreate. OnUnitSelected
 * fills the cards by slot, so a card's place in buttonList is also the index into the unit's
 * m_lSkillData. A tap goes through OnAbilityButton, which selects the skill on the unit held by
 * IngameInfoManager and redraws its attack range.
 */
#include "battle/view/hud/info/SkillInfoManager.h"

#include "battle/model/InstantHero.h"
#include "battle/model/MapManager.h"
#include "battle/model/PlayerBase.h"
#include "battle/view/hud/info/IngameInfoManager.h"
#include "cards/hero/SlotSkillCard.h"
#include "data/hero/DataHero_SkillBase.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "ui/UiSetters.h"

REGISTER_COMPONENT(SkillInfoManager);

void SkillInfoManager::Describe(Fields& f) {
  FIELDS(f, prefabSkillCard, parentSkillList);
  OPTIONAL_FIELDS(f, tooltipObj);
}

void SkillInfoManager::OnCreate() {
  buttonList = Hud::MakeSkillCards(parentSkillList, prefabSkillCard);
  // The handler receives the skill's display data and no slot, which is why GetButtonID has to
  // search for the card.
  for (SlotSkillCard* card : buttonList)
    card->slotClickHandler = [this](const Ptr<SkillShowData>& skill) { OnAbilityButton(skill); };
}

void SkillInfoManager::OnUnitSelected(PlayerBase* unit) {
  if (!unit) UtilFunction::SetActiveObject(tooltipObj, false);
  // Bounded by both lists: five skills on four cards show the first four. For a null unit the
  // count is 0, so no card is filled.
  const std::size_t count = unit ? std::min(unit->m_lSkillData.size(), buttonList.size()) : 0;
  for (std::size_t slot = 0; slot < count; ++slot) {
    SlotSkillCard& card = *buttonList[slot];
    card.SetCardData(unit->m_lSkillData[slot].showData, false);
    card.isSelect(unit->m_lSkillData[slot].nSkillID == unit->m_nSelectSkillID);
    if (card.isSelect()) currentButtonID = static_cast<std::int32_t>(slot);
    Hud::DrawSkillState(card, *unit, slot, Hud::Rhythm::Shown);
  }
  Hud::HideSkillCards(buttonList, count);
}

void SkillInfoManager::OnAbilityButton(const Ptr<SkillShowData>& skillShowData) {
  PlayerBase* unit = IngameInfoManager::instance ? IngameInfoManager::instance->m_sPlayerBase.Get() : nullptr;
  const std::int32_t pressed = GetButtonID(skillShowData);
  // A negative index turns into a huge unsigned number, so the one comparison below rejects it
  // along with slots past the end.
  const auto slot = static_cast<std::size_t>(pressed);
  if (!unit || slot >= unit->m_lSkillData.size()) return;
  const std::int32_t skill = unit->m_lSkillData[slot].nSkillID;
  // A tap on the skill already chosen, on a card that is not ready or on a passive skill changes
  // nothing.
  if (pressed == currentButtonID || !Hud::IsSkillCardReady(*buttonList[slot]) || Hud::IsPassiveSkill(skill)) return;
  if (!DataHero_SkillBase::Instance()->GetResource(skill)) return Hud::SelectSkillCard(buttonList, -1);

  Hud::SelectSkillCard(buttonList, currentButtonID = pressed);
  // Must come before the redraw, which reads the attack range of the skill now selected.
  unit->setSkillSlot(pressed);
  MapManager::GetInstance()->RedrawAttackHexbyAttackRange(unit, unit->m_sBeforeMoveHex, unit->m_nAttackRange,
                                                          unit->m_sInstantHero->GetMoveRange(unit));
}

std::int32_t SkillInfoManager::GetButtonID(const Ptr<SkillShowData>& skillShowData) const {
  return Hud::FindSkillCard(buttonList, skillShowData);
}

// Moves the highlight without touching currentButtonID, unlike ClearTouchModeButton, which resets
// both.
void SkillInfoManager::OnTargetMode(std::int32_t index) {
  UtilFunction::SetActiveObject(tooltipObj, false);
  Hud::SelectSkillCard(buttonList, index);
}

void SkillInfoManager::ClearTouchModeButton() { Hud::SelectSkillCard(buttonList, currentButtonID = -1); }
