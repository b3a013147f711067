/*
 * Turns a tap on a unit's figure into a tap on a tile. Figures overlap their neighbours, so on
 * release the handler in OnCreate weighs the tile under the figure against others at the same
 * point and calls OnMouseUp on the chosen one. TileAimedAt finds a foe covered by the acting hero,
 * and TileMeantAt searches through everything under the pointer.
 */
#include "battle/flow/turns/UnitFigure.h"

#include <algorithm>

#include "battle/model/Hex.h"
#include "battle/model/PlayerBase.h"
#include "battle/model/PlayerManager.h"
#include "engine/device/Input.h"
#include "engine/drawing/Camera.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"

REGISTER_COMPONENT(UnitFigure);

// True only while a hero of the player's side is choosing, for the tile he stands on.
static bool IsOfActing(const Hex* tile) {
  const PlayerManager* const units = PlayerManager::GetInstance();
  const PlayerBase* const hero = units ? units->GetCurrentTurnPlayer() : nullptr;
  return hero && hero->m_bPlayerTeam && hero->IsChoosing() && hero->m_sCurHex.Get() == tile;
}

void UnitFigure::Describe(Fields& f) { Collider::Describe(f); }

// Climbs from the figure to the nearest unit above it. A dead unit yields null, so its body claims
// no tap.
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
  // Tests an ellipse of half the figure's projected size. With half extents of 40 and 80, an
  // offset of (10, 20) gives about 0.35 and is inside; (20, 0) gives 0.5 and is outside.
  return Vec2(off.x / halfWidth, off.y / halfHeight).Length() < 0.5f;
}

/// Where the foe stands whom the acting hero aims at, when the hero himself covers it: he may have walked there after
/// the first tap, and the second one is for the foe. Else null.
Hex* UnitFigure::TileAimedAt(Vec2 point) {
  const PlayerManager* const units = PlayerManager::GetInstance();
  const PlayerBase* const hero = units ? units->GetCurrentTurnPlayer() : nullptr;
  const PlayerBase* const foe =
      hero && hero->m_sAct == ACT::ATTACKHILIGHT ? hero->m_sReadyAttackData.sTargetPlayer.Get() : nullptr;
  if (!foe || foe == hero) return nullptr;
  const std::vector<Collider*> met = Collider::AllAt(point);
  const auto isFigureOf = [](const Collider* part, const PlayerBase* unit) {
    const auto* const figure = dynamic_cast<const UnitFigure*>(part);
    return figure && figure->Tile() == unit->m_sCurHex.Get();
  };
  // The hero must be the first thing met, or he is not what covers the foe.
  if (met.empty() || !isFigureOf(met.front(), hero)) return nullptr;
  const auto isFoe = [&](const Collider* part) {
    return isFigureOf(part, foe) || part->object->Get<Hex>() == foe->m_sCurHex.Get();
  };
  return std::ranges::any_of(met, isFoe) ? foe->m_sCurHex.Get() : nullptr;
}

Hex* UnitFigure::TileMeantAt(Vec2 point) {
  if (Hex* const aimed = TileAimedAt(point)) return aimed;
  Hex* nearest = nullptr;
  for (const Collider* const met : Collider::AllAt(point)) {
    const auto* const figure = dynamic_cast<const UnitFigure*>(met);
    Hex* const tile = figure ? figure->Tile() : met->object->Get<Hex>();
    if (!tile) continue;
    // The acting hero's own tile is passed over when he is touched off his middle, as the tap may
    // be for something behind him.
    if (tile->TakesTap() && !(figure && IsOfActing(tile) && !figure->IsHeartAt(point))) return tile;
    // Kept as the fallback when nothing further on takes the tap.
    if (!nearest) nearest = tile;
    // A bare tile or the middle of a figure is a clear choice, so nothing behind it is considered.
    if (!figure || figure->IsHeartAt(point)) break;
  }
  return nearest;
}

void UnitFigure::OnCreate() {
  onReleased.Add(this, [this] {
    Hex* const own = Tile();
    const Vec2 point = Input::PointerPosition();
    // The wide search runs only if the figure's own tile takes no tap or belongs to the acting
    // hero. Otherwise, and for a dead unit, just the aimed foe can take precedence.
    Hex* const other = own && (!own->TakesTap() || IsOfActing(own)) ? TileMeantAt(point) : TileAimedAt(point);
    if (Hex* const tapped = other ? other : own) tapped->OnMouseUp();
  });
}
