/*
 * Buys event goods and follows the side paths of the quest pages, checking that stock, texts and
 * buttons agree afterwards. Purchases are made by touch, some of them through a question popup,
 * and BackTo then closes what the result brought up. Held compares the client's inventory with the
 * account's amount, so a change known to one side only fails there.
 */
#include "EventsTest.h"
#include "data/general/DataMain_PlayerLv.h"
#include "data/item/DataItem_shop.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/widgets/Text.h"
#include "events/pass/SeasonPass.h"
#include "net/records/Heroes.h"
#include "net/records/Inventory.h"
#include "net/records/Shop.h"

class EventGoods : public Events {
 protected:
  static constexpr std::int32_t crystals = 6;
  static constexpr const char* notice = "KxGamePopup_EventNotice";
  /// What the server and the client agree on.
  std::int32_t Held(std::int32_t item) {
    // Doesn't stop the test on a mismatch; the account's amount is what the caller gets, and the
    // call alone serves as a check.
    EXPECT_EQ(InventoryDatas::GetAmountByItemID(item), game.account.Amount(item)) << item;
    return game.account.Amount(item);
  }
  void BackTo(const std::string& popup) {
    // Eight tries at most, and none if the popup is already on top. A failed ASSERT here leaves
    // only this helper, and the test goes on.
    for (int tries = 0; tries < 8 && game.Top() != popup; ++tries) game.Back();
    ASSERT_EQ(game.Top(), popup);
  }
  void TurnTo(Page page) {
    UtilEventManager::Instance()->hitCheckGameEvent(std::int32_t(page));
    game.Settle();
  }
};

TEST_F(EventGoods, ShopsSellAndShowWhatIsLeft) {
  constexpr std::int32_t candy = 909041;
  for (const Kind kind : {Kind::EVENTPAGE_WHITEDAY, Kind::EVENTPAGE_RIFTEVENT, Kind::EVENTPAGE_SECRETSHOP})
    EventCalendar::SwitchOn(game.account, kind);
  // Tops the stock up to 70; the purchase costs 60, so 10 remain.
  game.account.Give(candy, 70 - game.account.Amount(candy));
  game.Start();
  OpenPage(Page::EVENT_WHITEDAY);
  game.Touch({"SlotShopCard/BuyButton", "KxGamePopup_ItemBuy/Buy"});
  BackTo("KxGamePopup_Event");
  EXPECT_EQ(Held(candy), 10);
  EXPECT_EQ(game.TextOf("m_MoneyAmountText"), "10");

  TurnTo(Page::EVENT_SANTAGIFT);
  // Three is the limit the page tells as 3/3, so a fourth must be out of reach.
  for (int box = 0; box < 3; ++box) {
    game.Touch("Event_SantaGift/BuyButton");
    BackTo("KxGamePopup_Event");
  }
  EXPECT_EQ(game.TextOf("RemainBuyText"), "3/3");
  EXPECT_FALSE(game.Reachable("Event_SantaGift/BuyButton"));
  Held(crystals);
}

TEST_F(EventGoods, ThePassSellsExperienceAndItsSecondTrack) {
  // What he buys brings the first level.
  game.account.Give(SeasonPass::passExp, SeasonPass::ExpNeeded(1) - 1);
  game.Start();
  // Read once the game runs, so that the difference below is the purchase alone.
  const std::int32_t exp = SeasonPass::Exp();
  game.Touch({"ui_DravelPassButton", "m_BuyExpButton", "KxGamePopup_ItemBuy/Buy"});
  BackTo("KxGamePopup_DravelPass");
  EXPECT_EQ(SeasonPass::Exp(), exp + 100);
  // The experience lacked one point for the first level, so the 100 bought bring up the level
  // panel, which must be touched away first.
  game.Touch({"m_LevelUpPanel", "m_BuyPackButton", "KxGamePopup_ItemBuy/Buy"});
  BackTo("KxGamePopup_DravelPass");
  ASSERT_TRUE(SeasonPass::HasPremium());
  EXPECT_FALSE(FindObject("m_BuyPackButton"));
  game.Picture("DravelPass_Premium");
  game.Touch("m_RewardList/Special/ReceiveButton");
  CloseReward();
  EXPECT_EQ(NetworkModule::UserData::sEventDravelPassData->nGetSpecialRewardLevel, 1);
}

