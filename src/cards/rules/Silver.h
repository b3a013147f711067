#pragma once

#include <cstdint>

/// For whatever is paid in silver or crystals. False: there is too little of it, and the player is offered the shop.
namespace Silver {
bool Check(std::int64_t price);
}
namespace Crystals {
bool Check(std::int64_t price);
}
