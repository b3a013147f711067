/*
 * Turns a total of experience into a level and the progress within it. GetPlayerExpLevel and
 * GetProgress both build on GetResourceByPlayerExp, which loads the table and leaves the search to
 * ReachedLevel.
 */
#include "data/general/DataMain_PlayerLv.h"

#include "data/general/ReachedLevel.h"
#include "engine/base/Format.h"

DataMain_PlayerLv::Row DataMain_PlayerLv::GetResourceByPlayerExp(std::int32_t nPlayerExp) {
  Load();
  if (nPlayerExp >= 0) return ReachedLevel(DicResource, &stResData_PlayerLv::Exp, nPlayerExp);
  if (LogsMisses()) LogMiss(Format("experience {0}", nPlayerExp), DicResource.Count());
  return {};
}

std::int32_t DataMain_PlayerLv::GetPlayerExpLevel(std::int32_t nPlayerExp) {
  const Row row = GetResourceByPlayerExp(nPlayerExp);
  return row ? row->excelData.Level : 1;
}

std::string DataMain_PlayerLv::Progress::Text() const { return needed > 0 ? Format("{0}/{1}", gained, needed) : "Max"; }

DataMain_PlayerLv::Progress DataMain_PlayerLv::GetProgress(std::int32_t nPlayerExp) {
  const Row reached = GetResourceByPlayerExp(nPlayerExp);
  if (!reached) return {};
  const stResData_PlayerLv& level = reached->excelData;
  const Row* next = GetResEnumerator().Find(level.Level + 1);
  // If level 3 begins at 500 and level 4 at 900, a total of 620 gives gained 120 and needed 400,
  // shown as "120/400". At the last level there is no next row, so needed is 0 and the text is
  // "Max".
  return {level.Level, nPlayerExp - level.Exp, next ? (*next)->excelData.Exp - level.Exp : 0};
}

std::int32_t DataMain_PlayerLv::GetHeroTrainningOpenSlotLevel(std::int32_t nSlotNum) {
  // If several levels carry the same slot number, the first in table order is taken.
  for (const auto& [level, row] : GetResEnumerator())
    if (row->excelData.TrainerSlot == nSlotNum) return level;
  return 0;
}
