#pragma once

#include <string>

#include "net/records/Inventory.h"

struct InventoryData;
struct stDataItem_Item;

/// What kind of thing an entry is. Entries without a row are of no kind.
bool IsItemType(const InventoryData& entry, _tagITEMTYPE type);
inline bool IsRuneItem(const InventoryData& entry) { return IsItemType(entry, _tagITEMTYPE::RUNE); }
bool IsLockedRune(const InventoryData& entry);
/// There is some of it, and it is no currency.
bool IsListedItem(const InventoryData& entry);
/// A stone that gives an option to the runes of a set, and there is some of it.
bool IsWorkStone(const InventoryData& entry);
/// Using it gives action points.
bool IsStaminaItem(const stDataItem_Item& item);

/// The values that a stone can give its option: "Attack +3% to 6%". Empty for other things.
std::string StoneRangeText(const stDataItem_Item& item);
/// That, or else what its row says.
std::string ItemDescription(const stDataItem_Item& item);
