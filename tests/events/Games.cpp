/*
 * Plays the event mini-games by pointer: the snowball fight, the hero vote, the lantern boxes and
 * the card matching. A test first stocks game.account, which plays the server, then goes in
 * through the lobby and compares what the client shows or holds with the account's records. Snow
 * throws are gathered and sent together, so the two sides differ until the game settles or the
 * page is left.
 */
#include "EventsTest.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/widgets/Button.h"
#include "events/games/MatchPieces.h"
#include "events/games/SnowField.h"
#include "net/records/Inventory.h"
#include "net/records/Mail.h"
#include "net/records/MiniGames.h"
#include "net/session/Calendar.h"
#include "net/session/PreLocalStatus.h"

class EventGames : public Events {
 protected:
  static constexpr std::int32_t snowball = 909030, lantern = 909045, ballot = 909024, laurel = 909043;
  static std::int32_t Held(std::int32_t itemID) { return InventoryDatas::GetAmountByItemID(itemID); }

  // The event is switched on before Start so that the login already finds it. A tab beyond the
  // visible part of the row is dragged into view, once, by 150.
  void Enter(Kind kind, const std::string& tab) {
    EventCalendar::SwitchOn(game.account, kind);
    EventCalendar::Update(game.account);
    game.Start();
    game.Touch("Events");
    if (!game.Reachable(tab)) game.Drag("Tab_row", {0, 150});
    game.Touch(tab);
  }
  // Lets 0.15 seconds pass between taps and doesn't settle, so that a run of throws stays one
  // batch; callers settle or leave the page to have it counted.
  void Throw(int times) {
    for (int i = 0; i < times; ++i) {
      game.Tap("m_TouchButton");
      game.Run(0.15f);
    }
  }
  void LeaveStory() {
    ASSERT_TRUE(game.IsOpen("KxGamePopup_Story"));
    // Twenty taps at 1.5 seconds each give the story up to 30 seconds; the check after the loop
    // fails if it still covers the event page.
    for (int taps = 0; taps < 20 && game.IsOpen("KxGamePopup_Story"); ++taps) {
      game.Tap(Pointers::HitAt({569, 320}));
      game.Run(1.5f);
    }
    game.Settle();
    ASSERT_EQ(game.Top(), "KxGamePopup_Event");
  }
  void DropCard(bool intoItsPortal) {
    const SlotMatchCard* const card = FindInScenes<SlotMatchCard>();
    for (const SlotMatchZone* zone : FindAllInScenes<SlotMatchZone>()) {
      // Zones of type 0 are passed over. With a card of type 2 and intoItsPortal false, a zone of
      // type 2 is skipped and one of type 3 taken; with true it is the other way round.
      if (zone->matchType == 0 || (zone->matchType == card->matchType) != intoItsPortal) continue;
      game.Drag(card->object->Parent()->Name() + "/MatchCard",
                Harness::ScreenPoint(zone->object) - Harness::ScreenPoint(card->object));
      return game.Settle();
    }
    FAIL() << "no such portal";
  }
};

TEST_F(EventGames, SnowballsGoInBatchesUntilTheyRunOutAndFellTheBoss) {
  // 13 less three counted throws makes the 10 expected below, since the refused throw costs
  // nothing.
  game.account.Give(snowball, 13);
  game.account.sEventSnowData->nScore = 9100;  // three normal throws never fell him, two power throws on top always do
  Enter(Kind::EVENTPAGE_SNOW, "Tab_snow");
  // Set after entering so that it meets the throw and not the login.
  game.account.refusal = 29001;
  Throw(1);
  game.Settle();
  game.Back();  // the refusal; it leaves the way open
  Throw(3);
  // Too short for the batch to be sent: the account still has 13 although three throws were made.
  game.Run(0.2f);
  game.Picture("Event_Snow");
  EXPECT_EQ(game.account.Amount(snowball), 13);
  game.Settle();
  game.Picture("Event_Snow_hits");
  EXPECT_EQ(Held(snowball), 10);
  EXPECT_GE(game.account.sEventSnowData->nTotalScore, 240);
  game.Run(1);
  EXPECT_FALSE(FindInScenes<KX_Event_Snow_Ball>());
  game.Touch("Event_Snow/Ranking");
  game.Back();
  EXPECT_EQ(NetworkModule::UserData::sEventSnowRankingDataCollection->GetEventSnowMyRankingData()->nScore,
            game.account.sEventSnowData->nTotalScore);

  game.Touch("m_PowerButton");
  Throw(2);
  CloseReward();
  EXPECT_EQ(game.account.sEventSnowData->nElement, 1);
  EXPECT_EQ(game.TextOf("m_CurRequireScoreText"), "/ 20,000");
  EXPECT_EQ(Held(snowball), game.account.Amount(snowball));
  // One throw more than the stock pays for at five balls a throw: 10 left would mean 3 throws, the
  // last of which finds nothing and brings the popup.
  Throw(Held(snowball) / 5 + 1);
  game.Settle();
  EXPECT_TRUE(game.IsOpen("OpTypedPopup"));
  EXPECT_EQ(game.account.Amount(snowball), 0);
}

