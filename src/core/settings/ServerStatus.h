#pragma once

#include <cstdint>
#include <string>

/// What the server list has said in this run; start-up and download go by it. All 0 and empty before.
namespace UtilFunction {
inline std::int8_t retServerStatus = 0;  // 0 open, 1 maintenance, 2 this build is too new, from 9 a notice; -1 too old
inline std::int8_t retIosVersionCRC = 0;
inline std::int32_t GameServer_minVersion = 0;
inline std::string urlAppCafe, urlAppStore;

/// A download slower than checkRecordDelaySpeed (bytes a second) over checkRecordDelayTime seconds is reported, and
/// begun anew in its first checkRecordDelayTryCount attempts. Without time or speed nobody watches.
inline std::uint16_t checkRecordDelayTime = 0, checkRecordDelayTryCount = 0;
inline std::int32_t checkRecordDelaySpeed = 0;
inline std::uint16_t checkWebRequestTimeout = 0;  // seconds; 0: none
}  // namespace UtilFunction
