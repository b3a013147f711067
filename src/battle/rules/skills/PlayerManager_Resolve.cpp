/*
 * Settles the damage, healing and effects of a skill, and of the counterattack that may answer it.
 * For either one a Resolution is built, which takes its targets from the MapManager, resolves them
 * in order and sums up kills, drained health and reflected damage on the way. HitAllTargets has to
 * run first, because the drain, the reflection, the wait for a broken part and DefenderFell all
 * rest on what it gathered. The text delay is the caller's own variable, raised as texts are
 * scheduled, so that it ends at the latest of the times asked for.
 */
#include <algorithm>

#include "battle/model/MapManager.h"
#include "battle/model/PlayerBase.h"
#include "battle/model/PlayerManager.h"
#include "battle/rules/skills/EffectCast.h"
#include "battle/rules/skills/Telling.h"
#include "battle/rules/stats/Reckoning.h"
#include "data/hero/DataHero_SkillBase.h"

namespace {
// Seconds after the hit
constexpr float longestStagger = 0.1f;  // so that the texts of several targets don't rise as one
constexpr float effectTextDelay = 0.4f, castTextDelay = 0.6f, brokenPartDelay = 2;
// Targets from the fourth on share the roll of place 3.
constexpr std::int32_t lastPreActionRoll = 3;

bool IsBossOrPart(const PlayerBase& unit) {
  return unit.m_bBoss || unit.m_sInstantHero->m_bossRaid || unit.m_sInstantHero->m_bossRaidDummy;
}

const CSystemEffectManager::Effects& EffectsOf(const PlayerBase& unit) {
  return unit.m_sInstantHero->m_SystemEffects.GetSystemEffectList();
}

// Rounding up gives even a small hit an effect: 25 damage at 10 percent is 2.5 and counts as 3. A
// percent of zero or less gives 0.
std::int32_t PercentRoundedUp(std::int32_t amount, float percent) {
  return percent > 0 ? CeilToInt(Real(amount) * Pct(percent)) : 0;
}

// The list comes as a pointer to a member, so one loop serves the passives of attacker and
// defender. Only those whose condition holds in this exchange are named.
void NameActivePassives(const PlayerBase* owner, InstantHero::Passives InstantHero::* list, const PlayerBase* other,
                        const InGameAttackTargetState& hit) {
  if (!owner) return;
  for (const CSystemEffectConditionPassive& passive : (*owner->m_sInstantHero).*list)
    if (PlayerManager::HoldsInExchange(passive, owner, other, hit))
      Telling::PassiveName(0, owner->m_UnitFixedFootPos + Telling::above, passive);
}

/// One use of a skill on all its targets, in one go. What is to be seen of it is only scheduled.
class Resolution {
 public:
  enum class Kind { Attack, CounterAttack };

  // Copies the list of targets without its null entries, so a change to the map's lists during the
  // hits can't upset the loop. Without a map the list stays empty. The text delay is held by
  // reference and must outlive this object.
  Resolution(PlayerManager& units, Kind kind, PlayerBase& attacker, PlayerBase* defender, float& textDelay)
      : units_(units),
        isCounter_(kind == Kind::CounterAttack),
        attacker_(attacker),
        stats_(*attacker.m_sInstantHero),
        defender_(defender),
        skill_(attacker.SelectedSkill()),
        textDelay_(textDelay) {
    if (const MapManager* map = MapManager::Instance)
      for (PlayerBase* unit : isCounter_ ? map->m_lRevengeAttackTargetUnits : map->m_lAttackTargetUnits)
        if (unit) targets_.push_back(unit);
  }

  // To be asked before HitAllTargets, which uses the skill without a check.
  bool HasSkill() const { return skill_ != nullptr; }
  bool DefenderFell() const { return defenderFell_; }

  void HitAllTargets() {
    if (skill_->eSkillType == SkillType::Attack && targets_.size() >= 2) CountWideAttack();
    // Without targets the loop below does nothing, so the effects that precede the attack are cast
    // here, as for place 0.
    if (targets_.empty()) PlayerManager::PreAttackSystemEffect(skill_, &attacker_, defender_, 0);
    std::int32_t place = 0;
    for (PlayerBase* unit : targets_) Resolve(*unit, place++);
    if (kills_ > 0) Telling::QuestOfModeAndArea(_tagQUESTCATEGORY::ARENA_WIDEATTCK_KILL_COUNT, 0, kills_);
    // Comes after the loop because it starts from the number of effects that landed on all targets
    // together.
    CastOnceForAll();
    Telling::QuestOfModeAndArea(_tagQUESTCATEGORY::BOSSRAID_ONEATTACK_DAMEGE, 1, bossDamage_);
  }

