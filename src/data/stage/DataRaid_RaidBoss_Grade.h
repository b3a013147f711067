#pragma once

#include "data/rows/GuildRows.h"
#include "data/table/DesignTable.h"

/// Grades of a raid's result, by the kind of boss: score, rewards. GetResource(grade, type) or GetResource("3_2").
class DataRaid_RaidBoss_Grade
    : public DesignTable<DataRaid_RaidBoss_Grade, stDataRaid_RaidBoss_Grade,
                         TextKey<"{0:D}_{1:D}", &stDataRaid_RaidBoss_Grade::raidboss_grade_index,
                                 &stDataRaid_RaidBoss_Grade::raidboss_type>> {};
