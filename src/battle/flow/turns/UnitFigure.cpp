#include "battle/flow/turns/UnitFigure.h"

#include "battle/model/GameManager.h"
#include "battle/model/Hex.h"
#include "battle/model/PlayerBase.h"
#include "engine/device/Input.h"
#include "engine/objects/Fields.h"

REGISTER_COMPONENT(UnitFigure);

void UnitFigure::Describe(Fields& f) { Collider::Describe(f); }

Hex* UnitFigure::Tile() const {
  for (const Object* at = object; at; at = at->Parent())
    if (const auto* unit = at->Get<PlayerBase>()) return unit->bDead ? nullptr : unit->m_sCurHex.Get();
  return nullptr;
}

/// A figure that the acting hero can do nothing with leaves the tap to what he can reach behind it.
Hex* UnitFigure::MeantTile() {
  const auto isInRange = [](const Hex* tile) { return tile && (tile->m_bMovable || tile->m_bAttackable); };
  Hex* const own = Tile();
  const GameManager* const battle = GameManager::GetInstance();
  if (!own || isInRange(own) || !battle || battle->GetGamePlayerStatus() != GamePlayStutas::Play) return own;
  SetEnabled(false);
  Collider* const behind = Collider::At(Input::PointerPosition());
  auto* const figure = dynamic_cast<UnitFigure*>(behind);
  Hex* const other = figure ? figure->MeantTile() : behind ? behind->object->FindUp<Hex>() : nullptr;
  SetEnabled(true);
  return isInRange(other) ? other : own;
}

void UnitFigure::OnCreate() {
  onReleased.Add(this, [this] {
    if (Hex* tile = MeantTile()) tile->OnMouseUp();
  });
}
