#pragma once

#include <cstdint>
#include <vector>

#include "engine/base/Value.h"

struct HeroShowData;

/// The growth of heroes, their looks and their room. The server decides every outcome.
namespace Net {
/// The heroes of the list are used up.
void SendPacket_LevelUpHero(std::int32_t nHSN, const std::vector<Ptr<HeroShowData>>& sSelectHeroData,
                            std::uint8_t byTutorial);
void SendPacket_HeroSkillLevelUp(std::int32_t nHSN, const std::vector<Ptr<HeroShowData>>& sSelectHeroData);
void SendPacket_HeroLock(std::int32_t nTargetHSN, std::int32_t isLock);
void SendPacket_ChangeDefenderHero(std::int32_t nDefenderHeroHSN, std::int32_t nLobbyHeroHSN);  // 0: stays
void SendPacket_HeroAwaken(std::int32_t nTargetHSN, std::int32_t nIsDefenderHero);
void SendPacket_HeroInfo(std::int32_t nCSN, std::int32_t nHSN);  // of another player
void SendPacket_HeroCostume(std::int32_t nHSN, std::int32_t nCostumeID, std::int32_t nIsDefenderHero);
void SendPacket_UpgradeHeroSlot();
void SendPacket_UpgradeHeroStorageSlot();
void SendPacket_GetHeroStorage();
}  // namespace Net
