/*
 * Fills one line of the guild reward list with the item's card, its round and its name, or a
 * message in place of the name when the reward is inactive.
 */
#include "battle/view/hud/guild/SlotGuildRewardCard.h"

#include "cards/item/ItemShowData.h"
#include "cards/item/SlotItemCard.h"
#include "data/item/DataItem_Item.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Text.h"
#include "ui/UiSetters.h"

using UtilFunction::SetUI_Text;

REGISTER_COMPONENT(SlotGuildRewardCard);

void SlotGuildRewardCard::Describe(Fields& f) { FIELDS(f, slotItemCard, roundText, rewardItemName); }

void SlotGuildRewardCard::SetCardData(const Ptr<ItemShowData>& item, std::int32_t round) {
  constexpr std::int32_t past = 21582;
  slotItemCard->SetCardData(item, false);
  SetUI_Text(roundText, std::to_string(round));
  // The name comes from itemBaseData, so a missing item or missing base data ends here, after the
  // card and round are set.
  if (!item || !item->itemBaseData) return SetUI_Text(rewardItemName, "");
  SetUI_Text(rewardItemName, item->isInactive ? ResManagerMessage::GetMsg(past) : item->itemBaseData->excelData.name);
}
