#include "engine/drawing/PictureLevels.h"

#include <algorithm>

static PictureLevels::Level Halve(const PictureLevels::Level& from) {
  PictureLevels::Level to{std::max(from.width / 2, 1), std::max(from.height / 2, 1), {}};
  to.pixels = std::make_unique_for_overwrite<std::uint8_t[]>(std::size_t(to.width) * to.height * 4);
  const std::size_t rowBytes = std::size_t(from.width) * 4;
  const std::size_t right = from.width > 1 ? 4 : 0, above = from.height > 1 ? rowBytes : 0;
  std::uint8_t* out = to.pixels.get();
  for (int y = 0; y < to.height; ++y) {
    const std::uint8_t* row = from.pixels.get() + 2 * std::size_t(y) * rowBytes;
    for (int x = 0; x < to.width; ++x, row += 8, out += 4)
      for (std::size_t c = 0; c < 4; ++c)
        out[c] = static_cast<std::uint8_t>((row[c] + row[c + right] + row[c + above] + row[c + right + above] + 2) / 4);
  }
  return to;
}

PictureLevels PictureLevels::Make(const std::uint8_t* lowestRow, std::ptrdiff_t rowBytes, int width, int height) {
  PictureLevels made;
  Level& first = made.levels.emplace_back(width, height);
  first.pixels = std::make_unique_for_overwrite<std::uint8_t[]>(std::size_t(width) * height * 4);
  std::uint8_t* out = first.pixels.get();
  unsigned least = 255;
  for (int y = 0; y < height; ++y) {
    const std::uint8_t* in = lowestRow + rowBytes * y;
    for (int x = 0; x < width; ++x, in += 4, out += 4) {
      const unsigned alpha = in[3];
      least = std::min(least, alpha);
      for (int c = 0; c < 3; ++c) out[c] = static_cast<std::uint8_t>((in[c] * alpha + 127) / 255);
      out[3] = in[3];
    }
  }
  made.hasAlpha = least < 255;
  while (made.levels.back().width > 1 || made.levels.back().height > 1)
    made.levels.push_back(Halve(made.levels.back()));
  return made;
}
