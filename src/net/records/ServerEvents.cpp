/*
 * Decides which events of the server are open now, when their windows lie and what the list of
 * bonuses shows. An event has dates and, optionally, hours of the day; FindWindow turns such hours
 * into two moments, for the check of the present as well as for the whole schedule. The lookups of
 * GMEventDatas mostly go through Find and take the first match in the order of the list. Bonus
 * items of the player join in as events made up on the spot, whose end is that of the item.
 * Results depend on the server's clock and, for items and tickets, on UserData, so they hold just
 * for the moment.
 */
#include "net/records/ServerEvents.h"

#include <algorithm>

#include "core/Saturated.h"
#include "core/time/ServerTime.h"
#include "data/general/DataMain_Config.h"
#include "data/general/DataMain_EventBuff.h"
#include "data/item/DataItem_Item.h"
#include "data/stage/DataStage_AreaBase.h"
#include "net/records/Inventory.h"
#include "net/records/StageProgress.h"
#include "net/session/UserData.h"

using NetworkModule::UserData;
using enum _tagGMEVENT_TYPE;

namespace {
constexpr std::int64_t hour = 3600, day = 24 * hour;
constexpr std::size_t mostWindows = 10'000;  // more is no schedule

struct BonusItem {
  _tagGMEVENT_TYPE type;
  std::int32_t item;
};
// Ties each type made by the client to the item that grants it. GetBuffEventData and
// GetEventBuffCount both go by this table.
constexpr BonusItem bonusItems[] = {
    {EXP_BOOSTER, 900'600}, {EXP_BOOSTER_LIGHT, 900'604}, {EXP_BOOSTER_BIG, 900'605}, {RUNE_UNEQUIP_FREE, 903'900}};

/// The window that opens on a day; none for hours that no clock shows.
bool FindWindow(const DateTime& midnight, const TimeData& hours, DateTimeData& window) {
  const auto isHour = [](std::int32_t number) { return number >= 0 && number < 24; };
  if (!isHour(hours.nStartHour) || !isHour(hours.nEndHour)) return false;
  // A start later than the end means that the window runs into the next day.
  const std::int64_t nextDay = hours.nStartHour > hours.nEndHour ? day : 0;
  window.sStartTime = midnight.Plus(hours.nStartHour * hour);
  // The end hour counts in full. Hours 22 to 2 last from 22:00:00 to 02:59:59 of the next day,
  // 79,200 to 97,199 seconds after midnight; 9 to 9 is the one hour from 09:00:00 to 09:59:59.
  window.sEndTime = midnight.Plus(nextDay + (hours.nEndHour + 1) * hour - 1);
  return true;
}

/// When the player's item ends; 0: there is none, or it has ended.
std::int32_t EndOf(std::int32_t itemId) {
  const Ptr<InventoryData> item = UserData::dInventoryDatas->GetDataByItemID(itemId);
  // An item that has run out may still be held, so its time is compared and not just its presence.
  return item && item->ExpireTime > UtilFunction::GetNowGmTimeSecond() ? item->ExpireTime : 0;
}

/// How long before its start an event is announced, in seconds.
std::int64_t NoticeTime(const GMEventData& event) {
  // A dungeon brings its own notice in hours; other types share the one of the configuration.
  if (event.nType == DUNGEON_OPEN) return Saturated(std::int64_t{event.nValue2} * hour);
  return DataMain_Config::GetConfigInt("c_event_buff_notice") * hour;
}

bool IsSameBonus(const GMEventData& a, const GMEventData& b) {
  // The area sets dungeons apart and the mode sets AP prices apart; without them, two that run
  // over the same dates would pass for one bonus.
  return a.nType == b.nType && a.nStartDate == b.nStartDate && a.nEndDate == b.nEndDate &&
         (a.nType != DUNGEON_OPEN || a.nValue1 == b.nValue1) && (a.nType != AP_PRICE || a.nValue2 == b.nValue2);
}
}  // namespace

void GMEventData::fields(Wire& w) {
  w(nType)(nIndex)(nStartDate)(nEndDate)(nWeekday)(nValue1)(nValue2)(nValue3)(nValue4)(lOpenTimeDatas);
  if (w.IsReading()) FindBaseData();
}

