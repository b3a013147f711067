#pragma once

#include <cstdint>

struct DeckData;

/// The guild's dungeon and its donations.
namespace Net {
/// Leads into the battle.
void SendPacket_GuildStartDungeon(std::int32_t nStageIndex, const DeckData& sDeckData);
/// Opens the report of donations. False: not asked, since it was a moment ago.
bool SendPacket_GuildDonationShopList();
void SendPacket_BuyGuildDonation(std::int32_t nBuyDonationIndex);
}  // namespace Net
