/*
 * Turns raw records into grades, bar counts and a time text, without keeping any state. Dungeons,
 * raids and collections share one comparison with three thresholds, while the arena also needs the
 * rank row for its points.
 */
#include "community/profile/RecordGrades.h"

#include <algorithm>

#include "data/general/DataMain_Config.h"
#include "data/resources/ResManagerMessage.h"
#include "data/stage/DataStage_Arena_Rank_Reward.h"
#include "net/records/HeroBook.h"

// Tests from the top down, so the thresholds must not fall from bronze to gold. Reaching a
// threshold exactly is enough: with 18, 21 and 24, round 21 is SILVER.
_tagRECORDGRADE RecordGrades::Thresholds::GradeOf(std::int32_t reached) const {
  using enum _tagRECORDGRADE;
  return reached >= gold ? GOLD : reached >= silver ? SILVER : reached >= bronze ? BRONZE : NORMAL;
}

RecordGrades::Thresholds RecordGrades::CollectionThresholds() {
  return {DataMain_Config::GetConfigInt("c_collection_best_bronze"),
          DataMain_Config::GetConfigInt("c_collection_best_silver"),
          DataMain_Config::GetConfigInt("c_collection_best_gold")};
}

_tagRECORDGRADE RecordGrades::GetArenaRecordGrade(std::int32_t nArenaPoint, std::int32_t nMasterGradeRatio) {
  using enum _tagRECORDGRADE;
  constexpr std::int32_t bronzePoints = 1200, silverPoints = 1500, goldRank = 501;
  const auto rank = DataStage_Arena_Rank_Reward::Instance()->GetRankPoint(nArenaPoint, nMasterGradeRatio);
  // Points from 1200 to 1499 are BRONZE whatever the rank. From 1500 on the rank row decides, with
  // GOLD from index 501.
  if (!rank || nArenaPoint < bronzePoints) return NORMAL;
  if (nArenaPoint < silverPoints) return BRONZE;
  return rank->excelData.rank_index >= goldRank ? GOLD : SILVER;
}

std::array<std::int32_t, 4> RecordGrades::CountCollectionSteps(const HeroCollectionQuestDatas& collections) {
  // Maps each step to its bar and must agree with stepsOfBar: a collection with all six steps done
  // adds 1, 1, 2 and 2.
  constexpr std::array<std::size_t, 6> barOfStep{0, 1, 2, 2, 3, 3};
  std::array<std::int32_t, 4> done{};
  for (const auto& [id, collection] : collections.Datas)
    for (std::size_t step = 0; step < barOfStep.size(); ++step)
      if (collection->aComplete[step] > 0) ++done[barOfStep[step]];
  return done;
}

std::string RecordGrades::GetBestPlayTime(std::int32_t nBestTime) {
  constexpr std::int32_t playTime = 22117, second = 1000, minute = 60 * second;
  const std::int32_t time = std::max(nBestTime, 0);
  // The last part is hundredths of a second: 83456 gives 1, 23 and 45. Negative times were raised
  // to 0 above.
  return ResManagerMessage::GetMsg(playTime, time / minute, time % minute / second, time % second / 10);
}
