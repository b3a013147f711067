#pragma once

#include <functional>

#include "engine/objects/Component.h"
#include "engine/widgets/Pointer.h"

class Slider;

/// Tells when the player lets go of the slider beside it, or drags out of it. Shown, the slider stands at 0.
class UITouchSlider : public Component, public HandlesUp, public HandlesExit {
 public:
  using DropMatchZone = std::function<void(Slider*)>;
  Ref<Slider> sleepSlider;
  DropMatchZone m_ClickHandler;

  void OnEnable() override;
  void OnPointerUp(PointerEvent& e) override;
  void OnPointerExit(PointerEvent& e) override;
  void Describe(Fields& f) override;

 private:
  void Report(const char* what, const PointerEvent& e);
};
