/*
 * Works out from the date alone which events run, and carries the player's rewards and counters
 * from one run to the next. A table of tracks gives the turns; Update rebuilds the account's list
 * from it, and for a run that is new or over it mails what was earned and then clears the records.
 * WelcomePlayer is for the first visit of a day and relies on that list, so Update has to come
 * first. Gifts of these steps end in MailGift, and progress is mostly held in the account's quest
 * counters.
 */
#include "standin/world/EventCalendar.h"

#include <algorithm>
#include <array>
#include <functional>
#include <map>
#include <set>
#include <utility>
#include <vector>

#include "core/time/ServerTime.h"
#include "data/general/DataMain_Config.h"
#include "data/item/DataItem_Item.h"
#include "data/item/DataItem_event_Pass.h"
#include "data/quest/DataQuest_Achievement.h"
#include "data/quest/DataQuest_Promotion_Mission.h"
#include "data/quest/QuestCategory.h"
#include "data/quest/QuestType.h"
#include "net/records/Account.h"
#include "net/records/Inventory.h"
#include "net/records/Mail.h"
#include "net/records/MiniGames.h"
#include "net/records/Quests.h"
#include "net/records/ServerEvents.h"
#include "net/requests/events/EventPages.h"
#include "standin/Account.h"
#include "standin/Habits.h"
#include "standin/world/Phrases.h"
#include "standin/world/QuestLedger.h"
#include "standin/world/SnowWorld.h"

