#pragma once

#include <cstdint>

/// The tower of the month: how far players have come, and with whom. Those that return false weren't asked, for the
/// last answer is still fresh; the caller shows what it has.
namespace Net {
bool SendPacket_TowerStageInfo();
bool SendPacket_TowerHardStageInfo();
bool SendPacket_TowerHardRankingList(std::int32_t nIsCurrentSeasonRank);
bool SendPacket_TowerHardMyRanking(std::int32_t nIsCurrentSeasonRank);
void SendPacket_TowerModeNormalClearDeck(std::int32_t nMonth, std::int32_t nStageIndex);
}  // namespace Net
