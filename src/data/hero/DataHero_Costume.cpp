/*
 * Finds a hero's costume with costume_sort 1 by scanning the table, since its key is the costume's
 * id.
 */
#include "data/hero/DataHero_Costume.h"

DataHero_Costume::Row DataHero_Costume::GetResourceByHeroId(std::int32_t nHeroID) {
  if (nHeroID <= 0) return {};
  for (const auto& [id, row] : GetResEnumerator())
    if (row->excelData.basehero == nHeroID && row->excelData.costume_sort == 1) return row;
  return {};
}
