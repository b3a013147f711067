/*
 * Shows the notice settings and decides by region which switches appear.
 */
#include "lobby/options/KxGamePopup_Push.h"

#include "core/settings/Region.h"
#include "data/general/DataMain_Config.h"
#include "engine/objects/Fields.h"
#include "lobby/options/PushSettings.h"
#include "lobby/options/PushSwitches.h"

REGISTER_COMPONENT(KxGamePopup_Push);

void KxGamePopup_Push::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, m_PushSettings);
  CALLS(f, OnButtonClose);
}

/// Only Korea asks about the night.
void KxGamePopup_Push::OnCreate() {
  RvController::OnCreate();
  const bool isKorea = UtilFunction::Region_Server() == "kr";
  m_PushSettings->ShowSwitch(PushSwitches::Night, isKorea);
  // Outside Korea the guild war switch appears only while c_lock_guild_war is 0; in Korea it is
  // left as it is.
  if (!isKorea)
    m_PushSettings->ShowSwitch(PushSwitches::GuildWar, DataMain_Config::GetConfigValue("c_lock_guild_war") == 0);
}
