#pragma once

#include <cstdint>
#include <vector>

#include "engine/base/Value.h"
#include "net/records/Friends.h"

class Account;
struct GuildData;

/// The guilds, and the days and weeks of the one that the player is in.
namespace World {
/// Once for an account. 11 takes anybody, 12 wants to be asked, 13 has invited the player.
void FoundGuilds(Account& account);
/// Accounts saved earlier have a guild whose members share their numbers with adventurers.
void NameMembers(Account& account);
Ptr<FriendData> AddToGuild(const Account& account, GuildData& guild, std::int32_t csn, _tagFRIENDSTATUS status);
void EnterGuild(Account& account, Ptr<GuildData> guild, _tagGUILDAUTHORITY authority);
/// Who writes or is seen elsewhere was here then. All that is told of a member's day follows from his visits.
void Attend(Account& account, GuildData& guild, FriendData& member, std::int32_t when);
void Accept(Account& account, GuildData& guild, FriendData& member);
void Remove(Account& account, GuildData& guild, const FriendData& member);
/// The player's own first.
std::vector<Ptr<GuildData>> AllGuilds(const Account& account);
/// An empty one for who is in none.
Ptr<GuildData> GuildOf(const Account& account, std::int32_t csn);
/// When a week is over, the player's entries and rounds begin anew: only where the answer tells them.
void OpenDungeonsOfWeek(Account& account);
/// Members play on, those who were asked say yes after a while, and days begin anew.
void AdvanceGuilds(Account& account);
/// Players without a guild. Those who ask to join a new one have the numbers before, from the last down.
constexpr std::int32_t firstStranger = 6001, strangers = 60, askers = 60;
}  // namespace World
