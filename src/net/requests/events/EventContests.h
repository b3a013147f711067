#pragma once

#include <cstdint>

#include "engine/base/Event.h"

/// The snowball fight and the tournament. These requests wait for their turn: none is dropped.
namespace Net {
/// A burst of throws.
struct SnowBatch {
  std::int32_t totalCount = 0, totalDamage = 0, totalCriticalCount = 0, totalCriticalDamage = 0;
  std::int32_t Throws() const { return totalCount + totalCriticalCount; }
};
/// What the server has made of it.
struct SnowCredit {
  bool isRefused = false;
  std::int32_t afterScore = 0, afterCriticalScore = 0;
  std::int32_t gained = 0;  // of the item that comes with every batch
};
inline constexpr std::int32_t powerThrowCost = 5;

/// Raised with the answer itself; the hub hears of it only when the rewards have been looked at.
Event<const SnowCredit&>& SnowBatchAnswered();
/// `nRandomSeed`: where in the table of throws the batch began.
void SendPacket_EventSnow(std::int32_t nRandomSeed, const SnowBatch& batch, std::int32_t nLastRequire, bool isPower);
void SendPacket_EventSnowReset();  // the hub hears also of its refusal

void SendPacket_EventTournamentGetData();
std::int32_t LastVotedHero();
}  // namespace Net
