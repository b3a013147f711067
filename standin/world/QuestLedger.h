#pragma once

#include <cstdint>

#include "data/quest/QuestCategory.h"

class Account;
struct RequestMissionData;
struct ValueDatas;

/// The server's own count of what quests ask for, and the challenges and missions that it deals.
namespace QuestLedger {
void Count(Account& account, _tagQUESTCATEGORY category, std::int32_t value0 = 0, std::int32_t count = 1);
void Reach(Account& account, _tagQUESTCATEGORY category, std::int32_t level);  // the highest stays
/// What the client has counted in a battle: how often, by quest.
void CountTold(Account& account, const ValueDatas& quests);
/// A request that was granted, where that alone is what quests ask for.
void CountRequest(Account& account, std::int32_t request);

/// Into free slots and those that are done, once the story has opened them.
void DealChallenges(Account& account, std::int32_t count);
/// Another mission than the slot had.
RequestMissionData& PostMission(Account& account, std::int32_t slot);
void Begin(Account& account);  // of a player who has just got the starting set
}  // namespace QuestLedger
