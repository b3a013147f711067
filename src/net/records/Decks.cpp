#include "net/records/Decks.h"

#include "engine/Format.h"

namespace {
using SlotOrders = OrderedMap<std::int32_t, std::int32_t>;

/// "0|3~1|1": slot 0 starts on tile 3, slot 1 on tile 1.
std::string Print(const SlotOrders& orders) {
  std::string text;
  for (const auto& [slot, tile] : orders) {
    if (!text.empty()) text += '~';
    text += std::to_string(slot) + '|' + std::to_string(tile);
  }
  return text;
}

/// Skips what is no pair of numbers.
SlotOrders Parse(const std::string& text) {
  SlotOrders orders;
  for (const std::string_view part : Split(text, '~')) {
    const auto pair = Split(part, '|');
    std::int32_t slot = 0, tile = 0;
    if (pair.size() == 2 && ParseInt(pair[0], slot) && ParseInt(pair[1], tile)) orders.Set(slot, tile);
  }
  return orders;
}
}  // namespace

std::string DeckData::GetSlotOrderString() const { return Print(slotOrders); }
void DeckData::SetSlotOrders(const std::string& text) { slotOrders = Parse(text); }

void SelectDeckHeroData::fields(Wire& w) { w(nSlotHSN)(nFriendCSN); }

void DeckData::fields(Wire& w) { w(nKey)(aSlotHero).AsText(slotOrders, Print, Parse); }
