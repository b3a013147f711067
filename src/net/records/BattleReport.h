#pragma once

#include "net/wire/Record.h"

struct BossRaidResultData;
struct EndGameHeroUnitDatas;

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

  HeroReportData() = default;
  explicit HeroReportData(std::int32_t hrsn);  // of a unit of the battle under way
  /// What both did, as the first of them; no serial number.
  friend HeroReportData operator+(const HeroReportData& a, const HeroReportData& b);

  std::int32_t HSN() const;
  bool bPlayerTeam() const;
  bool bEnemyTeam() const;
  bool bEnemyTeamDummy() const;  // several enemies taken together

  void AddBattleReport(_tagBattleReportType key, std::int32_t value);
  std::int32_t GetBattleReport(_tagBattleReportType key) const;
  void AddEffectReport(bool bIsBuff, const std::string& sSystemEffect, std::int32_t nCount);
  std::int32_t GetEffectReport(_tagBattleReportType key) const;  // Buff or Debuff
  std::int32_t TotalAttack() const;
  std::int32_t TotalAttack_RaidBoss() const;
  std::int32_t TotalHeal() const;    // uncalled
  std::int32_t TotalAssist() const;  // uncalled

  // For developers, indented by so many tabs
  std::string GetAttackReport(std::int32_t nTab) const;
  std::string GetHealReport(std::int32_t nTab) const;
  std::string GetEffectReport(std::int32_t nTab) const;
  std::string GetAttackReportRaidBoss(std::int32_t nTab) const;
  std::string GetBattleReport() const;

  void fields(Wire& w);
};

/// What all units did. Only the player's team is sent.
struct BattleReportData : Record<BattleReportData> {
  static constexpr std::int32_t PLAYER_TEAM_NUM = 10'000'000, ENEMY_TEAM_NUM = 20'000'000,
                                ENEMY_TEAM_DUMMY_NUM = 30'000'000;
  using HeroReports = OrderedMap<std::int32_t, Ptr<HeroReportData>>;  // by m_nHRSN
  HeroReports m_heroReportDatas;

  static std::int32_t GetHeroReportSN(bool bPlayerTeam, std::int32_t hsn) {
    return GetHSN(hsn) + (bPlayerTeam ? PLAYER_TEAM_NUM : ENEMY_TEAM_NUM);
  }
  template <class PlayerBase>
  static std::int32_t GetHeroReportSN(const PlayerBase* unit) {  // 0 for none
    return unit ? GetHeroReportSN(unit->m_bPlayerTeam, unit->m_nHSN) : 0;
  }
  static bool IsPlayerTeam(std::int32_t nHRSN) { return nHRSN < ENEMY_TEAM_NUM; }
  static std::int32_t GetHSN(std::int32_t nHRSN) { return nHRSN % PLAYER_TEAM_NUM; }
  /// Whom a report means: it knows the last seven digits of a serial number, which may have more. Or none.
  template <class T>
  static Ptr<T> FindHero(const OrderedMap<std::int32_t, Ptr<T>>& heroes, std::int32_t hsn) {
    for (const auto& [serial, hero] : heroes)
      if (GetHSN(serial) == GetHSN(hsn)) return hero;
    return {};
  }

  Ptr<HeroReportData> GetHeroReportData(std::int32_t nHRSN) const;  // or none
  void AddBattleReportData(std::int32_t nHRSN, _tagBattleReportType key, std::int32_t value);
  void AddEffectReportData(std::int32_t nHRSN, bool bIsBuff, const std::string& sSystemEffect, std::int32_t nCount);
  std::int32_t GetBattleReportData(std::int32_t nHRSN, _tagBattleReportType key) const;
  template <class PlayerBase>
  std::int32_t GetBattleReportData(const PlayerBase* unit, _tagBattleReportType key) const {
    return GetBattleReportData(GetHeroReportSN(unit), key);
  }
  /// So that units that never act are in it too.
  template <class Players>
  void LoadHeroList(const Players& players) {
    for (const auto& unit : players)
      if (unit) Made(GetHeroReportSN(&*unit));
  }

  std::int32_t GetTotalScore() const;  // of a raid
  /// The reports of the teams asked for. `enemyTeamDummy`: enemies of one kind that hit a raid boss as one, under
  /// ENEMY_TEAM_DUMMY_NUM plus their hero.
  HeroReports GetHeroReportDatas(bool playerTeam, bool enemyTeam, bool enemyTeamDummy) const;
  /// Lists the player's own heroes of the deck; the score counts everybody's.
  Ptr<BossRaidResultData> GetBossRaidResultData(const EndGameHeroUnitDatas& endGameHeroUnitDatas, std::int32_t element,
                                                std::int32_t recordTime) const;

  // For developers
  std::string GetReport_Attack(std::int32_t nTab) const;
  std::string GetReport_Heal(std::int32_t nTab) const;
  std::string GetReport_Effect(std::int32_t nTab) const;
  std::string GetReport_Attack_RaidBoss(std::int32_t nTab) const;

  void fields(Wire& w);

 private:
  HeroReportData& Made(std::int32_t nHRSN);
};
