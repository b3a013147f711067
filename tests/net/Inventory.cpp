/*
 * Checks how gains and spending change an inventory and the rest of the account with it. What
 * AddData and UseData are given ends up as a stack, as points, tickets or scores in other records,
 * or nowhere, depending on the item. The fixture's account writes down what is counted for quests
 * as text, which the tests compare. The player's own inventory in UserData passes its changes on
 * to the account, while a plain InventoryDatas, as used for rewards, keeps them to itself.
 */
#include "net/records/Inventory.h"

#include <gmock/gmock.h>

#include "core/UtilEventManager.h"
#include "data/item/DataItem_Item.h"
#include "net/EmptyAccount.h"
#include "net/records/Account.h"
#include "net/records/Guild.h"
#include "net/records/HeroBook.h"
#include "net/wire/PacketProtocol.h"
#include "support/TableFile.h"

using NetworkModule::UserData;

namespace {
constexpr std::int32_t now = EmptyAccount::now;

// For SetData the expiry is a moment, for AddData a span in seconds that is still to be added to
// one. 0 means that the item has no time limit.
Ptr<InventoryData> Item(std::int32_t isn, std::int32_t id, std::int32_t amount, std::int32_t expires = 0) {
  const auto item = Make<InventoryData>();
  item->ISN = isn;
  item->ItemID = id;
  item->Amount = amount;
  item->ExpireTime = expires;
  item->FindBaseData();
  return item;
}

struct InventoryTest : testing::Test {
  const TableFile items{"DataItem_Item", R"([
      {"index":6},{"index":9},{"index":10},{"index":11},{"index":12},{"index":13},{"index":20},{"index":23},
      {"index":100},{"index":101,"Inven":1},{"index":200,"type":1},{"index":300,"type":4},
      {"index":400,"type":2,"star":4,"setIndex":9,"rarity":3},{"index":401,"type":2,"star":1,"setIndex":9},
      {"index":500,"type":3,"system_efx":"Cash_craft","system_efx_param2":50},{"index":600,"Cumulative":1},
      {"index":700,"system_efx":"Cash_costume","system_efx_param1":31},{"index":909010}])"};
  const TableFile levels{"DataMain_PlayerLv",
                         R"([{"Level":1,"Exp":0,"MaxAP":20},{"Level":2,"Exp":100,"MaxAP":30},{"Level":3,"Exp":300}])"};
  EmptyAccount account;
};
}  // namespace

