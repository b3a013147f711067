#pragma once

#include <cstdint>
#include <string>

#include "ui/stack/RvController.h"

class InGameManager;

/// The battle as the screen stack knows it: the screen "KxGamePlay02".
class InGamePlay03 : public RvController {
 public:
  void FindObjects();
  void OnPauseButtonTap();
  void HandleEventManagerCheckSceneAnimEnded(const std::string& /*sceneName*/) {}  // uncalled
  void OnGameResult(std::int32_t resultStar);  // the common dialog with so many stars, and then home

  void OnCreate() override;
  void OnEnable() override;
  void OnFrame() override;
  void OnShow() override;
  void OnHide() override;
  void OnKeyBack() override;
  void Describe(Fields& f) override;

  Ref<InGameManager> inGameManager;

 private:
  bool isFindObjects = false;
  bool hasShownResult_ = false;
  float aloneFor_ = 0;  // real seconds
};
