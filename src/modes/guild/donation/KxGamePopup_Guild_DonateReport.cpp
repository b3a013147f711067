/*
 * Runs the donation popup: the player's money, the shop rows and the report of the guild's
 * donations. InitDraw redraws all three from the session data, and it runs when the popup is set,
 * through the callbacks from DrawLater, and after a donation. A click on a row opens the popup
 * that confirms it, handing over that row's data. The result comes back as a guild event, not as a
 * return value, so this popup listens for it from OnEnable on.
 */
#include "modes/guild/donation/KxGamePopup_Guild_DonateReport.h"

#include <algorithm>

#include "core/Saturated.h"
#include "core/log/Log.h"
#include "data/general/DataMain_Config.h"
#include "data/guild/DataGuild_Guild_Donation.h"
#include "data/item/DataItem_Item.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "modes/guild/GuildRules.h"
#include "modes/guild/GuildText.h"
#include "modes/guild/donation/GuildDonateReport.h"
#include "modes/guild/donation/GuildDonationRowData.h"
#include "modes/versus/Showing.h"
#include "net/records/Guild.h"
#include "net/records/Inventory.h"
#include "net/records/RewardShowData.h"
#include "net/session/UserData.h"
#include "net/wire/PacketProtocol.h"
#include "ui/UiSetters.h"
#include "ui/stack/Screens.h"

using NetworkModule::UserData;
using UtilFunction::LogComponentName, UtilFunction::LogError, UtilFunction::SetUI_ActiveSelf,
    UtilFunction::SetUI_ButtonInteractable, UtilFunction::SetUI_Text, UtilFunction::SetUI_TextNumber;

REGISTER_COMPONENT(KxGamePopup_Guild_DonateReport);

void KxGamePopup_Guild_DonateReport::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, listRowData, donateReport, cashText, silverText, todayText);
  CALLS(f, OnClickDonateButton, OnClickAwakenResourceList, OnClickClose);
}

// The row's data isn't among the fields, because Draw_DonateShop builds it on each draw.
void KxGamePopup_Guild_DonateReport::DonationRow::Describe(Fields& f) {
  FIELDS(f, shop_panel, Require_Disable, shop_title, reward_gexp, reward_gp, reward_cp, require_count, ItemDesc_Text,
         Require_Button, require_item);
}

void KxGamePopup_Guild_DonateReport::OnClickDonateButton(std::int32_t nType) {
  // The number is the row's position in listRowData, not a donation type. Values outside the list
  // are ignored.
  if (nType >= 0 && nType < std::ssize(listRowData))
    Screens::PopUp("KxGamePopup_Guild_DonateReward", Value::List{listRowData[nType].data});
}

void KxGamePopup_Guild_DonateReport::OnClickAwakenResourceList() {
  // The other popup gets a redraw without the effect as its callback, since no donation was made
  // there.
  Screens::PopUp("KxGamePopup_AwakenResourceList", {}, {}, DrawLater(false));
}

void KxGamePopup_Guild_DonateReport::OnSet(const Value& data) {
  RvController::OnSet(data);
  InitDraw(false);
}

void KxGamePopup_Guild_DonateReport::OnEnable() {
  RvController::OnEnable();
  Listen(UtilEventManager::checkEventGuild, &KxGamePopup_Guild_DonateReport::HandleManagerCheckEventGuild);
}

void KxGamePopup_Guild_DonateReport::InitDraw(bool isEffect) {
  SetUI_TextNumber(cashText, UserData::myUserInfo->MyPoint_Cash());
  SetUI_TextNumber(silverText, UserData::myUserInfo->MyPoint_Silver());
  donateReport->MakeItemList(isEffect);
  Draw_DonateShop();
}

