#pragma once

#include "engine/base/Math.h"
#include "engine/objects/Component.h"
#include "engine/widgets/Graphic.h"
#include "engine/widgets/Pointer.h"

class Button;

/// Shrinks a button as long as it is held, instead of tinting it, and makes all of its rectangle sensitive.
class ButtonHitScale : public Component, public HandlesDown, public HandlesUp, public HandlesClick {
 public:
  using EmptyGraphic = HitArea;
  void OnCreate() override;
  void OnPointerDown(PointerEvent& e) override;
  void OnPointerUp(PointerEvent& e) override;
  void OnPointerClick(PointerEvent& e) override;
  void Describe(Fields& f) override;

 private:
  void Tell(const char* what) const;
  Ref<Button> btnMain;
  Ref<Object> btnRectTransform;
  float scaleDown = 0.95f;
  Vec3 scalePointerDown{1, 1, 1}, scalePointerUp{1, 1, 1};
};
