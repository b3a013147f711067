/*
 * Moves the clock across the ends of events and seasons while the client is logged in, and checks
 * what the daily update leaves of their progress. Progress is written to the server's account
 * first and reaches the client by a start; then the clock jumps, the client asks for the day's
 * data, and its own copy is examined. One test follows the paid pass through its season under
 * several habits of the server, the other compares the whole books week after week. The clock must
 * be set before progress is made, since what is running is judged by it.
 */
#include <gmock/gmock.h>

#include "data/quest/DataQuest_Achievement.h"
#include "engine/base/Format.h"
#include "net/records/MiniGames.h"
#include "net/records/Quests.h"
#include "net/records/ServerEvents.h"
#include "net/requests/DailyUpdate.h"
#include "net/requests/QuestCount.h"
#include "net/requests/events/EventDots.h"
#include "net/session/UserData.h"
#include "standin/Habits.h"
#include "standin/world/EventCalendar.h"
#include "support/GameHarness.h"
#include "support/walking/Bookkeeper.h"

using NetworkModule::UserData;

namespace {
/// He has done all that the events of today ask for, and got far in their games.
void PlayEvents(Account& account) {
  using enum _tagGMEVENT_TYPE;
  constexpr std::int32_t seasonExperience = 909023, premiumPass = 906300;
  // Asks the account's calendar, so the answer follows the clock as it stands at the call.
  const auto isOn = [&](_tagGMEVENT_TYPE event) { return EventCalendar::Running(account, event) != nullptr; };
  for (const auto& [index, row] : DataQuest_Achievement::Instance()->GetResEnumerator()) {
    const auto event = _tagGMEVENT_TYPE(row->excelData.event_check);
    const bool isByMail = event == EVENTPAGE_CONSECUTIVE_LOGIN;
    // Leaves out quests that belong to no event, those of the login event, and those whose event
    // isn't running now.
    if (event <= NONE || isByMail || !isOn(event)) continue;
    const auto quest = Make<QuestData>();
    quest->QuestIndex = index;
    quest->CompleteDate = Account::Now();
    account.dOnceQuestDatas->Datas.Set(index, quest);
  }
  if (isOn(EVENTPAGE_MARBLE)) account.sEventMarbleData->nNowSlot = 17;
  if (isOn(EVENTPAGE_CAPSULEMACHINE)) account.sCapsuleMachineData->nTotalUseCount = 3;
  if (isOn(EVENTPAGE_EVENTGACHA)) account.sEventGachaData->nFlow = 2;
  account.sEventDravelPassData->nGetNormalRewardLevel = 2;
  account.Give(seasonExperience, 500);
  account.Give(premiumPass, 1);
}
}  // namespace

/// Whatever the server calls the season, and whichever others it lists.
TEST(Midnights, LeaveThePaidPassToItsSeason) {
  using enum _tagGMEVENT_TYPE;
  // One day after the Monday of the test below, so midnight in the region as well.
  constexpr std::int32_t day = 24 * 3600, tuesday = 1'700'492'400;
  GameHarness game;
  for (const char* nature : {"first", "seasonEnd", "eventRuns"})
    for (const bool isLeftOut : {false, true}) {
      SCOPED_TRACE(Format("{0}, left out of one answer: {1}", nature, isLeftOut));
      ASSERT_TRUE(Habit::Choose(nature));
      Clock::SetUtc(tuesday);
      game.Start();
      PlayEvents(game.account);
      // `PlayEvents` changes only the account, so a second start is needed to bring the progress
      // to the client.
      game.Start();
      // Empties the client's list alone. The account keeps its own, from which the end of the
      // season is read next.
      if (isLeftOut) UserData::lGMEventDatas->Datas.clear();
      const std::int32_t end = EventCalendar::Running(game.account, EVENTPAGE_DRAVEL_PASS)->nEndDate;
      // First a day later, within the season, where pass and level 2 must have stayed; then a
      // minute after its end, where both must be gone.
      for (const std::int32_t time : {tuesday + day, end + 60}) {
        const bool isOver = time > end;
        Clock::SetUtc(time);
        Net::SendPacket_DailyDataUpdate();
        game.Settle();
        EXPECT_EQ(Net::HoldsPremiumPass(), !isOver);
        EXPECT_EQ(UserData::sEventDravelPassData->nGetNormalRewardLevel, isOver ? 0 : 2);
        EXPECT_EQ(Net::GetDravelPassLevel() > 0, !isOver);
      }
    }
}

/// Each event's second run begins while he is at home, and so does a season of the pass.
TEST(Midnights, LeaveNothingOfTheLastRuns) {
  constexpr std::int32_t hour = 3600, week = 7 * 24 * hour, weeks = 14;
  constexpr std::int32_t monday = 1'700'406'000;  // 20 November 2023, 0:00 in the region
  GameHarness game;
  // Each turn starts an hour before a Monday's midnight, with progress in what runs then. Turn 1
  // begins at 1700406000 + 604800 - 3600 = 1701007200.
  for (int turn = 0; turn < weeks; ++turn) {
    Clock::SetUtc(monday + turn * week - hour);
    PlayEvents(game.account);
    game.Start();
    ASSERT_TRUE(Habit::Choose(turn % 2 == 0 ? "first" : "lateEvents"));
    // Asks twice, half a minute and an hour after midnight, and compares the books only after the
    // second answer.
    for (const std::int32_t sinceMidnight : {30, hour}) {
      Clock::SetUtc(monday + turn * week + sinceMidnight);
      Net::SendPacket_DailyDataUpdate();
      game.Settle();
    }
    EXPECT_THAT(Bookkeeper::Differences(game.account), testing::IsEmpty()) << "in week " << turn;
  }
}
