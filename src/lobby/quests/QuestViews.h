#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/base/Thing.h"
#include "engine/base/Value.h"

class SlotItemCard;
class Toggle;
class ToggleGroup;
struct QuestData;
enum class _tagQUESTTYPE : std::int32_t;

/// What the screens of quests and missions have in common.
namespace QuestViews {
/// The quests that a tab lists, in their order.
std::vector<Ptr<QuestData>> Listed(_tagQUESTTYPE type);
/// A quest with its progress; none when the tab of its type doesn't list it.
Ptr<QuestData> ShowDataOf(std::int32_t questIndex);
std::int32_t OnceCount(const std::string& valueKey);  // 0 without a counter
bool IsRewarded(std::int32_t questIndex);             // of those that are done once
/// False, and the card is hidden, when there is no such item.
bool ShowReward(SlotItemCard* card, std::int32_t itemID, std::int32_t amount);
/// Beyond the tabs none is on.
void SwitchTab(ToggleGroup& group, const std::vector<Ref<Toggle>>& tabs, std::int32_t tab);

/// Tells whether the last quest of a type was rewarded while a screen was open.
struct SetProgress {
  void Remember(std::int32_t questType);
  bool HasJustEnded() const;
  std::int32_t m_QuestType = 0, m_nFinishQuestCount = 0, m_nTotalQuestCount = 0;
};
}  // namespace QuestViews
