#pragma once

#include <cstdint>
#include <string>

/// Eight heroes meet in seven matches, one after the other; more votes win, and a tie goes to the second hero.
namespace TournamentBracket {
constexpr std::int32_t finalMatch = 7, champion = 8;  // the champion stands on both sides of a match of his own
constexpr std::int32_t voteTicket = 909024;

struct Match {
  std::int32_t nHeroID1 = 0, nHeroID2 = 0;  // 0: not known yet
};
Match CaluelateMatch(std::int32_t nMatchOrder);
bool IsDecided(std::int32_t nMatchOrder);

struct Shares {
  std::string first, second;
};
/// To one decimal, and never as a tie.
Shares SharesOf(std::int32_t firstVotes, std::int32_t secondVotes);
}  // namespace TournamentBracket
