#pragma once

#include <string>
#include <vector>

#include "data/rows/StageRows.h"
#include "data/table/DesignTable.h"
#include "engine/base/Math.h"

struct DataTheme_MapThemeRow : TableRow<stDataTheme_MapTheme> {
  /// Names of the pieces for edges of one to four cells; no lists at all when the map has no edges.
  using Pieces = std::vector<std::vector<std::string>>;
  Color mapAmbientColor;
  Pieces listMapSideC, listMapSideS, listMapTopC, listMapTopS;
  void Init_Editor_LoadRow();
};

/// How battle maps look: light, ground, and the pieces of their edges.
class DataTheme_MapTheme
    : public DesignTable<DataTheme_MapTheme, DataTheme_MapThemeRow, RowKey<&stDataTheme_MapTheme::Index>> {};