TEST_F(InventoryTest, GainsAndSpends) {
  enum Way { Add, Use };
  struct Case {
    const char* name;
    Ptr<InventoryData> held;  // before
    Way way;
    Ptr<InventoryData> entry;
    std::int32_t amount, expires;  // of the entry's number afterwards; amount -1: there is none
    const char* counted;
  };
  // Stacks are found by ISN, so the same item under ISN 2 begins a new one. A sum beyond 32 bits
  // stays at the highest number. A timed item has amount 1 whatever is added; its span goes on top
  // of what still runs, as in now + 100 + 86400, or on top of now when that is over. Using 11 of
  // 10 takes the 10 and counts just those.
  const Case cases[] = {
      {"a stack grows", Item(1, 100, 3), Add, Item(1, 100, 5), 8, 0, ""},
      {"a new stack", Item(1, 100, 3), Add, Item(2, 100, 5), 5, 0, ""},
      {"a stack stays within numbers", Item(1, 100, 2'000'000'000), Add, Item(1, 100, 2'000'000'000), 2147483647, 0,
       ""},
      {"a new time", nullptr, Add, Item(1, 100, 5, 86400), 1, now + 86400, ""},
      {"time that runs is longer", Item(1, 100, 1, now + 100), Add, Item(1, 100, 1, 86400), 1, now + 86500, ""},
      {"time that is over begins anew", Item(1, 100, 1, now - 5), Add, Item(1, 100, 1, 86400), 1, now + 86400, ""},
      {"materials count for quests", Item(1, 200, 3), Add, Item(1, 200, 5), 8, 0, "2000:200+5 "},
      {"silver counts", Item(1, 10, 900), Add, Item(1, 10, 100), 1000, 0, "500:0+100 "},
      {"honor counts", nullptr, Add, Item(1, 9, 100), 100, 0, "2031:0+100 "},
      {"jewels count", nullptr, Add, Item(1, 909010, 2), 2, 0, "2110:909010+2 "},
      {"heroes are no items", nullptr, Add, Item(1, 300, 1), -1, 0, ""},
      {"unknown things are dropped", nullptr, Add, Item(1, 999, 1), -1, 0, ""},
      {"experience of heroes is no item", nullptr, Add, Item(1, 23, 1), -1, 0, ""},
      {"a rune of four stars counts once for each grade", nullptr, Add, Item(1, 400, 1), 1, 0,
       "420:0+1 415:0+1 405:9+1 485:0+1 416:0+1 406:9+1 486:0+1 417:0+1 407:9+1 485:0+1 425:0+1 426:0+1 "},
      {"a small rune", nullptr, Add, Item(1, 401, 1), 1, 0, "420:0+1 "},

      {"part of the silver", Item(1, 10, 10), Use, Item(1, 10, 4), 6, 0, "2020:0+4 "},
      {"all the silver counts too", Item(1, 10, 10), Use, Item(1, 10, 10), -1, 0, "2020:0+10 "},
      {"no more than there is", Item(1, 10, 10), Use, Item(1, 10, 11), -1, 0, "2020:0+10 "},
      {"crystals", Item(1, 6, 10), Use, Item(1, 6, 4), 6, 0, "crystals+4 "},
      {"nothing", Item(1, 10, 10), Use, Item(1, 10, -4), 10, 0, ""},
      {"something else", Item(1, 10, 10), Use, Item(2, 10, 4), -1, 0, ""},
  };
  for (const Case& c : cases) {
    SCOPED_TRACE(c.name);
    // Made with true, unlike the plain reward list further down that tells the account nothing. A
    // new one for each case keeps stacks of the case before out.
    InventoryDatas& inventory = *(UserData::dInventoryDatas = Make<InventoryDatas>(true));
    if (c.held) inventory.SetData(c.held);
    // Emptied after the held stack is in, so that the text tells just the step under test.
    account.counted.clear();
    if (c.way == Add)
      inventory.AddData(c.entry, true);
    else
      inventory.UseData(*c.entry);
    const Ptr<InventoryData> left = inventory.GetData(c.entry->ISN);
    EXPECT_EQ(left ? left->Amount : -1, c.amount);
    EXPECT_EQ(left ? left->ExpireTime : 0, c.expires);
    // The text is compared whole, so order and repeats matter too, like the 485 that stands twice
    // for the rune of four stars.
    EXPECT_EQ(account.counted, c.counted);
    // Silver is also kept among the points of the player. The -1 for a missing entry becomes 0
    // there. The case that uses ISN 2 is left out, since it asks for another stack than the one
    // held.
    if (c.entry->ItemID == 10 && c.entry->ISN == 1)
      EXPECT_EQ(UserData::myUserInfo->MyPoint_Silver(), std::max(0, c.amount));
  }
}

TEST_F(InventoryTest, WhatIsBoughtAnewCountsBesideWhatHasRunOut) {
  InventoryDatas& inventory = *UserData::dInventoryDatas;
  inventory.SetData(Item(1, 100, 1, now - 5));
  inventory.AddData(Item(2, 100, 1, 86400), true);
  // The entry with ISN 1 ran out five seconds ago and has to be passed over.
  EXPECT_EQ(inventory.GetDataByItemID(100)->ISN, 2);
}

