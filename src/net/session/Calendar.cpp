/*
 * Works out on the server's clock when seasons, weekly settlements, matches and guild war phases
 * end, and turns remaining seconds into text. Arena and throw event rest on a Term, the end of the
 * running period and the number of periods before it. It is computed anew from the tuning values
 * at each call, so no state is kept here. UntilSettlement and IsSettling then compare such an end
 * with the present. Sums are done in 64 bits and narrowed by Saturated where a 32-bit moment is
 * returned.
 */
#include "net/session/Calendar.h"

#include <cmath>
#include <cstdlib>
#include <limits>

#include "core/Saturated.h"
#include "core/time/ServerTime.h"
#include "data/general/DataMain_Config.h"
#include "data/resources/ResManagerMessage.h"
#include "data/stage/DataStage_AreaBase.h"
#include "data/stage/DataStage_StageBase.h"
#include "engine/base/Format.h"
#include "net/records/ServerEvents.h"
#include "net/session/UserData.h"

namespace {
constexpr std::int64_t minute = 60, hour = 3600, day = 86400, week = 7 * day;
// Twice the length of the weekly reward term. Both are counted from the same origin, so every
// second weekly settlement falls on the end of a season.
constexpr std::int64_t arenaSeason = 2 * week;

constexpr int seasonPassEvent = 72, tournamentEvent = 74;

std::int64_t Tuning(const char* key) { return DataMain_Config::GetConfigInt(key); }

/// When the server event of that type, now active, began; 0 when there is none.
std::int32_t EventStart(std::int32_t type) {
  const Ptr<GMEventData> event = NetworkModule::UserData::lGMEventDatas->GetData(static_cast<_tagGMEVENT_TYPE>(type));
  return event ? event->nStartDate : 0;
}

/// The first of the ends `start`, `start + term`, … that is not before now, and how many came before it.
struct Term {
  std::int64_t end;
  std::int32_t count = 0;
};
// Start 100, length 50 and now 180 give the ends 100, 150, 200 and a count of 2. An end equal to
// now is still the current one. The limit `most` also stops the loop when the length is 0 and the
// end never moves.
Term CurrentTerm(std::int64_t start, std::int64_t length, std::int32_t most) {
  const std::int64_t now = UtilFunction::GetNowGmTimeSecond();
  Term term{start};
  for (; term.end < now && term.count < most; ++term.count) term.end += length;
  return term;
}
/// These go on for ever.
Term ArenaTerm(std::int64_t length) {
  const std::int64_t start = Tuning("c_arena_origin_time");
  // Division rounded up, in place of a loop. One second past the first week, 604801 + 604799 over
  // 604800 gives 2; exactly one week gives 1. Before the origin the elapsed time counts as 0, so
  // the end is the origin itself.
  const std::int64_t count =
      (std::max<std::int64_t>(UtilFunction::GetNowGmTimeSecond() - start, 0) + length - 1) / length;
  return {start + count * length, static_cast<std::int32_t>(count)};
}
Term ThrowTerm() { return CurrentTerm(Tuning("c_event_throw_start_time"), Tuning("c_event_throw_season_term"), 500); }

/// Seconds until the settlement once its window has opened, else 0.
std::int32_t UntilSettlement(std::int64_t settlement) {
  const std::int64_t now = UtilFunction::GetNowGmTimeSecond();
  const std::int64_t window = Tuning("c_arena_shutdown_time");
  // With a window of 3600 and a settlement at 10000, the result is 0 at 6399, 3600 at 6400 and 0
  // again at 10000. A window of 0 or less switches the countdown off.
  if (window <= 0 || now >= settlement || now < settlement - window) return 0;
  return Saturated(settlement - now);
}

bool IsSettling(std::int64_t seasonEnd, std::int64_t seasonLength) {
  const std::int64_t now = UtilFunction::GetNowGmTimeSecond();
  const std::int64_t halfWidth = Tuning("c_arena_calculate_time");
  // Once an end has passed, the term moves on to the next one. The second half of the window must
  // therefore be measured from the end before, which is one season length back.
  return std::abs(now - seasonEnd) <= halfWidth || std::abs(now - (seasonEnd - seasonLength)) <= halfWidth;
}

std::string Message(const char* id) { return ResManagerMessage::GetMsg(id); }
std::string Message(const char* id, std::int64_t count) { return Format(ResManagerMessage::GetMsg(id), count); }

std::string ClockText(std::int64_t hours, std::int64_t minutes, std::int64_t seconds) {
  return Format("{0:00}:{1:00}:{2:00}", hours, minutes, seconds);
}
}  // namespace

