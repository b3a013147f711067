#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

class InPacket;

/// Every record and container that travels.
struct Codec {
  const char* name;
  /// Reads one and writes it again.
  std::vector<std::uint8_t> (*recode)(InPacket& packet);
};
const std::vector<Codec>& AllRecords();