namespace {
using EventType = _tagGMEVENT_TYPE;

/// What events are played and paid with, and the groups of prizes in the capsule machines.
enum EventThing : std::int32_t {
  jewelBox = 909009,
  seasonExp = 909023,
  ballot = 909024,
  snowball = 909030,
  die = 909031,
  chocolate = 909040,
  candy = 909041,
  seashell = 909042,
  laurel = 909043,
  luckyTicket = 909044,
  lanternTicket = 909045,
  featuredSummon = 10,
  premiumPass = 906300,
  capsulePrizes1 = 1100003,
  capsulePrizes2 = 1100031,
  capsulePrizes3 = 1100032
};

// The values are copied into the event as its four numbers. The daily gift is an item with its
// amount, mailed on each day on which the player comes while the event runs; item 0 means none.
struct PlannedEvent {
  EventType type;
  std::array<std::int32_t, 4> values{};
  std::int32_t dailyGift = 0, giftAmount = 0;
  EventType beside = EventType::NONE;  // runs along with it
};
// An event starts `firstDay` days into its turn and lasts to the turn's end: 14 days with a first
// day of 7 give a week of pause and then a week of event.
struct EventTrack {
  std::int32_t days;  // of each turn
  std::vector<PlannedEvent> turns;
  std::int32_t firstDay = 0;  // within the turn
};

const std::vector<EventTrack>& EventTracks() {
  using enum _tagGMEVENT_TYPE;
  // The position in this table is the schedule. Adding or removing a turn, or changing a length,
  // shifts what runs today, and a run that gets another first day counts as new, so the player's
  // progress in it is cleared. A type should stand in one place, since PlanOf takes the first it
  // finds.
  static const std::vector<EventTrack> tracks = {
      {35, {{EVENTPAGE_DRAVEL_PASS}}},
      {28, {{EVENTPAGE_CONSECUTIVE_LOGIN, {1}}}},
      {14, {{PICKUP_HERO_GACHA, {featuredSummon}}}, 7},
      // The silver vein; on the two days before, the next opening is announced
      {14, {{DUNGEON_OPEN, {90001, 48}}}, 2},
      // Quests
      {7,
       {{EVENTPAGE_AWAKENING},
        {EVENTPAGE_RUNARTHUR},
        {EVENTPAGE_SILVER},
        {EVENTPAGE_ARENA},
        {EVENTPAGE_RUNECHRISTMAS},
        {EVENTPAGE_GUILDSUBJUGAION},
        {EVENTPAGE_RUNEBONUS}}},
      {14,
       {{EVENTPAGE_NEWYEAR},
        {EVENTPAGE_HAPPYNEWYEAR},
        {EVENTPAGE_FAIRYREWARD},
        {EVENTPAGE_CHUSEOK},
        {EVENTPAGE_GET_HEROPIECE},
        {EVENTPAGE_KNIGHT_OF_THE_ROUND_TABLE, {0, 0, jewelBox}, jewelBox, 2}}},
      // Games. The two that draw turn by turn share a record, so they must not meet
      {7,
       {{EVENTPAGE_CAPSULEMACHINE, {1, capsulePrizes1, capsulePrizes2, capsulePrizes3}},
        {EVENTPAGE_EVENTGACHA, {1, 1, luckyTicket}, luckyTicket, 8},
        {EVENTPAGE_BINGO},
        {EVENTPAGE_MARBLE, {1, 1, die}, die, 6},
        {EVENTPAGE_EVENTGACHA_STORY, {1, 1, lanternTicket}, lanternTicket, 12},
        {EVENTPAGE_SNOW, {1, 1, snowball}, snowball, 30}}},
      // Shops
      {14,
       {{EVENTPAGE_VALENTINEDAY, {1, chocolate}, chocolate, 40},
        {EVENTPAGE_SECRETSHOP, {1}},
        {EVENTPAGE_WHITEDAY, {1, candy}, candy, 40},
        {EVENTPAGE_RIFTEVENT},
        {EVENTPAGE_SUMMER_SHOP, {1, seashell}, seashell, 40},
        {EVENTPAGE_TOURNAMENT_SHOP, {ballot, laurel}, ballot, 40, EVENTPAGE_TOURNAMENT},
        {EVENTPAGE_LIMITEDSALE}}},
      // Packages. Costume coins are always sold: the costume shop sends players here
      {28, {{EVENTPAGE_COSTUME_PACK}}},
      {7,
       {{EVENTPAGE_HAPPYNEWYEAR_PACKAGE},
        {EVENTPAGE_SKILLFAIRY_PACKAGE},
        {EVENTPAGE_CRYSTALSPECIAL_PACKAGE},
        {EVENTPAGE_SPRING_PACKAGE},
        {EVENTPAGE_RECOMMEND_PACK5},
        {EVENTPAGE_RECOMMEND_PACK6},
        {EVENTPAGE_SUMMER_PACK},
        {EVENTPAGE_CHUSEOK_PACK},
        {EVENTPAGE_HALLOWEEN_PACK},
        {EVENTPAGE_1ST_ANNIV_PACK},
        {EVENTPAGE_BLACKFRIDAY_PACK},
        {EVENTPAGE_CHRISTMAS_PACK},
        {EVENTPAGE_NEWYEAR_PACK},
        {EVENTPAGE_VALENTINE_PACK},
        {EVENTPAGE_WINTER_PACK},
        {EVENTPAGE_WHITEDAY_PACK},
        {EVENTPAGE_CHERRYBLOSSOM_PACK},
        {EVENTPAGE_MAY_PACK},
        {EVENTPAGE_JUNE_PACK},
        {EVENTPAGE_DANO_PACK},
        {EVENTPAGE_JULY_PACK}}},
      {7,
       {{EVENTPAGE_MONTHLY_PACKAGE},
        {EVENTPAGE_SPIRITSTONE_PACK},
        {EVENTPAGE_SUMMON_PACK},
        {EVENTPAGE_AP_PACK},
        {EVENTPAGE_MIRROR_PACK},
        {EVENTPAGE_SILVER_PACK},
        {EVENTPAGE_CRYSTAL_PACK},
        {EVENTPAGE_RUNE_UNEQUIP_PACK},
        {EVENTPAGE_RUNE_PACK},
        {EVENTPAGE_SKILLFAIRY_PACK2}}},
      // Half the price at the weekend
      {7, {{AP_PRICE, {50}}, {RUNE_UNEQUIP_PRICE, {50}}}, 5}};
  return tracks;
}

PlannedEvent PlanOf(EventType type) {
  for (const EventTrack& track : EventTracks())
    for (const PlannedEvent& plan : track.turns)
      if (plan.type == type) return plan;
  // For a type that has no turn of its own, such as one that just runs beside another, all values
  // are zero.
  return {type};
}

/// Numbers of the calendar's events begin here; those below are somebody else's and stay.
constexpr std::int32_t firstOfCalendar = 100'000;
constexpr std::int32_t listedAfter = 120;  // seconds, with lateEvents

/// The first Monday of 1970 begins in the region.
std::int32_t CalendarOrigin() { return 4 * secondsPerDay - UtilFunction::GetResionOffSetTime() * 3600; }
// Day 0 is a Monday, so a track of 7 days turns on Mondays, and one with a first day of 5 begins
// on Saturday.
std::int32_t CalendarDay(std::int32_t time) { return (time - CalendarOrigin()) / secondsPerDay; }

Ptr<GMEventData> MakeEvent(EventType type, std::int32_t index, std::int32_t start, std::int32_t seconds) {
  const auto event = Make<GMEventData>();
  event->nType = type;
  event->nIndex = index;
  event->nStartDate = start;
  // The end is the last second that still belongs to the event: a start of 1000 and 100 seconds
  // give 1099. Running therefore compares with both ends included.
  event->nEndDate = start + seconds - 1;
  const auto values = PlanOf(type).values;
  // Turns the array into a tuple, so that its four values can be assigned at once.
  std::tie(event->nValue1, event->nValue2, event->nValue3, event->nValue4) = std::tuple_cat(values);
  return event;
}

/// Also those that are yet to begin in their turn. `rounds` later, each event runs again.
std::vector<Ptr<GMEventData>> EventsOfDay(std::int32_t day, std::int32_t rounds = 0) {
  std::vector<Ptr<GMEventData>> events;
  for (const EventTrack& track : EventTracks()) {
    // For day 30 in a track of 14 days with a first day of 7, the turn is 2 and the event begins
    // on day 35, still five days ahead. Adding whole rounds of turns leads to the same plan, so
    // with six turns of 7 days one round is 42 days.
    const std::int32_t turn = day / track.days + rounds * std::ssize(track.turns),
                       first = turn * track.days + track.firstDay;
    const PlannedEvent& plan = track.turns[static_cast<std::size_t>(turn) % track.turns.size()];
    // The index is made of the type and the first day: it stays the same throughout a run and
    // differs in the next. Update tells by it whether a run is new.
    for (const EventType type : {plan.type, plan.beside})
      if (type != EventType::NONE)
        events.push_back(MakeEvent(type, std::int32_t(type) * firstOfCalendar + first,
                                   CalendarOrigin() + first * secondsPerDay,
                                   (track.days - track.firstDay) * secondsPerDay));
    // Its first match has begun the day before: the last day is left to the champion.
    if (plan.beside == EventType::EVENTPAGE_TOURNAMENT) events.back()->nStartDate -= secondsPerDay;
  }
  return events;
}

using EventCalendar::MailGift;
bool IsEventRunning(const Account& account, EventType type) { return EventCalendar::Running(account, type) != nullptr; }

std::string SpendingKey(_tagQUESTCATEGORY category) {
  return Net::GetQuestValueKey(std::int32_t(category), 0, 0, 0, 0);
}

/// The experience of season quests that were done and not taken. Those of a week together earn some more.
std::int32_t ExpLeftInQuests(Account& account) {
  // Counts the quests found done so far, for each pair of category check and tab.
  std::map<std::pair<std::int32_t, std::int32_t>, std::int32_t> doneInPart;
  std::int32_t left = 0;
  for (const auto& [index, row] : DataQuest_Achievement::Instance()->GetResEnumerator()) {
    const stDataQuest_Achievement& quest = row->excelData;
    if (EventType(quest.event_check) != EventType::EVENTPAGE_DRAVEL_PASS ||
        _tagQUESTTYPE(quest.type) != _tagQUESTTYPE::ONCE_QUEST || account.dOnceQuestDatas->Datas.Has(index))
      continue;
    // A reference into the map, so the increase at the end of the loop is seen by later quests of
    // the same part.
    std::int32_t& done = doneInPart[{quest.mission_category_check, quest.mission_tap}];
    const bool isForAll = _tagQUESTCATEGORY(quest.category) == _tagQUESTCATEGORY::EVENT_QUEST_CLEAR_COUNT;
    // A quest that asks for other quests to be cleared also gets those found done in this loop: a
    // counter of 3 and 2 found here satisfy a requirement of 5. This works for rows that come
    // after the ones they count.
    if (QuestLedger::CounterOf(account, *row).Count + (isForAll ? done : 0) < quest.require) continue;
    left += quest.count;
    ++done;
  }
  return left;
}

/// What was earned in the season pass and not taken. The premium pass stays in the bag, without its time.
void MailRestOfPass(Account& account) {
  if (Habits::leftRewards) return;
  const EventDravelPassData& pass = *account.sEventDravelPassData;
  const std::int32_t earned = account.Amount(seasonExp) + ExpLeftInQuests(account);
  const Ptr<InventoryData> premium = account.Entry(premiumPass);
  // Reads the time and clears it in one step, so the pass counts as premium for this season and no
  // longer for the next.
  const bool isPremium = premium && std::exchange(premium->ExpireTime, 0) > 0;
  for (const auto& [level, row] : DataItem_event_Pass::Instance()->GetResEnumerator()) {
    const stDataItem_event_Pass& step = row->excelData;
    // Levels are judged by the total experience, including that of quests not yet taken.
    if (earned < step.pass_need_exp) continue;
    constexpr const char* reason = "Left for you in the last season's pass.";
    // Levels up to the stored one have been taken. If 7 is reached and 5 was the last taken, the
    // rewards of 6 and 7 are sent; the special rewards have a mark of their own.
    if (level > pass.nGetNormalRewardLevel) MailGift(account, step.normal_reward, step.normal_reward_amount, reason);
    if (isPremium && level > pass.nGetSpecialRewardLevel)
      MailGift(account, step.special_reward, step.special_reward_amount, reason);
  }
}

using Rest = std::map<std::int32_t, std::int32_t>;
void MailRest(Account& account, const Rest& rest) {
  if (Habits::leftRewards) return;
  for (const auto& [item, amount] : rest) MailGift(account, item, amount, "Earned in an event that is over.");
}

/// What was earned in quests for a whole event and not taken, one mail for each thing. What is sent counts as claimed
/// for the event's last quest. Days were paid as they came, and the season pass has a rest of its own.
void MailRestOfQuests(Account& account, const std::function<bool(EventType)>& isOver) {
  using enum _tagQUESTCATEGORY;
  Rest rest;
  // How many quests of each event are paid by this pass.
  std::map<EventType, std::int32_t> sent;
  for (const auto& [index, row] : DataQuest_Achievement::Instance()->GetResEnumerator()) {
    const stDataQuest_Achievement& quest = row->excelData;
    const auto event = EventType(quest.event_check);
    const auto category = _tagQUESTCATEGORY(quest.category);
    if (event <= EventType::NONE || event == EventType::EVENTPAGE_DRAVEL_PASS || !isOver(event) ||
        _tagQUESTTYPE(quest.type) != _tagQUESTTYPE::ONCE_QUEST || category == CONSECUTIVE_LOGIN ||
        category == TOTAL_LOGIN_HNY)
      continue;
    // The counter is raised for good, so that IsRewardDue sees the quests just paid as cleared: a
    // count of 4 and 2 paid here meet a requirement of 6. ForgetQuests removes the counter
    // afterwards.
    if (category == EVENT_QUEST_CLEAR_COUNT && sent[event] > 0)
      QuestLedger::CounterOf(account, *row).Count += sent[event];
    // Without a stored counter there was no progress, and the quest is passed over.
    if (!account.dOnceQuestValueDatas->Datas.Has(row->valueKey) || !QuestLedger::IsRewardDue(account, *row)) continue;
    rest[quest.rewarditem] += quest.count;
    ++sent[event];
  }
  MailRest(account, rest);
}

void ForgetQuests(Account& account, const std::function<bool(EventType)>& isOver) {
  // Has to come first, since the records and counters removed below are what shows which rewards
  // are due.
  MailRestOfQuests(account, isOver);
  for (const auto& [index, row] : DataQuest_Achievement::Instance()->GetResEnumerator()) {
    const auto event = EventType(row->excelData.event_check);
    // Quests that belong to no event are left alone.
    if (event <= EventType::NONE || !isOver(event)) continue;
    account.dOnceQuestDatas->Datas.Remove(index);
    const Ptr<QuestValueData> counter = account.dOnceQuestValueDatas->GetData(row->valueKey);
    if (event != EventType::EVENTPAGE_CONSECUTIVE_LOGIN)
      account.dOnceQuestValueDatas->Datas.Remove(row->valueKey);
    else if (counter)
      counter->Flow = 0;  // the player's days in a row go on, and are rewarded anew
  }
}

void ForgetLastRun(Account& account, const GMEventData& event) {
  using enum _tagGMEVENT_TYPE;
  // Must run before the quests are forgotten and before the pass and its experience are reset
  // below, because it reckons with all three.
  if (event.nType == EVENTPAGE_DRAVEL_PASS) MailRestOfPass(account);
  ForgetQuests(account, [&event](EventType type) { return type == event.nType; });
  switch (event.nType) {
    case EVENTPAGE_CONSECUTIVE_LOGIN: account.sCharacterData->ConsecutiveLoginEventID = event.nValue1; break;
    case EVENTPAGE_NEWYEAR: account.sCharacterData->EventHeroSN = 0; break;
    case EVENTPAGE_CAPSULEMACHINE:
      *account.sCapsuleMachineData = {};
      // CountSpending fills this counter while the machine runs; removing it makes the next run
      // count from zero.
      account.dOnceQuestValueDatas->Datas.Remove(SpendingKey(_tagQUESTCATEGORY::CRYSTAL_USE_TOTAL));
      break;
    case EVENTPAGE_EVENTGACHA: *account.sEventGachaData = {}; break;
    case EVENTPAGE_EVENTGACHA_STORY:
      *account.sEventGachaData = {};
      // Update calls this both for a run that is new and for one that has ended, and the end date
      // tells them apart.
      if (event.nEndDate >= Account::Now()) account.sEventGachaData->nFlow = 0;  // the player begins the story
      break;
    case EVENTPAGE_MARBLE: *account.sEventMarbleData = {}; break;
    case EVENTPAGE_TOURNAMENT:
      account.lEventTournamentDatas->Datas.clear();
      account.lEventTournamentCharDatas->Datas.clear();
      break;
    case EVENTPAGE_DRAVEL_PASS:
      *account.sEventDravelPassData = {};
      // Takes whatever is left, so experience doesn't carry over into the next season.
      account.Take(seasonExp, account.Amount(seasonExp));
      break;
    default: break;
  }
}

/// The story's tickets are found in a dungeon of its own. Between two runs the next one is announced.
void OpenLanternPath(Account& account) {
  // The days must match a full round of the track of games, six turns of 7 days. Then the search
  // below meets the story once at the latest on its last day.
  constexpr std::int32_t area = 90007, daysBetweenRuns = 42;
  const auto storyIn = [](const std::vector<Ptr<GMEventData>>& events) {
    const auto found = std::ranges::find(events, EventType::EVENTPAGE_EVENTGACHA_STORY,
                                         [](const auto& event) { return event->nType; });
    return found == events.end() ? nullptr : *found;
  };
  auto& events = account.lGMEventDatas->Datas;
  // A story already in the list is preferred to one worked out from the calendar, so the dungeon
  // follows its dates.
  Ptr<GMEventData> story = storyIn(events);
  const std::int32_t today = CalendarDay(Account::Now());
  for (std::int32_t later = 1; !story && later <= daysBetweenRuns; ++later) story = storyIn(EventsOfDay(today + later));
  if (!story) return;
  const std::int32_t start = story->nStartDate, end = story->nEndDate;
  // The end is inclusive, so one second is added to get the length back. The index lies in the
  // calendar's range, which makes Update drop this event and build it anew each time.
  events.push_back(MakeEvent(EventType::DUNGEON_OPEN, firstOfCalendar + area, start, end - start + 1));
  // MakeEvent has filled in the plan of the silver vein, which has the same type; both values have
  // to be replaced.
  events.back()->nValue1 = area;
  events.back()->nValue2 = daysBetweenRuns * 24;  // the hours of notice
}

// --- Coming on a new day

void MailQuestReward(Account& account, const stDataQuest_Achievement& quest, const std::string& reason) {
  MailGift(account, quest.rewarditem, quest.count, reason);
  // The two further rewards stand at 1 and 2. Empty ones have no item, and MailGift passes over
  // them.
  for (const int i : {1, 2}) MailGift(account, quest.sub_reward[i], quest.sub_reward_count[i], reason);
}
void MailLoginReward(Account& account, _tagQUESTCATEGORY category, std::int32_t day, const std::string& reason) {
  for (const auto& [index, row] : DataQuest_Achievement::Instance()->GetResEnumerator())
    if (row->excelData.category == std::int32_t(category) && row->excelData.flow == day)
      MailQuestReward(account, row->excelData, reason);
}

QuestValueData& DaysCounter(QuestValueDatas& values, const std::string& key) {
  // A missing counter is created on first use, so callers can add to the result at once. The
  // reference is to the object held in `values`.
  if (!values.Datas.Has(key)) values.Datas.Set(key, Make<QuestValueData>(key));
  return **values.Datas.Find(key);
}
QuestValueData& DaysCounter(Account& account, _tagQUESTCATEGORY category) {
  return DaysCounter(*account.dOnceQuestValueDatas,
                     DataQuest_AchievementRow::ValueKey(std::int32_t(category), 0, 0, 0, 0));
}

/// Each length of a row within the event is rewarded once; Flow is the longest.
bool CountDaysInARow(Account& account, bool cameYesterday) {
  constexpr std::int32_t rewards = 5;
  QuestValueData& row = DaysCounter(account, _tagQUESTCATEGORY::CONSECUTIVE_LOGIN);
  // Counted even when no event runs, so the row is already there when one begins.
  row.Count = cameYesterday ? row.Count + 1 : 1;
  const Ptr<GMEventData> event = EventCalendar::Running(account, EventType::EVENTPAGE_CONSECUTIVE_LOGIN);
  if (!event) return false;
  // Days before the event don't count: with 12 days in a row and an event that began two days ago,
  // the length is 3.
  const std::int32_t length = std::min(row.Count, CalendarDay(Account::Now()) - CalendarDay(event->nStartDate) + 1);
  // After a break the count starts from 1 again, and nothing is paid until it exceeds the longest
  // row already paid. If that was 3, the next reward comes with the fourth day.
  if (length <= row.Flow || length > rewards) return false;
  row.Flow = length;
  MailLoginReward(account, _tagQUESTCATEGORY::CONSECUTIVE_LOGIN, row.Flow, "For coming day after day.");
  return true;
}

void WelcomeBack(Account& account, std::int32_t daysAway) {
  std::int32_t& end = account.sCharacterData->WelcomBackEventExpireTime;
  const bool hasReturned = daysAway >= DataMain_Config::GetConfigInt("c_returnreward_limit");
  // Returning opens a week of welcome gifts; later visits within that week go on counting without
  // opening a new one.
  if (hasReturned) end = Account::Now() + 7 * secondsPerDay;
  if (end <= Account::Now()) return;
  QuestValueData& days = DaysCounter(account, _tagQUESTCATEGORY::TOTAL_LOGIN_WELCOMBACK);
  // A new return starts at the first day's gift, whatever an earlier one had reached.
  days.Count = hasReturned ? 1 : days.Count + 1;
  MailLoginReward(account, _tagQUESTCATEGORY::TOTAL_LOGIN_WELCOMBACK, days.Count, "Welcome back!");
}

/// Quests that ask for nothing but coming. The days of an event's calendar have no button: their rewards are sent.
void CountLoginQuests(Account& account) {
  using enum _tagQUESTCATEGORY;
  // Several quests may share one counter, as when they ask for different numbers of days. The set
  // lets a visit raise it once and not for each row.
  std::set<std::string> counted;
  for (const auto& [index, row] : DataQuest_Achievement::Instance()->GetResEnumerator()) {
    const stDataQuest_Achievement& quest = row->excelData;
    const auto category = _tagQUESTCATEGORY(quest.category);
    const bool isOfCalendar = category == TOTAL_LOGIN_HNY;
    // The comparison takes in whatever lies between these two categories, so it depends on their
    // order in the enum.
    if (!isOfCalendar && category != FIRST_LOGIN &&
        (category < FIRST_LOGIN_AWAKENING || category > FIRST_LOGIN_GRADEUP6))
      continue;
    // Days before an event has started or after it has ended don't count for its quests.
    if (quest.event_check > 0 && !IsEventRunning(account, EventType(quest.event_check))) continue;
    const bool isDaily = _tagQUESTTYPE(quest.type) == _tagQUESTTYPE::DAILY_QUEST;
    QuestValueData& days =
        DaysCounter(isDaily ? *account.dDailyQuestValueDatas : *account.dOnceQuestValueDatas, row->valueKey);
    if (counted.insert(row->valueKey).second) ++days.Count;
    // Compares for equality and not for at least, so the gift is sent on the visit that reaches
    // the number and not on those after it.
    if (isOfCalendar && days.Count == quest.require) MailQuestReward(account, quest, "A gift of the festival.");
  }
}

void AdvancePromotions(Account& account) {
  constexpr std::int32_t days = 5;
  auto& missions = account.lPromotionMissionData->Datas;
  // Done before the days are advanced: what remains has at most four logins, so the day used to
  // look up the reward doesn't exceed five.
  std::erase_if(missions, [](const auto& mission) {
    return mission->LoginCount >= days || mission->ExpireTime < Account::Now() ||
           !DataQuest_Promotion_Mission::Instance()->GetResource(mission->MissionID);  // an earlier version had more
  });
  for (const Ptr<PromotionMissionData>& mission : missions) EventCalendar::BeginNextDay(account, *mission);
}

/// What was bought as a daily share is owed for each of its days, also for those on which the player didn't come.
void MailShares(Account& account, std::int32_t daysAway) {
  const std::int32_t today = CalendarDay(Account::Now());
  for (const auto& [serial, held] : account.dInventoryDatas->Datas) {
    // Counts the days since the last visit, up to the day on which the offer ends. With today 100,
    // three days away and an end on day 99, that is 99 - 97 = 2; with an end on day 120 it is 3.
    // An offer that ended before the last visit gives nothing.
    const std::int32_t due = std::min(CalendarDay(held->ExpireTime), today) - (today - daysAway);
    // An item without an end isn't a share, and the row is looked up just when something is due.
    const auto item = held->ExpireTime > 0 && due > 0 ? DataItem_Item::Instance()->GetResource(held->ItemID) : nullptr;
    if (item && item->excelData.system_efx == "Cash_monthly_crystal")
      MailGift(account, item->excelData.system_efx_param[2], item->excelData.system_efx_param[1] * due,
               "A daily gift from your monthly offer.");
    // The parameters stand the other way round than above: here the item comes first and then the
    // amount.
    if (item && item->excelData.system_efx == "Cash_split_offer")
      MailGift(account, item->excelData.system_efx_param[1], item->excelData.system_efx_param[2] * due,
               "A daily gift from your package.");
  }
}

void MailDailyThings(Account& account) {
  // The list also holds events that are yet to begin, hence the check. An event without a gift
  // passes item 0, which MailGift ignores.
  for (const Ptr<GMEventData>& event : account.lGMEventDatas->Datas)
    if (const PlannedEvent plan = PlanOf(event->nType); IsEventRunning(account, plan.type))
      MailGift(account, plan.dailyGift, plan.giftAmount, "For today's event.");
}

void SetUpWheel(CharacterData& character) {
  constexpr std::size_t spins = 3;
  // Adds just what is lacking, so calling it every day doesn't lengthen the list.
  while (character.lItemDrawDatas->Datas.size() < spins) {
    character.lItemDrawDatas->Datas.push_back(Make<ItemDrawData>());
    character.lItemDrawDatas->Datas.back()->nType = 1;
  }
}
}  // namespace

