/*
 * Moves a shown number towards its target in equal whole steps timed by the real clock.
 * UpdateValue sets the step and when it is due; DrawValue takes at most one step a call and ends
 * on the exact target.
 */
#include "ui/widgets/NumberText.h"

#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Text.h"

REGISTER_COMPONENT(NumberText);

float NumberText::ANIMATION_TIME() { return 1 / (Clock::TimeScale() * 1.5f); }

void NumberText::UpdateValue(std::int32_t newValue, bool immediate) {
  m_nValue = newValue;
  // Stopped game time would leave the step time without a finite length, so the value is shown at
  // once.
  if (immediate || !object->ActiveInHierarchy() || Clock::TimeScale() <= 0) {
    m_nDisplayValue = newValue;
    Show();
    return;
  }
  // The subtraction is done in 64 bits because it can overflow 32. Division drops the remainder: 0
  // to 50 adds 2 a step, stands at 40 after twenty, then jumps to 50.
  m_nAdd = static_cast<std::int32_t>((std::int64_t(newValue) - m_nDisplayValue) / ANIMATION_COUNT);
  m_dt = Clock::RealTime() + NEXT_TIME();
  m_nCurCount = 0;
}

void NumberText::DrawValue() {
  if (!m_text || m_nDisplayValue == m_nValue) return;
  if (m_nCurCount >= ANIMATION_COUNT || Clock::TimeScale() <= 0) {
    m_nDisplayValue = m_nValue;
  } else if (Clock::RealTime() >= m_dt) {
    m_dt = Clock::RealTime() + NEXT_TIME();
    ++m_nCurCount;
    m_nDisplayValue += m_nAdd;
  }
  Show();
}

void NumberText::Show() {
  if (m_text) m_text->SetText(FormatValue(m_nDisplayValue, "n0"));
}

void NumberText::Describe(Fields& f) { FIELDS(f, m_text); }
