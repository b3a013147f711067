#pragma once

#include "data/general/ForbiddenWords.h"
#include "data/rows/MainRows.h"

/// Words that names of players and guilds may not contain.
class DataMain_Forbiddenid : public ForbiddenWords<DataMain_Forbiddenid, stResData_Forbiddenid> {};
