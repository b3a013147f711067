#pragma once

#include <cstdint>
#include <string>

struct InventoryData;
struct InventoryDatas;

/// Things of the bag: to be used, sold or asked about. Their amount is how many of them.
namespace Net {
// --- Using one. What it does stands in its row (data/item/ItemEffect.h)
void SendPacket_ItemUse(const InventoryData& sInventoryData);
/// A choice, by the number of the thing or hero chosen; for a promotion the hero's HSN.
void SendPacket_ItemSelect(const InventoryData& sInventoryData, std::int32_t nSelectID);
void SendPacket_ItemUseRuneSelect(const InventoryData& sInventoryData, std::int32_t nRuneType);
void SendPacket_ItemUseChangeName(const InventoryData& sInventoryData, const std::string& sNewName);
/// How often players chose each hero of a ticket; the answer opens the choice.
void SendPacket_HeroSelectScore(const InventoryData& sInventoryData);

// --- The rest
void SendPacket_ItemSell(const InventoryData& sInventoryData);
void SendPacket_ItemSellAll(const InventoryDatas& sellInventoryDatas);
void SendPacket_InventoryInfo(std::int32_t nCSN, std::int32_t nInventorySN);  // a rune, also another player's
/// Materials of one kind into higher or lower ones.
void SendPacket_ItemCompose(std::int32_t nItemID, std::int32_t nAmount);
void SendPacket_ItemDeCompose(std::int32_t nItemID, std::int32_t nCount);
}  // namespace Net
