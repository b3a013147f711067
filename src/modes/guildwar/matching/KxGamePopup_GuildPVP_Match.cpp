/*
 * Presents the two guilds of a new war and the rewards at stake. The guilds are taken from
 * GuildWar::GuildOf and not from the payload, so their records must already be held when OnSet
 * runs. The reward figures come from the configuration.
 */
#include "modes/guildwar/matching/KxGamePopup_GuildPVP_Match.h"

#include "data/general/DataMain_Config.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/device/Sound.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Text.h"
#include "modes/guildwar/GuildWarRules.h"
#include "modes/guildwar/WarText.h"
#include "net/records/GuildWar.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"

using NetworkModule::UserData;
using UtilFunction::GetNumberComma, UtilFunction::SetUI_Text, UtilFunction::SetUI_TextNumber;

REGISTER_COMPONENT(KxGamePopup_GuildPVP_Match);

void KxGamePopup_GuildPVP_Match::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, myGuild, otherGuild, personConquestText, personPointText, guildConquestText, guildPointText);
  CALLS(f, OnClickClose);
}

void KxGamePopup_GuildPVP_Match::OnSet(const Value& data) {
  RvController::OnSet(data);
  UserData::m_SendGuildPVPBattleRecordUpdateTime = 0;  // what is held is of the last war
  Sound::Play("GUILD_match");
  ShowGuild(myGuild, GuildWar::GuildOf(GuildWar::Allies));
  ShowGuild(otherGuild, GuildWar::GuildOf(GuildWar::Enemies));
  SetUI_TextNumber(personConquestText, 0);
  // The most a person can earn, which is the sum of the two configured parts.
  SetUI_TextNumber(personPointText, DataMain_Config::GetConfigInt("c_guildwar_reward_person_max") +
                                        DataMain_Config::GetConfigInt("c_guildwar_reward_person_elimination"));
  // The same two keys feed the won outcome in KxGamePopup_GuildPVP_End, so the stake shown here
  // matches the reward shown there.
  SetUI_TextNumber(guildConquestText, DataMain_Config::GetConfigInt("c_guildwar_reward_guild_win1"));
  SetUI_TextNumber(guildPointText, DataMain_Config::GetConfigInt("c_guildwar_reward_guild_win2"));
}

// A guild ranked below 1 has no rank. Its label then says so and the figure is emptied, so that no
// 0 is shown as a rank.
void KxGamePopup_GuildPVP_Match::ShowGuild(const WarGuildPanel& panel, const GuildPVPGuildData& guild) {
  const bool isRanked = guild.nGuildPVPRanking >= 1;
  panel.Show(guild);
  SetUI_Text(panel.figureLabel, ResManagerMessage::GetMsg(isRanked ? WarText::rank : WarText::notRanked));
  SetUI_Text(panel.figure, isRanked ? GetNumberComma(guild.nGuildPVPRanking) : "");
}