void EventCalendar::Update(Account& account) {
  SnowWorld::PaySeason(account);
  auto& events = account.lGMEventDatas->Datas;
  // A copy of the pointers, since the list itself is rebuilt below and both states are compared
  // afterwards.
  const std::vector<Ptr<GMEventData>> before = events;
  // Events of the calendar are all taken out, as they are worked out again; others stay until
  // their end.
  std::erase_if(events,
                [](const auto& event) { return event->nIndex >= firstOfCalendar || event->nEndDate < Account::Now(); });
  for (const Ptr<GMEventData>& event : EventsOfDay(CalendarDay(Account::Now()))) {
    // An event that runs by other means keeps its place, so the same type isn't listed twice at
    // once.
    if (IsEventRunning(account, event->nType)) continue;  // switched on
    events.push_back(event);
    // The same index means the same run, whose progress must stay. This makes it harmless to call
    // Update many times a day.
    if (std::ranges::none_of(before, [&](const auto& old) { return old->nIndex == event->nIndex; }))
      ForgetLastRun(account, *event);
  }
  // What has ended is forgotten already now: a later run may begin while the player is in the game, and the client
  // then goes by what the login has told. The snowball fight has seasons of its own, which its page begins.
  const auto isOver = [&events](EventType type) {
    // Looks at the rebuilt list, in which an event that is yet to begin counts as not over.
    return std::ranges::none_of(events, [type](const auto& event) { return event->nType == type; });
  };
  // Also reaches events that weren't in the former list, such as those that came and went while
  // the player was away.
  ForgetQuests(account, isOver);
  for (const Ptr<GMEventData>& old : before)
    if (isOver(old->nType)) ForgetLastRun(account, *old);
  // Comes last because it searches the finished list for the story.
  OpenLanternPath(account);
}

