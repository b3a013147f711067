#pragma once

#include <cstdint>

#include "engine/base/OrderedMap.h"
#include "net/wire/Record.h"

class Wire;

/// How far the made-up world has come. It catches up with the clock whenever the player looks at it.
struct WorldCalendar : Record<WorldCalendar> {
  std::int32_t arenaWeekEnd = 0, lastDefence = 0;
  std::int32_t opponentsDrawn = 0;           // how often
  std::int32_t foughtSlot = 0, avenged = 0;  // the running attack: on an opponent, or for a defence
  std::int32_t guildWeekEnd = 0;
  std::int32_t lastAsked = 0;   // the player a guild, or his guild a player
  std::int32_t warAttacks = 0;  // of others, in the running war
  std::int32_t warReward = 0;   // guild points that wait for the player
  std::int32_t toldWar = 0;     // whose result the player has watched; not kept

  /// When players were last seen who came because of the player. Others come by VisitOn.
  OrderedMap<std::int32_t, std::int32_t> lastVisits;  // the account's file keeps it apart
  /// When those came whom the player's guild has removed on the same day: should they return, that day's visit is done.
  OrderedMap<std::int32_t, std::int32_t> removed;  // likewise

  void fields(Wire& w);
};
