#pragma once

#include <optional>

#include "engine/objects/Component.h"
#include "engine/widgets/Pointer.h"

class Object;

/// Shows something after a delay and hides it after another, in real time: also while a battle pauses. A request takes
/// the place of one that still waits.
class TooltipFade : public Component {
 protected:
  void ShowLater(float wait);
  void HideLater(float wait);
  void CancelWaiting() { waiting_.Stop(); }
  virtual void StartToolTip() = 0;
  virtual void EndToolTip() = 0;
  void Fade(Object* part, bool isShown) const;
  float FadeSpeed = 1;
  bool m_Show = false;  // asked for, or shown

 private:
  Routine After(float wait, void (TooltipFade::*call)());
  void Do(float wait, void (TooltipFade::*call)());
  RoutineHandle waiting_;
};

/// Hears all by which a player asks what something is: pointing at it, touching it, selecting it. A widget that comes
/// to lie under a resting pointer says nothing until that moves.
class TooltipTrigger : public HandlesEnter,
                       public HandlesExit,
                       public HandlesDown,
                       public HandlesUp,
                       public HandlesSelect {
 public:
  void OnPointerEnter(PointerEvent& e) override;
  void OnPointerDown(PointerEvent&) override {
    restsAt_.reset();
    PointerUpdate_ToolTip(true);
  }
  void OnSelect() override { PointerUpdate_ToolTip(true); }
  void OnPointerExit(PointerEvent&) override;
  void OnPointerUp(PointerEvent&) override { PointerUpdate_ToolTip(false); }
  void OnDeselect() override { PointerUpdate_ToolTip(false); }

 protected:
  ~TooltipTrigger() = default;
  void AwaitMove();  // once in each frame
  virtual void PointerUpdate_ToolTip(bool isShow) = 0;
  std::optional<Vec2> restsAt_;  // the pointer, under which it has come
};
