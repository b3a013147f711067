#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "core/time/DateTime.h"
#include "engine/base/Value.h"

struct DataQuest_AchievementRow;
struct FriendData;
struct GuildData;

/// Who may do what in the player's guild, and its calendar.
namespace GuildRules {
enum JoinType : std::int32_t { OpenToAll, OnRequest, Closed };
enum OpenType : std::int32_t { ShowInfo = 1, ShowDungeonReport = 6 };  // what follows when a guild was asked for
enum Item : std::int32_t { ConquestPoint = 5, GuildPoint = 7, GuildExp = 21 };
enum Weekday : std::int32_t { Sunday, Monday, Friday = 5, Saturday };
constexpr std::int32_t dungeonArea = 80000;  // those of the weekdays follow it
constexpr std::int32_t defaultEmblem = 101;

/// None when the guild doesn't list the player.
Ptr<FriendData> OwnMember();
bool IsMaster();
/// A manager or the master, by the player's own record.
bool HasAuthority();
bool MayManage();
std::int32_t JoinRequests();
std::int32_t Capacity();
bool IsWarLocked();
/// The members that have been accepted, in the guild's order.
std::vector<Ptr<FriendData>> MembersOf(const GuildData& guild);
std::string MemberCountText(std::int32_t members);
/// A guild that takes anybody is joined for good, so the player is asked first.
void Join(const GuildData& guild);
/// False, and the player is told, when a name can't be that of a guild.
bool CheckName(const std::string& name);
/// The same for a greeting or a notice.
bool CheckText(const std::string& text);

DateTime RegionTime();
std::int64_t SecondsToMidnight(std::int32_t daysAhead = 1);
/// The achievements of a weekday's dungeon, in the order of the table.
std::vector<Ptr<const DataQuest_AchievementRow>> DungeonQuests(std::int32_t area);
std::int32_t BestRoundEver(std::int32_t weekday);
}  // namespace GuildRules
