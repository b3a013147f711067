#pragma once

#include <array>
#include <string>
#include <vector>

#include "data/rows/MainRows.h"
#include "data/table/DesignTable.h"

/// Half a page of the hero book: the title of a group, or up to five of its heroes.
struct stRowData {
  std::int32_t groupNo = 0;  // the message of the group's title
  std::string groupName;     // of a title only
  std::vector<Ptr<const TableRow<stResData_Collection>>> listHeroBook;
};
struct stBookData {
  std::array<Ptr<stRowData>, 2> rowDatas;  // above and below; may be empty
};

/// The heroes of the hero book and the pages they stand on. The upper and the lower halves run through the book on
/// their own.
class DataMain_Collection
    : public DesignTable<DataMain_Collection, stResData_Collection, RowKey<&stResData_Collection::CollectionID>,
                         TableBase::OnLanguage::Reload> {
 public:
  using stRowData = ::stRowData;
  using stBookData = ::stBookData;
  static constexpr int RowCount = 2, HeroCount = 5;

  Ptr<const stBookData> GetBookData(std::int32_t nKeyNo);  // none: there is no such page
  std::int32_t GetBookCount() { return GetCount(); }       // uncalled; heroes
  /// Pages; 0 until the table is in use.
  std::int32_t GetCollectionListCount() const { return static_cast<std::int32_t>(ListCollection.size()); }

 private:
  struct Track {
    int page = -1;
    std::int32_t group = 0;
  };
  void OnClear() override { ListCollection.clear(); }
  void OnLoaded() override;
  void Place(const Row& row, Track& track);
  Ptr<stRowData>& HalfOf(int page, std::int32_t half);

  std::vector<Ptr<stBookData>> ListCollection;
};
