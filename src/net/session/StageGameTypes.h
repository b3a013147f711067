#pragma once

#include <cstdint>

/// How the player wants battles shown.
enum class StageGameSpeedType : std::int32_t { SPEED_1 = 1, SPEED_2, SPEED_3 };
enum class StageGameCameraMovingType : std::int32_t { None = 1, Only_CutScene, All_Moving };
