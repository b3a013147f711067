#pragma once

#include <cstdint>

#include "engine/base/Value.h"

class InPacket;
struct DataItem_shopRow;
struct InventoryData;
struct RiftDungeonData;

/// For the answers that bring what was bought, for whatever it was.
namespace Net {
/// Reads it and gives it to the player. None: heroes, or a product without an item.
Ptr<InventoryData> TakeGoods(InPacket& iPacket, const DataItem_shopRow& product);
/// Says that the purchase has worked, then runs `closed` and lets the player use the goods at once.
void ShowGoods(const Ptr<InventoryData>& goods, std::int32_t nShopID, Value text = {},
               std::function<void()> closed = {});
/// A rift that was opened with a key, the player's or the guild's: it joins the list and is announced.
void TakeOpenedRift(const Ptr<RiftDungeonData>& rift);
}  // namespace Net
