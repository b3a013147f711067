/*
 * Reads two tab-separated tables into maps and turns a record's name into example bytes by walking
 * its field types recursively. Maker carries the output and a running number through that walk,
 * which Example starts and which asks Fields for the parts of each record. A type is tried as a
 * number or text first, then as a container, then as a named layout and last as a record; a name
 * that fits none throws.
 */
#include "net/Layouts.h"

#include <algorithm>
#include <fstream>
#include <sstream>
#include <stdexcept>

namespace {
std::vector<std::vector<std::string>> Table(const std::string& name) {
  std::ifstream file(std::string(SOURCE_FOLDER) + "/tests/net/" + name);
  std::vector<std::vector<std::string>> rows;
  std::string line, cell;
  // Drops the heading line, so a missing file and one with nothing but headings both end in the
  // exception below.
  std::getline(file, line);
  while (std::getline(file, line)) {
    std::istringstream cells(line);
    rows.emplace_back();
    while (std::getline(cells, cell, '\t')) rows.back().push_back(cell);
  }
  if (rows.empty()) throw std::runtime_error("missing: " + name);
  return rows;
}

/// Types and texts that the table tells in words.
const std::map<std::string, std::string> inWords = {
    {"i32 count, then count x (i32 key, i32 value)", "map<i32,i32>"},
    {"count x HeroReportData", "HeroReportData"},  // the example's count is 1
    {"count × SilverStoreData", "SilverStoreData"},
    {"4 x (i32 aSlotHeroHSN, i32 aSlotHeroPos)", "i32[8]"},
    {"2 x (i32 aSlotTowerID, i32 aSlotTowerPos)", "i32[4]"},
};
const std::map<std::string, std::string> texts = {
    {"heroScores", "1021|5400~1033|120~"}, {"deck list", "11~22~33~"}, {"(slot-order text)", "0|3~1|1"}};
}  // namespace

Layouts::Layouts() {
  // Rows are appended as they come and Make writes them in that order, so they must stand in wire
  // order. Column 1 is not read.
  for (const auto& row : Table("wire.tsv")) fields_[row.at(0)].emplace_back(row.at(2), row.at(3));
  for (const auto& row : Table("layouts.tsv")) layouts_[row.at(0)] = row.at(1);
}

const std::vector<Layouts::Field>& Layouts::Fields(const std::string& record) const {
  static const std::vector<Field> none;
  const auto at = fields_.find(record);
  return at == fields_.end() ? none : at->second;
}

struct Layouts::Maker {
  const Layouts& layouts;
  std::vector<std::uint8_t> bytes;
  std::uint32_t next = 1;

  // Lowest byte first: 258 in two bytes becomes 2, 1.
  void Number(std::uint32_t number, int size = 4) {
    for (int i = 0; i < size; ++i) bytes.push_back(static_cast<std::uint8_t>(number >> (8 * i)));
  }
  void Text(const std::string& text) {
    Number(static_cast<std::uint32_t>(text.size()), 2);
    for (const char letter : text) Number(static_cast<std::uint8_t>(letter), 2);
  }
  void Make(std::string type, const std::string& field = "") {
    if (const auto words = inWords.find(type); words != inWords.end()) type = words->second;
    // Has to precede the type checks: a count must be 1 to fit the single entry that follows, not
    // the next running number.
    if (field == "count" || field.starts_with("(sign")) return Number(1);
    if (type == "u8") return Number(next++ % 256, 1);
    if (type == "i32") return Number(next++);
    if (type == "str") return Text(texts.contains(field) ? texts.at(field) : "text " + std::to_string(next++));
    if (type.ends_with(']')) {
      // For "i32[8]" the bracket is at 3, stoi reads 8 and stops at the bracket's end, and "i32"
      // is made eight times.
      const std::size_t bracket = type.find('[');
      for (int left = std::stoi(type.substr(bracket + 1)); left > 0; --left) Make(type.substr(0, bracket));
    } else if (type.starts_with("list<")) {
      Number(1);
      Make(type.substr(5, type.size() - 6));
    } else if (type.starts_with("map<")) {
      // Splits at the first comma, so a value type may hold commas but a key type may not.
      const std::size_t comma = type.find(',');
      Number(2);
      for (int i = 0; i < 2; ++i) {
        Make(type.substr(4, comma - 4));
        Make(type.substr(comma + 1, type.size() - comma - 2));
      }
    } else if (const auto layout = layouts.layouts_.find(type); layout != layouts.layouts_.end()) {
      Make(layout->second);
    } else {
      const std::vector<Field>& fields = layouts.Fields(type);
      if (fields.empty()) throw std::runtime_error("no layout of " + type);
      for (const Field& inner : fields) Make(inner.second, inner.first);
    }
  }
};

std::vector<std::uint8_t> Layouts::Example(const std::string& record) const {
  Maker maker{*this, {}};
  maker.Make(record);
  return maker.bytes;
}
