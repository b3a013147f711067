#pragma once

#include <cstdint>
#include <vector>

/// Summons and mixes. Their answers open "KxGameScreen_GetHero".
namespace Net {
inline constexpr std::int32_t mileageQuestType = 90;
inline constexpr std::int32_t passScroll = 900050;  // the item that pays for ten draws of the first summon
/// The summons that pay a reward every so many draws.
enum SummonID : std::int32_t { legendarySummon = 5, lightAndDarkSummon = 8 };

void SendPacket_HeroGacha(std::int32_t summonID, std::int32_t count, bool isDravelPassScroll);
void SendPacket_HeroMix(std::int32_t group, std::int32_t slot, const std::vector<std::int32_t>& materials);
}  // namespace Net
