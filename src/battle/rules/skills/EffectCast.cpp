/*
 * Carries one effect from its caster to a list of units. On visits the units in turn; for each,
 * LandsOn counts quests, asks IsWardedOff about immunities and resistance, lets Apply do the work,
 * and then shows and reports the outcome. Apply picks the action by the effect's text key, and
 * keys it does not handle go to AddLasting, which gives them to the unit's effect manager. The
 * text slot belongs to the caller and is advanced here, so that texts and visuals of successive
 * effects come one after another.
 */
#include "battle/rules/skills/EffectCast.h"

#include <algorithm>

#include "battle/model/BattleView.h"
#include "battle/model/PlayerBase.h"
#include "battle/rules/stats/Reckoning.h"
#include "data/hero/DataHero_SkillBase.h"
#include "net/records/BattleReport.h"

namespace {
constexpr std::int32_t gaugeOfAnExtraTurn = 400;
constexpr std::int32_t wholeCoolTime = 99;  // a reset, which goes without saying

// Each removed effect is reported by its number, but the last-round debuff quest is told once per
// dispel. Removing two debuffs and a buff from a player's unit in the last round gives three
// LAST_PHASE_EFFECT_DISPEL calls, one LAST_PHASE_DEBUFF_DISPEL and two MYTEAM_DEBUFF_DISPEL.
void CountDispelled(const PlayerBase& unit, const CSystemEffectManager::Effects& removed) {
  using enum _tagQUESTCATEGORY;
  const auto isDebuff = [](const auto& effect) { return effect->m_eBuffType == SystemEffectBuffType::DEBUFF; };
  const GameManager* battle = GameManager::GetInstance();
  if (unit.m_bPlayerTeam && battle && battle->checkLastRound()) {
    for (const auto& effect : removed) Telling::QuestOfArea(LAST_PHASE_EFFECT_DISPEL, effect->m_nEffectIndex);
    if (std::ranges::any_of(removed, isDebuff)) Telling::QuestOfArea(LAST_PHASE_DEBUFF_DISPEL, 0);
  }
  for (const auto& effect : removed) {
    if (unit.m_bPlayerTeam && isDebuff(effect)) Telling::QuestOfModeAndArea(MYTEAM_DEBUFF_DISPEL);
    if (!unit.m_bPlayerTeam && unit.m_bBoss)
      Telling::Quest(DISPEL_EFFECT_BOSS, unit.m_sInstantHero->m_nHeroID, effect->m_nEffectIndex);
  }
}

// 200 less 25 percent is 200 * 75 / 100 = 150.
std::int32_t LessBy(std::int32_t amount, float percent) { return ToInt(Real(amount) * (100 - percent) / 100); }
}  // namespace

// The effect is copied because the constructor may change it, so check.sSystemEffect must not be
// null. The caster, the row and the text slot are kept by reference and have to outlive this
// object.
EffectCast::EffectCast(PlayerBase& caster, const stCheckSystemEffect& check, const DataMain_SystemEffectRow& row,
                       const Manner& manner, std::int32_t& textSlot)
    : caster_(caster),
      effect_(*check.sSystemEffect),
      turns_(check.sub_act_duration),
      row_(row),
      manner_(manner),
      textSlot_(textSlot) {
  // Provokes and SharesDamage read their first value as a unit's slot, and only here is the caster
  // known, so its slot replaces the value from the tables.
  if (Is("State_provoke") || Is("State_dmg_share")) effect_.SystemEffectValue1 = caster.m_nInitSlot;
}

stCheckSystemEffect EffectCast::OfPassive(const CSystemEffectConditionPassive& passive) {
  const auto row = DataMain_SystemEffect::Instance()->GetResource(passive.m_nStatUpParam);
  // An unknown number gives a check without an effect, which must be tested for before an
  // EffectCast is built from it.
  if (!row) return {};
  stCheckSystemEffect check;
  check.sub_act_condition_id = passive.m_eConditionType;
  check.sub_act_param1 = passive.m_nConditionValue1;
  check.sub_act_param2 = passive.m_nConditionValue2;
  check.sub_act_prob = passive.m_nStatUpProbability;
  check.sub_act_duration = passive.m_nStatUpDuration;
  check.sSystemEffect =
      Make<const stSystemEffect>(stSystemEffect{row->IndexKey(), passive.m_eBuffTarget, passive.m_nBuffTargetNumber,
                                                passive.m_nStatUpParam2, passive.m_nStatUpParam3, 0});
  return check;
}

