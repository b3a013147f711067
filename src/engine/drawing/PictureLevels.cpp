/*
 * Turns rows of RGBA pixels into premultiplied ones and halves them again and again down to a
 * single pixel. Make multiplies first and then lets Halve work from each level to the next, so
 * that clear pixels add no colour to a mean.
 */
#include "engine/drawing/PictureLevels.h"

#include <algorithm>
#include <cstring>

// A pixel is one number here, alpha in its highest byte. Every other byte leaves room to reckon with two at once.
namespace {
constexpr std::uint32_t evenBytes = 0x00ff00ff;

// Copied, since the bytes need not be aligned for a 32-bit number.
std::uint32_t ReadPixel(const std::uint8_t* at) {
  std::uint32_t pixel;
  std::memcpy(&pixel, at, sizeof pixel);
  return pixel;
}

std::uint32_t Premultiplied(std::uint32_t pixel) {
  const std::uint32_t alpha = pixel >> 24;
  const auto scaled = [alpha](std::uint32_t two) {  // each × alpha ÷ 255, rounded
    // Each product has 16 bits to itself: 255 × 255 + 128 is 65153, so nothing spills into its
    // neighbour. A colour of 200 with alpha 128 becomes 100.
    const std::uint32_t product = two * alpha + 0x00800080;
    return (product + (product >> 8 & evenBytes)) >> 8 & evenBytes;
  };
  // The second call takes green alone; alpha must not be multiplied with itself and is put back as
  // it was.
  return scaled(pixel & evenBytes) | scaled(pixel >> 8 & 0xff) << 8 | alpha << 24;
}

std::uint32_t MeanOf(std::uint32_t a, std::uint32_t b, std::uint32_t c, std::uint32_t d) {
  const auto mean = [&](int shift) {
    const auto two = [shift](std::uint32_t pixel) { return pixel >> shift & evenBytes; };
    // Adding 2 rounds to the nearest: 1, 2, 2 and 1 give 8 >> 2 = 2. The mask drops bits shifted
    // down from the upper number.
    return ((two(a) + two(b) + two(c) + two(d) + 0x00020002) >> 2 & evenBytes) << shift;
  };
  return mean(0) | mean(8);
}

PictureLevels::Level Halve(const PictureLevels::Level& from) {
  const int width = std::max(from.width / 2, 1), height = std::max(from.height / 2, 1);
  PictureLevels::Level to{width, height,
                          std::make_unique_for_overwrite<std::uint8_t[]>(std::size_t(width) * height * 4)};
  const std::size_t rowBytes = std::size_t(from.width) * 4;
  // A side of one pixel has no neighbour, so the same pixel is read twice. Of an odd side above 1,
  // the last column or row is left out.
  const std::size_t right = from.width > 1 ? 4 : 0, above = from.height > 1 ? rowBytes : 0;
  std::uint8_t* out = to.pixels.get();
  for (int y = 0; y < height; ++y) {
    const std::uint8_t* row = from.pixels.get() + 2 * std::size_t(y) * rowBytes;
    for (int x = 0; x < width; ++x, row += 8, out += 4) {
      const std::uint32_t mean =
          MeanOf(ReadPixel(row), ReadPixel(row + right), ReadPixel(row + above), ReadPixel(row + right + above));
      std::memcpy(out, &mean, sizeof mean);
    }
  }
  return to;
}
}  // namespace

PictureLevels PictureLevels::Make(const std::uint8_t* lowestRow, std::ptrdiff_t rowBytes, int width, int height) {
  PictureLevels made;
  Level& first = made.levels.emplace_back(width, height);
  first.pixels = std::make_unique_for_overwrite<std::uint8_t[]>(std::size_t(width) * height * 4);
  std::uint8_t* out = first.pixels.get();
  std::uint32_t common = ~0u;
  for (int y = 0; y < height; ++y) {
    const std::uint8_t* in = lowestRow + rowBytes * y;
    for (int x = 0; x < width; ++x, in += 4, out += 4) {
      const std::uint32_t pixel = Premultiplied(ReadPixel(in));
      common &= pixel;
      std::memcpy(out, &pixel, sizeof pixel);
    }
  }
  // The top byte of `common` stays 255 only if every pixel's alpha is 255.
  made.hasAlpha = common >> 24 != 255;
  // A picture of 5 × 3 gets levels of 2 × 1 and 1 × 1.
  while (made.levels.back().width > 1 || made.levels.back().height > 1)
    made.levels.push_back(Halve(made.levels.back()));
  return made;
}
