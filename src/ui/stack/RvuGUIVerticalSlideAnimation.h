#pragma once

#include "ui/stack/RvuGUIBaseAnimation.h"

/// Comes in from above or below and leaves the same way.
class RvuGUIVerticalSlideAnimation : public RvuGUIBaseAnimation {
 public:
  enum class RvDirection { FROM_BOTTOM = 0, FROM_TOP = 1 };
  void PlayShow() override;
  void PlayHide() override;
  void Describe(Fields& f) override;

 private:
  Vec2 Outside() const;
  RvDirection m_Direction = RvDirection::FROM_BOTTOM;
};
