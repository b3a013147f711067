#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "engine/objects/Component.h"
#include "net/records/Quests.h"

class Fields;
class Object;
class SlotItemCard;
class Text;

/// A line of a list of rewards. With a quest it can be claimed from a floor of the hard tower on; with 0 it only shows.
class SlotTowerRewardCard : public Component {
 public:
  using SelectCardClickHandler = std::function<bool(std::int32_t questIndex, SlotTowerRewardCard* card)>;
  struct TowerRewardCardRow {
    Ref<Text> FloorText, RewardText;
    Ref<SlotItemCard> slotItemCard;
    Ref<Object> CompletePanel, RewardButtonPanel;
    void Describe(Fields& f);
  };

  void SetCardData(const std::string& sTitle, std::int32_t nItemID, std::int32_t nItemAmount, bool isComplete,
                   std::int32_t nQuestIndex = 0, std::int32_t floor = 0);
  void SetUpdate();  // the quest may have been claimed
  void UpdateCardData();
  void OnClickRewardButton();

  SelectCardClickHandler slotClickHandler;

  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  void FindStatus();

  Ref<Object> m_Panel;
  TowerRewardCardRow m_CardRow;
  std::string m_sTitle;
  std::int32_t m_nItemID = 0, m_nItemAmount = 0, m_nFloor = 0, m_nQuestIndex = 0;
  _tagQUESTSTATUS eStatus = _tagQUESTSTATUS::PROGRESS;
  bool m_isComplete = false, isUpdate = false;
};
