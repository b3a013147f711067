#include "data/rows/OldItemRows.h"

void stResData_ItemBase::columns(Columns& c) { c("ItemID", ItemID)("ItemType", ItemType); }

void stResData_PushReward::columns(Columns& c) { c("ID", ID)("RewardItem_Type", RewardItem_Type); }

void stResData_ShopStore::columns(Columns& c) {
  c("StoreID", StoreID)("Buy_Type", Buy_Type)("Item_Type", Item_Type)("Product_ID", Product_ID)("FromDate", FromDate)(
      "ToDate", ToDate);
}

void stResData_StrConfig::columns(Columns& c) { c("ConfigName", ConfigName)("ConfigValue", ConfigValue); }

void stResData_GameConfig::columns(Columns& c) { c("Name", Name)("Global", Global); }
