#pragma once

#include <cstdint>
#include <string>

/// What the store asks for a product, in whole units; 0: it isn't listed. Set where the game's tables are known.
inline std::int32_t (*listPriceOf)(const std::string& productID) = nullptr;
