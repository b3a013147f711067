/*
 * Draws a card for one row of the difficulty table, in one of two forms. A rune dungeon gets a
 * reward panel, filled by DrawRunes from the first stage of its area; any other mode gets a name,
 * a picture and a check mark. The card holds its data by value and draws when it is enabled, so
 * code that changes itemShowData on a visible card has to call UpdateCardData itself.
 */
#include "modes/dungeon/SelectModeCard.h"

#include "cards/item/SlotItemCard.h"
#include "data/item/DataItem_Item.h"
#include "data/item/DataItem_Item_SetData.h"
#include "data/resources/ResManager.h"
#include "data/stage/DataStage_AreaBase.h"
#include "data/stage/DataStage_Difficulty.h"
#include "data/stage/DataStage_StageBase.h"
#include "data/stage/StageTypes.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "modes/common/ModeScreens.h"
#include "ui/UiSetters.h"

REGISTER_COMPONENT(SelectModeCard);

void SelectModeCard::SelectModeCardRow::Describe(Fields& f) {
  FIELDS(f, SelectButton, ModeName, rewardIconName, rewardIconDesc, selectBG, rewardIcon, RewardPanel, lSlotItmeList);
}

void SelectModeCard::Describe(Fields& f) {
  FIELDS(f, selectStageCard);
  // Only the number is described here; the check mark and the click handler have to be set by
  // code.
  f("nDifficulty", itemShowData.nDifficulty);
  CALLS(f, OnClickSlotCard);
}

void SelectModeCard::UpdateCardData() {
  const auto level =
      itemShowData.nDifficulty > 0 ? DataStage_Difficulty::Instance()->GetResource(itemShowData.nDifficulty) : nullptr;
  // A number of 0 or one without a row switches the whole object off, and nothing else is drawn.
  object->SetActive(level != nullptr);
  if (!level) return;
  const bool isRunes = level->eDifficultyModeType == AreaModeType::RuneDungeon;
  UtilFunction::SetUI_ButtonImage(selectStageCard.SelectButton,
                                  ResManager::GetResSprite(level->excelData.difficulty_img_prefab));
  UtilFunction::SetUI_Text(selectStageCard.ModeName, level->excelData.difficulty_name);
  // A rune dungeon never shows the check mark, even when bCheck is set.
  UtilFunction::SetUI_ActiveSelf(selectStageCard.selectBG, !isRunes && itemShowData.bCheck);
  UtilFunction::SetUI_ActiveSelf(selectStageCard.RewardPanel, isRunes);
  if (isRunes) DrawRunes();
}

// Goes from the area to its start stage, then to that stage's first reward, and from there to the
// rune set. A missing link ends the drawing and leaves the remaining widgets as they are.
void SelectModeCard::DrawRunes() {
  const auto area = DataStage_AreaBase::Instance()->GetResource(itemShowData.nDifficulty);
  const auto stage = area ? DataStage_StageBase::Instance()->GetResource(area->excelData.start_stage) : nullptr;
  if (!stage) return;
  ModeScreens::ShowRewards(selectStageCard.lSlotItmeList, *stage);
  const auto rune = DataItem_Item::Instance()->GetResource(stage->lStageRewardID[0]);
  if (!rune) return;
  const auto set = DataItem_Item_SetData::Instance()->GetResource(rune->excelData.setIndex);
  UtilFunction::SetUI_ImageEnabled(selectStageCard.rewardIcon, ResManager::GetResSprite(rune->excelData.icon));
  UtilFunction::SetUI_Text(selectStageCard.rewardIconName, rune->excelData.name);
  // An item that belongs to no set has its description line hidden, so text from an earlier draw
  // can't remain in view.
  UtilFunction::SetUI_ActiveSelf(selectStageCard.rewardIconDesc, set != nullptr);
  if (set) UtilFunction::SetUI_Text(selectStageCard.rewardIconDesc, set->strRuneSetDesc);
}

void SelectModeCard::OnClickSlotCard() {
  if (itemShowData.slotClickHandler) itemShowData.slotClickHandler(itemShowData);
}
