#include "battle/view/hud/tips/KxGamePopup_IngameTutorial_New.h"

#include "cards/speech/UIStoryText.h"
#include "data/quest/DataQuest_TutorialBE_New.h"
#include "engine/objects/Fields.h"

REGISTER_COMPONENT(KxGamePopup_IngameTutorial_New);

void KxGamePopup_IngameTutorial_New::Describe(Fields& f) {
  BattlePagesPopup::Describe(f);
  FIELDS(f, storyTextUI, storyTextPanel);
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
  DrawCommonParts(page);
}

void KxGamePopup_IngameTutorial_New::NextStory() {
  if (!m_bNextEnable) return;
  const auto row = DataQuest_TutorialBE_New::Instance()->GetResource(m_TutorialIndex);
  TurnTo(row ? row->excelData.BE_tuto_next : 0);
}

void KxGamePopup_IngameTutorial_New::OnSkipButton() {
  if (m_bNextEnable) CloseThis();
}
