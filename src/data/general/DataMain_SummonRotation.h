#pragma once

#include "data/rows/MainRows.h"
#include "data/table/DesignTable.h"

/// Summons that change by the clock: the entries of each, in turn, with `Order` 0 to N - 1.
class DataMain_SummonRotation
    : public DesignTable<DataMain_SummonRotation, stResData_SummonRotation,
                         TextKey<"{0:D3}_{1:D3}", &stResData_SummonRotation::ID, &stResData_SummonRotation::Order>,
                         TableBase::OnLanguage::Reload> {
 public:
  Row GetResource(std::int32_t nID) { return GetResource(nID, GetOrderNumber(nID)); }  // the one whose turn it is
  Row GetResource(std::int32_t nID, std::int32_t nOrder) { return DesignTable::GetResource(nID, nOrder); }
  std::int32_t GetOrderCount(std::int32_t nID);
  std::int32_t GetOrderNumber(std::int32_t nID);
  /// Seconds until the next change.
  static std::int32_t GetRemainTime();

 private:
  void OnClear() override { dOrderCount.Clear(); }
  void OnRow(const Row& row) override { ++dOrderCount[row->excelData.ID]; }
  OrderedMap<std::int32_t, std::int32_t> dOrderCount;
};
