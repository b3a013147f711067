#pragma once

#include "modes/common/CloseGuard.h"
#include "net/records/RewardShowData.h"
#include "ui/stack/RvController.h"

class Fields;
class Image;
class SlotItemCard;
class Text;

/// How the last season of the hard tower has ended for the player. Payload: [the result, a callback for its closing].
class KxGamePopup_TowerStageSeasonReward : public RvController {
 public:
  using PopupShowData = TowerSeasonRewardShowData;

  void OnButtonClose();

  void OnSet(const Value& data) override;
  void OnKeyBack() override { OnButtonClose(); }
  void Describe(Fields& f) override;

 private:
  void DrawItem(const TowerSeasonRewardShowData& result);

  Ref<Image> m_GradeImg, m_GradeRomanImg;
  Ref<Text> m_RankingText, m_RankingClearFloorText, m_RankingRatioText;
  Ref<SlotItemCard> m_SlotItemCard1, m_SlotItemCard2;
  Value m_CallbackHandler;
  CloseGuard closeGuard_;
};