void KxGamePopup_Guild_DonateReport::Draw_DonateShop() {
  const std::int32_t limit = DataMain_Config::GetConfigInt("c_guild_donation_total_limit");
  std::int64_t total = 0;
  std::size_t filled = 0;
  // Cleared first, so that rows which get no donation below are hidden instead of showing the
  // previous draw.
  for (DonationRow& row : listRowData) row.data = nullptr;
  for (const auto& [kind, made] : UserData::mMyGuildDonationShopDatas->Datas) {
    // There are only as many rows as the popup was laid out with; kinds beyond them aren't shown.
    if (filled == listRowData.size()) break;
    const auto donation = DataGuild_Guild_Donation::Instance()->GetResource(made->DonationIndex);
    // A kind missing from the table is logged and skipped before a row is taken, so no gap appears
    // between the panels.
    if (!donation) {
      LogError(Format("*** Error {0}::Draw_DonateShop(), index={1}", LogComponentName(this), made->DonationIndex));
      continue;
    }
    const auto data = listRowData[filled++].data = Make<GuildDonationRowData>(donation, made->DonationBuyCount);
    // At the limit for one kind the item is dropped, even if the table has a further step. DrawRow
    // takes a missing item to mean that the kind is closed.
    if (made->DonationBuyCount >= DataMain_Config::GetConfigInt("c_guild_donation_single_limit"))
      data->guild_ItemData = nullptr;
    total = Saturated(std::int64_t{total} + made->DonationBuyCount);
  }
  // With a limit of 5 and 3 donations made, 2 are left; with 7 made the text says 0, not -2.
  SetUI_Text(todayText,
             ResManagerMessage::GetMsg(GuildText::donationsLeft, std::max<std::int64_t>(limit - total, 0), limit));
  // The rows are drawn in a second pass, because whether any of them is open depends on the total
  // over the kinds.
  for (const DonationRow& row : listRowData) DrawRow(row, total < limit);
}

void KxGamePopup_Guild_DonateReport::DrawRow(const DonationRow& row, bool hasDonationsLeft) {
  // Writes the sign out: 50 becomes "+50", -5 stays "-5" and zero is a plain "0".
  constexpr const char* gain = "{0:+#;-#;0}";
  SetUI_ActiveSelf(row.shop_panel, row.data != nullptr);
  if (!row.data) return;
  const GuildDonationRowData& data = *row.data;
  const auto& donation = data.guild_DonationData->excelData;
  // A row closes when the day's total is used up or when its own kind asks for nothing more.
  const bool isOpen = hasDonationsLeft && data.guild_ItemData;
  SetUI_Text(row.shop_title, ResManagerMessage::GetMsg(GuildText::donationTitle, data.strTypeName));
  SetUI_Text(row.reward_gexp, Format(gain, donation.donation_reward_gexp));
  SetUI_Text(row.reward_gp, Format(gain, donation.donation_reward_gp));
  SetUI_Text(row.reward_cp, Format(gain, donation.donation_reward_cp));
  SetUI_ActiveSelf(row.Require_Button, isOpen);
  SetUI_ActiveSelf(row.ItemDesc_Text, isOpen);
  SetUI_ActiveSelf(row.Require_Disable, !isOpen);
  // The lines below read the item, which may be null in a closed row.
  if (!isOpen) return;
  Versus::ShowItemIcon(row.require_item, data.ItemID());
  SetUI_Text(row.require_count, data.CountText());
  SetUI_Text(row.ItemDesc_Text, data.guild_ItemData->excelData.name);
  // An open row keeps its button visible but disabled while the player has too little, such as 3
  // of 10.
  SetUI_ButtonInteractable(row.Require_Button, data.invenAmount >= data.matCount);
}

void KxGamePopup_Guild_DonateReport::HandleManagerCheckEventGuild(UtilEventManager::Packet packet,
                                                                  const Value::List& params) {
  // The event carries other guild packets as well; only the answer to a donation matters here.
  if (packet != PacketProtocol::IC_GuildDonation) return;
  const auto rewards = params.empty() ? nullptr : params[0].As<ListInventoryDatas>();
  // Without rewards there is no popup to wait for, so the list is redrawn at once with the newest
  // donation lit up.
  if (!rewards || rewards->Datas.empty()) return InitDraw(true);
  // One reward is shown: the guild points if they are among the rewards, otherwise the first.
  // Taking the front is sound because an empty list has already returned.
  const auto points = std::ranges::find(rewards->Datas, GuildRules::GuildPoint,
                                        [](const Ptr<InventoryData>& reward) { return reward->ItemID; });
  const auto shown = Make<RewardShowData>();
  shown->sInventoryData = points != rewards->Datas.end() ? *points : rewards->Datas.front();
  shown->sGetMessage = ResManagerMessage::GetMsg(GuildText::donationThanks);
  // The redraw with the effect is left to the callback handed to this popup, so it isn't spent
  // while the reward covers the list.
  Screens::PopUp("KxGamePopup_GetRune", Value::List{shown}, {}, DrawLater(true));
}
