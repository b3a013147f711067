/*
 * Takes health from units and gives it back, shows the numbers and credits whoever caused them. A
 * blow enters at runDamage, which rolls it, passes a share to a partner, hurts the unit, reports,
 * shows and finally lets it die; parts of a raid boss branch off to runDummyDamage and hurt the
 * boss instead. Shared, reflected and lasting damage goes through HurtIndirectly. Both ways meet
 * in Hurt, while heals use Restore, which is the same SetDamage with a negative amount. What is
 * shown can differ from what is reported, as reports use the health really lost or gained.
 */
#include <algorithm>
#include <utility>

#include "battle/model/BattleView.h"
#include "battle/model/PlayerBase.h"
#include "battle/model/PlayerManager.h"
#include "battle/rules/skills/Telling.h"
#include "battle/rules/stats/Reckoning.h"
#include "data/stage/DataRaid_RaidBoss_Config.h"
#include "net/records/BattleReport.h"
#include "net/records/BattleResult.h"
#include "net/records/Heroes.h"

namespace {
constexpr float numberAfterKindOfHit = 0.1f;  // seconds
constexpr float partTileDelay = 1;

/// What an amount of damage did.
struct Wound {
  std::int32_t pastShield;  // the number that is shown
  std::int32_t dealt;       // health and shield that were really lost
  bool isFatal;
};

Wound Hurt(InstantHero& stats, std::int32_t damage) {
  // Health and shield are summed before SetDamage and compared with what is left after it. Going
  // from 100 health and 30 shield to 80 and 0 gives 130 - 80 - 0 = 50 dealt; if the unit ends at 0
  // and 0, dealt is 130 however great the blow was.
  const float before = Real(stats.m_nCurHP) + stats.m_nState_hp_shield;
  const std::int32_t health = stats.SetDamage(damage);
  return {damage, ToInt(before - Real(health) - stats.m_nState_hp_shield), health < 1};
}

/// The health that was really gained.
std::int32_t Restore(InstantHero& stats, std::int32_t amount) {
  // Has to be read before SetDamage, which returns the new health. A unit at 70 that is healed by
  // 50 but ends at 100 has gained 30.
  const std::int32_t before = stats.m_nCurHP;
  std::int32_t damage = Negative(amount);
  return stats.SetDamage(damage) - before;
}

/// Whether the wound was fatal.
bool DiesOrIsSeen(PlayerBase& unit, const Wound& wound) {
  // Exactly one of the two follows a wound. The callers come here last, after their reports and
  // numbers.
  if (wound.isFatal)
    unit.Dead();
  else
    unit.InitHideSkillState();
  return wound.isFatal;
}

// A shield as large as the damage still stops it whole: 30 against 30 does, 31 against 30 does
// not. Damage of zero is not stopped by a shield, only by invincibility. This only answers; it
// changes neither the damage nor the shield.
bool StopsWhole(const InstantHero& stats, std::int32_t damage) {
  return stats.m_nState_invincible >= 1 || (damage >= 1 && Real(damage) <= stats.m_nState_hp_shield);
}

void ShowShield(PlayerBase& unit) { View().ShowBuffEffect(unit, "KX_Buff_Shield", SkillEffectNodeType::BODY, 0); }

/// Damage that is no blow: shared, reflected or over time.
Wound HurtIndirectly(PlayerBase& unit, std::int32_t damage, Vec3 textAt, BattleWord cause) {
  InstantHero& stats = *unit.m_sInstantHero;
  // Any shield at all is enough here, even one that covers just a part of the damage, whereas a
  // blow shows it only when StopsWhole agrees. It has to be asked before Hurt, which can use the
  // shield up.
  if (stats.m_nState_invincible >= 1 || (damage >= 1 && stats.m_nState_hp_shield > 0)) ShowShield(unit);
  // Negative damage is how Restore heals, so anything below zero is lifted to zero.
  const Wound wound = Hurt(stats, std::max(0, damage));
  Telling::Number(0, textAt, wound.pastShield, IngameTextType::DEBUFF_DAMAGE);
  Telling::Word(0, textAt, cause, IngameTextType::DEBUFF_DAMAGE_TEXT);
  return wound;
}

/// Rolls the kind of hit into the record, and gives its damage.
std::int32_t RollHit(const PlayerBase& attacker, const PlayerBase& target, InGameAttackTargetState& hit) {
  const InstantHero &mine = *attacker.m_sInstantHero, &theirs = *target.m_sInstantHero;
  TraceDamage("====================================Damage Flow Start ===============================");
  TraceDamage("Damage Flow Data AttackerID {0}  DefenderID {1} SkillID {2}", mine.m_nHeroID, theirs.m_nHeroID,
              attacker.m_nSelectSkillID);
  const ElementRelationType relation = UtilFunction::GetElementRelationType(&mine, &theirs);
  TraceDamage("Damage Flow 0 ElementRelationType {0} Element Attacker {1}  Defender {2}", relation, mine.m_eHeroElement,
              theirs.m_eHeroElement);
  // The kind of hit is stored before GetDamage, which takes both the kind and the record itself.
  hit.eAttackStateType = UtilFunction::GetAttackStateType(relation, &attacker, &target);
  TraceDamage("Damage Flow 0 - 3 ResultAttackStateType {0}", hit.eAttackStateType);
  return mine.GetDamage(attacker.m_nSelectSkillID, relation, hit.eAttackStateType, &attacker, &target, hit);
}

/// The rolls of a turn are fixed, so this is what the hit will do unless an effect comes first. It leaves no trace.
std::int32_t PredictHit(const PlayerBase& attacker, const PlayerBase& target) {
  GameManager* battle = GameManager::GetInstance();
  // The trace is switched off for the forecast, or its lines would mix with those of real hits.
  // The old setting is remembered so that it comes back on only if it was on.
  const bool traced = battle && std::exchange(battle->m_IsDebugDamageLog, false);
  const ElementRelationType relation =
      UtilFunction::GetElementRelationType(attacker.m_sInstantHero.get(), target.m_sInstantHero.get());
  // The empty braces give GetDamage a record of its own, so the forecast writes nothing into that
  // of the real hit.
  const std::int32_t damage = attacker.m_sInstantHero->GetDamage(
      attacker.m_nSelectSkillID, relation, UtilFunction::GetAttackStateType(relation, &attacker, &target), &attacker,
      &target, {});
  if (traced) battle->m_IsDebugDamageLog = true;
  return damage;
}

void ReportDealt(const PlayerBase& dealer, std::int32_t dealt, bool isCritical, bool onRaidBoss) {
  using enum _tagBattleReportType;
  GameManager* battle = GameManager::GetInstance();
  if (!battle) return;
  // The dealer's team and HSN are used, so the damage is credited to the one who dealt it.
  battle->AddReportData(_tagArenaReportType::Arena_Damage, dealer.m_bPlayerTeam, dealt, dealer.m_nHSN, 0);
  battle->AddBattleReportData(&dealer, isCritical ? Attack_Critical : Attack_Normal, dealt);
  // Damage to a raid boss is entered twice, under the ordinary kind and under its own, so the
  // ordinary entries already contain it.
  if (onRaidBoss)
    battle->AddBattleReportData(&dealer, isCritical ? Attack_Critical_RaidBoss : Attack_Normal_RaidBoss, dealt);
}

void ReportHealed(const PlayerBase* healer, _tagBattleReportType kind, std::int32_t gained) {
  if (GameManager* battle = GameManager::GetInstance()) battle->AddBattleReportData(healer, kind, gained);
}

void CountSelfDestruction(const PlayerBase& attacker) {
  if (attacker.m_sInstantHero->m_nInstant_destruction_self >= 1)
    Telling::QuestOfModeAndArea(_tagQUESTCATEGORY::BOSSRAID_SUICIDE_BOMBING_DAMAGE);
}

void ShowHit(const PlayerBase& unit, AttackStateType kind, std::int32_t damage, float delay) {
  const auto say = [&](BattleWord word) {
    Telling::Word(delay, unit.m_UnitFixedBodyPos + Telling::behind, word, IngameTextType::HIT_TYPE_TEXT);
  };
  // One kind at most matches. Any other hit shows its number alone, which still waits the extra
  // 0.1 seconds.
  if (kind == AttackStateType::Smashing) say(BattleWord::Smashing);
  if (kind == AttackStateType::Glancing) say(BattleWord::Glancing);
  if (kind == AttackStateType::Critical) say(BattleWord::Critical);
  Telling::Number(delay + numberAfterKindOfHit, unit.m_UnitFixedBodyPos, damage, IngameTextType::DAMAGE);
}

/// Leaves in `damage` the unit's own part, and gives what its partner really lost. Without one that part is lost.
std::int32_t PassShareOn(const PlayerBase& unit, std::int32_t& damage) {
  const InstantHero& stats = *unit.m_sInstantHero;
  // A negative slot means that there is no partner; UpdateDmgShareBuff sets it to -1 when he is
  // gone.
  if (damage < 1 || stats.m_nState_dmg_share_slot < 0) return 0;
  if (!(stats.m_nState_dmg_share > 0 || stats.m_nState_dmg_share_Other > 0)) return 0;
  // Both parts are taken from the full damage, so they need not add up to it. If Pct makes 0.4 of
  // 40, then 200 damage with 40 for the partner and 60 for the unit is split into 80 and 120.
  const std::int32_t passed = ToInt(Real(damage) * Pct(stats.m_nState_dmg_share_Other));
  const std::int32_t own = std::max(0, ToInt(Real(damage) * Pct(stats.m_nState_dmg_share)));
  TraceDamage("Damage Flow shareDamage Damage{0}, ShareDamage{1}, RealTargetDamage{2}", damage, passed, own);
  damage = own;
  const PlayerManager* units = PlayerManager::GetInstance();
  PlayerBase* partner = units ? units->GetHeroBySlot(unit.m_bPlayerTeam, stats.m_nState_dmg_share_slot) : nullptr;
  std::int32_t lost = 0;
  // The partner's ShareDamage does not come back to this function, so two units that share with
  // each other cannot pass damage back and forth without end. His loss comes back through lost,
  // which stays zero if he is dead or absent.
  if (passed >= 1 && partner && !partner->bDead) partner->ShareDamage(passed, lost);
  return lost;
}

/// Divides an amount among those who cast the effects of that key, by how many each cast.
OrderedMap<std::int32_t, std::int32_t> SharesOfCasters(const InstantHero& stats, std::string_view key,
                                                       std::int32_t amount) {
  OrderedMap<std::int32_t, std::int32_t> shares;
  std::int32_t effects = 0;
  for (const auto& effect : stats.m_SystemEffects.GetSystemEffectList()) {
    if (effect->m_sEffectID != key) continue;
    // The first pass only counts effects for each caster; the loop below turns these counts into
    // amounts.
    ++shares[effect->m_nCasterHRSN];
    ++effects;
  }
  // With 100 to divide, two effects of one caster and one of another give 200 / 3 = 66 and 100 / 3
  // = 33; the remainder is dropped. The product is made in 64 bits so that it cannot overflow.
  // Without a matching effect the map is empty, so there is no division by zero.
  for (auto& [caster, share] : shares) share = static_cast<std::int32_t>(std::int64_t{share} * amount / effects);
  return shares;
}

void ReportDamageOverTime(const InstantHero& stats, std::int32_t dealt) {
  GameManager* battle = GameManager::GetInstance();
  if (!battle) return;
  for (const auto& [caster, share] : SharesOfCasters(stats, "State_dot_dmg", dealt)) {
    // The effect keeps only the combined number of its caster, which is split into team and HSN
    // here because the arena record wants them apart. The battle report takes it whole.
    battle->AddReportData(_tagArenaReportType::Arena_Damage, BattleReportData::IsPlayerTeam(caster), share,
                          BattleReportData::GetHSN(caster), 0);
    battle->AddBattleReportData(caster, _tagBattleReportType::Attack_Dot, share);
    if (stats.m_bossRaid) battle->AddBattleReportData(caster, _tagBattleReportType::Attack_Dot_RaidBoss, share);
  }
  // Once after the loop, when the shares of all the casters are in.
  if (stats.m_bossRaid) View().UpdateScoreUI(false);
}

// The factor depends on whether the part is a weak point and on the stage of the week; without a
// running battle, stage 0 is asked for.
double BrokenPartFactor(const InstantHero& part) {
  const GameManager* battle = GameManager::GetInstance();
  return DataRaid_RaidBoss_Config::Instance()->GetResource(
      part.m_bWeakDummy ? "partbreak_multiply_weakpoint" : "partbreak_multiply_normal",
      battle ? battle->m_nBossRaidWeekStage : 0);
}
}  // namespace

