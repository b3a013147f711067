#pragma once

#include <cstdint>

struct DeckData;

/// The way into a battle, and what is told of stages.
namespace Net {
/// `nRID`: the rift, or the run of a tower's floor; 0 for other stages. The answer opens the battle.
void SendPacket_StartExploreStage(std::int32_t nStageIndex, std::int32_t nRID, const DeckData& sDeckData);
void SendPacket_RiftList();
/// Which heroes cleared the stage. False: it is known already, or there is no such stage.
bool SendPacket_StageClear_HeroDeck_Stats(std::int32_t nStageIndex, std::int32_t nMonth);
}  // namespace Net
