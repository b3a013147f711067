/*
 * Holds what is known of one floor and draws it as a storey of the tower. SetTowerFloor gathers
 * the stage, powers and rewards from the tables; the card then keeps a pointer to that shared
 * record and draws all of itself from it. Whoever changes the record raises isUpdateSlot, and the
 * card redraws in its next frame. Taps go out through handlers in the record, so the card needs no
 * link to the list.
 */
#include "modes/tower/TowerStageItemCard.h"

#include "cards/item/ItemShowData.h"
#include "cards/item/SlotItemCard.h"
#include "cards/stage/SlotPowerCard.h"
#include "cards/stage/StageMessage.h"
#include "cards/stage/TowerRules.h"
#include "data/item/DataItem_Item.h"
#include "data/quest/DataQuest_Achievement.h"
#include "data/resources/ResManager.h"
#include "data/resources/ResManagerMessage.h"
#include "data/stage/DataStage_Tower_Floor.h"
#include "engine/motion/Tween.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "net/records/HeroShowData.h"
#include "ui/UiSetters.h"

REGISTER_COMPONENT(TowerStageItemCard);

namespace {
// An ID of 0 or one that the item table doesn't have gives null, which callers treat as no reward
// at all.
Ptr<ItemShowData> KnownItem(std::int32_t itemID, std::int32_t amount) {
  return itemID > 0 && DataItem_Item::Instance()->GetResource(itemID) ? Make<ItemShowData>(itemID, amount) : nullptr;
}

/// Every tenth storey is a gallery; those below and above it lead into it.
const char* NormalWall(std::int32_t number) {
  // Floors 10 and 20 get tower_mid2, 9 and 19 tower_mid3, 11 and 21 tower_mid4, the rest
  // tower_mid. Floor 1 also ends in 1 but has no gallery beneath it, hence the test for more than
  // 1.
  if (number % 10 == 0) return "tower_mid2";
  if (number % 10 == 9) return "tower_mid3";
  return number > 1 && number % 10 == 1 ? "tower_mid4" : "tower_mid";
}
}  // namespace

// selectTowerMode must be set before this call, as it decides whether a first reward is looked up.
// An unknown key leaves dataFloor null, and with it the first reward; Enemies() is then empty.
void TowerFloorShowData::SetTowerFloor(std::int32_t floorKey, std::int32_t nTowerCurrentMonth) {
  nTowerFloorIndex = floorKey;
  dataFloor = DataStage_Tower_Floor::Instance()->GetResource(floorKey);
  const TowerRules::FloorOfMonth month = TowerRules::InMonth(dataFloor, nTowerCurrentMonth);
  nStageMonsterInfo = month.stage;
  nStagePowerGroup = month.powerGroup;
  rewardItem = KnownItem(month.rewardItem, month.rewardCount);
  const auto quest = dataFloor && selectTowerMode > TowerRules::normal
                         ? DataQuest_Achievement::Instance()->GetResource(dataFloor->excelData.quest_index)
                         : nullptr;
  // A quest without a count pays nothing, so it leaves no first reward to show.
  firstRewardItem =
      quest && quest->excelData.count > 0 ? KnownItem(quest->excelData.rewarditem, quest->excelData.count) : nullptr;
}

std::vector<Ptr<HeroShowData>> TowerFloorShowData::Enemies() const {
  return dataFloor ? StageEnemies::OfFloor(nStageMonsterInfo, dataFloor->excelData.monster_lv)
                   : std::vector<Ptr<HeroShowData>>();
}

std::vector<Ptr<PowerShowData>> TowerFloorShowData::Powers() const { return SlotPowerCard::OfGroup(nStagePowerGroup); }

void TowerStageItemCard::TowerStageItemCardRow::Describe(Fields& f) {
  FIELDS(f, selectBG, floorTop, floorBottom, openImage, clearImage, towerImage, signImage, floorText, firstRewardText);
  FIELDS(f, firstRewardTextPanel, rewardLight, hardSmog, sSlotItemCard, RewardTweenEffect, RewardButton);
}

void TowerStageItemCard::Describe(Fields& f) {
  FIELDS(f, selectStageCard);
  CALLS(f, OnClickSlotCard, OnClickGetReward);
}

// A record that is null or has no table row hides the card, and nothing is drawn, because
// UpdateCardData reads the row without a test.
void TowerStageItemCard::SetCardData(const Ptr<TowerFloorShowData>& floor) {
  itemShowData = floor;
  object->SetActive(floor && floor->dataFloor);
  if (object->Active()) UpdateCardData();
}

void TowerStageItemCard::OnFrame() {
  if (itemShowData && itemShowData->isUpdateSlot) UpdateCardData();
}

