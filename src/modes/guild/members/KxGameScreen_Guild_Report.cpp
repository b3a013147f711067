/*
 * Runs the tabs of the guild screen and hides those meant for managers. A numeric payload picks
 * the tab in OnSet, and choosing a tab plays the blind. ShowManagersTabs runs on enabling and on
 * each guild event, so a change of the player's rights takes effect while the screen is open.
 */
#include "modes/guild/members/KxGameScreen_Guild_Report.h"

#include "core/UtilEventManager.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Toggle.h"
#include "modes/guild/GuildRules.h"
#include "modes/versus/Showing.h"
#include "ui/UiSetters.h"
#include "ui/motions/UIBlind.h"

using UtilFunction::SetUI_ActiveSelf;

REGISTER_COMPONENT(KxGameScreen_Guild_Report);

void KxGameScreen_Guild_Report::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, listTabMenu, sJointRequestIndicate, m_uiBlind);
}

void KxGameScreen_Guild_Report::OnSet(const Value& data) {
  RvController::OnSet(data);
  // A payload that gives no number leaves the selected tab as it is.
  if (const auto tab = Versus::NumberOf(this, data)) Versus::SelectTab(listTabMenu, *tab);
}

void KxGameScreen_Guild_Report::OnCreate() {
  RvController::OnCreate();
  listTabMenu.Bind(this);
  Versus::OnTabChosen(listTabMenu, this, [this] {
    m_uiBlind->SetBlind();
    m_uiBlind->FadeOutBlind();
  });
  UtilEventManager::checkEventGuild.Add(this,
                                        [this](UtilEventManager::Packet, const Value::List&) { ShowManagersTabs(); });
}

void KxGameScreen_Guild_Report::OnEnable() {
  RvController::OnEnable();
  Versus::Announce(this);
  ShowManagersTabs();
}

// Tabs from FindPlayers on, that is from index 4, are for managers: with six buttons, 4 and 5 are
// hidden from others.
void KxGameScreen_Guild_Report::ShowManagersTabs() {
  const bool mayManage = GuildRules::MayManage();
  // A player who loses the right while on such a tab is moved to Members before its button
  // disappears.
  if (!mayManage && listTabMenu.selectMenu >= FindPlayers) Versus::SelectTab(listTabMenu, Members);
  for (std::size_t tab = FindPlayers; tab < listTabMenu.tabButton.size(); ++tab)
    SetUI_ActiveSelf(listTabMenu.tabButton[tab]->object, mayManage);
  SetUI_ActiveSelf(sJointRequestIndicate, mayManage && GuildRules::JoinRequests() > 0);
}
