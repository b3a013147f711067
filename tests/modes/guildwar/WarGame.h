#pragma once

#include "data/general/DataMain_Config.h"
#include "net/records/GuildWarMembers.h"
#include "tests/modes/versus/VersusGame.h"

/// A war of the player's guild.
struct WarGame : VersusGame {
  static constexpr const char* war = "KxGameScreen_Guild_Lobby/War";
  static std::string InField(const char* name) { return std::string(field) + "/" + name; }

  /// Up to the first attacks.
  void GoToBattle() {
    SetWarTime(DataMain_Config::GetConfigInt("c_guildwar_readytime") +
               DataMain_Config::GetConfigInt("c_guildwar_calctime"));
    Run(2);
  }
  /// Of his own guild.
  void StartWar() {
    StartInGuild(_tagGUILDAUTHORITY::MASTER);
    FindWar();
    GoToBattle();
  }
  /// Up to the choice of the team.
  void ChooseTarget() { Touch({InField("recommendText"), "m_AttackBtn", "HeroItem_000"}); }
  /// Until a slow server has counted it, too.
  void EndWar(std::int32_t secondsAgo = 31) {
    SetWarTime(DataMain_Config::GetConfigInt("c_guildwar_alltime") -
               DataMain_Config::GetConfigInt("c_guildwar_endwaittime") + secondsAgo);
  }
  /// Whom the server holds for the attack that was begun last.
  GuildPVPUserData& Target() { return *account.lOtherGuildPVPUserDatas->GetData(account.sLastBattleData->nParam1); }
};
