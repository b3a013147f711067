/*
 * Declares a component that ties a scroll view's vertical bar to the start and end of a drag.
 */
#pragma once

#include "engine/objects/Component.h"
#include "engine/widgets/Pointer.h"

class ScrollView;
class Slider;

/// Shows a list's bar only while the list is dragged.
class UIScrollBarDrag : public Component, public HandlesBeginDrag, public HandlesEndDrag {
 public:
  void SetBarEnable(bool isEnable);
  void OnCreate() override;
  void OnBeginDrag(PointerEvent& e) override;
  void OnEndDrag(PointerEvent& e) override;
  void Describe(Fields& f) override;

 private:
  void FindObjects();
  Ref<ScrollView> scrollRect;
  Ref<Slider> scrollBar;
  // isBarEnable is the state last applied, with which SetBarEnable compares.
  bool isBarEnable = false, isFindObjects = false;
};
