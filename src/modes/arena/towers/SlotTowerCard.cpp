/*
 * Draws one tower skill from its table row and passes taps on. The card keeps the row, while the
 * level is asked of ArenaRules at each drawing, so UpdateCardData alone is enough after a
 * level-up. Without a row the panel is hidden and taps do nothing.
 */
#include "modes/arena/towers/SlotTowerCard.h"

#include "cards/rules/GameDataDisplay.h"
#include "data/hero/DataHero_Tower.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/Text.h"
#include "modes/arena/ArenaRules.h"
#include "ui/UiSetters.h"

using UtilFunction::GameSystemEffectText, UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_Text,
    UtilFunction::SetUI_TextNumber;

REGISTER_COMPONENT(SlotTowerCard);

void SlotTowerCard::Describe(Fields& f) {
  FIELDS(f, m_Panel, ButtonLv, ButtonMax, SkillText, SkillValue, ValueText, CostText, ValueGauge);
  CALLS(f, OnClickSlotCard);
}

void SlotTowerCard::SetCardData(const Ptr<const DataHero_TowerRow>& row) {
  towerData = row;
  UpdateCardData();
}

void SlotTowerCard::UpdateCardData() {
  SetUI_ActiveSelf(m_Panel, towerData != nullptr);
  if (!towerData) return;
  const auto& skill = towerData->excelData;
  const std::int32_t level = ArenaRules::TowerLevel(skill.skill_id);
  const bool isHighest = level == ArenaRules::highestTowerLevel;
  // Costs are indexed by the level to be reached: a skill at level 3 reads entry 4. The highest
  // level has no next entry to read.
  const std::int32_t cost = isHighest ? 0 : towerData->lLevelupCostValue[level + 1];
  SetUI_Text(SkillText,
             isHighest ? skill.tower_skill_text_id : "<color=#FFE682>" + skill.tower_skill_text_id + "</color>");
  SetUI_Text(SkillValue, GameSystemEffectText(skill.tower_skill_system_efx, towerData->lSystemEffectValue[level]));
  SetUI_Text(ValueText, Format("{0:#,0}/{1:#,0}", level, ArenaRules::highestTowerLevel));
  ValueGauge->SetMax(ArenaRules::highestTowerLevel);
  ValueGauge->SetValue(static_cast<float>(level));
  SetUI_TextNumber(CostText, cost);
  // Exactly one of the two shows. A cost of 0 brings up ButtonMax, even below the highest level.
  SetUI_ActiveSelf(ButtonLv, cost >= 1);
  SetUI_ActiveSelf(ButtonMax, cost < 1);
}

void SlotTowerCard::OnClickSlotCard() {
  if (towerData && slotClickHandler) slotClickHandler(towerData->excelData.skill_id);
}
