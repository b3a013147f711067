/*
 * Sends the requests to sell, merge, split or look at things of the bag and to see hero choice
 * scores, and handles their answers. Each handler reads the result first and stops unless it is 0.
 * After that the fields are read in the order they lie in the packet, so the order of the reading
 * calls must not change. Sales and conversions change the shared bag in UserData before any
 * listener is told of them.
 */
#include "net/requests/Item.h"

#include <algorithm>

#include "data/item/DataItem_Item.h"
#include "data/item/DataItem_Itemdrop.h"
#include "engine/device/Sound.h"
#include "net/records/HeroStats.h"
#include "net/records/Inventory.h"
#include "net/requests/Holdings.h"
#include "net/requests/QuestCount.h"
#include "net/requests/Requests.h"
#include "net/requests/Reward.h"
#include "net/session/UserData.h"

using namespace Net;
using namespace PacketProtocol;
using NetworkModule::UserData;
using enum _tagQUESTCATEGORY;

void Net::SendPacket_HeroSelectScore(const InventoryData& sInventoryData) { Send(CI_HeroSelectScore, sInventoryData); }
void Net::SendPacket_ItemSell(const InventoryData& sInventoryData) { Send(CI_ItemSell, sInventoryData); }
void Net::SendPacket_ItemSellAll(const InventoryDatas& sellInventoryDatas) { Send(CI_ItemSellAll, sellInventoryDatas); }
void Net::SendPacket_InventoryInfo(std::int32_t nCSN, std::int32_t nInventorySN) {
  Send(CI_InventoryDataInfo, nCSN, nInventorySN);
}
void Net::SendPacket_ItemCompose(std::int32_t nItemID, std::int32_t nAmount) { Send(CI_ItemCompose, nItemID, nAmount); }
void Net::SendPacket_ItemDeCompose(std::int32_t nItemID, std::int32_t nCount) {
  Send(CI_ItemDeCompose, nItemID, nCount);
}

