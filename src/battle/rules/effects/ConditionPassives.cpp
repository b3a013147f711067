/*
 * Builds passives that act under a condition and hands them to their owner. A table filled at
 * start-up maps each key to a function that makes the matching class. AddConditionSystemEffect
 * makes the object, fills it with Init and then calls OnAddEffect, which either joins one of the
 * owner's lists or sets up the owner's common counter. That order matters, because OnAddEffect
 * passes on what Init has stored. The last methods keep that counter within its bounds.
 */
#include <algorithm>
#include <string>

#include "battle/model/InstantHero.h"
#include "battle/rules/effects/EffectClasses.h"
#include "battle/rules/stats/Reckoning.h"
#include "engine/base/OrderedMap.h"

namespace {
namespace ConditionPassives {
/// Joins one of its owner's lists, for good.
template <InstantHero::Passives InstantHero::* list>
struct Listed : CSystemEffectConditionPassive {
  // The object made by AddConditionSystemEffect is destroyed when that method returns, so nothing
  // may keep its address from here.
  void OnAddEffect(InstantHero& owner) override { (owner.*list).push_back(*this); }
};

// Sets the limit and the condition of the one counter the owner has, so a second passive of this
// class overwrites the first. The count itself is not touched.
struct CSystemEffect_Cnd_add_common_count final : CSystemEffectConditionPassive {
  void OnAddEffect(InstantHero& owner) override {
    owner.m_sCnd_add_common_count.nCommon_Count_Max = m_nStatUpParam;
    owner.m_sCnd_add_common_count.eCondition = static_cast<SystemEffectAddCommonCountCondition>(m_nStatUpParam2);
  }
  void OnDelEffect(InstantHero& owner) override {
    // With the limit at 0, getCommonCount reports 0 for a positive count, even though the stored
    // count remains.
    owner.m_sCnd_add_common_count.nCommon_Count_Max = 0;
    owner.m_sCnd_add_common_count.eCondition = SystemEffectAddCommonCountCondition::None;
  }
};

template <class Passive>
std::unique_ptr<CSystemEffectConditionPassive> New() {
  return std::make_unique<Passive>();
}

// Must be defined before the constants that call Add. Objects at this level are initialised in the
// order they stand in the source, so the map would otherwise be used before it exists.
OrderedMap<std::string, std::unique_ptr<CSystemEffectConditionPassive> (*)()> makers;
// The constant is there so that its initialiser runs at start-up and enters the key.
[[maybe_unused]] const bool knownCounter = makers.Add("Cnd_add_common_count", New<CSystemEffect_Cnd_add_common_count>);

// One key yields the class name, the text to look up and the member of InstantHero that takes the
// passive. A new key therefore needs a member called m_l plus that key, or the line does not
// compile.
#define LISTED_PASSIVE(key)                                   \
  using CSystemEffect_##key = Listed<&InstantHero::m_l##key>; \
  [[maybe_unused]] const bool known_##key = makers.Add(#key, New<CSystemEffect_##key>)

LISTED_PASSIVE(Cnd_H_atk_up_add);
LISTED_PASSIVE(Cnd_H_atk_up_mul);
LISTED_PASSIVE(Cnd_H_def_up_add);
LISTED_PASSIVE(Cnd_H_def_up_mul);
LISTED_PASSIVE(Cnd_H_spd_up_add);
LISTED_PASSIVE(Cnd_H_spd_up_mul);
LISTED_PASSIVE(Cnd_H_cri_up_add);
LISTED_PASSIVE(Cnd_H_cri_dmg_up_add);
LISTED_PASSIVE(Cnd_H_acc_up_add);
LISTED_PASSIVE(Cnd_H_res_up_add);
LISTED_PASSIVE(Cnd_H_move_up_add);
LISTED_PASSIVE(Cnd_extra_dmg_mul);
LISTED_PASSIVE(Cnd_reduce_dmg_mul);
LISTED_PASSIVE(Cnd_reduce_dmg_limit_by_hp);
// The keys with evt_cast are entered just like those above: joining the list is the only thing
// these classes do themselves.
LISTED_PASSIVE(Cnd_turn_start_evt_cast);
LISTED_PASSIVE(Cnd_turn_end_evt_cast);
LISTED_PASSIVE(Cnd_atk_end_evt_cast);
LISTED_PASSIVE(Cnd_atk_end_evt_cast_team);
LISTED_PASSIVE(Cnd_Dead_evt_cast);

#undef LISTED_PASSIVE
}  // namespace ConditionPassives
}  // namespace

