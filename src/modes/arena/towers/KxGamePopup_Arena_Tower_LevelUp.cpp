/*
 * Shows one tower skill at its present and its next level, and asks the server to raise it. OnSet
 * takes the skill from the payload and notes the honour held at that moment, then ShowItemList
 * fills the texts and works out the price. The button only sends a request. The popup closes
 * later, when a points event finds an amount of honour other than the one noted.
 */
#include "modes/arena/towers/KxGamePopup_Arena_Tower_LevelUp.h"

#include "cards/rules/GameDataDisplay.h"
#include "core/UtilEventManager.h"
#include "core/log/Log.h"
#include "data/hero/DataHero_Tower.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Text.h"
#include "modes/arena/ArenaRules.h"
#include "modes/arena/ArenaText.h"
#include "modes/versus/Showing.h"
#include "net/requests/Arena.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"
#include "ui/overlays/Dialogs.h"

using NetworkModule::UserData;
using UtilFunction::GameSystemEffectText, UtilFunction::LogComponentName, UtilFunction::LogWarning,
    UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_ButtonInteractable, UtilFunction::SetUI_Text,
    UtilFunction::SetUI_TextNumber;

REGISTER_COMPONENT(KxGamePopup_Arena_Tower_LevelUp);

void KxGamePopup_Arena_Tower_LevelUp::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, SkillText, SkillDesc, prevLevel, prevValue, nextLevel, nextValue, CostText, nextPanel, ButtonLv);
  CALLS(f, OnButtonLevelUp, OnButtonClose);
}

void KxGamePopup_Arena_Tower_LevelUp::OnButtonLevelUp() {
  // Tests the price that ShowItemList stored last. Honour equal to the price is enough; with less,
  // a message appears and nothing is sent.
  if (UserData::myUserInfo->MyPoint_Honor() < nSkillCost)
    return Dialogs::ShowMessage(
        ResManagerMessage::GetMsg(ArenaText::notEnough, ResManagerMessage::GetMsg(ArenaText::honourPoints)));
  Net::SendPacket_ArenaLevelUpTower(nTowerSkillID);
}

void KxGamePopup_Arena_Tower_LevelUp::OnSet(const Value& data) {
  RvController::OnSet(data);
  // A payload without a number becomes skill 0; if the table has no such row, ShowItemList logs a
  // warning and closes the popup.
  nTowerSkillID = Versus::NumberOf(this, data).value_or(0);
  honour_ = UserData::myUserInfo->MyPoint_Honor();
  ShowItemList();
}

void KxGamePopup_Arena_Tower_LevelUp::OnEnable() {
  RvController::OnEnable();
  Listen(UtilEventManager::checkPointUpdate, &KxGamePopup_Arena_Tower_LevelUp::OnPointsChanged);
  Listen(UtilEventManager::checkResponseArenaLevelUpTower, &KxGamePopup_Arena_Tower_LevelUp::OnTowerRaised);
}

void KxGamePopup_Arena_Tower_LevelUp::OnPointsChanged(std::int32_t, const Value::List&) {
  // Any difference counts, a gain as well as a payment, because only the amount noted in OnSet is
  // compared.
  if (UserData::myUserInfo->MyPoint_Honor() != honour_) CloseThis();
}

void KxGamePopup_Arena_Tower_LevelUp::OnTowerRaised(std::int32_t, const Value::List&) { ShowItemList(); }

void KxGamePopup_Arena_Tower_LevelUp::ShowItemList() {
  const auto towerData = DataHero_Tower::Instance()->GetResource(nTowerSkillID);
  if (!towerData) {
    LogWarning(Format("*** Error {0}::ShowItemList() nTowerSkillID={1}", LogComponentName(this), nTowerSkillID));
    return CloseThis();
  }
  const auto showLevel = [&](Text* name, Text* value, std::int32_t level) {
    SetUI_Text(name, ResManagerMessage::GetMsg(ArenaText::level, level));
    SetUI_Text(value,
               GameSystemEffectText(towerData->excelData.tower_skill_system_efx, towerData->lSystemEffectValue[level]));
  };
  const std::int32_t level = ArenaRules::TowerLevel(nTowerSkillID);
  // At the highest level nothing may be read at level + 1, so both uses below depend on this.
  const bool canRise = level < ArenaRules::highestTowerLevel;
  SetUI_Text(SkillText, towerData->excelData.tower_skill_text_id);
  SetUI_Text(SkillDesc, towerData->excelData.tower_skill_desc_id);
  showLevel(prevLevel, prevValue, level);
  if (canRise) showLevel(nextLevel, nextValue, level + 1);
  // The cost is stored under the level it leads to: going from 3 to 4 reads entry 4. Zero stands
  // for no further level.
  nSkillCost = canRise ? towerData->lLevelupCostValue[level + 1] : 0;
  SetUI_TextNumber(CostText, nSkillCost);
  SetUI_ActiveSelf(nextPanel, nSkillCost >= 1);
  // Honour is compared as it is now, so the button is right only until the balance changes;
  // OnButtonLevelUp tests again.
  SetUI_ButtonInteractable(ButtonLv, nSkillCost >= 1 && UserData::myUserInfo->MyPoint_Honor() >= nSkillCost);
}