bool PlayerBase::GetPreDead(const PlayerBase* sAttacker) const {
  const float shield = m_sInstantHero->m_nState_hp_shield;
  std::int32_t damage = PredictHit(*sAttacker, *this);
  // The shield is taken off before comparing with health: 100 damage against a shield of 30 leaves
  // 70, which is fatal at 70 health and not at 71. If the shield is larger, nothing is left.
  if (damage >= 1 && shield > 0) damage = shield <= Real(damage) ? damage - ToInt(shield) : 0;
  return damage >= m_sInstantHero->m_nCurHP;
}

bool PlayerBase::GetPreShield(const PlayerBase* sAttacker) const {
  // Asks the same question as runDamage does before it shows the shield, but with forecast damage.
  // Sharing with a partner is not considered.
  return StopsWhole(*m_sInstantHero, PredictHit(*sAttacker, *this));
}

bool PlayerBase::runDamage(PlayerBase* sAttacker, InGameAttackTargetState& sTargetState, float nTextDelay) {
  InstantHero& stats = *m_sInstantHero;
  // Counted before the roll, so a hit that does no damage counts too, as does one on a part of a
  // raid boss.
  if (stats.m_sCnd_add_common_count.eCondition == SystemEffectAddCommonCountCondition::Damaged)
    stats.m_sCnd_add_common_count.increaseCommonCount(1);
  if (stats.m_bossRaidDummy) return runDummyDamage(sAttacker, sTargetState, nTextDelay);

  std::int32_t damage = RollHit(*sAttacker, *this, sTargetState);
  // Has to come before the record is filled, since it cuts damage down to the unit's own part.
  // Both nDamage and the shield test below mean that part.
  const std::int32_t lostByPartner = PassShareOn(*this, damage);
  sTargetState.nDamage = damage;
  // Asked before Hurt, as the shield may be gone afterwards.
  if (StopsWhole(stats, damage)) ShowShield(*this);
  const Wound wound = Hurt(stats, damage);

  // The attacker is credited with what the partner lost as well, though the number over this unit
  // leaves that out.
  ReportDealt(*sAttacker, Sum(lostByPartner, wound.dealt), sTargetState.eAttackStateType == AttackStateType::Critical,
              stats.m_bossRaid);
  if (m_bBoss) CountSelfDestruction(*sAttacker);
  ShowHit(*this, sTargetState.eAttackStateType, wound.pastShield, nTextDelay);
  if (wound.isFatal) sTargetState.bDead = true;
  return DiesOrIsSeen(*this, wound);
}

