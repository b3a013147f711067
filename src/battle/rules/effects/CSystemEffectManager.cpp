/*
 * Keeps the timed effects on a unit: adds them, counts down their turns, finds them and takes them
 * off again. There are two lists, one for ordinary effects and one for those added before an
 * attack, and the searches by key, index or kind look at the ordinary one. Removal runs through
 * TakeOut, which calls OnDelEffect on the owner before the entry leaves the list, undoing what
 * AddBuff started with OnAddEffect. Small predicates such as WithKey and OfFamily choose the
 * effects, so the loops exist once. Health is fitted to the maximum after a change is complete.
 */
#include <algorithm>

#include "battle/model/StructSystemEffect.h"
#include "battle/rules/effects/EffectClasses.h"
#include "battle/rules/stats/Reckoning.h"

namespace {
using EffectList = CSystemEffectManager::Effects;
constexpr std::int32_t mostIcons = 8;

template <class Test>
Ptr<CSystemEffectPassive> FirstEffect(const EffectList& list, Test matches) {
  const auto found = std::ranges::find_if(list, [&](const auto& effect) { return matches(*effect); });
  return found == list.end() ? nullptr : *found;
}

template <class Test>
std::int32_t CountEffects(const EffectList& list, Test matches) {
  return static_cast<std::int32_t>(std::ranges::count_if(list, [&](const auto& effect) { return matches(*effect); }));
}

/// Health above a maximum that has fallen goes at once. Otherwise the next heal or scratch would take it. Not that of a
/// raid's boss: it is the score that can still be won.
void KeepWithinMaximum(InstantHero& owner) {
  // Health of 900 under a maximum that fell to 800 becomes 800. A unit at 0 is left as it is.
  if (owner.m_nCurHP > 0 && !owner.m_bossRaid) owner.m_nCurHP = std::min(owner.m_nCurHP, owner.GetMaxHP(false));
}

/// Oldest first, and one at least whatever the limit. `matches` is asked once for each effect until then.
template <class Test>
std::int32_t TakeOut(InstantHero& owner, EffectList& list, Test matches, EffectList* removed = nullptr,
                     std::int32_t limit = INT32_MAX) {
  std::int32_t count = 0;
  for (auto at = list.begin(); at != list.end();) {
    if (!matches(**at)) {
      ++at;
      continue;
    }
    (*at)->OnDelEffect(owner);
    // The pointer has to be copied out before the erase, which destroys the list's own entry.
    // Entries are appended, so what the caller had collected before stays.
    if (removed) removed->push_back(*at);
    at = list.erase(at);
    if (++count >= limit) break;
  }
  return count;
}

template <class Test>
std::int32_t RemoveEffects(InstantHero& owner, EffectList& list, Test matches, EffectList* removed = nullptr,
                           std::int32_t limit = INT32_MAX) {
  // Health is fitted once, after the last removal, so a passing low between two removals does not
  // cost the unit anything.
  const std::int32_t count = TakeOut(owner, list, matches, removed, limit);
  if (count > 0) KeepWithinMaximum(owner);
  return count;
}

auto Is(const Ptr<CSystemEffectPassive>& effect) {
  // Compares addresses, not values, so of two effects with equal key and numbers just the one
  // meant is hit.
  return [=](const CSystemEffectPassive& other) { return &other == effect.get(); };
}

bool IsOfKind(const CSystemEffectPassive& effect, SystemEffectBuffType kind) {
  return kind == SystemEffectBuffType::ALL || effect.m_eBuffType == kind;
}

auto OfFamily(std::int32_t baseIndex) {
  return [=](const CSystemEffectPassive& effect) { return effect.m_nEffectBaseIndex == baseIndex; };
}

auto WithKey(std::string_view key) {
  // The predicate holds a view, not the text. The characters must outlive the search, which
  // matters when the key belongs to an effect being removed.
  return [=](const CSystemEffectPassive& effect) { return effect.m_sEffectID == key; };
}

auto WithValues(std::string_view key, float first, float second) {
  return [=](const CSystemEffectPassive& effect) {
    // The numbers are compared exactly, so a caller has to pass the same values the effect was
    // added with.
    return effect.m_sEffectID == key && effect.m_nParam == first && effect.m_nParam2 == second;
  };
}

auto WithValues(std::string_view key, float first, float second, float third) {
  return [=](const CSystemEffectPassive& effect) {
    return WithValues(key, first, second)(effect) && effect.m_nParam3 == third;
  };
}

// Asking this question costs the effect a turn, so it must be put to each effect once per round
// and never used for a mere lookup.
bool RunsOut(CSystemEffectPassive& effect) { return effect.SubRemainTurn() < 1; }

bool ShowsIcon(const CSystemEffectPassive& effect) {
  const auto row = DataMain_SystemEffect::Instance()->GetResource(effect.m_sEffectID);
  // An effect without a row in the table counts as having no icon.
  return row && row->eBuffIconShowType != SystemEffectBuffIconShowType::NO_SHOW;
}

/// These tie a unit to another one, and the last to ask gets it.
bool AlwaysReplaces(std::string_view key) { return key == "State_provoke" || key == "State_dmg_share"; }
}  // namespace

