#pragma once

#include "cards/speech/UIStoryText.h"

/// Places the arrow of a tutorial.
class WPArrow {
 public:
  /// The arrow hangs below the target from now on, or below the content of the scroll view that holds it.
  void PointArrow(Object* arrow, Object* target, arrow_pointing_direction pointDirection, float offsetX, float offsetY,
                  bool isUIFX);
  void AnimateFloatingArrow(Object* arrow, const Object* target, float floatingRange, float floatingSpeed,
                            arrow_pointing_direction pointDirection) const;
  static void DisableArrow(Object* arrow);

  Vec3 initPos;  // from the target's pivot
  Vec3 parentLocalPos;
};
