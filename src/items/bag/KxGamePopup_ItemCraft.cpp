/*
 * Turns a number of pieces into the item they make. OnSet finds the rows of the pieces and of the
 * result, shows both, and lets ShowSelector set how many can be made at once. OnCraftButton checks
 * the stack and the room, then sends a use request for the pieces and closes. A null
 * m_InventoryData means there is nothing left to send.
 */
#include "items/bag/KxGamePopup_ItemCraft.h"

#include <algorithm>
#include <utility>

#include "cards/item/ItemShowData.h"
#include "cards/item/SlotItemCard.h"
#include "data/general/DataMain_Config.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/item/DataItem_Item.h"
#include "data/rows/ItemRows.h"
#include "data/table/DesignTable.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Text.h"
#include "items/bag/AmountSelector.h"
#include "items/common/Arguments.h"
#include "net/requests/Item.h"
#include "ui/UiSetters.h"
#include "ui/overlays/Dialogs.h"

using UtilFunction::SetUI_Text;

REGISTER_COMPONENT(KxGamePopup_ItemCraft);

void KxGamePopup_ItemCraft::OnCreate() {
  RvController::OnCreate();
  // Read once as the base for ShowSelector; shifting from the current position instead would add
  // up each time the popup is set.
  cardPlace_ = m_SlotItemCard->object->AnchoredPosition();
}

void KxGamePopup_ItemCraft::OnSet(const Value& data) {
  RvController::OnSet(data);
  m_InventoryData = Arguments(this, data).Item(0);
  const auto pieces = m_InventoryData ? DataItem_Item::Instance()->GetResource(m_InventoryData->ItemID) : nullptr;
  // For pieces, parameter 1 is the item they make and parameter 2 how many of them one such item
  // costs.
  const auto crafted = pieces ? DataItem_Item::Instance()->GetResource(pieces->excelData.system_efx_param[1]) : nullptr;
  if (!crafted) {
    m_InventoryData = nullptr;
    return CloseThis();
  }
  craftedID_ = crafted->excelData.index;
  m_nNeedAmount = pieces->excelData.system_efx_param[2];
  m_SlotItemCard->SetCardData(Make<ItemShowData>(crafted), false);
  m_SlotItemCard->SetTooltip(true);
  SetUI_Text(m_Title, pieces->excelData.name);
  SetUI_Text(m_ItemDesc, pieces->excelData.desc);
  const std::int32_t owned = m_InventoryData->Amount;
  SetUI_Text(m_resourceAmount,
             Format(owned < m_nNeedAmount ? "<color=#f54b69>{0:#,0}</color>/{1:#,0}" : "{0:#,0}/{1:#,0}", owned,
                    m_nNeedAmount));
  ShowSelector(crafted->excelData);
}

void KxGamePopup_ItemCraft::ShowSelector(const stDataItem_Item& crafted) {
  constexpr float roomForSelector = 30.5f;
  constexpr std::int32_t anyElement = 0;
  const auto hero = DataHero_HeroBase::Instance()->GetResource(crafted.system_efx_param[1]);
  const bool isOneByOne = hero && hero->excelData.elenemt != anyElement;
  // Whole items only: 130 pieces at 50 each make 2. A cost of 0 or less gives 0 instead of a
  // division by zero. Begin raises 0 to 1, so OnCraftButton has to check the stack itself.
  const std::int32_t possible = m_nNeedAmount > 0 ? m_InventoryData->Amount / m_nNeedAmount : 0;
  m_ScrollPanel->Begin(
      isOneByOne ? 1 : std::min(possible, DataMain_Config::GetConfigInt("c_item_scroll_use_max_count")), !isOneByOne);
  m_SlotItemCard->object->SetAnchoredPosition(cardPlace_ + Vec2(0, isOneByOne ? 0 : roomForSelector));
}

void KxGamePopup_ItemCraft::OnCraftButton() {
  constexpr std::int32_t tooFewPieces = 20651;
  if (!m_InventoryData) return;
  // Multiplied in 64 bits so that a large cost cannot overflow. Once the product is known to be no
  // more than the stack's Amount, it fits the narrower type below.
  const std::int64_t pieces = std::int64_t{m_nNeedAmount} * m_ScrollPanel->Amount();
  if (pieces < 1 || m_InventoryData->Amount < pieces) return Dialogs::ShowMessage(tooFewPieces);
  if (!HasRoomFor(craftedID_, m_ScrollPanel->Amount())) return;
  // The request counts pieces, not results: 2 items at 50 each send 100. The exchange empties the
  // member, so a second tap returns at the top.
  Net::SendPacket_ItemUse(PartOfStack(*std::exchange(m_InventoryData, nullptr), static_cast<std::int32_t>(pieces)));
  CloseThis();
}

void KxGamePopup_ItemCraft::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, m_Title, m_resourceAmount, m_ItemDesc, m_SlotItemCard, m_ScrollPanel);
  CALLS(f, OnCraftButton, OnCancelButton);
}