bool EffectCast::On(const std::vector<PlayerBase*>& units) {
  bool landed = false;
  // The |= always evaluates its right side, so a unit that was hit does not keep the later ones
  // from their turn.
  for (PlayerBase* unit : units) landed |= LandsOn(*unit);
  // Starting at slot 0 with units that refuse, accept and refuse, the texts use slots 0, 1 and 1,
  // the refusals bring the slot to 2, and this step leaves 3 for the next effect.
  if (landed) ++textSlot_;
  return landed;
}

bool EffectCast::LandsOn(PlayerBase& unit) {
  if (!unit.m_bTowerHero) {
    // Told before immunities are checked, so this counts the attempt, even one that is warded off.
    Telling::QuestOfCast(caster_, unit, row_.excelData.index);
    if (unit.m_bBoss && !unit.m_bPlayerTeam && !caster_.m_bPlayerTeam)
      Telling::QuestOfModeAndArea(_tagQUESTCATEGORY::BOSSRAID_RUSTY_THORN_BOMB, row_.excelData.index);
  }
  if (IsWardedOff(unit)) return false;
  CountLanding(unit);
  // Nobody shares damage with themselves. A list of targets may include the caster, who is passed
  // over without text or visual.
  if (Is("State_dmg_share") && &unit == &caster_) return false;

  GameManager* battle = GameManager::GetInstance();
  if (battle && manner_.isOfSkill && row_.eBuffType == SystemEffectBuffType::DEBUFF)
    battle->AddReportData(_tagArenaReportType::HitBuff, caster_.m_bPlayerTeam, 1, 0, 0);
  // Took shows the visual and is reported, TookUnseen is only reported, and Refused gets neither.
  // All three count as landed for On.
  const Outcome outcome = Apply(unit);
  unit.UpdateBuffIcon();
  if (outcome == Outcome::Took) ShowVisual(unit);
  if (battle && outcome != Outcome::Refused)
    battle->AddEffectReportData(&caster_, &unit, &row_.excelData, 1, effect_.eSystemEffectTarget);
  return true;
}

// The first reason that applies decides the word shown, and the resistance roll comes last, so it
// is made only for units that nothing else protects. Effects that are neither buff nor debuff pass
// the three immunity checks but can still be shrugged off or resisted.
bool EffectCast::IsWardedOff(const PlayerBase& unit) {
  const InstantHero& stats = *unit.m_sInstantHero;
  const bool helps = row_.eBuffType == SystemEffectBuffType::BUFF,
             harms = row_.eBuffType == SystemEffectBuffType::DEBUFF;
  // Returns true so that a refusal can be said and returned in one statement. The text uses the
  // current slot before the slot moves on.
  const auto refuse = [&](BattleWord word, IngameTextType style = IngameTextType::IMMUNE) {
    Say(unit, word, style);
    ++textSlot_;
    return true;
  };
  if (unit.m_bTowerHero) return refuse(BattleWord::Unaffected);
  if (helps && stats.m_nState_buff_immune > 0) return refuse(BattleWord::BuffBlocked, IngameTextType::DEBUFF);
  if ((helps || harms) && stats.m_nState_All_buff_immune > 0) return refuse(BattleWord::Immune);
  if (harms && (stats.m_nState_debuff_immune > 0 || stats.IsImmuneTo(row_.excelData.index)))
    return refuse(BattleWord::Immune);
  if (unit.ShrugsOff(effect_.SystemEffectID)) return refuse(BattleWord::Unaffected);
  return IsResisted(unit) && refuse(BattleWord::Resisted);
}

// Units on the caster's side never resist, nor does anyone resist a buff or the guild dungeon
// heal.
bool EffectCast::IsResisted(const PlayerBase& unit) const {
  if (unit.m_bPlayerTeam == caster_.m_bPlayerTeam || row_.eBuffType == SystemEffectBuffType::BUFF ||
      Is("Instant_heal_guildDungeon"))
    return false;
  // The lead of resistance over accuracy is the threshold for the roll, with a configured floor.
  // Resistance 60 against accuracy 25 resists on a roll of 35 or less; against accuracy 80 the
  // lead is -20, and the floor decides instead.
  const std::int32_t lead = Sum(unit.m_sInstantHero->GetResistance(&unit, &caster_),
                                Negative(caster_.m_sInstantHero->GetAccuracy(&caster_, &unit)));
  return unit.GetRandomSeed(manner_.resistanceRoll) <=
         std::max(DataMain_Config::GetConfigInt("c_resistance_correction_defender"), lead);
}

void EffectCast::CountLanding(const PlayerBase& unit) const {
  if (!caster_.m_bPlayerTeam) return;
  if (unit.m_bBoss) Telling::QuestOfArea(_tagQUESTCATEGORY::CAST_SKILL_OF_BOSS, row_.excelData.index);
  if (!unit.m_bPlayerTeam)
    Telling::QuestOfModeAndArea(_tagQUESTCATEGORY::ARENA_CAST_TO_ENEMY_SUCCESS, row_.excelData.index);
}