void CSystemEffectPassive::Init(std::string_view sEffectID, float nParam, float nParam2, float nParam3,
                                SystemEffectBuffType eBuffType, std::int32_t nEffectIndex,
                                std::int32_t nEffectBaseIndex, std::int32_t nRemainTurn, std::int32_t nCasterHRSN) {
  m_sEffectID = sEffectID;
  m_nParam = nParam;
  m_nParam2 = nParam2;
  m_nParam3 = nParam3;
  m_eBuffType = eBuffType;
  m_nEffectIndex = nEffectIndex;
  m_nEffectBaseIndex = nEffectBaseIndex;
  m_nRemainTurn = nRemainTurn;
  m_nCasterHRSN = nCasterHRSN;
}

std::int32_t CSystemEffectPassive::SubRemainTurn() {
  AddRemainTurn(-1);
  return m_nRemainTurn;
}

void CSystemEffectPassive::AddRemainTurn(std::int32_t nAddRemainTurn) {
  // Effects without an end are not counted down or prolonged.
  if (isPassiveBuff()) return;
  m_nRemainTurn = Sum(m_nRemainTurn, nAddRemainTurn);
  // The effect was finite a moment ago, so if it reads as endless now, the sum has hit the mark
  // for that. One less keeps it finite.
  if (isPassiveBuff()) --m_nRemainTurn;
}

// Returns false, with the owner unchanged, if the key is unknown, a longer effect of the family is
// running or the icons are full. Effects added before an attack skip the last two checks and the
// fitting of health.
bool CSystemEffectManager::AddBuff(InstantHero& pOwner, std::string_view sKey, float nParam, float nParam2,
                                   float nParam3, std::int32_t nRemainturn, bool bIsPreAttackBuff,
                                   std::int32_t nCasterHRSN) {
  const auto row = DataMain_SystemEffect::Instance()->GetResource(sKey);
  const auto effect = row ? MakeStatusEffect(sKey) : nullptr;
  if (!effect) return false;
  // A duration below 1 means no end. The caster is stored just for effects that ask for it; the
  // others get 0.
  effect->Init(sKey, nParam, nParam2, nParam3, row->eBuffType, row->excelData.index, row->excelData.buff_base_index,
               nRemainturn < 1 ? CSystemEffectPassive::E_INFINIT_TURN : nRemainturn,
               effect->RemembersCaster() ? nCasterHRSN : 0);

  if (!bIsPreAttackBuff) {
    const bool replaces = !effect->isPassiveBuff() && row->excelData.buff_repeat <= 0;
    const auto old = replaces ? FirstEffect(m_lInGameBuffSystemEffect, OfFamily(effect->m_nEffectBaseIndex)) : nullptr;
    // With 3 turns left on the old effect, a new one of 2 or 3 turns is refused and one of 4 takes
    // its place.
    if (old && old->m_nRemainTurn >= effect->m_nRemainTurn && !AlwaysReplaces(sKey)) return false;
    // The effect about to go frees its place: with eight icons and the old one among them, 8 - 1 =
    // 7 is below the limit and the new one fits.
    if (CountEffects(m_lInGameBuffSystemEffect, ShowsIcon) - (old && ShowsIcon(*old)) >= mostIcons) return false;
    // TakeOut is used because it leaves health alone. If the old effect raised the maximum from
    // 1000 to 1200 and the new one does too, fitting health in between would cut a full unit to
    // 1000.
    if (old) TakeOut(pOwner, m_lInGameBuffSystemEffect, Is(old));
  }

  effect->OnAddEffect(pOwner);
  if (!bIsPreAttackBuff) KeepWithinMaximum(pOwner);
  // An endless effect acts through OnAddEffect alone and enters no list, so the methods below can
  // neither find, dispel nor count it.
  if (!effect->isPassiveBuff())
    (bIsPreAttackBuff ? m_lInGameAttackPreBuffSystemEffect : m_lInGameBuffSystemEffect).push_back(effect);
  return true;
}

void CSystemEffectManager::Remove(InstantHero& pOwner, Ptr<CSystemEffectPassive> effect) {
  RemoveEffects(pOwner, m_lInGameBuffSystemEffect, Is(effect));
}

