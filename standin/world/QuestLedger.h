#pragma once

#include <cstdint>

#include "data/quest/QuestCategory.h"

class Account;
struct DataQuest_AchievementRow;
struct QuestDatas;
struct QuestValueData;
struct ValueDatas;

/// The server's own count of what quests ask for. The client counts along between two logins (QuestCount.h), so both
/// must count the same deed at the same moment: else a reward that is offered is refused.
namespace QuestLedger {
/// For the quests that ask for it now: not those of events that don't run, nor of a guild for who has none.
void Count(Account& account, _tagQUESTCATEGORY category, std::int32_t value0 = 0, std::int32_t count = 1);
void Reach(Account& account, _tagQUESTCATEGORY category, std::int32_t level);  // the highest stays
/// What the client has counted in a battle: how often, by quest.
void CountTold(Account& account, const ValueDatas& quests);
/// A request that was granted, where that alone is what quests ask for, and what it has made of the event's pupil.
void CountRequest(Account& account, std::int32_t request);
void CountGain(Account& account, std::int32_t itemID, std::int32_t amount);
void CountArenaFight(Account& account, bool isWon);
/// Some quests ask for others to be done.
void CountRewarded(Account& account, const DataQuest_AchievementRow& quest);

QuestValueData& CounterOf(Account& account, const DataQuest_AchievementRow& quest);  // made when missing
QuestDatas& Rewarded(Account& account, const DataQuest_AchievementRow& quest);       // those of its period
/// Fulfilled, and not yet rewarded.
bool IsRewardDue(Account& account, const DataQuest_AchievementRow& quest);

/// The stages that are won count for the quests that ask for them, also for those that came later.
void CreditWins(Account& account);
}  // namespace QuestLedger
