/*
 * Shows the guild's donations from a sorted copy of the session's list, so the session's own order
 * stays untouched. MakeItemList also scrolls back to the top, where the newest one is.
 */
#include "modes/guild/donation/GuildDonateReport.h"

#include <algorithm>
#include <utility>

#include "engine/objects/Object.h"
#include "engine/widgets/ScrollView.h"
#include "modes/guild/donation/SlotGuildDonateCard.h"
#include "net/records/Guild.h"
#include "net/session/UserData.h"
#include "ui/lists/Ringscroll.h"

using NetworkModule::UserData;

REGISTER_COMPONENT(GuildDonateReport);

std::int32_t GuildDonateReport::MakeItemList(bool isEffect) {
  listShowData = UserData::mGuildBuyDonationDatas->Datas;
  std::ranges::stable_sort(listShowData, std::greater(), [](const Ptr<GuildBuyDonationData>& donation) {
    // The serial number settles the order of donations with the same time.
    return std::pair(donation->BuyTime, donation->SN);
  });
  isItemEffect = isEffect;
  tabScroll->object->Get<ScrollView>()->SetVerticalPosition(1);
  return ShowRows(listShowData.size());
}

bool GuildDonateReport::ShowCard(Object* card, std::int32_t index) {
  // The index is tested first, so only the newest donation uses up the flag. It is cleared at
  // once, and binding that card again doesn't repeat the effect.
  return Bind<SlotGuildDonateCard>(card, listShowData, index, index == 0 && std::exchange(isItemEffect, false));
}
