#pragma once

#include "ui/stack/RvuGUICoverAnimation.h"

/// Covers the screen at showing and hiding and fades the cover out; without a cover it slides from the side.
class RvuGUIMotionFade : public RvuGUICoverAnimation {
 private:
  bool IsFadeUsable() const override;
  void Play(AnimType animType) override;
  Routine DrawMotionFade(bool isShowFade);
};
