#include "battle/flow/turns/UnitFigure.h"

#include "battle/model/PlayerBase.h"
#include "engine/objects/Fields.h"

REGISTER_COMPONENT(UnitFigure);

void UnitFigure::Describe(Fields& f) { Collider::Describe(f); }

Hex* UnitFigure::Tile() const {
  for (const Object* at = object; at; at = at->Parent())
    if (const auto* unit = at->Get<PlayerBase>()) return unit->bDead ? nullptr : unit->m_sCurHex.Get();
  return nullptr;
}

void UnitFigure::OnCreate() {
  onReleased.Add(this, [this] {
    if (Hex* tile = Tile()) tile->OnMouseUp();
  });
}
