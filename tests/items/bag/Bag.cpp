/*
 * Drives the bag and its item popups by tapping named objects, then compares the signed-in data
 * with what the screens promised. The tests prepare the test account first, sign in or enter the
 * lobby, open a list or popup, and read balances before the tap that changes them. Two tests need
 * no taps: one asks the use popup for its upper limit directly, the other rebuilds preview lists
 * and checks their order.
 */
#include "cards/item/InvenItemList.h"
#include "cards/item/RewardItemList.h"
#include "items/ItemsTest.h"
#include "items/bag/KxGamePopup_ItemAPList.h"
#include "items/bag/KxGamePopup_ItemCraft.h"
#include "items/bag/KxGamePopup_ItemSelect.h"
#include "items/bag/KxGamePopup_ItemUse.h"
#include "support/TableFile.h"
#include "ui/stack/Screens.h"

namespace {
class Bag : public ItemsTest {
 protected:
  static constexpr std::int32_t purse = 905001, potion = 905002, ticket = 905003, runeTicket = 905006, package = 904001,
                                pieces = 911001;

  // Stack is asked after the lobby is entered and its result is used unchecked, so the account
  // must hold the item. The card is looked up by the stack's serial (ISN), not by the item ID.
  void OpenAt(std::int32_t itemID) {
    EnterLobby();
    Tap("KxGameScreen02/Bag");
    Tap(CardOf("invenItemList", Stack(itemID)->ISN));
  }
};

TEST_F(Bag, AThingIsUsedOnceHoweverOftenItsButtonIsTapped) {
  OpenAt(purse);
  app.Picture("KxGameScreen_InvenList");
  EXPECT_EQ(UserData::sIndicatorData->addInvenCount, 0) << "the bag's dot stays though all has been seen";
  const std::int32_t before = Silver(), held = Amount(purse);
  Tap("KxGameScreen_InvenList/m_UseButton");
  // One purse is worth 5000 silver. If the second tap got through, the silver would rise by 10000
  // and two purses would be gone.
  TapTwice("KxGamePopup_ItemUse/m_UseButton");
  app.Run(2);
  EXPECT_EQ(Silver(), before + 5000);
  EXPECT_EQ(Amount(purse), held - 1);
  // The card keeps its own show data, so a list that was not refreshed would fail here even with
  // the right amount in the inventory.
  EXPECT_EQ(CardOf("invenItemList", Stack(purse)->ISN)->FindUp<SlotItemCard>()->itemShowData->Amount, held - 1);
}

TEST_F(Bag, ASaleBringsWhatItsButtonSays) {
  OpenAt(purse);
  const std::int32_t before = Silver();
  Tap("KxGameScreen_InvenList/m_SellButton");
  Tap("m_ScrollPanel/Max");
  // Going one further after Max must leave the number at the amount held.
  Tap("m_ScrollPanel/Next");
  EXPECT_EQ(NumberAt("m_ItemAmount"), Amount(purse)) << "more than there are";
  const std::int32_t promised = NumberAt("m_SellPrice");
  app.Picture("KxGamePopup_ItemUse");
  Tap("KxGamePopup_ItemUse/m_SellButton");
  EXPECT_EQ(Silver(), before + promised);
  EXPECT_EQ(Amount(purse), 0);
}

TEST_F(Bag, AThingThatAsksForASetGetsOne) {
  // With the runes gone first, those found at the end can only come from the ticket.
  TakeAllRunes();
  OpenAt(runeTicket);
  Tap("KxGameScreen_InvenList/m_UseButton");
  EXPECT_FALSE(app.At<Button>("m_OkButton")->Interactable());
  // Toggle2 leads to runes of set 3, and until a set is chosen the OK button stays off.
  Tap("m_Panel/Toggle2");
  app.Picture("KxGamePopup_SelectRuneType");
  Tap("m_OkButton");
  ASSERT_GT(UserData::dInventoryDatas->GetRuneInventoryCount(), 0);
  for (const auto& [isn, held] : UserData::dInventoryDatas->Datas)
    if (held->sRuneData->ISN != 0) EXPECT_EQ(held->itemBaseData->excelData.setIndex, 3);
}

TEST_F(Bag, StaminaItemsStopAtTheLimit) {
  const ConfigValues tuning{{"c_buy_ap_max_limit", 500}};
  // A copy, so that the loop can change the points per use without touching the loaded table.
  stDataItem_Item item = DataItem_Item::Instance()->GetResource(potion)->excelData;
  // The limit is 500 and the division rounds up: from 401 points 99 are missing, 99 / 50 gives 2;
  // from 399 it is 101 / 50, so 3. At or above the limit nothing may be used. An item that gives 0
  // points has no bound.
  const struct {
    std::int32_t points, perUse, most;
  } cases[] = {{400, 50, 2}, {401, 50, 2}, {399, 50, 3},
               {500, 50, 0}, {900, 50, 0}, {0, 0, std::numeric_limits<std::int32_t>::max()}};
  for (const auto& [points, perUse, most] : cases) {
    UserData::sTicketData->AP = points;
    item.system_efx_param[1] = perUse;
    EXPECT_EQ(KxGamePopup_ItemUse::MostAtOnce(item), most) << points;
  }
}

TEST_F(Bag, TheListOfActionPointsFollowsWhatIsUsed) {
  SetAmount(potion, 1);
  // Mail can hold action points too. With it cleared and one potion left, using that potion must
  // empty the list.
  app.account.lMailDatas->Datas.clear();
  SignIn();
  app.Popup<KxGamePopup_ItemAPList>();
  const std::string before = app.TextOf("APText");
  Tap(app.At("SlotAPCard")->FindAll<Button>().back()->object);
  Tap("m_UseButton");
  EXPECT_NE(app.TextOf("APText"), before);
  EXPECT_TRUE(IsShown("KxGamePopup_ItemAPList/EmptyText"));
}

TEST_F(Bag, PiecesAreCraftedWhenThereAreEnough) {
  // A craft takes 50 pieces: 70 leaves 20, which is too few for the second attempt below.
  SetAmount(pieces, 70);
  SignIn();
  const int heroes = UserData::dHeroDatas->Datas.Count();
  app.Popup<KxGamePopup_ItemCraft>(Stack(pieces));
  EXPECT_FALSE(IsShown("m_ScrollPanel"));
  app.Picture("KxGamePopup_ItemCraft");
  Tap("Craft");
  EXPECT_EQ(Amount(pieces), 20);
  EXPECT_EQ(UserData::dHeroDatas->Datas.Count(), heroes + 1);

  app.Stack().CloseAllPopUp();
  app.Rest();
  app.Popup<KxGamePopup_ItemCraft>(Stack(pieces));
  Tap("Craft");
  EXPECT_TRUE(Asks(20651));
}

TEST_F(Bag, PiecesStayPiecesWhereNoHeroHasRoom) {
  SetAmount(pieces, 70);
  // A limit equal to the number of heroes leaves no free place.
  app.account.sCharacterData->HeroInventorySlotLimitCount = app.account.dHeroDatas->Datas.Count();
  SignIn();
  app.Popup<KxGamePopup_ItemCraft>(Stack(pieces));
  Tap("Craft");
  EXPECT_TRUE(IsOpen("OpTypedPopup"));
  // The refusal has to come before anything is sent to the server.
  EXPECT_THAT(app.server.TakeRequests(), testing::IsEmpty());
}

TEST_F(Bag, ATicketWantsAChoiceAndBringsIt) {
  SignIn();
  const std::int32_t before = Silver();
  app.Popup<KxGamePopup_ItemSelect>(Stack(ticket));
  // OK without a choice only brings a message, which must be closed before the second entry can be
  // picked.
  Tap("m_OkButton");
  ASSERT_TRUE(Asks(21295));
  Tap("OpTypedPopup/Ok");
  Tap(app.At("m_ScrollRect")->Child(0)->Child(1)->Find("CardPanel"));
  app.Picture("KxGamePopup_ItemSelect");
  Tap("m_OkButton");
  EXPECT_EQ(Silver(), before + 10000);
}

TEST_F(Bag, APackageShowsWhatItHoldsAndIsOpenedWhole) {
  SetAmount(package, 2);
  SignIn();
  app.Popup<KxGamePopup_ItemSelect>(Stack(package));
  app.Picture("KxGamePopup_ItemSelect_Package");
  Tap("m_OkButton");
  EXPECT_EQ(Amount(package), 1);
}

TEST_F(Bag, ThePiecesOfTheRiftsHaveAPopupOfTheirOwn) {
  SetAmount(pieces, 70);
  EnterLobby();
  Screens::PopUp("KxGamePopup_HeroPiece");
  app.Rest();
  Tap(CardOf("KxGamePopup_HeroPiece", Stack(pieces)->ISN));
  Tap("Craft");
  EXPECT_EQ(Amount(pieces), 20);
}

TEST_F(Bag, ListsPreviewEachRewardOnceInTheirOrders) {
  SignIn();
  app.Show(R"(<Panel><Copy of="InvenItemList" name="Things" size="500,300" anchor="left"/>
                     <Copy of="RewardItemList" name="Prizes" size="500,300" anchor="right"/></Panel>)");
  // The list is rebuilt on each call, so the type and group set just before take effect.
  const auto ids = [](ItemCardList& list) {
    list.MakeInvenList();
    std::vector<std::int32_t> found;
    for (const Ptr<ItemShowData>& entry : list.listHeroShow) found.push_back(entry->ItemID);
    return found;
  };
  InvenItemList& things = *app.At<InvenItemList>("Things");
  things.itemListType = InvenItemList::eInvenList::ITEM_DROP;
  things.nDropRewardGroup = 600101;
  things.emptySlotCount = 4;
  // Three rewards and one entry with ID 0 fill the four places asked for.
  EXPECT_THAT(ids(things), testing::ElementsAre(900010, 10, 6, 0));
  EXPECT_EQ(things.rowCount, 5);

  things.itemListType = InvenItemList::eInvenList::HERO_PIECE;
  Stack(911002)->Amount = 50;
  EXPECT_EQ(ids(things).front(), 911002);  // complete, though others have more stars

  RewardItemList& prizes = *app.At<RewardItemList>("Prizes");
  prizes.itemListType = RewardItemList::eInvenList::BOSSRAID_REWARD;
  prizes.nBossRewardIdx = prizes.nBossRewardType = 1;
  EXPECT_THAT(ids(prizes), testing::ElementsAre(550010, 550020, 550030, 550040, 740100, 740200, 600021, 600011, 600026,
                                                10, 6, 900010));
  // Index 4 is the entry 740100, which carries a range of rarities instead of a single one.
  EXPECT_EQ(prizes.listHeroShow[4]->nMinRariry, 3);
  EXPECT_EQ(prizes.listHeroShow[4]->nMaxRarity, 4);
  app.Step();
  app.Picture("InvenItemList");
}
}  // namespace
