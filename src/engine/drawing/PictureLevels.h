#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>
#include <vector>

/// A picture as the graphics card takes it: lower row first, colours multiplied with their alpha, and all its smaller
/// versions. Filtering then makes no dark or bright seams.
struct PictureLevels {
  struct Level {
    int width, height;
    std::unique_ptr<std::uint8_t[]> pixels;
  };
  std::vector<Level> levels;  // none: the file was damaged
  bool hasAlpha = false;

  /// `rowBytes` leads from the lowest row to the next one; below zero where the upper row comes first.
  static PictureLevels Make(const std::uint8_t* lowestRow, std::ptrdiff_t rowBytes, int width, int height);
};
