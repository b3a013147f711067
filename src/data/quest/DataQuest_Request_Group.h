#pragma once

#include "data/rows/QuestRows.h"
#include "data/table/DesignTable.h"

/// Which dispatch missions a group draws from, and how often.
class DataQuest_Request_Group
    : public DesignTable<
          DataQuest_Request_Group, stDataQuest_Request_Group,
          TextKey<"{0:D6}_{1:D2}", &stDataQuest_Request_Group::random_group, &stDataQuest_Request_Group::index>> {};
