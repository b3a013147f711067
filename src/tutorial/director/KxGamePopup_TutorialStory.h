#pragma once

#include "ui/stack/RvController.h"

/// Shows one ready-made page over the whole screen, until its "CloseButton" or the back key.
/// Payload: [the page's layout, what to call when it is closed].
class KxGamePopup_TutorialStory : public RvController {
 public:
  void OnSet(const Value& data) override;
  void OnKeyBack() override { OnCloseButton(); }
  void OnCloseButton();
  void Describe(Fields& f) override;

 private:
  void DrawTutorialStory();
  void Warn(std::int32_t step) const;

  Ref<Object> tutorialBase;
  Value m_ClickHandler;
  std::string prefabName;
};
