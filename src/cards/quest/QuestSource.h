#pragma once

#include <cstdint>

#include "engine/base/Value.h"

struct QuestData;

/// What a screen is to the quest cards that are the rows of its list.
struct QuestSource {
  virtual ~QuestSource() = default;
  virtual Ptr<QuestData> QuestAt(std::int32_t index) const = 0;  // none beyond the list
  virtual void OnChallengesSeen() {}
};
