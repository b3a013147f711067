/*
 * Walks an area's stages along next_stage and records each one's lock, the stars won and where the
 * player goes on. The constructor does all of this once, so a road must be built anew after
 * progress changes. The static lock checks work without a road.
 */
#include "modes/world/StoryRoad.h"

#include <algorithm>

#include "cards/rules/GameRules.h"
#include "cards/stage/StageMessage.h"
#include "cards/stage/StageRules.h"
#include "data/stage/DataStage_AreaBase.h"
#include "data/stage/DataStage_StageBase.h"

StoryRoad::StoryRoad(std::int32_t areaIndex) {
  const auto area = DataStage_AreaBase::Instance()->GetResource(areaIndex);
  if (!area) return;
  // The cap of 10 stops also ends the walk if next_stage ever leads back in a circle.
  for (auto stage = DataStage_StageBase::Instance()->GetResource(area->excelData.start_stage);
       stage && stops.size() < longest;
       stage = DataStage_StageBase::Instance()->GetResource(stage->excelData.next_stage)) {
    const std::int32_t index = stage->excelData.Index;
    const bool isLocked = LockOf(*stage) != 0;
    stops.push_back({index, isLocked});
    if (!isLocked) stars += StageRules::StarCount(index);
    if (!isLocked && next == 0 && !UtilFunction::IsStageCleared(index)) next = index;
    // The last stage of an area names another area as next_area. It is tested after the push, so
    // that stage still belongs to the road.
    if (stage->excelData.area != stage->excelData.next_area) break;
  }
  if (next == 0) next = area->excelData.start_stage;
}

bool StoryRoad::Has(std::int32_t stage) const { return std::ranges::count(stops, stage, &Stop::stage) > 0; }

std::int32_t StoryRoad::AllStars() const { return StageRules::starsOfStage * static_cast<std::int32_t>(stops.size()); }

bool StoryRoad::IsGated(std::int32_t areaIndex) {
  const auto area = DataStage_AreaBase::Instance()->GetResource(areaIndex);
  return area && area->excelData.area_open_3star != 0 && !UtilFunction::CheckAllClearArea(areaIndex);
}

// A stage with a predecessor depends on that one alone; the area's gate is asked only where
// prev_stage is 0 or less.
std::int32_t StoryRoad::LockOf(const DataStage_StageBaseRow& stage) {
  if (stage.excelData.prev_stage > 0)
    return UtilFunction::IsStageCleared(stage.excelData.prev_stage) ? 0 : StageMessage::stageLocked;
  return IsGated(stage.excelData.area) ? StageMessage::areaGated : 0;
}
