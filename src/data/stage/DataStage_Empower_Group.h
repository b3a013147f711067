#pragma once

#include "data/rows/StageRows.h"
#include "data/table/DesignTable.h"

/// Groups of empower cards, such as those of a tower floor.
class DataStage_Empower_Group
    : public DesignTable<DataStage_Empower_Group, stResData_Empower_Group, RowKey<&stResData_Empower_Group::index>,
                         TableBase::OnLanguage::Reload> {
 public:
  /// The rows of a group.
  const Index& GetMultiKeyEnumerator(std::int32_t originKey) {
    Load();
    return DicMultiKeyResource.GetResEnumerator(originKey);
  }

 private:
  void OnClear() override { DicMultiKeyResource.Clear(); }
  void OnRow(const Row& row) override {
    DicMultiKeyResource[row->excelData.group_index].Add(row->excelData.index, row);
  }
  void OnDuplicate(const Row& row) override { OnRow(row); }  // its group may lack it
  MultiKeyDictionary<std::int32_t, std::int32_t, Row> DicMultiKeyResource;
};
