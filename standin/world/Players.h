#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/base/Value.h"
#include "net/records/Friends.h"
#include "ui/stack/RvSceneManager.h"

class Account;
struct HeroAccountStat;
struct HeroData;

/// The players that the stand-in makes up. All about one follows from his number, so that he is the same at every
/// start; only his strength follows that of the real player.
namespace World {
/// Below `count`; always the same for the same `seed` and `what`.
std::int32_t Pick(std::int32_t seed, std::int32_t what, std::int32_t count);
std::string NameOf(std::int32_t csn);
std::int32_t ExpOf(const Account& account, std::int32_t csn);
/// Four heroes, the leader first, `ahead` levels above the player's best four, with runes as their level has them.
std::vector<Ptr<HeroData>> TeamOf(const Account& account, std::int32_t csn, std::int32_t ahead);
std::vector<Ptr<HeroData>> BestHeroes(const Account& account);
/// To compare teams with, where no battle is fought.
std::int32_t StrengthOf(const HeroData& hero);
std::int32_t HeroKindOf(std::int32_t csn, std::int32_t slot);
std::int32_t LeaderOf(std::int32_t csn);
/// When he looks in on the day that ends then: two days in three, and always at the same hour. 0: he doesn't.
std::int32_t VisitOn(std::int32_t csn, std::int32_t dayEnd);
/// As lists of friends and members show a player, the real one too.
Ptr<FriendData> Describe(const Account& account, std::int32_t csn, _tagFRIENDSTATUS status);
/// What a step of a collection in the hero book adds to all heroes of a player.
void AddBookBonus(HeroAccountStat& stats, std::int32_t collection, std::int32_t step);
}  // namespace World
