#pragma once

#include <cstdint>
#include <vector>

#include "data/table/Columns.h"
#include "engine/base/OrderedMap.h"
#include "engine/base/Thing.h"
#include "engine/base/Value.h"
#include "engine/objects/Component.h"
#include "ui/lists/InfinityBaseItem.h"

class Fields;
class Object;
class Ringscroll;
class SlotHeroCard;
struct HeroShowData;
struct stRowData;

/// The book laid out by groups of heroes, in two columns.
class HeroBookList : public Component {
 public:
  void MakeItemList();
  std::int32_t GetTotalItem() const { return _totalItem; }  // uncalled; lines
  std::int32_t GetHeroCount() const { return DicShowData.Count(); }
  std::int32_t GetFoundCount() const;  // of these heroes
  Ptr<HeroShowData> GetCollection(std::int32_t CollectionID) const;
  void Describe(Fields& f) override;

 private:
  Ref<Ringscroll> tabScroll;
  OrderedMap<std::int32_t, Ptr<HeroShowData>> DicShowData;
  std::int32_t _totalItem = 0;
};

/// A line of it: in each column a group's title, or some of its heroes.
class HeroBookRow : public InfinityBaseItem {
 public:
  struct Column {
    Ref<Object> groupName, groupHeroPos;
    std::vector<Ref<SlotHeroCard>> arrayHeroBook;
    void Describe(Fields& f);
  };

  void Reload(Ringscroll* infinity, std::int32_t _index) override;
  void Describe(Fields& f) override;

 private:
  void ShowColumn(std::size_t place, const stRowData* entry);

  Ref<Object> slotItemCard, slotPanel;
  std::vector<Column> columns;
};
