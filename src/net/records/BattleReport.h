#pragma once

#include "net/Record.h"

enum class _tagBattleReportType : std::int32_t {
  None = 0,
  Attack_Normal = 10,
  Attack_Critical = 11,
  Attack_Dot = 12,
  Attack_Normal_RaidBoss = 15,
  Attack_Critical_RaidBoss = 16,
  Attack_Dot_RaidBoss = 17,
  Heal_Normal = 20,
  Heal_Dot = 22,
  Heal_Vampire = 23,
  Buff = 30,
  Debuff = 40
};

/// What one unit did in a battle.
struct HeroReportData : Record<HeroReportData> {
  std::int32_t m_nHRSN = 0;  // the unit's serial number plus that of its team

  OrderedMap<std::int32_t, std::int32_t> m_battleReportDatas;  // sums by _tagBattleReportType
  std::int32_t m_nHeroID = 0;
  std::string m_heroName;
  OrderedMap<std::string, std::int32_t> m_buffEffectDatas, m_debuffEffectDatas;  // how often it put each effect

  void fields(Wire& w);
};

/// What all units did. Only the player's team is sent.
struct BattleReportData : Record<BattleReportData> {
  static constexpr std::int32_t PLAYER_TEAM_NUM = 10'000'000, ENEMY_TEAM_NUM = 20'000'000,
                                ENEMY_TEAM_DUMMY_NUM = 30'000'000;
  OrderedMap<std::int32_t, Ptr<HeroReportData>> m_heroReportDatas;  // by m_nHRSN

  void fields(Wire& w);
};