// Dispels, cool time changes and lasting effects report their own outcome. The other branches all
// end in Took, even where the call changed nothing.
EffectCast::Outcome EffectCast::Apply(PlayerBase& unit) {
  const std::int32_t first = effect_.SystemEffectValue1, second = effect_.SystemEffectValue2;
  if (IsDispel()) return Dispel(unit);
  if (Is("Instant_cool_decrease"))
    return ShiftCoolTime(unit, Negative(second), BattleWord::CoolTimeDown, IngameTextType::BUFF);
  if (Is("Instant_cool_increase")) return ShiftCoolTime(unit, second, BattleWord::CoolTimeUp, IngameTextType::DEBUFF);

  if (Is("Instant_heal") || Is("Instant_heal_guildDungeon")) {
    unit.AddPerecntHealDamage(&caster_, first, TextDelay());
  } else if (Is("Instant_heal_left")) {
    unit.AddLeftHealDamage(&caster_, first, TextDelay());
  } else if (Is("Instant_parthp_recovery") && !manner_.isOfSkill) {
    // Only passives get here; from a skill the same key fails the condition and falls through to
    // AddLasting.
    unit.AddPerecntPartHealDamage(&caster_, first, second);
  } else if (Is("Instant_spd_gauge_up")) {
    unit.AddTurnSpeedGauge(first);
    Say(unit, GivesATurn() ? BattleWord::ExtraTurn : BattleWord::GaugeUp, IngameTextType::BUFF);
  } else if (Is("Instant_spd_gauge_down")) {
    LowerGauge(unit);
  } else if (Is("Instant_spd_up_add")) {
    unit.AddInstantTurnSpeedValue(first, second);
  } else if (Is("Instant_spd_down_add")) {
    unit.AddInstantTurnSpeedValue(Negative(first), Negative(second));
  } else if (Is("Instant_steal_buff")) {
    caster_.AddStealBuff(&unit, first, second);
  } else if (Is("Instant_copy_buff")) {
    // The caster receives the copies, so the word appears over the caster and only if something
    // was copied.
    if (caster_.AddCopyBuff(&unit, first, second) > 0) Say(caster_, BattleWord::Copied, IngameTextType::BUFF);
  } else if (Is("Instant_copy_debuff")) {
    caster_.AddCopyDeBuff(&unit, first, second);
  } else if (Is("Instant_give_debuff")) {
    caster_.GiveDebuff(&unit, first);
  } else if (Is("Instant_share_buff")) {
    caster_.ShareBuff(first, second, effect_.eSystemEffectTarget);
  } else if (Is("Instant_buff_cool_increase")) {
    Lengthen(unit);
  } else if (Is("Instant_common_discount")) {
    unit.m_sInstantHero->m_sCnd_add_common_count.DecreaseCommonCount(first);
  } else {
    return AddLasting(unit);
  }
  return Outcome::Took;
}

EffectCast::Outcome EffectCast::Dispel(PlayerBase& unit) {
  InstantHero& stats = *unit.m_sInstantHero;
  CSystemEffectManager::Effects removed;
  if (Is("Instant_dispel_buff"))
    stats.m_SystemEffects.DispelBuff(stats, effect_.SystemEffectValue1, effect_.SystemEffectValue2, removed);
  else
    stats.m_SystemEffects.DispelTargetBuff(stats, effect_.SystemEffectValue1, removed);
  // With nothing to remove the effect still counts as landed, but without word or visual.
  if (removed.empty()) return Outcome::TookUnseen;
  Say(unit, BattleWord::Dispelled, IngameTextType::BUFF);
  CountDispelled(unit, removed);
  return Outcome::Took;
}

EffectCast::Outcome EffectCast::ShiftCoolTime(PlayerBase& unit, std::int32_t change, BattleWord word,
                                              IngameTextType style) {
  // Only the caster's own cool time can be deferred; other units are changed at once.
  const bool changed =
      unit.AddSkillCoolTime(effect_.SystemEffectValue1, change, manner_.defersOwnCoolTime && &unit == &caster_);
  // A raise of exactly 99 is a full reset and stays silent, while a cut of any size that changed
  // something is announced.
  if (!changed || (word == BattleWord::CoolTimeUp && change == wholeCoolTime)) return Outcome::TookUnseen;
  Say(unit, word, style);
  return Outcome::Took;
}

