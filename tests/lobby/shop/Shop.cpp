#include "net/records/Shop.h"

#include "cards/hero/HeroItemList.h"
#include "cards/hero/SlotHeroCard.h"
#include "data/hero/DataHero_Costume.h"
#include "data/item/DataItem_shop.h"
#include "engine/widgets/ScrollView.h"
#include "heroes/costume/SlotHeroCostumeCard.h"
#include "lobby/shop/PackageOffer.h"
#include "lobby/shop/ShopRules.h"
#include "net/records/HeroShowData.h"
#include "net/records/Inventory.h"
#include "net/requests/events/EventPages.h"
#include "support/GameHarness.h"
#include "ui/UiSetters.h"
#include "ui/stack/Screens.h"

namespace {
using NetworkModule::UserData;
constexpr std::int32_t crystals = 6, honour = 9, silver = 10, coins = 14, scroll = 900010;

class Shopping : public testing::Test {
 protected:
  void Own(std::int32_t item, std::int32_t amount) {
    game.account.Take(item, game.account.Amount(item));
    if (amount > 0) game.account.Give(item, amount);
  }
  void Enter() {
    game.Start();
    ASSERT_TRUE(game.BackToLobby());
  }
  /// What the server and the client agree on.
  std::int32_t Held(std::int32_t item) {
    EXPECT_EQ(InventoryDatas::GetAmountByItemID(item), game.account.Amount(item)) << item;
    return game.account.Amount(item);
  }
  GameHarness game;
};

TEST_F(Shopping, SeveralAtOnceCostWhatIsShownAndADoubleTapBuysOnce) {
  Own(crystals, 130);
  Enter();
  const std::int32_t scrolls = Held(scroll);
  game.Touch("KxGameScreen02/Shop");
  game.Picture("KxGameScreen_Shop");
  game.Touch({"Product4/BuyButton", "Most", "m_ScrollPanel/More"});
  EXPECT_EQ(game.TextOf("m_BuyAmountText"), "3");
  EXPECT_EQ(game.TextOf("m_Price"), "120");
  game.Picture("KxGamePopup_ItemBuy");
  Object* const popup = game.At("KxGamePopup_ItemBuy");
  for (int tap = 0; tap < 2; ++tap) popup->Send("OnButtonBuy");
  game.Settle();
  game.Picture("KxGamePopup_ItemBuySuccess");
  game.Touch("KxGamePopup_ItemBuySuccess/Ok");
  EXPECT_EQ(Held(crystals), 10);
  EXPECT_EQ(Held(scroll), scrolls + 3);
}

TEST_F(Shopping, TooFewCrystalsLeadToThoseForMoneyWhichComeWithTheirBonus) {
  Own(crystals, 0);
  Enter();
  game.Touch({"KxGameScreen02/Shop", "Product4/BuyButton", "KxGamePopup_ItemBuy/Buy", "OpTypedPopup/Yes"});
  game.Picture("KxGameScreen_Shop_crystals");
  EXPECT_EQ(game.TextOf("Product402/Price"), "₩5,900");
  game.Touch({"Product402/BuyButton", "KxGamePopup_ItemBuy/Buy", "KxGamePopup_ItemBuySuccess/Ok"});
  EXPECT_EQ(Held(crystals), 550);
  const std::int32_t before = Held(silver);
  game.Touch({"m_TabMenu/Silver", "Product302/BuyButton", "KxGamePopup_ItemBuy/Buy", "KxGamePopup_ItemBuySuccess/Ok"});
  EXPECT_EQ(Held(silver), before + 52'500);
  game.Touch({"m_TabMenu/Bundles", "Product10/BuyButton"});
  game.Picture("KxGamePopup_ItemBuyPackage");
  EXPECT_TRUE(game.BackToLobby());
}

TEST_F(Shopping, ARefusalTakesNothingAndSoldOutHoldsAfterANewStart) {
  Own(honour, 1000);
  Enter();
  game.Touch({"KxGameScreen02/Shop", "Honour", "Product202/BuyButton"});
  game.account.refusal = 21975;
  game.Touch({"KxGamePopup_ItemBuy/Buy", "OpTypedPopup/Ok"});
  EXPECT_EQ(Held(honour), 1000);
  game.Touch({"Product202/BuyButton", "Most", "KxGamePopup_ItemBuy/Buy", "KxGamePopup_ItemBuySuccess/Ok"});
  EXPECT_EQ(Held(honour), 550);
  Enter();
  game.Touch({"KxGameScreen02/Shop", "Honour"});
  EXPECT_EQ(game.TextOf("Product202/Price"), "Sold out");
  EXPECT_FALSE(game.Reachable("Product202/BuyButton"));
}

TEST_F(Shopping, ActionPointsAreOfferedForFriendPointsAndUpToTheirCap) {
  Own(8, 100);
  Own(crystals, 5000);
  Enter();
  Screens::PopUp("KxGamePopup_ItemBuyAp");
  game.Settle();
  game.Picture("KxGamePopup_ItemBuyAp");
  game.Touch({"KxGamePopup_ItemBuyAp/Buy", "KxGamePopup_ItemBuy/Buy", "KxGamePopup_ItemBuySuccess/Ok"});
  EXPECT_EQ(Held(8), 0);
  ShopData fifty;
  fifty.ShopID = 1;
  fifty.FindBaseData();
  for (const auto& [points, most] : {std::pair{0, 10}, {399, 3}, {400, 2}, {500, 1}}) {
    UserData::myUserInfo->MyPoint_AP(points);
    EXPECT_EQ(ShopRules::MaxQuantity(fifty), most) << points;
  }
}

TEST_F(Shopping, TheSilverStoreSellsOpensAPlaceAndGetsNewGoods) {
  Own(silver, 100'000);
  Own(crystals, 3);
  Enter();
  game.Touch({"ui_SilverStoreButton", "Offer0"});
  game.Picture("KxGamePopup_SilverStore");
  const std::int32_t price = UserData::lSilverStoreDatas->Datas[0]->nPrice;
  game.Touch({"KxGamePopup_SilverStore/Buy", "Offer0", "KxGamePopup_SilverStore/Buy"});
  EXPECT_EQ(Held(silver), 100'000 - price);
  game.Touch({"Offer4", "OpTypedPopup/Yes", "OpTypedPopup/Ok", "Offer4"});
  EXPECT_EQ(Held(silver), 90'000 - price);
  game.Picture("KxGamePopup_SilverStore_sold");
  game.Touch({"Refresh", "OpTypedPopup/Yes"});
  EXPECT_EQ(UserData::lSilverStoreDatas->OpenSlot, 1);
  EXPECT_EQ(Held(crystals), 0);
  EXPECT_GT(UserData::lSilverStoreDatas->Datas[0]->nAmount, 0);
  game.Touch({"Refresh", "OpTypedPopup/No"});
  UserData::lSilverStoreDatas->ResetDate = UtilFunction::GetNowGmTimeSecond();
  game.Settle();
  EXPECT_EQ(game.Top(), game.lobby);
}

TEST_F(Shopping, TheSilverStoreShowsAHeroWithItsStats) {
  game.account.lSilverStoreDatas->OpenSlot = 8;
  Enter();
  game.Touch("ui_SilverStoreButton");
  game.At("KxGamePopup_SilverStore/m_ScrollRect")->Get<ScrollView>()->SetVerticalPosition(0);
  game.Touch("Offer11");
  EXPECT_TRUE(game.At("m_HeroInfoPanel")->ActiveInHierarchy());
  game.Picture("KxGamePopup_SilverStore_hero");
}

TEST_F(Shopping, ACostumeIsBoughtWithCoinsFromTheirPackage) {
  constexpr std::int32_t costume = 2;
  Own(coins, 0);
  Enter();
  game.Touch("KxGameScreen02/Costumes");
  game.Picture("KxGameScreen_CostumeShop");
  const auto& listed = game.At("heroItemList")->Get<HeroItemList>()->listHeroShow;
  const auto wearer = std::ranges::find_if(listed, [&](const Ptr<HeroShowData>& hero) {
    return hero->HeroID == DataHero_Costume::Instance()->GetResource(costume)->excelData.basehero;
  });
  ASSERT_NE(wearer, listed.end());
  game.Tap((*wearer)->slotHeroCard->object);
  game.Settle();
  const auto offer = HeroLook::OfferOf(costume);
  game.Touch({Format("Look_{0}", costume), "KxGamePopup_HeroCostume/Action"});
  game.Picture("KxGamePopup_ItemBuyCostume");
  game.Touch({"KxGamePopup_ItemBuyCostume/Buy", "OpTypedPopup/Yes"});
  game.Picture("KxGamePopup_Package");
  game.Touch({"Package1701/BuyButton", "KxGamePopup_ItemBuySuccess/Ok", "OpTypedPopup/Yes"});
  for (int popups = 0; popups < 4 && game.Top() != "KxGamePopup_ItemBuyCostume"; ++popups) game.Back();
  game.Touch({"KxGamePopup_ItemBuyCostume/Buy", "KxGamePopup_ItemBuySuccess/Ok"});
  EXPECT_EQ(Held(coins), 60 - offer->excelData.price);
  EXPECT_EQ(Held(offer->excelData.ItemIndex), 1);
  EXPECT_TRUE(game.BackToLobby());
}

TEST_F(Shopping, EveryPackagePageShowsGoodsWithPricesAndSellsOut) {
  Own(904003, 0);
  Enter();
  game.Touch({"KxGameScreen02/Packages", "Tab_month_special", "Package10/BuyButton", "KxGamePopup_ItemBuySuccess/Ok",
              "OpTypedPopup/No"});
  EXPECT_EQ(game.TextOf("Package10/PriceText"), "Sold out");
  EXPECT_EQ(Held(904003), 1);
  ASSERT_TRUE(game.BackToLobby());
  for (const int type : {8,  9,  10, 11, 27, 28, 29, 30, 35, 38, 45, 47, 48, 49, 50, 51, 52, 53, 55,
                         56, 59, 60, 61, 62, 65, 66, 67, 69, 70, 71, 72, 73, 74, 75, 77, 80, 81, 82}) {
    const std::string page = Net::GetEventPrefabName(type);
    SCOPED_TRACE(page);
    Screens::PopUp("KxGamePopup_EventNotice", Value::List{type, false});
    game.Settle();
    const auto offers = UtilFunction::ListFindChildByComponent<PackageOffer>(game.At(page));
    EXPECT_EQ(offers.empty(), type == 55);
    for (const PackageOffer* offer : offers) {
      ASSERT_TRUE(offer->Product());
      EXPECT_FALSE(offer->Contents().empty());
      EXPECT_THAT(game.TextOf(offer->object->Name() + "/PriceText"), testing::StartsWith("₩"));
    }
    if (type == 8 || type == 11 || type == 55 || type == 61 || type == 67) game.Picture(page);
    game.Back();
  }
}
}  // namespace
