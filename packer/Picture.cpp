/*
 * Averages areas of a picture, copies one picture into another and packs it as PNG. Colours are
 * held multiplied by their alpha, which lets Average simply add them up; ToPng divides it out
 * again.
 */
#include "Picture.h"

#include <SDL_image.h>

#include <algorithm>
#include <cmath>

Color Picture::Average(float left, float top, float right, float bottom) const {
  Color sum = Colors::clear;
  float weight = 0;
  const int lastX = static_cast<int>(std::ceil(right)), lastY = static_cast<int>(std::ceil(bottom));
  for (int y = static_cast<int>(std::floor(top)); y < lastY; ++y) {
    const float high = std::min(bottom, float(y + 1)) - std::max(top, float(y));
    for (int x = static_cast<int>(std::floor(left)); x < lastX; ++x) {
      const float part = high * (std::min(right, float(x + 1)) - std::max(left, float(x)));
      weight += part;
      // What lies outside still counts in the weight, as clear: an area half over the edge gets
      // half the colour and alpha.
      if (x < 0 || y < 0 || x >= width_ || y >= height_) continue;
      const Color& c = At(x, y);
      sum = {sum.r + c.r * part, sum.g + c.g * part, sum.b + c.b * part, sum.a + c.a * part};
    }
  }
  if (weight <= 0) return Colors::clear;
  return {sum.r / weight, sum.g / weight, sum.b / weight, sum.a / weight};
}

// Edge pixels are repeated `margin` times around the copy, so this picture needs that much room on
// each side.
void Picture::Place(const Picture& other, int left, int top, int margin) {
  for (int y = -margin; y < other.Height() + margin; ++y)
    for (int x = -margin; x < other.Width() + margin; ++x)
      At(left + x, top + y) = other.At(std::clamp(x, 0, other.Width() - 1), std::clamp(y, 0, other.Height() - 1));
}

std::string Picture::ToPng(int step) const {
  std::vector<std::uint8_t> bytes;
  bytes.reserve(pixels_.size() * 4);
  const auto byte = [&](float v) {
    // With step 8, 0.5 becomes 16 * 8 = 128, while 1 would become 256 and is held at 255.
    return static_cast<std::uint8_t>(std::min(std::lround(Clamp01(v) * 255 / float(step)) * step, 255L));
  };
  for (const Color& c : pixels_) {
    const float full = c.a > 0 ? 1 / c.a : 0;
    for (const float part : {c.r * full, c.g * full, c.b * full, c.a}) bytes.push_back(byte(part));
  }
  // The surface borrows the bytes, which must stay until it is freed.
  SDL_Surface* surface =
      SDL_CreateRGBSurfaceWithFormatFrom(bytes.data(), width_, height_, 32, width_ * 4, SDL_PIXELFORMAT_RGBA32);
  std::string png(bytes.size() + 65536, '\0');
  SDL_RWops* out = SDL_RWFromMem(png.data(), static_cast<int>(png.size()));
  const bool saved = surface && out && IMG_SavePNG_RW(surface, out, 0) == 0;
  // The stream's position is the length of the PNG; after a failure the result is empty.
  png.resize(saved ? static_cast<std::size_t>(SDL_RWtell(out)) : 0);
  if (out) SDL_RWclose(out);
  SDL_FreeSurface(surface);
  png.shrink_to_fit();  // all pictures are held until they are written
  return png;
}
