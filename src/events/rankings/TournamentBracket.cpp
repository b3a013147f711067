/*
 * Works out who meets whom in the bracket, and turns votes into percentages. CaluelateMatch and
 * WinnerOf call each other, going back from a later match to the opening pairs. No result is
 * stored: each call reads the votes and the current match again.
 */
#include "events/rankings/TournamentBracket.h"

#include <array>
#include <cmath>

#include "core/time/ServerTime.h"
#include "engine/base/Format.h"
#include "net/records/MiniGames.h"
#include "net/session/Calendar.h"
#include "net/session/UserData.h"

namespace TournamentBracket {
namespace {
// Neighbours meet: 9213 and 9324 in match 1, 9504 and 9228 in match 4. Moving an entry changes the
// bracket.
constexpr std::array entrants = {9213, 9324, 9437, 9114, 9325, 9417, 9504, 9228};
constexpr std::int32_t openingMatches = 4;

std::int32_t WinnerOf(std::int32_t order) {
  const EventTournamentDatas& votes = *NetworkModule::UserData::lEventTournamentDatas;
  const auto [first, second] = CaluelateMatch(order);
  return votes.GetVoteCount(order, first) > votes.GetVoteCount(order, second) ? first : second;
}
std::int32_t TenthsOfPercent(std::int32_t part, std::int64_t whole) {
  // No votes at all counts as 50 percent for each side, which also avoids dividing by zero.
  const float percent = whole < 1 ? 50.f : float(part) / float(whole) * 100.f;
  return std::int32_t(std::nearbyint(percent * 10.f));  // halves go to the even number
}
std::string PercentText(std::int32_t tenths) {
  return tenths % 10 == 0 ? Format("{0}%", tenths / 10) : Format("{0}.{1}%", tenths / 10, tenths % 10);
}
}  // namespace

Match CaluelateMatch(std::int32_t nMatchOrder) {
  if (nMatchOrder < 1 || nMatchOrder > champion) return {};
  if (nMatchOrder <= openingMatches) {
    const auto first = std::size_t(2 * (nMatchOrder - 1));
    return {entrants[first], entrants[first + 1]};
  }
  const std::int32_t current = UtilFunction::GetEventTournamentMatchOrder().order;
  if (nMatchOrder == champion)
    return current >= finalMatch ? Match{WinnerOf(finalMatch), WinnerOf(finalMatch)} : Match{};
  // Match 5 takes the winners of 1 and 2, match 7 those of 5 and 6.
  const std::int32_t second = 2 * (nMatchOrder - openingMatches), first = second - 1;  // the matches that lead here
  // Each side is filled once its own match is over: during match 2, match 5 knows its first hero
  // and has 0 for the second.
  return {current > first ? WinnerOf(first) : 0, current > second ? WinnerOf(second) : 0};
}

bool IsDecided(std::int32_t nMatchOrder) {
  const UtilFunction::TournamentMatch current = UtilFunction::GetEventTournamentMatchOrder();
  // No match follows the final to move the order on, so its date has to end it.
  return nMatchOrder < current.order ||
         (current.order == finalMatch && current.nNextDate <= UtilFunction::GetNowGmTimeSecond());
}

Shares SharesOf(std::int32_t firstVotes, std::int32_t secondVotes) {
  constexpr std::int32_t half = 500;
  const std::int64_t all = std::int64_t{firstVotes} + secondVotes;
  const std::int32_t first = TenthsOfPercent(firstVotes, all), second = TenthsOfPercent(secondVotes, all);
  // Steps in only when both sides round to 50.0%. 100001 votes against 100000 become 50.1% and
  // 49.9%; equal votes become 49.9% and 50.1%, as the second hero wins a tie.
  const std::int32_t lead = first != half || second != half ? 0 : secondVotes < firstVotes ? 1 : -1;
  return {PercentText(first + lead), PercentText(second - lead)};
}
}  // namespace TournamentBracket
