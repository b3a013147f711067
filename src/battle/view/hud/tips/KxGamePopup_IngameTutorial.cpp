#include "battle/view/hud/tips/KxGamePopup_IngameTutorial.h"

#include "cards/speech/Typing.h"
#include "data/quest/DataQuest_TutorialBE.h"
#include "data/resources/ResManager.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "ui/UiSetters.h"

REGISTER_COMPONENT(KxGamePopup_IngameTutorial);

void KxGamePopup_IngameTutorial::Describe(Fields& f) {
  BattlePagesPopup::Describe(f);
  FIELDS(f, m_CenterPanel, m_TopDescPanel, m_BottomDescPanel, m_DescCard, m_HeroIcon, m_TitleText, m_DescText);
  CALLS(f, FirstPage);
}

void KxGamePopup_IngameTutorial::OnFrame() { UtilFunction::SetUI_ActiveSelf(m_PlayText.Get(), !m_bNextEnable); }

void KxGamePopup_IngameTutorial::DrawTutorial() {
  constexpr std::int32_t atTop = 1;
  const auto row = DataQuest_TutorialBE::Instance()->GetResource(m_TutorialIndex);
  if (!row) return CloseThis();
  const stDataQuest_TutorialBE& page = row->excelData;
  m_DescCard->SetParent(page.BE_ui_location == atTop ? m_TopDescPanel : m_BottomDescPanel, Keep::LocalValues);
  m_DescCard->SetAnchoredPosition({});
  UtilFunction::SetUI_ImageEnabled(m_HeroIcon, ResManager::GetResSprite(page.BE_title_img));
  UtilFunction::SetUI_Text(m_TitleText, Format(page.BE_title_text, page.BE_tuto_cur_page, page.BE_tuto_max_page));
  m_ScriptCoroutine.Stop();
  m_ScriptCoroutine = Start(ScriptAnimation(page.BE_desc_text));
  DrawPicture(page);
  ResetMask();
  DrawCommonParts(page);
}

void KxGamePopup_IngameTutorial::DrawPicture(const stDataQuest_TutorialBE& page) {
  m_PlayText = nullptr;
  if (m_PopPrefab && m_PopPrefab->Name() == page.BE_pop_image_name && page.BE_tuto_cur_page != 1) return;
  Object::Destroy(std::exchange(m_PopPrefab, nullptr).Get());
  const Object* const pattern = ResManager::GetResPrefab(page.BE_pop_image_name);
  if (!pattern) return;
  m_PopPrefab = UtilFunction::AddChild(m_CenterPanel, pattern);
  m_PopPrefab->SetActive(true);
  if (page.BE_pop_waiting_time > 0) m_PlayText = m_PopPrefab->Find("PlayText");
}

Routine KxGamePopup_IngameTutorial::ScriptAnimation(std::string script) {
  constexpr float perLetter = 0.025f;
  isScriptAnimation = true;
  for (std::size_t cursor = 0; cursor < script.size() && isScriptAnimation; cursor = Typing::Next(script, cursor)) {
    UtilFunction::SetUI_Text(m_DescText, Typing::ShownUpTo(script, cursor));
    co_await Seconds(perLetter);
  }
  UtilFunction::SetUI_Text(m_DescText, script);
  isScriptAnimation = false;
}

void KxGamePopup_IngameTutorial::NextStory() {
  if (!m_bNextEnable || std::exchange(isScriptAnimation, false)) return;
  const auto row = DataQuest_TutorialBE::Instance()->GetResource(m_TutorialIndex);
  TurnTo(row ? row->excelData.BE_tuto_next : 0);
}

void KxGamePopup_IngameTutorial::FirstPage() {
  const auto row = DataQuest_TutorialBE::Instance()->GetResource(m_TutorialIndex);
  TurnTo(row ? row->excelData.BE_tuto_origin : 0);
}