  // Called before each target and once more after the last, so that what was granted for one
  // target doesn't carry over to the next.
  void SpendPreActions() { stats_.m_SystemEffects.SpendAllPreAttackBuff(stats_); }

  /// Whether the attacker died of it.
  bool DrainAndSufferReflection() {
    // In a raid the drain is cut by a percentage but never to nothing: 40 at a reduction of 25
    // becomes 30, and what would fall to 0 stays 1.
    if (drained_ > 0 && IsBattleOfMode(AreaModeType::BossRaidDungeon))
      drained_ = std::max(1, ToInt(Real(drained_) * ((100 - Tuning("c_raidboss_vampire_reduce")) / 100)));
    if (drained_ > 0) attacker_.AddVampireDamage(drained_);
    // Comes after the drain, so the attacker has what it drained before it suffers the reflection.
    return reflected_ >= 1 && attacker_.ReflectDamage(Aim(), reflected_);
  }

  void WaitForBrokenPart() {
    if (partDestroyed_) WaitUntil(brokenPartDelay);
  }

 private:
  /// One target, as far as the effects that follow the hit need it.
  struct Exchange {
    // The boss itself where one of its parts was listed, so that effects and conditions look at
    // the boss.
    PlayerBase* target;
    InGameAttackTargetState hit{};
    std::int32_t successes = 0, texts = 0;
  };

  // Only ever lengthens the wait: 0.7 followed by 0.6 leaves 0.7.
  void WaitUntil(float delay) { textDelay_ = std::max(textDelay_, delay); }
  /// A skill for a whole team may have no defender; its first target then stands for it.
  PlayerBase* Aim() const { return defender_ ? defender_ : targets_.empty() ? nullptr : targets_.front(); }

  /// Effects on a part of a raid's boss go to the boss.
  static PlayerBase* BodyOf(PlayerBase* unit) {
    return unit && unit->m_sInstantHero->m_bossRaidDummy ? unit->m_sInstantHero->m_sParentBossRaid.Get() : unit;
  }

  // Takes one target through the whole course: effects before the hit, healing or damage, the
  // skill's own effects, then the attacker's passives for the end of an attack. A skill that is
  // neither Heal nor Attack has only the effects.
  void Resolve(PlayerBase& listed, std::int32_t place) {
    const float stagger = GameManager::Chance().Range(0.0f, longestStagger);
    Exchange exchange{BodyOf(&listed)};
    // A part without its boss is passed over, though it still uses up a place.
    if (!exchange.target) return;
    SpendPreActions();
    PlayerManager::PreAttackSystemEffect(skill_, &attacker_, exchange.target, place);

    if (skill_->eSkillType == SkillType::Heal) exchange.target->HealDamage(&attacker_, exchange.hit, stagger);
    if (skill_->eSkillType == SkillType::Attack) Strike(listed, exchange, place == 0, stagger);

    const CSystemEffectManager& effects = exchange.target->m_sInstantHero->m_SystemEffects;
    // Taken after the hit and before the skill's effects. SkillAddBuff renews the current counts
    // at each effect, while these stay as the starting point.
    exchange.hit.nInitBuffCount = effects.BuffCount(SystemEffectBuffType::BUFF);
    exchange.hit.nInitDeBuffCount = effects.BuffCount(SystemEffectBuffType::DEBUFF);
    std::int32_t effectPlace = 0;
    // The place moves on whether or not an effect landed, so it stays the effect's index in the
    // skill for rolls and flags.
    for (const stCheckSystemEffect& check : skill_->listSystemEffect)
      if (Cast(effectPlace++, check, exchange, stagger + effectTextDelay)) ++allSuccesses_;
    // With a stagger of 0.05, two texts and a spacing of 0.2 this waits until 0.05 + 0.4 + 0.4 =
    // 0.85.
    WaitUntil(stagger + effectTextDelay + Real(exchange.texts) * units_.nSuccessBuffDelay);
    CastAfterTarget(exchange, stagger + castTextDelay);
  }

