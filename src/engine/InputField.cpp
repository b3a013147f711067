/*
 * Holds editable text, shows it through a Text object and tells listeners when it changes. Being
 * selected gives it focus; while focused, it reads each frame's keystrokes, and Type appends them
 * through SetText, which stores, shows and announces the result.
 */
#include "engine/InputField.h"

#include "engine/Fields.h"
#include "engine/Input.h"
#include "engine/Object.h"
#include "engine/Text.h"
#include "engine/TextLines.h"

REGISTER_COMPONENT(InputField);

void InputField::SetText(std::string_view text) {
  // Equal text ends here, so onChanged fires on a real change only, and a listener that sets the
  // same text again starts no loop.
  if (text_ == text) return;
  text_ = text;
  caretAt_ = selectionStart_ = int(text_.size());
  Show();
  onChanged(text_);
}

void InputField::Focus() { Pointers::Select(object); }

void InputField::Show() {
  if (Text* shown = shown_) {
    shown->SetMarks(false);
    shown->SetText(text_ + composing_);
  }
  if (Text* placeholder = placeholder_) placeholder->SetEnabled(text_.empty() && composing_.empty());
}

void InputField::Type(std::string_view typed) { SetText(text_ + std::string(typed)); }

void InputField::OnPointerClick(PointerEvent&) {}
void InputField::OnPointerDown(PointerEvent& e) { Selectable::OnPointerDown(e); }
void InputField::OnDrag(PointerEvent&) {}
void InputField::OnSelect() { focused_ = editable_ && CanInteract(); }
// The early return lets onEndEdit fire once per focus, even when OnDisable calls this after the
// field was already deselected.
void InputField::OnDeselect() {
  if (!focused_) return;
  focused_ = false;
  onEndEdit(text_);
}

void InputField::OnFrame() {
  if (!focused_) return;
  for (const Keystroke& stroke : Input::Typed())
    if (!stroke.text.empty()) Type(stroke.text);
}

void InputField::OnDisable() {
  Selectable::OnDisable();
  OnDeselect();
}

void InputField::OnFieldsSet() {
  Selectable::OnFieldsSet();
  Show();
}

void InputField::Describe(Fields& f) {
  Selectable::Describe(f);
  f("text", text_)("shown", shown_)
      .optional("placeholder", placeholder_)("limit", limit_)("kind", kind_)("editable", editable_);
  f("multiLine", multiLine_)("changed", onChanged)("endEdit", onEndEdit);
}