Ptr<GMEventDatas> EventCalendar::Listed(const Account& account) {
  const auto told = Make<GMEventDatas>();
  // Taken from the player's day mark and not from the clock, so the list doesn't change at
  // midnight before his day has been turned.
  const std::int32_t today = CalendarDay(account.sCharacterData->DailyInitGMTime);  // as long as it lasts for him
  if (Habits::eventRuns)
    for (const std::int32_t rounds : {-1, 1})
      std::ranges::copy(EventsOfDay(today, rounds), std::back_inserter(told->Datas));
  std::ranges::copy(account.lGMEventDatas->Datas, std::back_inserter(told->Datas));
  if (Habits::lateEvents)
    std::erase_if(told->Datas, [now = Account::Now()](const Ptr<GMEventData>& event) {
      // Leaves out an event during its first 120 seconds. The account's own list still has it, so
      // Running finds it at once.
      return event->nStartDate <= now && now < event->nStartDate + listedAfter;
    });
  // A season ends in the night after the next, until that is true.
  const std::int32_t tomorrow = CalendarOrigin() + (today + 1) * secondsPerDay, end = tomorrow + secondsPerDay - 1;
  for (Ptr<GMEventData>& event : told->Datas) {
    if (!Habits::seasonEnd || event->nType != EventType::EVENTPAGE_DRAVEL_PASS || event->nStartDate >= tomorrow ||
        event->nEndDate <= end)
      continue;
    // The pointer is shared with the account's list. Without a copy the changes below would
    // shorten the real season.
    event = event->Clone();
    event->nEndDate = end;
    // Gives the shortened season another index on each day, while the account's event keeps its
    // own.
    event->nIndex += today;
  }
  return told;
}

