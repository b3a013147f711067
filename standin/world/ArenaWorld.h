#pragma once

#include <cstdint>

#include "engine/base/Value.h"
#include "net/records/Ranking.h"

class Account;
struct ArenaMatchUserData;
enum class _tagGAME_RESULT_TYPE : std::int32_t;

/// The arena: a hundred rivals on a ladder, who attack the player now and then.
namespace World {
/// Rewards a week that is over, finds the player's place, and lets those attack who have come since.
void AdvanceArena(Account& account);
/// Gives what the last week has earned; before the login tells what the player holds.
void PayArenaWeek(Account& account);
void MeetAttackers(Account& account);
/// With the defence that the player chooses, and with each login after his first visit: before it nobody attacks.
void LockDefenders(Account& account);
/// Four others, from easy to fierce; the first is of the arena's own school.
void DrawOpponents(Account& account);
/// Crystals that a win of the running attack brings.
std::int32_t PrizeOfOpponent(const Account& account);
/// The running attack has ended; the stars that it brings. Who was beaten or fought a draw is gone, and so is the
/// chance of a revenge.
std::int32_t SettleAttack(Account& account, _tagGAME_RESULT_TYPE result);
/// `stars`: 1 to 3, how hard he is.
Ptr<ArenaMatchUserData> Rival(const Account& account, std::int32_t csn, std::int32_t stars);
/// All rivals, and the player if he has fought in that week.
RankingDatas ArenaRanking(const Account& account, bool isLastWeek = false);
std::int32_t ArenaPointsOf(std::int32_t csn);
/// Among the masters, in thousandths.
std::int32_t ArenaRatioOf(std::int32_t place);
std::int32_t ArenaMasters();
}  // namespace World
