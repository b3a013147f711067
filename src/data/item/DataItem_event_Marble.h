#pragma once

#include <algorithm>

#include "data/rows/ItemRows.h"
#include "data/table/DesignTable.h"

enum class eMarbleSlotType : std::int32_t {
  StartSlot = 0,
  NormalSlot = 1,
  BackSlot = 2,
  JumpStartSlot = 3,
  JumpDestSlot = 4,
  RestartSlot = 5,
  FinishSlot = 6,
};

/// Boards of the dice event, a row for each field. After the last board the first one follows again.
class DataItem_event_Marble
    : public DesignTable<
          DataItem_event_Marble, stDataItem_event_Marble,
          TextKey<"{0:D2}_{1:D5}", &stDataItem_event_Marble::Set_Index, &stDataItem_event_Marble::Slot_number>> {
 public:
  using eMarbleSlotType = ::eMarbleSlotType;
  std::int32_t nLastSetIndex = 0;  // 0 until the table is in use

  Row GetResource(std::int32_t SetIndex, std::int32_t SlotNumber) {
    Load();
    if (nLastSetIndex > 0 && SetIndex > nLastSetIndex) SetIndex = (SetIndex - 1) % nLastSetIndex + 1;
    return DesignTable::GetResource(SetIndex, SlotNumber);
  }

 private:
  void OnClear() override { nLastSetIndex = 0; }
  void OnRow(const Row& row) override { nLastSetIndex = std::max(nLastSetIndex, row->excelData.Set_Index); }
};
