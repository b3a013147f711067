/*
 * Moves a rectangle in a straight line over a set time. Begin records the state, start time and
 * length, while the subclass supplies the two end points. OnFrame then derives the position from
 * the elapsed time and sets the state to NO_ANIM on arrival.
 */
#include "ui/stack/RvuGUIBaseAnimation.h"

#include <algorithm>

#include "engine/base/Clock.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"

void RvuGUIBaseAnimation::OnCreate() {
  isMotionFadeStart = false;
  if (!m_RectTrans) m_RectTrans = object;
}

void RvuGUIBaseAnimation::Reset(AnimType /*animType*/) {
  if (!m_RectTrans) m_RectTrans = object;
}

void RvuGUIBaseAnimation::OnFirstFrame() {
  // Without a scene manager the motion starts itself on the first frame.
  if (!RvSceneManager::Instance()) PlayShow();
}

void RvuGUIBaseAnimation::OnFrame() {
  if (isMotionFadeStart || m_State == AnimType::NO_ANIM) return;
  // After 0.1 s of 0.25 s the part is 0.4; a late frame at 0.3 s would give 1.2, and the clamp
  // makes it land exactly on m_End.
  const float part = std::clamp(Elapsed() / m_MaxTime, 0.0f, 1.0f);
  m_RectTrans->SetAnchoredPosition(m_Start + (m_End - m_Start) * part);
  if (part >= 1) m_State = AnimType::NO_ANIM;
}

void RvuGUIBaseAnimation::Describe(Fields& f) { OPTIONAL_FIELDS(f, m_RectTrans); }

void RvuGUIBaseAnimation::Begin(AnimType animType, float seconds) {
  m_State = animType;
  m_Time = Clock::RealTime();
  m_MaxTime = seconds;
}

// The subtraction is done in double; narrowing the large clock values to float first would lose
// the small difference.
float RvuGUIBaseAnimation::Elapsed() const { return static_cast<float>(Clock::RealTime() - m_Time); }
