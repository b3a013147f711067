#pragma once

namespace Hud {
/// Popups may leave another ambient light behind than the stage's.
void RestoreLight();
/// Opens the chat, or closes it when it is open.
void ToggleChat();
}  // namespace Hud
