/*
 * Turns a unit's stats into the shares that its gauges show. Health and part gauges go through
 * HealthBar, which takes a snapshot of the stats at the call; the others divide a value by its
 * full mark and stop at 1. Nothing is stored, so a gauge follows the stats whenever it is asked
 * again.
 */
#include "battle/model/PlayerBase.h"
#include "battle/rules/stats/Reckoning.h"

namespace {
/// What the bar over a unit shows: its health, or the meter of a raid boss's part.
struct HealthBar {
  float health, most, shield, wholeShield;

  static HealthBar OfPart(const InstantHero& stats) { return Of(stats, stats.GetPartHP(), stats.GetMaxPartHP()); }
  static HealthBar Of(const InstantHero& stats) {
    // A raid boss's part shows its own meter, and other units a single bar of health.
    return stats.m_bossRaidDummy ? OfPart(stats) : Of(stats, stats.GetHP(true), stats.GetMaxHP(true));
  }
  static HealthBar Of(const InstantHero& stats, std::int32_t health, std::int32_t most) {
    return {Real(health), Real(most), stats.m_nState_hp_shield, stats.m_nMaxState_hp_shield};
  }

  /// A shield that doesn't fit into what is missing lengthens the bar.
  float Length() const { return health + wholeShield > most ? most + wholeShield : most; }
  // With health 90 of 100 and a whole shield of 30 the bar is 130 long, so health fills 90/130
  // with the shield counted and 90/100 without.
  float HealthShare(bool withShield) const { return Share(health, withShield ? Length() : most); }
  float ShieldShare() const { return Share(health + shield, Length()); }
};

// A value at or above the full mark gives 1, which also covers 0 out of 0.
float UpToFull(float value, float full) { return value < full ? Share(value, full) : 1; }

float ShareOfFullBar(std::int32_t value, std::int32_t GameManager::* full) {
  const GameManager* battle = GameManager::GetInstance();
  return battle ? UpToFull(Real(value), Real(battle->*full)) : 0;
}
}  // namespace

float PlayerBase::GetHPRatio(bool bCheckShield) const {
  return HealthBar::Of(*m_sInstantHero).HealthShare(bCheckShield);
}
float PlayerBase::GetShieldHPRatio() const { return HealthBar::Of(*m_sInstantHero).ShieldShare(); }
float PlayerBase::GetMaxHPAndShield() const { return HealthBar::Of(*m_sInstantHero).Length(); }
// Skips HealthBar, so even a raid boss's part reports its health here, not its meter. The
// health-based passives build on this figure.
float PlayerBase::GetHPPecent() const {
  return Share(Real(m_sInstantHero->GetHP(true)) * 100, Real(m_sInstantHero->GetMaxHP(true)));
}

float PlayerBase::GetPartHPRatio(bool bCheckShield) const {
  return HealthBar::OfPart(*m_sInstantHero).HealthShare(bCheckShield);
}
float PlayerBase::GetPartShieldHPRatio() const { return HealthBar::OfPart(*m_sInstantHero).ShieldShare(); }
float PlayerBase::GetMaxPartHPAndShield() const { return HealthBar::OfPart(*m_sInstantHero).Length(); }
float PlayerBase::GetPartHPPecent() const { return GetPartHPRatio(false) * 100; }

float PlayerBase::GetTurnRatio() const { return UpToFull(m_nTurnValue, fullGauge); }
float PlayerBase::GetTurnSpeedRatio(std::int32_t nTurnSpeed) const {
  return ShareOfFullBar(nTurnSpeed, &GameManager::m_nMaxTurnSpeed);
}
float PlayerBase::GetAtkRatio(std::int32_t nAtk) const { return ShareOfFullBar(nAtk, &GameManager::m_nMaxAttValue); }
float PlayerBase::GetDefRatio(std::int32_t nDef) const { return ShareOfFullBar(nDef, &GameManager::m_nMaxDefValue); }
// A counter whose maximum is 0 reads as full once its count is 0 or more.
float PlayerBase::GetCommonCountRatio() const {
  const ConditionCommonCountPassive& counter = m_sInstantHero->m_sCnd_add_common_count;
  return UpToFull(Real(counter.getCommonCount()), Real(counter.nCommon_Count_Max));
}
