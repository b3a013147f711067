/*
 * Compares the scroll position with its two ends on every late frame and switches the shadows to
 * match. At 0.5 both shadows of a direction show; at 0 or 1 one goes.
 */
#include "ui/widgets/UIScrollRectShadow.h"

#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/ScrollView.h"
#include "ui/UiSetters.h"

REGISTER_COMPONENT(UIScrollRectShadow);

void UIScrollRectShadow::OnLateFrame() {
  if (!m_ScrollRect) m_ScrollRect = object->Get<ScrollView>();
  if (!m_ScrollRect) return;
  const Vec2 at = m_ScrollRect->NormalizedPosition();
  // An empty list hides nothing, whatever its position says.
  const bool isEmpty = m_ScrollRect->Content() && m_ScrollRect->Content()->ChildCount() == 0;
  const auto show = [&](Image* shadow, bool isShown) { UtilFunction::SetUI_ActiveSelf(shadow, isShown && !isEmpty); };
  // A direction is handled only if both of its shadows are set.
  if (m_isVertical && m_ShadowTop && m_ShadowBottom) {
    show(m_ShadowBottom, at.y > 0);
    show(m_ShadowTop, at.y < 1);
  }
  if (m_isHorizontal && m_ShadowLeft && m_ShadowRight) {
    show(m_ShadowLeft, at.x > 0);
    show(m_ShadowRight, at.x < 1);
  }
}

void UIScrollRectShadow::Describe(Fields& f) {
  FIELDS(f, m_isVertical, m_isHorizontal);
  OPTIONAL_FIELDS(f, m_ShadowTop, m_ShadowBottom, m_ShadowLeft, m_ShadowRight);
}
