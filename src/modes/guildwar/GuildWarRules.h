#pragma once

#include <cstdint>
#include <string>

#include "engine/base/Value.h"
#include "net/session/Calendar.h"

struct GuildPVPGuildData;
struct GuildPVPSimpleUserData;
struct GuildPVPSimpleUserDatas;
struct GuildPVPUserData;

/// The war of the player's guild.
namespace GuildWar {
enum Side : std::int32_t { Allies, Enemies };
enum TowerType : std::int32_t { NoTower, AttackTower, DefenceTower };

/// The phase by the clock, and the seconds that are left of it.
_tagGUILDPVPSTATUS Status(std::int32_t* remaining = nullptr);
bool TakesPart();
GuildPVPGuildData& GuildOf(std::int32_t side);
const GuildPVPSimpleUserDatas& MembersOf(std::int32_t side);
void OpenOwnDefence();
/// Whether the guild looks for wars by itself; managers may change it every few seconds.
void ToggleAutoMatching();
/// What refuses an attack on that member now; empty: nothing does.
std::string RefusalOfAttack(const GuildPVPUserData& target);
/// Whether an attack of the player's holds him that can be begun again at no cost, also where its start was never
/// answered.
bool CanBeginAgain(const GuildPVPSimpleUserData& target);
/// The enemy whom an interrupted attack was made on, while it can be begun again at no cost. None: it can't.
Ptr<GuildPVPSimpleUserData> TargetToResume();
/// The guild points for bringing down what is left of a member's defence.
std::int32_t PointsForDefeating(const GuildPVPUserData& target);

struct Recommendation {
  std::int32_t index = -1;  // of the enemy to be shown first; -1: none stands
  bool isMarked = false;    // he suits the player
};
/// Among the first `count` enemies: the nearest in power, else the first who is no stronger, else the last.
Recommendation RecommendTarget(const GuildPVPSimpleUserDatas& enemies, std::int32_t count, std::int32_t ownPower);

/// What a guild has earned against the other side.
struct Score {
  std::int64_t elimination = 0;
  std::int64_t attacksLeft = 0, allKillBonus = 0;
  std::int64_t fullScore = 0;  // when all of the other side have fallen
  std::int64_t total = 0;      // with the bonus, which counts only on top of exactly the full score
};
GuildWar::Score ScoreOf(std::int32_t side);
}  // namespace GuildWar
