/*
 * Each frame asks the animator for its state, accepts the name only if AnimatorStateNames lists
 * it, and logs it when it differs from the last one.
 */
#include "ui/effects/GetAnimatorStateName.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/motion/Animator.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"

REGISTER_COMPONENT(GetAnimatorStateName);

void GetAnimatorStateName::OnFirstFrame() { animator_ = object->Get<Animator>(); }

std::string GetAnimatorStateName::GetCurrentAnimatorStateName() const {
  const std::string name = animator_ ? animator_->StateName() : std::string();
  if (std::ranges::find(AnimatorStateNames, name) != AnimatorStateNames.end()) return name;
  Log::Warning("Unknown animator state name.");
  return {};
}

void GetAnimatorStateName::OnFrame() {
  const std::string name = GetCurrentAnimatorStateName();
  // currentStateName starts empty, so an unlisted state at the start brings the warning but no
  // "Empty" line.
  if (name == currentStateName) return;
  currentStateName = name;
  Log::Line("GetAnimatorStateName AnimatorStateName = " + (name.empty() ? "Empty" : name));
}
void GetAnimatorStateName::Describe(Fields& f) { FIELDS(f, AnimatorStateNames); }
