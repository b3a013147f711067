/*
 * Uses or sells part of a stack, with one popup for both. OnSet reads the record and the kind of
 * action, sets the limit of the selector and shows the matching button. OnFrame keeps the price in
 * step with the chosen amount. Both buttons take the record out through TakeChosen, send their
 * request and close.
 */
#include "items/bag/KxGamePopup_ItemUse.h"

#include <algorithm>
#include <limits>
#include <utility>

#include "cards/item/ItemKinds.h"
#include "cards/item/ItemShowData.h"
#include "cards/item/SlotItemCard.h"
#include "data/general/DataMain_Config.h"
#include "data/item/DataItem_Item.h"
#include "data/rows/ItemRows.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Text.h"
#include "items/bag/AmountSelector.h"
#include "items/common/Arguments.h"
#include "net/records/Account.h"
#include "net/requests/Item.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"

using NetworkModule::UserData;
using UtilFunction::SetUI_ActiveSelf;
using UtilFunction::SetUI_Text;
using UtilFunction::SetUI_TextNumber;

REGISTER_COMPONENT(KxGamePopup_ItemUse);

void KxGamePopup_ItemUse::OnCreate() {
  RvController::OnCreate();
  cardPlace_ = m_SlotItemCard->object->AnchoredPosition();
}

std::optional<std::int32_t> KxGamePopup_ItemUse::MostAtOnce(const stDataItem_Item& item) {
  if (item.system_efx == "Cash_random_get") return DataMain_Config::GetConfigInt("c_item_scroll_use_max_count");
  if (!IsStaminaItem(item)) return {};
  const std::int64_t perUse = item.system_efx_param[1];
  // With no usable gain per item there is nothing to divide by, so the stack itself is left as the
  // limit.
  if (perUse < 1) return std::numeric_limits<std::int32_t>::max();
  // The gap up to the configured AP limit; it is 0 when the player already has that much, and a
  // negative AP counts as 0.
  const std::int64_t missing = std::max<std::int64_t>(
      0, DataMain_Config::GetConfigInt("c_buy_ap_max_limit") - std::max<std::int64_t>(0, UserData::sTicketData->AP));
  // Rounds up so that the last item may overshoot: with 45 missing and 20 per use, (45 + 19) / 20
  // gives 3. With nothing missing the result is 0, which the selector raises to 1.
  return static_cast<std::int32_t>((missing + perUse - 1) / perUse);
}

void KxGamePopup_ItemUse::OnSet(const Value& data) {
  constexpr float roomForSelector = 28.1f;
  RvController::OnSet(data);
  const Arguments arguments(this, data);
  m_InventoryData = arguments.Item(0);
  const bool isSale = static_cast<_tagUSETYPE>(arguments.Int(1)) == _tagUSETYPE::SELL;
  const auto row = m_InventoryData ? DataItem_Item::Instance()->GetResource(m_InventoryData->ItemID) : nullptr;
  if (!row) {
    m_InventoryData = nullptr;
    return CloseThis();
  }
  const stDataItem_Item& item = row->excelData;
  const std::int32_t owned = m_InventoryData->Amount;
  m_SlotItemCard->SetCardData(Make<ItemShowData>(item.index, isSale ? owned : 0), false);
  SetUI_Text(m_ItemName, item.name);
  SetUI_Text(m_ItemDesc, item.desc);
  refundPrice_ = item.refundPrice;

  const std::optional<std::int32_t> most = MostAtOnce(item);
  // Limited items get the selector even for a stack of one; others get it just for a sale of two
  // or more. Hidden, it stays at 1, so such an item is used singly.
  const bool hasSelector = most || (isSale && owned > 1);
  m_ScrollPanel->Begin(std::min(owned, most.value_or(owned)), hasSelector);
  // Counted from the place saved in OnCreate, so repeated openings do not move the card further.
  m_SlotItemCard->object->SetAnchoredPosition(cardPlace_ + Vec2(0, hasSelector ? roomForSelector : 0));
  SetUI_ActiveSelf(m_UseButton, !isSale);
  SetUI_ActiveSelf(m_SellButton, isSale);
}

void KxGamePopup_ItemUse::OnFrame() {
  // Widened before multiplying, as price times amount can exceed 32 bits.
  SetUI_TextNumber(m_SellPrice, std::int64_t{refundPrice_} * m_ScrollPanel->Amount());
}

InventoryData KxGamePopup_ItemUse::TakeChosen() {
  return PartOfStack(*std::exchange(m_InventoryData, nullptr), m_ScrollPanel->Amount());
}

void KxGamePopup_ItemUse::OnUseButton() {
  // Room is tested before TakeChosen empties the member, so a refusal leaves the popup ready for a
  // smaller amount. A sale skips this test.
  if (!m_InventoryData || !HasRoomFor(m_InventoryData->ItemID, m_ScrollPanel->Amount())) return;
  Net::SendPacket_ItemUse(TakeChosen());
  CloseThis();
}

void KxGamePopup_ItemUse::OnSellButton() {
  if (!m_InventoryData) return;
  Net::SendPacket_ItemSell(TakeChosen());
  CloseThis();
}

void KxGamePopup_ItemUse::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, m_ScrollPanel, m_UseButton, m_SellButton, m_ItemName, m_ItemDesc, m_SellPrice, m_SlotItemCard);
  CALLS(f, OnUseButton, OnSellButton, OnButtonClose);
}
