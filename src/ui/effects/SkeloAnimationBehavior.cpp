/*
 * Starts a figure's animation whenever the animator above enters the named state. OnCreate
 * subscribes to the animator, and OnStateEnter finds the figure and sets the clip on its layer.
 */
#include "ui/effects/SkeloAnimationBehavior.h"

#include "engine/motion/Animator.h"
#include "engine/motion/Figure.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"

REGISTER_COMPONENT(SkeloAnimationBehavior);

void SkeloAnimationBehavior::OnCreate() {
  if (motion) animationClip = motion->Name();
  animator_ = object->FindUp<Animator>();
  if (animator_) animator_->onStateEntered.Add(this, &SkeloAnimationBehavior::OnStateEnter);
}

void SkeloAnimationBehavior::OnStateEnter(const std::string& entered) {
  if (entered != state) return;
  // Looked up on entering and kept once found; until then each entry into the state tries again.
  if (!skeleton_) skeleton_ = animator_->object->Find<Figure>(Search::ActiveOnly);
  if (!skeleton_ || animationClip.empty()) return;
  // Repeats only if the clip of the entered state loops.
  loop = false;
  if (const AnimatorController* controller = animator_->Controller())
    if (const AnimatorController::State* now = controller->Find(entered)) loop = now->clip && now->clip->loops;
  const auto entry = skeleton_->Set(layer, animationClip, loop);
  if (!entry) return;
  entry->timeScale = timeScale;
  normalizedTime = 0;
}

void SkeloAnimationBehavior::Describe(Fields& f) { FIELDS(f, state, motion, layer, timeScale); }
