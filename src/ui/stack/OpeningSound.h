#pragma once

#include <cstdint>

/// The payload of the popup that asks with which music the opening is played again.
struct OpeningSound {
  std::int32_t nOpeningNumber = -1;  // 0 to 2; -1: none was chosen
};
