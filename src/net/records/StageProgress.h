#pragma once

#include "net/wire/Record.h"

/// The stars of a cleared stage.
struct StageClearGrade : Record<StageClearGrade> {
  std::int32_t nStageIndex = 0, nTotalStar = 0;
  std::array<std::int32_t, 3> aLastClearStar{};  // above 0: this condition is met

  std::int32_t GetStarCount() const { return nTotalStar; }
  void fields(Wire& w);
};

struct StageClearGrades : RecordMap<StageClearGrades, StageClearGrade, &StageClearGrade::nStageIndex> {
  bool IsCleared(std::int32_t stage) const { return stage == 0 || GetData(stage); }  // 0: nothing is asked for
  std::int32_t GetTotalStarGradeCount() const;                                       // of the areas below 500
  std::int32_t GetAreaStarGradeCount(std::int32_t nAreaID) const;
  /// The stars held in each area that has any cleared stage.
  OrderedMap<std::int32_t, std::int32_t> GetStarsByArea() const;
};

/// How far the player has come.
struct StageClearAreaProgressData : Record<StageClearAreaProgressData> {
  std::int32_t nModeAreaIndex = 0;  // a story's difficulty, else the area's index
  std::int32_t nHighStageIndex = 0, nNotUsedFriendHighStageIndex = 0;

  void fields(Wire& w);
};

struct StageClearAreaProgressDatas
    : RecordMap<StageClearAreaProgressDatas, StageClearAreaProgressData, &StageClearAreaProgressData::nModeAreaIndex> {
  /// Only what is further than the progress known so far is kept.
  void SetData(const Ptr<StageClearAreaProgressData>& progress);
  void SetData(const Ptr<StageClearGrade>& clear);
  /// The stage to offer next in an area; the last one stays on offer. 0: no such area.
  std::int32_t FindNextStageIndex(std::int32_t key) const;
};

struct StageClearHeroDeckStatsData : Record<StageClearHeroDeckStatsData> {
  std::int32_t nHeroID = 0, nCount = 0, nRank = 0;

  void fields(Wire& w);
};

/// Which heroes the best clears of a stage were made with.
struct StageClearHeroDeckStatsDatas
    : RecordMap<StageClearHeroDeckStatsDatas, StageClearHeroDeckStatsData, &StageClearHeroDeckStatsData::nHeroID> {
  std::int32_t nStageIndex = 0;  // of a tower: plus (month + 1) * 1,000,000
  std::int32_t nTopRankTotalCount = 0;

  void fields(Wire& w);
};

struct StageClearStatStageDatas
    : RecordMap<StageClearStatStageDatas, StageClearHeroDeckStatsDatas, &StageClearHeroDeckStatsDatas::nStageIndex> {};

struct SpecialDungeonTicketData : Record<SpecialDungeonTicketData> {
  std::int32_t nKey = 0;  // the area's index
  std::int32_t tEnterResetTime = 0, nEnterCount = 0;

  void fields(Wire& w);
};

struct SpecialDungeonTicketDatas
    : RecordMap<SpecialDungeonTicketDatas, SpecialDungeonTicketData, &SpecialDungeonTicketData::nKey> {
  Ptr<SpecialDungeonTicketData> GetData(std::int32_t key);  // made when missing
  /// By the group of the stage's area.
  Ptr<SpecialDungeonTicketData> GetDataByStageIndex(std::int32_t nStageIndex);
  void ResetEnterCount();
};
