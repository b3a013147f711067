/*
 * Shrinks a button while it is pressed. OnCreate finds the button and the object to scale, adds an
 * invisible child over the whole area to catch touches, and works out both scales. The pointer
 * handlers then just switch between these.
 */
#include "ui/widgets/ButtonHitScale.h"

#include <string>

#include "core/log/Log.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Button.h"

REGISTER_COMPONENT(ButtonHitScale);

void ButtonHitScale::OnCreate() {
  if (!btnMain) btnMain = object->Get<Button>();
  if (!btnRectTransform) btnRectTransform = object;
  if (!btnMain || !btnRectTransform->IsUi()) {
    UtilFunction::LogWarning("*** Error ButtonHitScale");
    // A null target is the sign for the pointer handlers to leave the scale alone.
    btnRectTransform = nullptr;
    return;
  }
  btnMain->SetLook(Selectable::Look::None);
  Object* area = Object::Create("ButtonHitScale_Graphic", object);  // its touches come up to the button
  area->MakeUi();
  area->Stretch();
  area->Add<EmptyGraphic>();
  // Taken once, at rest: a scale of 1 with a scaleDown of 0.9 gives 0.9 when pressed.
  scalePointerUp = btnRectTransform->LocalScale();
  scalePointerDown = scalePointerUp * scaleDown;
}

void ButtonHitScale::Tell(const char* what) const {
  if (UtilFunction::IsDebugLog) UtilFunction::Log(std::string(what) + " name=" + object->Name());
}
void ButtonHitScale::OnPointerDown(PointerEvent&) {
  Tell("ButtonHitScale_PointerDown");
  if (btnRectTransform) btnRectTransform->SetLocalScale(scalePointerDown);
}
void ButtonHitScale::OnPointerUp(PointerEvent&) {
  Tell("ButtonHitScale_PointerUp");
  // Sets the stored scale instead of reversing the shrinking, so repeated presses can't add up to
  // a drift.
  if (btnRectTransform) btnRectTransform->SetLocalScale(scalePointerUp);
}
void ButtonHitScale::OnPointerClick(PointerEvent&) { Tell("ButtonHitScale_PointerClick"); }

void ButtonHitScale::Describe(Fields& f) {
  OPTIONAL_FIELDS(f, btnMain, btnRectTransform);
  FIELDS(f, scaleDown);
}
