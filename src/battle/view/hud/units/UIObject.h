#pragma once

#include <functional>
#include <string>

#include "engine/base/Math.h"
#include "engine/objects/Component.h"
#include "engine/widgets/Pointer.h"

class Button;
class CanvasGroup;
class Image;
class Slider;
class Text;

/// Tells what the pointer does on its object.
class UIItemCallback : public Component, public HandlesEnter, public HandlesExit, public HandlesDown, public HandlesUp {
 public:
  using Callback = std::function<void(Object*)>;
  Callback enterCB, exitCB, downCB, upCB;

  void OnPointerEnter(PointerEvent&) override { Tell(enterCB); }
  void OnPointerExit(PointerEvent&) override { Tell(exitCB); }
  void OnPointerDown(PointerEvent&) override { Tell(downCB); }
  void OnPointerUp(PointerEvent&) override { Tell(upCB); }

 private:
  void Tell(const Callback& callback) {
    if (callback) callback(object);
  }
};

/// A small element of the HUD: an object with a picture in its child "Image" and a label in its child "Text".
class UIObject {
 public:
  UIObject() = default;
  explicit UIObject(Object* root) : rootObj(root) { UIObject::Init(); }
  UIObject(const UIObject&) = default;
  UIObject& operator=(const UIObject&) = default;
  virtual ~UIObject() = default;

  /// A copy beside the source, at scale 1; without a name it has the source's.
  static Object* CopyBeside(const Object* srcObj, const std::string& name, Vec3 posOffset);
  static UIObject Clone(const Object* srcObj, const std::string& name, Vec3 posOffset) {
    return UIObject(CopyBeside(srcObj, name, posOffset));
  }

  virtual void Init();
  void SetActive(bool flag);
  void SetCallback(UIItemCallback::Callback enter, UIItemCallback::Callback exit, UIItemCallback::Callback down,
                   UIItemCallback::Callback up);  // uncalled

  Ref<Object> rootObj;
  Ref<Image> imgRoot, imgIcon;
  Ref<Text> label;
  Ref<UIItemCallback> itemCallback;
};
using BuffIconUI = UIObject;
using TurnIconUI = UIObject;

/// A plain button for a skill, for layouts that do without the skill card.
class SkillUIButton : public UIObject {
 public:
  SkillUIButton() = default;
  explicit SkillUIButton(Object* root) : UIObject(root) { SkillUIButton::Init(); }
  static SkillUIButton Clone(const Object* srcObj, const std::string& name, Vec3 posOffset) {
    return SkillUIButton(CopyBeside(srcObj, name, posOffset));
  }  // uncalled

  void Init() override;
  void SetActive(bool flag);  // uncalled

  Ref<CanvasGroup> canvasG;
  Ref<Image> imgDisHighlight, imgHighlight;
  Ref<Text> reaminTurn;
  Ref<Object> LeaderIcon;
  Ref<Slider> coolTimeBG;
  Ref<Button> button;
};

/// The same as a component, for the bars of bosses.
class UIBossUnitSkill : public Component, public SkillUIButton {
 public:
  void OnCreate() override;
};
