#include <algorithm>
#include <vector>

#include "engine/App.h"
#include "engine/Clock.h"
#include "engine/Component.h"
#include "engine/Log.h"

namespace {
struct DelayedCall {
  Ref<Component> owner;
  std::string key;
  double due;
  int since;  // frame in which it was asked for: it never runs in the same one
  std::function<void()> call;
};
/// The next one first; of those due at the same time, the one that was asked for first.
std::vector<DelayedCall>& Waiting() {
  static auto* const waiting = new std::vector<DelayedCall>;
  return *waiting;
}

void RunDue() {
  std::vector<DelayedCall>& waiting = Waiting();
  const double now = Clock::Time();
  const int frame = Clock::FrameCount();
  for (std::size_t i = 0; i < waiting.size() && waiting[i].due <= now;) {
    if (waiting[i].owner && waiting[i].since == frame) {
      ++i;
      continue;
    }
    const DelayedCall next = std::move(waiting[i]);
    waiting.erase(waiting.begin() + static_cast<std::ptrdiff_t>(i));
    if (!next.owner) continue;
    try {
      next.call();
    } catch (...) {
      Log::CurrentException("delayed call " + next.key);
    }
    i = 0;  // the call may have cancelled others
  }
}
const AtPhase runDue(Phase::Routines, 10, RunDue);
}  // namespace

void Component::CallLater(std::string_view key, float seconds, std::function<void()> call) {
  if (destroyed_) return;
  std::vector<DelayedCall>& waiting = Waiting();
  const double due = Clock::Time() + std::max(0.0f, seconds);
  const auto place = std::upper_bound(waiting.begin(), waiting.end(), due,
                                      [](double time, const DelayedCall& other) { return time < other.due; });
  waiting.insert(place, {this, std::string(key), due, Clock::FrameCount(), std::move(call)});
}

void Component::CancelLater(std::string_view key) {
  std::erase_if(Waiting(), [&](const DelayedCall& call) { return call.owner == this && call.key == key; });
}

bool Component::IsCallWaiting(std::string_view key) const {
  return std::ranges::any_of(Waiting(), [&](const DelayedCall& call) { return call.owner == this && call.key == key; });
}
