#pragma once

#include <map>
#include <string>
#include <string_view>

#include "Faults.h"
#include "data/rows/TableList.h"

/// The rows of one table, gathered from its text files; content/README.md explains how they are written.
class TableText {
 public:
  explicit TableText(const TableEntry& table) : table_(table) {}
  void Read(std::string_view text, const std::string& file, Faults& faults);
  /// The file that the game reads.
  std::string Pack() const;

 private:
  const TableEntry& table_;
  std::string rows_;                         // as JSON, with commas between them
  std::map<std::string, std::string> keys_;  // → where each was told first
};
