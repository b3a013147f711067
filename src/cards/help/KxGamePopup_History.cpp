/*
 * Shows a hero's name and story text from the hero table and offers a button to the linked scene,
 * whose id OnSet keeps for the button's handler.
 */
#include "cards/help/KxGamePopup_History.h"

#include "data/general/DataMain_Story.h"
#include "data/hero/DataHero_HeroBase.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Text.h"
#include "ui/UiSetters.h"
#include "ui/stack/Screens.h"

using UtilFunction::SetUI_ActiveSelf;
using UtilFunction::SetUI_Text;

REGISTER_COMPONENT(KxGamePopup_History);

void KxGamePopup_History::OnSet(const Value& data) {
  RvController::OnSet(data);
  // A payload that isn't a number looks up id 0. If no hero is found, both texts are empty and no
  // scene is kept.
  const auto hero = DataHero_HeroBase::Instance()->GetResource(data.IsNumber() ? data.Int() : 0);
  story_ = hero ? hero->excelData.History : 0;
  SetUI_Text(m_NameText, hero ? hero->excelData.name : "");
  SetUI_Text(m_DescText, hero ? hero->excelData.story : "");
  // An id alone isn't enough: the button stays hidden too when the story table has no row for it.
  SetUI_ActiveSelf(m_StoryButton, story_ != 0 && DataMain_Story::Instance()->GetResource(story_));
}

void KxGamePopup_History::OnButtonStory() {
  constexpr bool isInBattle = false;
  constexpr std::int32_t noStage = 0;
  if (story_ == 0) return;
  Screens::PopUp("KxGamePopup_Story", Value::List{story_, isInBattle, nullptr, noStage});
  CloseThis();
}

void KxGamePopup_History::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, m_NameText, m_DescText, m_StoryButton);
  CALLS(f, OnButtonStory, OnButtonClose);
}
