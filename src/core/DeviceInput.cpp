/*
 * Plays a single touch with the mouse and wraps a few services of the device and its clock. Each
 * frame moves the touch on by at most one phase: Canceled, Began, then Stationary or Moved while
 * held, Ended, and Canceled again. The touch and its count are shared by the whole program, so two
 * iPhoneTouchMouse components at once would step it twice a frame.
 */
#include "core/DeviceInput.h"

#include <algorithm>

#include "core/log/Log.h"
#include "engine/base/Clock.h"
#include "engine/device/Device.h"
#include "engine/device/Input.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"

REGISTER_COMPONENT(iPhoneTouchMouse);
REGISTER_COMPONENT(DestroyMe);

void UtilFunction::Vibrate() { Device::Vibrate(); }
void UtilFunction::applyUIStatesAndroid(AndroidStates, AndroidStates) {
  LogWarning("*** Error applyUIStatesAndroid, platform=" + Device::SystemText());
}

float UnScaledTime::time() { return static_cast<float>(Clock::RealTime()); }
// After a stall of 3 seconds a motion advances by 1 second only, instead of leaping.
float UnScaledTime::deltaTime() { return std::clamp(Clock::RealDeltaTime(), 0.0f, 1.0f); }

std::int32_t iPhoneInput::touchCount = 0;
iPhoneTouch& iPhoneInput::GetTouch(std::int32_t) {
  static iPhoneTouch touch;
  return touch;
}

void iPhoneTouchMouse::ResetTouch() {
  iPhoneTouch& touch = iPhoneInput::GetTouch(0);
  touch.deltaTime = static_cast<float>(Clock::Time());
  touch.phase = iPhoneTouch::Phase::Canceled;
  touch.position = {};
  iPhoneInput::touchCount = 0;
}

void iPhoneTouchMouse::OnCreate() {
  const Vec2 mouse = Input::PointerPosition();
  iPhoneTouch& touch = iPhoneInput::GetTouch(0);
  // The touch outlives the component, so what an earlier one left behind is wiped here.
  touch = {};
  touch.position = touch.startpos = mouse;
  touch.deltaTime = static_cast<float>(Clock::Time());
  iPhoneInput::touchCount = 0;
}

void iPhoneTouchMouse::OnFrame() {
  using Phase = iPhoneTouch::Phase;
  iPhoneTouch& touch = iPhoneInput::GetTouch(0);
  const Vec2 mouse = Input::PointerPosition();
  const auto now = static_cast<float>(Clock::Time());
  switch (touch.phase) {
    case Phase::Canceled:
      // Returning here leaves deltaTime at the moment of the last change while nothing is pressed.
      if (!Input::PointerDown()) return;
      touch = {0, mouse, {}, now, 0, Phase::Began, mouse};
      iPhoneInput::touchCount = 1;
      return;
    // Ended stays for one frame with the count still at 1, so that others can see the release.
    case Phase::Ended:
      touch.phase = Phase::Canceled;
      iPhoneInput::touchCount = 0;
      break;
    // The position is left alone, so this frame's motion goes into the next delta: x at 10, 12,
    // then 15 gives 5.
    case Phase::Began: touch.phase = Input::PointerHeld() ? Phase::Stationary : Phase::Ended; break;
    case Phase::Moved:
    case Phase::Stationary:
      touch.deltaPosition = mouse - touch.position;
      touch.position = mouse;
      // A release wins over movement; the last delta is still recorded.
      touch.phase = !Input::PointerHeld()           ? Phase::Ended
                    : touch.deltaPosition == Vec2() ? Phase::Stationary
                                                    : Phase::Moved;
      break;
  }
  touch.deltaTime = now;
}

void DestroyMe::ItsDestroyTime() { Object::Destroy(object); }
void DestroyMe::Describe(Fields& f) { CALLS(f, ItsDestroyTime); }
