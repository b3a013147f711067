#pragma once

#include "ui/stack/RvuGUIBaseAnimation.h"

/// A popup grows a little too large and settles; at hiding the other way round.
class RvuGUIScaleAnimation : public RvuGUIBaseAnimation {
 public:
  void Reset(AnimType animType) override;
  void PlayShow() override;
  void PlayHide() override;
  void OnFrame() override;

 private:
  void Play(AnimType animType, Vec3 start, Vec3 end, float overshootAt);
  Vec3 m_BeforeEnd, m_StartV3, m_EndV3;
  float m_BeforeEndTime = 0;
  bool m_Reposition = false;
};
