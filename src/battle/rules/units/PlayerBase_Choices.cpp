/*
 * Decides which skill a self-acting unit uses and how much it wants each target.
 * getAutoPlayerSkillSlot() picks a slot by the skills' own levels or by a roll; if that skill has
 * its targets fixed in advance, it also selects the skill and stores them. AIProc() hands the unit
 * to the move or attack strategy according to its action state. A target's score combines the
 * selected skill's preference, the hero's priority level, the player's setting and a provoke, and
 * a higher score means a more wanted target.
 */
#include <algorithm>
#include <cmath>

#include "battle/model/BattleMode.h"
#include "battle/model/InstantHero.h"
#include "battle/model/MapManager.h"
#include "battle/model/PlayerBase.h"
#include "battle/model/PlayerManager.h"
#include "battle/rules/units/AITest.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/hero/DataHero_SkillBase.h"
#include "net/session/PreLocalStatus.h"

namespace {
constexpr std::int32_t chanceOfHigherSlot = 80;
constexpr float lowIsBest = 100000;
constexpr float levelOfLastResort = 10000, scoreOfLastResort = -1000;
constexpr float scoreOfPreferred = 100, scoreOfPartBesideBoss = 20, scoreOfProvoker = 100000000;

/// Whom the player has told his heroes to go for.
enum class TargetSetting : std::int32_t { None = 0, Ordinary = 1, Bosses = 2, Parts = 3 };

/// A quarter of a point for each fifth of its health that is gone.
float WoundScore(float healthRatio) { return std::floor((1 - healthRatio) / 0.2f) * 0.25f; }

// Units of the player's team get nothing, so the setting can't sway a choice among his own heroes.
float SettingScore(PlayerBase* target) {
  if (target->m_bPlayerTeam) return 0;
  const bool isBody = target->IsRaidBoss(), isPart = target->IsRaidPart();
  const bool isOrdinary = !target->m_bBoss && !isBody && !isPart;
  const bool inRaid = IsBattleOfMode(AreaModeType::BossRaidDungeon);
  switch (static_cast<TargetSetting>(PreLocalStatus::g_SelectStageInfo.GetIngameSetting_Target())) {
    case TargetSetting::Ordinary: return isOrdinary ? scoreOfPreferred : 0;
    case TargetSetting::Bosses:
      // In a raid the body gets 100 and a part 20, which keeps parts as second choice. Elsewhere
      // whatever is not ordinary gets the full 100.
      if (inRaid) return isBody ? scoreOfPreferred : isPart ? scoreOfPartBesideBoss : 0;
      return isOrdinary ? 0 : scoreOfPreferred;
    // The more damaged part comes first: at 30 percent health it gets 100 + 70 = 170, untouched
    // only 100.
    case TargetSetting::Parts: return inRaid && isPart ? scoreOfPreferred + (100 - target->GetPartHPPecent()) : 0;
    default: return 0;
  }
}

// True implies that the skill has a row, so callers may read its data afterwards.
bool IsReady(const UnitSkillData& slot, const PlayerBase::SkillRow& skill) {
  return slot.nRemainTurn < 1 && skill && !slot.m_bLock && skill->excelData.is_passive < 1;
}

/// The first with a chance of four in five, else the same again among the rest.
std::int32_t PickByRoll(const std::vector<std::int32_t>& slots, std::int32_t roll) {
  // With three slots, a roll of 80 takes the first. 96 becomes (96 - 80) * 5 = 80 and takes the
  // second, while 97 becomes 85 and goes on to the third. A roll above 100 is not rescaled and
  // ends at the last slot.
  for (const std::int32_t slot : slots) {
    if (roll <= chanceOfHigherSlot || slot == slots.back()) return slot;
    if (roll <= 100) roll = (roll - chanceOfHigherSlot) * 5;
  }
  // Reached only with an empty list.
  return 0;
}
}  // namespace

