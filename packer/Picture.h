#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/base/Math.h"

/// A picture being drawn: colours multiplied with their alpha, upper row first.
class Picture {
 public:
  Picture(int width, int height)
      : width_(width), height_(height), pixels_(std::size_t(width) * height, Colors::clear) {}
  int Width() const { return width_; }
  int Height() const { return height_; }
  const Color& At(int x, int y) const { return pixels_[std::size_t(y) * width_ + x]; }
  Color& At(int x, int y) { return pixels_[std::size_t(y) * width_ + x]; }
  /// Lays a colour (not multiplied) over the pixel.
  void Blend(int x, int y, Color color, float coverage) {
    const float alpha = color.a * coverage;
    Lay(x, y, {color.r * alpha, color.g * alpha, color.b * alpha, alpha});
  }
  /// Lays a multiplied colour over the pixel.
  void Lay(int x, int y, Color over) {
    Color& under = At(x, y);
    const float rest = 1 - over.a;
    under = {over.r + under.r * rest, over.g + under.g * rest, over.b + under.b * rest, over.a + under.a * rest};
  }
  /// The multiplied colour of an area of the picture, for shrinking without loss.
  Color Average(float left, float top, float right, float bottom) const;
  /// Copies another picture in, and repeats its rim `margin` pixels wide around it.
  void Place(const Picture& other, int x, int y, int margin);
  /// Colours in steps of `step`, of 255, take less room.
  std::string ToPng(int step = 1) const;

 private:
  int width_, height_;
  std::vector<Color> pixels_;
};
