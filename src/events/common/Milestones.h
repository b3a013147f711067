#pragma once

#include <cstdint>
#include <functional>
#include <span>
#include <string>

#include "engine/objects/Component.h"

class Slider;
struct EventQuest;

/// A gauge with the rewards of quests standing along it, each where its count is reached. Layouts: "Milestones" and
/// "MilestonesUpright".
class Milestones : public Component {
 public:
  using CountText = std::function<std::string(const EventQuest&)>;
  /// The gauge runs from `base` to what the last quest requires. The result: how far it is filled, and its length.
  struct Filled {
    std::int32_t value = 0, maximum = 0;
  };
  Filled Show(std::span<const EventQuest> quests, const CountText& countText, std::int32_t base = 0);
  static std::string Times(const EventQuest& quest);  // the usual count text

  void Describe(Fields& f) override;

 private:
  void Place(Object* card, float share) const;

  Ref<Slider> m_Gauge;
  Ref<Object> m_QuestRewardPanel, m_SlotQuestGaugeCard, m_SlotQuestGaugeCardBig;
  bool isVertical = false;
};
