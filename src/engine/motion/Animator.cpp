/*
 * Moves an object through the states of a controller and writes the pose that results. Calls from
 * outside reach the running state through Now(), which creates it and restarts it when the
 * controller has changed; Restart, Due, Enter, Advance and Pose use play_ directly, so it must
 * exist before they run. OnMotion hands the frame's seconds to Advance, which follows transitions,
 * tells entered states and runs marks, and then Pose mixes the one or two clips in play. Listeners
 * and marks can call back into the animator, so Advance checks after them whether it may go on.
 */
#include "engine/motion/Animator.h"

#include <algorithm>

#include "engine/base/Clock.h"
#include "engine/motion/ClipPose.h"
#include "engine/objects/Fields.h"

REGISTER_COMPONENT(Animator);

/// Where an animator is. Times are seconds of the clip and count on over the rounds of a looping one.
struct AnimatorPlay {
  // Now() compares this with the animator's own controller to notice that another one was put in.
  Ref<AnimatorController> of;
  int state = -1, next = -1;  // next: while two states blend
  double time = 0, nextTime = 0;
  bool fresh = true, nextFresh = true;  // the marks at the very start are still to run
  float blended = 0, blendLength = 0;
  std::vector<char> set;  // the parameters
  int told = -1;          // the state whose entering was told last
  bool posed = false;     // since it was shown
  bool settled = false;   // nothing can change before somebody sets something
  unsigned changes = 0;   // grows whenever the state is changed from outside a step
  ClipPose pose;
  RoutineHandle shownSinceFrozen;  // runs as long as the object of a switched-off animator stays shown
  bool frozen = false;
};

namespace {
/// A state that changes into another without end would hang the frame.
constexpr int maxChangesInStep = 32;

// Does nothing but stay alive. The length of the wait doesn't matter, since only its handle is
// asked whether it still runs.
Routine WhileShown() {
  while (true) co_await Seconds(3600);
}

double Length(const AnimatorController::State& state) { return state.clip ? double(state.clip->length) : 0; }

bool Loops(const AnimatorController::State& state) { return state.clip && state.clip->loops; }

// Where a state's time stands after `seconds`. A clip that doesn't loop is held between 0 and its
// length. A looping one counts on past its length, and below 0 it is lifted by whole rounds:
// length 2, time 0.5, speed -1 and 1 second give -0.5, which becomes 1.5.
double Moved(const AnimatorController::State& state, double time, double seconds) {
  const double length = Length(state), to = time + seconds * state.speed;
  if (!Loops(state)) return std::clamp(to, 0.0, length);
  return to < 0 ? to + length * std::ceil(-to / length) : to;
}
}  // namespace

// Both are defined here because unique_ptr needs the complete AnimatorPlay to destroy it, and the
// header only declares its name.
Animator::Animator() = default;
Animator::~Animator() = default;

AnimatorPlay& Animator::Now() const {
  Animator& self = const_cast<Animator&>(*this);  // what it would show is worked out when first asked
  if (!play_) self.play_ = std::make_unique<AnimatorPlay>();
  // New play data has state -1, so the first call with a controller starts it here. A controller
  // without states stays at -1 and is restarted by every call.
  if (play_->of != controller_ || (play_->state < 0 && controller_)) {
    Restart();
  } else if (play_->frozen && !play_->shownSinceFrozen.Running()) {
    play_->frozen = false;  // hidden while it was switched off
    Restart();
  }
  return *play_;
}

// Goes back to the first state and the initial parameters. The other fields of a blend may stay as
// they are, since Enter sets them anew. Raising `changes` makes an Advance that is still running
// stop after the callback that led here.
void Animator::Restart() const {
  AnimatorPlay& play = *play_;
  play.of = controller_;
  play.state = controller_ && !controller_->states.empty() ? 0 : -1;
  play.next = play.told = -1;
  play.time = 0;
  play.fresh = true;
  play.settled = false;
  ++play.changes;
  play.set.clear();
  if (controller_)
    for (const AnimatorController::Parameter& parameter : controller_->parameters)
      play.set.push_back(parameter.initial);
}

