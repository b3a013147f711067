#pragma once

#include <cstdint>
#include <vector>

#include "engine/base/Value.h"

struct HeroShowData;

/// Heroes that leave the player's list: sold, stored or sent to train. Screens learn the outcome by
/// checkPacketResponse.
namespace Net {
/// Where heroes are moved to.
enum class HeroPlace : std::int32_t { Owned = 0, Storage = 1, Training = 2 };

bool SendPacket_SellHero(const std::vector<Ptr<HeroShowData>>& heroes);
void SendPacket_UseHeroStorage(HeroPlace to, const std::vector<Ptr<HeroShowData>>& heroes);
void SendPacket_GetHeroTrainning();
void SendPacket_UseHeroTrainning(HeroPlace to, const std::vector<Ptr<HeroShowData>>& heroes);
void SendPacket_StartHeroTrainning();
}  // namespace Net
