#pragma once

#include "data/rows/MainRows.h"
#include "data/table/DesignTable.h"

/// What beating a unit of a level yields, and what enemies of that level have on top of their stats.
class DataMain_HeroRewardExp
    : public DesignTable<DataMain_HeroRewardExp, stResData_HeroRewardExp, RowKey<&stResData_HeroRewardExp::Level>> {};
