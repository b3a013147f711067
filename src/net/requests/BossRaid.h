#pragma once

#include <cstdint>
#include <string>

struct DeckData;

/// The boss raid, with a ranking for each element. 0: no element chosen.
namespace Net {
void SendPacket_BossRaidDungeon(std::int32_t nCurIdx);  // the area; the answer opens it
void SendPacket_BossRaidStart(std::int32_t nStageIndex, const DeckData& sDeckData);
void SendPacket_BossRaidRanking(std::int32_t nDungeonElement);
void SendPacket_FindBossRaidRankUser(const std::string& FindName, std::int32_t nDungeonElement);
void SendPacket_BossRaidDeckUse();  // which heroes have fought already
}  // namespace Net
