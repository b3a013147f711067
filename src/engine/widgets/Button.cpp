/*
 * Pointer events set the pressed and inside flags, and ShowState turns these and the own
 * interactable flag into a tint on the target graphic. Whether a press or click counts is asked at
 * that moment by CanInteract, which also heeds the canvas groups above. The long press works
 * beside this from a time stamp that is checked in each frame, and cancels the click before it
 * raises its own event.
 */
#include "engine/widgets/Button.h"

#include "engine/base/Clock.h"
#include "engine/device/Sound.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/Graphic.h"

REGISTER_COMPONENT(Selectable);
REGISTER_COMPONENT(Button);
REGISTER_COMPONENT(LongPress);

// --- Selectable

void Selectable::SetInteractable(bool on) {
  if (interactable_ == on) return;
  interactable_ = on;
  ShowState();
}

bool Selectable::CanInteract() const {
  if (!interactable_ || !Enabled()) return false;
  // Nearest group first. One that forbids input wins at once; one that ignores its parents ends
  // the walk, so a forbidding group further up no longer counts.
  for (const Object* at = object; at; at = at->Parent())
    for (Component* component : at->Components()) {
      const auto* group = dynamic_cast<CanvasGroup*>(component);
      if (!group || !group->Enabled()) continue;
      if (!group->Interactable()) return false;
      if (group->IgnoresParents()) return true;
    }
  return true;
}

Graphic* Selectable::TargetGraphic() const {
  Graphic* target = target_;
  return target ? target : object->Get<Graphic>();
}

void Selectable::SetLook(Look look) {
  look_ = look;
  ShowState();
}

void Selectable::ShowState() {
  Graphic* target = TargetGraphic();
  if (!target) return;
  if (look_ == Look::None)
    target->SetTint({});
  else
    target->SetTint(!interactable_ ? disabledTint_ : pressed_ && inside_ ? pressedTint_ : Color());
}

void Selectable::OnPointerDown(PointerEvent&) {
  if (!CanInteract()) return;
  pressed_ = inside_ = true;
  ShowState();
}

void Selectable::OnPointerUp(PointerEvent&) {
  // Without asking CanInteract: a button switched off during the press must still let go of it.
  pressed_ = false;
  ShowState();
}

void Selectable::OnPointerEnter(PointerEvent&) {
  inside_ = true;
  ShowState();
}

void Selectable::OnPointerExit(PointerEvent&) {
  inside_ = false;
  ShowState();
}

void Selectable::OnEnable() { ShowState(); }

void Selectable::OnDisable() {
  pressed_ = inside_ = false;
  ShowState();
  if (Pointers::Selected() == object) Pointers::Select(nullptr);
}

void Selectable::OnFieldsSet() { ShowState(); }

void Selectable::Describe(Fields& f) {
  f("interactable", interactable_)("look", look_).optional("target", target_);
  f("pressedTint", pressedTint_)("disabledTint", disabledTint_);
}

// --- Button

void Button::OnPointerClick(PointerEvent&) {
  if (!CanInteract()) return;
  Sound::Play(sound);
  onClick();
}

void Button::Describe(Fields& f) {
  Selectable::Describe(f);
  f("click", onClick)("sound", sound);
}

// --- LongPress

void LongPress::OnPointerDown(PointerEvent&) { pressedAt_ = Clock::RealTime(); }
void LongPress::OnPointerUp(PointerEvent&) { pressedAt_ = -1; }
void LongPress::OnPointerExit(PointerEvent&) { pressedAt_ = -1; }
void LongPress::OnDisable() { pressedAt_ = -1; }

void LongPress::OnFrame() {
  if (pressedAt_ < 0 || Clock::RealTime() - pressedAt_ < double(seconds)) return;
  // Cleared before the handlers run, so one press raises this once. Pressed at 10.0 with 0.5
  // seconds, it comes in the first frame at 10.5 or later.
  pressedAt_ = -1;
  Pointers::CancelClick(object);
  onLongPress();
}

void LongPress::Describe(Fields& f) {
  FIELDS(f, seconds);
  f("longPress", onLongPress);
}
