#pragma once

#include <array>
#include <cstdint>
#include <string>

#include "core/time/DateTime.h"
#include "engine/device/Udp.h"

/// Asks a public time server for the time (SNTP).
namespace Morvel {
enum class _LeapIndicator : std::uint8_t { NoWarning, LastMinute61, LastMinute59, Alarm };
enum class _Mode : std::uint8_t { SymmetricActive, SymmetricPassive, Client, Server, Broadcast, Unknown };
enum class _Stratum : std::uint8_t { Unspecified, PrimaryReference, SecondaryReference, Reserved };

class NTPClient {
 public:
  static constexpr std::size_t NTPDataLength = 48;
  static constexpr std::uint8_t offReferenceID = 12, offReferenceTimestamp = 16, offOriginateTimestamp = 24,
                                offReceiveTimestamp = 32, offTransmitTimestamp = 40;

  /// "host" or "host:port".
  explicit NTPClient(std::string host, Udp::Address address = Udp::Address::First);

  /// Blocks for up to three seconds. Throws std::runtime_error when no answer comes, or none to this question. The
  /// system's clock can't be set here: asking for it throws too.
  void Connect(bool UpdateSystemTime);
  void Initialize();  // the question
  bool IsResponseValid() const;

  // --- What the server said
  _LeapIndicator LeapIndicator() const;
  std::uint8_t VersionNumber() const;
  _Mode Mode() const;
  _Stratum Stratum() const;
  std::uint32_t PollInterval() const;  // seconds
  double Precision() const;            // milliseconds, as the next two
  double RootDelay() const;            // uncalled
  double RootDispersion() const;
  std::string ReferenceID() const;
  DateTime ReferenceTimestamp() const { return LocalDate(offReferenceTimestamp); }                     // uncalled
  DateTime OriginateTimestamp() const { return ComputeDate(GetMilliSeconds(offOriginateTimestamp)); }  // uncalled
  DateTime ReceiveTimestamp() const { return LocalDate(offReceiveTimestamp); }                         // uncalled
  DateTime TransmitTimestamp() const { return LocalDate(offTransmitTimestamp); }
  std::int32_t RoundTripDelay() const;    // milliseconds
  std::int32_t LocalClockOffset() const;  // milliseconds
  std::int64_t UtcMilliseconds() const;   // when the answer was sent, since 1970
  std::string ToString() const;           // uncalled

  /// Milliseconds since 1900, as the message has them.
  std::uint64_t GetMilliSeconds(std::uint8_t offset) const;
  static DateTime ComputeDate(std::uint64_t milliseconds);
  void SetDate(std::uint8_t offset, std::uint64_t milliseconds);

  std::array<std::uint8_t, NTPDataLength> NTPData{};
  std::string TimeServer;
  std::uint64_t ReceptionTimestamp = 0;  // on the device's wall clock, milliseconds since 1900

 private:
  std::uint32_t Word(std::uint8_t offset) const;
  DateTime LocalDate(std::uint8_t offset) const;
  std::int64_t LocalMilliseconds(std::uint8_t offset) const;
  Udp::Address address_;
};
}  // namespace Morvel
