/*
 * Fills an InstantHero for battle from a hero's record, its table rows and its gear. Level and
 * grade give the main stats, the row gives the rest, and these are kept as basic values before
 * passives, runes and account bonuses are added. Effects meant for whole teams aren't applied at
 * once: they collect in a shared list, which SetCommonPassive later offers to a unit. Heroes, boss
 * parts and guard towers have entry points of their own. Each sets current health last, when the
 * effects that may change the maximum are in place.
 */
#include <algorithm>
#include <cmath>

#include "battle/model/InstantHero.h"
#include "battle/model/PlayerBase.h"
#include "battle/model/UnitTypes.h"
#include "battle/rules/stats/Reckoning.h"
#include "cards/rules/CostumeStats.h"
#include "cards/rules/GameRules.h"
#include "data/general/DataMain_Grade.h"
#include "data/general/DataMain_HeroRewardExp.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/hero/DataHero_SkillBase.h"
#include "data/hero/DataHero_Tower.h"
#include "data/hero/MaterialHeroes.h"
#include "data/item/DataItem_Item.h"
#include "data/item/DataItem_Item_SetData.h"
#include "data/stage/DataRaid_RaidBoss_Config.h"
#include "net/records/Account.h"
#include "net/records/Arena.h"
#include "net/records/BattleResult.h"
#include "net/records/Heroes.h"
#include "net/session/UserData.h"

