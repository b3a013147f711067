#include <algorithm>
#include <map>

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/objects/App.h"
#include "engine/objects/Component.h"

namespace {
/// The next one first; of those due at the same time, the one that was asked for first.
struct Place {
  double due;
  std::uint64_t number;
  friend auto operator<=>(const Place&, const Place&) = default;
};
struct DelayedCall {
  Ref<Component> owner;
  std::string key;
  int frame;  // in which it was asked for: it never runs in the same one
  std::function<void()> call;
};
std::map<Place, DelayedCall>& Waiting() {
  static auto* const waiting = new std::map<Place, DelayedCall>;
  return *waiting;
}

void RunDue() {
  std::map<Place, DelayedCall>& waiting = Waiting();
  const double now = Clock::Time();
  for (auto next = waiting.begin(); next != waiting.end() && next->first.due <= now;) {
    if (next->second.owner && next->second.frame == Clock::FrameCount()) {
      ++next;
      continue;
    }
    const auto taken = waiting.extract(next);
    const DelayedCall& due = taken.mapped();
    try {
      if (due.owner) due.call();
    } catch (...) {
      Log::CurrentException("delayed call " + due.key);
    }
    next = waiting.upper_bound(taken.key());  // the call may have cancelled others
  }
}
const AtPhase runDue(Phase::Routines, 10, RunDue);
}  // namespace

void Component::CallLater(std::string_view key, float seconds, std::function<void()> call) {
  static std::uint64_t last = 0;
  if (destroyed_) return;
  Waiting().emplace(Place{Clock::Time() + std::max(0.0f, seconds), ++last},
                    DelayedCall{this, std::string(key), Clock::FrameCount(), std::move(call)});
}

void Component::CancelLater(std::string_view key) {
  std::erase_if(Waiting(), [&](const auto& entry) { return entry.second.owner == this && entry.second.key == key; });
}

bool Component::IsCallWaiting(std::string_view key) const {
  return std::ranges::any_of(Waiting(),
                             [&](const auto& entry) { return entry.second.owner == this && entry.second.key == key; });
}
