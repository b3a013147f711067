#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "data/table/Numbered.h"
#include "engine/base/Describe.h"

/// Where a column of a file goes within its record.
struct Column {
  enum class Kind : std::uint8_t { Int, Float, Double, Flag, Text };
  std::string name;
  Kind kind;
  std::uint32_t offset;
};

/// The columns of one kind of record.
struct RowType {
  std::vector<Column> columns;
  /// Null when there is none of that name; letter case counts. The search begins at `guess`.
  const Column* Find(std::string_view name, std::size_t guess = 0) const;
};

/// Collects the column list of a record, told once in its source file:
///   void stResData_Awaken::columns(Columns& c) {
///     COLUMNS(c, awakenid, awaken_silver);  // members called as their columns
///     c("material_#", material);          // numbered ones: each # stands for one digit of the number at least
///   }
class Columns {
 public:
  Columns(const void* record, RowType& type) : record_(static_cast<const char*>(record)), type_(type) {}
  Columns& operator()(std::string_view name, const std::int32_t& at) { return Add(name, Column::Kind::Int, &at); }
  Columns& operator()(std::string_view name, const float& at) { return Add(name, Column::Kind::Float, &at); }
  Columns& operator()(std::string_view name, const double& at) { return Add(name, Column::Kind::Double, &at); }
  Columns& operator()(std::string_view name, const bool& at) { return Add(name, Column::Kind::Flag, &at); }
  Columns& operator()(std::string_view name, const std::string& at) { return Add(name, Column::Kind::Text, &at); }
  template <class T, int First, int Last>
  Columns& operator()(std::string_view pattern, const Numbered<T, First, Last>& run) {
    for (int number = First; number <= Last; ++number) (*this)(NameOf(pattern, number), run[number]);
    return *this;
  }

 private:
  Columns& Add(std::string_view name, Column::Kind kind, const void* at);
  static std::string NameOf(std::string_view pattern, int number);
  const char* record_;
  RowType& type_;
};

#define COLUMNS(c, ...) DESCRIBE_EACH(DESCRIBE_FIELD, c, __VA_ARGS__)

template <class Record>
const RowType& RowTypeOf() {
  static const RowType type = [] {
    Record sample;
    RowType made;
    Columns columns(&sample, made);
    sample.columns(columns);
    return made;
  }();
  return type;
}
