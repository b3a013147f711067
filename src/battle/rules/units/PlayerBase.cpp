/*
 * Answers what state a unit is in, fills its turn gauge and drops bonds to units that are gone.
 * The raid, provoke and hide states are read from the stats object made in the constructor, so the
 * answers follow its current values. Bonds are checked at each refresh of the icons, before the
 * view is told.
 */
#include "battle/model/PlayerBase.h"

#include "battle/model/BattleView.h"
#include "battle/model/InstantHero.h"
#include "battle/model/PlayerManager.h"

namespace {
constexpr float gaugePerSpeed = 0.07f;
}

PlayerBase::PlayerBase() : m_sInstantHero(Make<InstantHero>()) {}

bool PlayerBase::IsRaidBoss() const { return m_sInstantHero->m_bossRaid; }
bool PlayerBase::IsRaidPart() const { return m_sInstantHero->m_bossRaidDummy; }
bool PlayerBase::IsProvoked() const { return m_sInstantHero->m_nState_provoke >= 0; }
bool PlayerBase::GetAutoState() const { return m_bAuto || IsProvoked() || m_bTowerHero; }

void PlayerBase::InitState() {
  SetPlayerAction(ACT::MOVEHILIGHT);
  m_sReadyAttackData = {};
}

bool PlayerBase::InitHideSkillState() {
  if (m_sInstantHero->m_nState_Hide < 1) return false;
  m_sInstantHero->m_SystemEffects.DispelTargetBuff(*m_sInstantHero, "State_hide");
  UpdateBuffIcon();
  return true;
}

void PlayerBase::UpdateBuffIcon() {
  InstantHero& stats = *m_sInstantHero;
  const PlayerManager* units = PlayerManager::GetInstance();
  if (units && !bDead) {
    // The provoke ends once its provoker can't be found in the opposite team. Slot 0 is a real
    // slot, so "none" has to be -1.
    if (IsProvoked() && !units->GetHeroBySlot(!m_bPlayerTeam, stats.m_nState_provoke)) {
      stats.m_SystemEffects.DispelTargetBuff(stats, "State_provoke");
      stats.m_nState_provoke = -1;
    }
    const PlayerBase* partner = units->GetHeroBySlot(m_bPlayerTeam, stats.m_nState_dmg_share_slot);
    // The bond ends when the partner is missing or dead, and both share amounts go with it.
    if (stats.m_nState_dmg_share_slot >= 0 && (!partner || partner->bDead)) {
      stats.m_SystemEffects.DispelTargetBuff(stats, "State_dmg_share");
      stats.m_nState_dmg_share_slot = -1;
      stats.m_nState_dmg_share = stats.m_nState_dmg_share_Other = 0;
    }
  }
  View().UpdateBuffIcon(*this);
}

void PlayerBase::updateTurnValue() {
  // A speed of 100 adds 7 to the gauge at each call.
  m_nTurnValue += static_cast<float>(m_sInstantHero->GetTurnSpeed(this)) * gaugePerSpeed;
}

void PlayerBase::updatePreTurnValue() {
  m_nPreTurnValue += static_cast<float>(m_sInstantHero->GetTurnSpeed(this)) * gaugePerSpeed;
}

std::int32_t PlayerBase::GetRandomSeed(_tagRT sType) const {
  return PlayerManager::Instance->GetRandomSeedValueByHeroSlot(m_nInitSlot, sType);
}
