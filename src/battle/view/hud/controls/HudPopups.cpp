/*
 * Puts back the stage's ambient light as kept in PlayerManager, and toggles the chat popup, which
 * gets RestoreLight as its callback.
 */
#include "battle/view/hud/controls/HudPopups.h"

#include "battle/model/PlayerManager.h"
#include "engine/drawing/Rendering.h"
#include "ui/stack/RvSceneManager.h"
#include "ui/stack/Screens.h"

void Hud::RestoreLight() {
  if (const PlayerManager* units = PlayerManager::GetInstance()) Lighting::SetAmbient(units->m_InitRightColor);
}

void Hud::ToggleChat() {
  constexpr const char* chat = "KxGamePopup_Chatting";
  if (!RvSceneManager::Instance()) return;
  if (Screens::IsSceneActive(chat))
    Screens::CheckSceneClose(chat, true);
  else
    Screens::PopUp(chat, {}, {}, RestoreLight);
}
