/*
 * Moves, copies and refuses effects, shifts cool times, and tells what a unit's states keep it
 * from doing. Stealing and giving run through MoveEffects, copying through CopyEffects; both take
 * a snapshot with OldestEffects and then let GiveCopy create new effects on the receiver.
 * UpdateProvokeBuff and UpdateDmgShareBuff do more than ask: if the other unit is no longer
 * listed, they also clear the state.
 */
#include <algorithm>

#include "battle/model/PlayerBase.h"
#include "battle/model/PlayerManager.h"
#include "battle/rules/skills/Telling.h"
#include "battle/rules/stats/Reckoning.h"
#include "data/hero/DataHero_SkillBase.h"
#include "net/records/BattleReport.h"

namespace {
// Stands for every slot in AddSkillCoolTime, where single slots are counted from 1.
constexpr std::int32_t allSkillSlots = 99;
constexpr std::int32_t asLongAsItHas = 99;  // as the turns of a copy
constexpr float lostTurnDelay = 0.5f;

/// The first so many, as they are now: moving them changes the list.
template <class Test>
CSystemEffectManager::Effects OldestEffects(const PlayerBase& unit, SystemEffectBuffType kind, std::int32_t count,
                                            Test mayMove) {
  // The result holds the effects by handle, so MoveEffects can still read one after TakeAway has
  // removed it from its unit.
  CSystemEffectManager::Effects found;
  // The list is walked from its start, and effects that may not move do not use up the count. A
  // count of zero or less finds nothing.
  for (const auto& effect : unit.m_sInstantHero->m_SystemEffects.GetSystemEffectList())
    if (std::ssize(found) < count && effect->m_eBuffType == kind && mayMove(effect->m_sEffectID))
      found.push_back(effect);
  return found;
}

/// One whose turns were cut to none or less must not arrive as an endless one.
void GiveCopy(const CSystemEffectPassive& effect, PlayerBase& receiver, const PlayerBase& caster, std::int32_t turns) {
  InstantHero& stats = *receiver.m_sInstantHero;
  // Turns of 0 or -2 become 1, and an endless effect arrives with one turn less than endless. The
  // new caster replaces the old one, so damage over time from the copy is credited to him.
  stats.m_SystemEffects.AddBuff(stats, effect.m_sEffectID, effect.m_nParam, effect.m_nParam2, effect.m_nParam3,
                                std::clamp(turns, 1, CSystemEffectPassive::E_INFINIT_TURN - 1), false,
                                BattleReportData::GetHeroReportSN(&caster));
}

void TakeAway(const Ptr<CSystemEffectPassive>& effect, PlayerBase& unit) {
  unit.m_sInstantHero->m_SystemEffects.Remove(*unit.m_sInstantHero, effect);
}

std::int32_t MoveEffects(SystemEffectBuffType kind, std::int32_t count, PlayerBase& from, PlayerBase& to,
                         const PlayerBase& caster, std::int32_t addedTurns) {
  const auto moving = OldestEffects(from, kind, count, PlayerBase::CheckPassStealBuffEffect);
  for (const auto& effect : moving) {
    // Taking an effect away can change the current health, so it is noted beforehand and put back
    // when giver and receiver are the same unit.
    const std::int32_t health = from.m_sInstantHero->m_nCurHP;
    TakeAway(effect, from);
    if (&from == &to) from.m_sInstantHero->m_nCurHP = health;  // he has it again at once
    // Two separate questions: CheckPassStealBuffEffect decides what is taken, and only a true
    // answer here lets it be given on. An effect that fails is removed all the same and counts in
    // the result.
    if (PlayerBase::CheckNotStealBuffEffect(effect->m_sEffectID))
      GiveCopy(*effect, to, caster, Sum(effect->m_nRemainTurn, addedTurns));
  }
  return static_cast<std::int32_t>(moving.size());
}

std::int32_t CopyEffects(SystemEffectBuffType kind, std::int32_t count, const PlayerBase& from, PlayerBase& to,
                         std::int32_t turns) {
  const auto copied = OldestEffects(from, kind, count, [](std::string_view key) {
    // Both questions are asked before the choice, unlike in MoveEffects, so an effect that cannot
    // be given does not use up the count.
    return PlayerBase::CheckPassStealBuffEffect(key) && PlayerBase::CheckNotStealBuffEffect(key);
  });
  for (const auto& effect : copied)
    GiveCopy(*effect, to, to, Sum(turns == asLongAsItHas ? effect->m_nRemainTurn : turns, 1));
  return static_cast<std::int32_t>(copied.size());
}

bool HasCoolTime(const Ptr<const DataHero_SkillBaseRow>& skill) { return skill && skill->excelData.skill_cool > 0; }

bool ShiftCoolTimeNow(UnitSkillData& slot, std::int32_t change) {
  const std::int32_t before = slot.nRemainTurn;
  // Stays between zero and the full cool time: with 3 left of 5, a change of 4 gives 5 and one of
  // -4 gives 0. The result is false if the slot was at that limit already.
  slot.nRemainTurn = std::min(std::max(Sum(before, change), 0), slot.nCoolTime);
  return slot.nRemainTurn != before;
}

bool WillShiftAtTurnEnd(const UnitSkillData& slot, std::int32_t change, std::int32_t selectedSkill) {
  const auto skill = DataHero_SkillBase::Instance()->GetResource(slot.nSkillID);
  // Only a forecast, nothing is changed. The selected skill counts whatever it has left, provided
  // it has a cool time; any other needs room in the direction of the change.
  return skill && ((slot.nSkillID == selectedSkill && HasCoolTime(skill)) ||
                   (change > 0 ? slot.nRemainTurn < slot.nCoolTime : slot.nRemainTurn > 0));
}

bool IsListed(bool playerTeam, std::int32_t slot) {
  // Without a PlayerManager nobody is listed.
  return PlayerManager::GetInstance() && PlayerManager::GetInstance()->GetHeroBySlot(playerTeam, slot);
}

bool StrikesNeighbours(const UnitSkillData& slot) {
  const auto skill = DataHero_SkillBase::Instance()->GetResource(slot.nSkillID);
  return skill && !slot.m_bLock && skill->excelData.is_passive < 1 && skill->eSkillType == SkillType::Attack &&
         skill->excelData.distance < 2;
}
}  // namespace

