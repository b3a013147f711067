/*
 * Leads from one screen to founding a guild, searching for one, or the player's own defence.
 * OnEnable sets the invitation mark and the defence button from the current state, and nothing
 * updates them until the screen is enabled again.
 */
#include "modes/guild/join/KxGameScreen_GuildJoin.h"

#include "engine/objects/Fields.h"
#include "modes/guild/GuildRules.h"
#include "modes/guildwar/GuildWarRules.h"
#include "modes/versus/Showing.h"
#include "net/records/Guild.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"
#include "ui/stack/Screens.h"

using NetworkModule::UserData;
using UtilFunction::SetUI_ActiveSelf;

REGISTER_COMPONENT(KxGameScreen_GuildJoin);

void KxGameScreen_GuildJoin::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, sJointRequestIndicate, defenderButton);
  CALLS(f, OnButtonGuildCreate, OnButtonGuildJoin, OnClick_ButtonDefense);
}

// The payload 0 makes the form found a guild instead of editing one.
void KxGameScreen_GuildJoin::OnButtonGuildCreate() { Screens::PopUp("KxGamePopup_Guild_Create", 0); }

void KxGameScreen_GuildJoin::OnButtonGuildJoin() { Screens::AddScreen("KxGameScreen_Guild_Enlist"); }

void KxGameScreen_GuildJoin::OnClick_ButtonDefense() { GuildWar::OpenOwnDefence(); }

void KxGameScreen_GuildJoin::OnEnable() {
  RvController::OnEnable();
  Versus::Announce(this);
  // Lit by invitations from guilds, not by the player's own requests.
  SetUI_ActiveSelf(sJointRequestIndicate, !UserData::mInviteStatusGuildData->Datas.Empty());
  SetUI_ActiveSelf(defenderButton, !GuildRules::IsWarLocked());
}
