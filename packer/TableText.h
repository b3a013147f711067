#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "Faults.h"
#include "data/rows/TableList.h"

/// The rows of one table, gathered from its text files; content/README.md explains how they are written.
class TableText {
 public:
  explicit TableText(const TableEntry& table) : table_(table) {}
  void Read(std::string_view text, const std::string& file, Faults& faults);
  /// Gives further columns to rows that have been read.
  void Complete(std::string_view text, const std::string& file, Faults& faults);
  /// The file that the game reads.
  std::string Pack() const;

  struct Cell {
    const Column* column;
    std::string json, plain;  // plain: for comparing keys
  };
  struct Rows {
    struct Told {
      std::size_t row;
      std::string place;  // file and line
    };
    std::vector<std::vector<Cell>> cells;
    std::map<std::string, Told> byKey;
  };

 private:
  const TableEntry& table_;
  Rows rows_;
};
