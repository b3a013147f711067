/*
 * Lets the player pick a material, choose how many operations to run and send the exchange to the
 * server. Redraws are requested through isItemUpdate and carried out in OnFrame, where DrawItem
 * rebuilds the grid and clears the selection. A click on a card sets m_SelectItemID, and
 * UpdateComposeItem derives from it the exchange and the slider's range. CheckAvailableCompose
 * then turns the slider's value into amounts, price and button state, and runs again when the
 * slider moves. OnButtonCompose relies on that stored exchange, so selection and tab must not
 * change without it being recalculated.
 */
#include "heroes/growth/KxGamePopup_AwakenResourceList.h"

#include <algorithm>
#include <utility>

#include "cards/item/ItemShowData.h"
#include "cards/item/SlotItemCard.h"
#include "core/UtilEventManager.h"
#include "data/general/DataMain_Config.h"
#include "data/item/DataItem_Item.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/Toggle.h"
#include "net/records/Account.h"
#include "net/records/Inventory.h"
#include "net/requests/Item.h"
#include "net/session/UserData.h"
#include "net/wire/PacketProtocol.h"
#include "ui/UiSetters.h"
#include "ui/overlays/Dialogs.h"

REGISTER_COMPONENT(KxGamePopup_AwakenResourceList);

using NetworkModule::UserData;
using UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_ButtonInteractable, UtilFunction::SetUI_ButtonText,
    UtilFunction::SetUI_Text, UtilFunction::SetUI_TextNumber;

namespace {
constexpr std::int32_t firstAwakenMaterial = 600001, awakenTiers = 3, idsPerTier = 10;

std::int32_t AwakenTuning(const std::string& key) { return DataMain_Config::GetConfigInt("c_awake_material_" + key); }

/// Shows the item with the amount held; hides the card when there is no such item.
Ptr<ItemShowData> ShowHeldMaterial(SlotItemCard* card, std::int32_t itemID) {
  const bool exists = itemID > 0 && DataItem_Item::Instance()->GetResource(itemID);
  SetUI_ActiveSelf(card, exists);
  // A negative amount is shown as 0.
  const auto item =
      exists ? Make<ItemShowData>(itemID, std::max(InventoryDatas::GetAmountByItemID(itemID), 0)) : nullptr;
  // Also called with null, so a hidden card doesn't hold on to its former item.
  card->SetCardData(item, true);
  return item;
}
}  // namespace

void KxGamePopup_AwakenResourceList::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, m_lSlotItemList, listTabMenu, m_SlotItemCardPrev, m_SlotItemCardNext, m_ItemAmountPrev, m_ItemAmountNext,
         m_ComposeText, m_MoneyAmount, m_DescText, m_Arrow, m_Slider, m_ComposeButton);
  CALLS(f, OnTabValueChanged, OnValueChanged, OnButtonMinus, OnButtonPlus, OnButtonCompose, OnButtonClose);
}

void KxGamePopup_AwakenResourceList::OnEnable() {
  RvController::OnEnable();
  Listen(UtilEventManager::checkPacketResponse, &KxGamePopup_AwakenResourceList::HandleEventManagerCheckPacketResponse);
  // Has the first frame after opening draw the grid.
  isItemUpdate = true;
}

void KxGamePopup_AwakenResourceList::OnFrame() {
  // The flag is cleared before drawing, so several requests before a frame cost one redraw, and a
  // request made during DrawItem is kept for the next frame.
  if (std::exchange(isItemUpdate, false)) DrawItem();
}

void KxGamePopup_AwakenResourceList::OnTabValueChanged() {
  const Tab tab = listTabMenu[1]->IsOn() ? Tab::Divide : Tab::Compose;
  // A redraw is needed only if the tab differs from the stored one; repeated calls for the same
  // tab do nothing.
  if (std::exchange(m_SelectTabMenu, tab) != tab) isItemUpdate = true;
}

