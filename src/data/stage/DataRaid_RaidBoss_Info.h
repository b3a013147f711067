#pragma once

#include "data/rows/GuildRows.h"
#include "data/table/DesignTable.h"

/// How the parts of a raid's boss fight: GetResource(stage, slot, pattern) or GetResource("1_4_2").
class DataRaid_RaidBoss_Info
    : public DesignTable<
          DataRaid_RaidBoss_Info, stDataRaid_RaidBoss_Info,
          TextKey<"{0:D}_{1:D}_{2:D}", &stDataRaid_RaidBoss_Info::raidboss_info_stage,
                  &stDataRaid_RaidBoss_Info::raidboss_info_slot, &stDataRaid_RaidBoss_Info::raidboss_info_pattern>> {};
