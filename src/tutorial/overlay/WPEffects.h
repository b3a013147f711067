#pragma once

#include "engine/objects/Routine.h"
#include "tutorial/overlay/WaypostFrames.h"

/// How the widgets of a frame appear. Each ends at its goal at once when the frame changes.
class WPEffects {
 public:
  static Routine effect_fly_in(Ref<Object> target, Lumenwick::Waypost::flyInDirection flyDirection, Vec3 targetPosition,
                               float flySpeed, float warpValue, bool skipEffects);
  static Routine effect_fade_in(Ref<Object> target, float fadeSpeed, bool isText, bool skipEffects);
  static Routine effect_typing_in();  // uncalled
};
