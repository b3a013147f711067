#pragma once

#include <cmath>
#include <numbers>
#include <optional>
#include <vector>

#include "battle/flow/turns/UnitFigure.h"
#include "battle/model/Hex.h"
#include "battle/model/PlayerBase.h"
#include "battle/view/scene/InGameManager.h"
#include "engine/drawing/Camera.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Pointer.h"
#include "support/Harness.h"

/// Where a player taps a tile: where he sees it, or the figure that stands on it.
namespace TileTaps {
/// The tile that a tap at a point of the screen goes to; null when an element takes it, or there is none.
inline const Hex* TileAt(Vec2 point) {
  const Collider* const met = Pointers::HitAt(point) ? nullptr : Collider::At(point);
  if (!met) return nullptr;
  const auto* const figure = dynamic_cast<const UnitFigure*>(met);
  return figure ? UnitFigure::TileMeantAt(point) : met->object->Get<Hex>();
}

/// None when elements or figures cover the tile.
inline std::optional<Vec2> PointOf(const Hex& tile) {
  const Camera& camera = *InGameManager::Instance()->gameCameraMain;
  const Vec3 middle = tile.object->Position();
  std::vector<Vec3> places{middle};
  for (int i = 0; i < 12; ++i) {
    const float angle = float(i) * std::numbers::pi_v<float> / 6;
    places.push_back(middle + Vec3(std::cos(angle), 0, std::sin(angle)) * 0.65f);
  }
  for (const Vec3 place : places) {
    const Vec2 seen = camera.WorldToViewport(place).XY(), point = camera.WorldToScreen(place).XY();
    if (Rect{0, 0, 1, 1}.Contains(seen) && TileAt(point) == &tile) return point;
  }
  return {};
}

/// The face of the unit that stands there; a figure in front of it may cover it.
inline Vec2 FaceOf(const PlayerBase& unit) {
  const UnitFigure* const figure = unit.object->Find<UnitFigure>(Search::ActiveOnly);
  const Vec3 face = figure->center + Vec3(0, figure->size.y * 0.2f, 0);
  return InGameManager::Instance()->gameCameraMain->WorldToScreen(figure->object->ToWorld(face)).XY();
}
}  // namespace TileTaps
