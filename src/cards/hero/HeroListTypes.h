#pragma once

#include <cstdint>

/// What a list of heroes is for. It decides where the heroes come from, who is left out and how cards behave.
enum class eHeroList : std::int32_t {
  None = 0,
  HeroList = 1,
  HeroLevel = 2,
  HeroGrade = 3,
  HeroDeck = 4,
  HeroSkill = 5,
  HeroBook = 6,
  HeroLobby = 7,
  HeroListNoDot = 8,
  HeroStorage = 9,
  HeroTrainning = 10,
  HeroRune = 11,
  HeroTowerDefense = 12,
  HeroStorageMyList = 13,
  HeroRiftList = 14,
  HeroCostume = 15,
  HeroListCostume = 16,
};

/// What a card shows besides picture, stars, class and element.
enum class SlotDispType : std::int32_t {
  None = 0,   // by the kind of its list
  TypeA = 1,  // nothing
  TypeB = 2,  // level, the mark as new, badges, leader and lock
  TypeC = 3,  // the same without badges
  TypeD = 4,  // level and leader skill
  TypeE = 5,  // level and leader
  TypeF = 6,  // the mark as new
};

/// Ids up to here are heroes of the book; monsters, towers and bosses follow.
inline constexpr std::int32_t lastBookHeroID = 9999;
/// The column `book` of a hero that is listed but still a secret.
inline constexpr std::int32_t unknownInBook = 2;
inline constexpr std::int32_t highestStarGrade = 6;
