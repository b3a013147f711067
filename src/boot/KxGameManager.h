#pragma once

#include "ui/stack/RvSceneManager.h"

class GameLoadingUI;

/// The game's screen stack. It brings the loading screen of the start, which the login takes away.
class KxGameManager : public RvSceneManager {
 public:
  void DestroyGameLoading();
  void OnFirstFrame() override;
  void OnFrame() override;
  void OnApplicationPause(bool pauseStatus) override;

 private:
  void FindObjects();
  void ShowLoading();
  Ref<Object> GameLoading;
  Ref<GameLoadingUI> _gameloadingUI;
  bool isFindObjects = false;
};
