#pragma once

#include "engine/base/Thing.h"

class Fields;
class Slider;

// The bars of the overlays. Their owners step them once a frame, so nothing that stops routines can leave one behind.

/// A bar that jumps to a value or slides there.
struct SlidingBar {
  void Set(float value);
  void Slide(float from, float to, float seconds);
  void Step();

  Ref<Slider> slider;

 private:
  float from_ = 0, to_ = 0, seconds_ = 0, left_ = 0;
};

/// Health, behind it health and shield, and behind that the trail that a blow leaves. Losses show at once and their
/// trail follows; gains grow.
struct HealthGauge {
  static constexpr float slideSeconds = 0.7f;

  void Set(float health, float withShield);
  void Follow(float health, float withShield);
  void Describe(Fields& f);

  SlidingBar sliderHP, sliderShieldHP, smoothSliderHP;

 private:
  float m_nPrevHP = 0, m_nPrevShieldHP = 0;
};

/// A bar that closes in on its value all the time.
struct ChasingBar {
  void Follow(float value);
  /// For the gauge of turns, which begins anew when the unit has acted.
  void FollowTurn(float value);

  Ref<Slider> slider;

 private:
  float previous_ = 0;
};
