#pragma once

#include "net/wire/Record.h"

struct BestPlayTimeData : Record<BestPlayTimeData> {
  std::int32_t nStageIndex = 0;
  std::int32_t nBestPlayTime = 0;  // milliseconds

  void fields(Wire& w);
};

/// Of a stage that is there only the time changes, and only to a better one.
struct BestPlayTimeDatas : RecordMap<BestPlayTimeDatas, BestPlayTimeData, &BestPlayTimeData::nStageIndex> {
  void SetData(const Ptr<BestPlayTimeData>& clear);
};

struct BestPlayTimeHeroDeckData : Record<BestPlayTimeHeroDeckData> {
  std::int32_t nStageIndex = 0;
  std::int32_t nBestPlayTime = 0;             // milliseconds
  std::array<std::int32_t, 6> aSlotHeroID{};  // 0: an empty slot

  void fields(Wire& w);
};

struct BestPlayTimeHeroDeckDatas
    : RecordMap<BestPlayTimeHeroDeckDatas, BestPlayTimeHeroDeckData, &BestPlayTimeHeroDeckData::nStageIndex> {
  void SetData(const Ptr<BestPlayTimeHeroDeckData>& clear);
};
