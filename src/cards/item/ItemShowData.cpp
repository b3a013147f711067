/*
 * Fills a display item from an id, an inventory entry, a bare row or a rune. A rune is wrapped in
 * a temporary entry and takes the path of the entries; each path of SetShowData ends by asking the
 * linked card to redraw.
 */
#include "cards/item/ItemShowData.h"

#include "cards/item/SlotItemCard.h"
#include "data/item/DataItem_Item.h"

ItemShowData::ItemShowData(std::int32_t itemID, std::int32_t amount) {
  ItemID = itemID;
  Amount = amount;
  FindBaseData();
}

ItemShowData::ItemShowData(const Ptr<ItemShowData>& newData) {
  SetShowData(newData);
  isDrawPieceGauge = newData->isDrawPieceGauge;
  isInactive = newData->isInactive;
  nMsgValue1 = newData->nMsgValue1;
}

void ItemShowData::SetShowData(const Ptr<InventoryData>& newData) {
  const Ptr<InventoryData> from = newData ? newData : Make<InventoryData>();
  ISN = from->ISN;
  ItemID = from->ItemID;
  Amount = from->Amount;
  ExpireTime = from->ExpireTime;
  // Without a source, isNewItem and nRewardType keep their old values, while the fields above take
  // those of a default entry.
  if (newData) {
    isNewItem = from->isNewItem;
    nRewardType = from->nRewardType;
  }
  sRuneData = from->sRuneData ? UtilFunction::FieldDeepClone(from->sRuneData) : Make<RuneData>();
  FindBaseData();
  SlotUpdate();
}

void ItemShowData::SetShowData(const Ptr<const DataItem_ItemRow>& newData) {
  ISN = Amount = ExpireTime = nRewardType = 0;
  ItemID = newData ? newData->excelData.index : 0;
  if (newData) isNewItem = false;
  // After this overload there is no rune data, so readers have to test the pointer even for a
  // rune.
  sRuneData = nullptr;
  itemBaseData = newData;
  SlotUpdate();
}

void ItemShowData::SetShowData(const Ptr<RuneData>& newData) {
  if (!newData || newData->ItemID == 0) return SetShowData(Ptr<InventoryData>());  // an empty place
  const auto entry = Make<InventoryData>();
  entry->ISN = newData->ISN;
  entry->ItemID = newData->ItemID;
  entry->Amount = 1;
  entry->sRuneData = newData;
  SetShowData(entry);
}

void ItemShowData::SlotUpdate() const {
  if (slotCard) slotCard->SlotUpdate();
}

void ItemShowData::Mark(bool& mark, bool value) {
  if (mark == value) return;
  mark = value;
  // Set even when no card is linked: a card that shows this data polls the flag in OnLateFrame.
  isUpdateSlot = true;
  SlotUpdate();
}
