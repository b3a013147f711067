/*
 * Keeps the list of members up to date while the popup is open. Opening it or a guild event only
 * sets isItemUpdate; OnFrame clears the flag and rebuilds, so several events within one frame cost
 * a single rebuild.
 */
#include "modes/guild/members/KxGamePopup_Guild_Authority.h"

#include <utility>

#include "engine/objects/Fields.h"
#include "modes/guild/members/GuildReportList.h"

REGISTER_COMPONENT(KxGamePopup_Guild_Authority);

void KxGamePopup_Guild_Authority::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, guildReportList);
  CALLS(f, OnButtonClose);
}

void KxGamePopup_Guild_Authority::OnEnable() {
  RvController::OnEnable();
  Listen(UtilEventManager::checkEventGuild, &KxGamePopup_Guild_Authority::HandleManagerCheckEventGuild);
  isItemUpdate = true;
}

void KxGamePopup_Guild_Authority::OnFrame() {
  if (std::exchange(isItemUpdate, false)) guildReportList->MakeItemList();
}
