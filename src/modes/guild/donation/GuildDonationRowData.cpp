/*
 * Works out what a kind of donation asks for next, given how often it was made. The constructor
 * picks the item and count of that step and notes how many the player holds; the other methods
 * only read this. The held amount is a snapshot, so the data must be built again after the
 * inventory changes.
 */
#include "modes/guild/donation/GuildDonationRowData.h"

#include "data/guild/DataGuild_Guild_Donation.h"
#include "data/item/DataItem_Item.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/base/Format.h"
#include "modes/guild/GuildText.h"
#include "net/records/Inventory.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"

using NetworkModule::UserData;
using UtilFunction::GetNumberComma;

GuildDonationRowData::GuildDonationRowData(const Ptr<const DataGuild_Guild_DonationRow>& row, std::int32_t made)
    : guild_DonationData(row) {
  constexpr std::int32_t steps = 3;
  strTypeName = NameOfKind(row->excelData.donation_type);
  // The count doubles as the index of the next step: after 1 donation, entry 1 of both lists
  // applies. From 3 on there is no step left, so the item stays null and the counts 0.
  if (made < 0 || made >= steps) return;
  guild_ItemData = DataItem_Item::Instance()->GetResource(row->listRequireItem[made]);
  if (!guild_ItemData) return;
  matCount = row->listRequireCount[made];
  // Without an inventory entry the amount stays 0.
  if (const auto held = UserData::dInventoryDatas->GetDataByItemID(ItemID())) invenAmount = held->Amount;
}

std::string GuildDonationRowData::NameOfKind(std::int32_t donationType) {
  constexpr std::int32_t crystals = 3;
  // Any type other than 2 and 3 gets the small name.
  return ResManagerMessage::GetMsg(donationType == crystals    ? GuildText::largeDonation
                                   : donationType == materials ? GuildText::mediumDonation
                                                               : GuildText::smallDonation);
}

std::int32_t GuildDonationRowData::ItemID() const { return guild_ItemData ? guild_ItemData->excelData.index : 0; }

bool GuildDonationRowData::IsOfMaterials() const { return guild_DonationData->excelData.donation_type == materials; }

std::string GuildDonationRowData::CountText() const {
  // With 3 held and 10 needed, materials read "3/10"; other kinds show just the needed count.
  return IsOfMaterials() ? Format("{0}/{1}", invenAmount, matCount) : GetNumberComma(matCount);
}
