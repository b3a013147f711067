#include "net/records/Quests.h"

void QuestData::fields(Wire& w) { w(QuestIndex)(CompleteDate); }

void QuestValueData::fields(Wire& w) { w(Key)(Count)(Flow); }

void PromotionMissionData::fields(Wire& w) { w(MissionID)(HSN)(HeroID)(LoginCount)(ExpireTime); }