TEST_F(EventGoods, PackagesAreSoldOnceAndTheGrowthPackagePaysForLevels) {
  constexpr std::int32_t growthPackage = 904016;
  // Enough experience for a level at which the growth package already has a reward to claim.
  game.account.sCharacterData->PlayerExp = 20'000;
  game.Start();
  game.Touch("ui_MonthlyPackageButton");
  const auto inAll = [](std::size_t card) {
    return FindObject("m_lItemCards")->Child(int(card))->Find<Text>("BalloonText")->GetText();
  };
  EXPECT_EQ(inAll(0), ResManagerMessage::GetMsg(20946, 1700));
  EXPECT_EQ(inAll(1), ResManagerMessage::GetMsg(20946, 350'000)) << "what comes at once is silver too";
  game.Touch("Event_MonthlyItem/BuyButton");
  ASSERT_EQ(game.Top(), "KxGamePopup_ItemBuy") << "money is spent only after a question";
  game.Picture("KxGamePopup_ItemBuy_month");
  // While the question is still open, no purchase may stand begun at the device's shop.
  EXPECT_TRUE(SdkDevice::Instance().unfinished.empty());
  game.Touch("KxGamePopup_ItemBuy/Buy");
  BackTo(notice);
  EXPECT_FALSE(game.Reachable("Event_MonthlyItem/BuyButton"));
  game.Picture("Event_MonthlyItem_bought");
  game.Back();

  OpenPopup(notice, Value::List{Page::EVENT_LEVEL, false});
  game.Touch({"Box/BuyButton", "KxGamePopup_ItemBuy/Buy", "KxGamePopup_ItemBuySuccess/Ok"});
  ASSERT_EQ(game.Top(), notice) << "it is nothing to unpack";
  EXPECT_EQ(Held(growthPackage), 1);
  game.Picture("Event_PlayerLevel_bought");
  // Taken after the package is bought, so the rise below can come only from the level reward.
  const std::int32_t before = Held(crystals);
  game.Touch("Box/List/RecieveButton");
  CloseReward();
  EXPECT_GT(Held(crystals), before);
  game.Back();

  OpenPopup(notice, Value::List{Page::EVENT_AWAKEN_FIRE_PACKAGE, false});
  game.Touch({"m_BuyButton", "KxGamePopup_ItemBuyPackage/Buy"});
  BackTo(notice);
  EXPECT_FALSE(game.Reachable("m_BuyButton"));
}

TEST_F(EventGoods, SidePathsOfTheQuestPagesLeadSomewhereAndBack) {
  constexpr std::int32_t jewelBox = 909009;
  for (const Kind kind : {Kind::EVENTPAGE_KNIGHT_OF_THE_ROUND_TABLE, Kind::EVENTPAGE_NEWYEAR, Kind::EVENTPAGE_AWAKENING,
                          Kind::EVENTPAGE_GET_HEROPIECE, Kind::EVENTPAGE_EVENTGACHA, Kind::EVENTPAGE_TOURNAMENT,
                          Kind::EVENTPAGE_TOURNAMENT_SHOP})
    EventCalendar::SwitchOn(game.account, kind);
  // Opening takes ten boxes at a time: 13 leave 3.
  game.account.Give(jewelBox, 13 - game.account.Amount(jewelBox));
  game.account.AddHero(1004, 3);
  game.Start();
  OpenPage(Page::EVENT_KNIGHT_OF_THE_ROUND_TABLE);
  game.Touch("m_BoxButton");
  BackTo("KxGamePopup_Event");
  EXPECT_EQ(Held(jewelBox), 3);
  const auto jewels = game.At("m_lSlotQuestCard")->Children();
  // Which jewels the boxes hold isn't assumed; the first card with a reachable button is used.
  const auto found =
      std::ranges::find_if(jewels, [](Object* card) { return GameHarness::IsReachable(card->Find("RecieveButton")); });
  ASSERT_NE(found, jewels.end());
  // The place is read before the claim and must name the same child in the glow list, as cards and
  // glows are matched by position.
  const int place = (*found)->SiblingIndex();
  game.Tap((*found)->Find("RecieveButton"));
  CloseReward();
  EXPECT_TRUE(game.At("m_lJewelGlowObject")->Child(place)->Active());
  game.Picture("Event_Jewel_found");

  TurnTo(Page::EVENT_NEWYEAR);
  game.Touch({"m_SelectHeroButton", "KxGamePopup_SelectHero/SlotHeroCardNamed", "m_OkButton"});
  BackTo("KxGamePopup_Event");
  EXPECT_GT(game.account.sCharacterData->EventHeroSN, 0);
  EXPECT_TRUE(FindObject("m_SelectHeroCard"));

  // Each path ends at the event popup again, where TurnTo for the next one expects to be.
  for (const auto& [page, button, popup] :
       {std::tuple{Page::EVENT_AWAKENING, "MyStones", "KxGamePopup_AwakenResourceList"},
        {Page::EVENT_GET_HEROPIECE, "Event_anat/HeroInfo", "KxGamePopup_HeroBook_Detail"},
        {Page::EVENT_GET_HEROPIECE, "Event_anat/Craft", "KxGamePopup_ItemCraft"},
        {Page::EVENT_KNIGHT_OF_THE_ROUND_TABLE, "Event_Jewel/Rules", "KxGamePopup_Desc"},
        {Page::EVENT_GACHA, "AllPrizes", "KxGamePopup_LuckMachineReward"}}) {
    TurnTo(page);
    game.Touch(button);
    EXPECT_EQ(game.Top(), popup);
    if (page == Page::EVENT_GACHA) game.Picture(popup);
    BackTo("KxGamePopup_Event");
  }
}
