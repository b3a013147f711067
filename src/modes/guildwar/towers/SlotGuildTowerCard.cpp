/*
 * Draws a tower with its skill now and at the next level, and passes on clicks. SetCardData makes
 * a new slotShowData and fills the widgets from it; SetTowerLevel repeats that for the tower
 * already held, so it needs an earlier SetCardData. Whether the card is disabled isn't stored
 * apart: IsDisabled reads it from the disable object, and OnClickSlotCard asks it before calling
 * the handler.
 */
#include "modes/guildwar/towers/SlotGuildTowerCard.h"

#include <string>

#include "cards/rules/SkillText.h"
#include "data/guild/DataGuild_Guild_Tower.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/resources/ResManager.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/assets/Assets.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "modes/guildwar/WarText.h"
#include "ui/UiSetters.h"

using UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_ImageEnabled, UtilFunction::SetUI_Text,
    UtilFunction::ShowInfo_SkillDesc;

REGISTER_COMPONENT(SlotGuildTowerCard);

void SlotGuildTowerCard::Describe(Fields& f) {
  FIELDS(f, panelButton, selectPanel, disable, buttonDisable, icon, nameText, summaryText, skillDesc_0, skillDesc_1,
         curLevelText);
  CALLS(f, OnClickSlotCard);
}

void SlotGuildTowerCard::SetCardData(std::int32_t tower, std::int32_t level) {
  slotShowData = Make<SlotGuildTowerShowData>(tower, level);
  const SlotGuildTowerShowData& shown = *slotShowData;
  SetUI_ActiveSelf(panelButton, shown.heroBaseData != nullptr);
  // A hero row is found only through a tower row, so this test also covers guildTowerData, which
  // is read below.
  if (!shown.heroBaseData) return;
  Sprite* picture = ResManager::GetResSprite(shown.guildTowerData->excelData.guildtower_illust);
  const std::string next = shown.heroSkillAfter ? ShowInfo_SkillDesc(shown.heroSkillAfter, true, false, false) : "";
  // Without an illustration the hero's icon stands in.
  SetUI_ImageEnabled(icon, picture ? picture : ResManager::GetResSprite(shown.heroBaseData->excelData.heroIcon));
  SetUI_Text(nameText, shown.heroBaseData->excelData.name);
  SetUI_Text(summaryText, shown.guildTowerData->excelData.guildtower_desc_summary);
  SetUI_Text(skillDesc_0, shown.heroSkillBefore ? ShowInfo_SkillDesc(shown.heroSkillBefore, true, false, false) : "");
  // An empty text for the next skill is taken as the highest level: this line then says so, and
  // the level reads MAX in place of its number.
  SetUI_Text(skillDesc_1, next.empty() ? ResManagerMessage::GetMsg(WarText::highestLevel) : next);
  SetUI_Text(curLevelText, next.empty() ? "MAX" : ResManagerMessage::GetMsg(WarText::level, level));
}

void SlotGuildTowerCard::SetTowerLevel(std::int32_t skillLevel) { SetCardData(slotShowData->towerHSN, skillLevel); }

void SlotGuildTowerCard::SetCardDisable(bool isDisable) { SetUI_ActiveSelf(disable, isDisable); }

bool SlotGuildTowerCard::IsDisabled() const { return disable->Active(); }

// Doesn't count for IsDisabled, so clicks still reach the handler. No method of the card hides it
// again.
void SlotGuildTowerCard::SetButtonDisable() { SetUI_ActiveSelf(buttonDisable, true); }

void SlotGuildTowerCard::SetChosen(bool isChosen) { SetUI_ActiveSelf(selectPanel, isChosen); }

void SlotGuildTowerCard::OnClickSlotCard() {
  if (!IsDisabled() && slotClickHandler) slotClickHandler();
}
