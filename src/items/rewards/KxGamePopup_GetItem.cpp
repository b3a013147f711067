/*
 * Shows a single reward with its name, text, amount and extra panels that depend on the kind of
 * item. OnSet unpacks the payload and either closes the popup or passes the item to DrawItem;
 * OnFrame then closes it once the timer started in OnSet is due.
 */
#include "items/rewards/KxGamePopup_GetItem.h"

#include "cards/item/ItemKinds.h"
#include "cards/item/ItemShowData.h"
#include "cards/item/SlotItemCard.h"
#include "data/item/DataItem_Item.h"
#include "data/rows/ItemRows.h"
#include "engine/base/Value.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Text.h"
#include "items/common/Arguments.h"
#include "net/records/Inventory.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"

using NetworkModule::UserData;
using UtilFunction::SetUI_ActiveSelf;
using UtilFunction::SetUI_Text;

REGISTER_COMPONENT(KxGamePopup_GetItem);

void KxGamePopup_GetItem::OnSet(const Value& data) {
  RvController::OnSet(data);
  autoClose_.Begin();
  const Ptr<PopupShowData> reward = Arguments(this, data).Record<PopupShowData>(0);
  const Ptr<InventoryData> entry = reward ? reward->sInventoryData : nullptr;
  // A missing entry is looked up as item 0, so the one check for base data below also covers an
  // empty payload and guards the read of entry->Amount. The card's own amount stays 0; the real
  // one goes to m_ItemAmount.
  const auto shown = Make<ItemShowData>(entry ? entry->ItemID : 0, 0);
  if (!shown->itemBaseData) return CloseThis();
  DrawItem(shown, entry->Amount);
}

void KxGamePopup_GetItem::DrawItem(const Ptr<ItemShowData>& shown, std::int32_t amount) {
  const stDataItem_Item& item = shown->itemBaseData->excelData;
  m_SlotItemCard->SetCardData(shown, false);
  SetUI_Text(m_ItemName, item.name);
  SetUI_Text(m_ItemMessage, item.desc);
  SetUI_Text(m_ItemAmount, std::to_string(amount));
  SetUI_ActiveSelf(m_StatPanel, IsRuneStone(item));
  SetUI_Text(m_StatDesc, StoneRangeText(item));
  // Hidden first, so that amounts from an earlier item do not remain when neither kind below
  // applies.
  heldAmounts.Hide();
  if (IsItemType(*shown, _tagITEMTYPE::AWAKEN_MATERIAL)) heldAmounts.ShowMaterials(item.index, "{0}");
  if (IsItemType(*shown, _tagITEMTYPE::HERO_PIECE))
    heldAmounts.ShowPieces(UserData::dInventoryDatas->GetDataByItemID(item.index), item.system_efx_param[2]);
}

void KxGamePopup_GetItem::OnFrame() {
  if (autoClose_.IsDue()) OnButton_Close();
}

void KxGamePopup_GetItem::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, m_SlotItemCard, m_ItemName, m_ItemMessage, m_ItemAmount, heldAmounts, m_StatPanel, m_StatDesc);
  CALLS(f, OnButton_Close);
}
