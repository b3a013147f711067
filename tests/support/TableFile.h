#pragma once

#include <initializer_list>
#include <string>
#include <string_view>
#include <utility>

#include "data/resources/TextAssets.h"
#include "data/table/TableBase.h"
#include "engine/base/Format.h"

/// Puts a table's file in place as long as it lives, on the real road: packed, found, inflated, parsed.
///
///   TableFile grades("DataMain_Grade", R"([{"Grade":1,"Price":500}])");
///   EXPECT_EQ(DataMain_Grade::Instance()->GetResource(1)->excelData.Price, 500);
///
/// Texts: TableFile("MessageData_StringTable", R"([{"StringKey":"1","English":"OK"}])").
class TableFile {
 public:
  TableFile(std::string table, std::string_view json) : TableFile(std::move(table), Deflate(json), 0) {}
  /// As the file is: to try damaged ones.
  static TableFile Raw(std::string table, std::string bytes) {
    return TableFile(std::move(table), std::move(bytes), 0);
  }
  ~TableFile() { Put(""); }
  TableFile(const TableFile&) = delete;
  TableFile& operator=(const TableFile&) = delete;

 private:
  TableFile(std::string table, std::string bytes, int) : name_(std::move(table) + "_za") { Put(std::move(bytes)); }
  void Put(std::string bytes) const {
    TextAssets::Replace(name_, std::move(bytes));
    TableBase::ForgetAll();
  }
  std::string name_;
};

/// Tuning values in all regions: ConfigValues values({{"c_ap_recover", 300}});
struct ConfigValues : TableFile {
  ConfigValues(std::initializer_list<std::pair<const char*, double>> values)
      : TableFile("DataMain_Config", Rows(values)) {}

 private:
  static std::string Rows(std::initializer_list<std::pair<const char*, double>> values) {
    std::string rows;
    for (const auto& [key, value] : values)
      rows += Format(R"({0}{{"IndexKey":"{1}","config_kr":{2},"config_jp":{2},"config_tw":{2}}})",
                     rows.empty() ? "" : ",", key, value);
    return "[" + rows + "]";
  }
};