  // The damage goes to the listed unit, which may be a part; what follows from it is reckoned on
  // the target, which is then the boss.
  void Strike(PlayerBase& listed, Exchange& exchange, bool isFirst, float stagger) {
    PlayerBase& target = *exchange.target;
    const InGameAttackTargetState& hit = exchange.hit;
    // A copy, because CountHit wants the effects as they stood before the damage, which may change
    // the list.
    const CSystemEffectManager::Effects effectsBefore = EffectsOf(target);
    const bool died = listed.runDamage(&attacker_, exchange.hit, stagger);
    if (died) CountKill(listed);
    CountHit(target, hit.nDamage, effectsBefore);

    // These are the attacker's passives against its one defender, so naming them at the first
    // target is enough.
    if (isFirst) PlayerManager::drawConditionPassiveFinalDamageUpIcon(&attacker_, defender_, hit);
    if (&target == defender_) defenderFell_ = died;
    // The two differ only if a part was listed, so this is a part that broke and not a unit that
    // died.
    partDestroyed_ |= died && &listed != &target;
    // Rounded for each target and not for the sum: three hits of 5 at 10 percent drain 3, not 2.
    // It stands before the return below, so a killing blow drains as well.
    drained_ = Sum(drained_, PercentRoundedUp(hit.nDamage, stats_.GetStateVampire()));
    if (!target.m_bPlayerTeam && IsBossOrPart(target)) bossDamage_ = Sum(bossDamage_, hit.nDamage);
    // What died reflects nothing and is neither woken nor stunned.
    if (died) return;

    PlayerManager::drawConditionPacssiveFinalDamageDownIcon(&attacker_, defender_, hit);
    PlayerManager::drawConditionPacssiveFinalDamaglimit_by_hpIcon(&attacker_, defender_, hit);
    reflected_ = Sum(reflected_, PercentRoundedUp(hit.nDamage, target.m_sInstantHero->m_State_dmg_reflect));
    Wake(target);
    if (stats_.GetInstantStun(&target, hit)) {
      // Who is stunned in its own turn spends one turn of that at once.
      const bool isActing = isCounter_ && units_.m_sCurrentPlayer == &target;
      attacker_.AddInstantState("State_stun", &target, stagger + effectTextDelay, isActing ? 1 : 0);
      // Counts the stun's text, so that later texts are spaced behind it.
      ++exchange.texts;
    }
  }

  static void Wake(PlayerBase& unit) {
    InstantHero& stats = *unit.m_sInstantHero;
    if (stats.m_nState_sleep < 1) return;
    stats.m_SystemEffects.DispelTargetBuff(stats, "State_sleep");
    unit.UpdateBuffIcon();
  }

  bool Cast(std::int32_t place, const stCheckSystemEffect& check, Exchange& exchange, float delay) {
    const bool landed = units_.SkillAddBuff(place, &attacker_, exchange.target, exchange.hit, check, delay, 0, landed_,
                                            exchange.successes, exchange.texts, isCounter_, false);
    // Set only after the cast, so an effect is checked against the flags of those before it and
    // not against its own.
    if (landed) landed_.Set(place);
    return landed;
  }

  /// Whether the passive names an effect at all. Its name comes at the second delay, or later behind other texts.
  bool CastPassive(std::int32_t place, CSystemEffectConditionPassive& passive, Exchange& exchange, float delay,
                   float nameDelay) {
    const stCheckSystemEffect check = EffectCast::OfPassive(passive);
    const std::string& key = check.sSystemEffect->SystemEffectID;
    if (key.empty()) return false;
    // Endless means without a duration and not one of the instant effects, whose missing duration
    // is no sign that they last.
    const bool isEndless = passive.m_nStatUpDuration <= 0 && !PlayerManager::checkInstantSysteEffect(key);
    // For endless effects the first value counts the landings and the second is their limit: with
    // 0 and 3 it lands three times and is then skipped. The result is still true, as an effect is
    // named, and the caller waits as usual.
    if (isEndless && passive.m_nConditionValue1 >= passive.m_nConditionValue2) return true;
    // Reckoned before the cast, so the name comes ahead of the passive's own texts. The name of an
    // endless effect isn't pushed back by earlier texts.
    if (!isEndless) nameDelay += Real(exchange.texts) * units_.nSuccessBuffDelay;
    if (!Cast(place, check, exchange, delay)) return true;
    // Written to the hero's own passive, so the count outlasts this use of the skill. A cast that
    // failed uses up nothing.
    if (isEndless) ++passive.m_nConditionValue1;
    if (!isCounter_ && !passive.m_bIsItemPassive)
      Telling::PassiveName(nameDelay, attacker_.m_UnitFixedFootPos + Telling::above, passive);
    return true;
  }

