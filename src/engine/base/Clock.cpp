/*
 * Keeps game time and real time as sums that the frame loop feeds: Measure yields the real length
 * of a frame, and Advance adds it to both clocks, so within a frame both stand still. Stopwatch
 * and UTC ask the system instead, until SetUtc ties UTC to the stepped real time. Of the shared
 * values only realTime is atomic.
 */
#include "engine/base/Clock.h"

#include <algorithm>
#include <atomic>
#include <chrono>
#include <cmath>
#include <cstdlib>
#include <ctime>
#include <optional>
#include <thread>
#include <utility>

namespace {
double gameTime = 0;
std::atomic<double> realTime = 0;  // the log's stamps read it from other threads
float gameDelta = 0, realDelta = 0, scale = 1;
int frames = 0;

/// Set by a test: UTC and the real time at that moment.
struct SetMoment {
  std::int64_t utc;
  double realTime;
};
std::optional<SetMoment> setMoment;

std::tm LocalTime(std::int64_t utcSeconds) {
  const auto moment = static_cast<std::time_t>(utcSeconds);
  std::tm local{};
  localtime_r(&moment, &local);
  return local;
}
}  // namespace

double Clock::Time() { return gameTime; }
float Clock::DeltaTime() { return gameDelta; }
float Clock::TimeScale() { return scale; }
// The comparison also turns a scale that is not a number into 0.
void Clock::SetTimeScale(float newScale) { scale = newScale > 0 ? newScale : 0; }
double Clock::RealTime() { return realTime; }
float Clock::RealDeltaTime() { return realDelta; }
std::int64_t Clock::RealMilliseconds() { return static_cast<std::int64_t>(realTime * 1000); }
// Keeps the low 32 bits, so the count turns negative after 2147483647 ms, about 24.8 days.
std::int32_t Clock::Ticks() { return static_cast<std::int32_t>(static_cast<std::uint32_t>(RealMilliseconds())); }
int Clock::FrameCount() { return frames; }
double Clock::Stopwatch() {
  return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}
void Clock::Sleep(float seconds) { std::this_thread::sleep_for(std::chrono::duration<float>(std::max(0.0f, seconds))); }

std::int64_t Clock::UtcMilliseconds() {
  // Set to 100 s at real time 5, it gives 102500 ms at real time 7.5.
  if (setMoment) return setMoment->utc * 1000 + std::llround((realTime - setMoment->realTime) * 1000);
  const auto now = std::chrono::system_clock::now().time_since_epoch();
  return std::chrono::duration_cast<std::chrono::milliseconds>(now).count();
}
std::int64_t Clock::UtcSeconds() {
  const std::int64_t ms = UtcMilliseconds();
  // Rounds down before 1970 too: -1 ms is second -1, where plain division would give 0.
  return ms >= 0 ? ms / 1000 : (ms - 999) / 1000;
}

std::int32_t Clock::ZoneOffset(std::int64_t utcSeconds) {
  return static_cast<std::int32_t>(LocalTime(utcSeconds).tm_gmtoff);
}
std::string Clock::ZoneName() {
  tzset();
  return tzname[0];  // the standard name, in summer too
}

void Clock::SetUtc(std::int64_t seconds) { setMoment = {seconds, realTime}; }
void Clock::SetZone(const std::string& posixZone) {
  if (posixZone.empty())
    unsetenv("TZ");
  else
    setenv("TZ", posixZone.c_str(), 1);
  // localtime_r need not look at TZ again by itself.
  tzset();
}

float Clock::Measure() {
  using Steady = std::chrono::steady_clock;
  // Set on the first call, which therefore measures next to nothing.
  static Steady::time_point last = Steady::now();
  const Steady::time_point now = Steady::now();
  const float passed = std::chrono::duration<float>(now - std::exchange(last, now)).count();
  return std::min(passed, 1.0f / 3);
}

void Clock::Advance(float realSeconds) {
  realDelta = std::max(0.0f, realSeconds);
  // The scale is read here alone, so a new one counts from the next frame on.
  gameDelta = realDelta * scale;
  realTime += realDelta;
  gameTime += gameDelta;
  ++frames;
}
