/*
 * Runs the book's tabs and hides the building of a page behind a black blind. When a tab is turned
 * on by hand the blind goes up at once; the page's enable callback then starts a routine that
 * waits, fades the blind out, and the tween's end switches it off. A tab can also be requested
 * through Selection::selectHeroBookTab, which is turned to on enable without raising the blind.
 */
#include "heroes/book/KxGamePopup_HeroBook.h"

#include <cstdint>
#include <utility>

#include "cards/IndicatorShow.h"
#include "engine/base/Format.h"
#include "engine/base/Math.h"
#include "engine/motion/Tween.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Toggle.h"
#include "heroes/common/HeroScreens.h"
#include "net/session/Selection.h"
#include "ui/UiSetters.h"
#include "ui/stack/TutorialDirector.h"

REGISTER_COMPONENT(KxGamePopup_HeroBook);

using UtilFunction::SetUI_ActiveSelf;

void KxGamePopup_HeroBook::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, listTabMenu, m_TweenAlpha);
  CALLS(f, OnCancelButton);
}

void KxGamePopup_HeroBook::OnCreate() {
  RvController::OnCreate();
  m_TweenAlpha->onFinished.Add(this, [this] { SetUI_ActiveSelf(m_TweenAlpha, false); });
  for (TabPageBase* page : listTabMenu.tabPage) page->SetCallback_OnEnable([this] { Start(FadeOutBlind()); });
  for (Toggle* tab : listTabMenu.tabButton)
    tab->onChanged.Add(this, [this](bool isOn) {
      isTabCheckTutorial |= isOn;
      if (isOn && !isTurningByRequest) SetBlind();
    });
  listTabMenu.Bind(this);
}

void KxGamePopup_HeroBook::OnEnable() {
  RvController::OnEnable();
  SetUI_ActiveSelf(m_TweenAlpha, false);
  HeroScreens::TellMenu(*this);
  if (Selection::selectHeroBookTab >= 1) SetBookTab();
}

/// A reward that waits makes the book open on its page the next time.
void KxGamePopup_HeroBook::OnSet(const Value& data) {
  constexpr std::int32_t collectionTutorial = 51003;
  RvController::OnSet(data);
  // A tab that is already requested is kept; the quest page is chosen only when the value is
  // negative.
  if (Selection::selectHeroBookTab < 0 && TutorialDirector::Instance()->IsTutorialComplete(collectionTutorial) &&
      IndicatorShow::CheckShow_Hero_CollectionQuest())
    Selection::selectHeroBookTab = questTab;
  listTabMenu.UpdatePages();
}

void KxGamePopup_HeroBook::SetBookTab() {
  // Reading the request also resets it to -1, so it works once, and an index with no tab button is
  // dropped.
  const std::int32_t wanted = std::exchange(Selection::selectHeroBookTab, -1);
  if (wanted < 0 || wanted >= std::ssize(listTabMenu.tabButton)) return;
  // The onChanged listener reads this flag to leave the blind down, so it has to span all the
  // SetOn calls. The wanted tab goes on before the others go off.
  isTurningByRequest = true;
  listTabMenu.tabButton[wanted]->SetOn(true);
  for (std::int32_t tab = 0; Toggle * toggle : listTabMenu.tabButton) toggle->SetOn(tab++ == wanted);
  isTurningByRequest = false;
}

void KxGamePopup_HeroBook::OnFrame() {
  const std::int32_t tab = listTabMenu.selectMenu;
  // The exchange stands last so that a pending check is not used up while the opening animation
  // runs or no tab is selected.
  if (IsAnimEnded && tab >= 0 && std::exchange(isTabCheckTutorial, false))
    TutorialDirector::Instance()->CheckTutorial(
        Format("{0}/{1}", object->Name(), listTabMenu.tabPage.at(tab)->object->Name()), this);
}

void KxGamePopup_HeroBook::SetBlind() {
  // Stops a fade left over from an earlier turn, which could otherwise go on changing the blind
  // that is now meant to be solid.
  m_TweenAlpha->SetEnabled(false);
  SetUI_ActiveSelf(m_TweenAlpha, true);
  m_TweenAlpha->object->Get<Image>()->SetColor(Colors::black);
}

Routine KxGamePopup_HeroBook::FadeOutBlind() {
  constexpr int framesToBuild = 3;
  // The blind stays up for three frames, giving the new page time to build before it is revealed.
  for (int frame = 0; frame < framesToBuild; ++frame) co_await EndOfFrame();
  m_TweenAlpha->SetEnabled(true);
  m_TweenAlpha->ResetToStart();
  m_TweenAlpha->PlayForward();
}
