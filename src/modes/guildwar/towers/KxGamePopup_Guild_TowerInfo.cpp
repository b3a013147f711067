/*
 * Shows a tower's name, picture and level, and in a row for each level what its skill does there.
 * OnSet finds the tower's hero row from the payload, then goes through levelRows and looks up one
 * skill for each. ShowLevel fills a row and dims it if the tower hasn't reached that level.
 */
#include "modes/guildwar/towers/KxGamePopup_Guild_TowerInfo.h"

#include <cstdint>

#include "cards/rules/SkillText.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/hero/DataHero_SkillBase.h"
#include "data/resources/ResManager.h"
#include "engine/base/Format.h"
#include "engine/base/Math.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Graphic.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "modes/guildwar/towers/WarTowers.h"
#include "modes/versus/Showing.h"
#include "net/records/HeroShowData.h"
#include "ui/UiSetters.h"

using UtilFunction::SetUI_ImageEnabled, UtilFunction::SetUI_Text, UtilFunction::ShowInfo_SkillDesc;

REGISTER_COMPONENT(KxGamePopup_Guild_TowerInfo);

void KxGamePopup_Guild_TowerInfo::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, levelRows, nameText, levelText, towerImage);
  CALLS(f, OnButtonClose);
}

void KxGamePopup_Guild_TowerInfo::LevelRow::Describe(Fields& f) { FIELDS(f, ItemDesc, ItemLv, Desc_bg); }

void KxGamePopup_Guild_TowerInfo::OnSet(const Value& data) {
  RvController::OnSet(data);
  const auto tower = Versus::RecordOf<HeroShowData>(this, data);
  if (!tower) return;
  // HSN holds the tower's number here, as TowerAsHero sets it. Only the hero row is wanted, which
  // doesn't depend on the level, so 1 will do.
  const auto base = SlotGuildTowerShowData(tower->HSN, 1).heroBaseData;
  SetUI_Text(nameText, base ? base->excelData.name : "");
  SetUI_ImageEnabled(towerImage, base ? ResManager::GetResSprite(base->excelData.heroIcon) : nullptr);
  // The 5 is fixed text and doesn't follow the size of levelRows.
  SetUI_Text(levelText, Format("Lv.{0}<size=18><color=#8ca0be>/5</color></size>", tower->Level));
  // The skills of its levels have numbers that follow each other.
  bool hasSkill = base && base->listSkill[0] > 0;
  for (std::int32_t i = 0; i < std::ssize(levelRows); ++i) {
    // If the first skill is 700, rows 0, 1 and 2 look up 700, 701 and 702. The first number
    // without a skill ends the search, and the rows after it stay empty.
    const auto skill = hasSkill ? DataHero_SkillBase::Instance()->GetResource(base->listSkill[0] + i) : nullptr;
    hasSkill = skill != nullptr;
    // Rows count from 0: at level 3, rows 0 to 2 are reached and row 3 is dimmed.
    ShowLevel(levelRows[i], skill ? ShowInfo_SkillDesc(skill, true, false, false) : "", i < tower->Level);
  }
}

void KxGamePopup_Guild_TowerInfo::ShowLevel(const LevelRow& row, const std::string& description, bool isReached) {
  constexpr float dimText = 0.2f, dimBack = 0.4015748f;
  // Changes only the alpha, so each part keeps its colour. Reached rows are set to 1 because an
  // earlier tower may have dimmed them.
  const auto fade = [isReached](Graphic* graphic, float dim) {
    Color color = graphic->GetColor();
    color.a = isReached ? 1 : dim;
    graphic->SetColor(color);
  };
  SetUI_Text(row.ItemDesc, description);
  fade(row.ItemDesc, dimText);
  fade(row.ItemLv, dimText);
  fade(row.Desc_bg, dimBack);
}
