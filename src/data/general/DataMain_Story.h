#pragma once

#include "data/rows/MainRows.h"
#include "data/table/DesignTable.h"

/// Lines of story scenes. `link` names the next one.
class DataMain_Story : public DesignTable<DataMain_Story, stResData_Story, RowKey<&stResData_Story::index>,
                                          TableBase::OnLanguage::Reload> {};
