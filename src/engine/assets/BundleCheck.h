#pragma once

#include <cstdint>
#include <string>
#include <string_view>

/// Files may be too large to compare with their checksum within a frame. These read on by a piece; true once the bundle
/// cache answers at once, so a routine calls them frame by frame before it asks there.
namespace BundleCheck {
bool Stored(std::string_view name, int version, std::uint32_t crc);
bool Downloaded(const std::string& file);
}  // namespace BundleCheck
