/*
 * Asks the player to confirm one donation and shows what it costs and earns. OnSet takes the row
 * data that the donation list passed along, and DrawItem fills the widgets from it without looking
 * anything up in the session again. The button only sends the request; the donation list handles
 * the answer.
 */
#include "modes/guild/donation/KxGamePopup_Guild_DonateReward.h"

#include "cards/item/SlotItemCard.h"
#include "data/guild/DataGuild_Guild_Donation.h"
#include "data/item/DataItem_Item.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "modes/common/ModeScreens.h"
#include "modes/guild/GuildRules.h"
#include "modes/guild/GuildText.h"
#include "modes/guild/donation/GuildDonationRowData.h"
#include "modes/versus/Showing.h"
#include "net/requests/GuildDungeon.h"
#include "ui/UiSetters.h"

using UtilFunction::SetUI_Text;

REGISTER_COMPONENT(KxGamePopup_Guild_DonateReward);

void KxGamePopup_Guild_DonateReward::Describe(Fields& f) {
  HeldPopup::Describe(f);
  FIELDS(f, titleText, itemName, itemCount, itemIcon, expCard, conquestCard, pointCard);
  CALLS(f, OnButton_BuyGuildDonation);
}

void KxGamePopup_Guild_DonateReward::OnButton_BuyGuildDonation() {
  // Only the index of the donation is sent, not the item or count shown here.
  if (rowData) Net::SendPacket_BuyGuildDonation(rowData->guild_DonationData->excelData.donation_index);
}

void KxGamePopup_Guild_DonateReward::OnSet(const Value& data) {
  HeldPopup::OnSet(data);
  rowData = Versus::RecordOf<GuildDonationRowData>(this, data);
  // Has to return before DrawItem, which uses rowData without a check.
  if (!rowData) return CloseThis();
  DrawItem();
}

void KxGamePopup_Guild_DonateReward::DrawItem() {
  const auto& donation = rowData->guild_DonationData->excelData;
  SetUI_Text(titleText, ResManagerMessage::GetMsg(GuildText::confirmDonation, rowData->strTypeName));
  Versus::ShowItemIcon(itemIcon, rowData->ItemID());
  // Only materials are named; for other kinds the text is emptied. The item is tested too, because
  // it is null once nothing more can be given.
  SetUI_Text(itemName,
             rowData->IsOfMaterials() && rowData->guild_ItemData ? rowData->guild_ItemData->excelData.name : "");
  SetUI_Text(itemCount, rowData->CountText());
  ModeScreens::ShowItem(expCard, GuildRules::GuildExp, donation.donation_reward_gexp);
  ModeScreens::ShowItem(conquestCard, GuildRules::ConquestPoint, donation.donation_reward_cp);
  ModeScreens::ShowItem(pointCard, GuildRules::GuildPoint, donation.donation_reward_gp);
}
