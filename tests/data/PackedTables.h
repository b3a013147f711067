#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Json.h"

/// The rows of the game's own tables as they are packed, for checks that concern them all.
class PackedTables {
 public:
  /// Empty, when the content has no such table yet.
  const std::vector<Json>& Rows(const std::string& table);
  bool Has(const std::string& table) { return !Rows(table).empty(); }
  /// By the table's key columns; several are joined by a blank. None: no such row.
  const Json& Row(const std::string& table, const std::string& key);
  static std::string KeyOf(const std::string& table, const Json& row);

 private:
  struct Table {
    std::vector<Json> rows;
    std::map<std::string, int> places;
  };
  const Table& Open(const std::string& table);
  std::map<std::string, Table> tables_;
};
