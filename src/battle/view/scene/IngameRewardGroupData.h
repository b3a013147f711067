#pragma once

#include <cstdint>

/// What a defeated unit drops.
struct IngameRewardGroupData {
  std::int32_t nSilver1 = 0, nSilver2 = 0, nSilver3 = 0;  // in up to three piles
  std::int32_t nCrystal = 0, nAP = 0;
};