bool CSystemEffectManager::SubBuff(InstantHero& pOwner, std::string_view sKey, float nParam, float nParam2,
                                   float nParam3) {
  // The limit of 1 takes one of several equal effects. It also ends the search at once, so sKey is
  // not read again after an effect that may own its text has gone.
  return RemoveEffects(pOwner, m_lInGameBuffSystemEffect, WithValues(sKey, nParam, nParam2, nParam3), nullptr, 1) > 0;
}

bool CSystemEffectManager::SubPreAttackBuff(InstantHero& pOwner, std::string_view sKey, float nParam, float nParam2,
                                            float nParam3) {
  return RemoveEffects(pOwner, m_lInGameAttackPreBuffSystemEffect, WithValues(sKey, nParam, nParam2, nParam3), nullptr,
                       1) > 0;
}

bool CSystemEffectManager::SubSystemEffect(InstantHero& pOwner, std::string_view sKey, float nParam, float nParam2,
                                           float) {
  // The third value is not compared, so this can remove an effect that SubBuff would pass over.
  return RemoveEffects(pOwner, m_lInGameBuffSystemEffect, WithValues(sKey, nParam, nParam2), nullptr, 1) > 0;
}

Ptr<CSystemEffectPassive> CSystemEffectManager::GetSystemEffect(std::string_view sKey, float nParam, float nParam2,
                                                                float) const {
  return FirstEffect(m_lInGameBuffSystemEffect, WithValues(sKey, nParam, nParam2));
}

bool CSystemEffectManager::SpendAllBuff(InstantHero& pOwner) {
  // Effects that reach 0 turns go in this same call; the others have one turn less afterwards.
  RemoveEffects(pOwner, m_lInGameBuffSystemEffect, RunsOut);
  return true;
}

bool CSystemEffectManager::SpendAllPreAttackBuff(InstantHero& pOwner) {
  RemoveEffects(pOwner, m_lInGameAttackPreBuffSystemEffect, RunsOut);
  return true;
}

bool CSystemEffectManager::DispelTargetBuff(InstantHero& pOwner, std::string_view sSystemEffectID) {
  const std::string key(sSystemEffectID);  // the view may be that of an effect that goes
  RemoveEffects(pOwner, m_lInGameBuffSystemEffect, WithKey(key));
  return true;
}

bool CSystemEffectManager::DispelTargetBuff(InstantHero& pOwner, std::int32_t nBaseIndex) {
  return RemoveEffects(pOwner, m_lInGameBuffSystemEffect, OfFamily(nBaseIndex)) > 0;
}

bool CSystemEffectManager::DispelTargetBuff(InstantHero& pOwner, std::int32_t nBaseIndex, Effects& lDispelbuff) {
  return RemoveEffects(pOwner, m_lInGameBuffSystemEffect, OfFamily(nBaseIndex), &lDispelbuff) > 0;
}

std::int32_t CSystemEffectManager::DispelBuff(InstantHero& pOwner, std::int32_t nParam1, std::int32_t nParam2,
                                              Effects& lDispelbuff) {
  const auto kind = static_cast<SystemEffectBuffType>(nParam1);
  // With a limit of 2 and three effects of the kind, the two oldest go and 2 is returned. The kind
  // ALL takes effects of whatever kind.
  return RemoveEffects(
      pOwner, m_lInGameBuffSystemEffect, [&](const auto& effect) { return IsOfKind(effect, kind); }, &lDispelbuff,
      nParam2);
}

std::int32_t CSystemEffectManager::DispelBuff(InstantHero& pOwner, std::int32_t nParam1, std::int32_t nParam2) {
  Effects removed;
  return DispelBuff(pOwner, nParam1, nParam2, removed);
}

bool CSystemEffectManager::FindBuff(std::string_view sKey) const {
  return CountEffects(m_lInGameBuffSystemEffect, WithKey(sKey)) > 0;
}

bool CSystemEffectManager::FindBuff(std::int32_t nIndex) const {
  // Matches the index of one row, while FindBuffByBaseIndex below counts the whole family that
  // shares a base index.
  return CountEffects(m_lInGameBuffSystemEffect, [&](const auto& effect) { return effect.m_nEffectIndex == nIndex; }) >
         0;
}

std::int32_t CSystemEffectManager::FindBuffByBaseIndex(std::int32_t nBaseIndex) const {
  return CountEffects(m_lInGameBuffSystemEffect, OfFamily(nBaseIndex));
}

std::int32_t CSystemEffectManager::BuffCount(SystemEffectBuffType eFindBuffType) const {
  return CountEffects(m_lInGameBuffSystemEffect, [&](const auto& effect) { return IsOfKind(effect, eFindBuffType); });
}
