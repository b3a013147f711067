/*
 * Holds the tabs of the guild search, keeps the invitation mark up to date and leaves for the
 * guild lobby once the player has been accepted. The tabs are bound once in OnCreate, while the
 * mark is refreshed on each enabling and after each guild event.
 */
#include "modes/guild/join/KxGameScreen_Guild_Enlist.h"

#include "engine/objects/Fields.h"
#include "engine/widgets/Toggle.h"
#include "modes/guild/GuildRules.h"
#include "modes/versus/Showing.h"
#include "net/records/Guild.h"
#include "net/session/UserData.h"
#include "net/wire/PacketProtocol.h"
#include "ui/UiSetters.h"
#include "ui/motions/UIBlind.h"
#include "ui/stack/Screens.h"

using NetworkModule::UserData;
using UtilFunction::SetUI_ActiveSelf;

REGISTER_COMPONENT(KxGameScreen_Guild_Enlist);

void KxGameScreen_Guild_Enlist::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, listTabMenu, sJointRequestIndicate, m_uiBlind);
}

void KxGameScreen_Guild_Enlist::OnCreate() {
  // Counted from 0, so this is the fifth tab.
  constexpr std::size_t warTab = 4;
  RvController::OnCreate();
  listTabMenu.Bind(this);
  Versus::OnTabChosen(listTabMenu, this, [this] {
    m_uiBlind->SetBlind();
    m_uiBlind->FadeOutBlind();
  });
  // A menu with fewer than five tabs has none to hide.
  if (listTabMenu.tabButton.size() > warTab)
    SetUI_ActiveSelf(listTabMenu.tabButton[warTab]->object, !GuildRules::IsWarLocked());
}

void KxGameScreen_Guild_Enlist::OnEnable() {
  RvController::OnEnable();
  Listen(UtilEventManager::checkEventGuild, &KxGameScreen_Guild_Enlist::HandleManagerCheckEventGuild);
  Versus::Announce(this);
  ShowInvitations();
}

void KxGameScreen_Guild_Enlist::ShowInvitations() {
  SetUI_ActiveSelf(sJointRequestIndicate, !UserData::mInviteStatusGuildData->Datas.Empty());
}

void KxGameScreen_Guild_Enlist::HandleManagerCheckEventGuild(UtilEventManager::Packet packet, const Value::List&) {
  if (packet == PacketProtocol::IC_AcceptJoinGuild || packet == PacketProtocol::IC_AcceptInviteGuild) {
    // Popups are closed first so that none is left over the lobby.
    Screens::CloseAllPopUp();
    Versus::GoTo("KxGameScreen_Guild_Lobby");
  }
  // Runs whatever the packet was, since answering an invitation can empty the list.
  ShowInvitations();
}
