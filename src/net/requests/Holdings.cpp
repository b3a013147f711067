/*
 * Turns the parts of an answer that concern items and heroes into changes of the player's data,
 * and shows rewards. The reading functions each take one record from the packet's present
 * position, apply it to UserData and return it, so handlers must call them in the order in which
 * the packet was written. The display functions work on such results; heroes are shown through
 * ticket items, built locally and never put into the inventory here.
 */
#include "net/requests/Holdings.h"

#include <utility>

#include "data/item/DataItem_Item.h"
#include "net/records/RewardShowData.h"
#include "net/requests/Requests.h"
#include "net/requests/Reward.h"
#include "net/session/UserData.h"

using NetworkModule::UserData;

// The packet tells how much was used, not how much is left; StoreThing is the one for a thing's
// full present state.
Ptr<InventoryData> Net::Spend(InPacket& iPacket) {
  const Ptr<InventoryData> used = Read<InventoryData>(iPacket);
  UserData::dInventoryDatas->UseData(*used);
  return used;
}
Ptr<InventoryData> Net::Gain(InPacket& iPacket) {
  const Ptr<InventoryData> gained = Read<InventoryData>(iPacket);
  UserData::dInventoryDatas->AddData(gained, true);
  return gained;
}
Ptr<InventoryData> Net::StoreThing(InPacket& iPacket) {
  const Ptr<InventoryData> thing = Read<InventoryData>(iPacket);
  UserData::dInventoryDatas->SetData(thing);
  return thing;
}
bool Net::IsSkipFilterData(const InventoryData& sInventoryData) {
  const auto& item = sInventoryData.itemBaseData;
  // The test for a missing base record must stay ahead of the ones that read excelData. SILVER
  // itself is skipped along with every lower index.
  return sInventoryData.Amount <= 0 || !item ||
         item->excelData.index <= static_cast<std::int32_t>(_tagITEMID::SILVER) || item->excelData.Inven != 0;
}

Ptr<HeroData> Net::StoreHero(InPacket& iPacket) {
  const Ptr<HeroData> hero = Read<HeroData>(iPacket);
  UserData::dHeroDatas->SetData(hero, true);
  return hero;
}
Ptr<HeroDatas> Net::GainHeroes(InPacket& iPacket) {
  const Ptr<HeroDatas> heroes = Read<HeroDatas>(iPacket);
  UserData::dHeroDatas->SetDatas(*heroes, true);
  return heroes;
}
Ptr<InventoryData> Net::TicketOf(const HeroData& hero, std::int32_t amount) {
  const std::int32_t itemID = UtilFunction::GetCashHeroItembyHeroID(hero.HeroID);
  // An ID below 1 means that the hero has no ticket, so callers have to check for an empty
  // pointer.
  if (itemID < 1) return {};
  const auto ticket = Make<InventoryData>();
  ticket->ItemID = itemID;
  ticket->Amount = amount;
  // Looks up by ItemID, which therefore has to be set first.
  ticket->FindBaseData();
  return ticket;
}
void Net::AddTickets(ListInventoryDatas& rewards, const HeroDatas& heroes, std::int32_t amount) {
  for (const auto& [hsn, hero] : heroes.Datas) {
    const Ptr<InventoryData> ticket = TicketOf(*hero, amount);
    // Heroes without a ticket are left out, so three heroes may add only two entries.
    if (!ticket) continue;
    // Tickets of equal heroes look alike; the serial number ties each entry to its own hero.
    ticket->ISN = hsn;
    rewards.Datas.push_back(ticket);
  }
}

void Net::ShowRewards(const Ptr<ListInventoryDatas>& rewards, std::int32_t title, std::function<void()> closed) {
  Screens::PopUp("KxGamePopup_GetItems", Value::List{rewards, ResManagerMessage::GetMsg(title)}, {}, std::move(closed));
}
void Net::ShowGained(const Ptr<ListInventoryDatas>& rewards, std::function<void()> closed) {
  constexpr std::int32_t gotThings = 21239;
  // Only exactly one reward gets the single view. An empty list takes the other branch and opens
  // the list popup with nothing in it.
  if (rewards->Datas.size() == 1)
    ShowReward(ShowDataOf(rewards->Datas[0]), {}, std::move(closed));
  else
    ShowRewards(rewards, gotThings, std::move(closed));
}
Ptr<InventoryData> Net::ShowHeroes(const HeroDatas& heroes) {
  const Ptr<HeroData> hero = heroes.GetBeginData();
  // The amount is the number of heroes: for three, the first one's ticket is shown with amount 3,
  // whatever the other two are.
  const Ptr<InventoryData> ticket = hero ? TicketOf(*hero, heroes.Datas.Count()) : Ptr<InventoryData>();
  if (!ticket) return {};
  const Ptr<RewardShowData> data = ShowDataOf(ticket);
  // Attached before the display, so that the reward carries the hero itself beside its ticket.
  data->sHeroData = hero;
  ShowReward(data);
  return ticket;
}
