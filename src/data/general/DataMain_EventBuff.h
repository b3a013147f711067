#pragma once

#include "data/rows/MainRows.h"
#include "data/table/DesignTable.h"

/// Gifts of events that hold for a time, such as more experience.
class DataMain_EventBuff
    : public DesignTable<DataMain_EventBuff, stResData_EventBuff, RowKey<&stResData_EventBuff::Index>> {};
