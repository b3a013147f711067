#pragma once

#include <algorithm>
#include <string>
#include <string_view>
#include <vector>

/// What is open to a server. By its first nature it does what is simplest here, by its second it does it the other way
/// round, and clients have to get along with both. A habit acts where it is asked for:
///
///   if (Habits::pastWars) std::ranges::reverse(wars);
///
/// `--nature second` chooses the whole second column, `--nature pastWars,receipts` only these two rows of it, for the
/// stand-in as a program and in the client. In tests the environment's NATURE does.
class Habit {
 public:
  Habit(const char* name, const char* first, const char* second) : name(name), first(first), second(second) {
    All().push_back(this);
  }
  Habit(const Habit&) = delete;
  Habit& operator=(const Habit&) = delete;
  explicit operator bool() const { return isSecond_; }

  static std::vector<Habit*>& All() {
    static std::vector<Habit*> habits;
    return habits;
  }
  /// "first", "second", or names with commas between them. False when one of them is none: nothing has changed then.
  static bool Choose(std::string_view nature) {
    std::vector<const Habit*> chosen;
    for (std::string_view left = nature; nature != "first" && nature != "second" && !left.empty();) {
      const std::string_view name = left.substr(0, left.find(','));
      const auto found = std::ranges::find(All(), name, &Habit::name);
      if (found == All().end()) return false;
      chosen.push_back(*found);
      left.remove_prefix(std::min(name.size() + 1, left.size()));
    }
    for (Habit* habit : All()) habit->isSecond_ = nature == "second" || std::ranges::count(chosen, habit) > 0;
    return true;
  }

  /// For a test that holds what only the first way does. The next one begins with the chosen nature again.
  void TakeFirstWay() const { isSecond_ = false; }

  static std::string Table() {
    std::string table;
    for (const Habit* habit : All())
      table += std::string(habit->name) + "\n  first:  " + habit->first + "\n  second: " + habit->second + "\n";
    return table;
  }

  const std::string_view name;
  const char *const first, *const second;

 private:
  mutable bool isSecond_ = false;
};

namespace Habits {
#define HABIT(name, first, second) \
  inline const Habit name { #name, first, second }
// clang-format off
//    name             the first nature                                   the second
HABIT(listOrder,       "lists keep the order in which things came",       "each login turns them round");
HABIT(eventRuns,       "an event is listed while its turn runs",          "after its last run and its next one");
HABIT(lateEvents,      "an event is listed from its start",               "two minutes later");
HABIT(seasonEnd,       "the season pass is told to its end",              "each day prolongs it, under a new number");
HABIT(lostFights,      "a fight that can't go on is told once",           "at each login, until the client ends it");
HABIT(warTower,        "who attacks in a war has a tower at once",        "he has number 0 until he chooses one");
HABIT(pastWars,        "a guild's last wars begin with the latest",       "with the oldest");
HABIT(warAttacks,      "an attack in a war counts from its start",        "it counts with its result");
HABIT(warTargets,      "an attack on a target that one holds is new",     "it is refused, for the old one can go on");
HABIT(warResult,       "a war is counted by the time it is over",         "half a minute later");
HABIT(receipts,        "a receipt that comes again brings nothing",       "it is refused");
HABIT(serials,         "no hero has the number of a thing",               "some have");
HABIT(highSerials,     "heroes and things have small numbers",            "numbers above ten million");
HABIT(clock,           "the server's clock is the device's",              "it is ten minutes ahead");
HABIT(idleCounters,    "quests that nobody has begun have no counter",    "they have one at 0");
HABIT(helpers,         "helpers are asked for before each battle",        "once a day");
HABIT(leftRewards,     "what is left on a closed page comes by mail",     "it is lost");
HABIT(refusedPayments, "a refused payment is named",                      "it isn't");
HABIT(chatRooms,       "the chat begins in room 1 with line 1",           "in room 42 with line 1000");
HABIT(notices,         "no notices, and banners for good",                "old and new notices, banners for an hour");
HABIT(closedRifts,     "a rift that closes leaves the list",              "it stays there for an hour");
HABIT(opponents,       "the arena's opponents stay until asked for anew", "they change after their time");
HABIT(oldThings,       "what has run out stays in the bag",               "it is gone with the next login");
HABIT(renewals,        "what has run out and is bought again goes on",    "it is a new entry");
// clang-format on
#undef HABIT
}  // namespace Habits
