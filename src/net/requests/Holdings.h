#pragma once

#include <cstdint>
#include <functional>

#include "engine/base/Value.h"

class InPacket;
struct HeroData;
struct HeroDatas;
struct InventoryData;
struct ListInventoryDatas;

/// What an answer tells of the things and heroes that the player holds: read and applied at once.
namespace Net {
// --- Things
Ptr<InventoryData> Spend(InPacket& iPacket);       // used up, or the price
Ptr<InventoryData> Gain(InPacket& iPacket);        // new, or more of it
Ptr<InventoryData> StoreThing(InPacket& iPacket);  // as it is now
/// What the player got counts as a thing for the bag: no currency, and nothing that is kept elsewhere.
bool IsSkipFilterData(const InventoryData& sInventoryData);  // true: it doesn't

// --- Heroes
Ptr<HeroData> StoreHero(InPacket& iPacket);
Ptr<HeroDatas> GainHeroes(InPacket& iPacket);
/// In lists of rewards a hero is shown as the ticket that brings it. None: there is no such ticket.
Ptr<InventoryData> TicketOf(const HeroData& hero, std::int32_t amount = 1);
/// One ticket for each of the heroes, with the hero's serial number.
void AddTickets(ListInventoryDatas& rewards, const HeroDatas& heroes, std::int32_t amount = 1);

// --- Rewards on the screen
void ShowRewards(const Ptr<ListInventoryDatas>& rewards, std::int32_t title, std::function<void()> closed = {});
void ShowGained(const Ptr<ListInventoryDatas>& rewards, std::function<void()> closed);  // a single one by itself
/// The first of them, by a ticket with their number; that ticket. None: nobody came, or there is no ticket to show.
Ptr<InventoryData> ShowHeroes(const HeroDatas& heroes);
}  // namespace Net
