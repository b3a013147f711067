#pragma once

#include <cstdint>
#include <vector>

/// Rewards of quests, and the tutorials that are done.
namespace Net {
/// The quest counts as done when its reward shows, an event's quest when that popup has closed.
void SendPacket_QuestReward(std::int32_t nQuestIndex);
void SendPacket_MainQuestReward();  // of the whole step
void SendPacket_TutorialCompleteDatas(const std::vector<std::int32_t>& listDatas);
}  // namespace Net
