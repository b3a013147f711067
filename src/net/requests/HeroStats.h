#pragma once

#include <cstdint>
#include <string>

/// What players know and say of heroes.
namespace Net {
/// False: what came last is still fresh.
bool SendPacket_Hero_Stats(std::int32_t nHeroID, std::int32_t nLanguage);
void SendPacket_HeroStatsMessageWrite(std::int32_t nHeroID, std::int32_t nLanguage, const std::string& sMessage);
void SendPacket_HeroStatsMessageInfo(std::int32_t nHeroID);  // the player's own comment
constexpr std::int32_t likeMessage = 1, reportMessage = 2;
void SendPacket_HeroStatsMessageLike(std::int32_t nSN, std::int32_t nHeroID, std::int32_t nAppraisal);
}  // namespace Net
