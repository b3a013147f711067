/*
 * Queues motions on track 0 of a figure, which is looked up among active objects if none was
 * assigned, and starts the idle motion at creation.
 */
#include "ui/effects/KX_Skelo_Animation.h"

#include "engine/motion/Figure.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "ui/effects/KX_Skelo_UnitMotion.h"

REGISTER_COMPONENT(KX_Skelo_Animation);

void KX_Skelo_Animation::OnCreate() {
  if (!skeletonanimation) skeletonanimation = object->Find<Figure>(Search::ActiveOnly);
  UnitMotionSetup(motion_Idle, "");
}

void KX_Skelo_Animation::UnitMotionSetup(const std::string& track0, const std::string& track1) {
  if (!skeletonanimation) return;
  if (IsAnimationNamed(track0)) skeletonanimation->Queue(0, track0, true);
  if (!IsAnimationNamed(track1)) return;
  // Drops the repeating motion queued just above, so that the second one doesn't wait behind it.
  skeletonanimation->Clear(0);
  skeletonanimation->Queue(0, track1, false);
}

void KX_Skelo_Animation::Describe(Fields& f) {
  OPTIONAL_FIELDS(f, skeletonanimation);
  FIELDS(f, motion_Idle);
}
