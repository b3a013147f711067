#pragma once

#include "engine/base/Math.h"

class Object;

/// A tap belongs to the picture that the player saw when he began to move. Whoever taps again where he has just tapped
/// still means what lay there before. Such an echo clicks nothing: for half a second after the picture has changed, and
/// for half a second after a tap whose place shows another button now.
/// Taps in other places, drags, and quick taps on one picture all count.
namespace Echo {
/// A screen or a popup comes or goes, or the same buttons now stand for something else, such as rows that move up.
void PictureChanges();
/// Whether a press there, now, would be an echo.
bool IsAt(Vec2 screenPoint);
/// That press has come, on what it may click or on nothing.
void Note(Vec2 screenPoint, const Object* clickable);
/// Whether the press that ends now has become one, as the picture has changed since it began.
bool IsOvertaken();
}  // namespace Echo