void KxGamePopup_AwakenResourceList::HandleEventManagerCheckPacketResponse(UtilEventManager::Packet packet,
                                                                           std::int32_t, const Value::List&) {
  // The result number isn't looked at, so a failed exchange also redraws the held amounts.
  if (packet == PacketProtocol::IC_ItemCompose || packet == PacketProtocol::IC_ItemDeCompose) isItemUpdate = true;
}

KxGamePopup_AwakenResourceList::Exchange KxGamePopup_AwakenResourceList::ExchangeOf(std::int32_t itemID) const {
  const auto item = itemID > 0 ? DataItem_Item::Instance()->GetResource(itemID) : nullptr;
  const std::int32_t tier = item ? item->excelData.system_efx_param[2] : 0;
  // Neighbouring tiers of a material lie ten ids apart: 600011, if its row says tier 2, becomes
  // 600021 when combined and 600001 when split.
  const std::int32_t higher = itemID + idsPerTier, lower = itemID - idsPerTier;
  if (m_SelectTabMenu == Tab::Compose) {
    if (tier == 1) return {higher, AwakenTuning("ratio_shard"), 1, AwakenTuning("mixprice_shard")};
    if (tier == 2) return {higher, AwakenTuning("ratio_fragment"), 1, AwakenTuning("mixprice_fragment")};
  } else {
    if (tier == 3) return {lower, 1, AwakenTuning("divideratio_essense_to_shard"), AwakenTuning("divideprice_essense")};
    if (tier == 2) return {lower, 1, AwakenTuning("divideratio_shard_to_fragment"), AwakenTuning("divideprice_shard")};
  }
  // Reached by unknown items and by the end tiers: the highest can't be combined and the lowest
  // can't be split. Callers recognise this by a product of 0.
  return {};
}

// The cast drops any fraction, so 2.9 on the slider counts as 2 operations.
std::int32_t KxGamePopup_AwakenResourceList::Operations() const { return static_cast<std::int32_t>(m_Slider->Value()); }

void KxGamePopup_AwakenResourceList::DrawItem() {
  constexpr std::int32_t aboutComposing = 20649, aboutDividing = 21761;
  const bool composes = m_SelectTabMenu == Tab::Compose;
  SetUI_Text(m_DescText, ResManagerMessage::GetMsg(composes ? aboutComposing : aboutDividing));
  SetUI_ButtonText(m_ComposeButton, ResManagerMessage::GetMsg(composes ? "growth_combine" : "growth_split"));
  // Each redraw drops the selection, so UpdateComposeItem below ends with no exchange and a
  // disabled button until a card is picked.
  m_SelectItemID = 0;
  for (std::int32_t i = 0; i < std::ssize(m_lSlotItemList); ++i) {
    // Goes through all tiers of one material before the next: cards 0, 1 and 2 show 600001, 600011
    // and 600021, and card 3 starts again at 600002.
    const auto item =
        ShowHeldMaterial(m_lSlotItemList[i], firstAwakenMaterial + i / awakenTiers + i % awakenTiers * idsPerTier);
    if (!item) continue;
    // A material of which none is held is marked inactive but still gets a handler, so it can be
    // selected to see its exchange.
    item->isInactive = item->Amount < 1;
    item->slotClickHandler = [this](const Ptr<ItemShowData>& card) { OnButtonSlot(card); };
  }
  UpdateComposeItem();
}

void KxGamePopup_AwakenResourceList::OnButtonSlot(const Ptr<ItemShowData>& card) {
  constexpr std::int32_t tooHigh = 21764, tooLow = 21765;
  const std::int32_t product = ExchangeOf(card->ItemID).product;
  // A tier that the tab doesn't take only brings up a message; the earlier selection stays.
  if (product < 1)
    return Dialogs::ShowToast(ResManagerMessage::GetMsg(m_SelectTabMenu == Tab::Compose ? tooHigh : tooLow), 1);
  if (!DataItem_Item::Instance()->GetResource(product)) return;
  // Goes through all the cards, so that selecting one also deselects the one before.
  for (SlotItemCard* other : m_lSlotItemList)
    if (other->itemShowData) other->itemShowData->isSelect(other->itemShowData == card);
  m_SelectItemID = card->ItemID;
  UpdateComposeItem();
}