bool PlayerBase::AddTurnSpeedGauge(std::int32_t nGauge) {
  // The gauge cannot go below zero: 30 and a change of -50 give 0.
  m_nTurnValue = std::max(m_nTurnValue + Real(nGauge), 0.0f);
  return true;
}

bool PlayerBase::AddInstantTurnSpeedValue(std::int32_t nSpeed, std::int32_t nGauge) {
  m_sInstantHero->m_nInstantTurnSpeed = std::max(Sum(m_sInstantHero->m_nInstantTurnSpeed, nSpeed), 0);
  return AddTurnSpeedGauge(nGauge);
}

bool PlayerBase::AddSkillCoolTime(std::int32_t nSlot, std::int32_t nChange, bool bKeep) {
  if (nChange == 0) return false;
  const bool isForAll = nSlot == allSkillSlots;
  // For all slots with bKeep, the result depends on the selected skill alone.
  bool changes = isForAll && bKeep && HasCoolTime(SelectedSkill());
  std::int32_t number = 0;
  for (UnitSkillData& slot : m_lSkillData) {
    // The number goes up before anything is skipped, so a locked slot keeps its place in the count
    // and slot 3 stays the third.
    if ((++number != nSlot && !isForAll) || slot.m_bLock) continue;
    if (!bKeep) {
      changes |= ShiftCoolTimeNow(slot, nChange);
      continue;
    }
    // The change is only noted here and nRemainTurn stays as it is, which is why the result has to
    // be forecast.
    slot.nTempAddSkillCool = Sum(slot.nTempAddSkillCool, nChange);
    if (!isForAll) changes = WillShiftAtTurnEnd(slot, nChange, m_nSelectSkillID);
  }
  return changes;
}

std::int32_t PlayerBase::AddBuffCoolTime(std::int32_t nBuffType, std::int32_t nChange) {
  const auto kind = static_cast<SystemEffectBuffType>(nBuffType);
  // Any value other than BUFF or DEBUFF means both kinds.
  const bool isForAll = kind != SystemEffectBuffType::BUFF && kind != SystemEffectBuffType::DEBUFF;
  std::int32_t changed = 0;
  for (const auto& effect : m_sInstantHero->m_SystemEffects.GetSystemEffectList()) {
    const auto row = DataMain_SystemEffect::Instance()->GetResource(effect->m_sEffectID);
    // Effects that show no icon are neither changed nor counted.
    if (!row || row->eBuffIconShowType == SystemEffectBuffIconShowType::NO_SHOW) continue;
    if (!isForAll && effect->m_eBuffType != kind) continue;
    effect->AddRemainTurn(nChange);
    ++changed;
  }
  return changed;
}

