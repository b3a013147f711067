#pragma once

#include <cstdint>
#include <string>

#include "engine/base/Value.h"

struct DataGuild_Guild_DonationRow;
struct DataItem_ItemRow;

/// A kind of donation as it stands for the player today.
struct GuildDonationRowData {
  static constexpr std::int32_t materials = 2;  // the kind that shows how many the player has

  /// `made`: how many of this kind were given before.
  GuildDonationRowData(const Ptr<const DataGuild_Guild_DonationRow>& row, std::int32_t made);
  static std::string NameOfKind(std::int32_t donationType);
  std::int32_t ItemID() const;
  bool IsOfMaterials() const;
  std::string CountText() const;

  std::string strTypeName;
  Ptr<const DataGuild_Guild_DonationRow> guild_DonationData;
  Ptr<const DataItem_ItemRow> guild_ItemData;  // what it asks for next; none: nothing more today
  std::int32_t matCount = 0, invenAmount = 0;
};
