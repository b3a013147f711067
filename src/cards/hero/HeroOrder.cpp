/*
 * Tests heroes against a list's filter and sorts the heroes of a list. Sort turns each hero into a
 * SortRank through RankOf and then compares only these arrays, so a new order needs just another
 * rank, never a comparison function. RankNames runs first when the key is Name, because RankOf
 * looks its result up. Every rank also holds HeroID and HSN behind the wanted keys, which settles
 * ties.
 */
#include "cards/hero/HeroOrder.h"

#include <algorithm>
#include <array>
#include <cstdint>
#include <unordered_map>
#include <utility>
#include <vector>

#include "core/log/Log.h"
#include "data/hero/DataHero_Costume.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/rows/HeroRows.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "net/records/HeroShowData.h"
#include "net/records/Heroes.h"

using UtilFunction::LogWarning;

void HeroListFilter::Describe(Fields& f) { FIELDS(f, nAttr, nStar, nClass, orderSort, orderIndex); }

// The index counts from 1: a mask of 5 (binary 101) contains 1 and 3. An index below 1 matches
// only an empty mask, and one above 31 is refused before the shift could leave the range of the
// type.
bool HeroListFilter::CheckBitFilter(std::int32_t index, std::int32_t nValue) {
  return index < 1 ? nValue == 0 : index < 32 && (nValue >> (index - 1) & 1) != 0;
}

// An element or class of 0 is tested as kind 6, which is bit 5 of the mask. A hero without base
// data is tested by its stars alone, and a StarGrade of 0 passes only while no star is chosen.
bool HeroListFilter::Keeps(const HeroData& hero) const {
  constexpr std::int32_t ofNoKind = 6;
  const auto keeps = [](std::int32_t mask, std::int32_t value) { return mask <= 0 || CheckBitFilter(value, mask); };
  const auto kind = [](std::int32_t value) { return value == 0 ? ofNoKind : value; };
  const auto& row = hero.heroBaseData;
  return keeps(nStar, hero.StarGrade) &&
         (!row || (keeps(nAttr, kind(row->excelData.elenemt)) && keeps(nClass, kind(row->excelData.classtype))));
}

