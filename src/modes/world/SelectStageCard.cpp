/*
 * Draws one stage of the story road and passes taps on. Unlike the area card it does not work out
 * its lock: the owner fills itemShowData with index, lock and handler, then calls UpdateCardData.
 * Stars, boss look and first reward are read afresh from the stage row and the player's progress
 * on each call.
 */
#include "modes/world/SelectStageCard.h"

#include "cards/item/SlotItemCard.h"
#include "cards/rules/GameRules.h"
#include "cards/stage/StageEnemies.h"
#include "cards/stage/StageRules.h"
#include "data/stage/DataStage_StageBase.h"
#include "data/stage/StageTypes.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/ModelView.h"
#include "engine/widgets/Text.h"
#include "modes/common/ModeScreens.h"
#include "ui/UiSetters.h"

REGISTER_COMPONENT(SelectStageCard);

void SelectStageCard::SelectStageCardRow::Describe(Fields& f) {
  FIELDS(f, SelectButton, StarIcon, StageName, StageNumber, BossIcon, BossPicture, NextStageEffect, hero_Panel,
         heroPos0_object, sItemCard);
}

void SelectStageCard::Describe(Fields& f) {
  FIELDS(f, selectStageCard);
  CALLS(f, OnClickSlotCard);
}

void SelectStageCard::UpdateCardData() {
  const std::int32_t index = itemShowData.nStageIndex;
  const auto stage = DataStage_StageBase::Instance()->GetResource(index);
  object->SetActive(stage != nullptr);
  if (!stage) return;
  const SelectStageCardRow& card = selectStageCard;
  UtilFunction::SetUI_ButtonInteractable(card.SelectButton, !itemShowData.bLock);
  // Star numbers start at 0, so three icons ask for stars 0, 1 and 2. A locked card shows none,
  // whatever was earned.
  for (std::size_t i = 0; i < card.StarIcon.size(); ++i)
    UtilFunction::SetUI_ActiveSelf(card.StarIcon[i], !itemShowData.bLock && StageRules::HasStar(index, i));

  const bool isBoss = stage->eStageClearType == StageClearType::BOSS_WAR;
  UtilFunction::SetUI_ActiveSelf(card.hero_Panel, isBoss);
  // Also called for ordinary stages, then with a null leader, because the card may have shown a
  // boss before.
  ModeScreens::ShowModel(card.heroPos0_object, card.BossPicture, isBoss ? StageEnemies::LeaderOf(index) : nullptr);
  UtilFunction::SetUI_ActiveSelf(card.BossIcon, isBoss);
  UtilFunction::SetUI_ActiveSelf(card.StageName, !isBoss);
  UtilFunction::SetUI_Text(card.StageName, stage->excelData.stagename);
  UtilFunction::SetUI_Text(card.StageNumber, isBoss ? "" : std::to_string(stage->excelData.stage));  // he stands on it
  // The first-clear reward can be won once, so a cleared stage passes item 0 instead of the
  // reward's id.
  ModeScreens::ShowItem(card.sItemCard, UtilFunction::IsStageCleared(index) ? 0 : stage->excelData.first_reward_id,
                        stage->excelData.first_reward_count);
}

void SelectStageCard::OnClickSlotCard() {
  // Calling an empty std::function throws, hence the test. The lock is not asked here; the handler
  // can read bLock from the data it receives.
  if (itemShowData.slotClickHandler) itemShowData.slotClickHandler(itemShowData);
}
