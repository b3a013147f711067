/*
 * Plays event pages and their popups through the running game, mostly by touching objects by name.
 * The account holds the server's side and UserData the game's own copy, and tests compare the
 * screen with one or the other. Events, items and scores are put into the account before the game
 * starts. Later changes to UserData stand for odd answers from a server, and they show once the
 * page is opened again.
 */
#include "EventsTest.h"
#include "data/general/DataMain_Config.h"
#include "engine/widgets/ScrollView.h"
#include "events/rankings/KxGamePopup_ThrowEventRank.h"
#include "events/rankings/TournamentBracket.h"
#include "net/records/Inventory.h"
#include "net/records/MiniGames.h"

using NetworkModule::UserData;

class Boards : public Events {
 protected:
  static constexpr std::int32_t die = 909031;

  /// From the lobby, by pointer.
  void Enter(const std::string& tab) {
    game.Start();
    game.BackToLobby();
    game.Touch("Events");
    Object* const button = FindObject(tab);
    ASSERT_TRUE(button);
    // The tab may lie outside the visible part of the list, so the list is scrolled from 1 down to
    // 0 until the button can be touched. Steps of an eighth are exact in binary, so the last of
    // the nine places is exactly 0.
    for (float place = 1; place >= 0 && !game.IsReachable(button); place -= 0.125f)
      button->FindUp<ScrollView>()->SetVerticalPosition(place);
    game.Touch(tab);
  }
  void EnterBoard(std::int32_t dice, std::int32_t slot) {
    // The event, the dice and the slot must be in place before Enter starts the game.
    EventCalendar::SwitchOn(game.account, Kind::EVENTPAGE_MARBLE);
    game.account.Give(die, dice);
    game.account.sEventMarbleData->nNowSlot = slot;
    Enter("Tab_marble");
  }
  // Compares where the marker is drawn with where the slot is drawn, not the number in the data.
  // Less than one unit apart counts as standing on it.
  static bool MarkerStandsOn(std::int32_t slot) {
    const Vec2 off =
        FindObject("m_Character")->AnchoredPosition() - FindObject("m_lSlotPanels")->Child(slot)->AnchoredPosition();
    return std::abs(off.x) + std::abs(off.y) < 1;
  }
};

TEST_F(Boards, TheWheelStopsOnTheServersSlotAndOpensAgainAfterTheWait) {
  Enter("Tab_wheel");
  game.Picture("Event_GoodLock");
  game.Touch("ButtonPresent");
  CloseReward();
  const std::int32_t drawn = game.account.sCharacterData->lItemDrawDatas->Datas[0]->nValue;
  // The drawn number counts from 1, so the slots are counted along from 1 as well. Just one icon
  // may be active, the one of the drawn slot.
  for (std::int32_t slot = 1; const Object* place : FindObject("listSlotDraw")->Children())
    EXPECT_EQ(place->Find("selectIcon")->Active(), slot++ == drawn);
  EXPECT_FALSE(game.Reachable("ButtonPresent"));
  game.Picture("Event_GoodLock_waiting");
  // An hour and a second later the wait is over, and the open page has to notice that by itself.
  Clock::SetUtc(Clock::UtcSeconds() + 3601);
  game.Settle();
  EXPECT_TRUE(game.Reachable("ButtonPresent"));
}

TEST_F(Boards, SpentCrystalsEmptyACapsuleMachine) {
  EventCalendar::SwitchOn(game.account, Kind::EVENTPAGE_CAPSULEMACHINE);
  const std::int32_t each = DataMain_Config::GetConfigInt("c_event_crystal_gacha_each");
  // The crystals are given and taken again, so the balance ends where it began, but six and a half
  // pulls' worth has been spent.
  game.account.Give(_tagITEMID::GEM, 6 * each + each / 2);
  game.account.Take(_tagITEMID::GEM, 6 * each + each / 2);
  Enter("Tab_capsule");
  game.Picture("Event_capsulemachine");
  for (int pull = 0; pull < 5; ++pull) {
    game.Touch("Machine2/m_GachaButton");
    CloseReward();
  }
  // After five pulls one and a half are still paid for, so the button is closed because the
  // machine is empty. The other machine takes the sixth pull, and half a price remains.
  EXPECT_FALSE(game.Reachable("Machine2/m_GachaButton"));
  game.Touch("Machine1/m_GachaButton");
  CloseReward();
  EXPECT_EQ(game.TextOf("m_ValueText"), Format("{0}/{1}", each / 2, each));
  EXPECT_FALSE(game.Reachable("Machine1/m_GachaButton"));
}

