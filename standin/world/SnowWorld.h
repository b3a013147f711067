#pragma once

#include <vector>

#include "engine/base/Value.h"

class Account;
struct EventSnowRankingData;

/// The seasons of the snowball fight, against made-up players.
namespace SnowWorld {
/// All who have scored, the best first.
std::vector<Ptr<EventSnowRankingData>> Ranking(const Account& account);
/// Once his season is over, mails what the player's place has earned. The record stays: by it he hears of the next one.
void PaySeason(Account& account);
}  // namespace SnowWorld