const AnimatorController::State* Animator::StateAt(int index) const {
  return controller_ && index >= 0 && index < int(controller_->states.size()) ? &controller_->states[std::size_t(index)]
                                                                              : nullptr;
}

const AnimatorController::State* Animator::Current() const { return StateAt(Now().state); }

// Without play data there is nothing to restart, as the first Now() will do it. Passing the same
// controller again also restarts it.
void Animator::SetController(AnimatorController* controller) {
  controller_ = controller;
  if (play_) {
    play_->pose.Rebind();
    Restart();
  }
}

// Drops a blend in progress but keeps the parameters. The time is a share of the clip: 0.25 of a 2
// second clip starts at 0.5. Negative values become 0, and a clip that doesn't loop is capped at
// its end. Since `told` is cleared, the next step tells the entering even if the state is the same
// as before.
bool Animator::Play(std::string_view state, float normalizedTime) {
  AnimatorPlay& play = Now();
  const AnimatorController::State* found = controller_ ? controller_->Find(state) : nullptr;
  if (!found) return false;
  play.state = int(found - controller_->states.data());
  play.next = play.told = -1;
  play.time = std::max(0.0, normalizedTime * Length(*found));
  if (!Loops(*found)) play.time = std::min(play.time, Length(*found));
  play.fresh = true;
  play.settled = false;
  play.pose.Rebind();
  ++play.changes;
  return true;
}

static void SetParameter(const AnimatorController* controller, AnimatorPlay& play, std::string_view name, bool value) {
  const int index = controller ? controller->IndexOfParameter(name) : -1;
  // Setting a value that is already there leaves a settled animator settled. The index fits `set`
  // because the callers pass Now(), and Restart fills one entry for each parameter.
  if (index < 0 || bool(play.set[std::size_t(index)]) == value) return;
  play.set[std::size_t(index)] = value;
  play.settled = false;
}

void Animator::SetBool(std::string_view parameter, bool value) { SetParameter(controller_, Now(), parameter, value); }
void Animator::SetTrigger(std::string_view parameter) { SetParameter(controller_, Now(), parameter, true); }
void Animator::ResetTrigger(std::string_view parameter) { SetParameter(controller_, Now(), parameter, false); }

bool Animator::GetBool(std::string_view parameter) const {
  const AnimatorPlay& play = Now();
  const int index = controller_ ? controller_->IndexOfParameter(parameter) : -1;
  return index >= 0 && play.set[std::size_t(index)];
}

static const std::string none;

const std::string& Animator::FirstParameter() const {
  return controller_ && !controller_->parameters.empty() ? controller_->parameters[0].name : none;
}

void Animator::ResetToDefaults() {
  // Restart writes through play_, which may not exist before this call.
  Now();
  Restart();
}

const std::string& Animator::StateName() const {
  const AnimatorController::State* state = Current();
  return state ? state->name : none;
}

const std::string& Animator::StateTag() const {
  const AnimatorController::State* state = Current();
  return state ? state->tag : none;
}

float Animator::StateLength() const {
  const AnimatorController::State* state = Current();
  if (!state) return 0;
  // A 1 second clip at speed 2 or -2 lasts 0.5. Speed 0 counts as 1, so nothing is divided by
  // zero.
  return float(Length(*state)) / (state->speed == 0 ? 1 : std::abs(state->speed));
}

float Animator::NormalizedTime() const {
  const AnimatorController::State* state = Current();
  const double length = state ? Length(*state) : 0;
  // A looping 2 second clip at time 5 gives 2.5. play_ may be read here because Current() has gone
  // through Now().
  return length > 0 ? float(play_->time / length) : 0;
}

bool Animator::InTransition() const { return Now().next >= 0; }

std::string Animator::TransitionName() const {
  // The order matters: Current() creates play_ if need be, and only then may play_->next be read.
  const AnimatorController::State *from = Current(), *to = StateAt(play_->next);
  if (!from || !to) return {};
  const std::string layer = controller_->layer.empty() ? std::string() : controller_->layer + ".";
  return layer + from->name + " -> " + layer + to->name;
}

