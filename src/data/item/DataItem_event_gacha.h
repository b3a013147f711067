/*
 * Keeps the highest turn_index of the rows handed to OnRow, and goes back to 0 when the table is
 * cleared.
 */
#pragma once

#include <algorithm>

#include "data/rows/ItemRows.h"
#include "data/table/DesignTable.h"

/// Draws of events that go turn by turn: GetResource(turn, place).
class DataItem_event_gacha
    : public DesignTable<
          DataItem_event_gacha, stDataItem_event_gacha,
          TextKey<"{0:D2}_{1:D5}", &stDataItem_event_gacha::turn_index, &stDataItem_event_gacha::item_slot>> {
 public:
  std::int32_t GetLastTurnIndex() {
    // The maximum is gathered from rows, so reading it before loading would give 0.
    Load();
    return nLastTurnIndex;
  }

 private:
  void OnClear() override { nLastTurnIndex = 0; }
  void OnRow(const Row& row) override { nLastTurnIndex = std::max(nLastTurnIndex, row->excelData.turn_index); }
  std::int32_t nLastTurnIndex = 0;
};
