/*
 * Enabling or disabling a mask advances the UI's shared tree counter.
 */
#include "engine/widgets/Canvas.h"
#include "engine/widgets/UiChanges.h"

REGISTER_COMPONENT(RectMask);

void RectMask::OnEnable() { ++UiNow().tree; }
void RectMask::OnDisable() { ++UiNow().tree; }
