/*
 * Shows a rune just received and lets the player keep it or sell it at once. OnSet finds the rune
 * in the inventory by serial number and sets up the buttons; a sale passes through the warning for
 * valuable runes before Send_ItemSell sends the request. invenItem is the shared state: once it is
 * none, nothing more can be sold from here.
 */
#include "items/rewards/KxGamePopup_GetRewardRuneItem.h"

#include <cstdint>
#include <utility>

#include "cards/rules/GameRules.h"
#include "core/log/Log.h"
#include "data/item/DataItem_Item.h"
#include "data/stage/Unlocks.h"
#include "data/table/DesignTable.h"
#include "engine/base/Format.h"
#include "engine/base/Value.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Text.h"
#include "items/common/Arguments.h"
#include "items/common/ItemDialogs.h"
#include "net/records/Inventory.h"
#include "net/requests/Item.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"

using NetworkModule::UserData;
using UtilFunction::IsStageCleared;
using UtilFunction::Log;
using UtilFunction::LogComponentName;
using UtilFunction::SetUI_ActiveSelf;
using UtilFunction::SetUI_TextNumber;

REGISTER_COMPONENT(KxGamePopup_GetRewardRuneItem);

void KxGamePopup_GetRewardRuneItem::OnSet(const Value& data) {
  RvController::OnSet(data);
  const Arguments arguments(this, data);
  const std::int32_t invenISN = arguments.Int(0);
  Log(Format("{0}::OnSet(), invenISN={1}", LogComponentName(this), invenISN));
  autoClose_.Begin();
  invenItem = UserData::dInventoryDatas->GetData(invenISN);
  // A rune that is absent, used up or cannot be drawn closes the popup. Clearing invenItem makes a
  // late tap on the sell button do nothing.
  if (!invenItem || invenItem->Amount < 1 || !runeInfo.Show(invenItem->sRuneData, RuneBlock::Options::Plain)) {
    invenItem = nullptr;
    return CloseThis();
  }
  ShowButtons(arguments.Flag(1));
}

// Needs invenItem, which OnSet has checked by then. Looking only leaves just the close button;
// otherwise the sell button also waits for its stage to be cleared.
void KxGamePopup_GetRewardRuneItem::ShowButtons(bool isInfoOnly) {
  SetUI_ActiveSelf(uiCloseButton, isInfoOnly);
  SetUI_ActiveSelf(uiGetButton, !isInfoOnly);
  SetUI_ActiveSelf(uiSellButton, !isInfoOnly && IsStageCleared(StageThatOpens(Unlock::RuneSale)));
  SetUI_TextNumber(uiItemRefundPrice, invenItem->itemBaseData ? invenItem->itemBaseData->excelData.refundPrice : 0);
}

void KxGamePopup_GetRewardRuneItem::OnFrame() {
  if (autoClose_.IsDue()) OnButton_Close();
}

void KxGamePopup_GetRewardRuneItem::OnButton_Sell() {
  if (!invenItem) return;
  // The warning may still be open when the timer closes this popup, so the callback tests its
  // reference before selling.
  ItemDialogs::WarnOfValuables(ItemDialogs::IsValuableRune(*invenItem), [self = Ref(this)] {
    if (self) self->Send_ItemSell();
  });
}

void KxGamePopup_GetRewardRuneItem::Send_ItemSell() {
  // The exchange empties the member before the request goes out, so a second call sends nothing,
  // while the local pointer keeps the record alive for the call.
  if (const Ptr<InventoryData> sold = std::exchange(invenItem, nullptr)) Net::SendPacket_ItemSell(*sold);
  CloseThis();
}

void KxGamePopup_GetRewardRuneItem::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, runeInfo, uiGetButton, uiSellButton, uiCloseButton, uiItemRefundPrice);
  CALLS(f, OnButton_Close, OnButton_Sell);
}
