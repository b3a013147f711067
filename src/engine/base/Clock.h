#pragma once

#include <cstdint>
#include <string>

/// The three clocks. No other code asks the system for the time, so tests can set and step all of them.
namespace Clock {
/// Game time: seconds since start and the frame's length, both under the time scale.
double Time();
float DeltaTime();
float TimeScale();
void SetTimeScale(float scale);  // 0 stops game time; popups and their motions run on real time
/// Game time between two fixed steps.
inline constexpr float fixedStep = 0.02f;

/// Real time: seconds since start. The measured frame length is held to a third of a second after a block.
double RealTime();
float RealDeltaTime();
std::int64_t RealMilliseconds();
/// Milliseconds that may wrap.
std::int32_t Ticks();
int FrameCount();
/// How long work inside one frame takes: seconds between two calls. Nothing sets or steps it. From any thread.
double Stopwatch();
/// Blocks the calling thread.
void Sleep(float seconds);

/// The device's clock: UTC in whole seconds and in milliseconds.
std::int64_t UtcSeconds();
std::int64_t UtcMilliseconds();
/// The device's zone: offset of local time from UTC in seconds at that moment, daylight saving included.
std::int32_t ZoneOffset(std::int64_t utcSeconds);
std::string ZoneName();

/// For tests. After SetUtc the device's clock moves on with the stepped real time.
void SetUtc(std::int64_t seconds);
void SetZone(const std::string& posixZone);  // such as "Asia/Seoul"; empty: the device's
/// For the frame loop: real seconds since the last call, held to a third of a second.
float Measure();
/// For the frame loop: begins a frame of that real length.
void Advance(float realSeconds);
}  // namespace Clock

/// One seedable source for everything but the battle's own roll table.
namespace Random {
void Seed(std::uint64_t seed);
int Range(int min, int maxExclusive);  // min when the range is empty
float Range(float min, float max);     // both ends possible
float Value();                         // 0..1
std::string Guid();                    // 36 characters
}  // namespace Random
