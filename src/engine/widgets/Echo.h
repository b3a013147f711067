#pragma once

#include "engine/base/Math.h"

class Object;

/// A tap belongs to the picture that the player saw when he began to move. Whoever taps again where he has just tapped
/// still means what lay there before. Such an echo clicks nothing: for half a second after the picture has changed, and
/// for half a second after a tap whose place shows another button now.
/// Taps in other places, drags, and quick taps on one picture all count.
namespace Echo {
/// A screen or a popup comes or goes, or whatever else looks like one to the player.
void PictureChanges();
/// A list is made anew, and under the finger may lie what belongs to its next row. This holds a little shorter: rows
/// may be tapped away one after the other. Lists in which the second tap could do no harm needn't tell.
void RowsChange();
/// Whether a press there, now, would be an echo.
bool IsAt(Vec2 screenPoint);
/// That press has come, on what it may click or on nothing.
void Note(Vec2 screenPoint, const Object* clickable);
}  // namespace Echo