// Null means that no event of the type runs now, even if one is listed for later.
Ptr<GMEventData> EventCalendar::Running(const Account& account, _tagGMEVENT_TYPE type) {
  for (const Ptr<GMEventData>& event : account.lGMEventDatas->Datas)
    if (event->nType == type && event->nStartDate <= Account::Now() && Account::Now() <= event->nEndDate) return event;
  return nullptr;
}

Ptr<GMEventData> EventCalendar::SwitchOn(Account& account, _tagGMEVENT_TYPE type, std::int32_t seconds) {
  auto& events = account.lGMEventDatas->Datas;
  // Also removes the calendar's event of that type, so the new one stands alone.
  std::erase_if(events, [&](const Ptr<GMEventData>& event) { return event->nType == type; });
  // Started 120 seconds back, so that Listed doesn't hold it back; the same time is added to the
  // length. With 3600 seconds the end is still now + 3599. The plain type as index lies below the
  // calendar's numbers, which makes Update keep it.
  return events.emplace_back(MakeEvent(type, std::int32_t(type), Account::Now() - listedAfter, seconds + listedAfter));
}

bool EventCalendar::WelcomePlayer(Account& account, std::int32_t away) {
  constexpr std::int32_t cycle = 28;
  // Counts changes of the calendar day and not spans of 24 hours: two hours away across midnight
  // are one day.
  const std::int32_t daysAway = CalendarDay(Account::Now()) - CalendarDay(Account::Now() - away);
  const std::int32_t logins = ++DaysCounter(account, _tagQUESTCATEGORY::TOTAL_LOGIN).Count;
  // The gifts repeat after 28 visits: visit 28 gets the gift of day 28, visit 29 that of day 1.
  // Days without a visit don't move it on.
  MailLoginReward(account, _tagQUESTCATEGORY::TOTAL_LOGIN, (logins - 1) % cycle + 1, "Your gift of the day.");
  WelcomeBack(account, daysAway);
  CountLoginQuests(account);
  AdvancePromotions(account);
  MailDailyThings(account);
  MailShares(account, daysAway);
  SetUpWheel(*account.sCharacterData);
  // Exactly one day away continues the row; with none or several it begins again.
  return CountDaysInARow(account, daysAway == 1);
}

