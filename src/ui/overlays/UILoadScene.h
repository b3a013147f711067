#pragma once

#include <vector>

#include "engine/base/Math.h"
#include "ui/overlays/Overlay.h"

class ClipPlayer;
class Image;
class Text;

/// Covers everything until the named screens have been shown, at most five seconds. Raise it just before opening them.
class UILoadScene : public Overlay<UILoadScene> {
 public:
  void ShowWaiter(const std::string& sceneName, const std::string& text = {});
  void SceneHideWaiter(const std::string& sceneName);  // a name that isn't waited for ends the whole wait
  bool IsShowWaiter() const;
  void HandleEventManagerCheckSceneShow(const std::string& sceneName);

  void OnCreate() override;
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  Routine hideWaiter();
  void FadeOut();
  Ref<Object> _screen;
  Ref<ClipPlayer> _ani;
  Ref<Text> _text;
  Ref<Image> _bgImage, _blackImage;
  float fageSpeed = 3;
  Color _blackImgColor;
  std::vector<std::string> listScene;
  float max_delayTime = 5, _lastTime = 0;
  RoutineHandle fading_;
};