  // The places start again at 0 for the passives, so the flags of the skill's own effects have to
  // be cleared first.
  void CastAfterTarget(Exchange& exchange, float delay) {
    landed_.Clear();  // what these casts set stands until the next target's effects are through
    std::int32_t place = 0;
    for (CSystemEffectConditionPassive& passive : stats_.m_lCnd_atk_end_evt_cast)
      if (CastPassive(place++, passive, exchange, delay, delay)) WaitUntil(delay);
    // An attack waits this long even without passives, a counterattack only if a passive names an
    // effect.
    if (!isCounter_) WaitUntil(delay);
  }

  void CastOnceForAll() {
    landed_.Clear();
    // Has no hit behind it: the state is blank, so conditions here can't look at the damage of a
    // single target. If there is neither a defender nor a target, SkillAddBuff refuses each cast.
    Exchange exchange{.target = Aim(), .successes = allSuccesses_};
    std::int32_t place = 0;
    for (CSystemEffectConditionPassive& passive : stats_.m_lCnd_atk_end_evt_cast_team) {
      // Starts anew for each passive, so that one's texts don't push back those of the next.
      exchange.texts = 0;
      if (CastPassive(place++, passive, exchange, effectTextDelay, 0)) WaitUntil(effectTextDelay);
    }
  }

  void CountWideAttack() const {
    if (GameManager* battle = GameManager::GetInstance())
      battle->AddReportData(_tagArenaReportType::MutilHit, attacker_.m_bPlayerTeam, 1, 0, 0);
    std::int32_t enemies = 0, bosses = 0;
    for (const PlayerBase* unit : targets_) {
      enemies += !unit->m_bPlayerTeam;
      bosses += !unit->m_bPlayerTeam && IsBossOrPart(*unit);
    }
    // Counts only if the boss, or a part of it, was hit together with some other enemy: one of
    // three does, two of two don't.
    if (bosses > 0 && bosses < enemies)
      Telling::QuestOfModeAndArea(_tagQUESTCATEGORY::BOSSRAID_WIDEATTACK_BOSS_AND_TONTO);
    Telling::QuestOfModeAndArea(_tagQUESTCATEGORY::ARENA_WIDEATTACK_COUNT, 0, enemies);
  }

  void CountKill(const PlayerBase& unit) {
    if (!unit.m_bPlayerTeam) ++kills_;
    if (unit.m_nInitSlot >= firstSummonSlot) Telling::QuestOfModeAndArea(_tagQUESTCATEGORY::BOSSRAID_KILL_SUMMON_ENEMY);
  }

