/*
 * Builds the confirmation dialogs shown before spending or selling, and decides when a sale needs
 * a second question. The action is handed on as a callback, which WarnOfValuables may run before
 * it returns.
 */
#include "items/common/ItemDialogs.h"

#include <utility>

#include "data/item/DataItem_Item.h"
#include "data/resources/ResManagerMessage.h"
#include "net/records/Inventory.h"
#include "ui/UiSetters.h"
#include "ui/overlays/Confirm.h"
#include "ui/overlays/OpTypedPopup.h"
#include "ui/stack/Screens.h"

using UtilFunction::GetNumberComma;

void ItemDialogs::Ask(std::int32_t message, Then yes) {
  Dialogs::Confirm(ResManagerMessage::GetMsg(message), std::move(yes));
}

void ItemDialogs::AskPrice(std::int32_t message, std::int64_t silver, Then yes, Then closed) {
  Screens::PopUp("OpTypedPopup",
                 MakeDialog<OpTypedPopupPrice>(OpTypedPopupPrice::PopupStyle::YesNo, ResManagerMessage::GetMsg(message),
                                               OpTypedPopup::SpriteType::Money, GetNumberComma(silver),
                                               Dialogs::CloseThenOnce(std::move(yes))),
                 {}, std::move(closed));
}

// Either limit is enough: 5 stars at level 0 counts, and so does 4 stars at level 9, but 4 stars
// at level 8 does not. A missing record simply fails its own half.
bool ItemDialogs::IsValuableRune(const InventoryData& rune) {
  constexpr std::int32_t manyStars = 5, highLevel = 9;
  return (rune.itemBaseData && rune.itemBaseData->excelData.star >= manyStars) ||
         (rune.sRuneData && rune.sRuneData->RuneLevel >= highLevel);
}

// The callback must not be empty, because the branch without a warning calls it directly.
void ItemDialogs::WarnOfValuables(bool isValuable, Then yes) {
  constexpr std::int32_t reallySell = 20174;
  if (isValuable)
    Ask(reallySell, std::move(yes));
  else
    yes();
}
