/*
 * Prepares a map theme's row: the ambient colour from its hex text, and lists of piece names from
 * columns with one name a line.
 */
#include "data/stage/DataTheme_MapTheme.h"

#include "core/HexColor.h"
#include "engine/base/Format.h"

namespace {
std::vector<std::string> Lines(std::string_view text) {
  std::vector<std::string> lines;
  for (std::string_view line : Split(text, '\n')) {
    if (line.ends_with('\r')) line.remove_suffix(1);
    // Blank lines are dropped, but an empty column still gives an empty list, so position 0 stays
    // one cell and position 3 four.
    if (!line.empty()) lines.emplace_back(line);
  }
  return lines;
}

DataTheme_MapThemeRow::Pieces PiecesOf(const Numbered<std::string, 1, 4>& columns) {
  DataTheme_MapThemeRow::Pieces pieces;
  for (const std::string& column : columns) pieces.push_back(Lines(column));
  return pieces;
}
}  // namespace

void DataTheme_MapThemeRow::Init_Editor_LoadRow() {
  mapAmbientColor = UtilFunction::HexToColor(excelData.map_ambient_color);
  // The first side column decides for all four lists.
  if (excelData.map_side_c[1].empty()) return;
  listMapSideC = PiecesOf(excelData.map_side_c);
  listMapSideS = PiecesOf(excelData.map_side_s);
  listMapTopC = PiecesOf(excelData.map_top_c);
  listMapTopS = PiecesOf(excelData.map_top_s);
}
