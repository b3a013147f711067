#pragma once

#include "data/rows/ItemRows.h"
#include "data/table/DesignTable.h"

struct DataItem_ItemRow : TableRow<stDataItem_Item> {
  void Init_Editor_LoadRow();
};

/// It amplifies or converts an option of a rune.
bool IsRuneStone(const stDataItem_Item& item);

/// Everything that can be owned, won or paid with: currencies, runes, materials, tickets, packages.
///
/// The text of a description takes {0} the name and {1} the second value of things that give heroes ("Cash_hero",
/// "Cash_craft"), and {0} the range of values of scrolls for runes.
class DataItem_Item : public DesignTable<DataItem_Item, DataItem_ItemRow, RowKey<&stDataItem_Item::index>,
                                         TableBase::OnLanguage::Reload> {
 public:
  Row GetResource(std::int32_t id) {
    Load();
    return id > 0 ? DesignTable::GetResource(id) : nullptr;
  }
};

namespace UtilFunction {
/// The ticket that gives this hero, and stands for it in lists of rewards; 0: none.
std::int32_t GetCashHeroItembyHeroID(std::int32_t HeroID);
}  // namespace UtilFunction
