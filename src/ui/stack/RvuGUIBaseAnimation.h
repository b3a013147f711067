#pragma once

#include "ui/stack/RvMotion.h"

/// Moves a rectangle of the UI from one point to another.
class RvuGUIBaseAnimation : public RvMotion {
 public:
  static constexpr float COMMON_TIME = 0.25f;
  void Reset(AnimType animType) override;
  float TimeShow() override { return COMMON_TIME; }
  float TimeHide() override { return COMMON_TIME; }
  float TimeShowBack() override { return COMMON_TIME; }
  float TimeHideBack() override { return COMMON_TIME; }
  void OnCreate() override;
  void OnFirstFrame() override;
  void OnFrame() override;
  void Describe(Fields& f) override;

 protected:
  void Begin(AnimType animType, float seconds);
  float Elapsed() const;  // since Begin

  Vec2 m_Start, m_End;
  Ref<Object> m_RectTrans;  // none told: the own
  double m_Time = 0;        // real time when the motion began
  float m_MaxTime = 0;
  bool isMotionFadeStart = false;  // a fade routine owns the motion
};
