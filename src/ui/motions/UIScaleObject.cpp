/*
 * Shrinks the listed objects to nothing, then starts a scaling routine for each in the first
 * frame, so that their delays run side by side.
 */
#include "ui/motions/UIScaleObject.h"

#include "engine/objects/Fields.h"
#include "ui/Presentation.h"

REGISTER_COMPONENT(UIScaleObject);

void UIScaleObject::OnCreate() {
  // Done on creation, so that none shows at full size before its delay is over.
  for (const st_UiScale& entry : listScale)
    if (entry.uiScale) entry.uiScale->SetLocalScale(0);
}
void UIScaleObject::OnFirstFrame() {
  for (const st_UiScale& entry : listScale)
    if (entry.uiScale) Start(UtilFunction::ScaleRoutine(entry.delay, entry.duration, entry.toScale, entry.uiScale));
}

void UIScaleObject::st_UiScale::Describe(Fields& f) { FIELDS(f, uiScale, toScale, duration, delay); }
void UIScaleObject::Describe(Fields& f) { FIELDS(f, listScale); }
