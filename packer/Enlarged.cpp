/*
 * Samples a picture between its pixels while keeping edges narrow. The constructor works out the
 * lowest and highest values around each pixel once; At averages those two pictures and the source
 * at the same spot, then stretches the value between the two bounds. The source is held by
 * reference and must outlive the object.
 */
#include "Enlarged.h"

#include <algorithm>

namespace {
template <class Choose>
Color Each(const Color& a, const Color& b, const Choose& choose) {
  return {choose(a.r, b.r), choose(a.g, b.g), choose(a.b, b.b), choose(a.a, b.a)};
}

/// Of each pixel and its eight neighbours.
template <class Choose>
Picture Extreme(const Picture& source, const Choose& choose) {
  Picture result(source.Width(), source.Height());
  for (int y = 0; y < source.Height(); ++y)
    for (int x = 0; x < source.Width(); ++x) {
      Color& extreme = result.At(x, y) = source.At(x, y);
      for (int nearY = std::max(0, y - 1); nearY < std::min(source.Height(), y + 2); ++nearY)
        for (int nearX = std::max(0, x - 1); nearX < std::min(source.Width(), x + 2); ++nearX)
          extreme = Each(extreme, source.At(nearX, nearY), choose);
    }
  return result;
}

// A pixel's centre lies at half a step: x = 2.5 reads column 2 alone, x = 3 takes half each of
// columns 2 and 3.
Color Between(const Picture& picture, float x, float y) {
  return picture.Average(x - 0.5f, y - 0.5f, x + 0.5f, y + 0.5f);
}
}  // namespace

Enlarged::Enlarged(const Picture& source, float scale)
    : source_(source),
      low_(Extreme(source, [](float a, float b) { return std::min(a, b); })),
      high_(Extreme(source, [](float a, float b) { return std::max(a, b); })),
      scale_(scale) {}

Color Enlarged::At(float x, float y) const {
  const Color color = Between(source_, x, y), low = Between(low_, x, y), high = Between(high_, x, y);
  const auto sharpen = [this](float value, float lowest, float highest) {
    // Between 0 and 1 at scale 4, 0.6 becomes 0.5 + 0.1 * 4 = 0.9, and 0.7 stops at 1.
    const float middle = (lowest + highest) / 2;
    return std::clamp(middle + (value - middle) * scale_, lowest, highest);
  };
  const float alpha = sharpen(color.a, low.a, high.a);
  // Colours are held multiplied by their alpha, so none may exceed it.
  return {std::min(alpha, sharpen(color.r, low.r, high.r)), std::min(alpha, sharpen(color.g, low.g, high.g)),
          std::min(alpha, sharpen(color.b, low.b, high.b)), alpha};
}
