/*
 * Joins a quest's table row with the player's progress from the session, and picks from a series
 * of quests what a page should show. Read does the joining; CurrentTier and CurrentStage walk a
 * range of numbers through it and stop at the first part that isn't fully claimed. Each call reads
 * anew, so a result is a snapshot that later answers don't change.
 */
#include "events/common/EventQuest.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "core/Saturated.h"
#include "data/quest/DataQuest_Achievement.h"
#include "data/quest/QuestType.h"
#include "net/records/Quests.h"
#include "net/requests/QuestCount.h"

std::int32_t EventQuest::Shown() const { return std::min(count, row->excelData.require); }

Ptr<QuestData> EventQuest::View() const {
  const auto view = Make<QuestData>();
  view->QuestIndex = row->excelData.index;
  view->QuestType = row->excelData.type;
  view->Category = row->excelData.category;
  view->Flow = row->excelData.flow;
  view->Count = count;
  view->eStatus = status;
  return view;
}

EventQuest EventQuests::Read(std::int32_t index, Kept kept, bool makesCounter) {
  using enum _tagQUESTTYPE;
  EventQuest quest{DataQuest_Achievement::Instance()->GetResource(index)};
  if (!quest) return quest;
  // ByType lets the row decide: a type other than DAILY_QUEST is looked up among the progress of
  // ONCE_QUEST.
  const bool isDaily = kept == Kept::ByType ? _tagQUESTTYPE(quest->type) == DAILY_QUEST : kept == Kept::Daily;
  const Net::QuestProgress progress = Net::ProgressOf(std::int32_t(isDaily ? DAILY_QUEST : ONCE_QUEST));
  const std::string& key = quest.row->valueKey;
  const Ptr<QuestValueData> counter =
      makesCounter ? Net::CounterOf(progress.values, key) : progress.values.GetData(key);
  if (counter) {
    quest.count = counter->Count;
    quest.flow = counter->Flow;
  }
  // The done list goes before the counter, so a claimed quest stays FINISH even when its counter
  // is missing or low. With a requirement of 5 and no claim, a count of 5 gives CLEAR and 4 leaves
  // PROGRESS.
  if (progress.done.GetData(index))
    quest.status = _tagQUESTSTATUS::FINISH;
  else if (counter && quest.count >= quest->require)
    quest.status = _tagQUESTSTATUS::CLEAR;
  return quest;
}

std::vector<EventQuest> EventQuests::Read(Range quests, Kept kept) {
  std::vector<EventQuest> read;
  for (std::int32_t index = quests.first; index <= quests.last; ++index) read.push_back(Read(index, kept));
  return read;
}

EventQuest EventQuests::Last(std::span<const EventQuest> quests) {
  EventQuest last;
  for (const EventQuest& quest : quests)
    if (quest) last = quest;
  return last;
}

EventQuests::Tier EventQuests::CurrentTier(Range ladder) {
  constexpr std::int32_t size = 4;
  Tier tier;
  for (std::int32_t first = ladder.first; first <= ladder.last; first += size) {
    std::vector<EventQuest> quests = Read(Range{first, first + size - 1}, Kept::Once);
    // A tier that lacks even one row is passed over and isn't counted as done.
    if (!std::ranges::all_of(quests, [](const EventQuest& quest) { return bool(quest); })) continue;
    // The count goes up only for a fully claimed tier. Twelve numbers make three tiers: after the
    // first and second, 1 < 3 and 2 < 3 let the loop go on, with `base` moved to where the claimed
    // tier ended. After the third, 3 < 3 fails, so the last tier is still shown, with done at 3.
    if (std::ranges::all_of(quests, &EventQuest::IsClaimed) && ++tier.done < ladder.Count() / size) {
      tier.base = quests.back()->require;
      continue;
    }
    tier.top = quests.back()->require;
    tier.quests = std::move(quests);
    break;
  }
  return tier;
}

EventQuests::Stage EventQuests::CurrentStage(Range chain) {
  std::int32_t before = 0, done = 0;
  for (std::int32_t index = chain.first; index <= chain.last; ++index) {
    const EventQuest quest = Read(index, Kept::Once);
    if (!quest) continue;
    done += quest.IsClaimed();
    // With targets of 10 and 30, the first claimed and a count of 18, the second stage has
    // progress 8 of 20. The subtraction is done in 64 bits so that it can't overflow.
    if (!quest.IsClaimed() || index == chain.last)
      return {quest, done, Saturated(std::int64_t{quest.count} - before), quest->require - before};
    before = quest->require;
  }
  return {};
}