namespace {
constexpr float rowStatUnit = 30000;        // the three main stats of a hero's row are shares of this
constexpr std::int32_t enemyCurveEnd = 70;  // beyond this level enemies grow by a fixed rate
constexpr std::int32_t teamPassiveID = 1;   // no skill's: what a team shares fires without a name
constexpr std::int32_t runeOptionSlots = 4;

/// What the stats at the highest level of a grade are divided by.
float LevelCurve(float atFirstLevel, std::int32_t level, std::int32_t maxLevel) {
  // The exponent runs from 1 at level 1 down to 0 at the highest level, so the divisor falls from
  // atFirstLevel to 1. With 4 at the first level and a highest level of 31, level 16 gives 4 to
  // the power of 15/30, which is 2.
  return std::pow(atFirstLevel, Real(Sum(maxLevel, Negative(level))) / Real(maxLevel - 1));
}

// Decides whether a team effect applies to this unit, judged by the team of the unit that brought
// it.
bool Reaches(const stCheckSystemEffect& entry, const PlayerBase* unit, const InstantHero& stats) {
  using enum SystemEffectTargetType;
  // Tower entries skip the test of teams altogether.
  if (entry.bIsTowerBuff) return true;
  if (!entry.sParentPlayer) return false;
  // Without a unit the team stored in the stats decides, which Identify leaves untouched in that
  // case.
  const bool isFriend = entry.sParentPlayer->m_bPlayerTeam == (unit ? unit->m_bPlayerTeam : stats.m_bPlayerTeam);
  const SystemEffectTargetType target = entry.sSystemEffect->eSystemEffectTarget;
  // The distance from CommonAttackerTeam_ALL is compared with the element's number, so both enums
  // must list the elements in the same order.
  if (target >= CommonAttackerTeam_WATER && target <= CommonAttackerTeam_DARK)
    return isFriend && static_cast<int>(stats.m_eHeroElement) ==
                           static_cast<int>(target) - static_cast<int>(CommonAttackerTeam_ALL);
  if (target == CommonOtherTeam) return !isFriend;
  if (target == CommonAttackerTeamOutParent) return isFriend && entry.sParentPlayer.Get() != unit;
  // CommonAttackerTeam needs a friend; kinds not handled above reach both teams.
  return target != CommonAttackerTeam || isFriend;
}

bool HasEffectRow(const stCheckSystemEffect& entry) {
  return DataMain_SystemEffect::Instance()->GetResource(entry.sSystemEffect->SystemEffectID) != nullptr;
}

// Used for effects that AddConditionSystemEffect doesn't take.
void AddAsStatusEffect(InstantHero& stats, const stSystemEffect& effect, std::int32_t turns) {
  stats.m_SystemEffects.AddBuff(stats, effect.SystemEffectID, Real(effect.SystemEffectValue1),
                                Real(effect.SystemEffectValue2), Real(effect.SystemEffectValue3), turns, false, 0);
}

// Takes a copy of the entry, because the parent is cleared and the original in the skill or set
// data is shared.
void AddOwnPassive(InstantHero& stats, stCheckSystemEffect entry, std::int32_t id) {
  entry.sParentPlayer = nullptr;
  if (!stats.m_SystemEffects.AddConditionSystemEffect(stats, entry, id, false))
    AddAsStatusEffect(stats, *entry.sSystemEffect, 0);
}

// A passive skill counts from its required awakening on. A leader skill also needs its holder to
// lead and the battle's mode to allow it; outside a battle the mode isn't asked.
bool CountsAsPassive(const DataHero_SkillBase::Row& skill, const HeroData& hero, bool isLeader) {
  if (!skill || skill->excelData.is_passive < 1 || hero.Awaken < skill->excelData.awakenskill) return false;
  if (skill->excelData.leaderskill < 1) return true;
  const GameManager* battle = GameManager::GetInstance();
  return isLeader && (!battle || UtilFunction::GetLeaderSkillMode(skill, battle->m_eAreaModeType));
}

void AddPassiveSkills(InstantHero& stats, const HeroData& hero, bool isLeader, InstantHero::CommonEffects* common,
                      PlayerBase* unit) {
  for (const std::int32_t id : hero.SkillID) {
    const auto skill = DataHero_SkillBase::Instance()->GetResource(id);
    if (!CountsAsPassive(skill, hero, isLeader)) continue;
    for (const stCheckSystemEffect& entry : skill->listSystemEffect) {
      if (!HasEffectRow(entry)) continue;
      // Effects for a single unit are added here. Those for whole teams go to the shared list, or
      // nowhere if the caller gave none.
      if (!GoesToWholeTeams(entry.sSystemEffect->eSystemEffectTarget))
        AddOwnPassive(stats, entry, id);
      else if (common)
        common->emplace_back(entry.Clone()).sParentPlayer = unit;
    }
  }
}

void AddRuneOption(InstantHero& stats, const RuneData& rune, const std::string& key, std::int32_t value,
                   std::int32_t value2) {
  CSystemEffectManager& effects = stats.m_SystemEffects;
  // The option is first offered as a conditional passive and becomes a plain buff if that is
  // refused.
  if (!effects.AddConditionSystemEffect(stats, key, rune.ItemID, SystemEffectConditionType::None, 0, 0, value, value2,
                                        0, 100, 0, SystemEffectTargetType::Attacker, 1, nullptr, true))
    effects.AddBuff(stats, key, Real(value), Real(value2), 0, 0, false, 0);
}

void AddRune(InstantHero& stats, const RuneData& rune) {
  AddRuneOption(stats, rune, rune.runeSystemEffect(), rune.RuneMainOptionParam, rune.RuneMainOptionParam2);
  if (const auto& prefix = rune.sRuneSubOptionData; prefix && prefix->OptionID >= 1)
    AddRuneOption(stats, rune, prefix->EffectStrID(), prefix->Param, prefix->Param2);
  // Slots are numbered from 1, and empty ones are skipped.
  for (std::int32_t slot = 1; slot <= runeOptionSlots; ++slot)
    if (const auto option = rune.dRuneOptionDatas->GetData(slot))
      AddRuneOption(stats, rune, option->EffectStrID(), option->Param, option->Param2);
}

void AddRuneSet(InstantHero& stats, std::int32_t setIndex, std::int32_t pieces) {
  const auto set = DataItem_Item_SetData::Instance()->GetResource(setIndex);
  // A requirement of 0 would divide by zero below.
  if (!set || set->excelData.set_piece_required <= 0) return;
  // Whole sets count, and each one applies the effects again: five pieces of a set of two give
  // them twice.
  for (std::int32_t complete = pieces / set->excelData.set_piece_required; complete > 0; --complete)
    for (const stCheckSystemEffect& entry : set->listSystemEffect)
      if (HasEffectRow(entry)) AddOwnPassive(stats, entry, setIndex);
}

// Sets are handled after the loop, since their pieces must be counted first. A rune without an
// item row gives no options and counts for no set.
void AddRunes(InstantHero& stats, const HeroData& hero) {
  OrderedMap<std::int32_t, std::int32_t> piecesOfSets;
  for (const auto& [slot, rune] : hero.dRuneDatas->Datas) {
    const auto item = DataItem_Item::Instance()->GetResource(rune->ItemID);
    if (!item) continue;
    ++piecesOfSets[item->excelData.setIndex];
    AddRune(stats, *rune);
  }
  for (const auto& [setIndex, pieces] : piecesOfSets) AddRuneSet(stats, setIndex, pieces);
}

bool IsOwnedByAPlayer(const HeroData& hero, const DataHero_HeroBaseRow& row) {
  return row.heroType == eHeroType::Player && hero.UserCSN >= 1;
}

// Compares with the account that is logged in; its bonuses are stored apart from those of other
// players.
bool IsMine(const HeroData& hero) { return hero.UserCSN == NetworkModule::UserData::sCharacterData->CSN; }

void AddAccountBonus(InstantHero& stats, const HeroData& hero) {
  using NetworkModule::UserData;
  stats.SetAccountStat(IsMine(hero) ? UserData::sMyHeroAccountStat.Get()
                                    : UserData::dOtherHeroAccountStat->GetData(hero.UserCSN));
}

void AddCostumeBonus(InstantHero& stats, const HeroData& hero) {
  const auto costumes = IsMine(hero) ? NetworkModule::UserData::dMyHeroCostumeListDatas->GetData(hero.HeroID)
                                     : UtilFunction::GetHeroCostumeDatasByCSN(hero.UserCSN, hero.HeroID);
  // No costumes leaves the stat as it was.
  if (costumes) stats.SetHeroCostumeStat(costumes);
}

// Sets the id and team even if the row is missing; callers stop on a null result.
DataHero_HeroBase::Row Identify(InstantHero& stats, const HeroData& hero, const PlayerBase* unit) {
  stats.m_nHeroID = hero.HeroID;
  if (unit) stats.m_bPlayerTeam = unit->m_bPlayerTeam;
  return DataHero_HeroBase::Instance()->GetResource(hero.HeroID);
}

// 100 leaves a stat unchanged, 80 turns 1500 into 1200, and 0 wipes it out.
std::int32_t Corrected(std::int32_t stat, std::int32_t percent) { return ToInt(Real(stat) * Pct(percent)); }

void SetMainStats(InstantHero& stats, HeroData& hero, const HeroUnitData* placement) {
  stats.m_nLevel = hero.Level;
  // Must come before CalculateHeroStat, which reads the grade. It also overwrites StarGrade in the
  // caller's hero record, so placed units don't keep the grade they came with.
  if (placement) hero.StarGrade = UtilFunction::GetMonsterGrade(hero.Level);
  stats.m_nStarGrade = hero.StarGrade;
  UtilFunction::CalculateHeroStat(hero, stats);
  if (!placement) return;
  // The placement's percentages act on the finished stats, so they scale level and grade as well.
  stats.m_nAtk = Corrected(stats.m_nAtk, placement->nCorrectionAtk);
  stats.m_nDef = Corrected(stats.m_nDef, placement->nCorrectionDef);
  stats.m_nInitHP = Corrected(stats.m_nInitHP, placement->nCorrectionHP);
}

void SetRowStats(InstantHero& stats, const DataHero_HeroBaseRow& row) {
  stats.m_eHeroElement = row.heroElementType;
  stats.m_eHeroClassType = row.heroClassType;
  // -1 stands for none, since 0 would already count as provoked in the damage rules.
  stats.m_nState_provoke = stats.m_nState_dmg_share_slot = -1;
  stats.m_nState_dmg_share = stats.m_nState_dmg_share_Other = 0;
  stats.m_nTurnSpeed = row.excelData.Speed;
  stats.m_nMoveRange = row.excelData.hexMoveRange;
  stats.m_nCriticalRate = row.excelData.critical_rate;
  stats.m_nCriticalDamage = row.excelData.critical_damage;
  stats.m_nAccuracy = row.excelData.accuracy;
  stats.m_nResistance = row.excelData.resistance;
  stats.m_nFly = row.excelData.movetype;
  stats.m_nSmashingRate = stats.m_nGlancingRate = 0;
}

// Needs m_nLevel to be set beforehand, as the bonus is looked up by level.
void AddMonsterBonus(InstantHero& stats, const DataHero_HeroBaseRow& row) {
  if (row.heroType != eHeroType::Monster) return;
  const auto level = DataMain_HeroRewardExp::Instance()->GetResource(stats.m_nLevel);
  if (!level) return;
  // A monster whose row has no speed stays without it instead of gaining some by level.
  if (row.excelData.Speed >= 1) stats.m_nTurnSpeed += level->excelData.enemy_addstat_speed;
  stats.m_nCriticalRate += level->excelData.enemy_addstat_crirate;
  stats.m_nCriticalDamage += level->excelData.enemy_addstat_cridmg;
  // The tables are balanced with these two columns crossed.
  stats.m_nAccuracy += level->excelData.enemy_addstat_res;
  stats.m_nResistance += level->excelData.enemy_addstat_acc;
}

// Basic values include the monster bonus but no effects, so it has to run between the two.
void KeepAsBasic(InstantHero& stats) {
  stats.m_nBasicAtk = stats.m_nAtk;
  stats.m_nBasicDef = stats.m_nDef;
  stats.m_nBasicHP = stats.m_nInitHP;
  stats.m_nBasicTurnSpeed = stats.m_nTurnSpeed;
  stats.m_nBasiCriticalRate = stats.m_nCriticalRate;
  stats.m_nBasicCriticalDamage = stats.m_nCriticalDamage;
  stats.m_nBasicAccuracy = stats.m_nAccuracy;
  stats.m_nBasicResistance = stats.m_nResistance;
  stats.m_nBasicMoveRange = stats.m_nMoveRange;
}

/// What heroes, monsters and the parts of a raid's boss have alike.
void Equip(InstantHero& stats, const HeroData& hero, const DataHero_HeroBaseRow& row, bool isLeader,
           InstantHero::CommonEffects* common, PlayerBase* unit) {
  // Comes first because it assigns the stats; run after AddMonsterBonus it would erase the bonus.
  SetRowStats(stats, row);
  AddMonsterBonus(stats, row);
  KeepAsBasic(stats);
  // From here on effects are added, with the basic values already stored.
  AddPassiveSkills(stats, hero, isLeader, common, unit);
  AddRunes(stats, hero);
  if (IsOwnedByAPlayer(hero, row)) AddAccountBonus(stats, hero);
  if (row.heroType == eHeroType::BossRaid_Dummy) stats.m_bossRaidDummy = true;
}

// Also adds up the levels of all tower skills in m_nLevel, which the caller must have set to 0.
void AddTowerSkills(InstantHero& stats, const GuardTowerDatas& levels, InstantHero::CommonEffects* common,
                    PlayerBase* unit) {
  for (const auto& [id, skill] : DataHero_Tower::Instance()->GetResEnumerator()) {
    const auto& values = skill->lSystemEffectValue;
    const auto record = levels.GetData(id);
    // A skill without a record counts as level 0 and is then raised to the first level with a
    // value. With values from 1 to 10, no record gives 1 and a record of 12 gives 10.
    const std::int32_t level = std::clamp(record ? record->Level : 0, values.first, values.last);
    stats.m_nLevel += level;
    const stSystemEffect effect{skill->excelData.tower_skill_system_efx, skill->eSystemEffectTarget, 1, values[level]};
    if (effect.eSystemEffectTarget == SystemEffectTargetType::Attacker) AddAsStatusEffect(stats, effect, 0);
    // Marked as a tower buff, the entry later passes Reaches without a look at its parent.
    if (effect.eSystemEffectTarget == SystemEffectTargetType::CommonAttackerTeam && common)
      common->push_back(
          {.sSystemEffect = Make<const stSystemEffect>(effect), .sParentPlayer = unit, .bIsTowerBuff = true});
  }
}
}  // namespace

