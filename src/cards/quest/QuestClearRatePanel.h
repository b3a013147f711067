#pragma once

#include <cstdint>

#include "data/quest/DataQuest_Achievement.h"
#include "data/quest/QuestType.h"
#include "engine/base/Thing.h"
#include "engine/objects/Component.h"

class Image;
class Slider;
class Text;

/// How many quests of a type have been rewarded, and the milestones along that way, three at a time.
class QuestClearRatePanel : public Component {
 public:
  void SetData(_tagQUESTTYPE eType);
  void OnButtonRecieveReward();

  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  static constexpr std::int32_t nDrawSlotCount = 3;

  std::int32_t Category() const;
  DataQuest_Achievement::Row Milestone(std::int32_t step) const;
  void MakeList();
  /// `part`: how far along the gauge it stands.
  void AddMarker(const DataQuest_AchievementRow& milestone, std::int32_t number, std::int32_t finished, float part);

  Ref<Object> m_SlotCardPanel, m_RemainTimePanel, m_MoreArrow, m_RecieveButton, m_ProgressButton, m_SlotQuestGaugeCard,
      m_SlotQuestGaugeCardBig;
  Ref<Text> m_RemainTimeText, m_ProgressCount;
  Ref<Slider> m_Gauge;
  Ref<Image> m_GaugeRect;
  _tagQUESTTYPE m_QuestType = _tagQUESTTYPE::NONE;
  std::int32_t m_QuestClearRateID = 0;  // the first milestone whose reward waits
};
