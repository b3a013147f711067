#pragma once

#include "ui/stack/RvuGUICoverAnimation.h"

class Animator;

/// A screen comes out of the dark: it stays covered while it settles, then the cover fades. It may bring an animation
/// of its own parts, which begins under the cover.
class RvuGUIHorizontalSlideAnimation : public RvuGUICoverAnimation {
 public:
  void Reset(AnimType animType) override;
  void OnEnable() override;
  void OnDisable() override;
  void Describe(Fields& f) override;

 private:
  bool IsFadeUsable() const override;
  void FindObjects() override;
  void Play(AnimType animType) override;
  void ReleaseFade() override;
  Routine DrawMotionFade(bool isShowFade);

  Ref<Animator> moveAnimator;
  float fTime_moveAnimator = 0;  // 0: not used
  RoutineHandle coDrawMotionFade;
};