// Derives attack, defence and health from level and grade. The current grade gives the reference
// and the level curve, the grade in the hero's row the factor for awakening. If a row is missing
// it returns early and the stats keep their old values.
void UtilFunction::CalculateHeroStat(const HeroData& sHeroData, InstantHero& sInstantHero) {
  const auto hero = DataHero_HeroBase::Instance()->GetResource(sHeroData.HeroID);
  if (!hero) return;
  const auto ownGrade = DataMain_Grade::Instance()->GetResource(sHeroData.StarGrade);
  const auto bornGrade = DataMain_Grade::Instance()->GetResource(hero->excelData.stargrade);
  if (!ownGrade || !bornGrade) return;

  const stResData_Grade& grade = ownGrade->excelData;
  const std::int32_t level = sHeroData.Level;
  // Guard towers follow the curve of the players' heroes; all other kinds that aren't Player count
  // as enemies.
  const bool isEnemy = hero->heroType != eHeroType::Player && hero->heroType != eHeroType::GuildTower;
  // From level 70 on an enemy's divisor is fixed at 1, and growth past it comes from the tuning
  // rate below.
  const float curve = !isEnemy                 ? LevelCurve(grade.MaxLv_div_by_StartLv, level, grade.MaxLv)
                      : level >= enemyCurveEnd ? 1
                                               : LevelCurve(grade.MaxLv_div_by_StartLv_Enemy, level, grade.MaxLv);
  // Written as a negation so that NaN is caught too, which a highest level of 1 can produce.
  if (!(curve > 0)) return;

  const float factor = Real(sHeroData.Awaken >= 1 ? bornGrade->excelData.Awaken_star_grade_factor
                                                  : bornGrade->excelData.Unawaken_star_grade_factor);
  float reference = factor * Real(isEnemy ? grade.Star_grade_ref_status_Enemy : grade.Star_grade_ref_status) / curve;
  // At level 73 the rate is multiplied in three times, at 70 not at all.
  if (isEnemy && level > enemyCurveEnd)
    reference *= std::pow(Tuning("c_status_rate_after_sixty"), Real(level - enemyCurveEnd));

  // A row value of 15000 is half the unit, so a reference of 2000 gives 1000; fractions round up.
  const auto grown = [&](std::int32_t ofRow) { return CeilToInt(reference * (Real(ofRow) / rowStatUnit)); };
  sInstantHero.m_nAtk = grown(hero->excelData.attack);
  sInstantHero.m_nDef = grown(hero->excelData.defense);
  // A raid boss takes its health straight from the row. For others it is grown like attack, then
  // scaled by a tuning value and rounded up again.
  sInstantHero.m_nInitHP = hero->heroType == eHeroType::BossRaid
                               ? hero->excelData.hp
                               : CeilToInt(Real(grown(hero->excelData.hp)) * Tuning("c_hero_stat_factor_hp"));
}