void EffectCast::LowerGauge(PlayerBase& unit) {
  const InstantHero& stats = *unit.m_sInstantHero;
  std::int32_t amount = effect_.SystemEffectValue1;
  // The reductions are applied one after the other, not summed: 300 with reductions of 20 and 50
  // percent becomes 240 and then 120.
  if (stats.m_State_spd_gauge_down_reduce > 0) amount = LessBy(amount, stats.m_State_spd_gauge_down_reduce);
  // A skill with an area comes here once for each part of the boss that it covers.
  if (manner_.isOfSkill && stats.m_bossRaid)
    if (const auto skill = caster_.SelectedSkill(); skill && skill->excelData.range_code != 0)
      amount = LessBy(amount, Tuning("c_partspdgauge_reduce_rangecode"));
  unit.AddTurnSpeedGauge(Negative(amount));
  Say(unit, BattleWord::GaugeDown, IngameTextType::DEBUFF);
}

void EffectCast::Lengthen(PlayerBase& unit) {
  if (unit.AddBuffCoolTime(effect_.SystemEffectValue1, effect_.SystemEffectValue2) < 1) return;
  // The first value is the type of effects that were lengthened; any value besides the two types
  // gets the general word.
  switch (static_cast<SystemEffectBuffType>(effect_.SystemEffectValue1)) {
    case SystemEffectBuffType::BUFF: return Say(unit, BattleWord::BuffsLonger, IngameTextType::BUFF);
    case SystemEffectBuffType::DEBUFF: return Say(unit, BattleWord::DebuffsLonger, IngameTextType::DEBUFF);
    default: return Say(unit, BattleWord::EffectsLonger, IngameTextType::BUFF);
  }
}

EffectCast::Outcome EffectCast::AddLasting(PlayerBase& unit) {
  constexpr std::int32_t all = CSystemEffectManager::all;
  InstantHero& stats = *unit.m_sInstantHero;
  CSystemEffectManager& effects = stats.m_SystemEffects;
  // The slate is wiped first, or the immunity would be wiped with it.
  if (Is("State_all_immune")) effects.DispelBuff(stats, all, all);
  const bool added =
      effects.AddBuff(stats, effect_.SystemEffectID, Real(effect_.SystemEffectValue1), Real(effect_.SystemEffectValue2),
                      Real(effect_.SystemEffectValue3), Sum(turns_, &unit == manner_.lastsLongerOn), false,
                      BattleReportData::GetHeroReportSN(&caster_));
  if (added) Telling::EffectName(TextDelay(), TextPoint(unit), row_);
  // Here only debuffs are wiped, and after the immunity is added. It happens even when AddBuff
  // refused the immunity, so casting it again still cleanses.
  if (Is("State_debuff_immune")) {
    CSystemEffectManager::Effects removed;
    effects.DispelBuff(stats, static_cast<std::int32_t>(SystemEffectBuffType::DEBUFF), all, removed);
    CountDispelled(unit, removed);
  }
  return added ? Outcome::Took : Outcome::Refused;
}

void EffectCast::ShowVisual(PlayerBase& unit) const {
  // Effects that passives cast on a raid dummy show no visual; those of skills do.
  if (!manner_.isOfSkill && unit.m_sInstantHero->m_bossRaidDummy) return;
  const bool cleanses = IsDispel() && unit.m_bPlayerTeam == caster_.m_bPlayerTeam;
  const std::string visual = GivesATurn() ? "Ef_Buff_OneMore"
                             : cleanses   ? "Ef_Buff_Dispell_new"
                                          : row_.excelData.buff_vfx;
  // With slot 2, a spacing of 0.3 and a delay of 0.5 the visual starts at 1.1. Texts use the same
  // formula with their own spacing and delay.
  View().ShowBuffEffect(unit, visual, SkillEffectNodeType::BODY,
                        Real(textSlot_) * manner_.visualSpacing + manner_.visualDelay);
}

bool EffectCast::GivesATurn() const {
  // The threshold is included: 400 is announced as an extra turn, 399 as a raised gauge. The gauge
  // itself is raised by the value either way.
  return Is("Instant_spd_gauge_up") && effect_.SystemEffectValue1 >= gaugeOfAnExtraTurn;
}

float EffectCast::TextDelay() const { return Real(textSlot_) * manner_.textSpacing + manner_.textDelay; }

Vec3 EffectCast::TextPoint(const PlayerBase& unit) const {
  return Telling::NodePoint(unit, row_.eNodeType) + (manner_.isOfSkill ? Telling::above : Telling::behind);
}

void EffectCast::Say(const PlayerBase& unit, BattleWord word, IngameTextType style) const {
  Telling::Word(TextDelay(), TextPoint(unit), word, style);
}
