/*
 * Lists the help subjects of the chosen tab as cards and opens the tutorial of the card that is
 * tapped. OnSet takes the stage, whose area gives the mode; MakeList rebuilds the cards, and
 * DrawTab names the second tab or hides it. The chosen tab is remembered, so that OnEnable can
 * build the same list again.
 */
#include "battle/view/hud/tips/KxGamePopup_IngameTip.h"

#include <algorithm>

#include "data/quest/DataQuest_HelpBE.h"
#include "data/stage/DataStage_AreaBase.h"
#include "data/stage/DataStage_StageBase.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/Toggle.h"
#include "ui/UiSetters.h"
#include "ui/stack/PayloadReader.h"
#include "ui/stack/Screens.h"

REGISTER_COMPONENT(KxGamePopup_IngameTip);

namespace {
std::vector<std::int32_t> SubjectsOf(_tagGameTipTYPE tab, AreaModeType mode) {
  std::vector<std::int32_t> subjects;
  // The common tab takes its rows whatever the mode; the other tab needs both the tab and the mode
  // to match.
  for (const auto& [index, row] : DataQuest_HelpBE::Instance()->GetResEnumerator())
    if (row->excelData.Help_tab_no == static_cast<std::int32_t>(tab) &&
        (tab == _tagGameTipTYPE::COMMON_TIP || row->excelData.Mode_index == static_cast<std::int32_t>(mode)))
      subjects.push_back(index);
  return subjects;
}
}  // namespace

void KxGamePopup_IngameTip::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, UI_Content, m_sSlotCard, m_TabMenu, m_TabEffect, SubTabText);
  CALLS(f, OnTabChangeTip, OnButtonClose);
}

void KxGamePopup_IngameTip::OnEnable() {
  RvController::OnEnable();
  // Before OnSet has delivered a stage the index is 0, and MakeList closes the popup if it finds
  // no area.
  if (m_nStageIndex != 0) MakeList(m_SelectTabMenu);
}

void KxGamePopup_IngameTip::OnSet(const Value& data) {
  RvController::OnSet(data);
  PayloadReader(this, data)(m_nStageIndex);
  UtilFunction::SetUI_ToggleIndex(m_TabMenu, 0);
  // The list is built directly, because OnTabChangeTip ignores an index equal to the last one, and
  // that starts as 0.
  MakeList(_tagGameTipTYPE::COMMON_TIP);
}

void KxGamePopup_IngameTip::OnTabChangeTip(std::int32_t nTipTapIndex) {
  if (std::exchange(m_nPrevTabIndex, nTipTapIndex) == nTipTapIndex) return;
  MakeList(nTipTapIndex == 0 ? _tagGameTipTYPE::COMMON_TIP : _tagGameTipTYPE::MODE_TIP);
}

void KxGamePopup_IngameTip::MakeList(_tagGameTipTYPE eType) {
  constexpr float gap = 10;
  m_SelectTabMenu = eType;
  UI_Content->SetAnchoredPosition({UI_Content->AnchoredPosition().x, 0});
  UI_Content->DestroyChildren();
  for (std::size_t tab = 0; tab < m_TabEffect.size(); ++tab)
    UtilFunction::SetUI_ActiveSelf(m_TabEffect[tab].Get(), tab == static_cast<std::size_t>(eType));
  const auto stage = DataStage_StageBase::Instance()->GetResource(m_nStageIndex);
  const auto area = stage ? DataStage_AreaBase::Instance()->GetResource(stage->excelData.area) : nullptr;
  // A stage or an area that is not in the tables closes the popup, as no mode can be told without
  // it.
  if (!area) return CloseThis();
  float height = 0;
  for (const std::int32_t subject : SubjectsOf(eType, area->eAreaModeType)) {
    Object* const card = UtilFunction::AddChild(UI_Content, m_sSlotCard->object);
    const auto data = Make<SlotIngameTipCard::SlotShowData>();
    data->nTipIndex = subject;
    data->slotClickHandler = CallbackClickItem;
    card->Get<SlotIngameTipCard>()->SetCardData(data);
    card->SetActive(true);
    // The gap is added below the last card too: three cards of height 80 give 3 * (80 + 10) = 270.
    height += card->Size().y + gap;
  }
  UI_Content->SetSizeDelta({0, height});
  DrawTab(*area);
}

void KxGamePopup_IngameTip::DrawTab(const DataStage_AreaBaseRow& area) {
  constexpr std::int32_t groupSize = 1000;
  const bool hasHelp =
      area.eAreaModeType != AreaModeType::Explore && !SubjectsOf(_tagGameTipTYPE::MODE_TIP, area.eAreaModeType).empty();
  // The division drops the remainder: area 3007 leads to 3000, the row whose name stands for the
  // whole group.
  const auto head = hasHelp
                        ? DataStage_AreaBase::Instance()->GetResource(area.excelData.area_index / groupSize * groupSize)
                        : nullptr;
  if (head) UtilFunction::SetUI_Text(SubTabText, head->excelData.areaname);
  // Without help for the mode, or without a head row, the second tab is hidden.
  if (m_TabMenu.size() > 1) UtilFunction::SetUI_ActiveSelf(m_TabMenu[1].Get(), head != nullptr);
}

void KxGamePopup_IngameTip::CallbackClickItem(const SlotIngameTipCard::SlotShowData& data) {
  if (const auto row = DataQuest_HelpBE::Instance()->GetResource(data.nTipIndex))
    Screens::PopUp("KxGamePopup_IngameTutorial", Value::List{row->excelData.Help_start_index});
}