void GMEventData::FindBaseData() {
  const auto row = [](std::int64_t key) {
    return DataMain_EventBuff::Instance()->GetResource(static_cast<std::int32_t>(key));
  };
  // A price for a single mode has a row of its own: mode 3 looks for 30,012. Mode 0 goes straight
  // to the row of the type below.
  if (nType == AP_PRICE && nValue2 > 0) sBuffBase = row(nValue2 * std::int64_t{10'000} + 12);
  // Area 7 looks for row 500,007. If there is none, the row of the type steps in.
  if (nType == DUNGEON_OPEN) sBuffBase = row(500'000 + std::int64_t{nValue1});
  if (!sBuffBase) sBuffBase = row(static_cast<std::int32_t>(nType));
}

bool GMEventData::isStarted() const {
  const std::int32_t now = UtilFunction::GetNowGmTimeSecond();
  // Both dates belong to the event, so it still runs in the second of nEndDate.
  return nStartDate <= now && now <= nEndDate;
}

bool GMEventData::isActive() const {
  if (!isStarted()) return false;
  // Without hours the dates alone decide.
  if (lOpenTimeDatas->Datas.empty()) return true;
  const DateTime now = UtilFunction::GetNowGmTime(), today = now.Midnight();
  for (const Ptr<TimeData>& hours : lOpenTimeDatas->Datas)
    for (const DateTime& midnight : {today, today.Plus(-day)}) {  // yesterday's may last past midnight
      // At 01:30, hours 22 to 2 fail for today, whose window begins at 22:00, but match for
      // yesterday, whose window ends today at 02:59:59.
      DateTimeData window;
      if (FindWindow(midnight, *hours, window) && window.sStartTime.seconds <= now.seconds &&
          now.seconds <= window.sEndTime.seconds)
        return true;
    }
  return false;
}

DateTimeDatas GMEventData::lOpenDateTimes() const {
  const DateTime start(nStartDate), end(nEndDate);
  DateTimeDatas windows;
  const auto add = [&](const DateTimeData& window) { windows.Datas.push_back(Make<DateTimeData>(window)); };
  if (lOpenTimeDatas->Datas.empty()) {
    // Without hours there is one window, widened to full hours: 10:20:00 to 18:30:00 becomes
    // 10:00:00 to 18:59:59.
    add({start.Plus(-(start.seconds % hour)), end.Plus(hour - 1 - end.seconds % hour)});
    return windows;
  }
  std::vector<Ptr<TimeData>> hoursOfDay;
  DateTimeData window;
  // Whether hours are valid doesn't depend on the day, so bad ones are sorted out once here; if
  // none are left, the walk over the days is spared.
  for (const Ptr<TimeData>& hours : lOpenTimeDatas->Datas)
    if (FindWindow(start, *hours, window)) hoursOfDay.push_back(hours);
  if (hoursOfDay.empty()) return windows;
  // An event for good may have had more windows than count: those of the last year are enough.
  const DateTime first(std::max(start.seconds, UtilFunction::GetNowGmTimeSecond() - 366 * day));
  // Starts at midnight, which may lie before the event's start; the check of the dates below drops
  // what is too early.
  for (DateTime midnight = first.Midnight(); midnight.seconds <= end.seconds; midnight = midnight.Plus(day))
    for (const Ptr<TimeData>& hours : hoursOfDay) {
      // Leaves the hours of this day; on later days the same check stops them before anything is
      // added.
      if (windows.Datas.size() >= mostWindows) break;
      // A window must lie within the dates as a whole. For an event that starts at 23:00, hours 22
      // to 2 are missing here on the first night, though isActive counts that night from 23:00 on.
      if (FindWindow(midnight, *hours, window) && window.sStartTime.seconds >= start.seconds &&
          window.sEndTime.seconds <= end.seconds)
        add(window);
    }
  // Within a day the windows come in the order of the hours as sent, which need not be by time.
  // Those with equal starts keep that order.
  std::ranges::stable_sort(windows.Datas, {}, [](const auto& opening) { return opening->sStartTime.seconds; });
  return windows;
}

template <class Test>
Ptr<GMEventData> GMEventDatas::Find(_tagGMEVENT_TYPE nType, const Test& test) const {
  // The type is compared first, so the test, which may have to work out windows, runs on few
  // events.
  for (const Ptr<GMEventData>& event : Datas)
    if (event->nType == nType && test(*event)) return event;
  return {};
}

Ptr<GMEventData> GMEventDatas::GetData(_tagGMEVENT_TYPE nType) const {
  return Find(nType, [](const GMEventData& event) { return event.isActive(); });
}
Ptr<GMEventDatas> GMEventDatas::GetDatas(_tagGMEVENT_TYPE nType) const {
  // The list is new, but its records are those of this one: a change to them shows in both.
  const auto active = Make<GMEventDatas>();
  for (const Ptr<GMEventData>& event : Datas)
    if (event->nType == nType && event->isActive()) active->Datas.push_back(event);
  return active;
}
Ptr<GMEventData> GMEventDatas::GetActiveDataByValue1(_tagGMEVENT_TYPE nType, std::int32_t nValue1) const {
  return Find(nType, [&](const GMEventData& event) { return event.nValue1 == nValue1 && event.isActive(); });
}
Ptr<GMEventData> GMEventDatas::GetActiveDataByValue2(_tagGMEVENT_TYPE nType, std::int32_t nValue2) const {
  return Find(nType, [&](const GMEventData& event) { return event.nValue2 == nValue2 && event.isActive(); });
}
Ptr<GMEventData> GMEventDatas::GetDataByValue1(_tagGMEVENT_TYPE nType, std::int32_t nValue1) const {
  // Neither dates nor hours are looked at, so a match may be over; callers that need an open one
  // use GetActiveDataByValue1.
  return Find(nType, [&](const GMEventData& event) { return event.nValue1 == nValue1; });
}
Ptr<GMEventData> GMEventDatas::GetDataByValue2(_tagGMEVENT_TYPE nType, std::int32_t nValue2) const {
  return Find(nType, [&](const GMEventData& event) { return event.nValue2 == nValue2; });
}

Ptr<GMEventData> GMEventDatas::GetSpecialDungeonDataAndTicket() const {
  return Find(DUNGEON_OPEN, [](const GMEventData& event) {
    if (!event.isActive()) return false;
    const auto area = DataStage_AreaBase::Instance()->GetResource(event.nValue1);
    const std::int32_t most = area ? area->excelData.rift_enter_count : 0;
    // A limit below 1, or an area without a row, means no limit. With a limit of 3, a player who
    // entered twice may go in again, one who entered three times may not.
    return most < 1 || UserData::dSpecialDungeonTicketDatas->GetData(event.nValue1)->nEnterCount < most;
  });
}

Ptr<GMEventData> GMEventDatas::GetBuffEventData(const Ptr<GMEventData>& sData) const {
  for (const BonusItem& bonus : bonusItems) {
    if (bonus.type != sData->nType) continue;
    const auto item = DataItem_Item::Instance()->GetResource(bonus.item);
    // Without a row for the item there is no bonus to show, and the events of the server aren't
    // searched for this type.
    if (!item) return {};
    const auto event = Make<GMEventData>();
    event->nType = sData->nType;
    // Comes after nType, which alone picks the row for these types.
    event->FindBaseData();
    event->nValue1 = item->excelData.system_efx_param[1];
    // EndOf gives 0 for an item not held, and nStartDate stays 0. The record is thus active
    // exactly while the item lasts, and a caller must ask isActive, since it gets a record either
    // way.
    event->nEndDate = EndOf(bonus.item);
    return event;
  }
  // Held in 64 bits like the start below, so that taking off the notice can't overflow.
  const std::int64_t now = UtilFunction::GetNowGmTimeSecond();
  return Find(sData->nType, [&](const GMEventData& event) {
    // Being open isn't asked for: with a notice of 24 hours an event is found from 86,400 seconds
    // before its start, and also outside its daily hours.
    return IsSameBonus(event, *sData) && now >= std::int64_t{event.nStartDate} - NoticeTime(event) &&
           now <= event.nEndDate;
  });
}

std::int32_t GMEventDatas::GetEventBuffCount() {
  const Ptr<GMEventDatas> events = UserData::lGMEventDatas;
  std::int32_t count = 0;
  for (const BonusItem& bonus : bonusItems)
    count += DataItem_Item::Instance()->GetResource(bonus.item) && EndOf(bonus.item) > 0;
  for (const Ptr<GMEventData>& event : events->Datas) {
    const Ptr<GMEventData> shown = events->GetBuffEventData(event);
    // Unlike the list, the count leaves out events that are merely announced or closed at this
    // hour, and those without a row to show.
    count += shown && shown->sBuffBase && shown->isActive();
  }
  return count;
}
