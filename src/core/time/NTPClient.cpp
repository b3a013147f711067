/*
 * Writes a question into a 48-byte buffer, sends it over UDP and puts the server's answer in its
 * place; the getters then decode that buffer on demand. They describe an answer only after Connect
 * has accepted one: before that the buffer holds zeros, the question or a rejected reply. Two
 * kinds of time meet here. The question's stamp and ReceptionTimestamp are the device's local wall
 * time, while the server's own stamps are UTC and get the zone added before the two are compared.
 */
#include "core/time/NTPClient.h"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <stdexcept>
#include <utility>

#include "engine/base/Clock.h"
#include "engine/base/Format.h"

namespace Morvel {
namespace {
constexpr int timePort = 123;
constexpr float patience = 3;
constexpr std::int64_t from1900To1970 = 2208988800;

std::int64_t ZoneMilliseconds() { return Clock::ZoneOffset(Clock::UtcSeconds()) * std::int64_t{1000}; }
/// The device's wall clock.
std::uint64_t Now() {
  // Local time, not UTC, counted from 1900. RoundTripDelay and LocalClockOffset rely on this for
  // both the question's stamp and ReceptionTimestamp.
  return static_cast<std::uint64_t>(Clock::UtcMilliseconds() + ZoneMilliseconds() + from1900To1970 * 1000);
}
}  // namespace

NTPClient::NTPClient(std::string host, Udp::Address address) : TimeServer(std::move(host)), address_(address) {}

void NTPClient::Initialize() {
  // 0x1B is 00 011 011 in bits: leap indicator 0, version 3, mode 3. The assignment also zeroes
  // the other 47 bytes, which clears an earlier answer.
  NTPData = {0x1B};  // version 3, from a client
  SetDate(offTransmitTimestamp, Now());
}

void NTPClient::Connect(bool UpdateSystemTime) {
  // Without a colon the port stays 123, and substr(0, npos) below yields the whole name.
  const std::size_t colon = TimeServer.find(':');
  std::int32_t port = timePort;
  if (colon != TimeServer.npos) ParseInt(std::string_view(TimeServer).substr(colon + 1), port);
  Initialize();
  // A copy, because the answer overwrites NTPData and the check below still needs the stamp that
  // was sent.
  const auto question = NTPData;
  std::string error;
  const std::optional<std::string> answer =
      Udp::Ask(TimeServer.substr(0, colon), port, {reinterpret_cast<const char*>(question.data()), question.size()},
               patience, &error, address_);
  if (!answer) throw std::runtime_error(error);
  // Zeroed first, so that a short answer isn't filled up with bytes of the question; the copy
  // stops at 48 bytes if the answer is longer.
  NTPData = {};
  std::memcpy(NTPData.data(), answer->data(), std::min(answer->size(), NTPDataLength));
  // Whoever hasn't seen the question can't repeat its time.
  constexpr std::size_t timestampSize = 8;
  // A server copies the client's transmit stamp (bytes 40 to 47) into the originate field (bytes
  // 24 to 31), so all eight bytes have to match.
  const bool isToThis =
      std::equal(question.begin() + offTransmitTimestamp, question.begin() + offTransmitTimestamp + timestampSize,
                 NTPData.begin() + offOriginateTimestamp);
  if (answer->size() < NTPDataLength || !IsResponseValid() || !isToThis)
    throw std::runtime_error("Invalid response from " + TimeServer);
  // Read from the same clock as the question's stamp, or the differences in RoundTripDelay would
  // mean nothing.
  ReceptionTimestamp = Now();
  // Comes last, so the answer is already stored and can be read even when this throws.
  if (UpdateSystemTime) throw std::runtime_error("setting the system's clock is not supported");
}

// Looks at the mode alone. Connect adds the checks of length and stamp; whether the server is
// synchronized is left to AskTimeServer.
bool NTPClient::IsResponseValid() const { return Mode() == _Mode::Server; }

// --- Fields

std::uint32_t NTPClient::Word(std::uint8_t offset) const {
  // Most significant byte first, whatever the device's own order: 0, 0, 1, 2 gives 258. An offset
  // above 44 makes at() throw.
  std::uint32_t word = 0;
  for (std::size_t i = offset; i < offset + 4u; ++i) word = word << 8 | NTPData.at(i);
  return word;
}

_LeapIndicator NTPClient::LeapIndicator() const { return static_cast<_LeapIndicator>(NTPData[0] >> 6); }
std::uint8_t NTPClient::VersionNumber() const { return NTPData[0] >> 3 & 7; }
_Mode NTPClient::Mode() const {
  // The message counts modes from 1 and the enum from 0, so 4 on the wire becomes 3, Server. The
  // values 0, 6 and 7 become Unknown.
  const int mode = (NTPData[0] & 7) - 1;
  return mode >= 0 && mode <= 4 ? static_cast<_Mode>(mode) : _Mode::Unknown;
}
_Stratum NTPClient::Stratum() const {
  const std::uint8_t stratum = NTPData[1];
  return stratum == 0   ? _Stratum::Unspecified
         : stratum == 1 ? _Stratum::PrimaryReference
         : stratum < 16 ? _Stratum::SecondaryReference
                        : _Stratum::Reserved;
}
std::uint32_t NTPClient::PollInterval() const {
  // A signed power of two: 6 means 64 seconds. From 32 on the result wouldn't fit 32 bits, so it
  // reads as 0.
  const int exponent = static_cast<std::int8_t>(NTPData[2]);
  return exponent > 31 ? 0 : static_cast<std::uint32_t>(std::nearbyint(std::ldexp(1.0, exponent)));
}
// Also a signed power of two, here scaled to milliseconds: -10 gives about 0.98.
double NTPClient::Precision() const { return std::ldexp(1000.0, static_cast<std::int8_t>(NTPData[3])); }
// Fixed point with 16 bits of fraction: 0x00008000 is half a second and gives 500.
double NTPClient::RootDelay() const { return static_cast<std::int32_t>(Word(4)) / 65536.0 * 1000; }
double NTPClient::RootDispersion() const { return static_cast<std::int32_t>(Word(8)) / 65536.0 * 1000; }

std::string NTPClient::ReferenceID() const {
  // The meaning of these four bytes depends on the stratum, and for a secondary server on the
  // version too. For a primary one they are characters, and the text keeps all four, zero bytes
  // included.
  const auto* id = NTPData.data() + offReferenceID;
  switch (Stratum()) {
    case _Stratum::Reserved: return {};
    case _Stratum::SecondaryReference: break;
    default: return {id, id + 4};
  }
  if (VersionNumber() == 4) return FormatValue(LocalDate(offReferenceID));
  if (VersionNumber() != 3) return "N/A";
  const std::string address = Format("{0}.{1}.{2}.{3}", id[0], id[1], id[2], id[3]);
  const std::string name = Udp::HostName(address);
  return name.empty() ? "N/A" : name + " (" + address + ")";
}

// --- Times

std::uint64_t NTPClient::GetMilliSeconds(std::uint8_t offset) const {
  // The fraction counts 2^-32 seconds: 0x80000000 gives 500. Multiplying before the shift keeps
  // the precision and still fits 64 bits.
  const std::uint64_t fraction = Word(static_cast<std::uint8_t>(offset + 4));
  return Word(offset) * std::uint64_t{1000} + (fraction * 1000 >> 32);
}
DateTime NTPClient::ComputeDate(std::uint64_t milliseconds) {
  return DateTime(static_cast<std::int64_t>(milliseconds / 1000) - from1900To1970);
}
/// Rounded up, so that it reads as the same millisecond.
void NTPClient::SetDate(std::uint8_t offset, std::uint64_t milliseconds) {
  // GetMilliSeconds rounds down, so a fraction rounded down here would lose a millisecond: 1 ms is
  // 4294967.296 units, and 4294967 would read back as 0 where 4294968 reads as 1.
  const std::uint64_t fraction = ((milliseconds % 1000 << 32) + 999) / 1000;
  const std::uint64_t timestamp = milliseconds / 1000 << 32 | fraction;
  for (std::size_t i = 0; i < 8; ++i) NTPData.at(offset + i) = static_cast<std::uint8_t>(timestamp >> (56 - 8 * i));
}

std::int64_t NTPClient::LocalMilliseconds(std::uint8_t offset) const {
  return static_cast<std::int64_t>(GetMilliSeconds(offset)) + ZoneMilliseconds();
}
DateTime NTPClient::LocalDate(std::uint8_t offset) const {
  return ComputeDate(static_cast<std::uint64_t>(LocalMilliseconds(offset)));
}

std::int32_t NTPClient::RoundTripDelay() const {
  // No zone is added, since this stamp is the device's own local time sent back. With sent 1000,
  // received 1100, transmitted 1110 and reception at 1150 the delay is 100 + 40 = 140.
  const auto sent = static_cast<std::int64_t>(GetMilliSeconds(offOriginateTimestamp));
  return static_cast<std::int32_t>(
      (LocalMilliseconds(offReceiveTimestamp) - sent) +
      (static_cast<std::int64_t>(ReceptionTimestamp) - LocalMilliseconds(offTransmitTimestamp)));
}
std::int32_t NTPClient::LocalClockOffset() const {
  // Half the difference of the two legs, which assumes that both take equally long: the numbers
  // above give (100 - 40) / 2 = 30. Positive means that the server is ahead.
  const auto sent = static_cast<std::int64_t>(GetMilliSeconds(offOriginateTimestamp));
  return static_cast<std::int32_t>(
      ((LocalMilliseconds(offReceiveTimestamp) - sent) -
       (static_cast<std::int64_t>(ReceptionTimestamp) - LocalMilliseconds(offTransmitTimestamp))) /
      2);
}

/// The 32 bits of seconds begin anew in 2036.
std::int64_t NTPClient::UtcMilliseconds() const {
  const auto sent = static_cast<std::int64_t>(GetMilliSeconds(offTransmitTimestamp));
  // A count with its top bit clear is taken to belong to the next era, which covers 1968 to 2104.
  // A count of 0 therefore reads as February 2036, and AskTimeServer has to reject an empty stamp
  // beforehand.
  const bool isNextEra = Word(offTransmitTimestamp) < 0x80000000u;
  return sent + ((isNextEra ? std::int64_t{1} << 32 : 0) - from1900To1970) * 1000;
}

std::string NTPClient::ToString() const {
  // Indexed by the enum values, so the order of these texts has to follow the enums in the header.
  static constexpr const char* leaps[] = {"No warning", "Last minute has 61 seconds", "Last minute has 59 seconds",
                                          "Alarm Condition (clock not synchronized)"};
  static constexpr const char* modes[] = {"Symmetric Active", "Symmetric Pasive", "Client",
                                          "Server",           "Broadcast",        "Unknown"};
  static constexpr const char* strata[] = {"Unspecified", "Primary Reference", "Secondary Reference", "Unspecified"};
  return Format("Leap Indicator: {0}\r\nVersion number: {1}\r\nMode: {2}\r\nStratum: {3}\r\n",
                leaps[static_cast<int>(LeapIndicator())], VersionNumber(), modes[static_cast<int>(Mode())],
                strata[static_cast<int>(Stratum())]) +
         Format("Local time: {0}\r\nPrecision: {1} ms\r\nPoll Interval: {2} s\r\nReference ID: {3}\r\n",
                TransmitTimestamp(), Precision(), PollInterval(), ReferenceID()) +
         Format("Root Dispersion: {0} ms\r\nRound Trip Delay: {1} ms\r\nLocal Clock Offset: {2} ms\r\n",
                RootDispersion(), RoundTripDelay(), LocalClockOffset());
}
}  // namespace Morvel