TEST_F(EventGames, ANewSnowSeasonIsToldAndBegunAndTheOldOnePaid) {
  // An old season with a high score, so that entering must both pay for it and start again from 0.
  game.account.sEventSnowData->nSeason = 1;
  game.account.sEventSnowData->nScore = game.account.sEventSnowData->nTotalScore = 1'000'000;
  Enter(Kind::EVENTPAGE_SNOW, "Tab_snow");
  ASSERT_TRUE(game.IsOpen("OpTypedPopup"));
  game.Back();
  game.Settle();
  EXPECT_EQ(game.Top(), "KxGamePopup_Event");
  EXPECT_EQ(game.TextOf("m_CurScoreText"), "0");
  const auto isPrize = [](const Ptr<MailData>& mail) { return mail->Context == "For place 1 in the snowball fight."; };
  EXPECT_EQ(std::ranges::count_if(game.account.lMailDatas->Datas, isPrize), 2);
  game.Touch("Event_Snow/Ranking");
  EXPECT_EQ(game.Top(), "KxGamePopup_ThrowEventRank");
}

TEST_F(EventGames, ABatchCountsWhenThePageIsLeftAndNothingIsThrownWhileTheSeasonIsCounted) {
  game.account.Give(snowball, 5);
  Enter(Kind::EVENTPAGE_SNOW, "Tab_snow");
  Throw(2);
  // Left without settling, so the two throws can only have been counted by leaving: 5 - 2 = 3 on
  // both sides.
  game.Back();
  EXPECT_EQ(game.account.Amount(snowball), 3);
  EXPECT_EQ(Held(snowball), 3);

  const std::int32_t counting = UtilFunction::GetThrowEventWeekRewardCalcurateTime() - 120;
  // The counting time is on the server's clock, so the known difference is taken off to get the
  // UTC the game clock wants.
  Clock::SetUtc(counting - NetworkModule::UserData::nDiffGameServerTime);
  game.account.sCharacterData->DailyInitGMTime = Account::Now();
  Enter(Kind::EVENTPAGE_SNOW, "Tab_snow");
  Throw(1);
  game.Settle();
  game.Picture("Event_Snow_counting");
  EXPECT_TRUE(game.IsOpen("OpTypedPopup"));
  EXPECT_EQ(game.account.Amount(snowball), 3);
}

TEST_F(EventGames, TheFinalIsBetweenTheWinnersAndThenVotingCloses) {
  constexpr std::int32_t daysToFinal = 12;
  game.account.Give(ballot, 1);
  Enter(Kind::EVENTPAGE_TOURNAMENT, "Tab_tournament");
  for (const auto& [days, canVote] : {std::pair{daysToFinal, true}, {2, false}}) {
    // The shifts add up: the first round stands at day 12, the second at day 14, when touching
    // Vote no longer opens the popup.
    game.account.lGMEventDatas->GetData(Kind::EVENTPAGE_TOURNAMENT)->nStartDate -= days * secondsPerDay;
    game.Start();
    OpenPage(Page::EVENT_TOURNAMENT);
    game.Picture("Event_Tournament_final");
    EXPECT_NE(game.TextOf("Side1/HeroNameText"), game.TextOf("Side0/HeroNameText"));
    game.Touch("Side0/Vote");
    EXPECT_EQ(game.IsOpen("KxGamePopup_TournamentVote"), canVote);
    if (!canVote) game.Picture("Event_Tournament_closed");  // a line says so
  }
}

TEST_F(EventGames, AVoteEarnsLaurels) {
  game.account.Give(ballot, 7);
  Enter(Kind::EVENTPAGE_TOURNAMENT, "Tab_tournament");
  const std::string before = game.TextOf("Side1/VoteRateText");
  // Max puts in all seven ballots, and each earns one laurel.
  game.Touch({"Side1/Vote", "KxGamePopup_TournamentVote/Max", "KxGamePopup_TournamentVote/m_VoteButton"});
  CloseReward();
  game.Picture("Event_Tournament");
  EXPECT_EQ(Held(laurel), 7);
  EXPECT_EQ(game.TextOf("Side1/VoteCountText"), ResManagerMessage::GetMsg(21760, 7));
  EXPECT_NE(game.TextOf("Side1/VoteRateText"), before);
  game.Touch("Event_Tournament/Bracket");
  EXPECT_EQ(game.Top(), "KxGamePopup_TournamentMatch");
}

