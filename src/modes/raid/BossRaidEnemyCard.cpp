/*
 * Draws a raid boss that can be chosen and passes clicks to a handler. Card and owner share a
 * RaidEnemyShowData: whoever sets isUpdateSlot in it gets a redraw at the card's next OnFrame,
 * which clears the flag.
 */
#include "modes/raid/BossRaidEnemyCard.h"

#include <utility>

#include "data/hero/DataHero_HeroBase.h"
#include "data/resources/ResManager.h"
#include "data/table/DesignTable.h"
#include "engine/assets/Assets.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "ui/UiSetters.h"

REGISTER_COMPONENT(BossRaidEnemyCard);

void BossRaidEnemyCard::Describe(Fields& f) {
  FIELDS(f, ModeName, selectBG, buttonImage);
  CALLS(f, OnClickSlotCard);
}

void BossRaidEnemyCard::SetCardData(const Ptr<RaidEnemyShowData>& data) {
  itemShowData = data;
  // A hero number below 1 hides the card just as none does. UpdateCardData reads the record
  // without a test, so this has to come first.
  object->SetActive(data && data->nHeroID > 0);
  if (object->Active()) UpdateCardData();
}

void BossRaidEnemyCard::OnFrame() {
  if (itemShowData && std::exchange(itemShowData->isUpdateSlot, false)) UpdateCardData();
}

void BossRaidEnemyCard::UpdateCardData() {
  const RaidEnemyShowData& enemy = *itemShowData;
  // Without a slotChoiceHandler the card counts as not chosen.
  UtilFunction::SetUI_ActiveSelf(selectBG, enemy.slotChoiceHandler && enemy.slotChoiceHandler(itemShowData));
  const auto kind = DataHero_HeroBase::Instance()->GetResource(enemy.nHeroID);
  if (!kind) return;
  UtilFunction::SetUI_Text(ModeName, kind->excelData.name);
  // Element 2 and hero 301 give "bossraid_tap_2_301". If there is no such picture, the hero's icon
  // is used.
  Sprite* const own = ResManager::GetResSprite(Format("bossraid_tap_{0}_{1}", enemy.nDungeonElement, enemy.nHeroID));
  UtilFunction::SetUI_ImageEnabled(buttonImage, own ? own : ResManager::GetResSprite(kind->excelData.heroIcon));
}

void BossRaidEnemyCard::OnClickSlotCard() {
  if (itemShowData && itemShowData->slotClickHandler) itemShowData->slotClickHandler(itemShowData);
}
