/*
 * Checks which popup an item, a reward or a typed name leads to, and what data the popup receives.
 * A shared fixture supplies the item, hero and skill tables, and the tests build inventory entries
 * against them. Take reads and clears the latest request, while Close moves a chain of rewards on
 * to its next popup. Several tests also fill the account's records or global purchase fields,
 * which the functions read on their own.
 */
#include "cards/rules/ItemPopups.h"

#include <gtest/gtest.h>

#include "net/records/Account.h"
#include "net/records/HeroBook.h"
#include "net/records/Inventory.h"
#include "net/records/RewardShowData.h"
#include "net/requests/ShopList.h"
#include "net/session/UserData.h"
#include "support/AskedScreens.h"
#include "support/TableFile.h"

using NetworkModule::UserData;
using namespace UtilFunction;

namespace {
// The row is looked up last because it depends on ItemID; an id missing from the table yields an
// entry without item data.
Ptr<InventoryData> Entry(std::int32_t isn, std::int32_t id, std::int32_t amount = 1) {
  const auto thing = Make<InventoryData>();
  thing->ISN = isn;
  thing->ItemID = id;
  thing->Amount = amount;
  thing->FindBaseData();
  return thing;
}

class ItemPopupsTest : public testing::Test {
 protected:
  AskedScreens app;
  const TableFile texts{"MessageData_StringTable", R"([{"StringKey":"1","English":"1"}])"};  // they show their numbers
  const TableFile skills{"DataHero_SkillBase", R"([{"id":91,"sub_act1_system_efx":"fairy_exp"}])"};
  const TableFile heroes{"DataHero_HeroBase", R"([{"id":1001,"type":1,"elenemt":2},{"id":1002,"type":1,"elenemt":1},
      {"id":2001,"type":1,"skill1":91}])"};
  const TableFile items{"DataItem_Item", R"([{"index":1},{"index":2,"system_efx":"Cash_hero","system_efx_param1":1001},
      {"index":3,"type":2},{"index":4,"Inven":5,"system_efx":"Cash_name_change"},{"index":11},
      {"index":21,"system_efx":"Cash_rune_set_select"},{"index":22,"system_efx":"Cash_Amplify_set_select"},
      {"index":23,"system_efx":"Cash_Convert_set_select"},{"index":24,"system_efx":"Cash_name_change"},
      {"index":25,"system_efx":"Cash_straight_promotion","system_efx_param1":5},
      {"index":26,"system_efx":"Cash_exist_select_hero","system_efx_param1":600001},
      {"index":27,"system_efx":"Cash_exist_random_hero","system_efx_param1":600001}])"};
};
}  // namespace

TEST_F(ItemPopupsTest, RewardsFollowEachOther) {
  const auto rewards = Make<ListInventoryDatas>();
  // Entry 7 finds the owned hero with the same serial number. Entry 8 has the same item but no
  // such hero, so it is shown without one. The first entry brings its own message 33; the others
  // fall back to 20489.
  rewards->Datas = {Entry(5, 1), Entry(7, 2), Entry(8, 2)};
  rewards->Datas[0]->nGetTitleMessage = 33;
  const auto hero = Make<HeroData>();
  hero->HSN = 7;
  UserData::dHeroDatas->Datas.Set(7, hero);
  const auto shown = [this] {
    if (app.Take() != "KxGamePopup_GetRune") return std::string("nothing");
    const auto reward = app.Data().Items().at(0).As<RewardShowData>();
    return Format("{0} {1} {2}", reward->sInventoryData->ISN, reward->sGetMessage, reward->sHeroData ? "hero" : "");
  };
  std::int32_t finished = 0;
  for (const bool isKept : {true, false}) {
    SCOPED_TRACE(isKept);
    // With a callback the list stays whole and is handed back at the end; without one it is
    // emptied along the way, which is why the kept pass comes first.
    if (isKept)
      DrawGetItems(rewards, [&](const Ptr<ListInventoryDatas>& all) { finished += all == rewards; });
    else
      DrawGetItems(rewards);
    EXPECT_EQ(shown(), "5 33 ");
    app.Close();
    EXPECT_EQ(shown(), "7 20489 hero");
    app.Close();
    EXPECT_EQ(shown(), "8 20489 ");
    app.Close();
    EXPECT_EQ(shown(), "nothing");
    EXPECT_EQ(rewards->Datas.size(), isKept ? 3u : 0u);
  }
  EXPECT_EQ(finished, 1);
}

TEST_F(ItemPopupsTest, ThingsAskForWhatTheyNeed) {
  constexpr struct {
    std::int32_t item;
    const char* asked;
  } cases[] = {{1, "KxGamePopup_ItemUse"},
               {4, ""},
               {99, ""},
               {21, "KxGamePopup_SelectRuneType"},
               {22, "KxGamePopup_SelectRuneType"},
               {23, "KxGamePopup_SelectRuneType"},
               {24, "KxGamePopup_InputText"},
               {25, "KxGamePopup_SelectHero"},
               {26, "notice 21019"},
               {27, "notice 21019"}};
  for (const auto& [item, asked] : cases) {
    OpenUseItemPopup(Entry(1, item), 0);
    EXPECT_EQ(app.Take(), asked) << item;
  }
  OpenUseItemPopup(nullptr, 0);
  EXPECT_EQ(app.Take(), "");
}

