#pragma once

#include "data/general/ForbiddenWords.h"
#include "data/rows/MainRows.h"

/// Words that messages may not contain.
class DataMain_Forbiddenmsg : public ForbiddenWords<DataMain_Forbiddenmsg, stResData_Forbiddenmsg> {};
