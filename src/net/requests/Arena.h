#pragma once

#include <cstdint>

struct DeckData;

/// The arena: opponents, the player's own defence, rankings, revenge. Those
/// that return false weren't asked: what the session has is still good.
namespace Net {
/// Other opponents. 1: their time has come, 0: paid in crystals.
void SendPacket_ArenaMatchCreate(std::int32_t nUseTicket);
bool SendPacket_ArenaMatchUserList();  // the answer opens the lobby
bool SendPacket_ArenaResultList();
/// The opponent of a lost defence; the answer opens the start.
bool SendPacket_ArenaRevengeData(std::int32_t nResultSN);
/// `nRID`: the battle to be avenged, 0 for opponents of the list. The answer
/// opens the battle.
void SendPacket_ArenaStart(std::int32_t nMatchSlot, std::int32_t nDefenderCSN, std::int32_t nRID,
                           const DeckData& sDeckData);
void SendPacket_SaveArenaDefenseDeck(const DeckData& sDeckData);
void SendPacket_ArenaLevelUpTower(std::int32_t nTowerSkillID);
}  // namespace Net
