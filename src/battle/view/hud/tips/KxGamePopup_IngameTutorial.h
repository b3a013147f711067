#pragma once

#include "battle/view/hud/tips/BattlePagesPopup.h"

class Image;
class Text;
struct stDataQuest_TutorialBE;

/// The pages of the help: a card with title and text, and a picture.
class KxGamePopup_IngameTutorial : public BattlePagesPopup {
 public:
  void NextStory() override;
  void FirstPage();
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  void DrawTutorial() override;
  void DrawPicture(const stDataQuest_TutorialBE& page);
  Routine ScriptAnimation(std::string script);

  Ref<Object> m_CenterPanel, m_TopDescPanel, m_BottomDescPanel, m_DescCard;
  Ref<Image> m_HeroIcon;
  Ref<Text> m_TitleText, m_DescText;
  Ref<Object> m_PopPrefab;
  Ref<Object> m_PlayText;  // of the picture: shows while the page can't be turned
  RoutineHandle m_ScriptCoroutine;
  bool isScriptAnimation = false;
};
