#pragma once

#include <string>

#include "engine/objects/Component.h"

class Animator;
class Clip;
class Figure;

/// Plays an animation of a figure whenever the animator above enters one of its states; the figure is the animator's,
/// or below it. Each state has one of these, on an object of its own.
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
