#pragma once

#include <cstdint>
#include <functional>

#include "engine/base/Value.h"

class InPacket;
struct DataItem_ItemRow;
struct HeroData;
struct InventoryData;
struct RewardShowData;

namespace Net {
/// What an answer grants. The row of the announced item decides what follows on the wire: a ticket for a hero
/// ("Cash_hero") stands for the heroes themselves, every other item for its entry of the inventory.
///
///   const Reward reward = ReadReward(iPacket, iPacket.Decode4());
///   if (!reward.item) return;                       // unknown: what follows can't be read
///   if (reward.HasCome()) ShowReward(ShowDataOf(reward));
struct Reward {
  Ptr<const DataItem_ItemRow> item;  // none: there is no such item
  Ptr<InventoryData> entry;          // to be shown: the item, or the heroes' ticket with their number
  Ptr<HeroData> hero;                // the first that came
  bool isHero = false;

  bool HasCome() const { return item && (hero || !isHero); }
};
/// Reads it and gives it to the player, as new.
Reward ReadReward(InPacket& iPacket, std::int32_t itemID);

/// What "KxGamePopup_GetRune" takes; the title is the text of that message.
constexpr std::int32_t rewardTitle = 20489;
Ptr<RewardShowData> ShowDataOf(const Reward& reward, std::int32_t title = rewardTitle);
Ptr<RewardShowData> ShowDataOf(const Ptr<InventoryData>& entry, std::int32_t title = rewardTitle);
void ShowReward(const Ptr<RewardShowData>& reward, std::function<void()> opened = {},
                std::function<void()> closed = {});
/// One that was drawn, with its long effect. A hero comes by its ticket, whose ISN is the hero's HSN.
void ShowDrawn(const Ptr<InventoryData>& entry, std::function<void()> closed = {});
}  // namespace Net
