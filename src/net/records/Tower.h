#pragma once

#include "net/records/BattleReport.h"
#include "net/records/Heroes.h"
#include "net/wire/Record.h"

struct DataStage_AreaBaseRow;

/// A player's way up the towers of the month.
struct TowerStageData : Record<TowerStageData> {
  std::int32_t nTowerCurrentMonth = 0, nTowerNormalFloor = 0, nTowerHardFloor = 0;
  std::int32_t nNextResetTime = 0;  // server time
  std::int32_t nTowerCurrentYear = 0, nTowerNormalBestYear = 0, nTowerNormalBestMonth = 0, nTowerNormalBestFloor = 0,
               nTowerHardBestYear = 0, nTowerHardBestMonth = 0, nTowerHardBestFloor = 0, nTowerHardFloorClearTurn = 0,
               nTowerHardReward = 0, nPrevTowerHardFloor = 0, nTowerHardEnterCount = 0, nTowerHardRewardBestFloor = 0;

  std::int32_t GetCurrentFloor(const Ptr<const DataStage_AreaBaseRow>& sAreaBase) const;  // cleared in that tower
  /// The stage that stands for the player's ten floors of a tower in the numbers of clears; 0: no tower.
  std::int32_t FindNextStatStageIndex(std::int32_t key) const;

  void fields(Wire& w);
};

/// Of guild members, by their CSN.
struct TowerStageDatas : RecordMap<TowerStageDatas, TowerStageData> {};

/// How another player won a floor.
struct TowerStageClearDeckUserData : Record<TowerStageClearDeckUserData> {
  std::int32_t nCSN = 0, nBattleTime = 0, nMonth = 0, nStageIndex = 0, nRemainTurn = 0;
  std::array<Ptr<HeroData>, 5> aHeroData = NewRecords<HeroData, 5>();  // HSN 0: an empty slot
  Ptr<BattleReportData> battleReportData = Make<BattleReportData>();

  void fields(Wire& w);
};

struct TowerStageClearDeckUserDatas : RecordList<TowerStageClearDeckUserDatas, TowerStageClearDeckUserData> {};
