/*
 * Hands the slider to the handler when a drag ends on this object or leaves it, and sets the
 * slider back to 0 on enabling and after a mere touch.
 */
#include "ui/widgets/UITouchSlider.h"

#include "core/log/Trace.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Slider.h"

REGISTER_COMPONENT(UITouchSlider);

void UITouchSlider::OnEnable() {
  if (!sleepSlider) sleepSlider = object->Get<Slider>();
  if (sleepSlider) sleepSlider->SetValue(0);
}

void UITouchSlider::OnPointerUp(PointerEvent& e) {
  if (!e.dragging && sleepSlider) sleepSlider->SetValue(0);  // a mere touch slides nothing
  Report("OnPointerUp", e);
}
void UITouchSlider::OnPointerExit(PointerEvent& e) { Report("OnPointerExit", e); }

void UITouchSlider::Report(const char* what, const PointerEvent& e) {
  // A touch without a drag stops here, so the handler never hears of the reset in OnPointerUp.
  if (!e.dragging || !e.dragged || !sleepSlider) return;
  Trace("UITouchSlider::{0}(), {1}, {2}", what, e.dragged->Name(), sleepSlider->Value());
  if (m_ClickHandler) m_ClickHandler(sleepSlider);
}

void UITouchSlider::Describe(Fields& f) { OPTIONAL_FIELDS(f, sleepSlider); }
