#pragma once

#include "data/rows/MainRows.h"
#include "data/table/TableBase.h"
#include "engine/base/OrderedMap.h"

/// Tuning values: limits, costs, times, factors, switches.
class DataMain_Config : public TableBase {
 public:
  static DataMain_Config* Instance();
  /// The value in the player's region; 0 when there is none.
  static double GetConfigValue(std::string_view sKey);
  /// Without its decimals, as counts, times and switches are compared.
  static std::int32_t GetConfigInt(std::string_view sKey);

 private:
  DataMain_Config() : TableBase(typeid(DataMain_Config), RowTypeOf<stResData_Config>(), OnLanguage::Keep) {}
  void Clear() override;
  void* NewRow() override;
  void KeepRow(int position) override;

  OrderedMap<std::string, double> DicResource;
  stResData_Config next_;
  double stResData_Config::* region_ = nullptr;
};