TEST_F(EventGames, AnEmptiedBoxOpensTheNextChapter) {
  game.account.Give(lantern, 26);  // one more than the first box holds
  game.account.sEventGachaData->nFlow = 0;
  Enter(Kind::EVENTPAGE_EVENTGACHA_STORY, "Tab_story");
  game.Touch("m_GachaStartButton");
  LeaveStory();
  game.Picture("Event_fireworks");
  // Ten at a time: 26, 16, 6, then 1, because the third draw takes just the five left in the box
  // of 25.
  for (int draws = 0; draws < 3; ++draws) {
    game.Touch("m_GachaButton10");
    for (int tries = 0; tries < 8 && game.Top().starts_with("KxGamePopup_Get"); ++tries) game.Back();
  }
  game.Settle();
  // The next chapter's story opens over the page once the box is empty and must be tapped away
  // before the page can be read.
  LeaveStory();
  EXPECT_EQ(game.TextOf("m_FlowText"), "Box 2");
  EXPECT_EQ(Held(lantern), 1);
  EXPECT_FALSE(game.Reachable("m_GachaButton10"));

  game.Touch("Event_fireworks/Chapters");
  ASSERT_EQ(game.Top(), "KxGamePopup_EventStory");
  game.Picture(game.Top());
  game.Back();
  game.Touch("AllPrizes");
  game.Picture("KxGamePopup_LuckyMachineInfo");
  game.Touch("KxGamePopup_LuckyMachineInfo/Rules");
  EXPECT_THAT(game.TextOf("KxGamePopup_LuckyMachineInfo/m_DescText"), testing::StartsWith("Each lantern"));
  game.Back();
  game.Touch("Event_fireworks/Dungeon");
  game.Settle();
  game.Picture("LanternPath");
  EXPECT_EQ(PreLocalStatus::g_SelectStageInfo.nAreaIndex, 90007) << "and no other special dungeon";
  EXPECT_TRUE(game.IsOpen("KxGameScreen_DungeonList"));
}

TEST_F(EventGames, WonPrizesStandInEvenRows) {
  constexpr std::int32_t prizes[] = {900013, 900010, 600026, lantern, laurel, ballot, snowball};
  game.Start();
  // Five prizes stand in one row; six split into 3 and 3, seven into 3 and 4, with the longer row
  // below.
  for (const auto& [count, first] : {std::pair{5, 5}, {6, 3}, {7, 3}}) {
    const auto won = Make<ListInventoryDatas>();
    for (int i = 0; i < count; ++i) won->Datas.push_back(game.account.Give(prizes[i], i + 1));
    OpenPopup("KxGamePopup_LuckMachineResult", won);
    const Object* const rows = game.At("m_lRewardItemPanel");
    EXPECT_EQ(rows->Child(0)->ChildCount(), first);
    EXPECT_EQ(rows->Child(1)->ChildCount(), count - first);
    game.Picture("KxGamePopup_LuckMachineResult");
    game.Back();
  }
  OpenPopup("KxGamePopup_LuckMachineReward");
  game.Picture("KxGamePopup_LuckMachineReward");
}

TEST_F(EventGames, OnlyItsOwnPortalTakesTheCard) {
  constexpr std::int32_t prize = 900010;
  const std::string popup = "KxGamePopup_MiniGame_ElementalMatching";
  game.account.sCharacterData->sMinGameData->nMiniGameRewardID = prize;
  game.Start();
  const std::int32_t before = Held(prize);
  game.Touch({"Adventure", "Story1/AreaButton", "Stage4/SelectButton", "m_sStartBtn", "StartBtn"});
  game.Back();
  // The wrong portal comes first because the right one ends the game; the card must still be there
  // for the second drop.
  DropCard(false);
  ASSERT_EQ(game.Top(), popup);
  EXPECT_EQ(FindAllInScenes<SlotMatchCard>().size(), 1u);
  game.Picture(popup);
  DropCard(true);
  CloseReward();
  EXPECT_EQ(Held(prize), before + 1);
  EXPECT_EQ(game.Top(), "KxGamePopup_Start_Explore");
}
