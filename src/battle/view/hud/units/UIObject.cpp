/*
 * Wraps small HUD objects: Init finds the widgets by child name once and keeps references, so
 * later calls needn't search. A wrapper may be empty, in which case Init and SetCallback return at
 * once.
 */
#include "battle/view/hud/units/UIObject.h"

#include "engine/objects/Object.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/Text.h"
#include "ui/UiSetters.h"

REGISTER_COMPONENT(UIItemCallback);
REGISTER_COMPONENT(UIBossUnitSkill);

template <class T>
static T* OnChildCalled(const Object* parent, std::string_view name) {
  const Object* child = parent->FindPath(name);
  return child ? child->Get<T>() : nullptr;
}

// The offset counts from the source's local position under the same parent: a source at x 10 with
// offset 40 gives a copy at 50. A null source gives null, which makes an empty wrapper.
Object* UIObject::CopyBeside(const Object* srcObj, const std::string& name, Vec3 posOffset) {
  if (!srcObj) return nullptr;
  Object* copy = Object::Copy(srcObj, srcObj->Parent());
  if (!name.empty()) copy->SetName(name);
  copy->SetLocalPosition(srcObj->LocalPosition() + posOffset);
  copy->SetLocalScale(1);
  return copy;
}

void UIObject::Init() {
  if (!rootObj) return;
  imgRoot = rootObj->Get<Image>();
  imgIcon = OnChildCalled<Image>(rootObj, "Image");
  label = OnChildCalled<Text>(rootObj, "Text");
}

void UIObject::SetActive(bool flag) { UtilFunction::SetActiveObject(rootObj, flag); }

// Replaces all four callbacks together; an empty one silences its event.
void UIObject::SetCallback(UIItemCallback::Callback enter, UIItemCallback::Callback exit, UIItemCallback::Callback down,
                           UIItemCallback::Callback up) {
  if (!rootObj) return;
  itemCallback = rootObj->GetOrAdd<UIItemCallback>();
  itemCallback->enterCB = std::move(enter);
  itemCallback->exitCB = std::move(exit);
  itemCallback->downCB = std::move(down);
  itemCallback->upCB = std::move(up);
}

void SkillUIButton::Init() {
  UIObject::Init();
  if (!rootObj) return;
  button = rootObj->Get<Button>();
  canvasG = rootObj->Get<CanvasGroup>();
  imgHighlight = OnChildCalled<Image>(rootObj, "Highlight");
  imgDisHighlight = OnChildCalled<Image>(rootObj, "DisableHighlight");
  reaminTurn = OnChildCalled<Text>(rootObj, "RemainTurn");
  coolTimeBG = OnChildCalled<Slider>(rootObj, "CooltimeBG");
  LeaderIcon = rootObj->FindPath("LeaderIcon");
}

void SkillUIButton::SetActive(bool flag) {
  // Clears the mark before the object shows; hiding leaves it alone.
  if (flag && imgDisHighlight) imgDisHighlight->SetEnabled(false);
  UIObject::SetActive(flag);
}

void UIBossUnitSkill::OnCreate() {
  // Must be set before Init, which finds nothing without a root.
  rootObj = object;
  Init();
}
