/*
 * Shows one floor of a dungeon and keeps its lock current while it is on screen. SetCardData finds
 * the floor's row and area and hides the card if there is no area; otherwise UpdateHeroData paints
 * every widget from the stored data. OnFrame repaints when the lock state changes, and a click
 * goes to the handler that came with the data.
 */
#include "modes/dungeon/DungeonStageCard.h"

#include "cards/hero/SlotHeroCard.h"
#include "cards/stage/StageRules.h"
#include "data/stage/DataStage_AreaBase.h"
#include "data/stage/DataStage_StageBase.h"
#include "data/table/DesignTable.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "modes/common/ModeScreens.h"
#include "net/records/HeroShowData.h"
#include "net/records/Rifts.h"
#include "ui/UiSetters.h"

REGISTER_COMPONENT(DungeonStageCard);

void DungeonStageCard::SlotCardRow::Describe(Fields& f) {
  FIELDS(f, StageNameText, lockImg, lockicon, NextStageEffect, NextLine, StartBtn);
}

void DungeonStageCard::Describe(Fields& f) {
  FIELDS(f, slotCard, sSlotHeroCard);
  CALLS(f, OnClickStart);
}

void DungeonStageCard::SetCardData(const Ptr<DungeonStageShowData>& data) {
  slotShowData = data;
  stage_ = data ? DataStage_StageBase::Instance()->GetResource(data->nStageIndex) : nullptr;
  const auto area = StageRules::AreaOf(stage_);
  // Leaving here matters, because UpdateHeroData and IsLocked read stage_ without a check.
  object->SetActive(area != nullptr);
  if (!area) return;
  m_eAreaModeType = area->eAreaModeType;
  UpdateHeroData();
}

// Needs stage_ and slotShowData to be set. One reason is enough to lock: a closed special dungeon,
// a previous stage that does not open this one, or a rift that has run out.
bool DungeonStageCard::IsLocked() const {
  const bool isShut =
      m_eAreaModeType == AreaModeType::SpecialDungeon && !StageRules::IsSpecialDungeonOpen(stage_->excelData.area);
  return isShut || !StageRules::IsOpenAfter(stage_->excelData.prev_stage) ||
         StageRules::HasRunOut(slotShowData->sRiftDungeonData);
}

void DungeonStageCard::UpdateHeroData() {
  m_bLock = IsLocked();
  sSlotHeroCard->slotClickHandler = ModeScreens::ShowHeroDetails;
  sSlotHeroCard->SetCardData(slotShowData->sHeroShowData, false);
  UtilFunction::SetUI_Text(slotCard.StageNameText, Format("{0}F", stage_->excelData.stage));
  UtilFunction::SetUI_ActiveSelf(slotCard.StageNameText, !m_bLock);
  UtilFunction::SetUI_ActiveSelf(slotCard.lockImg, m_bLock);
  UtilFunction::SetUI_ActiveSelf(slotCard.lockicon, m_bLock);
  slotCard.StartBtn->SetEnabled(!m_bLock);
  UtilFunction::SetUI_ActiveSelf(slotCard.NextLine, !slotShowData->m_bLastStage);
  UtilFunction::SetUI_ActiveSelf(slotCard.NextStageEffect, slotShowData->m_bSelect);
}

void DungeonStageCard::OnFrame() {
  // m_bLock holds the state last painted, so the widgets are touched only when it flips. Before a
  // row is found stage_ is null and IsLocked must not run.
  if (stage_ && IsLocked() != m_bLock) UpdateHeroData();
}

void DungeonStageCard::OnClickStart() {
  // The local copy keeps the record, and the handler inside it, alive while the handler rebuilds
  // the list and the card may receive other data.
  if (const auto data = slotShowData; data && data->slotClickHandler) data->slotClickHandler(data);
}
