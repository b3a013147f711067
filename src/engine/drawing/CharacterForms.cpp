/*
 * Keeps which region's character shapes are in force, chosen by Follow or, at the first call of
 * Current, from the device's language.
 */
#include "engine/drawing/CharacterForms.h"

#include <optional>

namespace CharacterForms {
namespace {
std::optional<Region> followed;

std::optional<Region> RegionOf(SystemLanguage language) {
  switch (language) {
    case SystemLanguage::Japanese: return Region::Japanese;
    case SystemLanguage::Korean: return Region::Korean;
    case SystemLanguage::ChineseSimplified: return Region::ChineseSimplified;
    case SystemLanguage::ChineseTraditional: return Region::ChineseTraditional;
    default: return std::nullopt;
  }
}
}  // namespace

void Follow(SystemLanguage language) {
  // English on a Japanese device gives Japanese; when neither language decides, Korean is taken.
  followed = RegionOf(language).value_or(RegionOf(Device::Language()).value_or(Region::Korean));
}

Region Current() {
  if (!followed) Follow(Device::Language());
  return *followed;
}
}  // namespace CharacterForms
