#pragma once

#include <cstdint>
#include <vector>

#include "data/hero/DataHero_DrawRate.h"
#include "data/hero/DataHero_HeroBase.h"

/// What a summon can bring, and how likely: for those who show it and for who draws.
namespace SummonOdds {
struct Grade {
  DataHero_DrawRate::Row row;
  float percent = 0;
  std::vector<DataHero_HeroBase::Row> heroes;  // equally likely
};

/// A summon that changes by the clock has the type of its turn. 0: no such summon.
std::int32_t RateType(std::int32_t summonID);
std::int32_t RateType(std::int32_t summonID, std::int32_t order);
std::vector<Grade> Of(std::int32_t rateType);
/// Of all grades, in the order of the tables; one may come twice.
std::vector<DataHero_HeroBase::Row> Heroes(std::int32_t rateType);
}  // namespace SummonOdds