std::vector<Ref<Clip>> Animator::Clips() const {
  const AnimatorController::State* state = Current();
  return state && state->clip ? std::vector<Ref<Clip>>{state->clip} : std::vector<Ref<Clip>>{};
}

float Animator::ClipLength(std::string_view clip) const {
  if (controller_)
    for (const AnimatorController::State& state : controller_->states)
      if (state.clip && IsCalled(*state.clip, clip)) return state.clip->length;
  return 0;
}

// Finds the first transition that may happen, so earlier ones in the controller win. This is more
// than a look: it uses up the triggers of the one it returns, so the caller has to take it.
// play.state must be a valid index.
const AnimatorController::Transition* Animator::Due() const {
  AnimatorPlay& play = *play_;
  const AnimatorController::State& state = *StateAt(play.state);
  for (const AnimatorController::Transition& change : controller_->transitions) {
    if (change.from != "*" && change.from != state.name) continue;
    // Time counts on over the rounds, so a looping clip meets this from the end of its first round
    // onwards. A state without a clip has length 0 and meets it at once.
    if (change.atEnd && play.time < Length(state)) continue;
    bool met = true, triggered = false;
    for (const AnimatorController::Condition& condition : change.conditions) {
      const int index = controller_->IndexOfParameter(condition.parameter);
      met = met && index >= 0 && bool(play.set[std::size_t(index)]) == condition.wanted;
      triggered = triggered || (index >= 0 && condition.wanted && controller_->parameters[std::size_t(index)].trigger);
    }
    // From any state into itself only by a trigger: a flag would begin it anew in each frame.
    if (!met || (change.from == "*" && !triggered && change.to == state.name)) continue;
    // Triggers are cleared only now that the transition is chosen; one that failed another
    // condition leaves them set for a later step. `met` has made sure that each index is valid.
    for (const AnimatorController::Condition& condition : change.conditions) {
      const std::size_t index = std::size_t(controller_->IndexOfParameter(condition.parameter));
      if (controller_->parameters[index].trigger) play.set[index] = false;
    }
    return &change;
  }
  return nullptr;
}

// With a duration the old state stays current and the new one runs beside it as `next`; otherwise
// it takes over at once. Clearing `told` has the entering told even when a state changes into
// itself.
void Animator::Enter(int state, float over) {
  AnimatorPlay& play = *play_;
  if (over > 0) {
    play.next = state;
    play.nextTime = 0;
    play.nextFresh = true;
    play.blended = 0;
    play.blendLength = over;
  } else {
    play.state = state;
    play.time = 0;
    play.fresh = true;
  }
  play.told = -1;
}

