/*
 * Shows one guild's record and lets the player join it or ask to. OnSet takes the record from the
 * payload and DrawGuildInfo fills the widgets from it, with CanJoin deciding whether the button
 * can be pressed. A press hands the same record to GuildRules::Join, and the guild event for
 * joining then switches the button off.
 */
#include "modes/guild/join/KxGamePopup_Guild_Info.h"

#include <cstdint>

#include "data/guild/DataGuild_Guild_Level.h"
#include "data/resources/ResManager.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "modes/guild/GuildRules.h"
#include "modes/guild/GuildText.h"
#include "modes/guild/members/GuildReportList.h"
#include "modes/versus/Showing.h"
#include "net/records/Account.h"
#include "net/records/Friends.h"
#include "net/records/Guild.h"
#include "net/session/UserData.h"
#include "net/wire/PacketProtocol.h"
#include "ui/UiSetters.h"

using NetworkModule::UserData;
using UtilFunction::SetUI_ButtonImage, UtilFunction::SetUI_ButtonInteractable, UtilFunction::SetUI_ButtonText,
    UtilFunction::SetUI_Text, UtilFunction::SetUI_TextNumber;

REGISTER_COMPONENT(KxGamePopup_Guild_Info);

void KxGamePopup_Guild_Info::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, m_GuildMark, m_GuildNameText, m_GuildLevelText, m_GuildIconLevelText, m_MasterNameText, m_GuildJoinText,
         m_GuildMemberText, m_GuildMessageText, m_ButtonJoin, guildReportList);
  CALLS(f, OnClickJoin, OnButtonClose);
}

void KxGamePopup_Guild_Info::OnClickJoin() { GuildRules::Join(*m_GuildData); }

void KxGamePopup_Guild_Info::OnSet(const Value& data) {
  RvController::OnSet(data);
  m_GuildData = Versus::RecordOf<GuildData>(this, data);
  // Closes before anything is drawn, because DrawGuildInfo and OnClickJoin dereference the record.
  if (!m_GuildData) return CloseThis();
  DrawGuildInfo();
}

void KxGamePopup_Guild_Info::OnEnable() {
  RvController::OnEnable();
  Listen(UtilEventManager::checkEventGuild, &KxGamePopup_Guild_Info::HandleManagerCheckEventGuild);
}

void KxGamePopup_Guild_Info::DrawGuildInfo() {
  const GuildData& guild = *m_GuildData;
  // The level is worked out from the guild's experience through the level table.
  const std::int32_t level = DataGuild_Guild_Level::Instance()->GetGuildExpLevel(guild.GuildExp);
  // The master may not be among the record's members, in which case the name is left blank.
  const Ptr<FriendData> master = guild.GetGuildMemberData(guild.GuildMasterCSN);
  // A join type that is neither of these two is shown as closed.
  const bool isOpen = guild.JoinType == GuildRules::OpenToAll, isOnRequest = guild.JoinType == GuildRules::OnRequest;
  Versus::ShowEmblem(m_GuildMark, guild.EmblemType, Versus::Emblem::Large);
  SetUI_Text(m_GuildNameText, guild.GuildName);
  SetUI_Text(m_GuildLevelText, Format("Lv.{0}", level));
  SetUI_TextNumber(m_GuildIconLevelText, level);
  SetUI_Text(m_MasterNameText, master ? master->Name : "");
  SetUI_Text(m_GuildJoinText, ResManagerMessage::GetMsg(isOpen        ? GuildText::open
                                                        : isOnRequest ? GuildText::onRequest
                                                                      : GuildText::closed));
  SetUI_Text(m_GuildMemberText, GuildRules::MemberCountText(guild.GuildMemberCount));
  SetUI_Text(m_GuildMessageText, guild.Message);
  // A closed guild gets the label for asking too, but CanJoin keeps its button off.
  SetUI_ButtonText(m_ButtonJoin, ResManagerMessage::GetMsg(isOpen ? GuildText::join : GuildText::askToJoin));
  // For a closed guild the button keeps the image it had.
  if (isOpen || isOnRequest) SetUI_ButtonImage(m_ButtonJoin, ResManager::GetResSprite(isOpen ? "bt_d" : "bt_b"));
  SetUI_ButtonInteractable(m_ButtonJoin, CanJoin(guild));
  guildReportList->MakeItemList(m_GuildData);
}

// Each condition must hold: the player has no guild (a GuildSN below 1), a place is free, the
// guild isn't closed, the player isn't among its members, and no invitation from it is waiting.
// With a capacity of 30, a guild of 29 passes and one of 30 doesn't. An invitation is answered
// from the list of invitations instead, where accepting it has its own packet.
bool KxGamePopup_Guild_Info::CanJoin(const GuildData& guild) {
  return UserData::sCharacterData->GuildSN < 1 && guild.GuildMemberCount < GuildRules::Capacity() &&
         guild.JoinType != GuildRules::Closed && !guild.GetGuildMemberData(UserData::sCharacterData->CSN) &&
         !UserData::mInviteStatusGuildData->Datas.Has(guild.GuildSN);
}

void KxGamePopup_Guild_Info::HandleManagerCheckEventGuild(UtilEventManager::Packet packet, const Value::List&) {
  // CanJoin doesn't look at requests that are still waiting, so the button is switched off
  // directly instead of asking it again.
  if (packet == PacketProtocol::IC_JoinGuild) SetUI_ButtonInteractable(m_ButtonJoin, false);
}
