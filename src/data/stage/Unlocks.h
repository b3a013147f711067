#pragma once

#include <cstdint>

/// What story stages open when they are first cleared. Whoever shows, locks, badges or announces one of these asks here
/// for its stage; the tables' own answers are read here too.
enum class Unlock : std::uint8_t {
  // Told by the mode's row in DataStage_AreaBase
  RuneDungeons,
  AwakeningDungeons,
  Tower,
  Arena,
  // Told by DataMain_Config
  Summons,
  Menus,  // chat, friends, options, the way home and all summons
  RuneEquipment,
  HeroBook,
  HeroFilter,
  RepeatedBattles,
  Guild,
  // The same in every table
  BattleExit,
  StageAgain,
  SeasonPass,
  HeroRunes,
  Leader,  // and the lock that keeps a hero
  RuneSale,
  EventNotices,
  AreaRewards,
  DefeatTips,
  AutomaticPlay,  // and the settings of a battle
  SilverStore,
  Missions,  // and the challenges
  SeasonPassGuildQuests,
  HardTowerGuide,
};

/// 0: it is open from the start.
std::int32_t StageThatOpens(Unlock part);
