#pragma once

#include "ui/overlays/Overlay.h"

class GameLoadingUI;

/// The loading screen before a battle in the form of an overlay: it outlives the change of screens.
class UIGameLoadingTip : public Overlay<UIGameLoadingTip> {
 public:
  void ShowGameLoading();
  bool IsShowing() const;

  void OnCreate() override;
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  Routine CloseLater();
  Ref<Object> _screen;
  Ref<GameLoadingUI> _gameloadingUI;
  float waitTimeMin = 5;  // seconds that it stays at least
  float waitEndTime = 0;  // game time
  bool isFindObjects = false;
};
