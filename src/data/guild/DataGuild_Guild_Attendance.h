#pragma once

#include "data/rows/GuildRows.h"
#include "data/table/DesignTable.h"

/// What attendance earns, by the number of members who came.
class DataGuild_Guild_Attendance : public DesignTable<DataGuild_Guild_Attendance, stDataGuild_Guild_Attendance,
                                                      RowKey<&stDataGuild_Guild_Attendance::attendance_index>> {};