std::int32_t PlayerBase::AddStealBuff(PlayerBase* sTarget, std::int32_t nCount, std::int32_t nAddTurn) {
  // The added turn comes on top of nAddTurn: a buff with 2 left and nothing to add arrives with 3.
  // A debuff given away below keeps its turns.
  return MoveEffects(SystemEffectBuffType::BUFF, nCount, *sTarget, *this, *this, Sum(nAddTurn, 1));
}

std::int32_t PlayerBase::GiveDebuff(PlayerBase* sTarget, std::int32_t nCount) {
  return MoveEffects(SystemEffectBuffType::DEBUFF, nCount, *this, *sTarget, *this, 0);
}

std::int32_t PlayerBase::AddCopyBuff(const PlayerBase* sTarget, std::int32_t nCount, std::int32_t nTurn) {
  return CopyEffects(SystemEffectBuffType::BUFF, nCount, *sTarget, *this, nTurn);
}

std::int32_t PlayerBase::AddCopyDeBuff(const PlayerBase* sTarget, std::int32_t nCount, std::int32_t nTurn) {
  return CopyEffects(SystemEffectBuffType::DEBUFF, nCount, *sTarget, *this, nTurn);
}

std::int32_t PlayerBase::ShareBuff(std::int32_t nValue1, std::int32_t nValue2, SystemEffectTargetType eTarget) {
  // nValue1 is only a switch; how many buffs are shared does not depend on it.
  if (nValue1 < 1) return 0;
  for (const auto& effect : OldestEffects(*this, SystemEffectBuffType::BUFF, INT32_MAX, [](auto&) { return true; })) {
    // With a zero the owner loses the buff, even if the target type then gives it to nobody. The
    // loop runs over a snapshot, so removing is possible here.
    if (nValue2 == 0) TakeAway(effect, *this);
    if (eTarget != SystemEffectTargetType::AttackerTeam) continue;
    for (PlayerBase* unit : PlayerManager::GetAllUnit())
      if (unit && unit != this && unit->m_bPlayerTeam == m_bPlayerTeam)
        GiveCopy(*effect, *unit, *this, effect->m_nRemainTurn);
  }
  return 0;
}

// A tower shrugs off every effect. Bosses and units immune to crowd control do so only with those
// that CheckBossImmuneStunTypebuff names.
bool PlayerBase::ShrugsOff(std::string_view sEffectID) const {
  return m_bTowerHero ||
         ((m_bBoss || m_sInstantHero->m_State_cc_immune > 0) && UtilFunction::CheckBossImmuneStunTypebuff(sEffectID));
}

bool PlayerBase::AddInstantState(std::string_view sEffectID, PlayerBase* sTarget, float nTextDelay,
                                 std::int32_t nAddTurn) {
  const auto row = DataMain_SystemEffect::Instance()->GetResource(sEffectID);
  if (!row) return false;
  // Counted before any refusal, so a cast that the target resists still counts for the quest.
  Telling::QuestOfCast(*this, *sTarget, row->excelData.index);
  InstantHero& stats = *sTarget->m_sInstantHero;
  const Vec3 at = Telling::NodePoint(*sTarget, row->eNodeType) + Telling::behind;
  const auto refuse = [&](BattleWord word) {
    Telling::Word(nTextDelay, at, word, IngameTextType::IMMUNE);
    return false;
  };
  // Asked before the immunities, so a tower that is also immune gets the word Unaffected.
  if (sTarget->ShrugsOff(sEffectID)) return refuse(BattleWord::Unaffected);
  if (stats.m_nState_debuff_immune >= 1 || stats.m_nState_All_buff_immune >= 1 ||
      stats.IsImmuneTo(row->excelData.index))
    return refuse(BattleWord::Immune);

  // One turn more than asked for: 2 become 3. No caster is recorded, only a 0.
  stats.m_SystemEffects.AddBuff(stats, sEffectID, 1, 0, 0, nAddTurn + 1, false, 0);
  Telling::EffectName(nTextDelay, at, *row);
  sTarget->UpdateBuffIcon();
  if (GameManager* battle = GameManager::GetInstance())
    battle->AddEffectReportData(this, sTarget, &row->excelData, 1, SystemEffectTargetType::None);
  return true;
}

