/*
 * Opens the popups that present rewards and follows them to their end: a single item, pages of
 * items, a long list, and the detail popups that some kinds lead to. Payloads are built from
 * inventory entries, often through Net::ShowDataOf, and time is run forward so that popups can
 * move on by themselves. The tests then look at texts, card counts, callbacks and the number of
 * popups left on the stack.
 */
#include "items/ItemsTest.h"
#include "items/rewards/KxGamePopup_GetItem.h"
#include "items/rewards/KxGamePopup_GetItemList.h"
#include "items/rewards/KxGamePopup_GetItems.h"
#include "items/rewards/KxGamePopup_GetRewardRuneItem.h"
#include "items/rewards/KxGamePopup_GetRune.h"
#include "net/records/Heroes.h"
#include "net/requests/Reward.h"
#include "ui/overlays/bl_ToolTip.h"

namespace {
class Rewards : public ItemsTest {
 protected:
  static constexpr std::int32_t material = 600011, pieces = 911001, stone = 920012, plainRune = 10113, fineRune = 10115,
                                unknown = 777;

  // An item that is not held yet gets serial 0. Building the entry does not add it to the
  // inventory.
  static Ptr<InventoryData> Gain(std::int32_t itemID, std::int32_t amount) {
    const auto entry = Make<InventoryData>();
    entry->ISN = Stack(itemID) ? Stack(itemID)->ISN : 0;
    entry->ItemID = itemID;
    entry->Amount = amount;
    return entry;
  }
  // Goes round the seven kinds with rising amounts. Entry 0 is 1 silver and entry 7 is 8 silver,
  // so the same kind can appear more than once as separate entries.
  static Ptr<ListInventoryDatas> Many(int count) {
    constexpr std::int32_t kinds[] = {silver, material, 600021, 900013, pieces, stone, 6};
    const auto list = Make<ListInventoryDatas>();
    for (int i = 0; i < count; ++i) list->Datas.push_back(Gain(kinds[i % 7], i + 1));
    return list;
  }
  // Inactive cards are left out, so cards hidden on a page do not count.
  std::size_t CardsIn(const std::string& row) const {
    return app.At(row)->FindAll<SlotItemCard>(Search::ActiveOnly).size();
  }
};

TEST_F(Rewards, OneThingShowsWhatIsHeldAndFinishesOnce) {
  SignIn();
  int finished = 0;
  auto& popup = app.Popup<KxGamePopup_GetRune>(Value::List{Net::ShowDataOf(Gain(material, 1500)), true, nullptr,
                                                           Value::Callback([&](const Value&) { ++finished; })});
  EXPECT_EQ(app.TextOf("m_ItemAmount"), "1,500");
  EXPECT_EQ(app.TextOf("m_AwakenText"), std::to_string(Amount(600001)));
  app.Picture("KxGamePopup_GetRune");
  // Closing twice in a row, with no time in between, must still run the callback once.
  popup.OnButtonClose();
  popup.OnButtonClose();
  app.Rest();
  EXPECT_EQ(finished, 1);
  EXPECT_FALSE(IsOpen("KxGamePopup_GetRune"));
}

TEST_F(Rewards, ARuneLeadsByItselfToItsSaleWhichAsksWhenItIsValuable) {
  // The rune is given to the account before signing in, and its serial is what finds it again in
  // the signed-in inventory.
  const std::int32_t isn = app.account.GiveRune(fineRune, 6)->ISN;
  SignIn();
  const std::int32_t before = Silver();
  app.Popup<KxGamePopup_GetRune>(Net::ShowDataOf(Held(isn)));
  // Nothing is tapped here; the first popup gives way to the sale popup by itself.
  app.Run(3);
  app.Picture("KxGamePopup_GetRewardRuneItem");
  const std::int32_t price = NumberAt("uiItemRefundPrice");
  Tap("uiSellButton");
  ASSERT_TRUE(Asks(20174));
  Yes();
  app.Rest();
  EXPECT_FALSE(Held(isn));
  EXPECT_EQ(Silver(), before + price);
  EXPECT_EQ(app.Stack().GetPopUpCount(), 0);
}

TEST_F(Rewards, ABonusForAllHeroesShowsTheStatBeforeAndAfter) {
  SignIn();
  // The stat already includes the new bonus, so the popup has to subtract it: 530 - 30 gives the
  // +500 shown as the old value.
  UserData::sMyHeroAccountStat->nAccountDef = 530;
  app.Popup<KxGamePopup_GetRune>(Net::ShowDataOf(Gain(950002, 30)));
  EXPECT_EQ(app.TextOf("m_AccountPrevStat"), "+500");
  EXPECT_EQ(app.TextOf("m_AccountNextStat"), "+530");
  app.Run(1);
  app.Picture("KxGamePopup_GetRune_bonus");
}

TEST_F(Rewards, ANewHeroIsPresentedInPlaceOfHisTicket) {
  SignIn();
  const auto reward = Net::ShowDataOf(Gain(982004, 1));
  // The reward's item is a ticket. The hero record attached here is what the presentation needs,
  // so it is set before the popup opens.
  reward->sHeroData = app.account.AddHero(1004, 4);
  app.Stack().PopUp("KxGamePopup_GetRune", reward);
  app.Run(6);
  ASSERT_TRUE(IsOpen("KxGamePopup_GetHeroEffect"));
  app.Stack().CheckSceneClose("KxGamePopup_GetHeroEffect");
  app.Run(2);
  EXPECT_EQ(app.Stack().GetPopUpCount(), 0);
}

TEST_F(Rewards, AStoneLeadsToItsRange) {
  SignIn();
  app.Popup<KxGamePopup_GetRune>(Net::ShowDataOf(Gain(stone, 1500)));
  app.Run(3);
  // This popup writes the amount without a thousands separator, unlike KxGamePopup_GetRune, where
  // 1500 reads "1,500".
  EXPECT_EQ(app.TextOf("KxGamePopup_GetItem/m_ItemAmount"), "1500");
  EXPECT_EQ(app.TextOf("m_StatDesc"), "Defence +3% to 6%");
  app.Picture("KxGamePopup_GetItem");
}

TEST_F(Rewards, PagesAreTurnedByTapAndBackKeyAndUnknownThingsAreSkipped) {
  SignIn();
  const auto rewards = Many(21);
  // The unknown item sits among the first page's entries. It must take no place: 21 known rewards
  // make a page of 12 and one of 9, shown as 5 above and 4 below.
  rewards->Datas.insert(rewards->Datas.begin() + 3, Gain(unknown, 1));
  // The last value is the target shown after the pages. It is unknown too and must be skipped as
  // well.
  app.Popup<KxGamePopup_GetItems>(Value::List{rewards, "Loot", nullptr, Gain(unknown, 1)});
  Tap("KxGamePopup_GetItems/Ok");  // too early
  app.Run(1);
  EXPECT_EQ(CardsIn("m_TContent6") + CardsIn("m_BContent6"), 12u);
  app.Picture("KxGamePopup_GetItems");
  // The back key turns the page here and does not close the popup.
  app.Stack().OnButtonEscape();
  app.Run(1.5f);
  EXPECT_EQ(CardsIn("m_TContent6"), 5u);
  EXPECT_EQ(CardsIn("m_BContent6"), 4u);
  // A card without a click handler must at least offer a tooltip with some text.
  for (const SlotItemCard* card : app.At("m_TContent6")->FindAll<SlotItemCard>(Search::ActiveOnly))
    if (!card->itemShowData->slotClickHandler) EXPECT_NE(card->object->Find<bl_ToolTipItem>()->Get_Text(), "");
  Tap("KxGamePopup_GetItems/Ok");
  EXPECT_FALSE(IsOpen("KxGamePopup_GetItems"));
}

TEST_F(Rewards, TheTargetComesAfterTheLastPageAndThenTheCallback) {
  SignIn();
  bool isFinished = false;
  app.Popup<KxGamePopup_GetItems>(
      Value::List{Many(3), "Loot", Value::Callback([&](const Value&) { isFinished = true; }), Gain(pieces, 5)});
  // With a single page the popup moves on to the target untouched, but the callback waits until
  // the target is confirmed.
  app.Run(3);
  EXPECT_FALSE(isFinished);
  Tap("KxGamePopup_GetItem/Ok");
  EXPECT_TRUE(isFinished);
  EXPECT_EQ(app.Stack().GetPopUpCount(), 0);
}

TEST_F(Rewards, ARuneSoldFromItsDetailsIsCovered) {
  const std::int32_t isn = app.account.GiveRune(plainRune)->ISN;
  SignIn();
  const auto rewards = Many(2);
  rewards->Datas.push_back(Held(isn));
  app.Popup<KxGamePopup_GetItems>(Value::List{rewards});
  app.Run(1);
  // The card is kept from before the sale, so the cover is checked on the very card that was
  // tapped, under its parent.
  Object* card = CardOf("m_TContent6", isn);
  Tap(card);
  Tap("uiSellButton");
  EXPECT_TRUE(card->Parent()->Find("sellItem_BG_Panel")->Active());
}

TEST_F(Rewards, ALongListScrolls) {
  SignIn();
  app.Popup<KxGamePopup_GetItemList>(Many(26));
  EXPECT_EQ(CardsIn("m_ListScroll"), 26u);
  app.Picture("KxGamePopup_GetItemList");
}

/// A shortcut may open any popup by its name.
TEST_F(Rewards, WithoutAPayloadNoPopupOfItemsGetsStuck) {
  SignIn();
  // A popup may close at once or stay open; if it stays, one press of the back key must be enough.
  for (const char* name :
       {"GetRune",           "GetItem",          "GetItems",         "GetItemList",      "GetRewardRuneItem",
        "ItemUse",           "ItemSelect",       "ItemCraft",        "ItemAPList",       "SelectRuneType",
        "Rune_Level",        "Rune_SubOpUp",     "Rune_UpgradeInfo", "Rune_ItemInfo",    "Rune_SlotInfo",
        "Rune_SlotDetail",   "Rune_ItemList",    "HeroRune",         "HeroRune_Select",  "RuneFilter",
        "RuneFilter_Detail", "RuneInfo_Ability", "RunePackDesc",     "RecommandHeroRune"}) {
    app.Stack().PopUp(std::string("KxGamePopup_") + name);
    app.Rest();
    if (app.Stack().GetPopUpCount() > 0) app.Stack().OnButtonEscape();
    app.Rest();
    // Stops at the first failure, since a popup left open would spoil the names after it.
    ASSERT_EQ(app.Stack().GetPopUpCount(), 0) << name;
  }
}
}  // namespace
