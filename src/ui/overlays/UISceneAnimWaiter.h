#pragma once

#include <vector>

#include "ui/overlays/Overlay.h"

class ClipPlayer;
class Text;

/// Takes all touches as long as anyone holds it: a scene whose motion runs, a request, a turning wheel. Holds are told
/// apart by name and not counted; ten seconds after the last one began, all of them are dropped.
class UISceneAnimWaiter : public Overlay<UISceneAnimWaiter> {
 public:
  struct AnimShowData {
    std::string snName;
    bool isActive = false;
    Ref<Object> currentObj;
  };
  void ShowSceneAnimWaiter(bool showWater, const std::string& snName, bool isActive = true,
                           Object* currentObj = nullptr);
  bool IsShowingWaiter() const;
  void ClearWaiter();

  void OnCreate() override;
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  void ShowHolds();
  Ref<Object> _screenWaiter;
  Ref<ClipPlayer> _aniImage;
  Ref<Text> _text;
  std::vector<AnimShowData> listSceneWait;
  float max_delayTime = 10, _lastTime = 0;
};
