/*
 * Fills one card of the donation log from a record: who gave, how long ago, of what kind and which
 * item. The record is kept, because a later tap uses it to ask the server for the giver's details.
 * SetCardData therefore has to come before OnClickSlotCard.
 */
#include "modes/guild/donation/SlotGuildDonateCard.h"

#include <cstdint>

#include "core/log/Log.h"
#include "data/guild/DataGuild_Guild_Donation.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "modes/guild/GuildText.h"
#include "modes/guild/donation/GuildDonationRowData.h"
#include "modes/versus/Showing.h"
#include "net/records/Guild.h"
#include "net/requests/Friend.h"
#include "net/session/Calendar.h"
#include "ui/Presentation.h"
#include "ui/UiSetters.h"

using UtilFunction::GetLastTimeStr, UtilFunction::GetNumberComma, UtilFunction::LogError,
    UtilFunction::SetUITween_ResetPlay, UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_Text;

REGISTER_COMPONENT(SlotGuildDonateCard);

void SlotGuildDonateCard::Describe(Fields& f) {
  FIELDS(f, donorName, lastTime, typeText, itemCount, itemIcon, highlight);
  CALLS(f, OnClickSlotCard);
}

void SlotGuildDonateCard::SetCardData(const Ptr<GuildBuyDonationData>& donation, bool isItemEffect) {
  friendData = donation;
  SetUI_Text(donorName, donation->Name);
  SetUI_Text(lastTime, GetLastTimeStr(Versus::SecondsSince(donation->BuyTime)));
  SetUI_Text(typeText,
             ResManagerMessage::GetMsg(GuildText::donated, GuildDonationRowData::NameOfKind(donation->DonationGrade)));
  SetUI_ActiveSelf(highlight, isItemEffect);
  if (isItemEffect) SetUITween_ResetPlay(highlight);

  const auto row = DataGuild_Guild_Donation::Instance()->GetResource(donation->DonationIndex);
  if (!row)
    LogError(Format("*** Error SlotGuildDonateCard::SetShowData(), DonationIndex={0}", donation->DonationIndex));
  // A DonationIndex without a data row leaves this null. The item then counts as 0 and the count
  // text is emptied, while the name, time and kind set above stay on the card.
  const auto given = row ? Make<GuildDonationRowData>(row, donation->DonationBuyCount) : nullptr;
  const std::int32_t item = given ? given->ItemID() : 0;
  Versus::ShowItemIcon(itemIcon, item);
  SetUI_Text(itemCount, item > 0 ? GetNumberComma(given->matCount) : "");
}

void SlotGuildDonateCard::OnClickSlotCard() {
  // A giver's CSN has to be 1 or more for a request; with 0 the tap does nothing.
  if (friendData->BuyCSN >= 1) Net::SendPacket_OtherUserDetailInfo(friendData->BuyCSN, friendData->Name);
}