bool PlayerBase::IsUsable(const UnitSkillData& slot, const SkillRow& skill) {
  // Readiness is tested first, so the path check is asked only about a skill that exists and is
  // off cooldown.
  return IsReady(slot, skill) &&
         MapManager::Instance->CheckFindTargetPlayerEqualAttackDistanceablePath(slot.nSkillID, this);
}

std::int32_t PlayerBase::getAutoPlayerSkillSlot() {
  // Slot 0 is the fallback, here as well as at the end when no skill is usable.
  if (m_sInstantHero->m_nState_no_skilluse > 0 || IsProvoked()) return 0;
  // A raid boss does what he has shown a turn ago, whoever has come near since.
  if (const std::int32_t shown = GetHeadsUpSkillSlot(); shown >= 0 && IsUsable(m_lSkillData[shown], SelectedSkill()))
    return shown;
  MapManager::Instance->PreMoveHexbyMoveRange(this, m_sInstantHero->GetMoveRange(this));
  std::vector<std::int32_t> usable;
  SkillRow best;
  std::int32_t bestSlot = 0;
  for (auto slot = static_cast<std::int32_t>(m_lSkillData.size()); slot-- > 0;) {
    const SkillRow skill = DataHero_SkillBase::Instance()->GetResource(m_lSkillData[slot].nSkillID);
    if (!IsUsable(m_lSkillData[slot], skill)) continue;
    usable.push_back(slot);
    // Slots are visited from the last to the first and only a strictly higher level replaces the
    // best. With levels 0, 3, 3 slot 2 is kept over slot 1. A skill of level 0 never becomes best,
    // but stays in the list for the roll below.
    if (skill->excelData.ai_skill_use_level <= (best ? best->excelData.ai_skill_use_level : 0)) continue;
    best = skill;
    bestSlot = slot;
  }
  // No usable skill has a level above 0, so the dice decide. The list starts with the highest
  // slot, which therefore gets the best chance.
  if (!best && !usable.empty()) {
    bestSlot = PickByRoll(usable, GetRandomSeed(_tagRT::Judge_AI));
    best = DataHero_SkillBase::Instance()->GetResource(m_lSkillData[bestSlot].nSkillID);
  }
  if (best && HasPreTargets(best)) ChoosePreTargets(best);
  return bestSlot;
}

bool PlayerBase::HasPreTargets(const SkillRow& skill) {
  using enum SkillDistance_Type;
  const auto type = static_cast<SkillDistance_Type>(skill->excelData.distance_type);
  return (type >= NoRange_SelectTarget_1 && type <= NoRange_SelectTarget_3) || type == Range_AttacketCenterTarget ||
         IsAfterRandomMove(type);
}

void PlayerBase::ChoosePreTargets(const SkillRow& skill) {
  // Changes the unit's selected skill as a side effect, before the distance type of the selected
  // skill is asked for.
  m_nSelectSkillID = skill->excelData.id;
  if (SelectedDistanceType() == SkillDistance_Type::Range_AttacketCenterTarget)
    m_lPreTargetUnits = {this};
  else
    MapManager::updateNoRangeSelectTargetUnits(this, !m_bPlayerTeam, m_lPreTargetUnits,
                                               skill->excelData.distance_type % 10);
}

