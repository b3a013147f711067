#pragma once

#include <coroutine>
#include <cstdint>
#include <functional>
#include <memory>
#include <type_traits>
#include <utility>

#include "engine/base/Thing.h"

class Component;
class Routine;

/// A started routine. Test "still running", never "a handle is there": it may have ended inside the start call.
class RoutineHandle {
 public:
  RoutineHandle() = default;
  bool Running() const;
  /// Harmless on an empty or finished one. A routine may stop itself: its step goes on to the next wait.
  void Stop();

 private:
  friend struct RoutineRun;
  friend class RoutineRunner;
  std::weak_ptr<struct RoutineRun> run_;
};

/// What a routine waits for.
struct Wait {
  enum class Kind : std::uint8_t { NextFrame, EndOfFrame, Seconds, Until, Handle } kind = Kind::NextFrame;
  float seconds = 0;
  std::function<bool()> until;
  RoutineHandle handle;
};
/// The next frame, after all OnFrame hooks and before OnLateFrame.
inline Wait NextFrame() { return {}; }
/// After layout and drawing of this frame; taken in that phase, the end of the next one.
inline Wait EndOfFrame() { return {Wait::Kind::EndOfFrame, 0, {}, {}}; }
/// Seconds of game time. 0 still lasts until a later frame.
inline Wait Seconds(float seconds) { return {Wait::Kind::Seconds, seconds, {}, {}}; }
/// Tested each frame where NextFrame resumes. The condition may capture: it lives in the waiting routine.
inline Wait Until(std::function<bool()> condition) { return {Wait::Kind::Until, 0, std::move(condition), {}}; }

/// A timed, resumable operation: a coroutine that a component runs with `Start(Blink(3))`.
///
/// It is made with its arguments and runs once, first step inside the start call. It ends with its host's object (when
/// that is deactivated or destroyed) and with the object whose member function made it. Parameters go by value or as
/// Ref; never a reference to a local, never a capturing lambda as the coroutine itself.
class [[nodiscard]] Routine {
 public:
  struct promise_type {
    promise_type() = default;
    promise_type(const promise_type&) = delete;
    ~promise_type() {
      if (inner) inner.destroy();
    }
    /// Of a component's member function: remembers who made the routine.
    template <class Self, class... Args>
      requires std::is_base_of_v<Component, std::remove_cvref_t<Self>>
    explicit promise_type(Self& self, Args&&...) : maker(const_cast<std::remove_cvref_t<Self>*>(&self)), made(true) {}

    Routine get_return_object() { return Routine(std::coroutine_handle<promise_type>::from_promise(*this)); }
    std::suspend_always initial_suspend() noexcept { return {}; }
    std::suspend_always final_suspend() noexcept { return {}; }
    void return_void() {}
    void unhandled_exception();  // one log line; the routine is over

    struct Pause {
      bool await_ready() const noexcept { return false; }
      void await_suspend(std::coroutine_handle<>) const noexcept {}
      void await_resume() const noexcept {}
    };
    Pause await_transform(Wait next) {
      wait = std::move(next);
      return {};
    }
    /// `co_await Other(args)`: starts it on the same host and goes on when it has ended. It is a part of this routine:
    /// what stops one stops both.
    Pause await_transform(Routine other) {
      wait = {Wait::Kind::Handle, 0, {}, {}};
      std::swap(inner, other.frame_);
      return {};
    }
    Pause await_transform(RoutineHandle other) {
      wait = {Wait::Kind::Handle, 0, {}, std::move(other)};
      return {};
    }

    Ref<Thing> maker;
    bool made = false;
    Wait wait;
    std::coroutine_handle<promise_type> inner;  // awaited, and not yet started
    Component* host = nullptr;
  };

  Routine() = default;
  Routine(Routine&& other) noexcept : frame_(std::exchange(other.frame_, {})) {}
  Routine& operator=(Routine&& other) noexcept {
    std::swap(frame_, other.frame_);
    return *this;
  }
  ~Routine() {
    if (frame_) frame_.destroy();
  }

 private:
  friend struct RoutineRun;
  friend class RoutineRunner;
  explicit Routine(std::coroutine_handle<promise_type> frame) : frame_(frame) {}
  std::coroutine_handle<promise_type> frame_;
};
