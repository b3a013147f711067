/*
 * Decides whether the engine still has something to finish: pending textures and HTTP requests are
 * asked first, then the components of the active objects go, until one is found moving, to the
 * Moves overload that fits their type.
 */
#include "engine/objects/Rest.h"

#include "engine/assets/Assets.h"
#include "engine/base/Clock.h"
#include "engine/device/Http.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Tween.h"
#include "engine/objects/Object.h"

namespace {
constexpr float patience = 1;  // seconds: what waits longer for its turn, such as a notice for its end, stands still

// A running one-time tween with factor 0 and a delay of 3 counts as still; with a delay of 0.5, or
// once its factor is above 0, it counts as moving.
bool Moves(const Tween& tween) {
  return tween.Running() && tween.style == Tween::Style::Once && (tween.Factor() > 0 || tween.delay < patience);
}

bool Moves(const Animator& animator) {
  // With time or the animator halted the clip would never reach 1, so it counts as still even in
  // the middle of a motion.
  if (Clock::TimeScale() <= 0 || animator.Speed() <= 0) return false;
  if (animator.InTransition()) return true;
  for (const Clip* clip : animator.Clips())
    if (clip && !clip->loops && !clip->tracks.empty() && animator.NormalizedTime() < 1) return true;
  return false;
}

/// One that repeats itself counts until its first round is over.
bool Moves(const ClipPlayer& player) {
  return Clock::TimeScale() > 0 && player.IsPlaying() && player.NormalizedTime() < 1;
}

bool Moves(const Component& component) {
  if (!component.Enabled()) return false;
  if (const auto* tween = dynamic_cast<const Tween*>(&component)) return Moves(*tween);
  if (const auto* animator = dynamic_cast<const Animator*>(&component)) return Moves(*animator);
  if (const auto* player = dynamic_cast<const ClipPlayer*>(&component)) return Moves(*player);
  return false;
}
}  // namespace

bool IsAtRest() {
  if (Texture::AnyOnItsWay() || HttpRequest::AnyUnderWay()) return false;
  bool isMoving = false;
  WalkScenes(Search::ActiveOnly, [&](Object* at) {
    for (const Component* component : at->Components()) isMoving = isMoving || Moves(*component);
    return !isMoving;
  });
  return !isMoving;
}
