/*
 * Follows table rows from a ticket to the heroes it can bring: the ticket's system_efx_param[1]
 * selects the drops, each drop names a reward item, and that item's system_efx_param[1] names the
 * hero. Drops that lead to no hero are left out.
 */
#include "heroes/pick/HeroTicket.h"

#include <cstdint>
#include <vector>

#include "cards/hero/HeroDisplay.h"
#include "cards/hero/HeroListTypes.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/item/DataItem_Item.h"
#include "data/item/DataItem_Itemdrop.h"
#include "data/rows/HeroRows.h"

namespace HeroTicket {
std::vector<Offer> OffersOf(std::int32_t ticketItemID) {
  const auto ticket = DataItem_Item::Instance()->GetResource(ticketItemID);
  if (!ticket) return {};
  // This effect narrows the offers to heroes already in the player's book; other tickets offer
  // every hero found.
  const bool isForKnownHeroes = ticket->excelData.system_efx == "Cash_exist_select_hero";
  std::vector<Offer> offers;
  for (const auto& drop : DataItem_Itemdrop::Instance()->GetResources(ticket->excelData.system_efx_param[1])) {
    const auto reward = DataItem_Item::Instance()->GetResource(drop->excelData.reward_itemidx);
    const auto hero =
        reward ? DataHero_HeroBase::Instance()->GetResource(reward->excelData.system_efx_param[1]) : nullptr;
    if (!hero) continue;
    const stResData_HeroBase& base = hero->excelData;
    if (!isForKnownHeroes || (base.id <= lastBookHeroID && base.book != 0 && HeroDisplay::IsInBook(base.id)))
      offers.push_back({hero, drop->excelData.reward_itemidx, drop->excelData.reward_num});
  }
  return offers;
}

// ISN and ItemID are copied, but Amount is 1 whatever the stack holds: from a stack of 5, one is
// named.
InventoryData OneOf(const InventoryData& ticket) {
  InventoryData one;
  one.ISN = ticket.ISN;
  one.ItemID = ticket.ItemID;
  one.Amount = 1;
  return one;
}
}  // namespace HeroTicket
