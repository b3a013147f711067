#pragma once

#include "net/wire/Record.h"

/// An open rift.
struct RiftDungeonData : Record<RiftDungeonData> {
  std::int32_t RID = 0, FinderCSN = 0;
  std::string FinderName;
  std::int32_t AreaIndex = 0;
  std::int32_t RunoutTime = 0;  // server time at which it closes
  std::int32_t TotalEnterCount = 0, TotalUserCount = 0, MyEnterCount = 0;
  std::int32_t MyTicketCount = 0;  // counted against the area's limit
  std::int32_t GuildSN = 0;        // 0: no guild's

  void fields(Wire& w);
};

struct RiftDungeonDatas : RecordList<RiftDungeonDatas, RiftDungeonData, &RiftDungeonData::RID> {
  std::int32_t GetEventCount() const;    // still open
  std::int32_t GetMyEventCount() const;  // and found by the player
};

/// A player's part in a rift.
struct RiftUserDungeonData : Record<RiftUserDungeonData> {
  std::int32_t RID = 0, CSN = 0;
  std::string Name;
  std::int32_t EXP = 0, DefenderHeroIndex = 0, DefenderHeroCostume = 0, EnterCount = 0, TicketCount = 0,
               ClearStageIndex = 0;

  void fields(Wire& w);
};

struct RiftUserDungeonDatas : RecordMap<RiftUserDungeonDatas, RiftUserDungeonData, &RiftUserDungeonData::CSN> {};

/// Whether the player wants to hear of rifts in an area. Without a record: yes.
struct RiftDungeonAlarmData : Record<RiftDungeonAlarmData> {
  std::int32_t RiftIndex = 0, PushOn = 1;

  void fields(Wire& w);
};

struct RiftDungeonAlarmDatas
    : RecordMap<RiftDungeonAlarmDatas, RiftDungeonAlarmData, &RiftDungeonAlarmData::RiftIndex> {
  using RecordMap::SetData;
  void SetData(std::int32_t nRiftIndex, std::int32_t nOn);
};
