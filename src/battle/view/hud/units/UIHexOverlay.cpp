/*
 * Keeps a hint over its tile by placing it anew each late frame, and hides it when there is no
 * tile. SetHex picks the tile and Show switches the two markers independently.
 */
#include "battle/view/hud/units/UIHexOverlay.h"

#include "battle/model/Hex.h"
#include "battle/view/hud/units/HudPlacement.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "ui/UiSetters.h"

REGISTER_COMPONENT(UIHexOverlay);

void UIHexOverlay::Describe(Fields& f) { FIELDS(f, rtUnit, rtTile, posOffset); }

void UIHexOverlay::SetHex(Hex* sHex) {
  hex = sHex;
  object->SetActive(true);
}

void UIHexOverlay::Show(bool unit, bool tile) {
  UtilFunction::SetActiveObject(rtUnit, unit);
  UtilFunction::SetActiveObject(rtTile, tile);
}

void UIHexOverlay::OnLateFrame() {
  if (hex)
    Hud::PlaceOver(object, hex->object->Position(), posOffset);
  else
    object->SetActive(false);
}
