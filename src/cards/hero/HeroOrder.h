#pragma once

#include <cstdint>
#include <functional>
#include <vector>

#include "cards/hero/HeroListTypes.h"
#include "engine/base/Value.h"

class Fields;
struct HeroData;
struct HeroShowData;

/// Which heroes a list keeps, and how it orders them. A mask has bit v-1 for the value v; 0 keeps all.
struct HeroListFilter {
  std::int32_t nAttr = 0, nStar = 0, nClass = 0;
  std::int32_t orderSort = -1;  // -1 descending, 1 ascending
  std::int32_t orderIndex = 0;  // a HeroSortKey; below 0: unsorted

  bool Keeps(const HeroData& hero) const;
  /// Index 0 stands for "all".
  static bool CheckBitFilter(std::int32_t index, std::int32_t nValue);
  friend bool operator==(const HeroListFilter&, const HeroListFilter&) = default;
  void Describe(Fields& f);
};

enum class HeroSortKey : std::int32_t { Stars, Element, Class, Name, Arrival, Level, Health, Attack, Defence, Speed };

struct HeroOrder {
  eHeroList mode = eHeroList::None;
  HeroListFilter filter;
  bool isRequestDeck = false;       // the keys from Health on go by nCardCustomValue
  std::int32_t orderStarGrade = 0;  // comes first in the list for a rise in grade

  void Sort(std::vector<Ptr<HeroShowData>>& heroes) const;

  /// Health, Attack, Defence or Speed as the hero fights with it. The rooms that know the battle's rules fill it.
  static inline std::function<std::int32_t(const Ptr<HeroShowData>&, HeroSortKey)> battleStat;
};
