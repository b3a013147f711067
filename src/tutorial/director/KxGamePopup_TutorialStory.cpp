/*
 * Copies a named page prefab under a base object and ties the page's close button to the popup's
 * own closing. Each new payload first clears the old name and handler, then draws again. A page
 * that can't be drawn closes the popup at once and runs the handler, so the caller isn't left
 * waiting.
 */
#include "tutorial/director/KxGamePopup_TutorialStory.h"

#include "core/log/Log.h"
#include "data/resources/ResManager.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Button.h"
#include "ui/UiSetters.h"
#include "ui/stack/PayloadReader.h"

REGISTER_COMPONENT(KxGamePopup_TutorialStory);

void KxGamePopup_TutorialStory::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, tutorialBase);
}

void KxGamePopup_TutorialStory::OnSet(const Value& data) {
  RvController::OnSet(data);
  prefabName.clear();
  m_ClickHandler = {};
  if (data.IsList()) PayloadReader(this, data)(prefabName)(m_ClickHandler);
  DrawTutorialStory();
}

void KxGamePopup_TutorialStory::Warn(std::int32_t step) const {
  UtilFunction::LogWarning(
      Format("*** Warning{0}::DrawTutorialStory() #{1}", UtilFunction::LogComponentName(this), step));
}

void KxGamePopup_TutorialStory::DrawTutorialStory() {
  const auto giveUp = [this](std::int32_t step) {
    OnCloseButton();
    Warn(step);
  };
  if (!tutorialBase || prefabName.empty()) return giveUp(1);
  tutorialBase->DestroyChildren();
  const Object* const pattern = ResManager::GetResPrefab(prefabName);
  if (!pattern) return giveUp(2);
  const Object* const page = UtilFunction::AddChildPlaced(tutorialBase, pattern);
  if (!page) return giveUp(3);
  Button* const close = page->Find<Button>("CloseButton");
  // Only a warning: the page stays up, and the back key still closes it.
  if (!close) return Warn(4);
  close->onClick.Add(this, &KxGamePopup_TutorialStory::OnCloseButton);
}

void KxGamePopup_TutorialStory::OnCloseButton() {
  CloseThis();
  // Emptied before the call, so a second close doesn't run the same handler again.
  std::exchange(m_ClickHandler, {})();
}
