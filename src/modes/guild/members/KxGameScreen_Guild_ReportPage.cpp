/*
 * Draws a page around a GuildReportList and handles the buttons beside it. Several layouts share
 * the class, so all widgets but the list are optional. Events, enabling and UpdateReportPage only
 * mark the page as out of date; DrawItem rebuilds the list and then sets the count and the buttons
 * by the player's rights.
 */
#include "modes/guild/members/KxGameScreen_Guild_ReportPage.h"

#include <cstdint>

#include "core/UtilEventManager.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/base/Format.h"
#include "engine/base/Value.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/InputField.h"
#include "engine/widgets/Text.h"
#include "modes/guild/GuildRules.h"
#include "modes/guild/GuildText.h"
#include "modes/guild/members/GuildReportList.h"
#include "net/records/Friends.h"
#include "net/records/Guild.h"
#include "net/requests/Guild.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"
#include "ui/overlays/Confirm.h"
#include "ui/overlays/Dialogs.h"
#include "ui/stack/Screens.h"

using NetworkModule::UserData;
using UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_ButtonInteractable, UtilFunction::SetUI_Text;

REGISTER_COMPONENT(KxGameScreen_Guild_ReportPage);

void KxGameScreen_Guild_ReportPage::Describe(Fields& f) {
  FIELDS(f, guildReportList);
  // A layout may lack these, and DrawItem takes the presence of uiButtonAllCancel as a sign of
  // which list it shows.
  OPTIONAL_FIELDS(f, uiFrind_InputField, uiGuild_Count, uiButton_GuildMaster, uiButton_GuildOption, uiButtonAllCancel);
  CALLS(f, UpdateReportPage, OnClickInviteFind, OnClickGuildMaster, OnClickGuildOption, OnClickButtonAllCancelHandler);
}

void KxGameScreen_Guild_ReportPage::OnClickInviteFind() {
  if (uiFrind_InputField->GetText().empty()) return Dialogs::ShowMessage(GuildText::nameMissing);
  // Only a name is known here, so 0 stands in the place of the player's number.
  Net::SendPacket_InviteGuild(0, uiFrind_InputField->GetText());
}

void KxGameScreen_Guild_ReportPage::OnClickGuildMaster() {
  // The callback holds a Ref and tests it, because the page may be gone by the time it runs.
  Screens::PopUp("KxGamePopup_Guild_Authority", {}, {}, [self = Ref(this)] {
    if (self) self->UpdateReportPage();
  });
}

void KxGameScreen_Guild_ReportPage::OnClickGuildOption() { Screens::PopUp("KxGamePopup_Guild_Create", Value::List{1}); }

// Concerns those with the status INVITED, the same that a GuildReceive list shows. The guild's
// number is read when the player confirms, not when the question opens.
void KxGameScreen_Guild_ReportPage::OnClickButtonAllCancelHandler() {
  Dialogs::Confirm(ResManagerMessage::GetMsg(GuildText::askRefuseAll), [] {
    Net::SendPacket_GuildJoinAllCancel(UserData::sGuildData->GuildSN,
                                       static_cast<std::int32_t>(_tagFRIENDSTATUS::INVITED));
  });
}

void KxGameScreen_Guild_ReportPage::DrawItem() {
  const std::int32_t rows = guildReportList->MakeItemList();
  // On the page with the button to refuse all, the rows are not the members, so these are counted
  // separately: 3 rows in a guild of 20 with a capacity of 30 show 20/30. Elsewhere the number of
  // rows is used.
  const std::int32_t counted =
      uiButtonAllCancel ? UserData::sGuildData->GetGuildMemberCount(_tagFRIENDSTATUS::ACCEPTED) : rows;
  SetUI_Text(uiGuild_Count, Format("<color=#ffe682>{0}</color>/{1}", counted, GuildRules::Capacity()));
  SetUI_ActiveSelf(uiButton_GuildMaster, GuildRules::IsMaster());
  SetUI_ActiveSelf(uiButton_GuildOption, GuildRules::MayManage());
  SetUI_ButtonInteractable(uiButtonAllCancel, GuildRules::JoinRequests() > 0);
}

void KxGameScreen_Guild_ReportPage::OnCreate() {
  UtilEventManager::checkEventGuild.Add(this,
                                        [this](UtilEventManager::Packet, const Value::List&) { UpdateReportPage(); });
}

void KxGameScreen_Guild_ReportPage::OnEnable() { UpdateReportPage(); }
