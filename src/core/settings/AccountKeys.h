#pragma once

#include <cstdint>

/// Who is logged in. The session hub derives from it: UserData::CSN is this one. Main thread only.
struct AccountKeys {
  static inline std::int32_t USN = 0;  // the account; 0 until the login answers
  static inline std::int32_t CSN = 0;  // its character
  static inline std::int32_t SessionKey = 0;
  /// Seconds by which the game server's clock is ahead of the device's.
  static inline std::int32_t nDiffGameServerTime = 0;
};
