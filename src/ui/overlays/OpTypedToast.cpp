/*
 * Fills a toast from its payload and closes it after a delay. OnSet passes the component to the
 * payload, which switches on one layout, writes the text and arms the frame button. A tap and the
 * timer both end in CloseToast, which asks the scene stack to close the toast by name.
 */
#include "ui/overlays/OpTypedToast.h"

#include "engine/assets/Assets.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Graphic.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "ui/UiSetters.h"
#include "ui/stack/RvSceneManager.h"

REGISTER_COMPONENT(OpTypedToast);
REGISTER_COMPONENT(OpTypedToastControl);

void OpTypedToastControl::Describe(Fields& f) {
  OPTIONAL_FIELDS(f, _FrameButton);
  FIELDS(f, _TextList);
  OPTIONAL_FIELDS(f, _TextIcon);
}

void OpTypedToast::CloseToast() {
  if (RvSceneManager* stack = RvSceneManager::Instance()) stack->CheckSceneClose("OpTypedToast");
}

void OpTypedToast::OnSet(const Value& data) {
  RvController::OnSet(data);
  _toastData = data.As<OpTypedToastData>();
  _toastData->OnSet(this);
  if (RvSceneManager* stack = RvSceneManager::Instance()) stack->ShieldColor("OpTypedToast", Colors::clear);
  // A toast set again while it shows gets its full five seconds; without the stop, the earlier
  // timer would close it too soon.
  closing_.Stop();
  closing_ = Start(CloseLater());
}

Routine OpTypedToast::CloseLater() {
  co_await Seconds(5);
  CloseToast();
}

void OpTypedToast::OnHide() {
  RvController::OnHide();
  if (_toastData) _toastData->OnHide();
}

void OpTypedToast::OnDisable() {
  if (_toastData) _toastData->OnDisable();
  RvController::OnDisable();
}

void OpTypedToast::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, _ListToast);
  OPTIONAL_FIELDS(f, _SpriteList);
}

void OpTypedToastData::OnSet(OpTypedToast* popup) {
  _popup = popup;
  for (Object* layout : popup->_ListToast) UtilFunction::SetActiveObject(layout, false);
  const std::size_t index = static_cast<std::size_t>(_type);
  // A type without a layout gives null instead of a read past the end: with one layout in the
  // list, type 1 finds none.
  Object* shown = index < popup->_ListToast.size() ? popup->_ListToast[index].Get() : nullptr;
  UtilFunction::SetActiveObject(shown, true);
  _control = shown ? shown->Find<OpTypedToastControl>() : nullptr;
  if (!_control) return;
  if (!_control->_TextList.empty()) UtilFunction::SetUI_Text(_control->_TextList[0], _text);

  Button* frame = _control->_FrameButton;
  if (!frame) return;
  // The button outlives the payload, so the handler of an earlier one must go, or one tap would
  // run both.
  frame->onClick.RemoveAll();
  if (Graphic* target = frame->TargetGraphic()) target->SetTakesTouches(_isclick);
  frame->SetEnabled(_isclick);
  if (!_isclick) return;
  frame->onClick.Add(popup, [popup] {
    // Holds the payload while its handler runs, even if the handler gives this toast another one.
    const Ptr<OpTypedToastData> current = popup->_toastData;
    if (current->_okHandler) current->_okHandler(*current);
    OpTypedToast::CloseToast();
  });
}
