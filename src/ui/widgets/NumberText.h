#pragma once

#include <cstdint>

#include "engine/objects/Component.h"

class Text;

/// Counts to each new value in twenty steps, in two thirds of a second of game time.
class NumberText : public Component {
 public:
  void Init() { UpdateValue(0, true); }
  void UpdateValue(std::int32_t newValue, bool immediate);
  void DrawValue();

  void OnFrame() override { DrawValue(); }
  void Describe(Fields& f) override;

 private:
  static constexpr std::int32_t ANIMATION_COUNT = 20;
  static float ANIMATION_TIME();
  static float NEXT_TIME() { return ANIMATION_TIME() / ANIMATION_COUNT; }
  void Show();
  Ref<Text> m_text;
  std::int32_t m_nDisplayValue = 0, m_nValue = 0, m_nCurCount = 0, m_nAdd = 0;
  double m_dt = 0;  // real time of the next step
};
