#pragma once

#include <algorithm>
#include <cstdint>
#include <functional>
#include <utility>
#include <vector>

#include "cards/item/ItemShowData.h"
#include "engine/base/Value.h"
#include "ui/lists/ImageItemRow.h"

struct InventoryData;
struct RuneData;

/// What the grids of item cards share. A list puts its entries into `listHeroShow`; this pads and numbers them and
/// hands them to the few rows in view. Its owner sets the handlers, then calls MakeInvenList whenever the data has
/// changed.
class ItemCardList : public ImageItemList {
 public:
  /// The first four and PASS are tabs of the inventory, the column Inven of the items; the others preview rewards.
  enum class eInvenList : std::int32_t {
    NORMAL,
    RUNE,
    HERO_PIECE,
    HERO_AWAKEN_MATERIAL,
    ITEM_DROP,
    GUILD_REWARD,
    BOSSRAID_REWARD,
    PASS = 99
  };

  ItemCardList() { rowCount = 10; }

  virtual void MakeInvenList();
  void SortReload();
  void _Reload();
  void MoveToTop();
  std::int32_t GetItemRowCount() const;  // how many cards fit side by side
  /// The inventory's entries that the list leaves out.
  virtual bool IsSkipFilterData(const InventoryData& entry);
  /// Entries of that rune show it as it is now.
  void ReplaceRune(const Ptr<RuneData>& rune);

  std::int32_t GetTotalItem() override;
  std::int32_t MakeItemList() override;
  void ShowCell(Object* cell, std::int32_t cellIndex) override;
  void OnFrame() override;
  void Describe(Fields& f) override;

  eInvenList itemListType = eInvenList::NORMAL;
  std::int32_t RuneSetIndex = 0;    // above 0: only what belongs to this set
  bool isHideLockRune = false;      // of that set
  std::int32_t emptySlotCount = 0;  // filled up with empty entries to so many
  std::int32_t slotMaxCount = 0;    // so many places at least
  ItemShowData::ItemClickHandler callbackClickHandler;
  ItemShowData::CheckSellItemHandler checkDisableHandler;
  std::function<void()> callbackReload;
  std::vector<Ptr<ItemShowData>> listHeroShow;
  bool isMakeLists = false;

 protected:
  virtual void Collect() = 0;
  virtual void Sort() = 0;

  void Add(const Ptr<ItemShowData>& entry);
  void AddInventory();
  void AddPreview(std::int32_t itemID);  // once each, and only what has a row
  void AddDropGroup(std::int32_t group);
  static std::vector<std::int32_t> GroupsOfBossGrade(std::int32_t grade, std::int32_t bossType);
  Ptr<ItemShowData> EntryAt(std::int32_t index) const;  // none beyond the last

  void SortPieces(bool isReversed = false);
  /// Keys are worked out once for each entry. Equal ones keep their order.
  template <class KeyOf>
  void SortBy(KeyOf keyOf) {
    std::vector<std::pair<decltype(keyOf(*listHeroShow[0])), Ptr<ItemShowData>>> keyed;
    keyed.reserve(listHeroShow.size());
    for (Ptr<ItemShowData>& entry : listHeroShow) {
      auto key = keyOf(*entry);
      keyed.emplace_back(key, std::move(entry));
    }
    std::ranges::stable_sort(keyed, [](const auto& x, const auto& y) { return x.first < y.first; });
    for (std::size_t i = 0; i < keyed.size(); ++i) listHeroShow[i] = std::move(keyed[i].second);
  }

 private:
  bool FitRowCount();  // true: it has changed
};

/// A row of any of these lists.
class InvenItemRow : public ImageItemRow {
 public:
  bool isSlotItemToolTip = false;
  void Describe(Fields& f) override;
};