TEST_F(ItemPopupsTest, ActionPointsAreBoughtUntilTheySuffice) {
  UserData::sTicketData->AP = 5;
  Net::isPurchaseInShop = false;
  // Five points cover a need of 5, so the item is simply used; raising the need to 6 below makes
  // the shop number matter.
  Net::autoWarCnt = 5;
  OpenUseItemPopup(Entry(1, 11), 1);
  EXPECT_EQ(app.Take(), "KxGamePopup_ItemUse") << "it is enough";
  Net::autoWarCnt = 6;
  constexpr struct {
    std::int32_t shop;
    const char* asked;
  } cases[] = {{7, ""}, {1, "KxGamePopup_ItemBuy"}, {26, "KxGamePopup_ItemBuyAp"}, {26, "KxGamePopup_ItemUse"}};
  for (const auto& [shop, asked] : cases) {
    OpenUseItemPopup(Entry(1, 11), shop);
    EXPECT_EQ(app.Take(), asked) << shop;
  }
  // These fields are global and would otherwise affect later tests.
  Net::isPurchaseInShop = false;
  Net::autoWarCnt = 0;
}

TEST_F(ItemPopupsTest, ThePromotionOffersTheBestHeroesFirst) {
  constexpr struct {
    // Hero 4 already has the 5 stars the ticket grants, and hero 5 has the fairy_exp skill, so
    // neither is offered. Hero 6, whose id has no row, leads the list. The rest go by stars, then
    // level, then elenemt: 3 has four stars, 7 has level 20, and 2 and 8 with elenemt 1 precede 1
    // with 2.
    std::int32_t hsn, id, stars, level;
  } owned[] = {{1, 1001, 3, 10}, {2, 1002, 3, 10}, {3, 1001, 4, 1},  {4, 1001, 5, 60},
               {5, 2001, 3, 60}, {6, 9999, 1, 1},  {7, 1001, 3, 20}, {8, 1002, 3, 10}};
  for (const auto& [hsn, id, stars, level] : owned) {
    const auto hero = Make<HeroData>();
    hero->HSN = hsn;
    hero->HeroID = id;
    hero->StarGrade = stars;
    hero->Level = level;
    hero->FindBaseData();
    UserData::dHeroDatas->Datas.Set(hsn, hero);
  }
  OpenSelectHeroPopup(Entry(1, 25));
  ASSERT_EQ(app.Take(), "KxGamePopup_SelectHero");
  std::string order;
  for (const Value& hero : app.Data().Items().at(2).Items()) order += Format("{0} ", hero.As<HeroData>()->HSN);
  EXPECT_EQ(order, "6 3 7 2 8 1 ");
  // The fourth item of the popup's data is the function that receives the choice; calling it
  // directly stands in for picking a hero.
  app.Data().Items().at(3)(3);
  EXPECT_EQ(app.Take(), "question 20923");
}

TEST_F(ItemPopupsTest, NamesAreChecked) {
  const TableFile words("DataMain_Forbiddenid", R"([{"Forbiddenid":"admin"}])");
  // Length is checked first, so "x" and the empty name share a notice. "--" is long enough but
  // fails on its characters, and "MyAdmin" is caught because the forbidden word matches inside a
  // name and regardless of case.
  constexpr const char* cases[][2] = {{"x", "notice 20542"},
                                      {"", "notice 20542"},
                                      {"a b", "notice 22128"},
                                      {"--", "notice 22128"},
                                      {"MyAdmin", "notice 20546"}};
  for (const auto& [name, refusal] : cases) {
    CallbackHandlerChangeName(name);
    EXPECT_EQ(app.Take(), refusal) << name;
  }
}

TEST_F(ItemPopupsTest, EachRewardHasItsDetails) {
  const auto reward = Make<RewardShowData>();
  const auto asked = [&](std::int32_t item) {
    // The reward object is reused, so hero data set further down stays in place for the later
    // calls.
    reward->sInventoryData = Entry(8, item);
    DrawGetItemPopup(reward);
    return app.Take();
  };
  EXPECT_EQ(asked(99), "");
  EXPECT_EQ(asked(1), "KxGamePopup_GetItem");
  EXPECT_EQ(asked(3), "KxGamePopup_GetRewardRuneItem");
  // Hero data without a HeroID does not count as a hero, so the plain item popup still appears;
  // only a real id brings up the hero's details.
  reward->sHeroData = Make<HeroData>();
  EXPECT_EQ(asked(2), "KxGamePopup_GetItem");
  reward->sHeroData->HeroID = 1001;
  EXPECT_EQ(asked(2), "KxGamePopup_HeroInfo_Detail02");
}