bool PlayerBase::stateBuff(float& nDelay) const {
  // Stun goes before sleep, so a unit with both is called stunned. nDelay is written only when the
  // turn is lost.
  const bool isStunned = m_sInstantHero->m_nState_stun >= 1;
  if (!isStunned && m_sInstantHero->m_nState_sleep < 1) return false;
  Telling::Word(0, Telling::TilePoint(*this), isStunned ? BattleWord::Stunned : BattleWord::Asleep,
                IngameTextType::DEBUFF);
  nDelay = lostTurnDelay;
  return true;
}

bool PlayerBase::UpdateProvokeBuff() {
  InstantHero& stats = *m_sInstantHero;
  if (stats.m_nState_provoke < 0) return false;
  // The state holds the provoker's slot, which is looked up in the other team.
  if (IsListed(!m_bPlayerTeam, stats.m_nState_provoke)) {
    Telling::Word(0, Telling::TilePoint(*this), BattleWord::Provoked, IngameTextType::DEBUFF_DAMAGE_TEXT);
    return true;
  }
  // The provoker is gone. Effect, slot and icon are cleared together, so the next call stops at
  // the negative slot.
  stats.m_SystemEffects.DispelTargetBuff(stats, "State_provoke");
  stats.m_nState_provoke = -1;
  UpdateBuffIcon();
  return false;
}

bool PlayerBase::UpdateDmgShareBuff() {
  InstantHero& stats = *m_sInstantHero;
  if (stats.m_nState_dmg_share_slot < 0) return false;
  // The partner is looked up in the unit's own team. If he is missing, the shares are cleared with
  // the slot, as PassShareOn reads all three.
  if (IsListed(m_bPlayerTeam, stats.m_nState_dmg_share_slot)) return true;
  stats.m_SystemEffects.DispelTargetBuff(stats, "State_dmg_share");
  stats.m_nState_dmg_share_slot = -1;
  stats.m_nState_dmg_share = stats.m_nState_dmg_share_Other = 0;
  UpdateBuffIcon();
  return false;
}

bool PlayerBase::GetPassBuffState(CheckPassAddBuffState) const {
  // Unlike in stateBuff, any value but zero counts, and the argument makes no difference.
  return m_sInstantHero->m_nState_stun != 0 || m_sInstantHero->m_nState_sleep != 0;
}

bool PlayerBase::checkCannotMove() const {
  const InstantHero& stats = *m_sInstantHero;
  // A range of zero is announced only if the H_move_down_add effect is present; a unit that has no
  // range for another reason gets false and no word.
  if (stats.GetMoveRange() > 0 || stats.m_nHeroID == arenaTowerHeroID || m_bTowerHero ||
      !stats.CheckIngameBuff("H_move_down_add"))
    return false;
  Telling::Word(0, Telling::TilePoint(*this), BattleWord::CannotMove, IngameTextType::DEBUFF_DAMAGE_TEXT);
  return true;
}

bool PlayerBase::CheckHideSkillState(SkillType eSkillType) const {
  const PlayerManager* units = PlayerManager::GetInstance();
  return units && m_sInstantHero->m_nState_Hide >= 1 &&
         (eSkillType == SkillType::Attack || eSkillType == SkillType::Debuff) &&
         units->GetLiveHeroCount_NoCheckDeadValue(m_bPlayerTeam, false) > 1;
}

bool PlayerBase::checkAttackStopped() const {
  const PlayerManager* units = PlayerManager::GetInstance();
  // Units of the other team, towers and flying ones are not held back by this check.
  if (!m_bPlayerTeam || m_bTowerHero || m_sInstantHero->GetFly() >= 1) return false;
  // True only for the last of the player's heroes, and only if he has no unlocked active attack
  // with a distance below 2. Without a PlayerManager he is taken to be the last.
  return (!units || units->GetReaminHeroCount(true) <= 1) && std::ranges::none_of(m_lSkillData, StrikesNeighbours);
}