// Gives a new object on each call, not yet filled by Init, or null for a key that was never
// entered.
std::unique_ptr<CSystemEffectConditionPassive> MakeConditionPassive(std::string_view key) {
  const auto* make = ConditionPassives::makers.Find(key);
  return make ? (*make)() : nullptr;
}

void CSystemEffectConditionPassive::Init(std::int32_t sID, SystemEffectConditionType eConditionType,
                                         std::int32_t nConditionValue1, std::int32_t nConditionValue2,
                                         std::int32_t nStatUpParam, std::int32_t nStatUpParam2,
                                         std::int32_t nStatUpParam3, std::int32_t nStatUpProbability,
                                         std::int32_t nStatUpDuration, SystemEffectTargetType eBuffTarget,
                                         bool bIsItemPassive, const Ref<PlayerBase>& sParentPlayer,
                                         std::int32_t nBuffTargetNumber) {
  m_nID = sID;
  m_eConditionType = eConditionType;
  m_nConditionValue1 = nConditionValue1;
  m_nConditionValue2 = nConditionValue2;
  m_nStatUpParam = nStatUpParam;
  m_nStatUpParam2 = nStatUpParam2;
  m_nStatUpParam3 = nStatUpParam3;
  m_nStatUpProbability = nStatUpProbability;
  m_nStatUpDuration = nStatUpDuration;
  m_eBuffTarget = eBuffTarget;
  m_bIsItemPassive = bIsItemPassive;
  m_sParentPlayer = sParentPlayer;
  m_nBuffTargetNumber = nBuffTargetNumber;
}

bool CSystemEffectManager::AddConditionSystemEffect(InstantHero& pOwner, std::string_view sKey, std::int32_t sID,
                                                    SystemEffectConditionType eConditionType,
                                                    std::int32_t nConditionValue1, std::int32_t nConditionValue2,
                                                    std::int32_t nStatUpParam, std::int32_t nStatUpParam2,
                                                    std::int32_t nStatUpParam3, std::int32_t nStatUpProbability,
                                                    std::int32_t nStatUpDuration, SystemEffectTargetType eBuffTarget,
                                                    std::int32_t nBuffTargetNumber,
                                                    const Ref<PlayerBase>& sParentPlayer, bool bIsItemPassive) {
  const auto passive = MakeConditionPassive(sKey);
  // The key has to be known to the makers and to the effect table. If either lacks it, the owner
  // stays as it was and the temporary object is dropped.
  if (!passive || !DataMain_SystemEffect::Instance()->GetResource(sKey)) return false;
  passive->Init(sID, eConditionType, nConditionValue1, nConditionValue2, nStatUpParam, nStatUpParam2, nStatUpParam3,
                nStatUpProbability, nStatUpDuration, eBuffTarget, bIsItemPassive, sParentPlayer, nBuffTargetNumber);
  passive->OnAddEffect(pOwner);
  return true;
}

bool CSystemEffectManager::AddConditionSystemEffect(InstantHero& pOwner, const stCheckSystemEffect& check,
                                                    std::int32_t sID, bool bIsItemPassive) {
  // check must point to an effect, since it is read without a test for null.
  const stSystemEffect& effect = *check.sSystemEffect;
  // The effect's values become the passive's parameters in order. For Cnd_add_common_count,
  // SystemEffectValue1 thus ends up as the limit and SystemEffectValue2 as the condition.
  return AddConditionSystemEffect(pOwner, effect.SystemEffectID, sID, check.sub_act_condition_id, check.sub_act_param1,
                                  check.sub_act_param2, effect.SystemEffectValue1, effect.SystemEffectValue2,
                                  effect.SystemEffectValue3, check.sub_act_prob, check.sub_act_duration,
                                  effect.eSystemEffectTarget, effect.SystemEffectTargetNumber, check.sParentPlayer,
                                  bIsItemPassive);
}

std::int32_t ConditionCommonCountPassive::increaseCommonCount(std::int32_t nCount) {
  // With a limit of 5 and a count of 4, adding 3 stores 5, so the surplus is lost rather than
  // saved for later.
  return nCommon_Count = std::min(nCommon_Count_Max, Sum(nCommon_Count, nCount));
}

std::int32_t ConditionCommonCountPassive::DecreaseCommonCount(std::int32_t nCount) {
  // Taking 5 from a count of 2 stores 0. The upper limit is not applied here.
  return nCommon_Count = std::max(0, Sum(nCommon_Count, Negative(nCount)));
}

// The limit can drop after the count was stored, so it is applied again on reading, without
// changing the stored count.
std::int32_t ConditionCommonCountPassive::getCommonCount() const { return std::min(nCommon_Count_Max, nCommon_Count); }
