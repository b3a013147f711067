#pragma once

#include <cstdint>
#include <vector>

#include "engine/base/Value.h"
#include "net/records/Inventory.h"

struct DataHero_HeroBaseRow;

/// Tickets for which the player chooses one hero among several.
namespace HeroTicket {
struct Offer {
  Ptr<const DataHero_HeroBaseRow> hero;
  std::int32_t nItemID = 0;    // the reward that brings it
  std::int32_t nSelectID = 0;  // by which the server knows the choice
};
std::vector<Offer> OffersOf(std::int32_t ticketItemID);
/// One of the ticket, as a request names it.
InventoryData OneOf(const InventoryData& ticket);
}  // namespace HeroTicket
