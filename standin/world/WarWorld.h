#pragma once

#include <cstdint>
#include <vector>

#include "engine/base/Value.h"
#include "net/session/Calendar.h"

class Account;
struct GuildData;
struct GuildPVPUserData;
struct GuildPVPUserResultData;

/// The war of the player's guild. An opponent is found at once, and the others of both sides attack as time goes by.
namespace World {
_tagGUILDPVPSTATUS WarPhase(const Account& account);
/// Against the guild that is nearest in size, but not the last opponent again. Refuses when there is none.
void BeginWar(Account& account);
/// With the defence that he has placed; without one, his best heroes stand in.
void ArmPlayer(Account& account);
void AdvanceWar(Account& account);
/// An interrupted attack can be begun again while its target is held. Once the player gives it up, that time is over or
/// the war is, it counts as one that did no damage.
void SettleLostAttacks(Account& account, bool isOver = false);
bool CanBeginAttackAgain(const Account& account);
/// A guild that others lead goes to war whenever it can.
void SeekWar(Account& account);
/// Mails the guild points of wars that have ended, when the player hears of it.
void PayWar(Account& account);
std::vector<Ptr<GuildPVPUserData>> OwnFighters(const Account& account);
std::int32_t WarRank(const Account& account, const GuildData& guild);
/// The target has `left` percent of its defence afterwards. The attacker's guild gets the score.
Ptr<GuildPVPUserResultData> RecordAttack(Account& account, const GuildPVPUserData& attacker, GuildPVPUserData& target,
                                         std::int32_t left);
}  // namespace World
