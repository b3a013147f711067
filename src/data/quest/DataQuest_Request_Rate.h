#pragma once

#include "data/rows/QuestRows.h"
#include "data/table/DesignTable.h"

/// Which groups of dispatch missions come up, and how often.
class DataQuest_Request_Rate
    : public DesignTable<
          DataQuest_Request_Rate, stDataQuest_Request_Rate,
          TextKey<"{0:D6}_{1:D2}", &stDataQuest_Request_Rate::random_group, &stDataQuest_Request_Rate::index>> {};
