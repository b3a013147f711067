#pragma once

#include "battle/view/hud/tips/BattlePagesPopup.h"

class UIStoryText;

/// The pages that a beginner's round opens with, told by a speaker.
class KxGamePopup_IngameTutorial_New : public BattlePagesPopup {
 public:
  KxGamePopup_IngameTutorial_New() { aimsAtMiddle_ = true; }
  void NextStory() override;
  void OnSkipButton() override;
  void Describe(Fields& f) override;

 private:
  void DrawTutorial() override;

  Ref<UIStoryText> storyTextUI;
  Ref<Object> storyTextPanel;
};