// Not by IsUsable, which passes over targets that are nearer than the skill's distance.
bool PlayerBase::PreCheckPossbleAttackTarket() {
  // Looks from the unit's own tile and from the tiles it could move to. With distance 3, an enemy
  // 2 tiles away counts for a Below_Range_Target skill; for others some tile exactly 3 away from
  // him must be available. The list of movable tiles is used as it stands, so it must already be
  // filled for this unit.
  const auto reaches = [this](const stResData_SkillBase& skill, const Hex* goal) {
    const auto isInReach = [&](const Hex* tile) {
      const std::int32_t distance = MapManager::GetDistance(tile, goal);
      const bool countsNearer = skill.distance_type == static_cast<int>(SkillDistance_Type::Below_Range_Target);
      return countsNearer ? distance <= skill.distance : distance == skill.distance;
    };
    return isInReach(m_sCurHex) || std::ranges::any_of(MapManager::Instance->m_lMoveAbleHexs, isInReach);
  };
  return std::ranges::any_of(m_lSkillData, [&](const UnitSkillData& slot) {
    const SkillRow skill = DataHero_SkillBase::Instance()->GetResource(slot.nSkillID);
    if (!IsReady(slot, skill) || skill->eSkillType != SkillType::Attack) return false;
    // Skills with targets fixed in advance count without any test of distance. For the rest a
    // hidden enemy is no target.
    return HasPreTargets(skill) || std::ranges::any_of(PlayerManager::GetAllUnit(), [&](const PlayerBase* unit) {
             return unit->m_bPlayerTeam != m_bPlayerTeam && !unit->CheckHideSkillState(SkillType::Attack) &&
                    reaches(skill->excelData, unit->m_sCurHex);
           });
  });
}

// Gives -1 for units other than a raid boss and for skills that are not announced, so a caller
// must check the sign before using it as an index.
std::int32_t PlayerBase::GetHeadsUpSkillSlot() const {
  const SkillRow skill = SelectedSkill();
  if (!IsRaidBoss() || !skill) return -1;
  const bool announces = SelectedDistanceType() == SkillDistance_Type::Equal_Range_Target || HasPreTargets(skill);
  return announces ? getSkillSlot(m_nSelectSkillID) : -1;
}

void PlayerBase::AIProc() {
  if (!SelectedSkill()) return SetPlayerAction(ACT::PASS);
  // In any other action state nothing happens, so a repeated call can't start a second action
  // while one is running.
  if (m_sAct == ACT::MOVEHILIGHT)
    AITest::Move(this);
  else if (m_sAct == ACT::ATTACKHILIGHT)
    AITest::Attack(this);
}

float PlayerBase::BaseScore(PlayerBase* target, AI_SKILL_TARGET_TYPE preference) {
  using enum AI_SKILL_TARGET_TYPE;
  const InstantHero& stats = *target->m_sInstantHero;
  // Turns "lowest wanted" into "highest score": speed 90 gives 99910 and beats speed 120 with
  // 99880.
  const auto rank = [preference](AI_SKILL_TARGET_TYPE high, std::int32_t value) {
    return preference == high ? static_cast<float>(value) : lowIsBest - static_cast<float>(value);
  };
  switch (preference) {
    case CUR_HP_HIGH: return target->GetHPPecent();
    case CUR_HP_LOW: return 100 - target->GetHPPecent();
    case MAX_HP_HIGH:
    case MAX_HP_LOW: return rank(MAX_HP_HIGH, stats.GetMaxHP(false));
    case ATK_HIGH:
    case ATK_LOW: return rank(ATK_HIGH, stats.GetAtk(target, ElementRelationType::DRAW, nullptr));
    case DEF_HIGH:
    case DEF_LOW: return rank(DEF_HIGH, stats.GetDef(target, nullptr));
    case TURN_SPEED_HIGH:
    case TURN_SPEED_LOW: return rank(TURN_SPEED_HIGH, stats.GetTurnSpeed(target));
    case DEBUFF_COUNT_HIGH:
    case DEBUFF_COUNT_LOW:
      return rank(DEBUFF_COUNT_HIGH, stats.m_SystemEffects.BuffCount(SystemEffectBuffType::DEBUFF));
    case BUFF_COUNT_HIGH:
    case BUFF_COUNT_LOW: return rank(BUFF_COUNT_HIGH, stats.m_SystemEffects.BuffCount(SystemEffectBuffType::BUFF));
    // The acting unit gets 0 and so ranks behind any other with less than 100000 health; one with
    // 2500 left gets 97500.
    case CUR_REAL_HP_LOW_PASS_ATTACKER: return target == this ? 0 : lowIsBest - static_cast<float>(stats.m_nCurHP);
    default: return GetAttackPriorityPoint(target);
  }
}