void KxGamePopup_AwakenResourceList::UpdateComposeItem() {
  exchange = ExchangeOf(m_SelectItemID);
  const Ptr<ItemShowData> material = ShowHeldMaterial(m_SlotItemCardPrev, m_SelectItemID);
  SetUI_ActiveSelf(m_ItemAmountPrev, material != nullptr);
  SetUI_ActiveSelf(m_ItemAmountNext, ShowHeldMaterial(m_SlotItemCardNext, exchange.product) != nullptr);

  // Whole operations only: 23 held at 5 each allow 4. The test for used also prevents a division
  // by zero when there is no exchange.
  std::int32_t most = material && exchange.used > 0 ? material->Amount / exchange.used : 0;
  // Only splitting is capped, and a setting below 1 means no cap. With a cap of 3, material for 4
  // operations still allows 3.
  if (const std::int32_t cap = AwakenTuning("per_divide_max_count"); m_SelectTabMenu == Tab::Divide && cap >= 1)
    most = std::min(most, cap);
  m_Slider->SetMax(static_cast<float>(most));
  // Starts at one operation if the material suffices, otherwise at 0. The maximum is set first, so
  // that the value fits the new range.
  m_Slider->SetValue(static_cast<float>(std::min(most, 1)));
  // Called directly, so the texts match the new exchange even if the slider's value hasn't
  // changed.
  CheckAvailableCompose();
}

void KxGamePopup_AwakenResourceList::CheckAvailableCompose() {
  constexpr std::int32_t howToCompose = 20647, howToDivide = 21763;
  const std::int32_t times = exchange.product > 0 ? Operations() : 0;
  const bool isAny = times > 0;
  // Widened before multiplying, because a price of 50000 times 50000 operations is 2500000000,
  // more than 32 bits can hold with a sign.
  const std::int64_t price = std::int64_t{exchange.price} * times;
  SetUI_Text(m_ComposeText,
             Format(isAny ? "<color=#d2e6ff>{0}</color>" : "<color=#8ca0be>{0}</color>",
                    ResManagerMessage::GetMsg(m_SelectTabMenu == Tab::Compose ? howToCompose : howToDivide)));
  // Shows the total used over the need of one operation: two operations at 5 each read 10/5, and
  // none reads 0/5.
  SetUI_Text(m_ItemAmountPrev, Format(isAny ? "<color=#ffe682>{0}</color><color=#ffffff>/{1}</color>"
                                            : "<color=#c85064>{0}</color><color=#8ca0be>/{1}</color>",
                                      times * exchange.used, exchange.used));
  SetUI_Text(m_ItemAmountNext,
             Format(isAny ? "<color=#ffe682>{0}</color>" : "<color=#8ca0be>{0}</color>", times * exchange.gained));
  m_Arrow->SetColor(Color::Bytes(isAny ? 0x6eaaffff : 0x36415bff));
  SetUI_TextNumber(m_MoneyAmount, price);
  // Needs at least one operation and enough silver; holding exactly the price is enough.
  SetUI_ButtonInteractable(m_ComposeButton, isAny && UserData::myUserInfo->MyPoint_Silver() >= price);
}

void KxGamePopup_AwakenResourceList::OnButtonMinus() { m_Slider->SetValue(m_Slider->Value() - 1); }
void KxGamePopup_AwakenResourceList::OnButtonPlus() { m_Slider->SetValue(m_Slider->Value() + 1); }

void KxGamePopup_AwakenResourceList::OnButtonCompose() {
  if (exchange.product < 1) return;
  // The two requests count differently. Combining sends the amount of material, so 4 operations at
  // 5 each send 20, while splitting sends the number of operations, which is the same as the
  // amount because each uses one.
  if (m_SelectTabMenu == Tab::Compose)
    Net::SendPacket_ItemCompose(m_SelectItemID, exchange.used * Operations());
  else
    Net::SendPacket_ItemDeCompose(m_SelectItemID, Operations());
}
