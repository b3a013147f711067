/*
 * Declares an animation whose four play calls share Play and whose four times share Duration.
 * Reset and the hooks for enabling, disabling and destroying take the cover or give it back.
 */
#pragma once

#include "core/RvuGUIBaseAnimation.h"

/// Covers the screen at showing and hiding and fades the cover out; without a cover it slides from the side.
class RvuGUIMotionFade : public RvuGUIBaseAnimation {
 public:
  void Reset(AnimType animType) override;
  float TimeShow() override { return Duration(); }
  float TimeHide() override { return Duration(); }
  float TimeShowBack() override { return Duration(); }
  float TimeHideBack() override { return Duration(); }
  void PlayShow() override { Play(AnimType::SHOW); }
  void PlayHide() override { Play(AnimType::HIDE); }
  void PlayShowBack() override { Play(AnimType::SHOW_BACK); }
  void PlayHideBack() override { Play(AnimType::HIDE_BACK); }
  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override;
  void OnDestroy() override;

 private:
  void FindObjects();
  static bool IsFadeUsable();
  // With a cover the slide is cut to 0.01 seconds; the fade runs on its own, longer times in
  // DrawMotionFade.
  static float Duration() { return IsFadeUsable() ? 0.01f : COMMON_TIME; }
  void Play(AnimType animType);
  Routine DrawMotionFade(bool isShowFade);
  void ReleaseFade();

  std::string strSceneName;
  bool isFindObjects = false, isAddScreen = false;
  // The kind last passed to Reset, which OnEnable consults.
  AnimType m_StateReset = AnimType::SHOW;
};
