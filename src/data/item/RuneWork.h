#pragma once

#include <string>

#include "data/resources/ResManagerMessage.h"
#include "data/table/DesignTable.h"

// Amplifying and converting a rune's option take a scroll of level 1 to 5. Both are told by two tables alike.

template <class Record>
struct RuneWorkCostRow : TableRow<Record> {
  Numbered<std::int32_t, 0, 4> listItemLv;  // for a scroll of level 1, 2, …
  void Init_Editor_LoadRow() { listItemLv = this->excelData.itemlv.FromZero(); }
};

/// The price by the stars of the rune.
template <class Table, class Record>
class RuneWorkCost : public DesignTable<Table, RuneWorkCostRow<Record>, RowKey<&Record::star>> {
 public:
  /// 0: there is no such rune or scroll.
  std::int32_t GetSubOpCost(std::int32_t runeStar, std::int32_t itemLv) {
    if (runeStar <= 0 || itemLv <= 0 || itemLv > 5) return 0;
    const auto row = this->GetResource(runeStar);
    return row ? row->listItemLv[itemLv - 1] : 0;
  }
};

template <class Record>
struct RuneWorkSubOpRow : TableRow<Record> {
  Numbered<std::int32_t, 0, 4> listSubStatMin, listSubStatMax;  // in hundredths, for a scroll of level 1, 2, …
  void Init_Editor_LoadRow() {
    listSubStatMin = this->excelData.substat_min.FromZero();
    listSubStatMax = this->excelData.substat_max.FromZero();
  }
};

/// The values an option can get.
template <class Table, class Record>
class RuneWorkSubOp : public DesignTable<Table, RuneWorkSubOpRow<Record>, RowKey<&Record::index>> {
 public:
  std::int32_t GetSubOpStatMax(std::int32_t OptionID, std::int32_t OptionLevel) {
    const auto row = Find(OptionID, OptionLevel);
    return row ? ValueAt(row->listSubStatMax, OptionLevel) : 0;
  }
  /// "Attack +3% to 5%", in the player's language of now.
  std::string GetSubOpDesc(std::int32_t OptionID, std::int32_t OptionLevel, bool /*isPrefix*/ = true) {
    const auto row = Find(OptionID, OptionLevel);
    if (!row) return {};
    return ResManagerMessage::GetMsg(row->excelData.sub_option_range_desc, ValueAt(row->listSubStatMin, OptionLevel),
                                     ValueAt(row->listSubStatMax, OptionLevel));
  }

 private:
  auto Find(std::int32_t OptionID, std::int32_t OptionLevel) {
    return OptionID > 0 && OptionLevel > 0 ? this->GetResource(OptionID) : nullptr;
  }
  static std::int32_t ValueAt(const Numbered<std::int32_t, 0, 4>& hundredths, std::int32_t level) {
    return level <= 5 ? hundredths[level - 1] / 100 : 0;
  }
};
