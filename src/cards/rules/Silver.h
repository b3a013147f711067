#pragma once

#include <cstdint>

/// For whatever is paid in silver.
namespace Silver {
/// False: there is too little of it, and the player is offered the shop.
bool Check(std::int64_t price);
}  // namespace Silver
