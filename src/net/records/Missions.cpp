#include "net/records/Missions.h"

void ChallengeMissionData::fields(Wire& w) {
  w(nSlot)(nQuestIndex)(nRegDate)(nRewardIndex)(nRewardCount)(nCompleteDate)(nRequire);
}

void RequestMissionData::fields(Wire& w) {
  w(nSlot)(nRequestIndex)(nRequestLv)(nCompleteTime)(nAutoResetTime)(nNormalRewardID)(nNormalRewardAmount);
  w(nBigRewardID)(nBigRewardCount)(nGetBigRaewardRate)(aBonusDeckID)(aSlotHero);
}

void RequestMissionResetData::fields(Wire& w) { w(aSlotReset); }