namespace {
/// Compared from the front, smaller first: an order that can't contradict itself.
using SortRank = std::array<std::int64_t, 11>;
using NameRanks = std::unordered_map<std::int32_t, std::int32_t>;

// Each HeroID takes part once, however many copies the list has. Equal names share a rank, so that
// the later keys decide between them: A, B, B, C get 0, 1, 1, 2.
NameRanks RankNames(const std::vector<Ptr<HeroShowData>>& heroes) {
  NameRanks ranks;
  std::vector<const stResData_HeroBase*> kinds;
  for (const auto& hero : heroes)
    if (hero->heroBaseData && ranks.emplace(hero->HeroID, 0).second) kinds.push_back(&hero->heroBaseData->excelData);
  std::ranges::sort(kinds, [](const auto* x, const auto* y) { return CompareNames(x->name, y->name) < 0; });
  for (std::size_t i = 1; i < kinds.size(); ++i)
    ranks[kinds[i]->id] = ranks[kinds[i - 1]->id] + (CompareNames(kinds[i - 1]->name, kinds[i]->name) != 0);
  return ranks;
}

// Entries that a rank leaves out are 0. A minus puts the larger value first: with dir at -1, five
// stars become -5 and stand before -3.
SortRank RankOf(const HeroOrder& order, const Ptr<HeroShowData>& shown, const NameRanks& names) {
  constexpr std::int32_t firstFairyID = 8000, lastFairyID = 8999;
  const HeroShowData& hero = *shown;
  // The 2 is larger than any first entry below, which puts heroes without base data at the end in
  // each mode.
  if (!hero.heroBaseData) return {2, hero.HeroID, hero.HSN};
  const stResData_HeroBase& base = hero.heroBaseData->excelData;
  const std::int64_t dir = order.filter.orderSort, stars = hero.StarGrade, level = hero.Level, id = hero.HeroID,
                     hsn = hero.HSN;
  const std::int64_t fairy = static_cast<std::int32_t>(hero.nSkillFairy), element = base.elenemt, kind = base.classtype;

  // Heroes of the wanted grade get 0 in the second entry and the others 1, so they lead in both
  // directions. Without a wanted grade all get 0.
  if (order.mode == eHeroList::HeroGrade)
    return {0,           order.orderStarGrade > 0 && stars != order.orderStarGrade,
            dir * stars, level,
            dir * fairy, element,
            kind,        id,
            hsn};
  if (order.mode == eHeroList::HeroLobby) return {0, -base.stargrade, -stars, -level, -fairy, element, kind, id, hsn};

  // Fairies stand apart, by where they come from: in front where they are fed to a hero, else at the end.
  const std::vector<std::int32_t>& places = hero.heroBaseData->listLocation_id;
  // Ordinary heroes get 0 here and in place, so the location orders only the fairies among
  // themselves.
  const std::int64_t apart = id < firstFairyID || id > lastFairyID ? 0 : order.mode == eHeroList::HeroLevel ? -1 : 1;
  const std::int64_t place = places.empty() ? 0 : apart * places[0];
  if (order.mode == eHeroList::HeroCostume) {
    const auto costume = DataHero_Costume::Instance()->GetResourceByHeroId(hero.HeroID);
    return {apart, place, costume ? -costume->excelData.effect_marker : 0, -stars, fairy, -level, element, kind,
            id,    hsn};
  }

  // The sort key may come again further back, which changes nothing: by then it is equal.
  const auto by = [&](std::int64_t first) -> SortRank {
    return {apart, place, dir * first, fairy, dir * stars, dir * level, element, kind, id, hsn};
  };
  switch (const auto key = static_cast<HeroSortKey>(order.filter.orderIndex)) {
    case HeroSortKey::Stars: return by(stars);
    case HeroSortKey::Element: return by(element);
    case HeroSortKey::Class: return by(kind);
    case HeroSortKey::Arrival: return by(hsn);
    case HeroSortKey::Level: return by(level);
    // Sort has ranked the names for this key, and heroes without base data have left above, so
    // at() finds each HeroID.
    case HeroSortKey::Name:
      return {apart, place, dir * names.at(hero.HeroID), dir * stars, dir * level, element, kind, id, hsn};
    default:
      if (order.isRequestDeck)
        return {apart, place, dir * hero.nCardCustomValue, dir * stars, fairy, dir * level, element, kind, id, hsn};
      // While battleStat is unset the first key is 0 for all, and fairy, stars and level decide.
      return by(HeroOrder::battleStat ? HeroOrder::battleStat(shown, key) : 0);
  }
}
}  // namespace

void HeroOrder::Sort(std::vector<Ptr<HeroShowData>>& heroes) const {
  if (mode == eHeroList::HeroTowerDefense) return;
  // These three modes have an order of their own, so an orderIndex out of range must not stop
  // them.
  const bool isByKey = mode != eHeroList::HeroGrade && mode != eHeroList::HeroLobby && mode != eHeroList::HeroCostume;
  const auto key = static_cast<HeroSortKey>(filter.orderIndex);
  if (isByKey && key < HeroSortKey::Stars) return;
  if (isByKey && key > HeroSortKey::Speed)
    return LogWarning(Format("*** Sort not defined SelectedIndex={0}", filter.orderIndex));

  const NameRanks names = isByKey && key == HeroSortKey::Name ? RankNames(heroes) : NameRanks();
  // Ranks are made once for each hero before sorting, so battleStat isn't called again for each
  // comparison.
  std::vector<std::pair<SortRank, Ptr<HeroShowData>>> ranked;
  ranked.reserve(heroes.size());
  for (const auto& hero : heroes) ranked.emplace_back(RankOf(*this, hero, names), hero);
  std::ranges::stable_sort(ranked, {}, [](const auto& entry) -> const SortRank& { return entry.first; });
  for (std::size_t i = 0; i < ranked.size(); ++i) heroes[i] = std::move(ranked[i].second);
}
