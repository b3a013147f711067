/*
 * Turns cleared stages into star sums and furthest progress, and keeps the tickets of special
 * dungeons. A stage index leads through the stage table to an area, and the area decides which
 * sum, progress entry or ticket is meant. Clears whose stage has no row are left out of the sums
 * and the progress. No sum is cached, so each request walks through the grades again.
 */
#include "net/records/StageProgress.h"

#include "data/stage/DataStage_AreaBase.h"
#include "data/stage/DataStage_StageBase.h"
#include "net/wire/Sum.h"

namespace {
constexpr std::int32_t lastAreaOfTotal = 499;  // dungeons and other modes come after it

DataStage_StageBase::Row Stage(std::int32_t index) { return DataStage_StageBase::Instance()->GetResource(index); }
DataStage_AreaBase::Row Area(std::int32_t index) { return DataStage_AreaBase::Instance()->GetResource(index); }
}  // namespace

void StageClearGrade::fields(Wire& w) { w(nStageIndex)(nTotalStar)(aLastClearStar); }

OrderedMap<std::int32_t, std::int32_t> StageClearGrades::GetStarsByArea() const {
  OrderedMap<std::int32_t, std::int32_t> stars;
  for (const auto& [index, grade] : Datas)
    if (const auto stage = Stage(grade->nStageIndex)) Records::Add(stars[stage->excelData.area], grade->nTotalStar);
  return stars;
}

std::int32_t StageClearGrades::GetTotalStarGradeCount() const {
  std::int32_t total = 0;
  // With 30 stars in area 1, 12 in area 499 and 9 in area 500, the total is 42.
  for (const auto& [area, stars] : GetStarsByArea())
    if (area <= lastAreaOfTotal) Records::Add(total, stars);
  return total;
}

std::int32_t StageClearGrades::GetAreaStarGradeCount(std::int32_t nAreaID) const {
  std::int32_t stars = 0;
  for (const auto& [index, grade] : Datas)
    if (const auto stage = Stage(grade->nStageIndex); stage && stage->excelData.area == nAreaID)
      Records::Add(stars, grade->nTotalStar);
  return stars;
}

void StageClearAreaProgressData::fields(Wire& w) { w(nModeAreaIndex)(nHighStageIndex)(nNotUsedFriendHighStageIndex); }

void StageClearAreaProgressDatas::SetData(const Ptr<StageClearAreaProgressData>& progress) {
  const Ptr<StageClearAreaProgressData> known = GetData(progress->nModeAreaIndex);
  // An equal or lower stage index changes nothing, so replaying an old stage can't set the
  // progress back.
  if (!known || progress->nHighStageIndex > known->nHighStageIndex) RecordMap::SetData(progress);
}

void StageClearAreaProgressDatas::SetData(const Ptr<StageClearGrade>& clear) {
  const auto stage = Stage(clear->nStageIndex);
  const auto area = stage ? Area(stage->excelData.area) : nullptr;
  if (!area) return;
  const auto progress = Make<StageClearAreaProgressData>();
  const bool isStory = area->eAreaModeType == AreaModeType::Explore;
  // Story areas of one difficulty share an entry: a stage of area 12 with difficulty 2 goes under
  // key 2, in any other mode under key 12.
  progress->nModeAreaIndex = isStory ? stage->excelData.difficulty : stage->excelData.area;
  progress->nHighStageIndex = clear->nStageIndex;
  SetData(progress);
}

std::int32_t StageClearAreaProgressDatas::FindNextStageIndex(std::int32_t key) const {
  const auto area = Area(key);
  if (!area) return 0;
  const Ptr<StageClearAreaProgressData> progress = GetData(key);
  const auto highest = progress ? Stage(progress->nHighStageIndex) : nullptr;
  if (!highest) return area->excelData.start_stage;
  // A next_stage of 0 marks the end, and then the highest stage itself is returned.
  return highest->excelData.next_stage ? highest->excelData.next_stage : highest->excelData.Index;
}

void StageClearHeroDeckStatsData::fields(Wire& w) { w(nHeroID)(nCount)(nRank); }

void StageClearHeroDeckStatsDatas::fields(Wire& w) { w(nStageIndex)(nTopRankTotalCount)(Datas); }

void SpecialDungeonTicketData::fields(Wire& w) { w(nKey)(tEnterResetTime)(nEnterCount); }

Ptr<SpecialDungeonTicketData> SpecialDungeonTicketDatas::GetData(std::int32_t key) {
  // This refers to the slot in the map, so filling it also stores the new ticket.
  Ptr<SpecialDungeonTicketData>& ticket = Datas[key];
  if (!ticket) {
    ticket = Make<SpecialDungeonTicketData>();
    ticket->nKey = key;
  }
  return ticket;
}

Ptr<SpecialDungeonTicketData> SpecialDungeonTicketDatas::GetDataByStageIndex(std::int32_t nStageIndex) {
  const auto stage = Stage(nStageIndex);
  const auto area = stage ? Area(stage->excelData.area) : nullptr;
  // Without an area the caller gets a loose ticket with count 0; it isn't stored, so changes to it
  // are lost with it.
  return area ? GetData(area->excelData.area_group) : Make<SpecialDungeonTicketData>();
}

void SpecialDungeonTicketDatas::ResetEnterCount() {
  for (const auto& [key, ticket] : Datas) ticket->nEnterCount = 0;
}
