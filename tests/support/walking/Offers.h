#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/base/Math.h"

class Object;
class RandomSource;

/// Something that a player could do now.
struct Offer {
  enum class Kind { Tap, Drag, Type, Back };
  Kind kind = Kind::Back;
  std::string name;           // the same whenever it is offered again
  Object* element = nullptr;  // that handles it
  Object* face = nullptr;     // a graphic of it that takes touches
};

namespace Offers {
/// All that handles touches and lies on the screen, in front of whatever covers all of it. Some may still be hidden.
std::vector<Offer> OnScreen();
/// Where a touch gets to it; none when something is in the way.
std::optional<Vec2> PointOn(const Offer& offer, RandomSource& chance);
Vec2 AnyPoint(RandomSource& chance);
bool IsOnScreen(Vec2 point);
}  // namespace Offers