void EventCalendar::ClosePagesForNewcomers(Account& account) {
  struct Page {
    _tagEVENT_TYPE type;
    std::int32_t firstQuest, lastQuest;
  };
  constexpr Page pages[] = {{_tagEVENT_TYPE::EVENT_GRADEUP6_2, 80200, 80205},
                            {_tagEVENT_TYPE::EVENT_TOWER, 79532, 79541},
                            {_tagEVENT_TYPE::EVENT_HEROMIXMASTER, 79982, 79985}};
  Rest rest;
  for (const auto& [type, first, last] : pages) {
    // While a page is still open for this player, his rewards remain his to take.
    if (Account::Now() < Net::EndForNewcomers(type, account.sCharacterData->RegDate)) continue;
    for (std::int32_t index = first; index <= last; ++index) {
      const auto quest = DataQuest_Achievement::Instance()->GetResource(index);
      // Quests already taken or closed are skipped, so a second call sends nothing twice.
      if (!quest || account.dOnceQuestDatas->Datas.Has(index)) continue;
      if (QuestLedger::IsRewardDue(account, *quest)) rest[quest->excelData.rewarditem] += quest->excelData.count;
      // Marked as completed whether or not a reward was due, which closes the quest for good.
      const auto closed = Make<QuestData>();
      closed->QuestIndex = index;
      closed->CompleteDate = Account::Now();
      account.dOnceQuestDatas->Datas.Set(index, closed);
    }
  }
  MailRest(account, rest);
}

