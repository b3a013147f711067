#pragma once

#include <functional>

#include "net/records/Inventory.h"

class SlotItemCard;

/// An item as the cards show it: a copy of what the player owns or wins, with the state of its display.
///
///   card->SetCardData(Make<ItemShowData>(itemID, amount), false);                // a price, a preview
///   const auto item = Make<ItemShowData>(UserData::dInventoryDatas->GetData(isn));
///   item->slotClickHandler = [this](const Ptr<ItemShowData>& tapped) { Choose(tapped); };
///
/// Whoever shows it owns it and may keep it longer than the card.
struct ItemShowData : InventoryData {
  using ItemClickHandler = std::function<void(const Ptr<ItemShowData>&)>;
  using CheckSellItemHandler = std::function<bool(const Ptr<ItemShowData>&)>;

  ItemShowData() = default;
  ItemShowData(std::int32_t itemID, std::int32_t amount);
  explicit ItemShowData(const Ptr<InventoryData>& newData) { SetShowData(newData); }
  explicit ItemShowData(const Ptr<const DataItem_ItemRow>& newData) { SetShowData(newData); }
  explicit ItemShowData(const Ptr<ItemShowData>& newData);  // not its marks and handlers

  std::int32_t slotSeqNo = -1;  // the place in the list that shows it
  Ref<SlotItemCard> slotCard;   // which shows it
  ItemClickHandler slotClickHandler;
  CheckSellItemHandler slotcheckSellItemHandler;  // true: it is sold
  bool isUpdateSlot = false;                      // the card has to be drawn again
  bool isDrawPieceGauge = false;                  // pieces of a hero: how many are still missing
  bool isInactive = false;                        // dimmed
  bool isDisableLock = false;                     // a lock on the cover of a disabled card
  bool isPassDisable = false;                     // can be tapped although it is covered as disabled
  std::int32_t nMinRariry = 0, nMaxRarity = 0;    // what it may turn out to be, 1 to 5; 0: not told
  std::int32_t nMsgValue1 = 0;                    // the message that tells why it can't be used, 0: it can

  /// None: no item. The rune becomes a copy.
  void SetShowData(const Ptr<InventoryData>& newData);
  void SetShowData(const Ptr<const DataItem_ItemRow>& newData);
  void SetShowData(const Ptr<ItemShowData>& newData) { SetShowData(Ptr<InventoryData>(newData)); }
  void SetShowData(const Ptr<RuneData>& newData);

  bool isSelect() const { return _isselect; }
  void isSelect(bool select) { Mark(_isselect, select); }
  bool isCheck() const { return _ischeck; }
  void isCheck(bool check) { Mark(_ischeck, check); }
  bool isChange() const { return _ischange; }
  void isChange(bool change) { Mark(_ischange, change); }

  void SlotUpdate() const;  // its card, if it knows one, is drawn again

 private:
  void Mark(bool& mark, bool value);
  bool _isselect = false, _ischeck = false, _ischange = false;
};
