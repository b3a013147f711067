#pragma once

#include "net/Record.h"

struct ChallengeMissionData : Record<ChallengeMissionData> {
  std::int32_t nSlot = 0, nQuestIndex = 0;
  std::int32_t nRegDate = 0;  // server time at which it was dealt
  std::int32_t nRewardIndex = 0, nRewardCount = 0;
  std::int32_t nCompleteDate = 0;  // 0: open
  std::int32_t nRequire = 0;       // what its counter must reach

  void fields(Wire& w);
};

struct ChallengeMissionDatas : RecordMap<ChallengeMissionDatas, ChallengeMissionData, &ChallengeMissionData::nSlot> {};

struct RequestMissionData : Record<RequestMissionData> {
  std::int32_t nSlot = 0;  // 1 to 5
  std::int32_t nRequestIndex = 0, nRequestLv = 0;
  std::int32_t nCompleteTime = 0;  // server time at which the party is back; 0: none is out
  std::int32_t nAutoResetTime = 0, nNormalRewardID = 0, nNormalRewardAmount = 0, nBigRewardID = 0, nBigRewardCount = 0,
               nGetBigRaewardRate = 0;
  std::array<std::int32_t, 5> aBonusDeckID{};  // heroes or classes, 0: none
  std::array<std::int32_t, 6> aSlotHero{};     // HSN of who is away, 0: empty

  void fields(Wire& w);
};

struct RequestMissionDatas : RecordMap<RequestMissionDatas, RequestMissionData, &RequestMissionData::nSlot> {};

struct RequestMissionResetData : Record<RequestMissionResetData> {
  std::array<std::int32_t, 5> aSlotReset{};  // above 0: dealt anew by the last refresh

  void fields(Wire& w);
};
