/*
 * Turns a hero record into a unit ready for battle, and refits it for a new phase or round.
 * Ordinary units and guard towers have their own entry points, which share the same steps: fill
 * the stats, take over the record, look up the hero's row, add the skill slots and dress the
 * model. Later steps read what TakeRecord() stored, so it has to run first. Both entry points
 * return false when the hero has no row, and the unit is then left without skills.
 */
#include "battle/model/GameManager.h"
#include "battle/model/InstantHero.h"
#include "battle/model/PlayerBase.h"
#include "battle/model/PlayerManager.h"
#include "cards/rules/GameRules.h"
#include "core/log/Log.h"
#include "data/general/DataMain_Config.h"
#include "data/general/DataMain_HeroRewardExp.h"
#include "data/general/DataVFX_VFX.h"
#include "data/hero/DataHero_Costume.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/hero/DataHero_Phase.h"
#include "data/hero/DataHero_SkillBase.h"
#include "data/stage/DataStage_AreaBase.h"
#include "data/stage/DataStage_StageBase.h"
#include "data/stage/DataStage_Tower_Floor.h"
#include "engine/objects/Object.h"
#include "net/records/Heroes.h"
#include "net/records/Tower.h"
#include "net/session/UserData.h"

namespace {
struct Loot {
  std::int32_t exp = 0, silver = 0;
};

/// What one enemy of that level is worth in the running battle, with its share of the stage's own reward.
Loot LootOf(const GameManager& battle, const stResData_HeroRewardExp& level) {
  // The caller must have made sure that the area and stage rows exist.
  const auto area = battle.AreaRow();
  const auto rated = [&](std::int32_t exp, std::int32_t silver) {
    // The rate is divided as a float; in whole numbers a rate of 150 would shrink to 1 instead of
    // 1.5.
    return Loot{ToInt(static_cast<float>(exp) * (static_cast<float>(area->excelData.exp_reward_rate) / 100)),
                ToInt(static_cast<float>(silver) * (static_cast<float>(area->excelData.silver_reward_rate) / 100))};
  };
  const auto mode = static_cast<AreaModeType>(area->excelData.mode);
  if (battle.GetReTryTowerMode()) return {};  // a floor is paid once
  if (mode == AreaModeType::PVPDungeon) return rated(level.Arena_Monster_Reward_Exp, level.Arena_Monster_Reward_Silver);

  Loot whole{battle.StageRow()->excelData.exp_reward, battle.StageRow()->excelData.silver_reward};
  if (mode == AreaModeType::TowerDungeon) {
    const std::int32_t cleared = NetworkModule::UserData::sTowerStageData->GetCurrentFloor(area);
    // The floor being fought is the one after the last cleared: start_stage 100 with 4 cleared
    // gives row 105. Past the last row there is no reward.
    const auto floor = DataStage_Tower_Floor::Instance()->GetResource(area->excelData.start_stage + cleared + 1);
    if (!floor) return {};
    whole = {floor->excelData.reward_exp, floor->excelData.reward_silver};
  }
  const auto monsters = static_cast<float>(battle.m_nStageTotalMonsterCount);
  // Without monsters the share is 0, which avoids a division by zero.
  const auto share = [&](std::int32_t sum) { return monsters > 0 ? ToInt(static_cast<float>(sum) / monsters) : 0; };
  const Loot own = rated(level.Monster_Reward_Exp, level.Monster_Reward_Silver);
  // The area's rate applies to the level reward only, not to the share. At rate 150 a level reward
  // of 50 becomes 75, and a stage reward of 300 among 10 monsters adds 30, so 105.
  return {own.exp + share(whole.exp), own.silver + share(whole.silver)};
}

DataHero_HeroBase::Row RowForUnit(const HeroData& hero) {
  DataHero_HeroBase::Row row = DataHero_HeroBase::Instance()->GetResource(hero.HeroID);
  if (!row) UtilFunction::LogError(Format("*** Error PlayerBase::SetInitValue() there is no hero {0}", hero.HeroID));
  return row;
}
}  // namespace

bool PlayerBase::SetInitValue(const Ptr<HeroData>& sHeroData, bool bLeader, bool bPlayerTeam, std::int32_t nSlot,
                              CommonEffects* lCommonSystemEffect, const HeroUnitData* sHeroUnitData) {
  // The side is set before the stats are filled, since SetInstantHero() is handed this unit.
  m_bPlayerTeam = bPlayerTeam;
  m_sInstantHero->SetInstantHero(sHeroData, bLeader, lCommonSystemEffect, this, sHeroUnitData);
  return FinishSetUp(sHeroData, bLeader, nSlot);
}

