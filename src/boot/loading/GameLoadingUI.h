#pragma once

#include <string>
#include <vector>

#include "engine/objects/Component.h"

class Animator;
class Text;

/// The loading screen of the start: a title and a light that sweeps through a bar. It shows that something goes on, not
/// how far it is.
class GameLoadingUI : public Component {
 public:
  void ShowGuageLoading();
  void ShowHiddenUIobj();
  void HideHiddenUIobj();
  void ShowCopylight();
  void HideCopylight();
  void SetAniValue(const std::string& parameter, bool value);

  void OnEnable() override;
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  void FindObjects();
  Ref<Text> text_Copylight;
  Ref<Animator> ani_Title;
  std::string ani_Name = "Title_Init";  // the title's state; in this one it stands alone
  std::vector<Ref<Object>> ShowHideUI;  // what is shown beside the title
  Ref<Object> guageBar;
  float _elapsed = 0;  // of the second that one sweep lasts
  bool isTitleLoop = false, isFindObjects = false;
};

/// Lets the title's animation show and hide what stands beside it.
class GameLoadingUI_Animator : public Component {
 public:
  void ShowUI();
  void HideUI();
  void Describe(Fields& f) override;

 private:
  Ref<GameLoadingUI> gloadingUI;
};
