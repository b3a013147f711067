#pragma once

#include <functional>
#include <string>

/// What becomes of a call to the SDK: one of the two gets the answer's text, in a later frame. By then whoever asked
/// may be gone: capture a Ref, never `this` of a screen. An empty handler means that nobody waits.
struct VPEventHandler {
  using OnListener = std::function<void(const std::string& answer)>;
  OnListener Success, Fail;
  explicit operator bool() const { return Success || Fail; }
};
