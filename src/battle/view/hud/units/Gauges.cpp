/*
 * Moves the bars of the overlays by the time of each frame. HealthGauge compares new values with
 * the last ones and lets its SlidingBars jump or slide; ChasingBar keeps no slide and closes part
 * of the gap at each call.
 */
#include "battle/view/hud/units/Gauges.h"

#include <cmath>

#include "engine/base/Clock.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Slider.h"
#include "ui/UiSetters.h"

void SlidingBar::Set(float value) {
  left_ = 0;
  UtilFunction::SetUI_Slider(slider, value);
}

void SlidingBar::Slide(float from, float to, float seconds) {
  // Set clears left_, so it has to come before the new time is stored.
  Set(from);
  from_ = from;
  to_ = to;
  left_ = seconds_ = seconds;
}

void SlidingBar::Step() {
  if (left_ <= 0) return;
  left_ -= Clock::DeltaTime();
  // left_ runs down, hence the swapped ends: with 0.35 of 0.7 seconds left the bar is halfway.
  UtilFunction::SetUI_Slider(slider, left_ > 0 ? Lerp(to_, from_, left_ / seconds_) : to_);
}

void HealthGauge::Describe(Fields& f) {
  f("sliderHP", sliderHP.slider)("sliderShieldHP", sliderShieldHP.slider)("smoothSliderHP", smoothSliderHP.slider);
}

void HealthGauge::Set(float health, float withShield) {
  sliderHP.Set(m_nPrevHP = health);
  sliderShieldHP.Set(m_nPrevShieldHP = withShield);
  smoothSliderHP.Set(withShield);
}

void HealthGauge::Follow(float health, float withShield) {
  sliderHP.Step();
  sliderShieldHP.Step();
  smoothSliderHP.Step();

  if (health > m_nPrevHP) sliderHP.Slide(m_nPrevHP, health, slideSeconds);
  if (health < m_nPrevHP) sliderHP.Set(health);
  if (withShield != m_nPrevShieldHP) {
    // On a fall from 0.8 to 0.5 the shield bar jumps to 0.5 and the smooth bar slides after it; on
    // a rise they change roles.
    const bool rises = withShield > m_nPrevShieldHP;
    (rises ? smoothSliderHP : sliderShieldHP).Set(withShield);
    (rises ? sliderShieldHP : smoothSliderHP).Slide(m_nPrevShieldHP, withShield, slideSeconds);
  }
  m_nPrevHP = health;
  m_nPrevShieldHP = withShield;
}

void ChasingBar::Follow(float value) {
  constexpr float seconds = 0.15f, unseen = 0.002f;
  if (!slider) return;
  const float next = Lerp(slider->Value(), value, Clock::DeltaTime() / seconds);
  slider->SetValue(std::abs(next - value) < unseen ? value : next);
}

void ChasingBar::FollowTurn(float value) {
  // A fall empties the bar; later calls fill it up to the value.
  if (value < std::exchange(previous_, value))
    UtilFunction::SetUI_Slider(slider, 0);
  else
    Follow(value);
}