bool PlayerBase::FinishSetUp(const Ptr<HeroData>& sHeroData, bool bLeader, std::int32_t nSlot) {
  m_nHSN = sHeroData->HSN;
  // Empties the skill list and stores level, costume and leadership, which the rewards and the
  // skill slots below depend on.
  TakeRecord(sHeroData, bLeader, nSlot);
  RollRewards();
  const auto row = RowForUnit(*sHeroData);
  if (!row) return false;
  // Makes GetAutoState() true, so such a unit plays by itself on either side.
  if (row->heroType == eHeroType::GuildTower || row->heroType == eHeroType::BossRaid_Tower) m_bTowerHero = true;
  AddSkillSlots(*sHeroData, true);
  Dress(*row);
  SetCurrentTurnOutLineEffect(false);
  return true;
}

bool PlayerBase::SetGuardTowerInitValue(const Ptr<HeroData>& sHeroData, bool bLeader, bool bPlayerTeam,
                                        std::int32_t nSlot, CommonEffects* lCommonSystemEffect,
                                        const GuardTowerDatas* sGuardTowerDatas) {
  m_bPlayerTeam = bPlayerTeam;
  m_sInstantHero->SetInstantGuardTowerHero(sHeroData, bLeader, lCommonSystemEffect, this, sGuardTowerDatas);
  TakeRecord(sHeroData, bLeader, nSlot);
  // A guard tower is worth nothing when beaten, so no rewards are rolled for it.
  m_nMonsterRewardExp = m_nMonsterRewardSilver = 0;
  const auto row = RowForUnit(*sHeroData);
  if (!row) return false;
  // Even as leader a guard tower adds no leader skill to its team.
  AddSkillSlots(*sHeroData, false);
  Dress(*row);
  return true;
}

void PlayerBase::TakeRecord(const Ptr<HeroData>& hero, bool isLeader, std::int32_t slot) {
  m_lSkillData.clear();
  m_nSelectSkillID = 0;
  m_eSelectSkillType = SkillType::Attack;
  m_nInitSlot = slot;
  m_nCostume = hero->HeroCostume;
  // The unit keeps a clone, not the caller's record.
  m_sHeroData = hero->Clone();
  if (isLeader) m_nLeader = 1;
}

void PlayerBase::RollRewards() {
  const GameManager* battle = GameManager::GetInstance();
  // Outside a running battle the rewards stay as they were.
  if (!battle || !battle->StageRow() || !battle->AreaRow()) return;
  const auto level = DataMain_HeroRewardExp::Instance()->GetResource(m_sHeroData->Level);
  if (!level) return;
  Loot loot = LootOf(*battle, level->excelData);
  // The roll decides about silver only; experience is kept in any case. With a drop chance of 30,
  // a roll of 31 or more loses the silver, and otherwise 100 silver becomes something between 60
  // and 140.
  if (GameManager::Chance().Range(1, 101) > DataMain_Config::GetConfigInt("c_silver_drop_chance"))
    loot.silver = 0;
  else if (loot.silver > 0)
    loot.silver = ToInt(static_cast<float>(loot.silver) * GameManager::Chance().Range(0.6f, 1.4f));
  m_nMonsterRewardExp = loot.exp;
  m_nMonsterRewardSilver = loot.silver;
}

void PlayerBase::AddSkillSlots(const HeroData& hero, bool mayLead) {
  const GameManager* battle = GameManager::GetInstance();
  PlayerManager* units = PlayerManager::GetInstance();
  const bool leads = mayLead && m_nLeader > 0 && battle && units;
  for (std::size_t i = 0; i < hero.SkillID.size(); ++i) {
    const SkillRow skill = DataHero_SkillBase::Instance()->GetResource(hero.SkillID[i]);
    // A skill without a row takes no slot and the following ones move up, so a slot number need
    // not match the position in the record.
    if (!skill) continue;
    // Awaken 2 locks a skill that asks for 3. The slot is added all the same, but IsReady() turns
    // it down.
    const bool locked = hero.Awaken < skill->excelData.awakenskill;
    if (leads && !locked && skill->excelData.leaderskill > 0 &&
        UtilFunction::GetLeaderSkillMode(skill, battle->m_eAreaModeType))
      (m_bPlayerTeam ? units->lPlyaerTeamSkill : units->lEnemyTeamSkill).push_back(skill->excelData.id);
    AddSkillSlot(skill, locked, i == 0);
  }
}

