/*
 * Carries rifts, the players in them and the alarm settings over the wire, and counts the rifts
 * that are still open. The counts compare closing times with the server's clock at each call, so
 * they fall as time passes without any news from the server.
 */
#include "net/records/Rifts.h"

#include <algorithm>

#include "core/time/ServerTime.h"
#include "net/session/UserData.h"

void RiftDungeonData::fields(Wire& w) {
  w(RID)(FinderCSN)(FinderName)(AreaIndex)(RunoutTime)(TotalEnterCount)(TotalUserCount)(MyEnterCount);
  w(MyTicketCount)(GuildSN);
}

std::int32_t RiftDungeonDatas::GetEventCount() const {
  const std::int32_t now = UtilFunction::GetNowGmTimeSecond();
  // A rift whose RunoutTime equals the present second is closed already. Closed ones may still be
  // in the list, so its size is no substitute.
  return static_cast<std::int32_t>(
      std::ranges::count_if(Datas, [&](const Ptr<RiftDungeonData>& rift) { return rift->RunoutTime > now; }));
}

std::int32_t RiftDungeonDatas::GetMyEventCount() const {
  const std::int32_t now = UtilFunction::GetNowGmTimeSecond(), me = NetworkModule::UserData::CSN;
  return static_cast<std::int32_t>(std::ranges::count_if(
      Datas, [&](const Ptr<RiftDungeonData>& rift) { return rift->RunoutTime > now && rift->FinderCSN == me; }));
}

void RiftUserDungeonData::fields(Wire& w) {
  w(RID)(CSN)(Name)(EXP)(DefenderHeroIndex)(DefenderHeroCostume)(EnterCount)(TicketCount)(ClearStageIndex);
}

void RiftDungeonAlarmData::fields(Wire& w) { w(RiftIndex)(PushOn); }

void RiftDungeonAlarmDatas::SetData(std::int32_t nRiftIndex, std::int32_t nOn) {
  const auto alarm = Make<RiftDungeonAlarmData>();
  alarm->RiftIndex = nRiftIndex;
  alarm->PushOn = nOn;
  // Takes the overload of the base, which files the record under its RiftIndex; without the using
  // declaration in the class this overload would hide it.
  SetData(alarm);
}
