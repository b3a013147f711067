/*
 * Plays purchases through the running game and checks what they cost and bring. The fixture sets
 * amounts on the server's account, Enter starts the client on that account, and the tests then
 * touch shop buttons by name. Afterwards Held compares the client's inventory with the account, so
 * each balance that is checked is also a check that both sides agree. Most expected prices and
 * amounts come from the data tables, and time is moved by setting the clock that the whole game
 * shares.
 */
#include "net/records/Shop.h"

#include <set>

#include "cards/hero/HeroItemList.h"
#include "cards/hero/SlotHeroCard.h"
#include "core/time/ServerTime.h"
#include "data/general/DataMain_Config.h"
#include "data/general/DataMain_PlayerLv.h"
#include "data/hero/DataHero_Costume.h"
#include "data/item/DataItem_Item.h"
#include "data/item/DataItem_shop.h"
#include "events/pass/SeasonPass.h"
#include "events/popups/EventTab.h"
#include "heroes/costume/SlotHeroCostumeCard.h"
#include "lobby/shop/PackageOffer.h"
#include "lobby/shop/ShopRules.h"
#include "net/records/Account.h"
#include "net/records/HeroShowData.h"
#include "net/records/Inventory.h"
#include "net/records/ServerEvents.h"
#include "net/requests/ShopList.h"
#include "net/requests/events/EventPages.h"
#include "net/wire/PacketProtocol.h"
#include "standin/Habits.h"
#include "standin/world/EventCalendar.h"
#include "standin/world/Offers.h"
#include "support/GameHarness.h"
#include "ui/UiSetters.h"
#include "ui/stack/Screens.h"

