#include "battle/flow/turns/UnitFigure.h"

#include "battle/model/Hex.h"
#include "battle/model/PlayerBase.h"
#include "engine/device/Input.h"
#include "engine/drawing/Camera.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"

REGISTER_COMPONENT(UnitFigure);

void UnitFigure::Describe(Fields& f) { Collider::Describe(f); }

Hex* UnitFigure::Tile() const {
  for (const Object* at = object; at; at = at->Parent())
    if (const auto* unit = at->Get<PlayerBase>()) return unit->bDead ? nullptr : unit->m_sCurHex.Get();
  return nullptr;
}

/// In its middle nothing else can be meant.
bool UnitFigure::IsHeartAt(Vec2 point) const {
  const Camera* const camera = Camera::Main();
  if (!camera) return true;
  const auto seen = [&](Vec3 at) { return camera->WorldToScreen(object->ToWorld(center + at)).XY(); };
  const Vec2 middle = seen({}), off = point - middle;
  const float halfWidth = (seen({size.x / 2, 0, 0}) - middle).Length(),
              halfHeight = (seen({0, size.y / 2, 0}) - middle).Length();
  return Vec2(off.x / halfWidth, off.y / halfHeight).Length() < 0.5f;
}

Hex* UnitFigure::TileMeantAt(Vec2 point) {
  Hex* nearest = nullptr;
  for (const Collider* const met : Collider::AllAt(point)) {
    const auto* const figure = dynamic_cast<const UnitFigure*>(met);
    Hex* const tile = figure ? figure->Tile() : met->object->Get<Hex>();
    if (!tile) continue;
    if (tile->TakesTap()) return tile;
    if (!nearest) nearest = tile;
    if (!figure || figure->IsHeartAt(point)) break;
  }
  return nearest;
}

void UnitFigure::OnCreate() {
  onReleased.Add(this, [this] {
    Hex* const own = Tile();
    Hex* const other = own && !own->TakesTap() ? TileMeantAt(Input::PointerPosition()) : nullptr;
    if (Hex* const tapped = other ? other : own) tapped->OnMouseUp();
  });
}
