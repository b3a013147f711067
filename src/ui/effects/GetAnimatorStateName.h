#pragma once

#include <string>
#include <vector>

#include "engine/objects/Component.h"

class Animator;

/// Writes to the log which state its animator is in, whenever that changes.
class GetAnimatorStateName : public Component {
 public:
  std::string GetCurrentAnimatorStateName() const;  // empty and a warning when it isn't in the list
  void OnFirstFrame() override;
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  std::vector<std::string> AnimatorStateNames;
  Ref<Animator> animator_;
  std::string currentStateName;
};
