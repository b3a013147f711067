/*
 * Plays item and rune work in the whole game by pointer, from the lobby to bag, rune page, mail
 * and map. Each test prepares the account, starts the game and touches its way through. The
 * results are then read from the client, often after a second Start, so that only what the server
 * kept can pass. Others tap Yes twice or lose an answer, to see that nothing is sold or missed by
 * it.
 */
#include <gtest/gtest.h>

#include "cards/item/SlotItemCard.h"
#include "items/runes/work/RuneWorkCards.h"
#include "modes/walks/RoadGame.h"
#include "net/records/Account.h"
#include "net/records/Heroes.h"
#include "net/records/Inventory.h"
#include "net/session/Selection.h"
#include "net/session/UserData.h"
#include "standin/world/EventCalendar.h"
#include "support/GameHarness.h"
#include "support/TapTwice.h"

namespace {
using NetworkModule::UserData;

// Taps the card of one entry, found by its ISN among the active cards. An entry out of view fails
// the test, but FAIL leaves only this helper and the caller goes on.
void TapCardOf(GameHarness& game, std::string_view list, std::int32_t isn) {
  for (SlotItemCard* card : game.At(list)->FindAll<SlotItemCard>(Search::ActiveOnly))
    if (card->itemShowData && card->itemShowData->ISN == isn) {
      game.Tap(card->itemCard.cardButton->object);
      game.Settle();
      // Returns at once, since the tap may have changed the list that the loop walks.
      return;
    }
  FAIL() << "no card of " << isn << " is in view";
}

TEST(ItemsFromTheLobby, WhatIsCraftedAndRaisedIsThereAfterANewStart) {
  constexpr std::int32_t scraps = 905020, scroll = 900010;
  GameHarness game;
  const std::int32_t rune = game.account.GiveRune(10115, 4)->ISN, scrolls = game.account.Amount(scroll);
  // Makes the upgrade succeed, so the rune given at level 4 must be at 5 in the end.
  game.account.runesRise = true;
  game.Start();
  game.BackToLobby();

  game.Touch("KxGameScreen02/Bag");
  TapCardOf(game, "invenItemList", UserData::dInventoryDatas->GetDataByItemID(scraps)->ISN);
  game.Touch({"KxGameScreen_InvenList/m_UseButton", "m_ScrollPanel/Max"});
  game.Picture("KxGamePopup_ItemCraft_Many");
  game.Touch("Craft");
  game.Run(1);
  game.BackToLobby();

  game.Touch("KxGameScreen02/Runes");
  TapCardOf(game, "runeItemList", rune);
  game.Touch({"KxGamePopup_Rune_ItemInfo/Upgrade", "uiButtonPanel/Upgrade"});
  game.Run(3);
  game.Touch({"WorkTab", "KxGamePopup_Rune_Level_Work/Help"});
  game.Picture("KxGamePopup_Desc");
  game.BackToLobby();

  // The second start signs in anew, so the amounts below come from the server and not from what
  // the client remembered.
  game.Start();
  EXPECT_EQ(InventoryDatas::GetAmountByItemID(scroll), scrolls + 2);
  EXPECT_EQ(InventoryDatas::GetAmountByItemID(scraps), 5);
  EXPECT_EQ(UserData::dInventoryDatas->GetData(rune)->sRuneData->RuneLevel, 5);
}

TEST(ItemsFromTheLobby, AWornRuneIsWorkedOnAnotherSoldAndAThingUsedForGood) {
  constexpr std::int32_t amplifier = 920010, converter = 920113, criticalDamage = 6000, purse = 905001;
  GameHarness game;
  std::vector<std::int32_t> others;
  for (const auto& [isn, held] : game.account.dInventoryDatas->Datas)
    if (held->sRuneData->ISN != 0) others.push_back(isn);
  // The runes are gathered first and removed in a second loop, as removing them during the first
  // would upset it. The rune list then holds just the two given below.
  for (const std::int32_t isn : others) game.account.dInventoryDatas->Datas.Remove(isn);
  const std::int32_t rune = game.account.GiveRune(10115, 12)->ISN, spare = game.account.GiveRune(10123)->ISN;
  game.account.Give(_tagITEMID::SILVER, 500'000);
  const std::int32_t purses = game.account.Amount(purse);
  // Picks the option at a position, then the stone, and confirms. Positions count from 1 and
  // children from 0, so position 2 is Child(1).
  const auto work = [&](std::int32_t position, std::int32_t stone, std::string_view button) {
    game.Tap(game.At("listRuneItemOpCard")->Child(position - 1)->Find("m_Panel"));
    game.Settle();
    for (RuneWorkCard* card : game.At("KxGamePopup_Rune_Level_Work")->FindAll<RuneWorkCard>(Search::ActiveOnly))
      if (card->itemShowData && card->itemShowData->ItemID == stone)
        game.Tap(card->object->FindAll<Button>().back()->object);
    game.Touch({button, "Enchant", "after_button_panel"});
  };
  game.Start();
  game.BackToLobby();

  game.Touch("KxGameScreen02/Runes");
  // Read once the rune page is open, as this is the hero who will wear the rune.
  const std::int32_t hero = Selection::GetSelectHeroHSN();
  TapCardOf(game, "runeItemList", rune);
  game.Touch({"ButtonEquip", "uiButton_HeroEquip", "OpTypedPopup/Yes"});
  game.Run(2);
  game.Touch({"before_HeroRune_Info/Slot1/equipSlot", "KxGamePopup_Rune_SlotInfo/Upgrade", "WorkTab"});
  work(2, amplifier, "uiButton_Amplify");
  game.Touch("KxGamePopup_Rune_Level_Work/Convert");
  work(1, converter, "uiButton_Convert");
  game.Touch("KxGamePopup_Rune_Level_Work/Close");
  // Looks the rune up at each call, because the new start below brings new records and a kept
  // pointer would show the old ones.
  const auto worn = [hero] { return UserData::dHeroDatas->GetData(hero)->dRuneDatas->GetData(1); };
  EXPECT_EQ(game.TextOf("KxGamePopup_Rune_SlotInfo/rune_desc"), worn()->dRuneOptionDatas->GetData(1)->EffectText());
  game.Picture("KxGamePopup_Rune_SlotInfo_Worked");
  game.Back();
  TapCardOf(game, "runeItemList", spare);
  game.Picture("KxGamePopup_Rune_ItemInfo");
  game.Touch({"KxGamePopup_Rune_ItemInfo/Sell", "OpTypedPopup/Yes"});
  ASSERT_TRUE(game.BackToLobby());

  game.Touch("KxGameScreen02/Bag");
  TapCardOf(game, "invenItemList", UserData::dInventoryDatas->GetDataByItemID(purse)->ISN);
  game.Touch({"KxGameScreen_InvenList/m_UseButton", "KxGamePopup_ItemUse/m_UseButton"});
  // Read after the purse is used, so the same amount after the new start shows that the gain was
  // kept.
  const std::int32_t silver = UserData::myUserInfo->MyPoint_Silver();

  game.Start();
  EXPECT_EQ(worn()->ISN, rune);
  EXPECT_GT(worn()->dRuneOptionDatas->GetData(2)->AmplifyValue, 0);
  EXPECT_EQ(worn()->dRuneOptionDatas->GetData(1)->OptionID, criticalDamage);
  EXPECT_FALSE(UserData::dInventoryDatas->GetData(spare));
  EXPECT_EQ(InventoryDatas::GetAmountByItemID(purse), purses - 1);
  EXPECT_EQ(UserData::myUserInfo->MyPoint_Silver(), silver);
}

TEST(ItemsFromTheLobby, TheSecondTapOnYesSellsNothingValuable) {
  constexpr std::int32_t valuableLevel = 12;
  GameHarness game;
  const std::int32_t valuable = game.account.GiveRune(10115, valuableLevel)->ISN;
  game.account.Give(_tagITEMID::SILVER, 500'000);
  game.Start();
  game.BackToLobby();
  game.Touch("KxGameScreen02/Runes");
  // The first tap begins the choice of runes to sell. The second must do nothing more, so the page
  // stays on top.
  TapTwice(game, "ModeSell", 0.24f);
  game.Settle();
  EXPECT_EQ(game.Top(), "KxGamePopup_HeroRune") << "that only begins the choice";
  TapCardOf(game, "runeItemList", valuable);
  // The second tap is tried early and late. One Yes must lead to a further question that is still
  // open, and No then leaves the rune unsold for the next round.
  for (const float seconds : {0.15f, 0.3f, 0.5f}) {
    game.Touch("RuneSell_Panel/Sell");
    TapTwice(game, "OpTypedPopup/Yes", seconds);
    game.Settle();
    ASSERT_EQ(game.Top(), "OpTypedPopup") << "again after " << seconds;
    game.Touch("OpTypedPopup/No");
  }
  EXPECT_TRUE(UserData::dInventoryDatas->GetData(valuable));
}

TEST(ItemsFromTheLobby, TheSecondTapOnYesTouchesNothingBelowTheQuestion) {
  GameHarness game;
  const std::int32_t rune = game.account.GiveRune(10115, 12)->ISN;
  game.account.Give(_tagITEMID::SILVER, 500'000);
  game.Start();
  game.BackToLobby();
  game.Touch("KxGameScreen02/Runes");
  TapCardOf(game, "runeItemList", rune);
  game.Touch({"ButtonEquip", "uiButton_HeroEquip"});
  TapTwice(game, "OpTypedPopup/Yes", 0.5f);
  game.Settle();
  // A second tap that reached the page below could have opened something there, and then the rune
  // page would not be on top.
  EXPECT_EQ(game.Top(), "KxGamePopup_HeroRune");
}

TEST(ItemsFromTheLobby, AnAttemptWhoseAnswerIsLostIsAskedAgainAndShown) {
  GameHarness game;
  const std::int32_t rune = game.account.GiveRune(10115, 1)->ISN;
  game.Start();
  game.BackToLobby();
  game.Touch("KxGameScreen02/Runes");
  TapCardOf(game, "runeItemList", rune);
  game.Touch("KxGamePopup_Rune_ItemInfo/Upgrade");
  // Set just before the upgrade, so it is this request whose answer is lost. The Yes that follows
  // asks for it again.
  game.server.Misbehave(PacketServer::Fault::HangUp);
  game.Touch({"uiButtonPanel/Upgrade", "OpTypedPopup/Yes"});
  game.Run(4);
  // The level comes from the server's account, not the client's copy, so the page must show what
  // really happened, whether or not the rune rose.
  const Ptr<RuneData> risen = game.account.dInventoryDatas->GetData(rune)->sRuneData;
  EXPECT_THAT(game.TextOf("KxGamePopup_Rune_Level_BuildUp/uiItemName"),
              testing::HasSubstr(Format("+{0}", risen->RuneLevel)));
  EXPECT_TRUE(game.BackToLobby());
}

TEST(ItemsFromTheLobby, AGiftPresentsItsHeroATicketItsChoicesAndARiftThePieces) {
  constexpr std::int32_t giftOfAHero = 982004, ticket = 905003;
  GameHarness game;
  EventCalendar::MailGift(game.account, giftOfAHero, 1, "For you.");
  game.Start();
  ASSERT_TRUE(game.BackToLobby());
  game.Touch({"_ButtonMail", "KxGameScreen_Mail/TakeButton"});
  EXPECT_TRUE(game.Await([&] { return game.Top() == "KxGamePopup_GetHeroEffect"; }, 5)) << game.Top();
  game.Run(5);
  ASSERT_TRUE(game.BackToLobby());

  game.Touch("KxGameScreen02/Bag");
  TapCardOf(game, "invenItemList", UserData::dInventoryDatas->GetDataByItemID(ticket)->ISN);
  game.Touch("KxGameScreen_InvenList/m_UseButton");
  ASSERT_EQ(game.Top(), "KxGamePopup_ItemSelect") << "it holds no heroes";
  const std::int32_t silver = game.account.Amount(_tagITEMID::SILVER);
  // The second child is the second choice, the one that brings 10,000 silver.
  game.Tap(game.At("KxGamePopup_ItemSelect/m_ScrollRect")->Child(0)->Child(1)->Find("CardPanel"));
  game.Touch("KxGamePopup_ItemSelect/m_OkButton");
  EXPECT_EQ(game.account.Amount(_tagITEMID::SILVER), silver + 10'000);
  ASSERT_TRUE(game.BackToLobby());

  game.Touch({"Adventure", "Rifts/AreaButton", "ButtonHeroPiece"});
  EXPECT_EQ(game.Top(), "KxGamePopup_HeroPiece");
  game.Picture("KxGamePopup_HeroPiece");
}

TEST(ItemsFromTheLobby, WhoLacksActionPointsIsLedToThoseInMailAndBag) {
  RoadGame game;
  game.account.sTicketData->AP = 0;
  // Points that come back with time are counted from now, so the player does not start with some
  // from earlier.
  game.account.sTicketData->APGenTime = Account::Now();
  EventCalendar::MailGift(game.account, std::int32_t(_tagITEMID::AP), 30, "For the road.");
  game.OpenMap();
  game.Touch({"Runes/AreaButton", "KxGameScreen_DungeonList/ButtonStart"});
  game.PickTeam();
  // The start may raise several questions in a row, and each is answered with Yes until something
  // else is on top.
  game.Touch(game.startButton);
  while (game.Top() == game.dialog) game.Touch("OpTypedPopup/Yes");
  game.Touch("KxGamePopup_ItemBuyAp/m_MailButton");
  game.Picture("KxGamePopup_ItemAPList");
  game.Tap(game.At("SlotAPCard")->FindAll<Button>().back()->object);
  game.Settle();
  // At least 30 and not exactly, since time may add points to those from the mail.
  EXPECT_GE(UserData::sTicketData->AP, 30);
}
}  // namespace