float PlayerBase::GetAttackPriorityPointTypeValue(PlayerBase* sTarget) {
  const SkillRow skill = SelectedSkill();
  float score = BaseScore(sTarget, static_cast<AI_SKILL_TARGET_TYPE>(skill ? skill->excelData.ai_skill_target : 0));
  if (const auto hero = DataHero_HeroBase::Instance()->GetResource(sTarget->m_sInstantHero->m_nHeroID)) {
    const float level = hero->excelData.priority_target_level;
    // The level is normally added, so 70 with level 5 makes 75. Level 10000 instead throws the
    // base score away and puts the target at -1000.
    score = level == levelOfLastResort ? scoreOfLastResort : score + level;
  }
  score += SettingScore(sTarget);
  // Large enough to outweigh the preference, the level and the player's setting together.
  if (IsProvoked() && sTarget->m_nInitSlot == m_sInstantHero->m_nState_provoke) score += scoreOfProvoker;
  // Separates targets that are otherwise equal: a seed of 37 adds 0.037, well below the quarter
  // point steps of the wound score.
  return score + static_cast<float>(sTarget->GetRandomSeed(_tagRT::Extra_1)) / 1000;
}

float PlayerBase::GetAttackPriorityPoint(PlayerBase* sTarget) {
  const SkillRow skill = SelectedSkill();
  if (!skill) return GetAttackSkillPriorityPoint(sTarget);
  // Counts effects of one family if the skill names one, otherwise all of the given kind. The more
  // a target carries, the higher it ranks.
  const auto carried = [&](SystemEffectBuffType kind) {
    const CSystemEffectManager& effects = sTarget->m_sInstantHero->m_SystemEffects;
    const std::int32_t family = skill->excelData.ai_skill_type_param;
    return static_cast<float>(family ? effects.FindBuffByBaseIndex(family) : effects.BuffCount(kind));
  };
  switch (static_cast<AICheckSkillType>(skill->excelData.ai_skill_type)) {
    case AICheckSkillType::Heal: return GetHealSkillPriorityPoint(sTarget);
    case AICheckSkillType::Debuff: return carried(SystemEffectBuffType::DEBUFF);
    case AICheckSkillType::Buff: return carried(SystemEffectBuffType::BUFF);
    case AICheckSkillType::Skill_CoolTime: return static_cast<float>(sTarget->SkillRemainCoolTimeCount());
    default: return GetAttackSkillPriorityPoint(sTarget) + static_cast<float>(sTarget->m_nTargetPoint);
  }
}

// An advantageous element, half health and one H_def_down_mul give 1 + 0.5 + 2 = 3.5. Effects are
// counted per entry, so two entries of the same kind weigh twice.
float PlayerBase::GetAttackSkillPriorityPoint(PlayerBase* sTarget) {
  const ElementRelationType relation =
      UtilFunction::GetElementRelationType(m_sInstantHero.get(), sTarget->m_sInstantHero.get());
  float score = relation == ElementRelationType::ADVANTAGEOUS ? 1
                : relation == ElementRelationType::PENALTY    ? -1.5f
                                                              : 0;
  score += WoundScore(sTarget->GetHPRatio(true));
  for (const auto& effect : sTarget->m_sInstantHero->m_SystemEffects.GetSystemEffectList()) {
    const std::string& id = effect->GetEffectID();
    if (id == "H_def_down_mul") score += 2;
    if (id == "State_stun" || id == "State_sleep") score -= 1;
  }
  return score;
}

// Elements and effects play no part in healing. At 30 percent health three whole fifths are gone,
// which gives 0.75.
float PlayerBase::GetHealSkillPriorityPoint(PlayerBase* sTarget) { return WoundScore(sTarget->GetHPRatio(false)); }
