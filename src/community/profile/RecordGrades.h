#pragma once

#include <array>
#include <cstdint>
#include <string>

struct HeroCollectionQuestDatas;

enum class _tagRECORDGRADE : std::int32_t { NORMAL, BRONZE, SILVER, GOLD };

/// How the records of a profile are graded.
namespace RecordGrades {
/// The least that each grade asks for.
struct Thresholds {
  std::int32_t bronze, silver, gold;
  _tagRECORDGRADE GradeOf(std::int32_t reached) const;
};
inline constexpr Thresholds awakenStages{7, 8, 10}, runeStages{7, 8, 9}, raidRounds{18, 21, 24};
Thresholds CollectionThresholds();

_tagRECORDGRADE GetArenaRecordGrade(std::int32_t nArenaPoint, std::int32_t nMasterGradeRatio);

/// The six steps of all collections make four bars: the last two have two steps each.
inline constexpr std::array<std::int32_t, 4> stepsOfBar{1, 1, 2, 2};
std::array<std::int32_t, 4> CountCollectionSteps(const HeroCollectionQuestDatas& collections);

std::string GetBestPlayTime(std::int32_t nBestTime);  // milliseconds
}  // namespace RecordGrades
