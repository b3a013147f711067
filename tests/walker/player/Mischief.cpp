/*
 * Plays faults of the servers against the client, drawn by chance. Hinder() delays, drops or
 * refuses an answer, Lie() lays a trap that damages one, and End() takes back what has not struck
 * yet. Explains() judges an error of the log by its text and by hindersUntil_, the time that
 * Hinder() opens and End() closes. What was lost or falsified stays on record past End(), until
 * BeginAnew().
 */
#include "walker/player/Mischief.h"

#include <algorithm>
#include <cstring>
#include <iterator>
#include <limits>

#include "engine/base/RandomSource.h"
#include "support/walking/WalkedGame.h"

PacketServer& Mischief::AnyServer() { return chance_.Range(0, 8) == 0 ? game_.servers.chat : game_.servers.game; }

void Mischief::Hinder(bool mayBeLost) {
  constexpr std::int32_t notPossible = 29001;
  constexpr float longestDelay = 14;  // beyond the client's patience
  using Fault = PacketServer::Fault;
  const auto misbehave = [this](Fault fault, const char* what) {
    AnyServer().Misbehave(fault);
    hasLost_ = true;
    tell_(what);
  };
  hindersUntil_ = std::numeric_limits<double>::max();
  // The upper bound is not drawn: 0 to 7 when an answer may be lost, else 3 to 7, which leaves out
  // the three losses. Then two draws of five are a delay and three a refusal.
  switch (chance_.Range(mayBeLost ? 0 : 3, 8)) {
    case 0: return misbehave(Fault::Silent, "the next answer is lost");
    case 1: return misbehave(Fault::CutOff, "the line drops in the next answer");
    case 2: return misbehave(Fault::HangUp, "the line drops before the next answer");
    case 3:
    case 4: {
      const float seconds = chance_.Range(1.0f, longestDelay);
      AnyServer().Dawdle(seconds);
      return tell_(Format("the server rests for {0} s", int(seconds)));
    }
    default: game_.account.refusal = notPossible; return tell_("the next request is refused");
  }
}

bool Mischief::Explains(const std::string& error) const {
  const bool isOverdue = Contains(error, "TimeOver #0, SceneDesc=NetworkManager_") ||
                         Contains(error, "TimeOver #0, SceneDesc=KxGameLoadData_OnGameQuitButton");
  // Also without a hindrance, when he is quick enough to send two requests; the second answer only waits a frame.
  const bool cameTogether = Contains(error, "m_lRecvPacket RemainPacket");
  return cameTogether || (isOverdue && Clock::RealTime() < hindersUntil_);
}

void Mischief::Lie() {
  isLieDue_ = true;
  // The trap stays set after it has struck; isLieDue_ limits it to one answer. The size is tested
  // first, so an answer below four bytes passes whole and doesn't use up the lie.
  AnyServer().tamper = [this](std::int32_t id, std::vector<std::uint8_t>& fields) {
    if (fields.size() < sizeof(std::int32_t) || !std::exchange(isLieDue_, false)) return;
    hasLied_ = true;
    tell_(Format("answer {0}: {1}", id, Falsify(fields)));
  };
}

// Needs at least four bytes, which the caller checks. Of 10 bytes, `from` is 0 or 4, and `at` is
// the same or, counted from the end, 6 or 2: the four bytes written stay inside.
std::string Mischief::Falsify(std::vector<std::uint8_t>& fields) {
  using Limits = std::numeric_limits<std::int32_t>;
  constexpr std::int32_t extremes[] = {Limits::max(), Limits::min(), -1, 0, 1, 255, 100'000, 2'000'000'000};
  constexpr int number = sizeof(std::int32_t);
  const int size = static_cast<int>(fields.size());
  if (chance_.Range(0, 6) == 0) {
    fields.resize(static_cast<std::size_t>(chance_.Range(0, size)));
    return Format("cut to {0} of {1} bytes", fields.size(), size);
  }
  // Texts and single bytes shift what follows them: counted from the end, other numbers are met whole.
  const int from = number * chance_.Range(0, size / number), at = chance_.Range(0, 2) ? from : size - number - from;
  const std::int32_t extreme = extremes[chance_.Range(0, int(std::size(extremes)))];
  std::memcpy(fields.data() + at, &extreme, number);
  return Format("{0} at byte {1} of {2}", extreme, at, size);
}

void Mischief::End() {
  constexpr double aftermath = 90;  // seconds: the client waits, asks, and sends again
  // A second End() doesn't lengthen the respite: ended at 100 it lasts until 190, and another call
  // at 150 keeps 190.
  hindersUntil_ = std::min(hindersUntil_, Clock::RealTime() + aftermath);
  isLieDue_ = false;
  game_.account.refusal = 0;
  for (PacketServer* server : {&game_.servers.game, &game_.servers.chat}) {
    server->Misbehave(PacketServer::Fault::None, 0);
    server->Dawdle(0);
    server->tamper = nullptr;
  }
}
