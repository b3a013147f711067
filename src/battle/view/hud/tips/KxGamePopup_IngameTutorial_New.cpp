#include "battle/view/hud/tips/KxGamePopup_IngameTutorial_New.h"

#include "battle/model/Hex.h"
#include "battle/model/PlayerBase.h"
#include "battle/view/hud/tips/TipTargets.h"
#include "cards/speech/UIStoryText.h"
#include "data/quest/DataQuest_TutorialBE_New.h"
#include "engine/objects/Fields.h"

REGISTER_COMPONENT(KxGamePopup_IngameTutorial_New);

void KxGamePopup_IngameTutorial_New::Describe(Fields& f) {
  BattlePagesPopup::Describe(f);
  FIELDS(f, storyTextUI, storyTextPanel, m_Next);
}

static PlayerBase* FoeInReach(std::int32_t code) {
  const Object* const at = TipTargets::Unit(code);
  PlayerBase* const unit = at ? at->Get<PlayerBase>() : nullptr;
  return unit && !unit->m_bPlayerTeam && unit->m_sCurHex && unit->m_sCurHex->m_bAttackable ? unit : nullptr;
}

void KxGamePopup_IngameTutorial_New::DrawTutorial() {
  const auto row = DataQuest_TutorialBE_New::Instance()->GetResource(m_TutorialIndex);
  if (!row) return CloseThis();
  const stDataQuest_TutorialBE_New& page = row->excelData;
  if (page.BE_mask_Init_Pos == 0) ResetMask();
  storyTextUI->object->SetActive(!page.BE_desc_text.empty());
  if (!page.BE_desc_text.empty()) {
    storyTextUI->SetStoryText(page.BE_desc_text);
    storyTextUI->SetStoryImage(page.BE_hero_img, page.BE_hero_name, page.BE_arrow_onoff > 0);
    storyTextUI->SetStoryPanelSize();
    storyTextUI->SetStoryPosition(storyTextPanel, DirectionNamed(page.BE_ui_location), false);
  }
  awaited_ = FoeInReach(page.BE_hero_mask);
  DrawCommonParts(page);
}

/// What turns the page lies under the light, or everywhere.
void KxGamePopup_IngameTutorial_New::OnLateFrame() {
  const Vec2 middle{0.5f, 0.5f};
  m_Next->SetAnchors(awaited_ ? middle : Vec2(0, 0), awaited_ ? middle : Vec2(1, 1));
  m_Next->SetSizeDelta(awaited_ ? Light().SizeDelta() : Vec2());
  m_Next->SetAnchoredPosition(awaited_ ? Light().AnchoredPosition() : Vec2());
}

void KxGamePopup_IngameTutorial_New::NextStory() {
  if (!m_bNextEnable) return;
  const auto row = DataQuest_TutorialBE_New::Instance()->GetResource(m_TutorialIndex);
  const std::int32_t next = row ? row->excelData.BE_tuto_next : 0;
  if (next == 0 && awaited_) m_paramRetData = awaited_;
  TurnTo(next);
}

void KxGamePopup_IngameTutorial_New::OnSkipButton() {
  if (m_bNextEnable) CloseThis();
}