namespace {
// --- Sold

bool IsRune(const Ptr<InventoryData>& thing) {
  return thing->itemBaseData && thing->itemBaseData->excelData.type == static_cast<std::int32_t>(_tagITEMTYPE::RUNE);
}
// The isn is that of the single thing sold, or 0 when many went at once. Listeners get the sold
// things as one list argument, also for a single sale.
void TellSold(EINTERCLIENT answer, std::int32_t isn, const std::vector<Ptr<InventoryData>>& sold) {
  Raise(&UtilEventManager::hitCheckInven, isn);
  Answered(answer, 0, {Value(Value::List(sold.begin(), sold.end()))});
  const auto runes = std::ranges::count_if(sold, IsRune);
  // Each rune entry makes its own quest call, so a sale with three runes calls three times, while
  // the sound below plays once.
  for (auto left = runes; left > 0; --left) CountQuest(RUNE_SELL_TOTAL);
  if (runes > 0) Sound::Play("RUNE_sale");
}

void OnResponse_ItemSell(InPacket& iPacket) {
  if (ReadResult(iPacket) != 0) return;
  // The packet holds the sold thing first and what was gained for it second, so Spend must run
  // before Gain.
  const Ptr<InventoryData> sold = Spend(iPacket);
  Gain(iPacket);
  TellSold(IC_ItemSell, sold->ISN, {sold});
}
void OnResponse_ItemSellAll(InPacket& iPacket) {
  if (ReadResult(iPacket) != 0) return;
  const Ptr<InventoryDatas> sold = Read<InventoryDatas>(iPacket);
  // All sold things leave the bag in one call. The list built below is only for TellSold, which
  // wants a plain vector and not the map keyed by ISN.
  UserData::dInventoryDatas->UseDatas(*sold);
  Gain(iPacket);
  std::vector<Ptr<InventoryData>> list;
  for (const auto& [isn, thing] : sold->Datas) list.push_back(thing);
  TellSold(IC_ItemSellAll, 0, list);
}

// --- Turned into others

struct Composed {
  Ptr<InventoryData> material, result;
};
Composed ReadComposed(InPacket& iPacket, EINTERCLIENT answer) {
  constexpr std::int32_t title = 20702;
  // Two things are used up. The first is taken off and forgotten; the second is the material that
  // the caller needs for its quests.
  Spend(iPacket);
  // Declarators are initialised from left to right, so the material is read before the result.
  // Swapping them would read the wrong records.
  const Ptr<InventoryData> material = Spend(iPacket), result = Read<InventoryData>(iPacket);
  // Without a valid ISN nothing goes into the bag and no reward is shown, but the screen still
  // gets its answer below.
  if (result->ISN > 0) {
    UserData::dInventoryDatas->AddData(result, true);
    ShowReward(ShowDataOf(result, title));
  }
  Answered(answer, 0, {0});
  return {material, result};
}

void OnResponse_ItemCompose(InPacket& iPacket) {
  if (ReadResult(iPacket) != 0) return;
  const auto [material, result] = ReadComposed(iPacket, IC_ItemCompose);
  // Quests count what was made, not what was used up: ten pieces turned into two count as 2.
  CountQuest(MATERIAL_UPGRADE, material->ItemID, result->Amount);
  // A material without a table row gives 0, which matches neither size below, so only the general
  // quest counts.
  const std::int32_t size = material->itemBaseData ? material->itemBaseData->excelData.system_efx_param[2] : 0;
  if (size == 1) CountQuest(MATERIAL_UPGRADE_SHAD_TO_FRAG, 0, result->Amount);
  if (size == 2) CountQuest(MATERIAL_UPGRADE_FRAG_TO_ESSE, 0, result->Amount);
}
void OnResponse_ItemDeCompose(InPacket& iPacket) {
  // The returned pair is dropped here, as splitting counts for no quest.
  if (ReadResult(iPacket) == 0) ReadComposed(iPacket, IC_ItemDeCompose);
}

// --- Looked at

void OnResponse_ItemInfo(InPacket& iPacket) {
  if (ReadResult(iPacket) != 0) return;
  const Ptr<RuneData> rune = Read<InventoryData>(iPacket)->sRuneData;
  // The rune is a part of the thing that was read. An ISN below 1 means that there is no rune to
  // show, and no popup opens.
  if (rune->ISN < 1) return;
  // The row is looked up before the popup is handed the rune.
  rune->FindBaseData();
  constexpr bool inTheMiddle = true;
  Screens::CheckPopUp("KxGamePopup_Rune_SlotDetail", Value::List{nullptr, rune, inTheMiddle});
}

/// The choice of heroes lists nothing else: such a ticket could not be used there.
bool OffersOtherThings(std::int32_t ticketID) {
  // The ticket's second effect parameter is the key of its drop rows. One offer that is no
  // Cash_hero thing is enough for true: two heroes and one rune give true, three heroes false.
  // Offers without an item row do not count, and a ticket without offers gives false.
  const auto ticket = DataItem_Item::Instance()->GetResource(ticketID);
  if (!ticket || ticket->excelData.system_efx != "Cash_select") return false;
  const auto offers = DataItem_Itemdrop::Instance()->GetResources(ticket->excelData.system_efx_param[1]);
  return std::ranges::any_of(offers, [](const auto& offer) {
    const auto thing = DataItem_Item::Instance()->GetResource(offer->excelData.reward_itemidx);
    return thing && thing->excelData.system_efx != "Cash_hero";
  });
}

void OnResponse_HeroSelectScore(InPacket& iPacket) {
  if (ReadResult(iPacket) != 0) return;
  const Ptr<InventoryData> ticket = Read<InventoryData>(iPacket);
  // The scores are read before the choice of popup, though only the hero popup is given them.
  const Ptr<HeroSelectScoreDatas> scores = Read<HeroSelectScoreDatas>(iPacket);
  if (OffersOtherThings(ticket->ItemID)) return Screens::PopUp("KxGamePopup_ItemSelect", ticket);
  Screens::PopUp("KxGamePopup_ItemHeroSelect", Value::List{ticket, scores});
}

void InitPacket_Item() {
  AddPacketHandlers({{IC_ItemSell, OnResponse_ItemSell},
                     {IC_ItemSellAll, OnResponse_ItemSellAll},
                     {IC_InventoryDataInfo, OnResponse_ItemInfo},
                     {IC_ItemCompose, OnResponse_ItemCompose},
                     {IC_HeroSelectScore, OnResponse_HeroSelectScore},
                     {IC_ItemDeCompose, OnResponse_ItemDeCompose}});
}
// Built during static initialisation, this object hands the handler table's function to the Item
// family without a call from elsewhere.
const Family itemFamily(Family::Item, InitPacket_Item);
}  // namespace
