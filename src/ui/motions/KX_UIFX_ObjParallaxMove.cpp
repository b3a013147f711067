/*
 * Adds a share of the target's movement since the last frame to the element's present anchored
 * position, so that moves made by others are kept.
 */
#include "ui/motions/KX_UIFX_ObjParallaxMove.h"

#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"

REGISTER_COMPONENT(KX_UIFX_ObjParallaxMove);

void KX_UIFX_ObjParallaxMove::OnCreate() { OriginalPos = object->AnchoredPosition(); }

void KX_UIFX_ObjParallaxMove::OnFrame() {
  if (!TargetObject) return;
  const Vec3 now = TargetObject->Position();
  if (ParallaxFactor != 0) {
    Vec2 delta = (now - prevTargetTransform).XY();
    if (TopDownHold) delta.y = 0;
    // At a factor of 4, a target that moved by 40 shifts the element by 10.
    object->SetAnchoredPosition(object->AnchoredPosition() + delta / ParallaxFactor);
  } else {
    object->SetAnchoredPosition(OriginalPos);
  }
  // Noted at a factor of 0 too, so that a factor set later starts from the last frame's place.
  prevTargetTransform = now;
}

void KX_UIFX_ObjParallaxMove::Describe(Fields& f) { FIELDS(f, ParallaxFactor, TopDownHold, TargetObject); }
