#pragma once

#include <cstdint>

#include "engine/objects/Component.h"
#include "modes/common/PageTabs.h"
#include "ui/stack/RvController.h"

class Fields;
class Image;
class Object;
class ScrollView;
class SlotTowerRewardCard;
class Text;
struct DataStage_Tower_RankRow;
namespace PacketProtocol {
enum EINTERCLIENT : std::int32_t;
}

/// A rank of the hard tower's season, with its rewards.
class SlotTowerHardRewardCard : public Component {
 public:
  void SetCardData(const DataStage_Tower_RankRow& rank, bool isComplete);  // true: it is the player's
  void Describe(Fields& f) override;

 private:
  Ref<Image> gradeImage, gradeRoman, arena_my_list;
  Ref<Text> gradeText, gradeScore;
  Ref<Object> rewardItemParent, itemCard;
};

/// The hard tower's rewards for first victories, which are claimed here, and those for ranks. The tower's screen behind
/// it hears of a claim by itself.
class KxGamePopup_TowerHardReward : public RvController {
 public:
  void OnButtonClose() { CloseThis(); }

  void OnCreate() override;
  void OnEnable() override;
  void OnSet(const Value& data) override;
  void Describe(Fields& f) override;

 private:
  void HandleEventManagerCheckPacketResponse(PacketProtocol::EINTERCLIENT packet, std::int32_t nResult,
                                             const Value::List&);
  void MakeTowerRewardList();
  void MakeTowerHardRewardList();

  PageTabs listTabMenu;
  Ref<ScrollView> m_FirstScrollRect, m_ScrollRect;
  Ref<SlotTowerRewardCard> m_SlotTowerRewardCard, m_SlotTowerRewardCard_s;
  Ref<SlotTowerHardRewardCard> m_SlotTowerHardRewardCard;
};