  // Reports one hit to the battle's report and to the quests. It runs for killing hits too, so the
  // target may be dead by now.
  void CountHit(const PlayerBase& target, std::int32_t damage, const CSystemEffectManager::Effects& before) const {
    using enum _tagQUESTCATEGORY;
    GameManager* battle = GameManager::GetInstance();
    if (!battle) return;
    if (attacker_.m_bPlayerTeam && !attacker_.m_bFriend)
      battle->AddReportData(_tagArenaReportType::maxDamage, true, damage, stats_.m_nHeroID, attacker_.m_nSelectSkillID);
    // For a hit by the player's team on an enemy: the two elements once, then one entry for each
    // effect the target has after the hit.
    if (attacker_.m_bPlayerTeam && !target.m_bPlayerTeam) {
      Telling::Quest(HERO_ATTACK_ELEMENT, static_cast<std::int32_t>(stats_.m_eHeroElement),
                     static_cast<std::int32_t>(target.m_sInstantHero->m_eHeroElement));
      for (const auto& effect : EffectsOf(target))
        Telling::QuestOfModeAndArea(ARENA_ENEMY_DISPEL_ATTACK, effect->m_nEffectIndex);
    }
    // For an enemy boss that hit a unit which lives on. The effects the unit has now and those it
    // had before go to different quests, since the hit may have removed some.
    if (attacker_.m_bBoss && !attacker_.m_bPlayerTeam && target.m_bPlayerTeam && !target.bDead) {
      for (const auto& effect : EffectsOf(target)) {
        Telling::Quest(EFFECT_HERO_BOSS_ATTACK, effect->m_nEffectIndex, 0);
        Telling::QuestOfModeAndArea(BOSSRAID_EFFECT_HERO_BOSS_ATTACK, effect->m_nEffectIndex);
      }
      for (const auto& effect : before)
        if (effect->m_nEffectBaseIndex > 0)
          Telling::QuestOfModeAndArea(BOSSRAID_EFFECT_HERO_BOSS_ATTACK2, effect->m_nEffectBaseIndex);
      for (const auto& effect : EffectsOf(attacker_))
        Telling::QuestOfModeAndArea(BOSSRAID_DISPEL_ENDURE_ATTACK, effect->m_nEffectIndex);
    }
  }

  PlayerManager& units_;
  // Chooses the list of targets, keeps passives from being named, and decides whether a stun can
  // meet the unit whose turn it is.
  const bool isCounter_;
  PlayerBase& attacker_;
  InstantHero& stats_;  // the attacker's
  PlayerBase* const defender_;
  const PlayerBase::SkillRow skill_;
  float& textDelay_;
  std::vector<PlayerBase*> targets_;

  // The places of the effects that landed, from the group of casts now running.
  SuccessFlags landed_;
  std::int32_t allSuccesses_ = 0, kills_ = 0, bossDamage_ = 0, drained_ = 0, reflected_ = 0;
  bool defenderFell_ = false, partDestroyed_ = false;
};

/// It may have died without a hit of its own, of damage that a friend passed on.
bool StrikesBack(const PlayerBase* defender, const PlayerBase& attacker) {
  // The team is compared because a skill can also be aimed at a friend, who doesn't hit back.
  return defender && !defender->bDead && defender->m_bPlayerTeam != attacker.m_bPlayerTeam &&
         defender->m_sInstantHero->GetRevenge(defender, &attacker);
}
}  // namespace

// Returns whether the attacker died. Whether a counterattack was started is told by bRevenge,
// which is cleared first so that an early return leaves it false.
bool PlayerManager::SkillDamageAndBuffAnimation(bool& bRevenge, float& nTextDelayTime) {
  bRevenge = false;
  PlayerBase *attacker = m_sAttackPlayer, *defender = m_sDefenderPlayer;
  if (!attacker) return false;
  Resolution attack(*this, Resolution::Kind::Attack, *attacker, defender, nTextDelayTime);
  if (!attack.HasSkill()) return false;
  attack.HitAllTargets();

  bool attackerDied = false;
  // This hero is done after its hits: it neither drains nor suffers reflection, and nobody strikes
  // back at it.
  if (attacker->m_sInstantHero->m_nHeroID != arenaTowerHeroID) {
    // Read before the effects for this attack are spent, as spending them may change the stats.
    const bool destroysItself = attacker->m_sInstantHero->m_nInstant_destruction_self >= 1;
    attack.SpendPreActions();
    if (destroysItself) attacker->Dead();
    // A unit that destroys itself skips the drain and the reflection, since the right side is then
    // not evaluated.
    attackerDied = destroysItself || attack.DrainAndSufferReflection();
    bRevenge = !attackerDied && !attack.DefenderFell() && StrikesBack(defender, *attacker);
    if (bRevenge) Start(RevengeAttackAnimation(defender, attacker, nTextDelayTime));
  }
  attack.WaitForBrokenPart();
  return attackerDied;
}

// Returns whether the defender fell, here the unit that attacked first. That the counterattacker
// may die of reflected damage is not reported.
bool PlayerManager::RevengeSkillDamageAndBuffAnimation(PlayerBase* sAttacker, PlayerBase* sDefender,
                                                       float& nTextDelayTime) {
  if (!sAttacker) return false;
  // Has to come before the Resolution, which reads the selected skill when it is built.
  sAttacker->setSkillSlot(0);
  Resolution counter(*this, Resolution::Kind::CounterAttack, *sAttacker, sDefender, nTextDelayTime);
  if (!counter.HasSkill()) return false;
  counter.HitAllTargets();
  counter.SpendPreActions();
  counter.DrainAndSufferReflection();
  counter.WaitForBrokenPart();
  return counter.DefenderFell();
}

