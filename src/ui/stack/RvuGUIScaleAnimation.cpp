/*
 * Scales a popup in two legs, first to 1.15 and then to its final size. PlayShow and PlayHide
 * differ in their end scales and in the moment of the peak; OnFrame interpolates within the leg
 * that the elapsed time falls into.
 */
#include "ui/stack/RvuGUIScaleAnimation.h"

#include <algorithm>

#include "engine/objects/Object.h"

REGISTER_COMPONENT(RvuGUIScaleAnimation);

void RvuGUIScaleAnimation::Reset(AnimType animType) {
  RvuGUIBaseAnimation::Reset(animType);
  // Keeps the popup from appearing at full size before the first frame of its motion.
  if (animType == AnimType::SHOW) m_RectTrans->SetLocalScale(0);
  if (animType == AnimType::HIDE) m_RectTrans->SetLocalScale(1);
}

void RvuGUIScaleAnimation::PlayShow() { Play(AnimType::SHOW, {0, 0, 0}, {1, 1, 1}, 0.7f); }
void RvuGUIScaleAnimation::PlayHide() { Play(AnimType::HIDE, {1, 1, 1}, {0, 0, 0}, 0.3f); }

void RvuGUIScaleAnimation::Play(AnimType animType, Vec3 start, Vec3 end, float overshootAt) {
  Begin(animType, COMMON_TIME);
  m_StartV3 = start;
  m_EndV3 = end;
  m_BeforeEnd = {1.15f, 1.15f, 1};
  // Of 0.25 s, showing peaks at 0.175 s and hiding at 0.075 s.
  m_BeforeEndTime = m_MaxTime * overshootAt;
  m_Reposition = false;
}

void RvuGUIScaleAnimation::OnFrame() {
  if (m_State == AnimType::NO_ANIM) return;
  if (!m_Reposition) m_RectTrans->SetAnchoredPosition({});
  m_Reposition = true;
  const float t = Elapsed();
  // Showing at 0.0875 s is half of the first leg, x = 0.575; at 0.2125 s it is half of the second,
  // x = 1.075.
  const bool grows = t <= m_BeforeEndTime;
  const Vec3 from = grows ? m_StartV3 : m_BeforeEnd, to = grows ? m_BeforeEnd : m_EndV3;
  const float part = grows ? t / m_BeforeEndTime : (t - m_BeforeEndTime) / (m_MaxTime - m_BeforeEndTime);
  m_RectTrans->SetLocalScale(from + (to - from) * std::clamp(part, 0.0f, 1.0f));
  if (t >= m_MaxTime) m_State = AnimType::NO_ANIM;
}
