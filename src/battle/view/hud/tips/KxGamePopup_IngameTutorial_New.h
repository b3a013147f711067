#pragma once

#include "battle/view/hud/tips/BattlePagesPopup.h"

class PlayerBase;
class UIStoryText;

/// The pages that a beginner's round opens with, told by a speaker. Any tap turns a page, but one whose light is on a
/// foe within reach waits for a tap there. On the last page that tap is for the battle too: the foe is the popup's
/// result.
class KxGamePopup_IngameTutorial_New : public BattlePagesPopup {
 public:
  KxGamePopup_IngameTutorial_New() { aimsAtMiddle_ = true; }
  void NextStory() override;
  void OnSkipButton() override;
  void OnLateFrame() override;
  void Describe(Fields& f) override;

 private:
  void DrawTutorial() override;

  Ref<UIStoryText> storyTextUI;
  Ref<Object> storyTextPanel, m_Next;
  Ref<PlayerBase> awaited_;  // the foe that this page wants to be tapped
};
