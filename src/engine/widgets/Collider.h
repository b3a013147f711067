#pragma once

#include <vector>

#include "engine/base/Event.h"
#include "engine/base/Math.h"
#include "engine/objects/Component.h"

/// A box of the scene that the pointer can press, enter and leave. A press on UI in front is none here. Hidden ones get
/// none.
class Collider : public Component {
 public:
  Vec3 center, size{1, 1, 1};
  /// In place of the box an upright six-sided prism with its corners along z: size.x from side to side, size.y high.
  bool hexagonal = false;
  /// In place of the box the flat oval that fills its front.
  bool oval = false;
  Event<> onPressed, onReleased, onEntered, onLeft;
  void OnEnable() override;
  void OnDisable() override;
  void Describe(Fields& f) override;
  /// The one that a press there would reach if no element took it, or null.
  static Collider* At(Vec2 screenPoint);
  /// That one and those it hides there, the nearest first.
  static std::vector<Collider*> AllAt(Vec2 screenPoint);
};