TEST_F(Boards, AFullBingoCardPaysEveryLine) {
  EventCalendar::SwitchOn(game.account, Kind::EVENTPAGE_BINGO);
  Count(79800, 250);
  Enter("Tab_bingo");
  EXPECT_EQ(game.TextOf("m_RewardItemList2/cardCount"), "10") << "Tuesday's card, as where the player is";
  game.Touch("m_RecieveButton");
  CloseReward();
  EXPECT_EQ(game.TextOf("m_BingoPieceAmount"), "1/25");
  game.Picture("Event_bingo");
  game.Touch("m_RecieveAllButton");
  // Taking all rewards may open several popups. Back closes them until the event page is on top,
  // with a bound so that a failure can't loop for good.
  for (int tries = 0; tries < 20 && game.Top() != "KxGamePopup_Event"; ++tries) game.Back();
  game.Run(4);
  // A card of 25 fields has five rows, five columns and two diagonals, 12 lines in all.
  EXPECT_EQ(UserData::sEventBingoData->dRewardDatas->Datas.Count(), 12);
  EXPECT_TRUE(FindObject("m_RewardItemList4")->Find("m_CompletePanel")->Active());
  EXPECT_FALSE(game.Reachable("m_RecieveAllButton"));
  game.Picture("Event_bingo_full");
}

TEST_F(Boards, TheFinishPaysAndLaysOutTheNextBoard) {
  EnterBoard(2, 49);
  game.Picture("Event_marble");
  EXPECT_EQ(game.TextOf("m_lSlotPanels/Slot1/m_SlotNumberText"), "1");
  game.Touch({"m_OddCheckButton", "m_DiceStartButton"});
  CloseReward();
  EXPECT_EQ(game.TextOf("m_CompleteCountText"), "1");
  EXPECT_EQ(game.TextOf("m_DiceAmountText"), "1");
  // From slot 49 a roll passes the finish, and whatever number falls, the marker must end on the
  // start and not beyond it. One of the two dice is left.
  EXPECT_TRUE(MarkerStandsOn(0));
  UserData::sEventMarbleData->nNowSlot = 50;  // where a server may leave it
  // Leaving the tab and coming back lays the board out anew from UserData. Slot 50 must then be
  // drawn as the start, too.
  game.Touch({"Tab_wheel", "Tab_marble"});
  EXPECT_TRUE(MarkerStandsOn(0));
  game.Touch("m_GameInfoButton");
  EXPECT_EQ(game.Top(), "KxGamePopup_Desc");
  game.Back();
  game.Touch("m_RewardInfoButton");
  EXPECT_EQ(game.Top(), "KxGamePopup_TowerReward");
}

TEST_F(Boards, AMarkerThatIsNowhereBeginsAtTheStart) {
  EnterBoard(1, 7);
  UserData::sEventMarbleData->nNowSlot = -2'000'000'000;
  game.Touch({"Tab_wheel", "Tab_marble"});
  // An assertion that ends the test is needed here, so that the roll below never begins from a
  // wrong place.
  ASSERT_TRUE(MarkerStandsOn(0)) << "else the next roll fills the memory";
  game.Touch("m_DiceStartButton");
  CloseReward();
}

TEST_F(Boards, AutomaticRollsUseAllDiceAndEndInASummary) {
  EnterBoard(5, 0);
  game.Touch({"m_AutoCheckButton", "m_DiceStartButton"});
  ASSERT_TRUE(game.Await([&] { return game.IsOpen("KxGamePopup_GetItemList"); }, 60));
  EXPECT_EQ(game.account.Amount(die), 0);
  // The test doesn't fix the numbers that fall, so the marker is compared with the slot in the
  // account.
  EXPECT_TRUE(MarkerStandsOn(game.account.sEventMarbleData->nNowSlot));
}

TEST_F(Boards, ARefusedRollLeavesTheBoardPlayable) {
  EnterBoard(1, 49);
  game.account.refusal = 29001;
  game.Touch("m_DiceStartButton");
  game.Back();
  // The refusal is never taken back here, so it must hold for one request only. There is a single
  // die, so this roll also shows that the refused one didn't use it up.
  game.Touch("m_DiceStartButton");
  CloseReward();
}