void EventCalendar::BeginNextDay(Account& account, PromotionMissionData& mission) {
  // Raised before the lookup, since the rewards are numbered from day 1. A mission must have days
  // left when this is called.
  const std::int32_t day = ++mission.LoginCount;
  if (const auto row = DataQuest_Promotion_Mission::Instance()->GetResource(mission.MissionID))
    MailGift(account, row->excelData.Mission_Day_Reward[day], row->excelData.Mission_Day_Count[day],
             "For your promoted hero.");
}

void EventCalendar::MailGift(Account& account, std::int32_t itemID, std::int32_t amount, const std::string& reason) {
  // Tables use 0 for no reward, so callers can pass their entries on unchecked.
  if (itemID <= 0) return;
  const auto item = DataItem_Item::Instance()->GetResource(itemID);
  if (amount > 1 && item && _tagITEMTYPE(item->excelData.type) == _tagITEMTYPE::RUNE) {
    // Three runes become three mails. The inner call has an amount of 1 and so doesn't come back
    // to this branch.
    for (; amount > 0; --amount) MailGift(account, itemID, 1, reason);  // a mail gives one
    return;
  }
  const auto gift = Make<MailData>();
  gift->MailSN = account.NewSerial();
  gift->MailType = _tagMAILTYPE::GIFT;
  gift->ItemID = itemID;
  // An amount of zero or less still sends one piece.
  gift->ItemAmount = std::max(amount, 1);
  gift->SendDate = Account::Now();
  gift->ExpireTime = Account::Now() + 30 * secondsPerDay;
  gift->SenderName = "Cendral";
  gift->Context = World::InPlayersLanguage(account, reason);
  account.lMailDatas->Datas.push_back(gift);
}

