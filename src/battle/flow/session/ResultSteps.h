#pragma once

#include <cstdint>

#include "engine/base/Value.h"

class InPacket;
struct BattleResultData;
struct HeroDatas;
struct ListInventoryDatas;
struct TicketData;
enum class _tagQUESTCATEGORY : std::int32_t;

/// What the answers to the results of all modes have in common, and the ways out of a battle that has gone wrong.
namespace ResultSteps {
inline constexpr const char* storyPopup = "KxGamePopup_Story";

enum class WayOut { Home, WorldMap, HomeBehindWaiter, GuildBehindWaiter };
/// Shows the message; when it is closed, the battle is left.
void Leave(std::int32_t message, WayOut way);
void LeaveUnplayable();

/// The battle is over, whatever the server says of it: time runs as usual, and there is nothing to go on with.
void CloseBattle();
/// A server may repeat itself. What a battle has brought is taken once: m_bResultTaken, set when all of it has been
/// read, for a damaged answer is asked for again.
bool IsTakenAlready();
/// Closes the battle, and reads the byte that most answers begin with. False: refused, and the player has been told; or
/// taken already.
bool IsAccepted(InPacket& iPacket, WayOut otherwise);
void Vibrate();

void TakeHeroes(const HeroDatas& heroes);
void CountLevels(const HeroDatas& deck);
void TakeItems(const ListInventoryDatas& items);
void TakeTickets(const TicketData& tickets);
/// Brings the counters of quests up to a value, never down.
void RaiseQuest(_tagQUESTCATEGORY category, std::int32_t count);

/// Milliseconds from the first turn to the last blow.
std::int32_t RecordTime(const BattleResultData& result);
}  // namespace ResultSteps
