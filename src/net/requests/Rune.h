#pragma once

#include <array>
#include <cstdint>

struct HeroData;
struct QuestValueDatas;

/// Runes: worn by heroes, improved, locked. The server rolls every outcome. A slot is 1 to 6.
namespace Net {
// --- Worn
void SendPacket_RuneEquip(std::int32_t nHSN, std::int32_t nISN, std::int32_t nItemID, std::uint8_t byTutorial,
                          std::uint8_t byHighRune);
void SendPacket_RuneUnEquip(std::int32_t nHSN, std::int32_t nISN, std::int32_t nItemID);
void SendPacket_RuneEquip_All(std::int32_t nHSN, const std::array<std::int32_t, 6>& aRuneSlotSN,  // 0: none there
                              std::uint8_t byHighRune);
/// Tells the server how many sets all heroes wear and how good this one's runes are, as far as quests ask for it.
void UpdateRuneEquipQuest(const HeroData& hero);
QuestValueDatas RuneEquipValues(const HeroData& hero);  // what it tells

// --- On a hero
bool SendPacket_HeroRuneUpgrade(std::int32_t nHSN, std::int32_t nRuneSlot);  // false: it could not leave
void SendPacket_HeroRuneLock(std::int32_t nHSN, std::int32_t nRuneSlot);     // or unlocks
void SendPacket_HeroRuneAmplify(std::int32_t nHSN, std::int32_t nRuneSlot, std::int32_t nJewelItemID,
                                std::int32_t nSubOpSlot);
void SendPacket_HeroRuneConvert(std::int32_t nHSN, std::int32_t nRuneSlot, std::int32_t nJewelItemID,
                                std::int32_t nSubOpSlot);

// --- In the bag
bool SendPacket_InventoryRuneUpgrade(std::int32_t nISN);
void SendPacket_InventoryRuneLock(std::int32_t nISN);
void SendPacket_InventoryRuneAmplify(std::int32_t nRuneISN, std::int32_t nJewelItemID, std::int32_t nSubOpSlot);
void SendPacket_InventoryRuneConvert(std::int32_t nRuneISN, std::int32_t nJewelItemID, std::int32_t nSubOpSlot);
}  // namespace Net
