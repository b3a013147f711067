#pragma once

#include <cstdint>
#include <string>

#include "engine/base/Value.h"
#include "engine/objects/Object.h"
#include "ui/UiSetters.h"

class ScrollView;
class SlotItemCard;
struct ShopData;
enum class _tagGMEVENT_TYPE : std::int32_t;

/// Small things that many pages show.
namespace PageParts {
std::int32_t EndOf(_tagGMEVENT_TYPE event);  // server time; 0: it doesn't run
/// Red in the last three days. Once the time is over the text stays.
void ShowCountdown(Text* text, std::int32_t endTime);

/// False, and the card stays as it is: there is no such item.
bool ShowItem(SlotItemCard* card, std::int32_t itemID, std::int32_t amount = 0);
std::string ItemName(std::int32_t itemID);  // empty for an unknown one
Ptr<ShopData> Product(std::int32_t shopID);
/// Opens the question before a product is bought, with what is inside. Nothing is paid without it.
void AskToBuy(std::int32_t shopID);

void SetGauge(Slider* gauge, std::int32_t value, std::int32_t maximum);
std::string Fraction(std::int32_t part, std::int32_t whole);  // "1,200/5,000"
/// Of a ranking, rounded up to a tenth of a percent: the first of three has "33.4%".
std::string ShareOfPlace(std::int64_t place, std::int64_t players);
/// A row of cards opens at this one, as far as it can move.
void ScrollToCard(ScrollView* list, std::int32_t card);
void RefreshDot(std::int32_t indicatorType);

/// A shown copy of a card's layout, as the last child.
template <class Card>
Card* AddCard(Object* parent, const Object* layout) {
  Object* const card = UtilFunction::AddChildPlaced(parent, layout);
  card->SetActive(true);
  return card->Get<Card>();
}
}  // namespace PageParts
