/*
 * Shows one tab of the war's attack records at a time: the page of one side, or AllPage for the
 * other tabs. OnSet picks the opening tab from the payload. The opening, a change of tab and the
 * arrival of records all end in ShowSlotInfo, which reads the chosen tab back from the toggles and
 * sets every panel from it. No copy of the chosen tab is kept, so the toggles are the one state
 * that these paths share.
 */
#include "modes/guildwar/records/KxGamePopup_GuildPVP_BattleReport.h"

#include <cstdint>

#include "core/UtilEventManager.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Toggle.h"
#include "modes/guildwar/GuildWarRules.h"
#include "modes/guildwar/records/GuildBattleRecordList.h"
#include "modes/guildwar/records/GuildBattleReportList.h"
#include "modes/guildwar/records/GuildBattleResultList.h"
#include "modes/versus/Showing.h"
#include "net/wire/PacketProtocol.h"
#include "ui/UiSetters.h"

using UtilFunction::GetUI_ToggleIndex, UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_ToggleIndex;

REGISTER_COMPONENT(KxGamePopup_GuildPVP_BattleReport);

void KxGamePopup_GuildPVP_BattleReport::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, tabButton, sidePages, AllPage, ui_MyGuild_Panel, ui_OtherGuild_Panel, columnHeads, ui_Guild_Image,
         guildUserReport);
  CALLS(f, OnButton_Close);
}

void KxGamePopup_GuildPVP_BattleReport::OnSet(const Value& data) {
  RvController::OnSet(data);
  // A payload without a number counts as 0. Only Allies leads to the tab of the Enemies; any other
  // number opens that of the Allies.
  SetUI_ToggleIndex(
      tabButton, Versus::NumberOf(this, data).value_or(0) == GuildWar::Allies ? GuildWar::Enemies : GuildWar::Allies);
  // Draws the page outright, without relying on a change of the toggles to do it.
  ShowSlotInfo();
}

void KxGamePopup_GuildPVP_BattleReport::OnCreate() {
  RvController::OnCreate();
  for (Toggle* tab : tabButton)
    tab->onChanged.Add(this, [this](bool isOn) {
      // A tab that goes off does nothing here, so a switch is drawn for the tab that goes on.
      if (isOn) ShowSlotInfo();
    });
  UtilEventManager::checkPacketResponse.Add(this,
                                            [this](UtilEventManager::Packet packet, std::int32_t, const Value::List&) {
                                              // Redraws whichever tab is chosen when the answer
                                              // comes in.
                                              if (packet == PacketProtocol::IC_GuildPVP_BattleRecord) ShowSlotInfo();
                                            });
}

void KxGamePopup_GuildPVP_BattleReport::ShowSlotInfo() {
  const std::int32_t chosen = GetUI_ToggleIndex(tabButton);
  const bool isGuild = chosen == GuildWar::Allies || chosen == GuildWar::Enemies;
  SetUI_ActiveSelf(ui_MyGuild_Panel, chosen == GuildWar::Allies);
  SetUI_ActiveSelf(ui_OtherGuild_Panel, chosen == GuildWar::Enemies);
  SetUI_ActiveSelf(ui_Guild_Image, isGuild);
  SetUI_ActiveSelf(guildUserReport, isGuild);
  SetUI_ActiveSelf(columnHeads, isGuild);
  // The tab's index serves as the side's number, so the first two tabs must stay in the order of
  // Allies and Enemies.
  if (isGuild) Versus::ShowEmblem(ui_Guild_Image, GuildWar::GuildOf(chosen).nGuildEmblemType);
  guildUserReport->HideUserReport();
  // The pages run in step with the tabs. With tab 1 chosen, page 0 is hidden, and page 1 is shown
  // and then filled.
  for (std::int32_t tab = 0; tab < std::ssize(sidePages); ++tab) {
    SetUI_ActiveSelf(sidePages[tab], tab == chosen);
    if (tab == chosen) sidePages[tab]->MakeItemList();
  }
  SetUI_ActiveSelf(AllPage, !isGuild);
  if (!isGuild) AllPage->MakeItemList();
}
