/*
 * Checks the item tables: descriptions that take in values from other tables, costs and limits by
 * level, drop and shop content, and events that repeat. The tests write small files, look rows up
 * through the shared instances and compare the finished texts, lists and numbers. Where one table
 * draws on another, as items do on the rune tables, those files are in place before the first
 * lookup loads the rows.
 */
#include <gmock/gmock.h>

#include "data/item/DataItem_Item.h"
#include "data/item/DataItem_Item_Amplify_SubOp.h"
#include "data/item/DataItem_Item_Convert_Cost.h"
#include "data/item/DataItem_Item_SetData.h"
#include "data/item/DataItem_Item_Upgrade_Cost.h"
#include "data/item/DataItem_Item_Upgrade_SubOp_Ban.h"
#include "data/item/DataItem_Itemdraw.h"
#include "data/item/DataItem_Itemdrop.h"
#include "data/item/DataItem_event_Marble.h"
#include "data/item/DataItem_event_gacha.h"
#include "data/item/DataItem_package.h"
#include "data/item/DataItem_shop.h"
#include "support/TableFile.h"

using testing::ElementsAre;

TEST(ItemTables, DescriptionsTakeWhatTheThingDoes) {
  // Names and descriptions in the item files are keys into this table. The resolved text may
  // itself hold a pattern such as "+{0}% to {1}%".
  const TableFile texts("MessageData_StringTable", R"([{"StringKey":"1","English":"Ticket"},
      {"StringKey":"2","English":"{0} for {1} stars"},{"StringKey":"3","English":"Amplifies: {0}"},
      {"StringKey":"4","English":"+{0}% to {1}%"},{"StringKey":"5","English":"Converts: {0}"},
      {"StringKey":"6","English":"plain {0}"}])");
  // Substats are stored in hundredths of a percent, so 250 and 1250 show as 2 and 12.
  const TableFile amplify("DataItem_Item_Amplify_SubOp",
                          R"([{"index":3,"sub_option_range_desc":"4","substat_min_2":250,"substat_max_2":1250}])");
  // The remainder is cut off, not rounded: 199 shows as 1, the same as 100.
  const TableFile convert("DataItem_Item_Convert_SubOp",
                          R"([{"index":3,"sub_option_range_desc":"4","substat_min_1":100,"substat_max_1":199}])");
  // For rune items the first parameter is the row of the rune table and the second picks the
  // numbered substat columns. Item 4 names row 99, which doesn't exist, so its range stays blank.
  // Item 5 has no effect, and its {0} is left as written.
  const TableFile items("DataItem_Item", R"([
      {"index":1,"name":"1","desc":"2","system_efx":"Cash_hero","system_efx_param2":3},
      {"index":2,"name":"1","desc":"3","system_efx":"Cash_rune_amplify","system_efx_param1":3,"system_efx_param2":2},
      {"index":3,"name":"1","desc":"5","system_efx":"Cash_rune_convert","system_efx_param1":3,"system_efx_param2":1},
      {"index":4,"name":"1","desc":"3","system_efx":"Cash_rune_amplify","system_efx_param1":99,"system_efx_param2":2},
      {"index":5,"name":"unknown","desc":"6"},{"index":-5}])");
  DataItem_Item& table = *DataItem_Item::Instance();
  EXPECT_FALSE(table.GetResource(-5)) << "only what is above 0 can be owned";
  const char* const expected[] = {"Ticket for 3 stars", "Amplifies: +2% to 12%", "Converts: +1% to 1%",
                                  "Amplifies: ", "plain {0}"};
  for (int id = 1; id <= 5; ++id) EXPECT_EQ(table.GetResource(id)->excelData.desc, expected[id - 1]);
  EXPECT_EQ(table.GetResource(1)->excelData.name, "Ticket");
}