// Gives the attacker the buffs its skill grants for the coming hit; SpendPreActions ends them. The
// index is the target's place among the targets, not that of an effect.
void PlayerManager::PreAttackSystemEffect(const Ptr<const DataHero_SkillBaseRow>& sSkillBase, PlayerBase* sAttackerUnit,
                                          const PlayerBase* sTargetUnit, std::int32_t nEffectIndex) {
  if (!sSkillBase || !sAttackerUnit) return;
  const stResData_SkillBase& skill = sSkillBase->excelData;
  InstantHero& stats = *sAttackerUnit->m_sInstantHero;
  for (int n = skill.pre_act_system_efx.first; n <= skill.pre_act_system_efx.last; ++n) {
    // An entry without a key or with a value of 0 is unused.
    if (skill.pre_act_system_efx[n].empty() || skill.pre_act_system_efx_param1[n] == 0) continue;
    stCheckSystemEffect check;
    check.sub_act_condition_id = static_cast<SystemEffectConditionType>(skill.pre_act_condition_id[n]);
    check.sub_act_param1 = skill.pre_act_param1[n];
    check.sub_act_param2 = skill.pre_act_param2[n];
    check.sub_act_prob = skill.pre_act_prob[n];
    // The hit hasn't happened yet, so the state and the flags are blank. A target at place 5 rolls
    // as place 3.
    if (CheckRunBuff(std::min(lastPreActionRoll, nEffectIndex), check, sAttackerUnit, sTargetUnit, {}, {}, false))
      stats.m_SystemEffects.AddBuff(stats, skill.pre_act_system_efx[n], Real(skill.pre_act_system_efx_param1[n]), 0, 0,
                                    1, true, 0);
  }
}

void PlayerManager::drawConditionPassiveFinalDamageUpIcon(const PlayerBase* sAttackerUnit,
                                                          const PlayerBase* sDefenderUnit,
                                                          const InGameAttackTargetState& sTargetState) {
  NameActivePassives(sAttackerUnit, &InstantHero::m_lCnd_extra_dmg_mul, sDefenderUnit, sTargetState);
}

// The passives here are the defender's, so it is the owner and the attacker the other side.
// Without a defender nothing is shown.
void PlayerManager::drawConditionPacssiveFinalDamageDownIcon(const PlayerBase* sAttackerUnit,
                                                             const PlayerBase* sDefenderUnit,
                                                             const InGameAttackTargetState& sTargetState) {
  NameActivePassives(sDefenderUnit, &InstantHero::m_lCnd_reduce_dmg_mul, sAttackerUnit, sTargetState);
}

void PlayerManager::drawConditionPacssiveFinalDamaglimit_by_hpIcon(const PlayerBase* sAttackerUnit,
                                                                   const PlayerBase* sDefenderUnit,
                                                                   const InGameAttackTargetState& sTargetState) {
  NameActivePassives(sDefenderUnit, &InstantHero::m_lCnd_reduce_dmg_limit_by_hp, sAttackerUnit, sTargetState);
}

// Compares whole keys. One that isn't listed counts as endless in CastPassive when its duration is
// 0, and is then held to the limit on landings.
bool PlayerManager::checkInstantSysteEffect(std::string_view sSystemEffectID) {
  constexpr std::string_view keys[] = {
      "Instant_dispel_buff",        "Instant_spd_gauge_up",  "Instant_spd_gauge_down",    "Instant_heal",
      "Instant_cool_decrease",      "Instant_cool_increase", "Instant_steal_buff",        "Instant_give_debuff",
      "Instant_heal_left",          "Instant_share_buff",    "Instant_heal_guildDungeon", "Instant_buff_cool_increase",
      "Instant_dispel_buff_target", "Instant_copy_buff",     "Instant_copy_debuff",       "Instant_spd_up_add",
      "Instant_spd_down_add"};
  return std::ranges::find(keys, sSystemEffectID) != std::end(keys);
}
