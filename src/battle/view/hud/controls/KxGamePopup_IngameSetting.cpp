/*
 * Lets the player set whom automatic play prefers and the health percentage it uses. OnSet fills
 * the widgets from PreLocalStatus::g_SelectStageInfo, the callbacks change only what is on screen,
 * and OnHide writes the result back. A boss raid has four target choices, other modes three;
 * m_TargetToggle holds the set in use, so it has to be chosen before a toggle is read.
 */
#include "battle/view/hud/controls/KxGamePopup_IngameSetting.h"

#include <algorithm>

#include "battle/view/hud/controls/InGameOptionManager.h"
#include "core/log/Log.h"
#include "data/resources/ResManagerMessage.h"
#include "data/stage/DataStage_AreaBase.h"
#include "data/stage/DataStage_StageBase.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/Toggle.h"
#include "net/session/PreLocalStatus.h"
#include "ui/UiSetters.h"

REGISTER_COMPONENT(KxGamePopup_IngameSetting);
REGISTER_COMPONENT(KxGamePopup_Pause);

namespace {
// The order matches the toggles in their panel, since a toggle's index is saved and compared as
// this number.
enum TargetChoice : std::int32_t { nobodyFirst, ordinaryFirst, bossFirst, partsFirst };

// Falls back to Explore when the selected stage or its area has no data, which gives three choices
// with none dimmed.
AreaModeType SelectedMode() {
  const auto stage = PreLocalStatus::g_SelectStageInfo.tableStageBase;
  const auto area = stage ? DataStage_AreaBase::Instance()->GetResource(stage->excelData.area) : nullptr;
  return area ? area->eAreaModeType : AreaModeType::Explore;
}
}  // namespace

void KxGamePopup_IngameSetting::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, listTabMenu, m_HPSlider, m_PercentText, m_TargetText, m_TitleText, m_ModeText, m_3Set_Panel, m_4Set_Panel);
  FIELDS(f, m_TargetToggle_3Set, m_TargetToggle_4Set, m_sNormalTargetToggle, m_sBossTargetToggle);
  CALLS(f, OnButtonTarget, OnSliderHP, OnButtonReset, OnButtonClose);
}

void KxGamePopup_IngameSetting::OnCreate() {
  RvController::OnCreate();
  listTabMenu.Bind(this);
}

void KxGamePopup_IngameSetting::OnSet(const Value& data) {
  constexpr std::int32_t msgTitle = 22131;
  RvController::OnSet(data);
  UtilFunction::LogTrace(this);
  PreLocalStatus::SelectStageInfo& selected = PreLocalStatus::g_SelectStageInfo;
  m_TitleText->SetText(ResManagerMessage::GetMsg(msgTitle));
  m_ModeText->SetText(selected.GetIngameSettingAreaName());
  m_HPSlider->SetValue(static_cast<float>(selected.GetIngameSetting_UseSkillHPPecent()));
  OnSliderHP();

  const bool isRaid = SelectedMode() == AreaModeType::BossRaidDungeon;
  m_3Set_Panel->SetActive(!isRaid);
  m_4Set_Panel->SetActive(isRaid);
  // Must precede the loop and OnButtonTarget, as both work on m_TargetToggle. A saved target of 2
  // switches on the third toggle and the others off.
  m_TargetToggle = isRaid ? m_TargetToggle_4Set : m_TargetToggle_3Set;
  const std::int32_t target = selected.GetIngameSetting_Target();
  for (std::int32_t i = 0; Toggle * toggle : m_TargetToggle) toggle->SetOnSilently(i++ == target);
  OnButtonTarget();
}

// The popup stores its choices here alone, so a reset or a moved slider counts only once it hides.
// The option bar may be absent, hence the check.
void KxGamePopup_IngameSetting::OnHide() {
  RvController::OnHide();
  PreLocalStatus::g_SelectStageInfo.SaveIngameSetting(GetButtonTargetValue(), ToInt(m_HPSlider->Value()));
  if (InGameOptionManager* options = InGameOptionManager::GetInstance()) options->updateAutoTargetIcon();
}

std::int32_t KxGamePopup_IngameSetting::GetButtonTargetValue() const {
  // A negative index becomes 0, which is nobodyFirst.
  return std::max(0, UtilFunction::GetUI_ToggleIndex(m_TargetToggle));
}

// Also runs on opening and after a reset. In the two PVP modes the ordinary and boss choices fade
// to half and stop responding.
void KxGamePopup_IngameSetting::OnButtonTarget() {
  constexpr float dimmed = 0.5f;
  UpdateTargetText(GetButtonTargetValue());
  const AreaModeType mode = SelectedMode();
  const bool hasBosses = mode != AreaModeType::PVPDungeon && mode != AreaModeType::Guild_PVP_Dungeon;
  for (CanvasGroup* choice : {m_sNormalTargetToggle, m_sBossTargetToggle}) {
    choice->SetAlpha(hasBosses ? 1 : dimmed);
    choice->SetInteractable(hasBosses);
  }
}

// In a raid bossFirst has its own wording, because parts are a separate choice there. Numbers
// outside the enum read as nobodyFirst.
void KxGamePopup_IngameSetting::UpdateTargetText(std::int32_t nTarget) {
  constexpr std::int32_t msgNobody = 22139, msgOrdinary = 22140, msgBoss = 22141, msgBody = 22447, msgParts = 22446;
  const bool isRaid = SelectedMode() == AreaModeType::BossRaidDungeon;
  m_TargetText->SetText(ResManagerMessage::GetMsg(nTarget == ordinaryFirst ? msgOrdinary
                                                  : nTarget == bossFirst   ? (isRaid ? msgBody : msgBoss)
                                                  : nTarget == partsFirst  ? msgParts
                                                                           : msgNobody));
}

void KxGamePopup_IngameSetting::OnSliderHP() { m_PercentText->SetText(Format("{0}%", ToInt(m_HPSlider->Value()))); }

void KxGamePopup_IngameSetting::OnButtonReset() {
  UtilFunction::SetUI_ToggleIndex(m_TargetToggle, nobodyFirst);
  OnButtonTarget();
  // The default comes from a freshly made IngameSettingData, so changing that type's initial value
  // changes the reset too.
  m_HPSlider->SetValue(static_cast<float>(IngameSettingData().nUseSkillHPPecent));
}

void KxGamePopup_Pause::Describe(Fields& f) {
  RvController::Describe(f);
  CALLS(f, OnButtonClose);
}
