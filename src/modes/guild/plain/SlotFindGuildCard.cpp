/*
 * Fills a card for a guild that can be joined and sends the player's request to join, or its
 * withdrawal. SetCardData keeps the guild, because the button handlers take its serial number from
 * there.
 */
#include "modes/guild/plain/SlotFindGuildCard.h"

#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "modes/guild/GuildRules.h"
#include "modes/versus/Showing.h"
#include "net/records/Account.h"
#include "net/records/Guild.h"
#include "net/requests/Guild.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"

using NetworkModule::UserData;
using UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_Text;

REGISTER_COMPONENT(SlotFindGuildCard);

void SlotFindGuildCard::Describe(Fields& f) {
  FIELDS(f, m_Panel, DirectJoinButton, RequestJoinButton, JoinCancelButton, Emblem, GuildName, MemberCount, SeasonScore,
         Message);
  CALLS(f, OnJoinButton, OnCancelButton);
}

void SlotFindGuildCard::SetCardData(const Ptr<GuildData>& guild) {
  m_GuildData = guild;
  SetUI_ActiveSelf(m_Panel, guild != nullptr);
  if (!guild) return;
  // For the recommended list, Status has been set by the screen just before: nonzero means that
  // the player has a request pending.
  const bool isAsked = guild->Status != 0, isOpen = guild->JoinType == GuildRules::OpenToAll;
  Versus::ShowEmblem(Emblem, guild->EmblemType);
  SetUI_Text(GuildName, guild->GuildName);
  SetUI_Text(MemberCount, Format("{0}/30", guild->GuildMemberCount));
  SetUI_Text(SeasonScore, std::to_string(guild->SeasonScore));
  SetUI_Text(Message, guild->Message);
  // Exactly one of the three buttons shows. A pending request leaves only the cancel button,
  // whatever the join type; otherwise an open guild gets the direct button and any other the
  // request button.
  SetUI_ActiveSelf(JoinCancelButton, isAsked);
  SetUI_ActiveSelf(RequestJoinButton, !isAsked && !isOpen);
  SetUI_ActiveSelf(DirectJoinButton, !isAsked && isOpen);
}

// The packet is the same for both ways of joining and names only the guild.
void SlotFindGuildCard::OnJoinButton() { Net::SendPacket_JoinGuild(m_GuildData->GuildSN); }

// A request is withdrawn with the packet for exiling a member, aimed at the player's own CSN.
void SlotFindGuildCard::OnCancelButton() {
  Net::SendPacket_ExileGuild(m_GuildData->GuildSN, UserData::sCharacterData->CSN);
}
