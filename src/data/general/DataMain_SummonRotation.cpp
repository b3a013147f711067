/*
 * Works out from the server clock which entry of a rotating summon has its turn and when the next
 * change comes. Both answers start from CurrentTurns, which reads the start and length from the
 * config at each call, so all summons change at the same moment.
 */
#include "data/general/DataMain_SummonRotation.h"

#include "core/time/ServerTime.h"
#include "data/general/DataMain_Config.h"

namespace {
struct Turns {
  std::int64_t passed;  // seconds since the first one began
  std::int64_t length;
};
Turns CurrentTurns() {
  const auto start = static_cast<std::int64_t>(DataMain_Config::GetConfigValue("c_soul_gacha_start_time"));
  const auto length = static_cast<std::int64_t>(DataMain_Config::GetConfigValue("c_soul_gacha_rotation_time"));
  return {UtilFunction::GetNowGmTimeSecond() - start, length};
}
}  // namespace

std::int32_t DataMain_SummonRotation::GetOrderCount(std::int32_t nID) {
  // The counts are filled while rows load, so Load must come first.
  Load();
  const std::int32_t* const count = dOrderCount.Find(nID);
  return count ? *count : 0;
}

std::int32_t DataMain_SummonRotation::GetOrderNumber(std::int32_t nID) {
  const auto [passed, length] = CurrentTurns();
  std::int64_t order = length == 0 ? 0 : passed / length;
  const std::int32_t count = GetOrderCount(nID);
  // With turns of 100 seconds and 3 entries, 750 seconds make 7 full turns, and 7 % 3 gives order
  // 1.
  if (count >= 1) order %= count;
  // The remainder keeps the sign of a negative order, as before the start time; adding count
  // brings -2 of 3 entries to 1.
  return static_cast<std::int32_t>(order < 0 ? order + count : order);
}

std::int32_t DataMain_SummonRotation::GetRemainTime() {
  const auto [passed, length] = CurrentTurns();
  const std::int64_t within = length == 0 ? passed : passed % length;
  // With turns of 100 seconds, 750 passed leave 50. Before the start the remainder is negative,
  // and -30 means 30 seconds to go.
  return static_cast<std::int32_t>(within >= 0 ? length - within : -within);
}
