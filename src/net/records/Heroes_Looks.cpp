/*
 * Chooses the prefab, icon and skelo of a hero from its costume, and falls back on the hero's own
 * row where the costume gives nothing. The row is looked up by HeroID on each call, so
 * heroBaseData need not be filled. Without that row the answer is null or an empty string.
 */
#include "data/hero/DataHero_Costume.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/resources/ResManager.h"
#include "net/records/Heroes.h"

namespace {
DataHero_Costume::Row CostumeOf(const HeroData& hero) {
  // 0 and 1 stand for the plain and the awakened look and have no costume row.
  return hero.HeroCostume >= 2 ? DataHero_Costume::Instance()->GetResource(hero.HeroCostume) : nullptr;
}

/// What the costume says, or the hero where it says nothing.
std::string Look(const HeroData& hero, std::string stResData_Costume::* ofCostume,
                 std::string stResData_HeroBase::* ofHero) {
  const auto base = DataHero_HeroBase::Instance()->GetResource(hero.HeroID);
  if (!base) return {};
  const auto costume = CostumeOf(hero);
  // The member pointers choose the column, so a costume with an empty heroIcon gives the hero's
  // icon and may still give its own heroSkelo.
  return costume && !(costume->excelData.*ofCostume).empty() ? costume->excelData.*ofCostume : base->excelData.*ofHero;
}
}  // namespace

Object* HeroData::GetHeroPrefab() const {
  const auto base = DataHero_HeroBase::Instance()->GetResource(HeroID);
  if (!base) return nullptr;
  Object* prefab = nullptr;
  if (const auto costume = CostumeOf(*this))
    prefab = ResManager::GetResPrefab(costume->excelData.heroPrefab);
  else if (HeroCostume == 1 && Awaken >= 1)
    prefab = ResManager::GetResPrefab(base->excelData.AwakenPrefab);
  // Also reached when the prefab of the costume or of the awakening isn't found, and when
  // HeroCostume is 1 on a hero that isn't awakened.
  return prefab ? prefab : ResManager::GetResPrefab(base->excelData.heroPrefab);
}

std::string HeroData::GetHeroIcon() const {
  return Look(*this, &stResData_Costume::heroIcon, &stResData_HeroBase::heroIcon);
}

std::string HeroData::GetHeroSkelo() const {
  return Look(*this, &stResData_Costume::heroSkelo, &stResData_HeroBase::heroSkelo);
}