bool PlayerBase::runDummyDamage(PlayerBase* sAttacker, InGameAttackTargetState& sTargetState, float nTextDelay) {
  InstantHero& part = *m_sInstantHero;
  // The part only stands in for the boss: the roll, the shield test and the loss of health use the
  // boss, while the text and the shield effect appear at the part.
  PlayerBase* boss = part.m_sParentBossRaid;
  if (!boss) return false;

  std::int32_t damage = RollHit(*sAttacker, *boss, sTargetState);
  // Only a part already at zero gets the factor. The blow that breaks it counts plainly, because
  // SetPartDamage comes afterwards.
  if (part.GetPartHP() == 0) damage = std::max(0, ToInt(damage * BrokenPartFactor(part)));
  // Takes the full damage after the factor, even if the boss's shield or invincibility then stops
  // it.
  part.SetPartDamage(damage);
  sTargetState.nDamage = damage;
  if (StopsWhole(*boss->m_sInstantHero, damage)) ShowShield(*this);
  const Wound wound = Hurt(*boss->m_sInstantHero, damage);

  ReportDealt(*sAttacker, wound.dealt, sTargetState.eAttackStateType == AttackStateType::Critical, true);
  CountSelfDestruction(*sAttacker);
  ShowHit(*this, sTargetState.eAttackStateType, wound.pastShield, nTextDelay);
  View().UpdateShowTouchPartTileMeterial(*this, partTileDelay);
  // False means that the boss lives. Nothing else is left to do, and the part itself does not die
  // here.
  if (!wound.isFatal) return false;
  boss->Dead();
  return sTargetState.bDead = true;
}

