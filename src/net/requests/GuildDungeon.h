#pragma once

#include <cstdint>

struct DeckData;
struct GuildDungeonData;

/// The guild's dungeon and its donations.
namespace Net {
/// Leads into the battle.
void SendPacket_GuildStartDungeon(std::int32_t nStageIndex, const DeckData& sDeckData);
/// The first round of a run, as the dungeon's screen has shown it. The record may count the run since it began.
std::int32_t FirstRoundOfRun(std::int32_t run, const GuildDungeonData& record);
/// Opens the report of donations. False: not asked, since it was a moment ago.
bool SendPacket_GuildDonationShopList();
void SendPacket_BuyGuildDonation(std::int32_t nBuyDonationIndex);
}  // namespace Net
