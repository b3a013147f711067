#pragma once

#include <cstdint>

struct DeckData;
struct LastBattleData;

/// The way into a battle, and what is told of stages.
namespace Net {
/// `nRID`: the rift, or the run of a tower's floor; 0 for other stages. The answer opens the battle. False: it has not
/// left.
bool SendPacket_StartExploreStage(std::int32_t nStageIndex, std::int32_t nRID, const DeckData& sDeckData);
/// A battle that was started but never reported: it is fought again, or given up.
void SendPacket_ResumeBattle(const LastBattleData& battle, bool isRaid);
void SendPacket_CancelCrashStartExplore();
void SendPacket_RiftList();
void SendPacket_RiftUserList(std::int32_t nRID);  // who has been in it; the answer opens the list
/// Which heroes cleared the stage. False: it is known already, or there is no such stage.
bool SendPacket_StageClear_HeroDeck_Stats(std::int32_t nStageIndex, std::int32_t nMonth);
}  // namespace Net
