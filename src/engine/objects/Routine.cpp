/*
 * Runs coroutines on components, from their first step to the release of their frames. Start
 * enters a run in the global list and in its host's list and takes the first step at once. After a
 * step BeginWait notes what the routine awaits, and ResumeDue or ResumeEndOfFrame goes on with it
 * when that has come. End only marks the entry in the global list; ResumeAll removes marked
 * entries before its next pass.
 */
#include "engine/objects/Routine.h"

#include <algorithm>
#include <vector>

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/objects/App.h"
#include "engine/objects/Component.h"
#include "engine/objects/Object.h"
#include "engine/objects/RoutineRunner.h"

/// One started routine.
struct RoutineRun : std::enable_shared_from_this<RoutineRun> {
  Routine routine;
  Component* host = nullptr;
  RoutineRunner::Number number = 0;
  RoutineRun *previous = nullptr, *next = nullptr;  // on the same host

  // What it waits for, and since when
  Wait::Kind kind = Wait::Kind::NextFrame;
  int frame = 0;
  unsigned endOfFrame = 0;
  double due = 0;

  bool executing = false;  // its frame is on the stack and can't be freed
  bool ended = false;
  std::shared_ptr<RoutineRun> inner;               // awaited by this one as a part of it
  std::vector<std::weak_ptr<RoutineRun>> waiters;  // go on in the same moment when this one has finished

  Routine::promise_type& Promise() { return routine.frame_.promise(); }
  // A routine that was not made by a component's member function has made false and is never
  // orphaned.
  bool Orphaned() { return routine.frame_ && Promise().made && !Promise().maker; }

  static std::shared_ptr<RoutineRun> Start(Component* host, Routine routine);
  static void Resume(std::shared_ptr<RoutineRun> run);
  static bool BeginWait(const std::shared_ptr<RoutineRun>& run);
  bool Due();
  void End();
  // Moving the frame into a local empties the member first, so a destructor in the frame that
  // leads back to this run finds nothing to free twice.
  void Free() { const Routine gone = std::move(routine); }
  static std::shared_ptr<RoutineRun> Of(const RoutineHandle& handle) { return handle.run_.lock(); }
  static RoutineHandle HandleOf(const std::shared_ptr<RoutineRun>& run) {
    RoutineHandle handle;
    handle.run_ = run;
    return handle;
  }
};

namespace {
struct RoutineState {
  std::vector<std::shared_ptr<RoutineRun>> runs;  // in the order of their start
  bool hasEnded = false;                          // some of them
  RoutineRunner::Number last = 0;
  unsigned endOfFrame = 0;
  int endOfFrameWaiters = 0;
};
RoutineState& Routines() {
  static RoutineState* const state = new RoutineState;
  return *state;
}

// Ended runs are erased only before the loop and new ones are appended, so an index stays valid
// while steps start or stop routines. With 3 runs, a fourth started by the second leaves count at
// 3.
template <class Ready>
void ResumeAll(Ready ready) {
  RoutineState& now = Routines();
  if (now.hasEnded) {
    std::erase_if(now.runs, [](const auto& run) { return run->ended; });
    now.hasEnded = false;
  }
  const std::size_t count = now.runs.size();  // those started meanwhile have taken their first step
  for (std::size_t i = 0; i < count; ++i)
    if (!now.runs[i]->ended && ready(*now.runs[i])) RoutineRun::Resume(now.runs[i]);
}
}  // namespace

// Reads host, which Start sets before the first step. After a throw in the body the coroutine
// stands at its final suspend, so Resume treats it as finished and wakes its waiters.
void Routine::promise_type::unhandled_exception() {
  Log::CurrentException(host->object->Path() + ": routine of " + host->ClassName());
}

bool RoutineHandle::Running() const {
  const std::shared_ptr<RoutineRun> run = run_.lock();
  return run && !run->ended && !run->Orphaned();
}
void RoutineHandle::Stop() {
  if (const std::shared_ptr<RoutineRun> run = run_.lock()) run->End();
}

std::shared_ptr<RoutineRun> RoutineRun::Start(Component* host, Routine routine) {
  if (!host || !host->Exists() || !host->object->ActiveInHierarchy() || !routine.frame_) return {};
  auto run = std::make_shared<RoutineRun>();
  run->routine = std::move(routine);
  if (run->Orphaned()) return {};
  run->Promise().host = run->host = host;
  run->number = ++Routines().last;
  // Listed and linked before the first step, so that step can already be stopped through the host,
  // and routines it starts come later in the order.
  Routines().runs.push_back(run);
  RoutineRunner::Link(*run);
  Resume(run);
  return run;
}

void RoutineRun::Resume(std::shared_ptr<RoutineRun> run) {
  if (run->Orphaned()) return run->End();
  // Lowered here, with kind reset before the step, so that an End within the step doesn't lower
  // the count a second time.
  if (run->kind == Wait::Kind::EndOfFrame) --Routines().endOfFrameWaiters;
  do {
    run->inner.reset();
    run->kind = Wait::Kind::NextFrame;
    run->executing = true;
    run->routine.frame_.resume();
    run->executing = false;
    if (run->Orphaned()) run->End();
    if (run->ended) return run->Free();  // stopped in its own step
    if (run->routine.frame_.done()) {
      run->End();
      // Only a routine that ran to its end wakes its waiters here; those of a stopped one go on
      // when ResumeDue next asks Due. An entry can be out of date, hence the tests of its state.
      for (const std::weak_ptr<RoutineRun>& waiter : std::exchange(run->waiters, {})) {
        const std::shared_ptr<RoutineRun> other = waiter.lock();
        if (other && !other->ended && !other->executing && other->kind == Wait::Kind::Handle && other->Due())
          Resume(other);
      }
      return;
    }
  } while (!BeginWait(run));
}