// Sets up ordinary units and the raid boss itself. For a raid boss m_nBossRaidWeekStage must
// already be set, since the lookup of its health bar share uses it. If the hero has no row, just
// id and team are set.
void InstantHero::SetInstantHero(const Ptr<HeroData>& sHeroData, bool bLeader, CommonEffects* lCommonSystemEffect,
                                 PlayerBase* sParentPlayer, const HeroUnitData* sHeroUnitData) {
  const auto row = Identify(*this, *sHeroData, sParentPlayer);
  if (!row) return;
  m_nPhase_index = row->excelData.phase_index;
  // Before Equip, which needs the level for the monster bonus and stores the main stats as basic
  // values.
  SetMainStats(*this, *sHeroData, sHeroUnitData);
  Equip(*this, *sHeroData, *row, bLeader, lCommonSystemEffect, sParentPlayer);
  if (IsOwnedByAPlayer(*sHeroData, *row)) AddCostumeBonus(*this, *sHeroData);
  if (row->heroType == eHeroType::BossRaid) {
    m_bossRaid = true;
    m_nMax_Single_bossRaid_Value =
        ToInt(DataRaid_RaidBoss_Config::Instance()->GetResource("boss_hpbar_share", m_nBossRaidWeekStage));
  }
  // Has to stay last, or the unit would start below a maximum raised by passives, runes or
  // costumes.
  m_nCurHP = GetMaxHP(false);
}