bool PlayerBase::SetInitDummyValue(const Ptr<HeroData>& sHeroData, bool bPlayerTeam, std::int32_t nSlot,
                                   PlayerBase* sBoss, CommonEffects* lCommonSystemEffect,
                                   const HeroUnitData* sHeroUnitData, bool bWeakDummy) {
  // Team and HSN are set before SetInstantDummyHero, which is handed this unit.
  m_bPlayerTeam = bPlayerTeam;
  m_nHSN = sHeroData->HSN;
  m_sInstantHero->SetInstantDummyHero(sHeroData, sBoss, false, lCommonSystemEffect, this, sHeroUnitData);
  // BrokenPartFactor reads this later to choose between the two factors.
  m_sInstantHero->m_bWeakDummy = bWeakDummy;
  return FinishSetUp(sHeroData, false, nSlot);
}

bool PlayerBase::ShareDamage(std::int32_t nDamage, std::int32_t& nRealDamage) {
  const Wound wound = HurtIndirectly(*this, nDamage, Telling::TilePoint(*this), BattleWord::SharedDamage);
  // Goes back through PassShareOn to runDamage, which adds it to the attacker's credit.
  nRealDamage = wound.dealt;
  // The second entry for it: the server expects shared damage to count twice.
  if (GameManager* battle = GameManager::GetInstance(); battle && wound.dealt > 0)
    battle->AddReportData(_tagArenaReportType::totalDamage, m_bPlayerTeam, wound.dealt, 0, 0);
  return DiesOrIsSeen(*this, wound);
}

