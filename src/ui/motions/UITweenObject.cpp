/*
 * Hides the listed objects on creation; the first enabling hands each tween its ends and times,
 * shows its object and plays it. isFindObjects keeps later enablings from playing them again, but
 * a direct call of FindObjects() does.
 */
#include "ui/motions/UITweenObject.h"

#include "engine/motion/Tween.h"
#include "engine/objects/Fields.h"

REGISTER_COMPONENT(UITweenObject);

void UITweenObject::OnCreate() {
  isFindObjects = false;
  for (const st_UiTween& entry : listTween) {
    if (!entry.uiTween) continue;
    // Hidden until its tween is set up, so that it doesn't show at its layout place.
    entry.uiTween->object->SetActive(false);
  }
}
void UITweenObject::OnEnable() {
  if (!isFindObjects) FindObjects();
}

void UITweenObject::FindObjects() {
  isFindObjects = true;
  for (const st_UiTween& entry : listTween) {
    TweenPosition* tween = entry.uiTween;
    if (!tween) continue;
    // Set before the rewind below, so that it goes to the new start.
    tween->from = entry.fromPosition;
    tween->to = entry.toPosition;
    tween->delay = entry.delay;
    tween->duration = entry.duration;
    tween->object->SetActive(true);
    tween->ResetToStart();
    tween->PlayForward();
  }
}

void UITweenObject::st_UiTween::Describe(Fields& f) { FIELDS(f, uiTween, fromPosition, toPosition, duration, delay); }
void UITweenObject::Describe(Fields& f) { FIELDS(f, listTween); }
