#pragma once

#include <cstdint>

struct DeckData;

/// Missions that heroes are sent away for, the player's challenges, and the rewards of the hero book.
namespace Net {
// --- Heroes are away for some hours; five slots offer a mission each
/// 1 renews what has run out; 0 all offers, for crystals or after a while.
void SendPacket_RequestMissionRefresh(std::int32_t nAutoResetRefresh, std::int32_t nUseCash);
/// True: offers have run out and are renewed, and the missions open with the answer. False: open them at once.
bool SendPacket_CheckRequestAutoResetMissionRefresh();
void SendPacket_RequestMissionStart(std::int32_t nSlot, const DeckData& sDeckData);
void SendPacket_RequestMissionCancel(std::int32_t nSlot);
void SendPacket_RequestMissionGetReward(std::int32_t nSlot);

// --- Challenges
void SendPacket_ChangeChallengeMission(std::int32_t nSlot);  // for another one

// --- The hero book
void SendPacket_CollectionReward(std::int32_t nCollectionID, std::int32_t nQuestNumber);
void CollectionRewardPopupPopupList();  // shows what waits, one after the other
}  // namespace Net
