#pragma once

#include <cstdint>

struct GMEventDatas;
struct InventoryDatas;
struct RuneData;
struct stDataItem_Item;

/// What work on a rune costs, in silver; 0 where the tables don't tell. Previews and the stand-in server reckon alike.
std::int32_t RuneUpgradePrice(const RuneData& rune);  // of one attempt at the next level
std::int32_t RuneWorkPrice(const RuneData& rune, const stDataItem_Item& stone);
/// Taking it off a hero is cheaper during an event, and free for who holds the pass.
std::int32_t RuneRemovalPrice(const RuneData& rune, const GMEventDatas& events, const InventoryDatas& held);

constexpr std::int32_t runeSlotCount = 6, highestRuneLevel = 15;
constexpr std::int32_t lowestLevelForStones = 12;