void EventCalendar::SkipWelcome(Account& account) {
  CharacterData& character = *account.sCharacterData;
  // For an account that has not had a day yet; for others this does nothing.
  if (character.DailyInitGMTime != 0) return;
  // With both marks set, the next Turn on the same day doesn't take it for a new one and welcome
  // the player again.
  character.DailyInitGMTime = character.WeeklyInitGMTime = Account::Now();
  // A copy, put back at the end: the gifts of this first visit vanish, but the visit itself stays
  // counted.
  const auto mails = account.lMailDatas->Datas;
  Update(account);
  WelcomePlayer(account, 0);
  account.lMailDatas->Datas = mails;
}

void EventCalendar::CountSpending(Account& account, std::int32_t itemID, std::int32_t amount) {
  using enum _tagQUESTCATEGORY;
  // Action points are counted at any time, crystals just while the capsule machine runs, and other
  // things not at all.
  if (_tagITEMID(itemID) == _tagITEMID::AP)
    QuestLedger::Count(account, SPEND_AP_TOTAL, 0, amount);
  else if (_tagITEMID(itemID) == _tagITEMID::GEM && IsEventRunning(account, EventType::EVENTPAGE_CAPSULEMACHINE))
    DaysCounter(*account.dOnceQuestValueDatas, SpendingKey(CRYSTAL_USE_TOTAL)).Count += amount;
}
