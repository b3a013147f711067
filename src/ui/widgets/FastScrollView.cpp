/*
 * Turns the panel on or off each frame by the height at which the object's position falls in the
 * main camera's viewport.
 */
#include "ui/widgets/FastScrollView.h"

#include "engine/drawing/Camera.h"
#include "engine/objects/Fields.h"
#include "ui/UiSetters.h"

REGISTER_COMPONENT(FastScrollView);

void FastScrollView::OnFrame() {
  const Camera* camera = Camera::Main();
  if (!camera) return;
  const float y = camera->WorldToViewport(object->Position()).y;
  // A height of 1.2 still shows the panel, while -0.2 already hides it.
  UtilFunction::SetUI_ActiveSelf(m_Panel.Get(), y > -0.2f && y <= 1.2f);
}

void FastScrollView::Describe(Fields& f) { FIELDS(f, m_Panel); }
