#pragma once

#include <functional>
#include <utility>

#include "ui/UiSetters.h"

/// What a routine begins, it ends, however it is stopped: with its screen, by a tap, by its successor. These live in
/// the routine, as locals; the engine destroys the frame of a stopped one. With SceneHold they are all that a
/// presentation needs, and no OnDisable has to know how far it had come:
///
///   const ShownWhile shown(resultPanel);
///   const SetWhile playing(isPlaying_);
///   co_await Seconds(2);
///
/// A routine that ends in steps gives each its own block.

/// Does something at the end. That may be while the screen is destroyed, when its parts are gone already.
class AtEnd {
 public:
  explicit AtEnd(std::function<void()> end) : end_(std::move(end)) {}
  ~AtEnd();
  AtEnd(const AtEnd&) = delete;
  AtEnd& operator=(const AtEnd&) = delete;

 private:
  std::function<void()> end_;
};

/// Shows an object.
class ShownWhile {
 public:
  explicit ShownWhile(Ref<Object> shown) : shown_(std::move(shown)) { UtilFunction::SetUI_ActiveSelf(shown_, true); }
  explicit ShownWhile(const Component* shown) : ShownWhile(Ref<Object>(shown ? shown->object : nullptr)) {}
  ~ShownWhile() { UtilFunction::SetUI_ActiveSelf(shown_, false); }
  ShownWhile(const ShownWhile&) = delete;
  ShownWhile& operator=(const ShownWhile&) = delete;

 private:
  Ref<Object> shown_;
};

/// Sets a flag of the component that made the routine.
class SetWhile {
 public:
  explicit SetWhile(bool& flag) : flag_(flag) { flag_ = true; }
  ~SetWhile() { flag_ = false; }
  SetWhile(const SetWhile&) = delete;
  SetWhile& operator=(const SetWhile&) = delete;

 private:
  bool& flag_;
};
