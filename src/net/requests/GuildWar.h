#pragma once

#include <cstdint>

#include "net/session/Calendar.h"

struct DeckData;
struct GuildPVPDeckData;

/// Wars between guilds. `nGuildPVPKey` is the number that a guild's record has for the war.
namespace Net {
void SendPacket_EnterGuildPVP();  // opens the lobby of the war, or the search for an opponent
void SendPacket_GuildPVPMatching();
void SendPacket_GuildPVPCancelMatching();
void SendPacket_GuildPVPAuto(std::int32_t nGuildSN, std::int32_t nAuto);
void SendPacket_GuildPVP_SyncData(std::int32_t nGuildSN, std::int32_t nGuildPVPKey);
void SendPacket_GuildPVPResultInfo(std::int32_t nGuildSN, std::int32_t nGuildPVPKey);
/// False: not asked, since the records held are fresh.
bool SendPacket_GuildPVPBattleRecord(std::int32_t currentWarSlotType, std::int32_t nGuildSN, std::int32_t nGuildPVPKey,
                                     bool bIgnoreTime);

// --- Attack
void SendPacket_GuildPVPDetailUserInfo(std::int32_t nGuildSN, std::int32_t nGuildKey, std::int32_t nCSN,
                                       _tagGUILDPVPSTATUS eGuildPVPStatus, bool bMyMember);
/// Leads into the battle. An attack that was interrupted goes on with the DungeonSN of the last battle for its tower.
void SendPacket_GuildPVPStart(std::int32_t nCSN, const DeckData& sDeckData, std::int32_t nTowerIndex, bool isResumed);
void SendPacket_GuildPVPCancelCrash(std::int32_t nCSN, std::int32_t nGuildSN, std::int32_t nGuildPVPKey);

// --- Defence
void SendPacket_GuildPVPDeck(const GuildPVPDeckData& sPVPDeckData);
void SendPacket_GuildPVPTowerLevelUp(std::int32_t nGuildSN, std::int32_t nGuildPVPKey, std::int32_t nTowerType,
                                     std::int32_t nTowerSlot);
}  // namespace Net
