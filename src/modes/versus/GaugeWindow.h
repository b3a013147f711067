#pragma once

#include <cstdint>
#include <vector>

class Object;
class Slider;

/// The three steps of a ladder of rewards that a gauge shows at a time.
struct GaugeWindow {
  static constexpr std::int32_t size = 3;

  /// `steps`: what each asks for. It begins at `start`, or as much earlier as makes it full; `reached` is the value at
  /// its left end when it begins at one of the first two steps.
  GaugeWindow(const std::vector<std::int32_t>& steps, std::int32_t start, std::int32_t reached);
  /// Moves the mark of a step to its place along the panel that holds it.
  void Place(Object* mark, std::int32_t require) const;
  void Fill(Slider* gauge, std::int32_t value) const;

  std::int32_t first = 0, end = 0;  // the steps that are shown
  std::int32_t base = 0, range = 1;
};
