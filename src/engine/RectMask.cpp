/*
 * Raises the UI tree version whenever a mask turns on or off.
 */
#include "engine/Canvas.h"
#include "engine/UiChanges.h"

REGISTER_COMPONENT(RectMask);

void RectMask::OnEnable() { ++UiNow().tree; }
void RectMask::OnDisable() { ++UiNow().tree; }