/// False when there is nothing to wait for: what was awaited has ended already.
bool RoutineRun::BeginWait(const std::shared_ptr<RoutineRun>& run) {
  if (const auto awaited = std::exchange(run->Promise().inner, {})) {
    run->executing = true;  // the other may stop this one
    run->inner = Start(run->host, Routine(awaited));
    run->executing = false;
    // End ran inside Start, before inner was assigned, and so could not reach the inner routine;
    // it is ended here instead. Returning true stops the loop in Resume.
    if (run->ended) {
      if (run->inner) run->inner->End();
      run->Free();
      return true;
    }
    run->Promise().wait.handle = HandleOf(run->inner);
  }
  const Wait& wait = run->Promise().wait;
  run->kind = wait.kind;
  run->frame = Clock::FrameCount();
  if (wait.kind == Wait::Kind::Seconds) run->due = Clock::Time() + wait.seconds;
  if (wait.kind == Wait::Kind::EndOfFrame) {
    run->endOfFrame = Routines().endOfFrame;
    ++Routines().endOfFrameWaiters;
  }
  if (wait.kind != Wait::Kind::Handle) return true;
  const std::shared_ptr<RoutineRun> other = Of(wait.handle);
  // An empty handle, or a routine that ended in its first step, gives false, and Resume takes the
  // next step within the same frame.
  if (!other || !wait.handle.Running()) return false;
  other->waiters.push_back(run);
  return true;
}

bool RoutineRun::Due() {
  switch (kind) {
    case Wait::Kind::NextFrame: return frame != Clock::FrameCount();
    // At time 10, a wait of 2.5 seconds is due at 12.5. A wait of 0 is due at once, but the frame
    // test holds it until a later frame.
    case Wait::Kind::Seconds: return frame != Clock::FrameCount() && due <= Clock::Time();
    case Wait::Kind::Handle: return !Promise().wait.handle.Running();
    case Wait::Kind::EndOfFrame: return false;
    case Wait::Kind::Until: break;
  }
  if (frame == Clock::FrameCount()) return false;
  bool holds = false;
  executing = true;  // the condition may stop its own routine
  try {
    holds = !Promise().wait.until || Promise().wait.until();
  } catch (...) {
    // A throwing condition ends the routine with a log line, as a throw in its body does. The flag
    // executing is still set, so End leaves the frame to the Free below, when the condition stored
    // in it is no longer running.
    Promise().unhandled_exception();
    End();
  }
  executing = false;
  if (ended) Free();
  return holds && !ended;
}

// The flag ended is set first, so a destructor that leads back here returns at once. While
// executing is set, the frame is left for Resume, BeginWait or Due to free.
void RoutineRun::End() {
  if (ended) return;
  ended = true;
  Routines().hasEnded = true;
  if (kind == Wait::Kind::EndOfFrame) --Routines().endOfFrameWaiters;
  RoutineRunner::Unlink(*this);
  if (const auto part = std::exchange(inner, {})) part->End();
  if (!executing) Free();
}

// --- The runner

void RoutineRunner::Link(RoutineRun& run) {
  // The newest run becomes the head of the host's list, which gives StopAll its order.
  run.next = run.host->routines_;
  if (run.next) run.next->previous = &run;
  run.host->routines_ = &run;
}

// A run without a previous one is the head, so the host's pointer moves on to the next.
void RoutineRunner::Unlink(RoutineRun& run) {
  (run.previous ? run.previous->next : run.host->routines_) = run.next;
  if (run.next) run.next->previous = run.previous;
  run.previous = run.next = nullptr;
}

RoutineHandle RoutineRunner::Start(Component* host, Routine routine) {
  return RoutineRun::HandleOf(RoutineRun::Start(host, std::move(routine)));
}

RoutineRunner::Number RoutineRunner::Last() { return Routines().last; }

void RoutineRunner::StopAll(Component* host, Number upTo) {
  // From the newest. Each end may run destructors that end others: the walk begins again.
  for (RoutineRun* run = host->routines_; run;) {
    // With upTo at 5, a routine numbered 6 is passed over and goes on.
    if (run->number > upTo) {
      run = run->next;
      continue;
    }
    const std::shared_ptr<RoutineRun> held = run->shared_from_this();
    held->End();
    run = host->routines_;
  }
}

void RoutineRunner::StopOrphans() {
  // Goes by index and reads the size anew, since destructors run by End may start routines and
  // make the vector reallocate.
  for (std::size_t i = 0; i < Routines().runs.size(); ++i) {
    const std::shared_ptr<RoutineRun> run = Routines().runs[i];
    if (!run->ended && run->Orphaned()) run->End();
  }
}

void RoutineRunner::ResumeDue() {
  ResumeAll([](RoutineRun& run) { return run.Due(); });
}

void RoutineRunner::ResumeEndOfFrame() {
  // Counted up even when nobody waits. A wait begun at 7 goes on when the counter turns 8; one
  // begun during that pass has noted 8 and stays until 9.
  const unsigned current = ++Routines().endOfFrame;
  if (Routines().endOfFrameWaiters == 0) return;
  ResumeAll([current](RoutineRun& run) { return run.kind == Wait::Kind::EndOfFrame && run.endOfFrame != current; });
}

static const AtPhase resumeDue(Phase::Routines, 0, RoutineRunner::ResumeDue);
static const AtPhase resumeEndOfFrame(Phase::EndOfFrame, 0, RoutineRunner::ResumeEndOfFrame);