namespace {
using NetworkModule::UserData;
constexpr std::int32_t crystals = 6, honour = 9, silver = 10, coins = 14, scroll = 900010;

class Shopping : public testing::Test {
 protected:
  Shopping() { Habits::listOrder.TakeFirstWay(); }  // what is touched stands where nobody has to scroll
  // Sets an exact amount by taking all there is and then giving: with 5 held, Own(item, 3) takes 5
  // and gives 3. For an amount of 0 nothing is given, which leaves none. Only the account is
  // changed, so the tests call this before Enter.
  void Own(std::int32_t item, std::int32_t amount) {
    game.account.Take(item, game.account.Amount(item));
    if (amount > 0) game.account.Give(item, amount);
  }
  // Can be called again within a test: the same account then meets a newly started client, which
  // shows what outlasts a start.
  void Enter() {
    game.Start();
    ASSERT_TRUE(game.BackToLobby());
  }
  static std::int32_t PriceOf(std::int32_t product) {
    return DataItem_shop::Instance()->GetResource(product)->excelData.price;
  }
  // The bonus is a column of its own: a row with Count 100 and bonus_count 10 brings 110.
  static std::int32_t BroughtBy(std::int32_t product) {
    const auto& row = DataItem_shop::Instance()->GetResource(product)->excelData;
    return row.Count + row.bonus_count;
  }
  static void PassDays(std::int32_t days) { Clock::SetUtc(Clock::UtcSeconds() + days * secondsPerDay); }
  /// What the server and the client agree on.
  std::int32_t Held(std::int32_t item) {
    // A difference fails the test but doesn't end it; the account's amount is returned and the
    // caller's own check still runs.
    EXPECT_EQ(InventoryDatas::GetAmountByItemID(item), game.account.Amount(item)) << item;
    return game.account.Amount(item);
  }
  GameHarness game;
};

TEST_F(Shopping, SeveralAtOnceCostWhatIsShownAndADoubleTapBuysOnce) {
  const std::int32_t price = 3 * PriceOf(4);
  // Pays for three with 10 to spare. The amount must therefore read 3 after Most, and stay there
  // when More is touched as well.
  Own(crystals, price + 10);
  Enter();
  const std::int32_t scrolls = Held(scroll);
  game.Touch("KxGameScreen02/Shop");
  game.Picture("KxGameScreen_Shop");
  game.Touch({"Product4/BuyButton", "Most", "m_ScrollPanel/More"});
  EXPECT_EQ(game.TextOf("m_BuyAmountText"), "3");
  EXPECT_EQ(game.TextOf("m_Price"), UtilFunction::GetNumberComma(price));
  game.Picture("KxGamePopup_ItemBuy");
  Object* const popup = game.At("KxGamePopup_ItemBuy");
  // Sent straight to the popup, with no run of the game in between, so the second call doesn't
  // wait for the outcome of the first. Touching the button twice would give the popup time to
  // close.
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
  EXPECT_EQ(game.TextOf("Product402/Price"), "¥590");
  game.Touch({"Product402/BuyButton", "KxGamePopup_ItemBuy/Buy", "KxGamePopup_ItemBuySuccess/Ok"});
  // The purse was empty, so what is held now is exactly what the product brought, bonus included.
  EXPECT_EQ(Held(crystals), BroughtBy(402));
  const std::int32_t before = Held(silver);
  game.Touch({"m_TabMenu/Silver", "Product302/BuyButton", "KxGamePopup_ItemBuy/Buy", "KxGamePopup_ItemBuySuccess/Ok"});
  EXPECT_EQ(Held(silver), before + BroughtBy(302));
  game.Touch({"m_TabMenu/Bundles", "Product10/BuyButton"});
  game.Picture("KxGamePopup_ItemBuyPackage");
  EXPECT_TRUE(game.BackToLobby());
}

TEST_F(Shopping, ARefusalTakesNothingAndSoldOutHoldsAfterANewStart) {
  const std::int32_t price = PriceOf(202);
  // Enough for four, though fewer can be bought. The refused attempt leaves 4 prices, Most then
  // leaves 1, so three were bought and the product's own limit set the amount. The last price is
  // kept for the purchase after the limit has been renewed.
  Own(honour, 4 * price);
  Enter();
  game.Touch({"KxGameScreen02/Shop", "Honour", "Product202/BuyButton"});
  // Set once the popup is open, so it meets the purchase and not an earlier request. The test
  // never resets it, and the next purchase goes through: a refusal holds for one answer.
  game.account.refusal = 21975;
  game.Touch({"KxGamePopup_ItemBuy/Buy", "OpTypedPopup/Ok"});
  EXPECT_EQ(Held(honour), 4 * price);
  game.Touch({"Product202/BuyButton", "Most", "KxGamePopup_ItemBuy/Buy", "KxGamePopup_ItemBuySuccess/Ok"});
  EXPECT_EQ(Held(honour), price);
  Enter();
  game.Touch({"KxGameScreen02/Shop", "Honour"});
  // A product that is sold out shows a message in place of its price, and its button is out of
  // reach. Both are checked after a second start, so the count can't come from what the first
  // client remembered.
  EXPECT_EQ(game.TextOf("Product202/Price"), ResManagerMessage::GetMsg(20947));
  EXPECT_FALSE(game.Reachable("Product202/BuyButton"));
  game.Picture("KxGameScreen_Shop_honour");

  PassDays(5);  // Monday
  Enter();
  game.Touch({"KxGameScreen02/Shop", "Honour", "Product202/BuyButton", "KxGamePopup_ItemBuy/Buy",
              "KxGamePopup_ItemBuySuccess/Ok"});
  EXPECT_EQ(Held(honour), 0);
}

/// What comes into the bag is offered for use at once.
TEST_F(Shopping, NothingThatCannotBeUsedIsOfferedForUse) {
  // Goes through the whole shop table without starting the game, so a new row is covered as soon
  // as it is added. An item with Inven 0 passes only if its limitType is 1.
  for (const auto& [id, product] : DataItem_shop::Instance()->GetResEnumerator()) {
    const auto& goods = DataItem_Item::Instance()->GetResource(product->excelData.ItemIndex)->excelData;
    EXPECT_TRUE(goods.Inven != 0 || goods.limitType == 1) << id;
  }
}

TEST_F(Shopping, ALimitOfAnEventShopEndsWithItsPeriod) {
  constexpr std::int32_t product = 5005, chocolate = 909040;
  Own(chocolate, 400);
  Enter();
  // Sends the request without the shop's screens. Settle has to follow, since Bought is only right
  // once the answer has arrived.
  Net::SendPacket_ItemBuy(product, 1);
  game.Settle();
  EXPECT_EQ(ShopRules::Bought(product), 1);
  PassDays(15);
  // The count is looked up after a new start, fifteen days on, when the period of the purchase is
  // over.
  Enter();
  EXPECT_EQ(ShopRules::Bought(product), 0);
}

TEST_F(Shopping, WhatIsSoldOutForTheDayIsOfferedAnewAtMidnight) {
  const auto bought = Make<ShopBuyData>();
  bought->nShopID = 100001;
  bought->nBuyAmount = 1;
  Enter();
  // Worked out after Enter and put into the client's own records, so the start can't replace it.
  // The account knows nothing of this purchase.
  bought->nResetTime = UtilFunction::GetDailyInitTime();
  UserData::dShopBuyDatas->SetData(bought);
  game.Touch("KxGameScreen02/Shop");
  EXPECT_EQ(game.TextOf("Product100001/Price"), ResManagerMessage::GetMsg(20947));
  // The shop stays open over midnight. One second of running must be enough to bring the price
  // back, without touching a tab or entering again.
  PassDays(1);
  game.Run(1);
  EXPECT_EQ(game.TextOf("Product100001/Price"), UtilFunction::GetNumberComma(PriceOf(100001)));
}

TEST_F(Shopping, AnOfferLeavesTheShopWhenItsTimeIsOver) {
  Enter();
  game.Touch("KxGameScreen02/Shop");
  UserData::lShopDatas->GetData(4)->ExpireTime = UtilFunction::GetNowGmTimeSecond() + 60;
  // Going to another tab and back has the list of goods built again. It is done once before the
  // time is over and once after, so that only the 61 seconds make the difference.
  game.Touch({"m_TabMenu/Silver", "m_TabMenu/Goods"});
  EXPECT_TRUE(game.Reachable("Product4/BuyButton"));
  game.Run(61);
  game.Touch({"m_TabMenu/Silver", "m_TabMenu/Goods"});
  // Shows that the list is there at all; without it, an empty page would also pass the check that
  // product 4 is gone.
  EXPECT_TRUE(game.Reachable("Product1/BuyButton"));
  EXPECT_FALSE(game.Reachable("Product4/BuyButton"));
}

TEST_F(Shopping, GoodsArriveAfterTheShopWasLeftAndAScrollOfRunesGivesOne) {
  constexpr std::int32_t runeScroll = 900011;
  Own(honour, PriceOf(201));
  Own(runeScroll, 0);
  Enter();
  const auto runes = [] {
    // Counts the entries that hold a rune, which are those whose rune has an ISN above 0. Only the
    // difference matters, so runes the account had before do no harm.
    return std::ranges::count_if(UserData::dInventoryDatas->Datas,
                                 [](const auto& held) { return held.second->sRuneData->ISN > 0; });
  };
  const auto before = runes();
  game.Touch({"KxGameScreen02/Shop", "Honour", "Product201/BuyButton"});
  // Holds back the server's answer, so that the shop can be closed between the purchase and its
  // result. Tap is used for Buy because the game must not be left to settle here. With the delay
  // back at 0, the success popup has to come up although the shop is gone.
  game.server.Dawdle(60);
  game.Tap("KxGamePopup_ItemBuy/Buy");
  game.Run(1);
  Screens::CheckSceneClose("KxGameScreen_Shop");
  game.Run(1);
  ASSERT_FALSE(game.IsOpen("KxGameScreen_Shop"));
  game.server.Dawdle(0);
  game.Touch("KxGamePopup_ItemBuySuccess/Ok");
  EXPECT_EQ(Held(honour), 0);
  EXPECT_EQ(Held(runeScroll), 1);
  game.Touch("m_UseButton");
  EXPECT_EQ(runes(), before + 1);
}

TEST_F(Shopping, GuildPointsBuyAndAFullPurseOfTicketsDoesNot) {
  constexpr std::int32_t guildPoints = 7, guildScroll = 900015;
  Own(guildPoints, PriceOf(511) + 50);
  Own(guildScroll, 0);
  Enter();
  game.Touch({"KxGameScreen02/Shop", "m_TabMenu/Guild"});
  game.Picture("KxGameScreen_Shop_guild");
  game.Touch({"Product511/BuyButton", "KxGamePopup_ItemBuy/Buy", "KxGamePopup_ItemBuySuccess/Ok"});
  EXPECT_EQ(Held(guildPoints), 50);
  EXPECT_EQ(Held(guildScroll), 1);

  UserData::myUserInfo->MyPoint_AP(500);
  UserData::myUserInfo->MyPoint_ArenaTicket(500);
  // Empties the list of requests. The guild purchase above may still be in it, and would be
  // mistaken for one of the two that must not be sent.
  game.server.TakeRequests();
  game.Touch({"m_TabMenu/Goods", "Product1/BuyButton", "KxGamePopup_ItemBuy/Buy", "OpTypedPopup/Ok"});
  game.Touch({"Product2/BuyButton", "KxGamePopup_ItemBuy/Buy", "OpTypedPopup/Ok"});
  EXPECT_THAT(game.server.TakeRequests(), testing::Not(testing::Contains(PacketProtocol::CI_ItemBuy)));
}

TEST_F(Shopping, APackageIsPaidForOnlyAfterAQuestionAndAnAwakeningOfferHasItsTab) {
  constexpr std::int32_t elderBookworm = 8020;  // is used up, never awakened
  Offers::OpenForHero(game.account, *game.account.AddHero(elderBookworm, 5));
  // Looked at before the second hero is added, whose offer is the one that the tab further down
  // needs.
  EXPECT_TRUE(game.account.sCharacterData->dAwakenHeroList->Datas.Empty());
  Offers::OpenForHero(game.account, *game.account.AddHero(9437, 5));
  Enter();
  game.Touch("KxGameScreen02/Packages");
  game.Picture("KxGamePopup_Package_level");
  for (const char* tab : {"Tab_water", "Tab_fire", "Tab_tree", "Tab_light", "Tab_dark"})
    if (game.Reachable(tab)) game.Touch(tab);
  EXPECT_TRUE(FindObject("Event_awakening_pack"));
  game.Picture("KxGamePopup_Package_awakening");

  game.Touch({"Tab_month_special", "Inside"});
  EXPECT_EQ(game.Top(), "KxGamePopup_ItemSelect");
  game.Back();
  game.Touch({"Tab_costume", "About"});
  EXPECT_EQ(game.Top(), "KxGamePopup_Desc");
  game.Back();
  game.Touch({"Package1700/BuyButton", "KxGamePopup_ItemBuyPackage/Cancel"});
  // Cancelling must not leave a payment begun. After the real purchase the same list has to be
  // empty again, which means that the payment was also closed.
  EXPECT_TRUE(SdkDevice::Instance().unfinished.empty());
  game.Touch({"Package1700/BuyButton", "KxGamePopup_ItemBuyPackage/Buy"});
  game.Touch({"KxGamePopup_ItemBuySuccess/Ok", "OpTypedPopup/No"});
  EXPECT_EQ(ShopRules::Bought(1700), 1);
  EXPECT_TRUE(SdkDevice::Instance().unfinished.empty());

  Screens::PopUp("KxGamePopup_Crystal");
  game.Settle();
  game.Picture("KxGamePopup_Crystal");
}

TEST_F(Shopping, ActionPointsAndSeasonExperienceAreOfferedUpToTheirCaps) {
  // Exactly the price of one refill, so the balance must end at 0.
  Own(8, PriceOf(26));
  Own(crystals, 5000);
  Enter();
  Screens::PopUp("KxGamePopup_ItemBuyAp");
  game.Settle();
  game.Picture("KxGamePopup_ItemBuyAp");
  game.Touch({"KxGamePopup_ItemBuyAp/Buy", "KxGamePopup_ItemBuy/Buy", "KxGamePopup_ItemBuySuccess/Ok"});
  EXPECT_EQ(Held(8), 0);
  ShopData refill;
  refill.ShopID = 1;
  // Looks up the table row by ShopID, so the ID has to be set first and sShopBase can be read only
  // afterwards.
  refill.FindBaseData();
  const std::int32_t cap = DataMain_Config::GetConfigInt("c_buy_ap_max_limit"),
                     two = 2 * refill.sShopBase->excelData.Count;
  // The last unit may go over the cap, and one is allowed even at the cap. With a cap of 500 and
  // 50 a unit, 399 points leave room for 101, which takes 3 units; 400 points take 2; 500 points
  // still allow 1.
  for (const auto& [points, most] : {std::pair{cap - two - 1, 3}, {cap - two, 2}, {cap, 1}}) {
    UserData::myUserInfo->MyPoint_AP(points);
    EXPECT_EQ(ShopRules::MaxQuantity(refill), most) << points;
  }
  ShopData experience;
  experience.ShopID = 99;
  experience.FindBaseData();
  const auto held = Make<InventoryData>();
  held->ISN = held->ItemID = SeasonPass::passExp;
  // The inventory keeps this very record, so setting held->Amount in the loop below changes what
  // the rules see.
  UserData::dInventoryDatas->Datas.Set(held->ISN, held);
  // With nothing held the general maximum for scrolls applies. Nearer the cap it is the room that
  // counts: 780 short of 3000 gives 8, 100 short gives 1, and at 3000 it is still 1.
  for (const auto& [points, most] :
       {std::pair{0, DataMain_Config::GetConfigInt("c_item_scroll_buy_max_count")}, {2220, 8}, {2900, 1}, {3000, 1}}) {
    held->Amount = points;
    EXPECT_EQ(ShopRules::MaxQuantity(experience), most) << points;
  }
}

TEST_F(Shopping, TheSilverStoreSellsOpensAPlaceAndGetsNewGoods) {
  Own(silver, 200'000);
  // Pays for one refresh and no more, so the crystals must be at 0 after it.
  Own(crystals, DataMain_Config::GetConfigInt("c_silverstore_refresh_count"));
  Enter();
  game.Touch({"ui_SilverStoreButton", "Offer0"});
  game.Picture("KxGamePopup_SilverStore");
  // Read before buying, because the refresh further down replaces the offers.
  const std::int32_t price = UserData::lSilverStoreDatas->Datas[0]->nPrice;
  // The offer is touched and bought a second time after it is sold. The silver must have gone down
  // by one price only.
  game.Touch({"KxGamePopup_SilverStore/Buy", "Offer0", "KxGamePopup_SilverStore/Buy"});
  EXPECT_EQ(Held(silver), 200'000 - price);
  EXPECT_TRUE(game.At("Offer0/CompletePanel")->Active()) << "sold";
  // The fifth place is closed at first: Yes pays for opening it, and the last touch picks the
  // offer that it holds.
  game.Touch({"Offer4", "OpTypedPopup/Yes", "OpTypedPopup/Ok", "Offer4"});
  EXPECT_EQ(Held(silver), 200'000 - price - DataMain_Config::GetConfigInt("c_silverstore_slotopen_count1"));
  game.Picture("KxGamePopup_SilverStore_sold");
  const auto goods = [] {
    std::set<std::int32_t> kinds;
    for (const Ptr<SilverStoreData>& offer : UserData::lSilverStoreDatas->Datas) kinds.insert(offer->nID);
    return kinds;
  };
  const std::set<std::int32_t> former = goods();
  game.Touch({"Refresh", "OpTypedPopup/Yes"});
  // A set drops duplicates, so a size of 12 also says that no two offers share an nID.
  EXPECT_EQ(goods().size(), 12u);
  EXPECT_NE(goods(), former);
  EXPECT_EQ(UserData::lSilverStoreDatas->OpenSlot, 1);
  EXPECT_EQ(Held(crystals), 0);
  EXPECT_GT(UserData::lSilverStoreDatas->Datas[0]->nAmount, 0);
  game.Touch({"Refresh", "OpTypedPopup/No"});
  // With the reset due now, the store can't stay open on old goods, and the game must come back to
  // the lobby by itself.
  UserData::lSilverStoreDatas->ResetDate = UtilFunction::GetNowGmTimeSecond();
  game.Settle();
  EXPECT_EQ(game.Top(), game.lobby);
}

TEST_F(Shopping, TheSilverStoreShowsAHeroWithItsStats) {
  const auto hero = Make<SilverStoreData>();
  hero->nID = 12;
  hero->nItemID = 982001;
  hero->nAmount = 1;
  hero->nPrice = 40'000;
  game.account.lSilverStoreDatas->Datas = {hero};
  // An hour ahead, so the store isn't due for new goods and the hero prepared here is still the
  // offer at index 0.
  game.account.lSilverStoreDatas->ResetDate = Account::Now() + 3600;
  Enter();
  game.Touch({"ui_SilverStoreButton", "Offer0"});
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
  // The list shows heroes, not costumes, so the card to tap is found through the costume's
  // basehero.
  const auto wearer = std::ranges::find_if(listed, [&](const Ptr<HeroShowData>& hero) {
    return hero->HeroID == DataHero_Costume::Instance()->GetResource(costume)->excelData.basehero;
  });
  ASSERT_NE(wearer, listed.end());
  game.Tap((*wearer)->slotHeroCard->object);
  game.Settle();
  const auto offer = HeroLook::OfferOf(costume);
  game.Touch({Format("Look_{0}", costume), "KxGamePopup_HeroCostume/Action"});
  game.Picture("KxGamePopup_ItemBuyCostume");
  // There are no coins yet, so Buy asks a question, and Yes leads to the package that brings them.
  game.Touch({"KxGamePopup_ItemBuyCostume/Buy", "OpTypedPopup/Yes"});
  game.Picture("KxGamePopup_Package");
  game.Touch(
      {"Package1701/BuyButton", "KxGamePopup_ItemBuyPackage/Buy", "KxGamePopup_ItemBuySuccess/Ok", "OpTypedPopup/Yes"});
  // Closes whatever the purchase left open above the costume's popup. Four steps are the limit, so
  // a popup that won't close makes the next touch fail instead of hanging the test.
  for (int popups = 0; popups < 4 && game.Top() != "KxGamePopup_ItemBuyCostume"; ++popups) game.Back();
  game.Touch({"KxGamePopup_ItemBuyCostume/Buy", "KxGamePopup_ItemBuySuccess/Ok"});
  // From 0 coins the package brings 60, of which the costume takes its price.
  EXPECT_EQ(Held(coins), 60 - offer->excelData.price);
  EXPECT_EQ(Held(offer->excelData.ItemIndex), 1);
  EXPECT_TRUE(game.BackToLobby());
}

TEST_F(Shopping, APackageSellsOut) {
  // None at the start, so the one held at the end can only have come out of the package.
  Own(904003, 0);
  Enter();
  game.Touch({"KxGameScreen02/Packages", "Tab_month_special", "Package10/BuyButton", "KxGamePopup_ItemBuyPackage/Buy",
              "KxGamePopup_ItemBuySuccess/Ok", "OpTypedPopup/No"});
  EXPECT_EQ(game.TextOf("Package10/PriceText"), ResManagerMessage::GetMsg(20947));
  EXPECT_EQ(Held(904003), 1);
}

TEST_F(Shopping, TheCountdownIsThatOfAnOfferWhichIsLeft) {
  constexpr std::int32_t levelsOfOffers[] = {10, 15};
  for (const std::int32_t level : levelsOfOffers) {
    // A day passes before each level is reached, so the second offer ends a day later than the
    // first. The countdown follows the one that ends sooner and begins with 1; when that one is
    // bought, it begins with 2.
    PassDays(1);
    game.account.sCharacterData->PlayerExp = DataMain_PlayerLv::Instance()->GetResource(level)->excelData.Exp;
    Offers::OpenForLevel(game.account);
  }
  Enter();
  game.Touch({"KxGameScreen02/Packages", "Tab_squire"});
  EXPECT_THAT(game.TextOf("Event_LowPackage/m_RemainText"), testing::StartsWith("1"));
  game.Touch(
      {"Package1000/BuyButton", "KxGamePopup_ItemBuyPackage/Buy", "KxGamePopup_ItemBuySuccess/Ok", "OpTypedPopup/No"});
  EXPECT_THAT(game.TextOf("Event_LowPackage/m_RemainText"), testing::StartsWith("2"));
}

TEST_F(Shopping, AnOfferWhoseLevelIsAheadGoesWithTheOneBeforeIt) {
  game.account.sCharacterData->PlayerExp = DataMain_PlayerLv::Instance()->GetResource(10)->excelData.Exp;
  Offers::OpenForLevel(game.account);
  Enter();
  game.Touch({"KxGameScreen02/Packages", "Tab_squire"});
  const std::string countdown = game.TextOf("Event_LowPackage/m_RemainText");
  game.Touch(
      {"Package1000/BuyButton", "KxGamePopup_ItemBuyPackage/Buy", "KxGamePopup_ItemBuySuccess/Ok", "OpTypedPopup/No"});
  // Only the offer for level 10 is open, and buying it must not turn the countdown to one whose
  // level isn't reached. The first three characters are compared, since the rest may run on in the
  // meantime.
  EXPECT_EQ(game.TextOf("Event_LowPackage/m_RemainText").substr(0, 3), countdown.substr(0, 3));
}

TEST_F(Shopping, EveryPackagePageShowsGoodsWithPricesAndExplainsItsRunes) {
  using enum _tagGMEVENT_TYPE;
  for (const auto event : {EVENTPAGE_HAPPYNEWYEAR_PACKAGE,
                           EVENTPAGE_SKILLFAIRY_PACKAGE,
                           EVENTPAGE_CRYSTALSPECIAL_PACKAGE,
                           EVENTPAGE_MONTHLY_PACKAGE,
                           EVENTPAGE_SPRING_PACKAGE,
                           EVENTPAGE_RECOMMEND_PACK5,
                           EVENTPAGE_RECOMMEND_PACK6,
                           EVENTPAGE_SUMMER_PACK,
                           EVENTPAGE_SPIRITSTONE_PACK,
                           EVENTPAGE_SUMMON_PACK,
                           EVENTPAGE_AP_PACK,
                           EVENTPAGE_MIRROR_PACK,
                           EVENTPAGE_SILVER_PACK,
                           EVENTPAGE_CRYSTAL_PACK,
                           EVENTPAGE_LIMITEDSALE,
                           EVENTPAGE_RUNE_UNEQUIP_PACK,
                           EVENTPAGE_CHUSEOK_PACK,
                           EVENTPAGE_RUNE_PACK,
                           EVENTPAGE_SKILLFAIRY_PACK2,
                           EVENTPAGE_HALLOWEEN_PACK,
                           EVENTPAGE_1ST_ANNIV_PACK,
                           EVENTPAGE_BLACKFRIDAY_PACK,
                           EVENTPAGE_CHRISTMAS_PACK,
                           EVENTPAGE_NEWYEAR_PACK,
                           EVENTPAGE_VALENTINE_PACK,
                           EVENTPAGE_WINTER_PACK,
                           EVENTPAGE_WHITEDAY_PACK,
                           EVENTPAGE_CHERRYBLOSSOM_PACK,
                           EVENTPAGE_MAY_PACK,
                           EVENTPAGE_JUNE_PACK,
                           EVENTPAGE_DANO_PACK,
                           EVENTPAGE_JULY_PACK})
    EventCalendar::SwitchOn(game.account, event);
  // Enough experience for level 50 opens the offers by level too, so their pages are among the
  // tabs.
  constexpr std::int32_t levelOfLastOffer = 50;
  game.account.sCharacterData->PlayerExp = DataMain_PlayerLv::Instance()->GetResource(levelOfLastOffer)->excelData.Exp;
  Offers::OpenForLevel(game.account);
  Enter();
  game.Touch("KxGameScreen02/Packages");
  int pages = 0, helps = 0;
  for (EventTab* tab : game.At("KxGamePopup_Package")->FindAll<EventTab>(Search::ActiveOnly)) {
    const std::string page = Net::GetEventPrefabName(std::int32_t(tab->nEventType));
    SCOPED_TRACE(page);
    // Tabs further along the row must be scrolled into reach before they can be tapped. After five
    // turns the loop gives up.
    for (int turns = 0; turns < 5 && !game.IsReachable(tab->object); ++turns) {
      game.Wheel("m_TabScrollRect", -3);
      game.Run(0.3f);
    }
    game.Tap(tab->object);
    game.Run(0.2f);
    const auto offers = UtilFunction::ListFindChildByComponent<PackageOffer>(game.At(page));
    // Pages without package offers are left out of the count. The limited sale is the exception
    // and counts even when it has none.
    if (offers.empty() && tab->nEventType != _tagEVENT_TYPE::EVENT_LIMITED_SALE) continue;  // a page of the events
    ++pages;
    for (const PackageOffer* offer : offers) {
      ASSERT_TRUE(offer->Product());
      EXPECT_FALSE(offer->Contents().empty());
      EXPECT_THAT(game.TextOf(offer->object->Name() + "/PriceText"), testing::StartsWith("¥"));
    }
    game.Picture(page);
    if (!game.Reachable(page + "/RuneInfo")) continue;
    ++helps;
    game.Touch({page + "/RuneInfo", "KxGamePopup_RunePackDesc/RuneSet"});
    EXPECT_EQ(game.Top(), "KxGamePopup_RuneInfo_Ability");
    // Goes back twice, first from the rune's abilities and then from the description, so that the
    // next tab can be reached.
    game.Back();
    game.Back();
  }
  // Exact totals, because a page whose offers failed to appear would otherwise be skipped above
  // without a word. They change when a page is added or removed.
  EXPECT_EQ(pages, 39);
  EXPECT_EQ(helps, 3);
}
}  // namespace