// Spends the seconds piece by piece, each pass taking a transition, a stretch of a blend or a
// stretch of a clip. At time 0.4 of a 0.5 second clip, a frame of 0.25 uses 0.1 to reach the end
// and leaves 0.15 for what follows.
void Animator::Advance(double seconds) {
  AnimatorPlay& play = *play_;
  const unsigned changes = play.changes;
  // False once a callback has restarted the animator, played another state or switched it off. The
  // local times and state references then belong to a place it has left.
  const auto goesOn = [&] { return play.changes == changes && ActiveAndEnabled(); };
  double left = seconds;
  for (int step = 0; step < maxChangesInStep; ++step) {
    const int shown = play.next >= 0 ? play.next : play.state;
    if (play.told != shown) {
      // Written before the event, so that a Play inside a listener, which sets it back to -1,
      // isn't overwritten.
      play.told = shown;
      if (!onStateEntered.Empty()) {
        // A copy, because a listener may set another controller while it still uses the name.
        const std::string name = StateAt(shown)->name;
        onStateEntered(name);
        if (!goesOn()) return;
      }
    }
    // During a blend no transition is looked for; a trigger set meanwhile waits until the blend is
    // over.
    if (play.next < 0) {
      if (const AnimatorController::Transition* change = Due()) {
        Enter(int(controller_->Find(change->to) - controller_->states.data()), change->duration);
        continue;
      }
    }
    const AnimatorController::State& state = *StateAt(play.state);
    if (play.next >= 0) {
      const AnimatorController::State& next = *StateAt(play.next);
      // With 0.06 of a 0.1 second blend done, a frame of 0.05 ends it after 0.04, and the last
      // 0.01 goes to the new state.
      const bool ends = left >= play.blendLength - play.blended;
      const double stretch = ends ? play.blendLength - play.blended : std::max(left, 0.0);
      const double from = play.nextTime;
      const bool fresh = play.nextFresh;
      play.time = Moved(state, play.time, stretch);
      play.nextTime = Moved(next, from, stretch);
      play.nextFresh = false;
      play.blended += float(stretch);
      left -= stretch;
      const double to = play.nextTime;
      // The switch comes before the marks, so a mark that asks for the current state is given the
      // new one.
      if (ends) {
        play.state = play.next;
        play.time = play.nextTime;
        // The marks at its start are covered by nextFresh and must not run a second time.
        play.fresh = false;
        play.next = -1;
      }
      if (next.clip) {
        RunMarks(object, *next.clip, next.clip->loops, from, to, fresh, goesOn);
        if (!goesOn()) return;
      }
      if (!ends) return;
      continue;
    }
    // What is left of the frame after the end of the clip belongs to the state that follows.
    const double from = play.time, length = Length(state),
                 untilEnd = state.speed > 0 ? (length - from) / state.speed : -1;
    // A state standing at its end doesn't end again: it uses up the frame below. A looping clip is
    // stopped here only at the end of its first round, so that a change at the end can begin
    // exactly there.
    const bool ends = untilEnd >= 0 && left >= untilEnd && from < length;
    const bool fresh = play.fresh;
    play.time = ends ? length : Moved(state, from, left);
    left = ends ? left - untilEnd : 0;
    play.fresh = false;
    if (state.clip) {
      RunMarks(object, *state.clip, state.clip->loops, from, play.time, fresh, goesOn);
      if (!goesOn()) return;
    }
    if (!ends) {
      // No transition was due and the time stands still, so OnMotion may skip the work until a
      // parameter changes, a state is played or the animator is restarted or enabled.
      play.settled = !Loops(state) && play.time >= length;
      return;
    }
  }
}

void Animator::OnMotion() {
  AnimatorPlay& play = Now();
  if (play.state < 0 || play.settled) return;
  Advance(double(Clock::DeltaTime()) * speed_);
  // If a callback hid the object, OnDisable has already put everything back, and posing now would
  // undo that.
  if (ActiveAndEnabled()) Pose();
}

void Animator::Pose() {
  AnimatorPlay& play = *play_;
  play.posed = true;
  const AnimatorController::State *state = Current(), *next = StateAt(play.next);
  play.pose.Begin();
  if (state) play.pose.Add(object, state->clip, play.time);
  // The weight is the part of the blend that is done: 0.04 of 0.1 gives 0.4. Enter sets `next`
  // only with a duration above 0, so the division holds.
  if (next) play.pose.Add(object, next->clip, play.nextTime, play.blended / play.blendLength);
  play.pose.Write();
}

void Animator::OnEnable() {
  // Must come before the flags are cleared, because Now() needs `frozen` to see that the object
  // was hidden meanwhile and to restart.
  AnimatorPlay& play = Now();
  play.frozen = play.settled = play.posed = false;
  play.shownSinceFrozen.Stop();
  PoseBeforeLayout(this, [](Component& shown) {
    Animator& animator = static_cast<Animator&>(shown);
    if (!animator.Now().posed) animator.Pose();
  });
}

void Animator::OnDisable() {
  AnimatorPlay& play = Now();
  // Only the component was switched off and its object is still shown, so state and pose stay as
  // they are.
  if (!Enabled() && object->ActiveInHierarchy()) {
    play.shownSinceFrozen = Start(WhileShown());
    play.frozen = true;
    return;
  }
  Restart();
  play.pose.Begin();  // nothing: all goes back to its place
  play.pose.Write();
}

void Animator::Describe(Fields& f) { f.optional("controller", controller_)("speed", speed_); }
