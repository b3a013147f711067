/*
 * Shows and stores the vibration setting, and leaves the switches for notices to PushSettings,
 * which is redrawn along with the page.
 */
#include "lobby/options/KxGameScreen_Option_Push.h"

#include "core/DeviceInput.h"
#include "core/settings/PlayerPrefManager.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Toggle.h"
#include "lobby/options/PushSettings.h"
#include "ui/UiSetters.h"

REGISTER_COMPONENT(KxGameScreen_Option_Push);

using namespace UtilFunction;

void KxGameScreen_Option_Push::Describe(Fields& f) {
  FIELDS(f, m_Vibrate, m_PushSettings);
  CALLS(f, OnButton_Vibrate);
}

void KxGameScreen_Option_Push::DrawItem() {
  // The stored value and the place run opposite ways: 1 is place 0, anything else place 1.
  // OnButton_Vibrate turns it back.
  SetUI_ToggleIndex(m_Vibrate, PlayerPrefManager::Instance()->Setting_Vibrate() == 1 ? 0 : 1);
  m_PushSettings->MakeList();
}

void KxGameScreen_Option_Push::OnButton_Vibrate() {
  auto& setting = PlayerPrefManager::Instance()->Setting_Vibrate;
  const std::int32_t chosen = GetUI_ToggleIndex(m_Vibrate) == 0 ? 1 : 0;
  if (chosen == setting()) return;
  setting = chosen;
  if (chosen == 1) Vibrate();  // this is how it feels
}
