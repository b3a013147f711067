#pragma once

#include <vector>

#include "data/rows/HeroRows.h"
#include "data/table/DesignTable.h"

/// A cell of a pattern, as columns and rows from its centre when that stands in an even row.
struct stTargetOffset {
  std::int32_t drawOffsetX = 0, drawOffsetY = 0;
  friend bool operator==(const stTargetOffset&, const stTargetOffset&) = default;
};

struct DataHero_TargetRangeRow : TableRow<stResData_TargetRange> {
  std::vector<stTargetOffset> listTargetOffset;
  void Init_Editor_LoadRow();
};

/// The cells that a skill covers around its target: by range code and, for patterns that turn with the direction, by
/// the target's place as seen from the attacker.
class DataHero_TargetRange
    : public DesignTable<DataHero_TargetRange, DataHero_TargetRangeRow,
                         TextKey<"{0:D3}_{1:D3}_{2:D3}", &stResData_TargetRange::id, &stResData_TargetRange::offset_x,
                                 &stResData_TargetRange::offset_y>> {};