bool PlayerBase::ReflectDamage(const PlayerBase* sReflector, std::int32_t nDamage) {
  const Wound wound = HurtIndirectly(*this, nDamage, m_UnitFixedBodyPos, BattleWord::Reflected);
  // Without a reflector the damage still hurts but nobody is credited. It is entered as a normal
  // hit, not a critical one.
  if (sReflector) ReportDealt(*sReflector, wound.dealt, false, m_sInstantHero->m_bossRaid);
  return DiesOrIsSeen(*this, wound);
}

bool PlayerBase::DotDamage() {
  const InstantHero& stats = *m_sInstantHero;
  if (!(stats.m_nState_dot_dmg > 0)) return false;
  // A percentage of the greatest health: 5 on 1000 gives 50, and a reduction of 20 below then
  // leaves 40. A reduction above 100 would turn it negative, which HurtIndirectly lifts to zero.
  std::int32_t damage = ToInt(Real(stats.GetMaxHP(true)) * stats.m_nState_dot_dmg / 100);
  if (stats.m_nState_dot_dmg_reduce > 0 && damage >= 1)
    damage = ToInt(Real(damage) * (100 - stats.m_nState_dot_dmg_reduce) / 100);
  const Wound wound = HurtIndirectly(*this, damage, Telling::TilePoint(*this), BattleWord::DamageOverTime);
  // The casters are read from the unit's own effects, so this is done before the unit can start to
  // die.
  ReportDamageOverTime(stats, wound.dealt);
  DiesOrIsSeen(*this, wound);
  // True means that there was such an effect, not that the unit died of it.
  return true;
}

void PlayerBase::Dead() {
  // Several wounds can reach a dying unit. Only the first call gets past this, so the reward is
  // added once and one routine is started.
  if (std::exchange(bDead, true)) return;
  // Only units outside the player's team bring experience and silver.
  if (const GameManager* battle = GameManager::GetInstance(); battle && !m_bPlayerTeam) {
    BattleResultData& result = *battle->m_sBattleResultData;
    result.nGetMonsterRewardExp = Sum(result.nGetMonsterRewardExp, m_nMonsterRewardExp);
    result.nGetMonsterRewardSilver = Sum(result.nGetMonsterRewardSilver, m_nMonsterRewardSilver);
  }
  StartOn(PlayerManager::GetInstance(), DeadRoutine());
}

