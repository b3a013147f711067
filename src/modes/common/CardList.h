#pragma once

#include <algorithm>
#include <cstdint>
#include <functional>
#include <iterator>
#include <string>

#include "engine/objects/Component.h"
#include "engine/objects/Object.h"
#include "ui/lists/InfinityBaseItem.h"

class Fields;
class Object;
class Ringscroll;

/// A recycling list with one card in each row. A list builds its records, calls ShowRows, and is asked to fill each
/// card that comes into view.
class CardList : public Component {
 public:
  /// Asked only for an index below the count of ShowRows. False: there is nothing to show.
  virtual bool ShowCard(Object* card, std::int32_t index) = 0;
  std::int32_t GetTotalItem() const { return std::max(_totalItem, _slotMaxCount); }  // uncalled
  std::int32_t SlotMaxCount() const { return _slotMaxCount; }                        // uncalled
  void SlotMaxCount(std::int32_t count);                                             // uncalled

  Ref<Ringscroll> tabScroll;
  std::function<void()> callbackReload;

  void Describe(Fields& f) override;

 protected:
  /// The records are new. Their count.
  std::int32_t ShowRows(std::size_t cards);

  /// ShowCard for lists whose cards take their record, and what else is the same for all.
  template <class Card, class Records, class... More>
  static bool Bind(Object* card, const Records& records, std::int32_t index, const More&... more) {
    if (index >= std::ssize(records)) return false;
    card->GetOrAdd<Card>()->SetCardData(records[index], more...);
    return true;
  }

  std::int32_t rowCount = 1, _totalItem = 0, _slotMaxCount = 50;
  bool isMakeLists = false;

 private:
  friend class CardRow;
  Ref<Object> emptyPanel;  // if the layout has one
};

/// A row of a CardList, with a copy of its card. Without a `slotItemCard` the row is the card itself:
///
///   <Panel name="SlotGuildCard" is="SlotGuildCard" with="CardRow" …>
class CardRow : public InfinityBaseItem {
 public:
  void Reload(Ringscroll* infinity, std::int32_t _index) override;
  void Describe(Fields& f) override;

 protected:
  virtual std::string CardName() const { return "ItemCard"; }

  Ref<CardList> scriptGameHeroList;  // the one above
  Ref<Object> slotItemCard;

 private:
  Ref<Object> slotCard;
  float slotScale = 1;
};
