/*
 * Reads a drawn map and writes one row of text for each cell. Lines such as "T = tree" are set
 * aside as scenery, and the others wait until all are read, since a row's number depends on their
 * count and a sign may be explained below its use. Faults are reported without stopping.
 */
#include "MapText.h"

#include <map>
#include <sstream>
#include <vector>

namespace {
struct Line {
  std::vector<std::string> cells;
  int number;
};

/// tiletype, objecttype and objecttype_param; empty when the sign says nothing.
std::string CellOf(const std::string& sign, const std::map<std::string, std::string>& scenery) {
  // Scenery comes first, so a map can give a built-in sign another meaning.
  if (const auto piece = scenery.find(sign); piece != scenery.end()) return "3 deco " + piece->second;
  if (sign == "10" || sign == "11") return "1 player " + sign;
  if (sign.size() != 1) return {};
  const char c = sign[0];
  if (c == '.') return "1 used";
  if (c == '~') return "2 used";
  if (c == '-') return "0 none";
  if (c >= '1' && c <= '9') return std::string("1 player ") + c;
  if (c >= 'a' && c <= 'k') return "1 enemy " + std::to_string(c - 'a' + 1);
  return {};
}
}  // namespace

std::string RowsOfMap(std::string_view drawing, const std::string& file, Faults& faults) {
  std::istringstream text{std::string(drawing)};
  std::vector<Line> lines;
  std::map<std::string, std::string> scenery;
  std::string written;
  for (int number = 1; std::getline(text, written); ++number) {
    std::istringstream words(written);
    Line line{{}, number};
    // A word that begins with # ends the line's cells.
    for (std::string word; words >> word && word[0] != '#';) line.cells.push_back(word);
    if (line.cells.size() == 3 && line.cells[1] == "=")
      scenery[line.cells[0]] = line.cells[2];
    else if (!line.cells.empty())
      lines.push_back(std::move(line));
  }

  std::string rows = "[posx posy tiletype objecttype objecttype_param]\n";
  for (std::size_t i = 0; i < lines.size(); ++i) {
    const Line& line = lines[i];
    if (line.cells.size() != lines[0].cells.size())
      faults.Add(file, line.number, "has another count of cells than the first row");
    // The lines "1 ." and "~ c" give "0 1 1 player 1", "1 1 1 used", "0 0 2 used" and "1 0 1 enemy
    // 3".
    for (std::size_t x = 0; x < line.cells.size(); ++x) {
      const std::string cell = CellOf(line.cells[x], scenery);
      if (cell.empty()) faults.Add(file, line.number, "\"" + line.cells[x] + "\" is no cell");
      // The first line is the northernmost row, the one with the highest number.
      rows += std::to_string(x) + ' ' + std::to_string(lines.size() - 1 - i) + ' ' + cell + '\n';
    }
  }
  return rows;
}
