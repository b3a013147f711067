/*
 * Looks up the button and the toggle of a frame's target and notes which kind counts.
 */
#include "tutorial/overlay/WaypostFrames.h"

#include "engine/objects/Object.h"
#include "engine/widgets/Toggle.h"

bool Lumenwick::Waypost::frameClass::FindTouchControls() {
  const Object* const target = Target();
  detectUIButtonClicks = target ? target->Find<Button>() : nullptr;
  detectUIToggleClicks = target ? target->Find<Toggle>() : nullptr;
  // A toggle wins over a button when both are found. Without a target both references become null.
  detectUIButtonType = detectUIToggleClicks   ? TouchControl::Toggle
                       : detectUIButtonClicks ? TouchControl::Button
                                              : TouchControl::None;
  return detectUIButtonType != TouchControl::None;
}
