#pragma once

#include "data/rows/QuestRows.h"
#include "data/table/DesignTable.h"

/// Rewards of dispatch missions by the player's level in them, as the server reckons them.
class DataQuest_Request_Lv
    : public DesignTable<DataQuest_Request_Lv, stDataQuest_Request_Lv, RowKey<&stDataQuest_Request_Lv::p_request_lv>> {
};
