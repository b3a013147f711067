#pragma once

#include <string_view>
#include <vector>

#include "data/table/Columns.h"

/// Every table that has a file, for the packer and for checks over the whole content.
struct TableEntry {
  std::string_view name;
  const RowType& type;
  std::vector<std::string_view> key;  // columns that no two rows may share; none: rows of one key belong together
};
const std::vector<TableEntry>& TableList();
const TableEntry* FindTable(std::string_view name);
