/*
 * Checks the ItemData tables, whose columns hold words that become enum values, dates or names of
 * settings. Each test puts rows in place with TableFile, asks the table's Instance, and also
 * covers words, dates and places that don't fit.
 */
#include <gtest/gtest.h>

#include "data/general/ItemData_GameConfig.h"
#include "data/general/ItemData_ItemBase.h"
#include "data/general/ItemData_PushReward.h"
#include "data/general/ItemData_ShopStore.h"
#include "data/general/ItemData_StrConfig.h"
#include "support/Harness.h"
#include "support/TableFile.h"

TEST(OldTables, WordsStandForKinds) {
  Harness app;
  const TableFile items("ItemData_ItemBase",
                        R"([{"ItemID":1,"ItemType":"Trigger_In"},{"ItemID":2,"ItemType":"coin"}])");
  EXPECT_EQ(ItemData_ItemBase::Instance()->GetResource(1)->objType, eItemType::Trigger_In);
  // An unknown word keeps its row: the kind becomes None and the log names the row and the word.
  EXPECT_EQ(ItemData_ItemBase::Instance()->GetResource(2)->objType, eItemType::None);
  EXPECT_TRUE(app.Logged("ID=2 ItemType=coin"));
  const TableFile rewards("ItemData_PushReward",
                          R"([{"ID":5,"RewardItem_Type":"Gold"},{"ID":3,"RewardItem_Type":"Ruby"}])");
  ItemData_PushReward& push = *ItemData_PushReward::Instance();
  // GetValue goes by place in the file, not by ID: place 0 is the row with ID 5. Places before the
  // first or after the last give null.
  EXPECT_EQ(push.GetValue(0)->rewardItemType, eRewardItemType::Gold);
  for (const int place : {-1, 2}) EXPECT_FALSE(push.GetValue(place)) << place;
  const TableFile words("ItemData_StrConfig", R"([{"ConfigName":"WebLog_QA","ConfigValue":"x"}])");
  EXPECT_EQ(ItemData_StrConfig::Instance()->GetConfigValue(eConfigType::WebLog_QA), "x");
  EXPECT_EQ(ItemData_StrConfig::Instance()->GetConfigValue(eConfigType::WebLog_Live), "");
  const TableFile numbers("ItemData_GameConfig", R"([{"Name":"_a","Global":1},{"Name":"b","Global":2.5}])");
  // A name with an underscore in front is left out, so the answer is 0 and not its 1.
  EXPECT_EQ(ItemData_GameConfig::Instance()->GetConfigValue("_a"), 0);
  EXPECT_EQ(ItemData_GameConfig::Instance()->GetConfigValue("b"), 2.5f);
}

TEST(OldTables, ProductsWithoutDatesAreAlwaysOnSale) {
  const TableFile file("ItemData_ShopStore", R"([{"StoreID":1,"Buy_Type":"InApp","Item_Type":"Ruby","Product_ID":"p",
      "FromDate":"2020-03-01","ToDate":"soon"}])");
  const auto product = ItemData_ShopStore::Instance()->GetProduct("p");
  EXPECT_EQ(product->buyType, eShopBuyType::InApp);
  EXPECT_EQ(product->fromDate, DateTime(2020, 3, 1));
  // A date that can't be read, such as soon, becomes one in the year 9999, so the sale has no near
  // end.
  EXPECT_EQ(product->toDate.Year(), 9999);
  // Product names are compared with their case.
  EXPECT_FALSE(ItemData_ShopStore::Instance()->GetProduct("P"));
}