void PlayerBase::AddSkillSlot(const SkillRow& skill, bool locked, bool select) {
  const stResData_SkillBase& row = skill->excelData;
  // The reference is good only until the list grows again, so the slot must be filled before
  // another is added.
  UnitSkillData& slot = m_lSkillData.emplace_back(row.id, 0, row.icon, row.leaderskill, locked);
  slot.nCoolTime = row.skill_cool;
  slot.nVFXID = row.VFXID;
  // The costume shifts the effect number: 1200 with a costume value of 3 looks up 1203. If no
  // effect has that number, the delays keep their defaults.
  if (const auto costume = DataHero_Costume::Instance()->GetResource(m_nCostume))
    slot.nVFXID += costume->excelData.skillVFXID;
  if (const auto effect = slot.nVFXID > 0 ? DataVFX_VFX::Instance()->GetResource(slot.nVFXID) : nullptr) {
    slot.nVFX_my_delay = effect->excelData.VFX_my_delay;
    slot.lVFX_tg_delay = effect->lVFX_Tg_delay;
    slot.lVFX_tg_motion_delay = effect->lVFX_Tg_motion_delay;
    slot.nVFX_tg_text_delay = effect->excelData.VFX_tg_text_delay;
    slot.nVFX_tg_delay_distance = effect->excelData.VFX_tg_delay_distance;
    slot.nVFX_turnend_delay = effect->excelData.VFX_turnend_delay;
  }
  // Callers ask for this on the first slot of an emptied list, so index 0 is the slot just added.
  // It comes last, when the slot is complete.
  if (select) setSkillSlot(0);
}

void PlayerBase::PhaseUnitSkill(std::int32_t nPhaseIndex) {
  const auto phase = DataHero_Phase::Instance()->GetResource(nPhaseIndex);
  // Leaves before anything is cleared, so with an unknown phase the unit keeps its skills.
  if (!phase) return;
  const stResData_Phase& row = phase->excelData;
  InstantHero& stats = *m_sInstantHero;
  // The old skills and the lists of casts bound to events go before the loop fills in the new
  // phase. Clearing them later would also remove what the loop has added.
  m_lSkillData.clear();
  stats.m_lCnd_turn_start_evt_cast.clear();
  stats.m_lCnd_turn_end_evt_cast.clear();
  stats.m_lCnd_atk_end_evt_cast.clear();
  stats.m_lCnd_atk_end_evt_cast_team.clear();
  for (int n = row.skill.first; n <= row.skill.last; ++n) {
    const SkillRow skill = DataHero_SkillBase::Instance()->GetResource(row.skill[n]);
    if (!skill) continue;
    // Phase skills are never locked, whatever the hero's awakening.
    AddSkillSlot(skill, false, n == row.skill.first);
    // A passive also takes a slot, but IsReady() keeps it from being chosen; it works through the
    // conditions registered here.
    if (skill->excelData.is_passive > 0) AddPhasePassives(skill);
  }
  stats.m_nPhase_index = row.change_phase_index;
  ShowPhaseModel(row.change_prefabindex);
  // Added to what is there, so phases build up: 20 followed by 30 makes 50. Running the same phase
  // twice would count its bonus twice.
  stats.m_nH_Final_Atk_up_mul += static_cast<float>(row.phase_atk_mul);
  stats.m_nH_Final_Def_up_mul += static_cast<float>(row.phase_def_mul);
}

void PlayerBase::AddPhasePassives(const SkillRow& skill) {
  for (const stCheckSystemEffect& check : skill->listSystemEffect)
    m_sInstantHero->m_SystemEffects.AddConditionSystemEffect(*m_sInstantHero, check, skill->excelData.id, false);
}

void PlayerBase::InitSecondStageValue(Hex* hex) {
  SetPlayerAction(ACT::IDLE);  // the turn that won the round had no end
  // The tile is final, so no earlier tile from the last round remains as the start of a move.
  SetCurHex(hex, true);
  SetPos(hex->object->Position(), false, true);
  updateAttackRotation(true);
  m_nTurnValue = 0;
  m_sInstantHero->m_SystemEffects.DispelBuff(*m_sInstantHero, CSystemEffectManager::all, CSystemEffectManager::all);
  // Has to follow the dispel, or the view would be refreshed with the buffs still in place.
  UpdateBuffIcon();
}

void PlayerBase::SetCurHex(Hex* sHex, bool bFinalize) {
  m_sCurHex = sHex;
  // Without bFinalize the earlier tile stays remembered, so a move that is still open keeps its
  // starting point.
  if (bFinalize) m_sBeforeMoveHex = sHex;
}
