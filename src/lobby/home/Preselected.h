#pragma once

#include <cstdint>
#include <functional>

#include "engine/Value.h"

/// What a screen shows first when it is opened from elsewhere. The opener writes it; the screen reads it.
namespace Preselected {
inline std::int32_t questType = -1;  // the tab of KxGameScreen_Quest; -1: its own choice
inline std::int32_t summonTab = -1;  // of KxGameScreen_Gacha; -1: its own choice
inline std::int32_t summonId = -1;   // the row of DataMain_DrawStructure
/// The hero chosen last in the list of heroes, as KxGamePopup_HeroRune takes it. The list fills it; none: the popup
/// chooses.
inline std::function<Value()> Hero = [] { return Value(); };
}  // namespace Preselected
