#pragma once

#include <vector>

#include "data/rows/ItemRows.h"
#include "data/table/DesignTable.h"

/// What stages, summons and boxes can give. Only groups that are shown to players are kept: summons (up to
/// nMaxGachaGroup), 600001 to 699999 and 1100001 to 1309999.
class DataItem_Itemdrop
    : public DesignTable<
          DataItem_Itemdrop, stDataItem_Itemdrop,
          TextKey<"{0:D6}_{1:D2}", &stDataItem_Itemdrop::reward_group, &stDataItem_Itemdrop::reward_num>> {
 public:
  std::int32_t nMaxGachaGroup = 200;

  Row GetResource(std::int32_t ID, std::int32_t group) { return DesignTable::GetResource(group, ID); }
  /// All of a group.
  std::vector<Row> GetResources(std::int32_t reward_group) {
    std::vector<Row> rows;
    for (const auto& [key, row] : GetResEnumerator())
      if (row->excelData.reward_group == reward_group) rows.push_back(row);
    return rows;
  }

 private:
  bool Accept(groupData& row) override {
    const std::int32_t group = row.excelData.reward_group;
    return group <= nMaxGachaGroup || (group >= 600001 && group <= 699999) || (group >= 1100001 && group <= 1309999);
  }
};