// Sets up a part of a raid boss, which has health of its own beside the usual health and points to
// its boss. Costumes play no role here.
void InstantHero::SetInstantDummyHero(const Ptr<HeroData>& sHeroData, PlayerBase* sBoss, bool bLeader,
                                      CommonEffects* lCommonSystemEffect, PlayerBase* sParentPlayer,
                                      const HeroUnitData* sHeroUnitData) {
  m_sParentBossRaid = sBoss;
  const auto row = Identify(*this, *sHeroData, sParentPlayer);
  if (!row) return;
  SetMainStats(*this, *sHeroData, sHeroUnitData);
  if (sHeroUnitData) m_nPartInitHP = Corrected(m_nInitHP, sHeroUnitData->nCorrectionHP);
  m_nBasicPartHP = m_nPartInitHP;
  Equip(*this, *sHeroData, *row, bLeader, lCommonSystemEffect, sParentPlayer);
  m_nCurHP = GetMaxHP(false);
  // After Equip, as with the usual health, so the part starts full by its final maximum.
  m_nPartCurHP = GetMaxPartHP();
}

// A tower's main stats come from its record, and its tower skills take the place of runes and
// bonuses.
void InstantHero::SetInstantGuardTowerHero(const Ptr<HeroData>& sHeroData, bool bLeader,
                                           CommonEffects* lCommonSystemEffect, PlayerBase* sParentPlayer,
                                           const GuardTowerDatas* sGuardTowerDatas) {
  const auto row = Identify(*this, *sHeroData, sParentPlayer);
  if (!row) return;
  UtilFunction::CalculateHeroStat(*sHeroData, *this);
  SetRowStats(*this, *row);
  KeepAsBasic(*this);
  // The record's level has served its purpose in CalculateHeroStat; from here m_nLevel is the sum
  // of the skill levels.
  m_nLevel = 0;
  if (sGuardTowerDatas) AddTowerSkills(*this, *sGuardTowerDatas, lCommonSystemEffect, sParentPlayer);
  AddPassiveSkills(*this, *sHeroData, bLeader, lCommonSystemEffect, sParentPlayer);
  m_nCurHP = GetMaxHP(false);
}

