#pragma once

#include "engine/base/Math.h"
#include "engine/objects/Component.h"

class Hex;

/// A hint that floats over a tile during the arrangement: this hero can be moved, or can go here.
class UIHexOverlay : public Component {
 public:
  void SetHex(Hex* sHex);
  void ShowUnitEffect() { Show(true, false); }
  void ShowTileEffect() { Show(false, true); }
  void HideEffect() { Show(false, false); }  // uncalled

  void OnLateFrame() override;
  void Describe(Fields& f) override;

 private:
  void Show(bool unit, bool tile);

  Ref<Hex> hex;
  Ref<Object> rtUnit, rtTile;
  Vec2 posOffset;
};
