/*
 * Fills a tower skill row on load with its target as an enum, its values and upgrade costs by
 * level, and its texts. The table asks for a reload on a change of language, as the texts are read
 * into the rows.
 */
#pragma once

#include "data/hero/SkillTypes.h"
#include "data/resources/ResManagerMessage.h"
#include "data/rows/HeroRows.h"
#include "data/table/DesignTable.h"

struct DataHero_TowerRow : TableRow<stResData_Tower> {
  SystemEffectTargetType eSystemEffectTarget = SystemEffectTargetType::Target;
  Numbered<std::int32_t, 0, 10> lSystemEffectValue;  // by level
  Numbered<std::int32_t, 0, 10> lLevelupCostValue;
  void Init_Editor_LoadRow() {
    // The cast keeps a number that has no enumerator, so a switch over the target needs a default.
    eSystemEffectTarget = static_cast<SystemEffectTargetType>(excelData.tower_skill_target);
    lSystemEffectValue = excelData.tower_skill_ability_lv;
    lLevelupCostValue = excelData.tower_upgrade_cost_lv;
    ReadText(excelData.tower_skill_text_id);
    ReadText(excelData.tower_skill_desc_id);
  }
};

/// Skills of guard towers with their values and prices per level.
class DataHero_Tower : public DesignTable<DataHero_Tower, DataHero_TowerRow, RowKey<&stResData_Tower::skill_id>,
                                          TableBase::OnLanguage::Reload> {};
