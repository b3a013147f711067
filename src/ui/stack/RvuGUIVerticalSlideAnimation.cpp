/*
 * Slides a screen vertically between the origin and a point one screen height away, leaving the
 * movement itself to the base class's OnFrame.
 */
#include "ui/stack/RvuGUIVerticalSlideAnimation.h"

#include "engine/device/Device.h"
#include "engine/objects/Fields.h"

REGISTER_COMPONENT(RvuGUIVerticalSlideAnimation);

void RvuGUIVerticalSlideAnimation::PlayShow() {
  Begin(AnimType::SHOW, TimeShow());
  m_Start = Outside();
  m_End = {};
}

void RvuGUIVerticalSlideAnimation::PlayHide() {
  Begin(AnimType::HIDE, TimeHide());
  m_Start = {};
  m_End = Outside();
}

Vec2 RvuGUIVerticalSlideAnimation::Outside() const {
  const float height = static_cast<float>(Device::ScreenHeight());
  // At a height of 640 this gives 640 for FROM_TOP and -640 for FROM_BOTTOM.
  return {0, m_Direction == RvDirection::FROM_TOP ? height : -height};
}

void RvuGUIVerticalSlideAnimation::Describe(Fields& f) {
  RvuGUIBaseAnimation::Describe(f);
  FIELDS(f, m_Direction);
}
