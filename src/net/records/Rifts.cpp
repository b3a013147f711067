#include "net/records/Rifts.h"

void RiftDungeonData::fields(Wire& w) {
  w(RID)(FinderCSN)(FinderName)(AreaIndex)(RunoutTime)(TotalEnterCount)(TotalUserCount)(MyEnterCount);
  w(MyTicketCount)(GuildSN);
}

void RiftUserDungeonData::fields(Wire& w) {
  w(RID)(CSN)(Name)(EXP)(DefenderHeroIndex)(DefenderHeroCostume)(EnterCount)(TicketCount)(ClearStageIndex);
}

void RiftDungeonAlarmData::fields(Wire& w) { w(RiftIndex)(PushOn); }
