/*
 * Turns the text of a pattern into a list of cells when the row is loaded. For one band of ids the
 * text names the cells to leave out, and the list is turned round.
 */
#include "data/hero/DataHero_TargetRange.h"

#include <algorithm>

#include "engine/base/Format.h"
#include "engine/base/Log.h"

namespace {
/// "0|0|1|0": pairs of column and row. An odd count gives no cells.
bool ReadOffsets(std::string_view text, std::vector<stTargetOffset>& offsets) {
  const std::vector<std::string_view> parts = Split(text, '|');
  // True, so the caller logs no warning and the list stays empty.
  if (parts.size() % 2 != 0) return true;
  for (std::size_t i = 0; i < parts.size(); i += 2) {
    stTargetOffset& offset = offsets.emplace_back();
    // The cell is already in the list when a number fails to parse, which is why the caller clears
    // the list.
    if (!ParseInt(parts[i], offset.drawOffsetX) || !ParseInt(parts[i + 1], offset.drawOffsetY)) return false;
  }
  return true;
}

/// All cells of a square around the centre but the ones named.
std::vector<stTargetOffset> AllBut(const std::vector<stTargetOffset>& named) {
  // The square is 21 by 21, or 441 cells; naming just 0|0 leaves 440.
  constexpr int reach = 10;
  std::vector<stTargetOffset> offsets;
  for (int x = -reach; x <= reach; ++x)
    for (int y = -reach; y <= reach; ++y)
      if (std::find(named.begin(), named.end(), stTargetOffset{x, y}) == named.end()) offsets.push_back({x, y});
  return offsets;
}
}  // namespace

void DataHero_TargetRangeRow::Init_Editor_LoadRow() {
  if (!ReadOffsets(excelData.target_hex, listTargetOffset)) {
    Log::Warning(Format("*** Warning DataHero_TargetRange id={0} target_hex={1}", excelData.id, excelData.target_hex));
    listTargetOffset.clear();
    return;
  }
  // Both ends belong to the band. An empty list stays empty here and does not become the full
  // square.
  const bool namesWhatIsLeftOut = excelData.id >= 50000 && excelData.id <= 51000;
  if (namesWhatIsLeftOut && !listTargetOffset.empty()) listTargetOffset = AllBut(listTargetOffset);
}