TEST_F(InventoryTest, TicketsAndExperienceGoToTheirRecords) {
  InventoryDatas& inventory = *UserData::dInventoryDatas;
  // Items 11 and 12 go to the tickets, even through SetData. For 11 that makes 5 + 10 - 4 = 11,
  // for 12 it makes 3 + 1 = 4.
  inventory.SetData(Item(1, 11, 5));
  inventory.SetData(Item(2, 12, 3));
  inventory.AddData(Item(1, 11, 10), true);
  inventory.AddData(Item(2, 12, 1), true);
  inventory.UseData(*Item(1, 11, 4));
  EXPECT_EQ(UserData::sTicketData->AP, 11);
  EXPECT_EQ(UserData::myUserInfo->MyPoint_AP(), 11);
  EXPECT_EQ(UserData::myUserInfo->MyPoint_ArenaTicket(), 4);
  // Gaining tickets isn't counted. Using 4 of them is, under two numbers.
  EXPECT_EQ(account.counted, "2013:0+4 2100:0+4 ");

  account.counted.clear();
  // Level 2 begins at 100. 50 + 49 falls one short, and the next 1 reaches it. isNewItem on the
  // entry tells that a level was gained, and the MaxAP of 30 comes on top of the 11 that were
  // left.
  UserData::sCharacterData->PlayerExp = 50;
  const auto little = Item(3, 20, 49), enough = Item(3, 20, 1);
  inventory.AddData(little, true);
  inventory.AddData(enough, true);
  EXPECT_FALSE(little->isNewItem);
  EXPECT_TRUE(enough->isNewItem);
  EXPECT_EQ(UserData::sTicketData->AP, 41);  // those of the new level
  EXPECT_EQ(account.counted, "level ");

  const auto member = Make<FriendData>();
  // The member with the CSN of the player is the one whose scores rise below.
  member->FriendCSN = UserData::CSN;
  UserData::sGuildData->dMemberDatas->SetData(member);
  // 21 raises the experience of the guild and the contribution of the member, 22 the raid scores
  // of both. The negative amount takes nothing away, so 40 stays. Neither item has a row in the
  // table, and they still arrive.
  inventory.AddData(Item(4, 21, 30), true);
  inventory.AddData(Item(5, 22, 40), true);
  inventory.AddData(Item(5, 22, -40), true);
  EXPECT_EQ(UserData::sGuildData->GuildExp, 30);
  EXPECT_EQ(UserData::sGuildData->RaidTotalScore, 40);
  EXPECT_EQ(member->ContributionTotalScore, 30);
  EXPECT_EQ(member->RaidSeasonScore, 40);
  EXPECT_TRUE(inventory.Datas.Empty());
}

TEST_F(InventoryTest, OnlyThePlayersOwnTellsTheAccount) {
  int changes = 0;
  const auto token =
      UtilEventManager::checkPointUpdate.Add([&](std::int32_t, UtilEventManager::ListParams) { ++changes; });
  InventoryDatas reward;
  reward.SetData(Item(1, 10, 900));
  reward.AddData(Item(2, 11, 5), true);  // an item like others here
  OutPacket out(PacketProtocol::CI_Init);
  out.Reset();
  reward.EncodeData(out);
  const std::vector<std::uint8_t> bytes(out.Written().begin(), out.Written().end());
  // Reading moves a packet on, so each of the two decodes needs its own over the same bytes.
  InPacket first(bytes), second(bytes);
  InventoryDatas().DecodeData(first);
  EXPECT_EQ(changes, 0);
  UserData::dInventoryDatas->DecodeData(second);
  // The list holds two entries, yet the change is told once for the whole of it.
  EXPECT_EQ(changes, 1);
  UtilEventManager::checkPointUpdate.Remove(token);
  EXPECT_EQ(UserData::myUserInfo->MyPoint_Silver(), 900);
  // In a plain list the tickets stay an entry like the silver.
  EXPECT_EQ(reward.Datas.Count(), 2);
  EXPECT_EQ(reward.GetAmountByItemID(10), 900);
  // Decoding also finds the table row of an item, without a call of FindBaseData here.
  EXPECT_TRUE(UserData::dInventoryDatas->GetData(1)->itemBaseData);
}

