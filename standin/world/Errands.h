#pragma once

#include <cstdint>

class Account;
struct ChallengeMissionData;
struct RequestMissionData;

/// The challenges and the missions that the server deals. Both come in the order of their tables, round and round.
namespace Errands {
inline constexpr std::int32_t missionSlots = 5;

/// Into free slots and those that are done, once the story has opened them.
void DealChallenges(Account& account, std::int32_t count);
/// One that no slot has, from 0. Null when there is none.
ChallengeMissionData* DealChallenge(Account& account, std::int32_t slot);
/// Another mission than the slot had.
RequestMissionData& PostMission(Account& account, std::int32_t slot);
/// Where the board has nothing.
void FillBoard(Account& account);
void Begin(Account& account);  // of a player who has just got the starting set
}  // namespace Errands
