/*
 * Merges stage clears into the best times, with one template serving both the plain records and
 * those with a deck.
 */
#include "net/records/PlayTime.h"

#include <algorithm>

namespace {
template <class T>
void KeepBest(OrderedMap<std::int32_t, Ptr<T>>& clears, const Ptr<T>& clear) {
  if (clears.Add(clear->nStageIndex, clear)) return;
  // Find needs no check, as Add has just refused this stage as present. A stored 90000 and a new
  // 85000 leave 85000.
  std::int32_t& best = (*clears.Find(clear->nStageIndex))->nBestPlayTime;
  best = std::min(best, clear->nBestPlayTime);
}
}  // namespace

void BestPlayTimeData::fields(Wire& w) { w(nStageIndex)(nBestPlayTime); }

void BestPlayTimeDatas::SetData(const Ptr<BestPlayTimeData>& clear) { KeepBest(Datas, clear); }

void BestPlayTimeHeroDeckData::fields(Wire& w) { w(nStageIndex)(nBestPlayTime)(aSlotHeroID); }

void BestPlayTimeHeroDeckDatas::SetData(const Ptr<BestPlayTimeHeroDeckData>& clear) { KeepBest(Datas, clear); }
