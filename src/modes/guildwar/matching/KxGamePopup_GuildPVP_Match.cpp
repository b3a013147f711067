#include "modes/guildwar/matching/KxGamePopup_GuildPVP_Match.h"

#include "data/general/DataMain_Config.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/device/Sound.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Text.h"
#include "modes/guildwar/GuildWarRules.h"
#include "modes/guildwar/WarText.h"
#include "net/records/GuildWar.h"
#include "net/requests/Requests.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"

using NetworkModule::UserData;
using UtilFunction::GetNumberComma, UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_Text,
    UtilFunction::SetUI_TextNumber;

REGISTER_COMPONENT(KxGamePopup_GuildPVP_Match);

void KxGamePopup_GuildPVP_Match::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, myGuild, otherGuild, personConquestText, personPointText, guildConquestText, guildPointText, timeLeft,
         defenceButton);
  CALLS(f, OnClickClose, OnClick_ButtonDefense);
}

void KxGamePopup_GuildPVP_Match::OnSet(const Value& data) {
  RvController::OnSet(data);
  UserData::m_SendGuildPVPBattleRecordUpdateTime = 0;  // what is held is of the last war
  Sound::Play("GUILD_match");
  const GuildPVPGuildData& own = GuildWar::GuildOf(GuildWar::Allies);
  if (!GuildWar::TakesPart())  // the hall doesn't know yet who defends for the player
    Net::SendPacketInTurn(Net::Request(PacketProtocol::CI_GuildPVP_SyncData, own.nGuildSN, own.nGuildWarKey));
  ShowGuild(myGuild, own);
  ShowGuild(otherGuild, GuildWar::GuildOf(GuildWar::Enemies));
  SetUI_TextNumber(personConquestText, 0);
  SetUI_TextNumber(personPointText, DataMain_Config::GetConfigInt("c_guildwar_reward_person_max") +
                                        DataMain_Config::GetConfigInt("c_guildwar_reward_person_elimination"));
  SetUI_TextNumber(guildConquestText, DataMain_Config::GetConfigInt("c_guildwar_reward_guild_win1"));
  SetUI_TextNumber(guildPointText, DataMain_Config::GetConfigInt("c_guildwar_reward_guild_win2"));
}

/// Until the defences are fixed.
void KxGamePopup_GuildPVP_Match::OnFrame() {
  std::int32_t left = 0;
  const bool isOpen = GuildWar::Status(&left) == READY;
  SetUI_ActiveSelf(timeLeft, isOpen);
  SetUI_ActiveSelf(defenceButton, isOpen);
  SetUI_Text(timeLeft, ResManagerMessage::GetMsg("war_defence_open", UtilFunction::GetRemainTimeNumberStr(left)));
}

void KxGamePopup_GuildPVP_Match::OnClick_ButtonDefense() {
  CloseThis();
  GuildWar::OpenOwnDefence();
}

void KxGamePopup_GuildPVP_Match::ShowGuild(const WarGuildPanel& panel, const GuildPVPGuildData& guild) {
  const bool isRanked = guild.nGuildPVPRanking >= 1;
  panel.Show(guild);
  SetUI_Text(panel.figureLabel, ResManagerMessage::GetMsg(isRanked ? WarText::rank : WarText::notRanked));
  SetUI_Text(panel.figure, isRanked ? GetNumberComma(guild.nGuildPVPRanking) : "");
}
