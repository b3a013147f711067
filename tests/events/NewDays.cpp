/*
 * Moves the clock by whole days and checks what a new day brings: the popups after a login, the
 * turn of events in the calendar, and the end of a popup left open overnight. The logins run
 * through game.Start(), while the calendar test copies the account's events to the client by hand.
 */
#include <set>
#include <vector>

#include "EventsTest.h"
#include "core/time/ServerTime.h"
#include "data/general/DataMain_Config.h"
#include "data/quest/QuestCategory.h"
#include "data/resources/ResManagerMessage.h"
#include "events/common/EventPage.h"
#include "events/rankings/TournamentBracket.h"
#include "net/records/Account.h"
#include "net/records/ServerEvents.h"
#include "net/requests/QuestCount.h"
#include "net/requests/events/EventPages.h"
#include "net/session/UserData.h"

using NetworkModule::UserData;

TEST_F(Events, ANewDayBringsItsPopupsInOrderAndOnce) {
  game.Start();
  EXPECT_EQ(game.Top(), GameHarness::lobby);
  PassDays(DataMain_Config::GetConfigInt("c_returnreward_limit") + 1);
  game.account.sCharacterData->RegDate -= 40 * secondsPerDay;  // no offer for a first purchase
  game.Start();
  std::vector<std::string> pages;
  // Capped at nine pages so that a notice that keeps coming back fails the comparison instead of
  // hanging the test.
  while (game.Top() == "KxGamePopup_EventNotice" && pages.size() < 9) {
    pages.push_back(FindInScenes<EventPage>()->object->Name());
    game.Back();
    game.Settle();
  }
  EXPECT_THAT(pages, testing::ElementsAre("Event_return", "Event_specialgift", "Event_Login"));
  game.Logged("KxGameScreen_Mail");
  EXPECT_EQ(Net::OnceCounter(_tagQUESTCATEGORY::TOTAL_LOGIN)->Count, 2);
  const std::size_t gifts = game.account.lMailDatas->Datas.size();
  EXPECT_GE(gifts, 3u);
  // A second login on the same day must add nothing: no notice, no mail, and the login page still
  // shows day 2.
  game.Start();
  EXPECT_EQ(game.Top(), GameHarness::lobby);
  EXPECT_EQ(game.account.lMailDatas->Datas.size(), gifts);
  OpenPage(Page::EVENT_LOGIN);
  EXPECT_EQ(game.TextOf("SlotQuestCard_Day_Today/Title"), ResManagerMessage::GetMsg("quest_event_day", 2));
}

TEST_F(Events, EveryPageOfAnEventComesRoundAndOnlyAHandfulAtOnce) {
  game.Start();
  std::set<std::int32_t> seen;
  int daysWithChampion = 0;
  for (int day = 0; day < 100; ++day) {
    PassDays(1);
    EventCalendar::Update(game.account);
    // No login happens within the loop, so the client would otherwise keep the events of the first
    // day.
    UserData::lGMEventDatas->Datas = game.account.lGMEventDatas->Datas;
    std::int32_t open = 0;
    for (const std::int32_t page :
         {12, 13, 14, 15, 16, 17, 19, 20, 21, 22, 23, 24, 25, 26, 31, 32, 33, 39, 46, 57, 58, 63, 64, 68, 78, 79})
      if (Net::isEventCondition(Page(page), false)) seen.insert(page), ++open;
    EXPECT_THAT(open, testing::AllOf(testing::Ge(3), testing::Le(5)));
    if (TournamentBracket::IsDecided(TournamentBracket::finalMatch)) ++daysWithChampion;
  }
  EXPECT_EQ(daysWithChampion, 1) << "the last day of the tournament";
  EXPECT_EQ(seen.size(), 26u);
}

TEST_F(Events, ANewDayEndsAnEventPopupThatStandsOpen) {
  game.Start();
  ASSERT_TRUE(game.BackToLobby());
  OpenPage(Page::EVENT_HAPPYTIME);
  game.Touch("TakeGift");
  CloseReward();
  // The gift was taken a moment ago; that it can be taken again below shows the new day has reset
  // it.
  PassDays(1);
  game.Settle();
  EXPECT_EQ(game.TextOf("OpTypedPopup/Message/Message"), ResManagerMessage::GetMsg(21526));
  game.Touch("OpTypedPopup/Ok");
  ASSERT_TRUE(game.BackToLobby());
  OpenPage(Page::EVENT_HAPPYTIME);
  game.Touch("TakeGift");
  CloseReward();
}
