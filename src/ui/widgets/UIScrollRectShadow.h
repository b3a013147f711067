#pragma once

#include "engine/objects/Component.h"

class Image;
class ScrollView;

/// Shadows at the ends of a list where more of it is hidden.
class UIScrollRectShadow : public Component {
 public:
  void OnLateFrame() override;
  void Describe(Fields& f) override;

 private:
  bool m_isVertical = false, m_isHorizontal = false;
  Ref<Image> m_ShadowTop, m_ShadowBottom, m_ShadowLeft, m_ShadowRight;
  Ref<ScrollView> m_ScrollRect;
};
