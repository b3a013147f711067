#pragma once

#include "engine/device/Device.h"

/// Japanese, Korean and the two kinds of Chinese write many of the same characters differently.
namespace CharacterForms {
/// In the order of the faces in the font file.
enum class Region { Japanese, Korean, ChineseSimplified, ChineseTraditional };

/// For the texts that are set from now on. A language without such characters leaves the choice to the device's.
void Follow(SystemLanguage language);
Region Current();
}  // namespace CharacterForms
