#pragma once

#include "data/rows/MainRows.h"
#include "data/table/DesignTable.h"

/// Items whose gain is told in the chat, from which number on.
class DataMain_Chat_JackpotNoti : public DesignTable<DataMain_Chat_JackpotNoti, stResData_Chat_JackpotNoti,
                                                     RowKey<&stResData_Chat_JackpotNoti::jackpot_item_id>> {};