TEST_F(Boards, ARollThatIsStoppedLeftOrOutlivedKeepsItsReward) {
  EnterBoard(9, 0);
  // The dice, silver and crystals that the game shows must equal those in the account, even if
  // nobody watched the roll end.
  const auto expectInStep = [&] {
    for (const std::int32_t item : {die, std::int32_t(_tagITEMID::SILVER), std::int32_t(_tagITEMID::GEM)})
      EXPECT_EQ(InventoryDatas::GetAmountByItemID(item), game.account.Amount(item));
  };
  game.Touch({"m_AutoCheckButton", "m_DiceStartButton", "m_DiceCancelButton"});
  game.Run(4);
  for (int tries = 0; tries < 8 && !game.Reachable("m_DiceStartButton"); ++tries) game.Back();
  // Cancelling stops the series but not the roll under way, so one of nine dice is gone.
  EXPECT_EQ(game.account.Amount(die), 8);

  game.Touch({"m_DiceStartButton"});
  // Leaving in the middle of a roll doesn't undo it: seven dice are left, and its reward must
  // reach the inventory without the page.
  game.Back();
  ASSERT_EQ(game.Top(), GameHarness::lobby);
  expectInStep();
  OpenPage(Page::EVENT_MARBLE);
  EXPECT_TRUE(MarkerStandsOn(game.account.sEventMarbleData->nNowSlot));

  game.Touch({"m_AutoCheckButton", "m_DiceStartButton"});
  // The event ends a second ago while the automatic rolls run. The roll under way still counts,
  // which leaves six dice, no further one follows, and the page gives way to another.
  UserData::lGMEventDatas->GetData(Kind::EVENTPAGE_MARBLE)->nEndDate = Account::Now() - 1;
  game.Run(5);
  EXPECT_EQ(Shown(), Page::EVENT_LOGIN);
  EXPECT_EQ(game.account.Amount(die), 6);
  expectInStep();
}

TEST_F(Boards, TheSnowRankingListsThePlayerOnce) {
  game.account.sEventSnowData->nTotalScore = 58'000;
  game.Start();
  OpenPopup("KxGamePopup_ThrowEventRank");
  const auto* const popup = FindInScenes<KxGamePopup_ThrowEventRank>();
  ASSERT_TRUE(popup->GetRankingData(0));
  EXPECT_EQ(popup->GetRankingData(0)->nRanking, 1);
  game.Picture("KxGamePopup_ThrowEventRank");
  game.Touch("TabFriends");
  std::int32_t own = 0;
  // GetRankingData gives null behind the last row, which ends the loop. Each row with the player's
  // own number adds one.
  for (std::int32_t i = 0; popup->GetRankingData(i); ++i)
    own += popup->GetRankingData(i)->nCSN == UserData::sCharacterData->CSN;
  EXPECT_EQ(own, 1);
  game.Touch("TabRewards");
  game.Picture("KxGamePopup_ThrowEventRank_rewards");
}

// 1 of 16 is 6.25% and becomes 6.2, while 15 of 16 is 93.75% and becomes 93.8. 1001 against 1000
// would round to 50 on both sides, so it is pushed apart to 50.1 and 49.9. With no votes at all
// the second side leads.
TEST(TournamentShares, AreRoundedToEvenAndNeverTie) {
  const std::tuple<int, int, const char*, const char*> cases[] = {{0, 0, "49.9%", "50.1%"},
                                                                  {1001, 1000, "50.1%", "49.9%"},
                                                                  {2, 1, "66.7%", "33.3%"},
                                                                  {1, 15, "6.2%", "93.8%"},
                                                                  {3, 1, "75%", "25%"}};
  for (const auto& [a, b, first, second] : cases) {
    EXPECT_EQ(TournamentBracket::SharesOf(a, b).first, first);
    EXPECT_EQ(TournamentBracket::SharesOf(a, b).second, second);
  }
}

TEST_F(Boards, TheBracketShowsWhatIsDecidedAndVotesStayWithinTheTickets) {
  // Moving the start back nine days puts the event in mid-course: some matches are decided and
  // show their share, while the final still lacks its second hero, which reads as 0.
  EventCalendar::SwitchOn(game.account, Kind::EVENTPAGE_TOURNAMENT)->nStartDate -= 9 * secondsPerDay;
  game.account.Give(TournamentBracket::voteTicket, 25);
  game.Start();
  OpenPopup("KxGamePopup_TournamentMatch");
  EXPECT_TRUE(FindObject("Seat7")->Find("PercentText")->Active());
  EXPECT_FALSE(FindObject("Seat12")->Find("PercentText")->Active());
  EXPECT_EQ(TournamentBracket::CaluelateMatch(TournamentBracket::finalMatch).nHeroID2, 0);
  game.Picture("KxGamePopup_TournamentMatch");
  game.Touch("Seat0/Card");
  EXPECT_EQ(game.Top(), "KxGamePopup_HeroBook_Detail");
  game.BackToLobby();

  OpenPopup("KxGamePopup_TournamentVote", Value::List{1, 9213, 9324});
  // With 25 tickets the second Plus10 stops at 25 instead of 30, and Minus10 then counts from 25
  // down to 15.
  for (const auto& [button, amount] : {std::pair{"Plus10", "20"}, {"Plus10", "25"}, {"Minus10", "15"}, {"Max", "25"}}) {
    game.Touch(button);
    EXPECT_EQ(game.TextOf("m_UseTicketAmountText"), amount);
  }
  game.Picture("KxGamePopup_TournamentVote");
}
