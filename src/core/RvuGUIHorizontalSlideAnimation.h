#pragma once

#include "core/RvuGUIBaseAnimation.h"

class Animator;

/// A screen comes out of the dark: it stays covered while it settles, then the cover fades. It may bring an animation
/// of its own parts, which begins under the cover.
class RvuGUIHorizontalSlideAnimation : public RvuGUIBaseAnimation {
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
  void Describe(Fields& f) override;

 private:
  void FindObjects();
  static bool IsFadeUsable();
  static float Duration() { return IsFadeUsable() ? 0.01f : COMMON_TIME; }
  void Play(AnimType animType);
  Routine DrawMotionFade(bool isShowFade);
  void ReleaseFade();

  std::string strSceneName;
  bool isAddScreen = false;  // has taken the cover, or must not take it when it is enabled
  bool isFindObjects = false;
  AnimType m_StateReset = AnimType::SHOW;
  Ref<Animator> moveAnimator;
  float fTime_moveAnimator = 0;  // 0: not used
  RoutineHandle coDrawMotionFade;
};