namespace UtilFunction {
SeasonEnd GetArenaEndSeasonTime() {
  const Term term = ArenaTerm(arenaSeason);
  return {term.count, Saturated(term.end)};
}
std::int32_t GetArenaWeekRewardCalcurateTime() { return Saturated(ArenaTerm(week).end); }
std::int32_t checkArenaRewardCalulate() { return UntilSettlement(GetArenaWeekRewardCalcurateTime()); }
bool checkArenaCalculate() { return IsSettling(GetArenaEndSeasonTime().nEndSeasonTime, arenaSeason); }
bool checkTowerStageCalculate(std::int32_t nResetTime) {
  // Counts on both sides of the reset, but unlike IsSettling leaves out the exact edge.
  return std::abs(GetRemainTime(nResetTime)) < Tuning("c_arena_calculate_time");
}
bool checkEndTowerStage(std::int32_t nResetTime) { return nResetTime < GetNowGmTimeSecond(); }
std::int32_t GetGuildRaidWeekReward(std::int32_t nCSN) {
  // The last digit of the sum moves on by one each week: 1234567 with week 120 gives 7, with week
  // 121 it gives 8.
  return Saturated((std::int64_t(nCSN) + ArenaTerm(week).count) % 10);
}

std::int32_t GetThrowEventSeason() { return ThrowTerm().count; }
SeasonEnd GetThrowEventEndSeasonTime() {
  const Term term = ThrowTerm();
  return {term.count, Saturated(term.end)};
}
std::int32_t GetThrowEventWeekRewardCalcurateTime() { return Saturated(ThrowTerm().end); }
std::int32_t checkThrowEventRewardCalulate() { return UntilSettlement(GetThrowEventWeekRewardCalcurateTime()); }
bool checkThrowEventCalculate() { return IsSettling(ThrowTerm().end, week); }

std::int32_t GetEventDravelPassWeekNum() {
  std::int32_t moment = EventStart(seasonPassEvent);
  // No active event. Without this exit the loop would walk through the weeks from 1970.
  if (moment == 0) return 0;
  const std::int32_t now = GetNowGmTimeSecond();
  std::int32_t count = 0;
  // The begun week counts too: after one weekly reset since the start the result is 2. A start
  // still ahead gives 0. The loop ends only because GetWeeklyInitTime returns a later moment each
  // time.
  for (; moment < now; ++count) moment = GetWeeklyInitTime(moment);
  return count;
}

TournamentMatch GetEventTournamentMatchOrder() {
  TournamentMatch match{0, EventStart(tournamentEvent)};
  if (match.nNextDate == 0) return match;
  const std::int32_t now = GetNowGmTimeSecond();
  // Each match spans two daily resets, hence the nested call. Before the event starts, order is 0
  // and the next date is the start. After the seventh match the date no longer moves.
  for (; match.nNextDate < now && match.order < 7; ++match.order)
    match.nNextDate = GetDailyInitTime(GetDailyInitTime(match.nNextDate));
  return match;
}

std::int32_t GetWeekNumber(int year, int month, int day) {
  const DateTime newYear(year, 1, 1);
  // The parameter hides the constant of the same name, so `::day` is needed to divide by the
  // seconds of a day.
  const std::int64_t dayOfYear = (DateTime(year, month, day).seconds - newYear.seconds) / ::day;
  // The weekday of 1 January shifts the count so that weeks turn on Sunday. In 2025 it is a
  // Wednesday, 3: Saturday the 4th gives (3 + 3) / 7 + 1 = 1, Sunday the 5th (4 + 3) / 7 + 1 = 2.
  return Saturated((dayOfYear + newYear.DayOfWeek()) / 7 + 1);
}

std::int32_t GetSpecialDungeonDay() { return RegionNow().DayOfWeek(); }
std::int32_t GuildDungeonDay(std::int32_t stage) {
  // Such an area tells its day where others tell the stage that opens them.
  const auto row = DataStage_StageBase::Instance()->GetResource(stage);
  const auto area = row ? DataStage_AreaBase::Instance()->GetResource(row->excelData.area) : nullptr;
  return area && area->eAreaModeType == AreaModeType::GuildDungeon ? area->excelData.prev_stage : -1;
}
bool CheckEndGuildDungeon(std::int32_t nStageIndex) {
  const std::int32_t openDay = GuildDungeonDay(nStageIndex);
  // A stage that is no guild dungeon has day -1 and is not reported as closed.
  return openDay >= 0 && openDay != RegionNow().DayOfWeek();
}

_tagGUILDPVPSTATUS GetGuildPVPStatus(const GuildWarTimes& times, std::int32_t& nRemainTime) {
  const std::int64_t now = GetNowGmTimeSecond();
  nRemainTime = 0;
  // Besides the answer it leaves the seconds up to the bound in nRemainTime. The bounds below must
  // be asked in rising order, so that the first one still ahead sets both phase and countdown.
  const auto isBefore = [&](std::int64_t bound) {
    if (now < bound) nRemainTime = Saturated(bound - now);
    return now < bound;
  };

  if (times.nGuildSN < 1) return WAIT;
  if (times.tStartTime < 1) {
    // No war is set yet: first the search runs out, then the delay after a cancelled one.
    if (isBefore(times.tCreateTime + Tuning("c_guildwar_matchtimemax"))) return FIND;
    if (isBefore(times.nCancelTime + Tuning("c_guildwar_match_repeatdelay"))) return WAIT_CANCEL;
    return WAIT;
  }
  // With a length of 1000, ready 100, calculation 50, end wait 200 and end calculation 30, the
  // phases after the start change at 100, 150, 770, 800 and 1000.
  const std::int64_t end = times.tStartTime + Tuning("c_guildwar_alltime");
  const std::int64_t ready = times.tStartTime + Tuning("c_guildwar_readytime");
  const std::int64_t endWait = end - Tuning("c_guildwar_endwaittime");
  if (now >= end) return WAIT;
  if (isBefore(ready)) return READY;
  if (isBefore(ready + Tuning("c_guildwar_calctime"))) return WAR_SETTING;
  if (isBefore(endWait - Tuning("c_guildwar_endcalctime"))) return WAR;
  if (isBefore(endWait)) return WAR_CALCULATE;
  // Called just for the countdown; now is known to be before the end.
  isBefore(end);
  return WAR_CALCULATE_WAIT;
}

std::int64_t GetRemainTime(std::int32_t nTime) { return std::int64_t(nTime) - GetNowGmTimeSecond(); }
std::int64_t GetRemainTime(const DateTime& sDateTime) { return sDateTime.seconds - GetNowGmTime().seconds; }

std::string GetRemainTimeNumberStr(std::int64_t remaining) {
  if (remaining <= 0) return "00:00:00";
  // Hours are not cut at a day: 176703 seconds give 49:05:03.
  return ClockText(remaining / hour, remaining / minute % 60, remaining % 60);
}
std::string GetRemainTimeNumberShortStr(std::int64_t remaining) {
  if (remaining <= 0) return "00:00";
  return Format("{0:00}:{1:00}", remaining / hour, remaining / minute % 60);
}

std::string GetRemainTimeStr(double nTotalSeconds) {
  const double seconds = std::abs(nTotalSeconds);
  // Written as a negation so that NaN, which fails every comparison, ends here too and is never
  // cast to an integer.
  if (!(seconds >= minute) || std::isinf(seconds)) return Message("20329");
  if (seconds >= day) return Message("20326", static_cast<std::int64_t>(seconds / day));
  if (seconds >= hour) return Message("20327", static_cast<std::int64_t>(seconds / hour));
  return Message("20328", static_cast<std::int64_t>(seconds / minute));
}
std::string GetRemainTimeStr24(double nTotalSeconds) {
  const double seconds = std::abs(nTotalSeconds);
  if (!std::isfinite(seconds)) return "00:00:00";
  if (seconds >= day) return Message("20326", static_cast<std::int64_t>(seconds / day));
  const auto whole = static_cast<std::int64_t>(seconds);
  return ClockText(whole / hour, whole / minute % 60, whole % 60);
}
std::string GetLastTimeStr(std::int32_t nTotalSeconds) {
  const std::int64_t seconds = std::abs(std::int64_t(nTotalSeconds));
  // The smallest integer gets the text for one minute instead of its huge distance. The widening
  // above keeps abs from overflowing on it.
  if (nTotalSeconds == std::numeric_limits<std::int32_t>::min()) return Message("20104", 1);
  if (seconds >= day) return Message("20106", seconds / day);
  if (seconds >= hour) return Message("20105", seconds / hour);
  // Less than two minutes counts as 1, so 0 never appears: 30 seconds give 1, 150 give 2.
  return Message("20104", seconds < 2 * minute ? 1 : seconds / minute);
}
std::string GetMidnightRemainTime() {
  const DateTime now = RegionNow();
  // Counts to 23:59:59, so no field has to borrow: 22:58:30 gives 01:01:29, and the day's last
  // second shows zeros.
  return ClockText(23 - now.Hour(), 59 - now.Minute(), 59 - now.Second());
}
std::string GetSpectialDungeonMidnightRemainTime() { return GetMidnightRemainTime(); }
}  // namespace UtilFunction
