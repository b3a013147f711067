#pragma once

#include "engine/base/Event.h"
#include "engine/base/Math.h"
#include "engine/objects/Component.h"
#include "engine/widgets/Pointer.h"

class Graphic;

/// What buttons, toggles, sliders and fields share: whether they take input, and how they look in each state.
class Selectable : public Component,
                   public HandlesDown,
                   public HandlesUp,
                   public HandlesEnter,
                   public HandlesExit,
                   public HandlesSelect {
 public:
  enum class Look { None, Tint };
  bool Interactable() const { return interactable_; }  // the own flag
  void SetInteractable(bool on);
  bool CanInteract() const;        // own flag, enabled, and no canvas group above forbids it
  Graphic* TargetGraphic() const;  // that shows the state; the object's own when none was told
  void SetLook(Look look);

  void OnPointerDown(PointerEvent&) override;
  void OnPointerUp(PointerEvent&) override;
  void OnPointerEnter(PointerEvent&) override;
  void OnPointerExit(PointerEvent&) override;
  void OnSelect() override {}
  void OnDeselect() override {}
  void OnEnable() override;
  void OnDisable() override;
  void OnFieldsSet() override;
  void Describe(Fields& f) override;

 protected:
  virtual void ShowState();

 private:
  bool interactable_ = true, pressed_ = false, inside_ = false;
  Look look_ = Look::Tint;
  Ref<Graphic> target_;
  Color pressedTint_{0.78f, 0.78f, 0.78f}, disabledTint_{0.78f, 0.78f, 0.78f, 0.5f};
};

class Button : public Selectable, public HandlesClick {
 public:
  Event<> onClick;
  std::string sound;  // of the catalogue; heard when clicked
  void OnPointerClick(PointerEvent&) override;
  void Describe(Fields& f) override;
};

/// Raised when a press has been held for half a second; no click follows.
class LongPress : public Component, public HandlesDown, public HandlesUp, public HandlesExit {
 public:
  Event<> onLongPress;
  float seconds = 0.5f;
  void OnPointerDown(PointerEvent&) override;
  void OnPointerUp(PointerEvent&) override;
  void OnPointerExit(PointerEvent&) override;
  void OnFrame() override;
  void OnDisable() override;
  void Describe(Fields& f) override;

 private:
  double pressedAt_ = -1;
};
