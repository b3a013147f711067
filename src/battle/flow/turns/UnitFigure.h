#pragma once

#include "engine/widgets/Collider.h"

class Hex;

/// What the pointer presses of a unit's picture: a tap on it is a tap on the unit's tile.
class UnitFigure : public Collider {
 public:
  UnitFigure() { oval = true; }
  Hex* Tile() const;  // or null
  void OnCreate() override;
  void Describe(Fields& f) override;

 private:
  Hex* MeantTile();
};
