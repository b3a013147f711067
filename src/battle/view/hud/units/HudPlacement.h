#pragma once

#include "engine/base/Math.h"

class Image;
class Object;
struct DataHero_HeroBaseRow;

/// What several parts of the HUD do alike.
namespace Hud {
/// Puts an element over a point of the board. The height of the offset grows as the camera comes nearer. Without a
/// canvas it stays where it is.
void PlaceOver(Object* element, Vec3 worldPoint, Vec2 offset);
/// Either picture may be missing.
void ShowClassAndElement(const DataHero_HeroBaseRow& hero, Image* classIcon, Image* elementIcon);
}  // namespace Hud
