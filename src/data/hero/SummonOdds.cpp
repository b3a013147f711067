/*
 * Works out what a summon can bring. RateType turns a summon and its turn into a rate type, Of
 * lists the reward groups of that type with chances and heroes, and Heroes joins them into one
 * list. Heroes are reached through tables: group to drops, drop to item, item to hero.
 */
#include "data/hero/SummonOdds.h"

#include "data/general/DataMain_DrawStructure.h"
#include "data/general/DataMain_SummonRotation.h"
#include "data/item/DataItem_Item.h"
#include "data/item/DataItem_Itemdrop.h"

std::int32_t SummonOdds::RateType(std::int32_t summonID) {
  return RateType(summonID, DataMain_SummonRotation::Instance()->GetOrderNumber(summonID));
}

std::int32_t SummonOdds::RateType(std::int32_t summonID, std::int32_t order) {
  const auto summon = DataMain_DrawStructure::Instance()->GetResource(summonID);
  if (!summon) return 0;
  DataMain_SummonRotation& rotation = *DataMain_SummonRotation::Instance();
  // The order matters only for a summon that has turns. If the turn asked for has no row, the
  // summon's own type is used.
  const auto turn = rotation.GetOrderCount(summonID) > 0 ? rotation.GetResource(summonID, order) : nullptr;
  return turn ? turn->excelData.Type : summon->excelData.Type;
}

std::vector<SummonOdds::Grade> SummonOdds::Of(std::int32_t rateType) {
  std::vector<Grade> grades;
  float total = 0;
  for (const DataHero_DrawRate::Row& row : DataHero_DrawRate::Instance()->GetResources(rateType)) {
    // The reference holds only for this pass, as the next emplace_back may move the grades.
    Grade& grade = grades.emplace_back(Grade{row, 0, {}});
    total += static_cast<float>(row->excelData.Rate);
    for (const auto& drop : DataItem_Itemdrop::Instance()->GetResources(row->excelData.reward_group)) {
      const auto ticket = DataItem_Item::Instance()->GetResource(drop->excelData.reward_itemidx);
      // The item's first effect parameter is the hero's id. A drop without such an item or hero is
      // left out, but the rate of its group still counts.
      const auto hero =
          ticket ? DataHero_HeroBase::Instance()->GetResource(ticket->excelData.system_efx_param[1]) : nullptr;
      if (hero) grade.heroes.push_back(hero);
    }
  }
  // A second loop, because the shares need the full total: rates 1 and 3 become 25 and 75 percent.
  // A total of 0 gives 0 and avoids the division.
  for (Grade& grade : grades)
    grade.percent = total > 0 ? static_cast<float>(grade.row->excelData.Rate) / total * 100 : 0;
  return grades;
}

std::vector<DataHero_HeroBase::Row> SummonOdds::Heroes(std::int32_t rateType) {
  std::vector<DataHero_HeroBase::Row> heroes;
  for (const Grade& grade : Of(rateType)) heroes.insert(heroes.end(), grade.heroes.begin(), grade.heroes.end());
  return heroes;
}
