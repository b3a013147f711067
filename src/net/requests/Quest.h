#pragma once

#include <cstdint>
#include <functional>
#include <vector>

/// Rewards of quests, and the tutorials that are done.
namespace Net {
/// The quest counts as done when its reward shows, an event's quest when that popup has closed.
void SendPacket_QuestReward(std::int32_t nQuestIndex);
/// One after the other, then those that `next` tells, as a taken quest may bring the next; all that they bring is shown
/// at once.
void TakeQuestRewards(const std::vector<std::int32_t>& quests, std::function<std::vector<std::int32_t>()> next = {});
/// With the reward of the main quest's step, which these end.
void TakeMainQuestStep(const std::vector<std::int32_t>& quests);
void SendPacket_MainQuestReward();  // of the whole step
void SendPacket_TutorialCompleteDatas(const std::vector<std::int32_t>& listDatas);
}  // namespace Net
