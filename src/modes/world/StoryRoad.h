#pragma once

#include <cstdint>
#include <vector>

struct DataStage_StageBaseRow;

/// The stages of an area of the story, in their order, as far as the player has come.
struct StoryRoad {
  struct Stop {
    std::int32_t stage = 0;
    bool isLocked = true;
  };
  static constexpr std::size_t longest = 10;

  explicit StoryRoad(std::int32_t areaIndex);
  bool Has(std::int32_t stage) const;
  std::int32_t AllStars() const;
  /// The area waits for all stars of another.
  static bool IsGated(std::int32_t areaIndex);
  /// The message that tells why a stage can't be entered; 0: it can.
  static std::int32_t LockOf(const DataStage_StageBaseRow& stage);

  std::vector<Stop> stops;
  std::int32_t next = 0;  // the first that is still to be won, else the first of all
  std::int32_t stars = 0;
};
