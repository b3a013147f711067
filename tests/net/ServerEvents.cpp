/*
 * Tests how timed server events open and close, list their windows, are found by type and value,
 * take their bonus row and are counted as bonuses. The helpers build events from plain second
 * counts, and the tests set the clock before they ask, because activity is judged against it. The
 * look-up tests use a list of their own. The dungeon and bonus tests also go through the static
 * records of UserData, which the fixture clears before each test.
 */
#include "net/records/ServerEvents.h"

#include <gmock/gmock.h>

#include "core/time/ServerTime.h"
#include "data/general/DataMain_EventBuff.h"
#include "engine/base/Clock.h"
#include "net/records/Inventory.h"
#include "net/records/StageProgress.h"
#include "net/session/UserData.h"
#include "support/TableFile.h"

using NetworkModule::UserData;

namespace ServerEventsTests {
using enum _tagGMEVENT_TYPE;
// 20'000 days after the epoch is 4 October 2024, hence the days 04 and 05 in the expected window
// texts. The product, 1'728'000'000, still fits into 32 bits with room for the few days that At
// adds.
constexpr std::int32_t hour = 3600, day = 24 * hour, monday = 20'000 * day;  // at 0:00 in UTC

// Without hours the event is open all day between its dates. Each pair adds one daily window, both
// hours included.
Ptr<GMEventData> Event(_tagGMEVENT_TYPE type, std::int32_t start, std::int32_t end,
                       std::initializer_list<std::pair<std::int32_t, std::int32_t>> hours = {}) {
  const auto event = Make<GMEventData>();
  event->nType = type;
  event->nStartDate = start;
  event->nEndDate = end;
  for (const auto& [from, to] : hours) {
    event->lOpenTimeDatas->Datas.push_back(Make<TimeData>());
    event->lOpenTimeDatas->Datas.back()->nStartHour = from;
    event->lOpenTimeDatas->Datas.back()->nEndHour = to;
  }
  return event;
}

// Day numbers count from 0, so At(2, 1, 0, 1) is 01:00:01 on the third day.
std::int32_t At(std::int32_t dayNumber, std::int32_t h, std::int32_t m = 0, std::int32_t s = 0) {
  return monday + dayNumber * day + h * hour + m * 60 + s;
}

class ServerEvents : public testing::Test {
 public:
  ServerEvents() { UserData::ClearUserKey(); }
};

// Both dates and both hours are inclusive: an end hour of 12 lasts until 12:59:59. An end hour
// below the start hour runs on past midnight.
TEST_F(ServerEvents, AreOpenWithinTheirDatesAndHours) {
  const auto allDay = Event(DUNGEON_OPEN, At(0, 1), At(2, 1));
  const auto noon = Event(DUNGEON_OPEN, At(0, 0), At(4, 0), {{10, 12}, {20, 20}});
  const auto night = Event(DUNGEON_OPEN, At(0, 0), At(4, 0), {{22, 2}});
  // The tested 01:00 would fall into {-5, 99} if the limits were merely compared, so hours outside
  // 0 to 23 must rule the window out.
  const auto noHour = Event(DUNGEON_OPEN, At(0, 0), At(4, 0), {{-5, 99}, {24, 1}});
  struct Case {
    const char* name;
    Ptr<GMEventData> event;
    std::int32_t now;
    bool isActive;
  };
  // The dates outrank the hours: 00:00:01 on day 4 lies in the window from 22 to 2, but the event
  // ended a second earlier.
  const Case cases[] = {{"before the first second", allDay, At(0, 0, 59, 59), false},
                        {"the first second", allDay, At(0, 1), true},
                        {"the last second", allDay, At(2, 1), true},
                        {"after the last second", allDay, At(2, 1, 0, 1), false},
                        {"the hour begins", noon, At(1, 10), true},
                        {"the last hour ends", noon, At(1, 12, 59, 59), true},
                        {"between two windows", noon, At(1, 13), false},
                        {"the second window", noon, At(1, 20, 30), true},
                        {"before the night", night, At(1, 21, 59, 59), false},
                        {"before midnight", night, At(1, 23, 59, 59), true},
                        {"after midnight", night, At(2, 0), true},
                        {"the night ends", night, At(2, 2, 59, 59), true},
                        {"after the night", night, At(2, 3), false},
                        {"the event ends within the night", night, At(4, 0, 0, 1), false},
                        {"hours that no clock shows", noHour, At(1, 1), false}};
  for (const Case& test : cases) {
    Clock::SetUtc(test.now);
    EXPECT_EQ(test.event->isActive(), test.isActive) << test.name;
  }
}

// With hours, a window is listed if it lies wholly between the dates. The one from 10:00 on the
// 4th begins before the event does at 11:00, and the one from 22:00 on the 5th would outlast its
// end at 01:00 on the 6th.
TEST_F(ServerEvents, TellTheirWindowsInOrder) {
  const auto windows = [](const Ptr<GMEventData>& event) {
    std::string text;
    for (const Ptr<DateTimeData>& window : event->lOpenDateTimes().Datas)
      text += Format("{0:dd HH:mm:ss}-{1:dd HH:mm:ss} ", window->sStartTime, window->sEndTime);
    return text;
  };
  const DateTime first(At(0, 0));
  ASSERT_EQ(first.Day(), 4);
  // Without hours the dates are widened to full hours: 01:30 goes down to 01:00:00 and 02:10 up to
  // 02:59:59.
  EXPECT_EQ(windows(Event(DUNGEON_OPEN, At(0, 1, 30), At(1, 2, 10))), "04 01:00:00-05 02:59:59 ");
  // Only whole windows: not that of the first noon, nor the last night.
  EXPECT_EQ(windows(Event(DUNGEON_OPEN, At(0, 11), At(2, 1), {{22, 2}, {10, 12}})),
            "04 22:00:00-05 02:59:59 05 10:00:00-05 12:59:59 ");
  EXPECT_EQ(windows(Event(DUNGEON_OPEN, At(2, 0), At(0, 0), {{1, 2}})), "");
  // A false schedule takes no memory.
  const auto endless = Event(DUNGEON_OPEN, 0, 0x7FFFFFFF);
  // 0x7FFFFFFF seconds are about 24'855 days, so a window for each day and entry would make nearly
  // 25 million.
  for (int i = 0; i < 1000; ++i) endless->lOpenTimeDatas->Datas.push_back(Make<TimeData>());
  EXPECT_LE(endless->lOpenDateTimes().Datas.size(), 10'000u);
  Clock::SetUtc(monday);
  // With one window a day, the first 10'000 would end near day 10'000, while the clock stands at
  // day 20'000. The limit must therefore not cut off the windows still to come.
  EXPECT_GT(Event(DUNGEON_OPEN, 0, 0x7FFFFFFF, {{1, 2}})->lOpenDateTimes().Datas.back()->sEndTime.seconds, monday);
}

TEST_F(ServerEvents, AreFoundByTypeAndValue) {
  GMEventDatas events;
  for (const std::int32_t value : {7, 7, 8}) {
    events.Datas.push_back(Event(PICKUP_HERO_GACHA, value == 8 ? 100 : 0, 100));
    events.Datas.back()->nValue1 = value;
  }
  // At 50 the first event is over, the second runs and the third has yet to begin at 100.
  // GetDataByValue1 ignores the clock and takes the first match in the list, the others skip what
  // isn't active.
  events.Datas[0]->nEndDate = 40;
  Clock::SetUtc(50);
  EXPECT_EQ(events.GetData(PICKUP_HERO_GACHA), events.Datas[1]);
  EXPECT_EQ(events.GetDatas(PICKUP_HERO_GACHA)->Datas.size(), 1u);
  EXPECT_EQ(events.GetActiveDataByValue1(PICKUP_HERO_GACHA, 7), events.Datas[1]);
  EXPECT_EQ(events.GetDataByValue1(PICKUP_HERO_GACHA, 7), events.Datas[0]);
  EXPECT_FALSE(events.GetActiveDataByValue1(PICKUP_HERO_GACHA, 8));
  EXPECT_EQ(events.GetDataByValue1(PICKUP_HERO_GACHA, 8), events.Datas[2]);
  EXPECT_FALSE(events.GetData(DUNGEON_OPEN));
}

// A special row is preferred to the general one. AP_PRICE with nValue2 3 takes 30012, and with 4
// falls back to 12. DUNGEON_OPEN goes by nValue1 instead: 7 takes 500007, 8 falls back to 50.
// HERO_EXP finds no row here and keeps sBuffBase null.
TEST_F(ServerEvents, TakeTheRowOfTheirBonus) {
  const TableFile rows("DataMain_EventBuff", R"([{"Index":12},{"Index":30012},{"Index":50},{"Index":500007}])");
  struct Case {
    _tagGMEVENT_TYPE type;
    std::int32_t value1, value2, row;
  };
  const Case cases[] = {{AP_PRICE, 50, 3, 30012},     {AP_PRICE, 50, 4, 12},    {AP_PRICE, 50, 0, 12},
                        {DUNGEON_OPEN, 7, 0, 500007}, {DUNGEON_OPEN, 8, 0, 50}, {HERO_EXP, 0, 0, 0}};
  for (const Case& test : cases) {
    const auto event = Event(test.type, 0, 0);
    event->nValue1 = test.value1;
    event->nValue2 = test.value2;
    event->FindBaseData();
    EXPECT_EQ(event->sBuffBase ? event->sBuffBase->excelData.Index : 0, test.row) << test.value1 << ' ' << test.value2;
  }
}

TEST_F(ServerEvents, ASpecialDungeonIsOfferedWhileThePlayerMayEnter) {
  const TableFile areas("DataStage_AreaBase",
                        R"([{"area_index":7,"rift_enter_count":2},{"area_index":8,"rift_enter_count":0}])");
  Clock::SetUtc(50);
  GMEventDatas events;
  for (const std::int32_t area : {7, 8}) {
    events.Datas.push_back(Event(DUNGEON_OPEN, 0, 100));
    events.Datas.back()->nValue1 = area;
  }
  // Area 7 allows two entries, so it is offered until the used count reaches 2. Area 8 is offered
  // next although its rift_enter_count is 0, so 0 doesn't mean used up.
  for (const auto& [used, offered] : {std::pair{0, 7}, {1, 7}, {2, 8}}) {
    UserData::dSpecialDungeonTicketDatas->GetData(7)->nEnterCount = used;
    EXPECT_EQ(events.GetSpecialDungeonDataAndTicket()->nValue1, offered) << used;
  }
  // With area 8 gone, the used-up area 7 is all that remains, and the answer is null.
  events.Datas.pop_back();
  EXPECT_FALSE(events.GetSpecialDungeonDataAndTicket());
}

// A bonus is announced before it begins: 24 hours ahead by the configuration, or 6 hours ahead for
// the dungeon event, whose nValue2 is 6. The count takes in just those that run now, so it stays 0
// during the notice.
TEST_F(ServerEvents, BonusesAreAnnouncedAndCounted) {
  const ConfigValues config{{"c_event_buff_notice", 24}};
  const TableFile rows("DataMain_EventBuff", R"([{"Index":2},{"Index":50},{"Index":999}])");
  const TableFile items("DataItem_Item", R"([{"index":900600,"system_efx_param1":30},{"index":903900}])");
  const std::int32_t start = 10 * day, end = 20 * day;
  GMEventDatas& events = *UserData::lGMEventDatas;
  events.Datas = {Event(HERO_EXP, start, end), Event(DUNGEON_OPEN, start, end), Event(HERO_EXP, start, end)};
  events.Datas[1]->nValue2 = 6;
  for (const Ptr<GMEventData>& event : events.Datas) event->FindBaseData();
  struct Case {
    std::int32_t now;
    bool isExpShown, isDungeonShown;
    std::int32_t count;
  };
  // The two events of one type are one bonus in two entries: both count.
  const Case cases[] = {{start - day - 1, false, false, 0},
                        {start - day, true, false, 0},
                        {start - 6 * hour, true, true, 0},
                        {start, true, true, 3},
                        {end, true, true, 3},
                        {end + 1, false, false, 0}};
  for (const Case& test : cases) {
    Clock::SetUtc(test.now);
    // The search goes by type, so asking with the third event finds the first one.
    EXPECT_EQ(events.GetBuffEventData(events.Datas[2]), test.isExpShown ? events.Datas[0] : nullptr) << test.now;
    EXPECT_EQ(events.GetBuffEventData(events.Datas[1]) != nullptr, test.isDungeonShown) << test.now;
    EXPECT_EQ(events.GetEventBuffCount(), test.count) << test.now;
  }

  events.Datas.clear();
  const auto item = Make<InventoryData>();
  item->ItemID = 900600;
  UserData::dInventoryDatas->SetData(item);
  // An item ends sooner than an event would: at 1000 an ExpireTime of 1000 is already over,
  // whereas an event still runs in its last second. The inventory holds this very object, so
  // changing it here is enough.
  for (const auto& [ends, isHeld] : {std::pair{0, false}, {1000, false}, {1001, true}}) {
    Clock::SetUtc(1000);
    item->ExpireTime = ends;
    // The event passed in serves for its type; the list is empty, and the bonus is made from the
    // held item, with 30 from system_efx_param1. It is returned even when the item has expired,
    // merely inactive.
    const auto bonus = events.GetBuffEventData(Event(EXP_BOOSTER, 0, 0));
    EXPECT_EQ(bonus->isActive(), isHeld) << ends;
    EXPECT_EQ(bonus->nValue1, 30);
    EXPECT_TRUE(bonus->sBuffBase);
    EXPECT_EQ(events.GetEventBuffCount(), isHeld ? 1 : 0) << ends;
  }
  EXPECT_FALSE(events.GetBuffEventData(Event(EXP_BOOSTER_BIG, 0, 0)));  // there is no such item
}
}  // namespace ServerEventsTests
