#pragma once

#include <cstdint>

#include "engine/base/Clock.h"
#include "standin/Account.h"

/// Sets the device's clock so that the server's, which may be ahead of it, shows this moment.
inline void SetServerClock(std::int64_t moment) { Clock::SetUtc(Clock::UtcSeconds() + moment - Account::Now()); }
