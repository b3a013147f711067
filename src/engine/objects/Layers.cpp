/*
 * Turns layer names into their index in a fixed table, and sets of names into a bit mask.
 */
#include <array>

#include "engine/drawing/Camera.h"

namespace {
constexpr std::array<const char*, 32> names = {"Default", "TransparentFX", "",     "",           "", "UI", "",
                                               "",        "Terrain",       "Unit", "SkillEffect"};
}

int Layers::Find(std::string_view name) {
  if (name.empty()) return -1;
  // Entries the table does not fill are null.
  for (std::size_t i = 0; i < names.size(); ++i)
    if (names[i] && name == names[i]) return static_cast<int>(i);
  return -1;
}

// Unknown names add no bit; "UI", at index 5, adds 32.
std::uint32_t Layers::Mask(std::initializer_list<std::string_view> wanted) {
  std::uint32_t mask = 0;
  for (const std::string_view name : wanted)
    if (const int layer = Find(name); layer >= 0) mask |= 1u << layer;
  return mask;
}
