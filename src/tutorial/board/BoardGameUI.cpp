/*
 * Asks the pointer system whether a finger or the mouse is over a widget, and places copies of
 * objects beside their source.
 */
#include "tutorial/board/BoardGameUI.h"

#include "engine/device/Input.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Pointer.h"

bool BoardGameUI::IsCursorOnUI(int inputID) {
  if (inputID < 0) return Pointers::HitAt(Input::PointerPosition());
  for (const Touch& touch : Input::Touches())
    if (touch.finger == inputID) return Pointers::HitAt(touch.position);
  return false;
}

Object* BoardGameUI::Clone(const Object* srcObj, const std::string& name, Vec3 posOffset) {
  Object* const copy = Object::Copy(srcObj, srcObj->Parent());
  if (!name.empty()) copy->SetName(name);
  // Copy and source share a parent, so the offset counts in that parent's space.
  copy->SetLocalPosition(srcObj->LocalPosition() + posOffset);
  copy->SetLocalScale(1);
  return copy;
}