// Applies the effects that set-up calls gathered for whole teams, so it belongs after the units
// have filled the list.
void InstantHero::SetCommonPassive(PlayerBase* sMyPlayer, const CommonEffects& lCommonSystemEffect) {
  for (const stCheckSystemEffect& entry : lCommonSystemEffect) {
    if (!HasEffectRow(entry) || !Reaches(entry, sMyPlayer, *this)) continue;
    // If the effect isn't taken as conditional, it becomes a status effect that lasts for the
    // entry's own duration, unlike a unit's own passives, which pass 0 turns.
    if (!m_SystemEffects.AddConditionSystemEffect(*this, entry, teamPassiveID, true))
      AddAsStatusEffect(*this, *entry.sSystemEffect, entry.sub_act_duration);
  }
  // Fills health up to the new maximum, so a call in the middle of a fight would heal the unit
  // fully.
  m_nCurHP = GetMaxHP(false);
}

void InstantHero::SetAccountStat(const Ptr<HeroAccountStat>& sAccountStat) {
  // The stat is copied, so later changes to the account's record don't reach this unit; null keeps
  // the present values.
  if (sAccountStat) mHeroAccountStat = *sAccountStat;
}

void InstantHero::SetHeroCostumeStat(const Ptr<HeroCostumeDatas>& dCostumes) {
  mHeroCostumeStat = UtilFunction::GetHeroCostumeStat(dCostumes);
}
