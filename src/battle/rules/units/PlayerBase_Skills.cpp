/*
 * Keeps a unit's skill slots: which skill is selected, which effect it shows and how many turns
 * each slot still has to wait. setSkillSlot writes the selection, and the readers look its row up
 * anew from m_nSelectSkillID. Changes to a wait are gathered in nTempAddSkillCool and take effect
 * in UpdateUsedMagicRemainTurn.
 */
#include <algorithm>

#include "battle/model/PlayerBase.h"
#include "cards/hero/SlotSkillCard.h"
#include "core/log/Log.h"
#include "data/general/DataVFX_VFX.h"
#include "data/hero/DataHero_SkillBase.h"

namespace {
constexpr std::int32_t coolChangeThatHolds = 99;

// The result stays between 0 and nCoolTime: 2 turns left, a change of +3 and an nCoolTime of 4
// give 4.
void ApplyCollectedChange(UnitSkillData& slot) {
  slot.nRemainTurn = std::min(std::max(slot.nRemainTurn + slot.nTempAddSkillCool, 0), slot.nCoolTime);
}
}  // namespace

// The starting wait also becomes nCoolTime, the upper bound for later changes. showData is made
// only for a skill that has a table row.
UnitSkillData::UnitSkillData(std::int32_t skillID, std::int32_t remainTurn, std::string icon, std::int32_t leaderSkill,
                             bool lock)
    : nSkillID(skillID),
      nRemainTurn(remainTurn),
      nCoolTime(remainTurn),
      sIcon(std::move(icon)),
      nLeaderSkill(leaderSkill),
      m_bLock(lock) {
  if (auto skill = DataHero_SkillBase::Instance()->GetResource(skillID))
    showData = Make<SkillShowData>(skillID, lock, std::move(skill));
}

// The pointer leads into m_lSkillData, so it must not be kept across changes to that list.
UnitSkillData* PlayerBase::GetUnitSkillData(std::int32_t nSkillID) {
  const auto slot = std::ranges::find(m_lSkillData, nSkillID, &UnitSkillData::nSkillID);
  if (slot != m_lSkillData.end()) return &*slot;
  UtilFunction::LogError(Format("GetUnitSkillData:{0}", nSkillID));
  return nullptr;
}

PlayerBase::SkillRow PlayerBase::SelectedSkill() const {
  return DataHero_SkillBase::Instance()->GetResource(m_nSelectSkillID);
}

SkillDistance_Type PlayerBase::SelectedDistanceType() const {
  const SkillRow skill = SelectedSkill();
  return static_cast<SkillDistance_Type>(skill ? skill->excelData.distance_type : 0);
}

std::int32_t PlayerBase::GetSkillVFXID(const SkillRow& skill) {
  if (!skill) return 0;
  const auto slot = std::ranges::find(m_lSkillData, skill->excelData.id, &UnitSkillData::nSkillID);
  // A positive effect id in the slot goes before the one in the table.
  return slot != m_lSkillData.end() && slot->nVFXID > 0 ? slot->nVFXID : skill->excelData.VFXID;
}

Ptr<const DataVFX_VFXRow> PlayerBase::SelectedEffect() {
  const std::int32_t id = GetSkillVFXID(SelectedSkill());
  return id > 0 ? DataVFX_VFX::Instance()->GetResource(id) : nullptr;
}

void PlayerBase::setSkillSlot(std::int32_t nSkillSlot) {
  // A bad slot, or below a skill without a row, leaves the old selection whole, so that id, range
  // and type keep belonging together.
  if (nSkillSlot < 0 || nSkillSlot >= std::ssize(m_lSkillData)) return;
  const SkillRow skill = DataHero_SkillBase::Instance()->GetResource(m_lSkillData[nSkillSlot].nSkillID);
  if (!skill) return;
  m_nSelectSkillID = skill->excelData.id;
  m_nAttackRange = skill->excelData.distance;
  m_eSelectSkillType = skill->eSkillType;
}

// An unknown skill gives 0, the same answer as the first slot.
std::int32_t PlayerBase::getSkillSlot(std::int32_t nSkillID) const {
  const auto slot = std::ranges::find(m_lSkillData, nSkillID, &UnitSkillData::nSkillID);
  return slot == m_lSkillData.end() ? 0 : static_cast<std::int32_t>(slot - m_lSkillData.begin());
}

void PlayerBase::UpdateUsedMagicRemainTurn() {
  const SkillRow selected = SelectedSkill();
  // The flag is set only when a row was found; later calls then do nothing until it is cleared.
  if (!selected || std::exchange(m_bUsedSkillCoolTimeUpdate, true)) return;
  bool restartsSelected = m_bUsedSkill;
  for (UnitSkillData& slot : m_lSkillData) {
    if (slot.m_bLock) continue;
    if (restartsSelected && slot.nSkillID == m_nSelectSkillID) {
      // The used skill starts its wait afresh without losing a turn here. A second slot with the
      // same skill counts down like the others.
      restartsSelected = false;
      slot.nRemainTurn = selected->excelData.skill_cool;
      ApplyCollectedChange(slot);
    } else {
      if (slot.nTempAddSkillCool != 0) ApplyCollectedChange(slot);
      // With 3 turns left, a change of -1 gives 2 and the passing turn 1. A change of 99 or more
      // skips this countdown, so the wait stays as the change left it.
      if (slot.nTempAddSkillCool < coolChangeThatHolds) slot.nRemainTurn = std::max(slot.nRemainTurn - 1, 0);
    }
    slot.nTempAddSkillCool = 0;
  }
}

std::int32_t PlayerBase::SkillRemainCoolTimeCount() const {
  std::int32_t turns = 0;
  for (const UnitSkillData& slot : m_lSkillData) {
    const SkillRow skill = DataHero_SkillBase::Instance()->GetResource(slot.nSkillID);
    if (slot.nRemainTurn > 0 && skill && !slot.m_bLock && skill->excelData.is_passive < 1) turns += slot.nRemainTurn;
  }
  // This adds up turns, not skills: waits of 2 and 3 give 5.
  return turns;
}

// True for a helping skill of the player's unit and for any other skill of an enemy.
bool PlayerBase::checkUseSkillTeam() const { return m_bPlayerTeam == IsHelpingSkill(m_eSelectSkillType); }
