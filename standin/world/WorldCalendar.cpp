/*
 * Hands the calendar's numbers to Wire one by one, in a fixed order.
 */
#include "standin/world/WorldCalendar.h"

#include "net/wire/Wire.h"

void WorldCalendar::fields(Wire& w) {
  w(arenaWeekEnd)(lastDefence)(opponentsDrawn)(foughtSlot)(avenged)(guildWeekEnd)(lastAsked)(warAttacks)(warReward);
}
