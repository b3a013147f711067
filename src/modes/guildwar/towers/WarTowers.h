#pragma once

#include <cstdint>

#include "engine/base/Value.h"

struct DataGuild_Guild_TowerRow;
struct DataHero_HeroBaseRow;
struct DataHero_SkillBaseRow;
struct GuildPVPUserData;
struct HeroShowData;

/// A tower as hero cards show it, with its number in place of a hero's. None for one that doesn't exist.
Ptr<HeroShowData> TowerAsHero(std::int32_t towerIndex, std::int32_t level);

/// A tower at a level, with what its skill does now and next.
struct SlotGuildTowerShowData {
  SlotGuildTowerShowData(std::int32_t tower, std::int32_t level);

  std::int32_t towerHSN = 0, towerLevel = 0;
  Ptr<const DataGuild_Guild_TowerRow> guildTowerData;
  Ptr<const DataHero_HeroBaseRow> heroBaseData;
  Ptr<const DataHero_SkillBaseRow> heroSkillBefore, heroSkillAfter;  // the latter is none at the highest level
};

/// What the tower popup is opened for, and what it leaves for its opener.
struct ShowTowerData {
  Ptr<GuildPVPUserData> choiceGuildPVPUserData;
  std::int32_t nGuildTower_HSN = 0;  // the one in use
  std::int32_t nGuildTower_Type = 2, nGuildTower_SlotNo = 1, nGuildTower_Level = 1;
  std::int32_t saveLevel = 0;    // after it was raised
  std::int32_t saveDeckHSN = 0;  // after one was chosen
};
