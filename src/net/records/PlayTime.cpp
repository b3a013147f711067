#include "net/records/PlayTime.h"

void BestPlayTimeData::fields(Wire& w) { w(nStageIndex)(nBestPlayTime); }

void BestPlayTimeHeroDeckData::fields(Wire& w) { w(nStageIndex)(nBestPlayTime)(aSlotHeroID); }