bool PlayerBase::HealPlayer(const PlayerBase* sHealer, std::int32_t nAmount, float nTextDelay, bool bShowText) {
  // A heal that is forbidden still goes on with zero, so a 0 is shown and reported.
  if (m_sInstantHero->m_nState_no_heal >= 1) nAmount = 0;
  const std::int32_t gained = Restore(*m_sInstantHero, nAmount);
  // Shows the whole amount, while the report below gets only what was gained. At 90 of 100 health,
  // a heal of 50 shows 50 and is reported as 10 if health stops at 100.
  if (bShowText) Telling::Number(nTextDelay, Telling::TilePoint(*this), nAmount, IngameTextType::HEAL);
  ReportHealed(sHealer, _tagBattleReportType::Heal_Normal, gained);
  return true;
}

bool PlayerBase::HealDamage(const PlayerBase* sHealer, const InGameAttackTargetState& sTargetState, float nTextDelay) {
  // The amount follows from the healer's stats and his selected skill. The two heals below ask the
  // healed unit for it instead.
  return HealPlayer(
      sHealer, sHealer->m_sInstantHero->HealDamage(sHealer->m_nSelectSkillID, sTargetState, sHealer, this), nTextDelay);
}

bool PlayerBase::AddPerecntHealDamage(const PlayerBase* sHealer, std::int32_t nPercent, float nTextDelay) {
  return HealPlayer(sHealer, m_sInstantHero->GetHPPercentDamage(nPercent), nTextDelay);
}

bool PlayerBase::AddLeftHealDamage(const PlayerBase* sHealer, std::int32_t nPercent, float nTextDelay) {
  return HealPlayer(sHealer, m_sInstantHero->GetHPLeftDamage(nPercent), nTextDelay);
}

bool PlayerBase::AddPerecntPartHealDamage(const PlayerBase* sHealer, std::int32_t nPercent,
                                          std::int32_t nAddMaxPercent) {
  InstantHero& part = *m_sInstantHero;
  // The maximum is raised before GetPartHPPercentDamage is asked and before the part is healed.
  part.m_AddMaxPartHPPecent = Sum(part.m_AddMaxPartHPPecent, nAddMaxPercent);
  const std::int32_t before = part.GetPartHP();
  // SetPartDamage returns the part's new health, and a negative amount heals it, so the difference
  // to before is what was gained.
  ReportHealed(sHealer, _tagBattleReportType::Heal_Normal,
               part.SetPartDamage(-part.GetPartHPPercentDamage(nPercent)) - before);
  part.m_ZeroPartHPAfterTurnCount = 0;
  return true;
}

bool PlayerBase::AddVampireDamage(std::int32_t nDrained) {
  const bool mayHeal = m_sInstantHero->m_nState_no_heal < 1;
  // Where healing is forbidden the amount is zero and the recovery effect is left out, but the
  // number and the word still appear.
  const std::int32_t amount = mayHeal ? m_sInstantHero->GetVampireDamage(Real(nDrained)) : 0;
  if (mayHeal) View().ShowBuffEffect(*this, "Ef_Buff_Recovery", SkillEffectNodeType::BODY, 0);
  ReportHealed(this, _tagBattleReportType::Heal_Vampire, Restore(*m_sInstantHero, amount));
  Telling::Number(0, Telling::TilePoint(*this), amount, IngameTextType::HEAL);
  Telling::Word(0, Telling::TilePoint(*this), BattleWord::LifeDrain, IngameTextType::BUFF_HEAL_TEXT);
  return true;
}

bool PlayerBase::DotHealDamage() {
  if (!(m_sInstantHero->m_nState_dot_heal > 0)) return false;
  const std::int32_t amount = m_sInstantHero->GetDotHealDamage();
  // The number below shows the full amount, while the casters share only what was gained, divided
  // like damage over time.
  const std::int32_t gained = Restore(*m_sInstantHero, amount);
  Telling::Number(0, Telling::TilePoint(*this), amount, IngameTextType::BUFF_HEAL);
  Telling::Word(0, Telling::TilePoint(*this), BattleWord::HealOverTime, IngameTextType::BUFF_HEAL_TEXT);
  if (GameManager* battle = GameManager::GetInstance())
    for (const auto& [caster, share] : SharesOfCasters(*m_sInstantHero, "State_dot_heal", gained))
      battle->AddBattleReportData(caster, _tagBattleReportType::Heal_Dot, share);
  return true;
}
