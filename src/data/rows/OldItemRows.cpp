/*
 * Passes the members of five simple records to a Columns object by name alone, as none of them has
 * a numbered column.
 */
#include "data/rows/OldItemRows.h"

void stResData_ItemBase::columns(Columns& c) { COLUMNS(c, ItemID, ItemType); }

void stResData_PushReward::columns(Columns& c) { COLUMNS(c, ID, RewardItem_Type); }

void stResData_ShopStore::columns(Columns& c) {
  COLUMNS(c, StoreID, Buy_Type, Item_Type, Product_ID, FromDate, ToDate);
}

void stResData_StrConfig::columns(Columns& c) { COLUMNS(c, ConfigName, ConfigValue); }

void stResData_GameConfig::columns(Columns& c) { COLUMNS(c, Name, Global); }