TEST_F(InventoryTest, MarksNewThingsAndUnlocksCostumes) {
  const TableFile costumes("DataHero_Costume", R"([{"id":31,"basehero":1001}])");
  InventoryDatas& inventory = *UserData::dInventoryDatas;
  // The row of 101 has Inven 1, which keeps it out of the count of new things.
  inventory.AddData(Item(1, 101, 1), true);
  EXPECT_EQ(UserData::sIndicatorData->addInvenCount, 0);  // the list doesn't show it
  ListInventoryDatas rewards;
  rewards.Datas = {Item(2, 100, 1), Item(3, 700, 1)};
  // Item 100 is counted as new the first time; the second time its stack grows to 2. Item 700
  // isn't counted. It unlocks costume 31, named by its system_efx_param1, for hero 1001, the
  // basehero of that costume.
  inventory.AddDatas(rewards);
  inventory.AddDatas(rewards);
  EXPECT_EQ(UserData::sIndicatorData->addInvenCount, 1);
  EXPECT_TRUE(inventory.GetData(2)->isNewItem);
  EXPECT_EQ(inventory.GetData(2)->Amount, 2);
  EXPECT_EQ(rewards.Datas[0]->Amount, 1);  // copies were added
  EXPECT_TRUE(UserData::dMyHeroCostumeListDatas->GetDatabyCostumeID(1001, 31));
  EXPECT_FALSE(UserData::dMyHeroCostumeListDatas->GetDatabyCostumeID(1001, 32));
  EXPECT_FALSE(UserData::dMyHeroCostumeListDatas->GetDatabyCostumeID(1002, 31));
  // The inventory is used up by itself, so UseDatas has to cope with entries that vanish from the
  // list it was given.
  inventory.UseDatas(inventory);
  EXPECT_TRUE(inventory.Datas.Empty());
}

TEST_F(InventoryTest, KnowsWhatCanBeMadeAndSummoned) {
  const TableFile summons("DataMain_DrawStructure", R"([{"ID":1,"resource1":10,"count":1},
      {"ID":2,"resource1":100,"count":3}])");
  InventoryDatas inventory;
  inventory.SetData(Item(1, 10, 100));
  inventory.SetData(Item(2, 100, 2));
  inventory.SetData(Item(3, 500, 49));
  inventory.SetData(Item(4, 400, 1));
  EXPECT_EQ(inventory.GetRuneInventoryCount(), 1);
  // There is silver enough for the first draw, but that one isn't told. The second needs three of
  // item 100, and two are held. Item 500 needs 50 pieces, its system_efx_param2, and has 49. One
  // more of each below makes both possible.
  EXPECT_EQ(inventory.GetPossibleGachaCount(), 0);
  EXPECT_EQ(inventory.GetPossibleHeroPieceCount(), 0);
  inventory.AddData(Item(2, 100, 1), true);
  inventory.AddData(Item(3, 500, 1), true);
  EXPECT_EQ(inventory.GetPossibleGachaCount(), 1);
  EXPECT_EQ(inventory.GetPossibleHeroPieceCount(), 1);
}

TEST_F(InventoryTest, ASeriesOfBattlesSumsUpWhatStacks) {
  RepeatWarListInventoryDatas rewards;
  // 600 is cumulative, so its two gains become one entry of 4. 400 isn't, and its two stay apart
  // although they share an ISN, which makes three entries.
  for (const std::int32_t id : {600, 400, 600, 400}) rewards.AddData(Item(id, id, 2));
  ASSERT_EQ(rewards.Datas.size(), 3u);
  EXPECT_EQ(rewards.Datas[0]->Amount, 4);
}
