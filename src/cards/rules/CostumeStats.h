#pragma once

#include <cstdint>

#include "net/records/HeroBook.h"

namespace UtilFunction {
/// What the costumes of one kind of hero add to it. `nHeroID` is left to the caller.
HeroCostumeStat GetHeroCostumeStat(const Ptr<HeroCostumeDatas>& dHeroCostumeDatas);
/// The costumes of another player's hero, as far as the session knows them: opponents, and friends who lend heroes.
Ptr<HeroCostumeDatas> GetHeroCostumeDatasByCSN(std::int32_t nCSN, std::int32_t HeroID);
}  // namespace UtilFunction
