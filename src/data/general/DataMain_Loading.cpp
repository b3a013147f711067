/*
 * Draws a row of a mode by weight, adding up probabilities until the sum passes the number drawn.
 */
#include "data/general/DataMain_Loading.h"

#include "engine/base/Clock.h"

DataMain_Loading::Row DataMain_Loading::GetRandomResource(std::int32_t nMode) {
  const auto& rows = GetResEnumerator(nMode);
  const std::int32_t drawn = Random::Range(0, 10000);
  std::int64_t sum = 0;
  for (const auto& [index, row] : rows) {
    sum += row->excelData.Probability;
    // With probabilities 3000 and 2000, a draw of 2999 gives the first row and 3000 the second;
    // from 5000 on, the loop ends without a hit.
    if (drawn < sum) return row;
  }
  return rows.Empty() ? Row() : rows.At(0).second;
}
