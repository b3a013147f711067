/*
 * Declares the popup that lists help subjects in two tabs, where the stage from the payload
 * decides which mode's subjects are offered.
 */
#pragma once

#include "battle/view/hud/tips/SlotIngameTipCard.h"
#include "ui/stack/RvController.h"

class Toggle;
struct DataStage_AreaBaseRow;

// The values are used as numbers: they are compared with the table's tab column and index
// m_TabEffect.
enum class _tagGameTipTYPE : std::int32_t { COMMON_TIP = 0, MODE_TIP = 1 };

/// The subjects of the help: those of all battles, and those of the stage's mode. Payload: the stage.
class KxGamePopup_IngameTip : public RvController {
 public:
  void OnSet(const Value& data) override;
  void OnEnable() override;
  void OnTabChangeTip(std::int32_t nTipTapIndex);
  void OnButtonClose() { CloseThis(); }
  void Describe(Fields& f) override;

 private:
  void MakeList(_tagGameTipTYPE eType);
  void DrawTab(const DataStage_AreaBaseRow& area);
  static void CallbackClickItem(const SlotIngameTipCard::SlotShowData& data);

  std::int32_t m_nStageIndex = 0;
  Ref<Object> UI_Content;
  // The template that is copied for each subject.
  Ref<SlotIngameTipCard> m_sSlotCard;
  std::vector<Ref<Toggle>> m_TabMenu;
  std::vector<Ref<Object>> m_TabEffect;
  Ref<Text> SubTabText;
  _tagGameTipTYPE m_SelectTabMenu = _tagGameTipTYPE::COMMON_TIP;
  // Compared with the incoming index, so that a repeated one does not rebuild the list.
  std::int32_t m_nPrevTabIndex = 0;
};
