#include "ui/motions/UIScaleObject.h"

#include "engine/Fields.h"
#include "ui/Presentation.h"

REGISTER_COMPONENT(UIScaleObject);

void UIScaleObject::OnCreate() {
  for (const st_UiScale& entry : listScale)
    if (entry.uiScale) entry.uiScale->SetLocalScale(0);
}
void UIScaleObject::OnFirstFrame() {
  for (const st_UiScale& entry : listScale)
    if (entry.uiScale) Start(UtilFunction::ScaleRoutine(entry.delay, entry.duration, entry.toScale, entry.uiScale));
}

void UIScaleObject::st_UiScale::Describe(Fields& f) {
  f("uiScale", uiScale)("toScale", toScale)("duration", duration)("delay", delay);
}
void UIScaleObject::Describe(Fields& f) { f("listScale", listScale); }