TEST(ItemTables, RuneWorkHasAPriceAndAMost) {
  const TableFile costs("DataItem_Item_Convert_Cost", R"([{"star":3,"itemlv_1":10,"itemlv_5":50}])");
  const TableFile options("DataItem_Item_Amplify_SubOp",
                          R"([{"index":1,"substat_max_2":1250},{"index":2,"substat_max_2":-1250}])");
  struct Case {
    int key, level, result;
  };
  // Levels 1 to 5 have columns, so 0 and 6 cost 0, as does a star without a row.
  for (const Case& c : {Case{3, 5, 50}, {3, 1, 10}, {3, 6, 0}, {3, 0, 0}, {0, 1, 0}, {9, 1, 0}})
    EXPECT_EQ(DataItem_Item_Convert_Cost::Instance()->GetSubOpCost(c.key, c.level), c.result) << c.key << c.level;
  // Division cuts towards zero, so -1250 gives -12 and not -13.
  for (const Case& c : {Case{1, 2, 12}, {2, 2, -12}, {1, 6, 0}, {1, 0, 0}, {7, 2, 0}})
    EXPECT_EQ(DataItem_Item_Amplify_SubOp::Instance()->GetSubOpStatMax(c.key, c.level), c.result) << c.key << c.level;
  const TableFile steps("DataItem_Item_Upgrade_Cost",
                        R"([{"item_level":2,"powerup_cost_1star":100,"powerup_cost_6star":600}])");
  const auto step = DataItem_Item_Upgrade_Cost::Instance()->GetResource(2);
  // The price for a star is at star - 1, and missing prices stay as 0 to keep these positions.
  EXPECT_THAT(step->listCost, ElementsAre(100, 0, 0, 0, 0, 600));
  const TableFile bans("DataItem_Item_Upgrade_SubOp_Ban",
                       R"([{"item_slot":1,"banned_option_2":7,"banned_option_4":9}])");
  // Here the gaps are closed instead: options 2 and 4 end up at positions 0 and 1.
  EXPECT_THAT(DataItem_Item_Upgrade_SubOp_Ban::Instance()->GetResource(1)->listBanOption, ElementsAre(7, 9));
}

TEST(ItemTables, ARuneSetGivesItsEffect) {
  const TableFile texts("MessageData_StringTable", R"([{"StringKey":"7","English":"Fury"},
      {"StringKey":"8","English":"Attack +{0}%, {1}"}])");
  // The description takes the two parameters of the effect in order, 15 for {0} and 2 for {1}. Set
  // 2 names no effect, so its list has to stay empty.
  const TableFile sets("DataItem_Item_SetData", R"([{"set_index":1,"set_name_index":"7","set_piece_required":4,
      "sub_act1_system_efx":"atk_up","sub_act1_system_efx_desc":"8","sub_act1_system_efx_param1":15,
      "sub_act1_system_efx_param2":2,"sub_act1_condition_id":1,"sub_act1_prob":100,"sub_act1_target":1},
      {"set_index":2,"set_name_index":"7"}])");
  const auto set = DataItem_Item_SetData::Instance()->GetResource(1);
  EXPECT_EQ(set->strRuneSetName, "Fury");
  EXPECT_EQ(set->strRuneSetDesc, "Attack +15%, 2");
  ASSERT_EQ(set->listSystemEffect.size(), 1u);
  EXPECT_EQ(set->listSystemEffect[0].sSystemEffect->SystemEffectID, "atk_up");
  EXPECT_EQ(set->listSystemEffect[0].sSystemEffect->SystemEffectValue1, 15);
  EXPECT_EQ(set->listSystemEffect[0].sub_act_prob, 100);
  EXPECT_TRUE(DataItem_Item_SetData::Instance()->GetResource(2)->listSystemEffect.empty());
}

