#pragma once

#include "engine/widgets/Collider.h"

class Hex;

/// What the pointer presses of a unit's picture: a tap on it is a tap on the unit's tile. One with whom the acting hero
/// can do nothing leaves it to what is seen beside his middle: a figure or a tile behind him.
class UnitFigure : public Collider {
 public:
  UnitFigure() { oval = true; }
  Hex* Tile() const;                          // or null
  static Hex* TileMeantAt(Vec2 screenPoint);  // or null
  void OnCreate() override;
  void Describe(Fields& f) override;

 private:
  static Hex* TileAimedAt(Vec2 screenPoint);
  bool IsHeartAt(Vec2 screenPoint) const;
};
