#pragma once

#include <string>

#include "engine/Component.h"

class Animator;
class Clip;
class Figure;

/// Plays an animation of a figure whenever the animator beside it enters one of its states. One for each state.
class SkeloAnimationBehavior : public Component {
 public:
  void OnCreate() override;
  void Describe(Fields& f) override;

 private:
  void OnStateEnter(const std::string& entered);
  std::string state;  // of the animator
  Ref<Clip> motion;   // only its name counts
  int layer = 0;      // the track
  float timeScale = 1, normalizedTime = 0;
  std::string animationClip;
  bool loop = false;
  Ref<Animator> animator_;
  Ref<Figure> skeleton_;
};
