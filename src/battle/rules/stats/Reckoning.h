#pragma once

#include <cstdint>
#include <string_view>

#include "battle/model/BattleMode.h"
#include "battle/model/InstantHero.h"
#include "data/general/DataMain_Config.h"
#include "engine/base/Format.h"
#include "engine/base/Math.h"

/// The small steps that the battle's formulas are written in.
namespace Reckoning {
template <class Number>
constexpr float Real(Number number) {
  return static_cast<float>(number);
}
template <class Number>
constexpr float Pct(Number percent) {
  return Real(percent) / 100;
}
/// 0 where there is no whole to take a share of.
constexpr float Share(float part, float whole) { return whole > 0 ? part / whole : 0; }
/// For whole numbers from tables and the wire: an overflow wraps around, so that taking away still undoes adding.
template <class... Numbers>
constexpr std::int32_t Sum(Numbers... numbers) {
  return static_cast<std::int32_t>((static_cast<std::uint32_t>(numbers) + ...));
}
constexpr std::int32_t Negative(std::int32_t number) {
  return static_cast<std::int32_t>(0u - static_cast<std::uint32_t>(number));
}
inline float Tuning(std::string_view key) { return static_cast<float>(DataMain_Config::GetConfigValue(key)); }

template <class... Args>
void TraceDamage(std::string_view format, const Args&... args) {
  if (GameManager::IsDamageLog()) UtilFunction::DamageLog(Format(format, std::initializer_list<FormatArg>{args...}));
}
}  // namespace Reckoning

// Only sources of the rules include this header.
using Reckoning::Negative, Reckoning::Pct, Reckoning::Real, Reckoning::Share, Reckoning::Sum, Reckoning::TraceDamage,
    Reckoning::Tuning;
