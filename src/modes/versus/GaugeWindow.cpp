/*
 * Cuts a window of up to three steps out of a ladder and maps values onto it, so that marks and
 * gauge share one base and range.
 */
#include "modes/versus/GaugeWindow.h"

#include <algorithm>

#include "engine/objects/Object.h"
#include "engine/widgets/Slider.h"

GaugeWindow::GaugeWindow(const std::vector<std::int32_t>& steps, std::int32_t start, std::int32_t reached)
    : base(reached) {
  const auto count = static_cast<std::int32_t>(steps.size());
  first = std::clamp(start, 0, std::max(count - size, 0));
  end = std::min(first + size, count);
  // Steps 10, 20, 30, 40, 50 with start 4 give first 2, end 5, base 20 and range 30.
  if (first >= 2) base = steps[first - 1];
  if (end == 0) return;
  if (base > steps[first]) base = first > 0 ? steps[first - 1] : 0;  // no step stands left of the gauge
  // At least 1, as Place divides by it.
  range = std::max(steps[end - 1] - base, 1);
}

void GaugeWindow::Place(Object* mark, std::int32_t require) const {
  const float part = static_cast<float>(require - base) / static_cast<float>(range);
  mark->SetAnchors({part, 0.5f}, {part, 0.5f});
  mark->SetAnchoredPosition({});
}

void GaugeWindow::Fill(Slider* gauge, std::int32_t value) const {
  gauge->SetMax(static_cast<float>(range));
  gauge->SetValue(static_cast<float>(value) - static_cast<float>(base));
}
