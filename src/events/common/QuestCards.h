#pragma once

#include <cstddef>
#include <vector>

#include "events/common/EventQuest.h"

namespace EventQuests {
/// Calls `show(card, quest)` for each quest that has a row and a card, the first quest with the first card.
template <class Card, class Show>
void ForCards(const std::vector<Ref<Card>>& cards, const std::vector<EventQuest>& quests, const Show& show) {
  for (std::size_t i = 0; i < cards.size() && i < quests.size(); ++i) {
    if (!quests[i]) continue;
    cards[i]->object->SetActive(true);
    show(*cards[i], quests[i]);
  }
}
}  // namespace EventQuests
