#pragma once

#include "net/Record.h"

struct BestPlayTimeData : Record<BestPlayTimeData> {
  std::int32_t nStageIndex = 0;
  std::int32_t nBestPlayTime = 0;  // milliseconds

  void fields(Wire& w);
};

struct BestPlayTimeDatas : RecordMap<BestPlayTimeDatas, BestPlayTimeData, &BestPlayTimeData::nStageIndex> {};

struct BestPlayTimeHeroDeckData : Record<BestPlayTimeHeroDeckData> {
  std::int32_t nStageIndex = 0;
  std::int32_t nBestPlayTime = 0;             // milliseconds
  std::array<std::int32_t, 6> aSlotHeroID{};  // 0: an empty slot

  void fields(Wire& w);
};

struct BestPlayTimeHeroDeckDatas
    : RecordMap<BestPlayTimeHeroDeckDatas, BestPlayTimeHeroDeckData, &BestPlayTimeHeroDeckData::nStageIndex> {};
