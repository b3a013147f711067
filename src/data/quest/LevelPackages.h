#pragma once

#include "data/quest/QuestCategory.h"

/// Packages that bring more rewards with the player's level: the quests that give them, and the item that stands for
/// having bought it.
struct LevelPackage {
  _tagQUESTCATEGORY category;
  std::int32_t item;
};
inline constexpr LevelPackage levelPackages[] = {{_tagQUESTCATEGORY::PLAYER_LEVEL_ITEM1, 904016},
                                                 {_tagQUESTCATEGORY::PLAYER_LEVEL_ITEM2, 904017},
                                                 {_tagQUESTCATEGORY::PLAYER_LEVEL_ITEM3, 904026},
                                                 {_tagQUESTCATEGORY::PLAYER_LEVEL_ITEM4, 904027}};

/// The item that quests of the category ask for; 0: none.
constexpr std::int32_t LevelPackageFor(std::int32_t category) {
  for (const LevelPackage& package : levelPackages)
    if (std::int32_t(package.category) == category) return package.item;
  return 0;
}
