/*
 * Gives a donation row its required items and their counts as two lists with places 0 to 2.
 */
#pragma once

#include "data/rows/GuildRows.h"
#include "data/table/DesignTable.h"

struct DataGuild_Guild_DonationRow : TableRow<stDataGuild_Guild_Donation> {
  // Both are filled by Init_Editor_LoadRow and share their index: the count at place 1 belongs to
  // the item at place 1.
  Numbered<std::int32_t, 0, 2> listRequireItem, listRequireCount;  // 0: none
  void Init_Editor_LoadRow() {
    listRequireItem = excelData.donation_require_item.FromZero();
    listRequireCount = excelData.donation_require_count.FromZero();
  }
};

/// What can be donated to a guild, and what that earns.
class DataGuild_Guild_Donation : public DesignTable<DataGuild_Guild_Donation, DataGuild_Guild_DonationRow,
                                                    RowKey<&stDataGuild_Guild_Donation::donation_index>> {};