void TowerStageItemCard::UpdateCardData() {
  TowerFloorShowData& floor = *itemShowData;
  const TowerStageItemCardRow& card = selectStageCard;
  const std::int32_t number = floor.dataFloor->excelData.floor;
  // Lowered before the handlers below are called, so that a change they report leads to another
  // redraw.
  floor.isUpdateSlot = false;
  UtilFunction::SetUI_Text(card.floorText, std::to_string(number));
  // Whether the floor is selected is asked of the handler at each redraw and not stored here. So
  // after a new choice both the old and the new floor need isUpdateSlot. Without a handler the
  // frame stays off.
  UtilFunction::SetUI_ActiveSelf(card.selectBG, floor.slotChoiceHandler && floor.slotChoiceHandler(itemShowData));
  UtilFunction::SetUI_ActiveSelf(card.hardSmog, floor.checkHardSmogHandler && floor.checkHardSmogHandler(itemShowData));
  UtilFunction::SetUI_ActiveSelf(card.floorTop, floor.bFloorTop);
  const bool isHardTower = floor.selectTowerMode > TowerRules::normal;
  UtilFunction::SetUI_ImageEnabled(card.floorBottom,
                                   ResManager::GetResSprite(isHardTower ? "tower_hard_foot" : "tower_foot"));
  UtilFunction::SetUI_ImageEnabled(card.floorTop,
                                   ResManager::GetResSprite(isHardTower ? "tower_hard_roof" : "tower_roof"));
  UtilFunction::SetUI_ActiveSelf(card.floorBottom, floor.bFloorBottom);
  UtilFunction::SetUI_ActiveSelf(card.clearImage, floor.bModeClear);
  UtilFunction::SetUI_ActiveSelf(card.openImage, floor.bModeOpen);
  DrawWalls(number);
  DrawReward(number);
}

// In the hard tower a gallery changes all the pictures: floor 20 gets tower_hard_mid2,
// tower_hard_sign2 and tower_hard_mid2_open. In the normal tower only the wall and the sign
// change, to tower_mid2 and tower_sign2; the overlays are those of tower_mid on every floor.
void TowerStageItemCard::DrawWalls(std::int32_t number) {
  const TowerStageItemCardRow& card = selectStageCard;
  const bool isHard = itemShowData->selectTowerMode != TowerRules::normal;
  const std::string gallery = number % 10 == 0 ? "2" : "";
  const std::string wall = isHard ? "tower_hard_mid" + gallery : "tower_mid";
  UtilFunction::SetUI_ImageSizeEnabled(card.towerImage, ResManager::GetResSprite(isHard ? wall : NormalWall(number)));
  UtilFunction::SetUI_ImageSizeEnabled(card.signImage,
                                       ResManager::GetResSprite((isHard ? "tower_hard_sign" : "tower_sign") + gallery));
  UtilFunction::SetUI_ImageSizeEnabled(card.openImage, ResManager::GetResSprite(wall + "_open"));
  UtilFunction::SetUI_ImageSizeEnabled(card.clearImage, ResManager::GetResSprite(wall + "_clear"));
  UtilFunction::SetUI_ImageSizeEnabled(card.selectBG, ResManager::GetResSprite(wall + "_select"));
}

void TowerStageItemCard::DrawReward(std::int32_t number) {
  const TowerFloorShowData& floor = *itemShowData;
  const TowerStageItemCardRow& card = selectStageCard;
  const bool isHard = floor.selectTowerMode != TowerRules::normal;
  Ptr<ItemShowData> reward;
  // The two towers differ in what ends the display. A hard floor shows its first reward until it
  // is taken, even after the floor is cleared. A normal floor shows its reward only on multiples
  // of five and only until it is cleared: 15 shows one, 14 doesn't.
  if (isHard && !TowerRules::IsFirstRewardTaken(floor.dataFloor)) reward = floor.firstRewardItem;
  if (!isHard && !floor.bModeClear && number % 5 == 0) reward = floor.rewardItem;
  card.sSlotItemCard->SetCardData(reward, false);
  UtilFunction::SetUI_ActiveSelf(card.sSlotItemCard, reward != nullptr);

  // True only while a reward is shown and can be claimed. The text, the light, the button and the
  // motion all hang on this one value, so they can't disagree.
  const bool isWaiting = isHard && reward && TowerRules::IsFirstRewardWaiting(floor.dataFloor);
  UtilFunction::SetUI_ActiveSelf(card.firstRewardTextPanel, isHard && reward);
  UtilFunction::SetUI_Text(card.firstRewardText,
                           isWaiting ? "<color=#ffe480>" + ResManagerMessage::GetMsg(StageMessage::claim) + "</color>"
                                     : ResManagerMessage::GetMsg(StageMessage::firstClear));
  UtilFunction::SetUI_ActiveSelf(card.rewardLight, isWaiting);
  UtilFunction::SetUI_ActiveSelf(card.RewardButton, isWaiting);
  card.RewardTweenEffect->SetEnabled(isWaiting);
}

void TowerStageItemCard::OnClickSlotCard() {
  // The smog also works as a lock: a floor that UpdateCardData has covered doesn't react to taps.
  if (itemShowData && itemShowData->slotClickHandler && !selectStageCard.hardSmog->Active())
    itemShowData->slotClickHandler(itemShowData);
}

void TowerStageItemCard::OnClickGetReward() {
  // Asked again at the tap, since the card may have been drawn before the reward was taken; a
  // claim already recorded isn't sent twice.
  if (itemShowData && itemShowData->slotRewardClickHandler && TowerRules::IsFirstRewardWaiting(itemShowData->dataFloor))
    itemShowData->slotRewardClickHandler(itemShowData);
}
