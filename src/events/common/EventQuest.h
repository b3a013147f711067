#pragma once

#include <cstdint>
#include <span>
#include <vector>

#include "data/quest/DataQuest_Achievement.h"
#include "net/records/Quests.h"

/// How far the player is in a quest of an event.
struct EventQuest {
  DataQuest_Achievement::Row row;    // none: there is no such quest
  std::int32_t count = 0, flow = 0;  // of its counter
  _tagQUESTSTATUS status = _tagQUESTSTATUS::PROGRESS;

  explicit operator bool() const { return row != nullptr; }
  const stDataQuest_Achievement* operator->() const { return &row->excelData; }
  bool IsWaiting() const { return status == _tagQUESTSTATUS::CLEAR; }
  bool IsClaimed() const { return status == _tagQUESTSTATUS::FINISH; }
  std::int32_t Shown() const;   // the count, up to what it requires
  Ptr<QuestData> View() const;  // for the cards
};

namespace EventQuests {
/// Where a page looks for the progress.
enum class Kept { Daily, Once, ByType };
struct Range {
  std::int32_t first, last;
  std::int32_t Count() const { return last - first + 1; }
};

/// A counter that is missing is made, unless only looked at.
EventQuest Read(std::int32_t index, Kept kept, bool makesCounter = true);
std::vector<EventQuest> Read(Range quests, Kept kept);  // one for each number, with a row or without
EventQuest Last(std::span<const EventQuest> quests);    // that has a row

/// A ladder in tiers of four quests, of which one shows: the first with something left, or else the last.
struct Tier {
  std::vector<EventQuest> quests;  // empty: no tier has all its rows
  std::int32_t done = 0;           // tiers
  std::int32_t base = 0, top = 0;  // the counts at which it begins and ends
};
Tier CurrentTier(Range ladder);

/// Of a chain with rising targets the first quest that isn't claimed, or else its last.
struct Stage {
  EventQuest quest;
  std::int32_t done = 0;                  // stages
  std::int32_t progress = 0, target = 0;  // from the stage before on
};
Stage CurrentStage(Range chain);
}  // namespace EventQuests