TEST(ItemTables, OnlyDropGroupsThatAreShownAreKept) {
  std::string rows;
  // The groups sit on both sides of the limits: 200 is kept, and so are 600001 to 699999 and
  // 1100001 to 1309999 at their ends, while the neighbours just outside are dropped.
  for (const int group : {200, 201, 600000, 600001, 699999, 700000, 1100000, 1100001, 1309999, 1310000})
    rows +=
        (rows.empty() ? "" : ",") + std::string("{\"reward_num\":12,\"reward_group\":") + std::to_string(group) + "}";
  const TableFile file("DataItem_Itemdrop", "[" + rows + "]");
  DataItem_Itemdrop& drops = *DataItem_Itemdrop::Instance();
  std::vector<std::string> kept;
  for (const auto& [key, row] : drops.GetResEnumerator()) kept.push_back(key);
  EXPECT_THAT(kept, ElementsAre("000200_12", "600001_12", "699999_12", "1100001_12", "1309999_12"));
  // The arguments are number then group, the reverse of the stored key "1100001_12".
  EXPECT_TRUE(drops.GetResource(12, 1100001)) << "the group comes second";
  EXPECT_EQ(drops.GetResources(200).size(), 1u);
  EXPECT_TRUE(drops.GetResources(201).empty());
}

TEST(ItemTables, ContentsAreFoundByTheirOwner) {
  const TableFile packages("DataItem_package", R"([{"ID":12,"Type":3,"ItemIndex":1},{"ID":123456,"Type":3}])");
  const TableFile draws("DataItem_Itemdraw", R"([{"ID":15,"Type":2,"ItemIndex":1}])");
  EXPECT_TRUE(DataItem_package::Instance()->GetResource(12, 3));
  // The ready-made key pads the type to five digits, so type 3 is written 00003.
  EXPECT_TRUE(DataItem_package::Instance()->GetResource("123456_00003"));
  // The type goes before the ID here, unlike for packages, so swapped arguments would miss the
  // row.
  EXPECT_TRUE(DataItem_Itemdraw::Instance()->GetResource(2, 15)) << "the draw comes first";
}

TEST(ItemTables, ProductNumbersFollowTheEditionOfTheBuild) {
  const TableFile file("DataItem_shop", R"([{"ID":7,"productID_and_kr":"k","productID_and_gl":"g"}])");
  DataItem_shop& shop = *DataItem_shop::Instance();
  EXPECT_EQ(shop.GetProductID(7), "g");
  EXPECT_EQ(shop.GetProductID(8), "");
  // The edition is a static shared with other tests, so the old value is kept and put back at the
  // end. The next lookup follows the change without reloading the file.
  const std::string edition = std::exchange(UserVersion_jp::regionServer, "kr");
  EXPECT_EQ(shop.GetProductID(7), "k");
  UserVersion_jp::regionServer = edition;
}

TEST(ItemTables, EventsGoRoundAndKnowTheirLastTurn) {
  const TableFile boards("DataItem_event_Marble", R"([{"Set_Index":1,"Slot_number":5},{"Set_Index":3,"Slot_number":5},
      {"Set_Index":1,"Slot_number":0}])");
  DataItem_event_Marble& marble = *DataItem_event_Marble::Instance();
  struct Case {
    int set, slot, found;
  };
  // Sets repeat after three: 4 and 7 lead to 1, and 6 leads to 3. Set 5 comes round to 2, which
  // has no row, and 0 isn't wrapped. A result of 0 stands for no row.
  for (const Case& c : {Case{4, 5, 1}, {6, 5, 3}, {7, 0, 1}, {3, 5, 3}, {5, 5, 0}, {0, 5, 0}}) {
    const auto row = marble.GetResource(c.set, c.slot);
    EXPECT_EQ(row ? row->excelData.Set_Index : 0, c.found) << c.set;
  }
  const TableFile turns("DataItem_event_gacha", R"([{"turn_index":5,"item_slot":3},{"turn_index":2,"item_slot":1}])");
  // The last turn is the highest turn_index, not the last row of the file, which has 2.
  EXPECT_EQ(DataItem_event_gacha::Instance()->GetLastTurnIndex(), 5);
}
