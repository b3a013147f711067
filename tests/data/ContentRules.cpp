/*
 * Walks through the packed tables of the game and reports rows that contradict each other or name
 * something that doesn't exist. A rule is a function that gets the tables: Names, AreAmong and
 * AreLevels build simple ones from the names of tables and columns, and functions written out by
 * hand join several tables. The test at the end opens the built bundles, keeps them open and runs
 * the list of rules in order. A bad row is recorded and the run goes on, so one run can tell many
 * faults.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>
#include <functional>
#include <limits>
#include <map>
#include <set>
#include <utility>

#include "PackedTables.h"
#include "data/hero/DataHero_SkillBase.h"
#include "data/item/ItemEffect.h"
#include "data/resources/ResManagerMessage.h"
#include "data/rows/TableList.h"
#include "data/stage/StageTypes.h"
#include "engine/assets/Assets.h"
#include "engine/base/Files.h"
#include "engine/base/Format.h"
#include "engine/device/Sound.h"
#include "engine/objects/Object.h"
#include "support/Harness.h"

// What holds for the game's own tables. A table that is new, or a column that names something, gets its line in
// `rules`.

namespace {
/// Tells what is wrong with a row: "DataHero_HeroBase 1001: skill2 …".
void Fault(const std::string& table, const Json& row, const std::string& text) {
  // Records the failure without leaving the calling function, so the loops go on to the next row.
  ADD_FAILURE() << table << ' ' << PackedTables::KeyOf(table, row) << ": " << text;
}

using Rule = std::function<void(PackedTables&)>;

/// "text", "sprite", "sound", or a table whose rows are meant.
const char* Missing(PackedTables& tables, const std::string& kind, const std::string& name) {
  // GetMsg hands back the key when it has no text for it, so a text that equals its own key counts
  // as missing. The result is null when all is well, otherwise the start of a message that the
  // caller completes with the name.
  if (kind == "text") return ResManagerMessage::GetMsg(name) == name ? "a text that isn't there: " : nullptr;
  if (kind == "sprite") return Assets::Has(name, typeid(Sprite)) ? nullptr : "a sprite that isn't there: ";
  if (kind == "sound") return Sound::Has(name) ? nullptr : "a sound that isn't there: ";
  // Here kind is the name of a table and name the key of a row. A key of several columns is
  // written with blanks between its parts.
  return tables.Row(kind, name).IsNone() ? "a row that isn't there: " : nullptr;
}

/// The columns (# stands for a digit) name things of that kind. Empty ones and 0 name nothing, and tables that the
/// content doesn't have yet are not asked.
Rule Names(const std::string& table, const std::string& columns, const std::string& kind) {
  // Copies the four strings, because the rule runs long after the call that built it has ended.
  return [=](PackedTables& tables) {
    const TableEntry* const entry = FindTable(table);
    // A misspelt table in the list of rules ends the test with an exception instead of checking
    // nothing.
    if (!entry) throw std::runtime_error("there is no table " + table);
    const bool isTable = kind != "text" && kind != "sprite" && kind != "sound";
    // Only tables may be absent. Texts, sprites and sounds are looked up in any case.
    if (isTable && !tables.Has(kind)) return;
    for (const std::string_view pattern : Split(columns, ' ')) {
      // Stays false when the pattern fits no column. That is a failure too, since a misspelt
      // column would otherwise pass without a single row being looked at.
      bool isColumn = false;
      for (const Column& column : entry->type.columns) {
        // Both lengths must agree, as std::equal gets both ends, so # is exactly one digit: skill#
        // fits skill1 but not skill10, and mon_01_id needs mon_##_id.
        const bool fits = std::equal(column.name.begin(), column.name.end(), pattern.begin(), pattern.end(),
                                     [](char c, char p) { return p == '#' ? c >= '0' && c <= '9' : c == p; });
        if (!fits) continue;
        isColumn = true;
        for (const Json& row : tables.Rows(table)) {
          const std::string name = row[column.name].Text();
          if (name.empty() || name == "0") continue;
          if (const char* const missing = Missing(tables, kind, name))
            Fault(table, row, column.name + " names " + missing + name);
        }
      }
      EXPECT_TRUE(isColumn) << table << " has no column " << pattern;
    }
  };
}

/// The values of a column are those of some row's column in another table, such as a group of it.
Rule AreAmong(const std::string& table, const std::string& column, const std::string& other,
              const std::string& otherColumn) {
  return [=](PackedTables& tables) {
    // Empty and 0 are known from the start, since they name nothing, just as in Names.
    std::set<std::string> known{"", "0"};
    for (const Json& row : tables.Rows(other)) known.insert(row[otherColumn].Text());
    for (const Json& row : tables.Rows(table))
      if (!known.contains(row[column].Text()))
        Fault(table, row, column + " is no " + otherColumn + " of " + other + ": " + row[column].Text());
  };
}

/// Levels are 1, 2, 3 … without a gap, and each begins later than the one before.
Rule AreLevels(const std::string& table, const std::string& level, const std::string& start = "") {
  return [=](PackedTables& tables) {
    // Starting from -1 lets the first level begin at 0. After that an equal start is already too
    // small.
    int expected = 0, last = -1;
    for (const Json& row : tables.Rows(table)) {
      // The expected level advances with each row, right or wrong, and the order of the rows
      // counts. Levels 1, 2, 4, 5 therefore give two faults: 4 where 3 was expected, and 5 where 4
      // was.
      if (row[level].Int() != ++expected) Fault(table, row, "is not level " + std::to_string(expected));
      if (!start.empty() && row[start].Int() <= last) Fault(table, row, start + " is too small");
      last = row[start].Int();
    }
  };
}

// --- Rules that concern several columns

struct Place {
  // Cells are counted along the row in x and by rows in y. Both can be negative, as places are
  // told relative to the origin.
  int x, y;
};
/// Steps between the origin, in an even row, and a cell.
int StepsTo(Place cell) {
  // Turns the shifted rows of a hexagonal map into a slanted axis, on which the distance is half
  // the sum of three absolute values. Taking off y & 1 first makes the division exact, for
  // negative rows as well. For x 1, y 1: q is 1 and (1 + 1 + 2) / 2 gives 2 steps. For x 0, y -1:
  // q is 1 and (1 + 1 + 0) / 2 gives 1.
  const int q = cell.x - (cell.y - (cell.y & 1)) / 2;
  return (std::abs(q) + std::abs(cell.y) + std::abs(q + cell.y)) / 2;
}

/// A pattern that turns with the direction has a row for every place from which the skill can be used.
void PatternsCoverTheirDistance(PackedTables& tables) {
  for (const Json& skill : tables.Rows("DataHero_SkillBase")) {
    if (skill["is_passive"].Int() || skill["leaderskill"].Int()) continue;
    const auto need = [&](const std::string& code, int x, int y) {
      // The rows of DataHero_TargetRange are keyed by code, x and y together, such as "12 -1 0".
      const std::string key = code + ' ' + std::to_string(x) + ' ' + std::to_string(y);
      if (tables.Row("DataHero_TargetRange", key).IsNone())
        Fault("DataHero_SkillBase", skill, "DataHero_TargetRange has no row " + key);
    };
    const int distance = skill["distance"].Int(), type = skill["distance_type"].Int();
    const auto needAround = [&](const std::string& code) {
      // Goes through a box around the origin and lets StepsTo pick the cells. Type 1 needs those
      // from one step up to the distance, other types only the ring at exactly that distance. For
      // distance 2 that is 6 + 12 = 18 cells against 12.
      for (int x = -distance - 1; x <= distance + 1; ++x)
        for (int y = -distance; y <= distance; ++y)
          if (const int steps = StepsTo({x, y}); type == 1 ? steps > 0 && steps <= distance : steps == distance)
            need(code, x, y);
    };
    const std::string code = std::to_string(skill["range_code"].Int());
    // Only range_type 1 turns with the direction. For the others one row at 0 0 serves all places.
    if (skill["range_type"].Int() == 1)
      needAround(code);
    else
      need(code, 0, 0);
    // For Draw, pos_function_distance is used as the code of a second pattern, which has to cover
    // the same places as the first.
    if (skill["pos_function"].Int() == static_cast<int>(SkillPosType::Draw))
      needAround(std::to_string(skill["pos_function_distance"].Int()));
    if (type == static_cast<int>(SkillDistance_Type::All_OtherTeam_Target) && distance < 1)
      Fault("DataHero_SkillBase", skill, "automatic play needs a distance from which it uses the skill");
    // Types above 10 need the level, apart from the one named here.
    const bool choosesByChance = type > 10 && type != static_cast<int>(SkillDistance_Type::HexTarget_Move_First);
    if (choosesByChance && skill["ai_skill_use_level"].Int() < 1)
      Fault("DataHero_SkillBase", skill, "targets are only chosen for it with an ai_skill_use_level");
  }
}

/// A chance counts only under a condition, and most effects do nothing without a strength.
void EffectsOfSkillsDoSomething(PackedTables& tables) {
  for (const Json& skill : tables.Rows("DataHero_SkillBase")) {
    for (int n = 1; n <= 4; ++n) {
      // Builds the beginning of the column names of one slot, such as sub_act2_, to which the
      // endings are added below. A slot without an effect is unused and skipped.
      const std::string act = "sub_act" + std::to_string(n) + "_", effect = skill[act + "system_efx"].Text();
      if (effect.empty()) continue;
      const int chance = skill[act + "prob"].Int(), condition = skill[act + "condition_id"].Int();
      // Without a condition, 0 and 100 are accepted, as they promise nothing that wouldn't happen.
      // A real chance such as 30 needs a condition_id, and 1 is the one that adds no demand of its
      // own.
      if (condition == 0 && chance != 0 && chance != 100)
        Fault("DataHero_SkillBase", skill, act + "prob counts only with a condition (1: it alone decides)");
      if (condition != 0 && chance == 0) Fault("DataHero_SkillBase", skill, effect + " has no chance");
      if (skill[act + "target_number"].Int() < 1) Fault("DataHero_SkillBase", skill, effect + " is given to nobody");
      // For these effects the first parameter isn't a strength, so 0 is a proper value there.
      const bool firstValueIsNoStrength = effect == "State_provoke" || effect == "State_dmg_share" ||
                                          effect.ends_with("_hp_ratio") || effect.ends_with("_dead_count");
      if (skill[act + "system_efx_param1"].Int() == 0 && !firstValueIsNoStrength)
        Fault("DataHero_SkillBase", skill, effect + " has no strength");
      // The same parameter means something else for some effects: the hero to summon, or the index
      // of the effect to cast.
      const int value = skill[act + "system_efx_param1"].Int();
      if (effect == "Instant_summon" && tables.Row("DataHero_HeroBase", std::to_string(value)).IsNone())
        Fault("DataHero_SkillBase", skill, "summons nobody");
      // DataMain_SystemEffect is keyed by the name of the effect, as the rules for system_efx
      // columns use it. The number given here therefore has to be searched for in the column
      // index.
      if (effect.find("_evt_cast") != std::string::npos &&
          std::ranges::none_of(tables.Rows("DataMain_SystemEffect"),
                               [&](const Json& row) { return row["index"].Int() == value; }))
        Fault("DataHero_SkillBase", skill, effect + " casts no effect");
    }
  }
}

void AreasHaveTheirStages(PackedTables& tables) {
  for (const Json& area : tables.Rows("DataStage_AreaBase")) {
    if (area["mode"].Int() == static_cast<int>(AreaModeType::TowerDungeon)) continue;  // tells its floors
    for (int i = 0; i < area["start_stage_vol"].Int(); ++i) {
      // The stages of an area have consecutive numbers, beginning with start_stage itself: 100100
      // with a volume of 3 means 100100, 100101 and 100102.
      const std::string stage = std::to_string(area["start_stage"].Int() + i);
      // A stage that isn't there has no area that could match, so one comparison finds both a
      // missing stage and one that belongs elsewhere.
      if (tables.Row("DataStage_StageBase", stage)["area"].Text() != PackedTables::KeyOf("DataStage_AreaBase", area))
        Fault("DataStage_AreaBase", area, "stage " + stage + " is missing or in another area");
    }
  }
}

/// Dungeons of the guild tell their weekday, Monday to Friday, where others tell a stage.
void AreasOpen(PackedTables& tables) {
  for (const Json& area : tables.Rows("DataStage_AreaBase")) {
    const int opening = area["prev_stage"].Int();
    // A guild dungeon without a start_stage isn't counted here and is judged like an ordinary
    // area.
    const bool isGuildDungeon =
        area["mode"].Int() == static_cast<int>(AreaModeType::GuildDungeon) && area["start_stage"].Int() != 0;
    // Two meanings of prev_stage: for a guild dungeon a number from 1 to 5, for other areas 0 or
    // an existing stage.
    const bool isRight = isGuildDungeon
                             ? opening >= 1 && opening <= 5
                             : opening == 0 || !tables.Row("DataStage_StageBase", std::to_string(opening)).IsNone();
    if (!isRight) Fault("DataStage_AreaBase", area, "nothing opens it");
  }
}

/// Who has won the stars that open an area can begin there: nothing else may bar its first stage.
void AreasBehindStarsBegin(PackedTables& tables) {
  // Looks at prev_stage of the area's first stage, which must be 0 when the area asks for stars.
  // Areas that ask for none may have a chain of stages leading into them.
  for (const Json& area : tables.Rows("DataStage_AreaBase"))
    if (area["area_open_3star"].Int() != 0 &&
        tables.Row("DataStage_StageBase", area["start_stage"].Text())["prev_stage"].Int() != 0)
      Fault("DataStage_AreaBase", area, "its first stage asks for more than its stars");
}

void TowersHaveTheirFloors(PackedTables& tables) {
  for (const Json& area : tables.Rows("DataStage_AreaBase")) {
    if (area["mode"].Int() != static_cast<int>(AreaModeType::TowerDungeon)) continue;
    // Counts from 1, unlike AreasHaveTheirStages: in a tower, start_stage is the number before the
    // first floor. With 0 and a volume of 3 the floors are 1, 2 and 3.
    for (int i = 1; i <= area["start_stage_vol"].Int(); ++i) {
      const std::string key = std::to_string(area["start_stage"].Int() + i);
      const Json& floor = tables.Row("DataStage_Tower_Floor", key);
      if (floor.IsNone()) Fault("DataStage_AreaBase", area, "there is no floor " + key);
      for (int month = 1; month <= 12; ++month) {
        // A floor names a stage for each month in the columns month_01 to month_12. All twelve
        // must belong to this tower's area, or the floor would fail only when that month comes.
        const std::string stage = floor[Format("month_{0:D2}", month)].Text();
        if (tables.Row("DataStage_StageBase", stage)["area"].Text() != area["area_index"].Text())
          Fault("DataStage_Tower_Floor", floor, "stage " + stage + " is missing or in another area");
      }
    }
  }
}

/// Every cell of the rectangle is told, the scenery is there, and a place for everybody.
void CheckMap(PackedTables& tables, const Json& stage, const Json& round) {
  // The number is filled up to four digits: map 600 is the table MapItemData_0600.
  const std::string name = Format("MapItemData_{0:D4}", round["map_id"].Int());
  // Without the table there is nothing more to compare, so this one fault ends the check of the
  // map.
  if (!tables.Has(name)) return Fault("DataStage_Roundgroup", round, "there is no map " + name);
  int width = 0, height = 0;
  std::set<std::string> places;
  for (const Json& cell : tables.Rows(name)) {
    // The size isn't stored, so it follows from the largest position. Positions count from 0,
    // hence the 1 added.
    width = std::max(width, cell["posx"].Int() + 1);
    height = std::max(height, cell["posy"].Int() + 1);
    const std::string kind = cell["objecttype"].Text(), param = cell["objecttype_param"].Text();
    // Only cells with tiletype 1 offer a place. Kind and number are joined into one name, such as
    // player1 or enemy10, which is the form that need asks for.
    if (cell["tiletype"].Int() == 1) places.insert(kind + param);
    if (kind == "deco" && !Assets::Has(param, typeid(Object)))
      Fault("DataStage_Roundgroup", round, name + " shows scenery that isn't there: " + param);
  }
  // A rectangle of 7 by 5 must have 35 rows. Fewer mean that a cell was left out.
  EXPECT_EQ(tables.Rows(name).size(), static_cast<std::size_t>(width * height)) << name;
  const auto need = [&](const std::string& place) {
    if (!places.contains(place)) Fault("DataStage_Roundgroup", round, name + " has no place " + place);
  };
  // The number of player places depends on the stage, not on the map, which is why the stage is
  // passed in along with its round.
  for (int i = 1; i <= stage["deck_slotcount"].Int(); ++i) need("player" + std::to_string(i));
  // The group has six slots, with columns from mon_01_ to mon_06_. An id of 0 marks an empty slot,
  // whose position is then not asked for.
  const Json& monsters = tables.Row("DataStage_StageMonsterGroupBase", round["monstergroup_id"].Text());
  std::set<std::string> taken;
  for (int i = 1; i <= 6; ++i) {
    const std::string slot = "mon_0" + std::to_string(i) + '_', place = monsters[slot + "respawn_pos"].Text();
    if (monsters[slot + "id"].Int() == 0) continue;
    need("enemy" + place);
    // A set refuses a second entry of the same place, which shows that two monsters would stand on
    // one cell.
    if (!taken.insert(place).second) Fault("DataStage_StageMonsterGroupBase", monsters, "two stand at " + place);
  }
}

void StagesHaveTheirRounds(PackedTables& tables) {
  for (const Json& stage : tables.Rows("DataStage_StageBase")) {
    // Is reported on its own, because the loop below wouldn't run at all for such a stage.
    if (stage["roundgroup_vol"].Int() < 1) Fault("DataStage_StageBase", stage, "has no rounds");
    for (int i = 1; i <= stage["roundgroup_vol"].Int(); ++i) {
      const std::string key = stage["roundgroup_id"].Text() + ' ' + std::to_string(i);
      // Rounds are numbered from 1 within their group, and the key joins both. A round that
      // several stages use is checked for each of them, since they may send decks of different
      // sizes.
      const Json& round = tables.Row("DataStage_Roundgroup", key);
      if (round.IsNone())
        Fault("DataStage_StageBase", stage, "DataStage_Roundgroup has no row " + key);
      else
        CheckMap(tables, stage, round);
    }
  }
}

/// Towers of both sides stand at places of their own, and each level of a guild's tower has its own skill.
void TowersCanFight(PackedTables& tables) {
  // Searches a map for a cell of the given side and number. These maps are fixed here by name, as
  // the towers' places aren't named in a table that a rule could follow.
  const auto needPlace = [&](const char* map, const std::string& side, const std::string& place) {
    const bool isThere = std::ranges::any_of(tables.Rows(map), [&](const Json& cell) {
      return cell["objecttype"].Text() == side && cell["objecttype_param"].Text() == place;
    });
    if (!isThere) ADD_FAILURE() << map << " has no place " << place << " for a tower of the " << side;
  };
  needPlace("MapItemData_0600", "enemy", "10");
  for (const char* const side : {"player", "enemy"})
    for (const char* const place : {"10", "11"}) needPlace("MapItemData_0700", side, place);
  for (const Json& tower : tables.Rows("DataGuild_Guild_Tower")) {
    // The skills of a tower have consecutive numbers, one for each level. If skill1 is 5000 and
    // the highest level 3, then 5000, 5001 and 5002 must exist, of which Names checks only the
    // first.
    const int first = tables.Row("DataHero_HeroBase", tower["guildtower_heroid"].Text())["skill1"].Int();
    for (int level = 0; level < tower["guildtower_maxlevel"].Int(); ++level)
      if (tables.Row("DataHero_SkillBase", std::to_string(first + level)).IsNone())
        Fault("DataGuild_Guild_Tower", tower, "has no skill at level " + std::to_string(level + 1));
  }
}

// Names lets 0 pass as naming nothing, so a hero without a first skill needs this rule of his own.
void HeroesHaveASkill(PackedTables& tables) {
  for (const Json& hero : tables.Rows("DataHero_HeroBase"))
    if (hero["skill1"].Int() == 0) Fault("DataHero_HeroBase", hero, "has no skill");
}

/// Units without a picture of their own would look like somebody else.
void UnitsHaveTheirPicture(PackedTables& tables) {
  for (const char* const table : {"DataHero_HeroBase", "DataHero_Costume"}) {
    for (const Json& row : tables.Rows(table)) {
      for (const char* const column : {"heroPrefab", "AwakenPrefab"}) {
        // The figure is what follows the first underscore: hero_ann gives ann. Without an
        // underscore find returns npos, and adding 1 wraps it to 0, so the whole name is kept.
        const std::string name = row[column].Text(), figure = name.substr(name.find('_') + 1);
        // One of three is enough: a token, an illustration, or an object with the full name of the
        // prefab.
        const bool isDrawn = Assets::Has("token_" + figure, typeid(Sprite)) ||
                             Assets::Has("illust_" + figure, typeid(Sprite)) || Assets::Has(name, typeid(Object));
        if (!name.empty() && !isDrawn) Fault(table, row, "figures/cast.txt makes no picture for " + name);
      }
    }
  }
}

/// Rows 1 to 200, which is how the battles count.
void DiceAreComplete(PackedTables& tables) {
  // A gap would show only when a battle happens to roll that number, so each row is asked for by
  // itself.
  for (const char* const dice : {"DataMain_RT", "DataMain_Event_Throw_RT"})
    for (int i = 1; i <= 200; ++i) EXPECT_FALSE(tables.Row(dice, std::to_string(i)).IsNone()) << dice << i;
}

/// 1 is money; everything else is an item, which the card shows.
void GoodsHaveAPrice(PackedTables& tables) {
  for (const Json& product : tables.Rows("DataItem_shop")) {
    const std::string money = product["money_type"].Text();
    // Money type 1 is left out of the lookup, since it isn't the number of an item.
    if (money != "1" && tables.Row("DataItem_Item", money).IsNone())
      Fault("DataItem_shop", product, "is paid with an item that isn't there: " + money);
    // What is bought with real money is known to the store of the device by this number, so it
    // can't be empty.
    if (money == "1" && product["productID_and_gl"].Text().empty())
      Fault("DataItem_shop", product, "has no number in the store of the device");
    if (product["price"].Int() < 1) Fault("DataItem_shop", product, "costs nothing");
  }
}

/// What the first stage pays is spent in the lesson behind it, on a summon.
void TheFirstRewardPaysForTheFirstSummon(PackedTables& tables) {
  // Both rows are fixed by number, so whoever moves the first stage or the first summon to other
  // rows must change them here as well. The rule wants the same item on both sides and at least as
  // much of it as the summon takes: a reward of 10 covers a count of 10, but not of 11.
  const Json &stage = tables.Row("DataStage_StageBase", "100100"), &summon = tables.Row("DataMain_DrawStructure", "2");
  if (summon["resource1"].Text() != stage["first_reward_id"].Text() ||
      summon["count"].Int() > stage["first_reward_count"].Int())
    Fault("DataMain_DrawStructure", summon,
          "can't be paid with the first reward of stage 100100: the first lesson stops there");
}

/// For the same money, another treasure for another price.
void DearerTreasuresHoldMore(PackedTables& tables) {
  std::map<std::string, std::string> prices;
  for (const Json& product : tables.Rows("DataItem_shop")) {
    // Follows the product to its item, whose effect tells whether it is a treasure and whose first
    // parameter tells which one.
    const Json& thing = tables.Row("DataItem_Item", product["ItemIndex"].Text());
    if (thing["system_efx"].Text() != "Cash_random_get") continue;
    // The currency is part of the key, because prices in different currencies can't be compared.
    const std::string treasure = product["money_type"].Text() + ' ' + thing["system_efx_param1"].Text();
    const std::string price = product["price"].Text();
    // try_emplace keeps the price that was seen first and returns it for each later product. If
    // one treasure costs 100 and then 200 of the same currency, the second product is reported.
    if (prices.try_emplace(treasure, price).first->second != price)
      Fault("DataItem_shop", product, "holds the same as another for " + prices[treasure]);
  }
}

/// What money buys in crystals, the dearest bundles first.
double CrystalsFor(std::int64_t money, const std::map<std::int64_t, double, std::greater<>>& bundles) {
  double crystals = 0;
  // Takes as many of the dearest bundle as the money allows, then goes on with the rest. With
  // bundles of 10000 for 1200 crystals and 3000 for 300, 15000 buys 1200 + 300 = 1500, and 2000
  // are left over. The crystals must be added before money is reduced, as both use its old value.
  for (const auto& [price, brings] : bundles) crystals += static_cast<double>(money / price) * brings, money %= price;
  return crystals;
}

/// No offer costs more than the shelf beside it: not in crystals, and not for money, which buys crystals too. Packages
/// with something that no crystals buy are worth what they ask.
void OffersAreWorthTheirPrice(PackedTables& tables) {
  // Kept as texts, because they are compared with columns that are read as texts.
  const std::string crystals = "6", money = "1", shelf = "0";
  // worth holds the lowest price in crystals that any product asks for one piece, onShelf only
  // that of products on the shelf. A crystal is worth 1 from the start, so crystals inside a
  // package count like any other thing.
  std::map<std::string, double> worth = {{crystals, 1}}, onShelf;  // in crystals, one of each thing
  std::map<std::int64_t, double, std::greater<>> bundles;
  // Enters a price, or lowers the one already there. The reference points into the map, so
  // assigning to it changes the entry.
  const auto lower = [](std::map<std::string, double>& prices, const std::string& thing, double price) {
    double& least = prices.try_emplace(thing, price).first->second;
    least = std::min(least, price);
  };
  for (const Json& product : tables.Rows("DataItem_shop")) {
    const std::string thing = product["ItemIndex"].Text(), paidWith = product["money_type"].Text();
    // The bonus counts as part of the goods: 100 and 20 more for 60 crystals make 0.5 for one. As
    // a double it also keeps the divisions below from being cut to whole numbers.
    const double brings = product["Count"].Int() + product["bonus_count"].Int();
    // Remembers what each price in money brings in crystals, which CrystalsFor uses later. This
    // pass must be complete before the products are judged.
    if (paidWith == money && thing == crystals) bundles[product["price"].Int()] = brings;
    if (paidWith != crystals) continue;
    lower(worth, thing, product["price"].Int() / brings);
    if (product["Type"].Text() == shelf) lower(onShelf, thing, product["price"].Int() / brings);
  }
  std::map<std::string, double> inside;  // of packages; infinite: it holds something that no crystals buy
  for (const Json& content : tables.Rows("DataItem_package")) {
    const std::string thing = content["ItemIndex"].Text();
    const Json& item = tables.Row("DataItem_Item", thing);
    // Such an item stands for a quantity of another one: the second parameter names it and the
    // first tells how many. Three items that hold 50 crystals each add 150 to the package.
    const bool isResource = item["system_efx"].Text() == "Cash_resource";
    const auto known = worth.find(isResource ? item["system_efx_param2"].Text() : thing);
    const int each = isResource ? item["system_efx_param1"].Int() : 1;
    // Infinity stays infinity whatever is added, so one thing without a price in crystals makes
    // the package pass the comparison at the end.
    inside[content["Type"].Text()] +=
        known == worth.end() ? std::numeric_limits<double>::infinity() : known->second * each * content["Count"].Int();
  }
  // Leads from the item sold to the category of quests that comes with it.
  const std::map<std::string, std::string> growth = {
      {"904016", "4016"}, {"904017", "4017"}, {"904026", "4018"}, {"904027", "4019"}};  // and the quests they pay for
  std::map<std::string, double> ofQuests;
  // Adds up the crystals that the quests of a category pay, over all its quests.
  for (const Json& quest : tables.Rows("DataQuest_Achievement"))
    if (quest["rewarditem"].Text() == crystals) ofQuests[quest["category"].Text()] += quest["count"].Int();

  for (const Json& product : tables.Rows("DataItem_shop")) {
    const std::string thing = product["ItemIndex"].Text();
    const Json& item = tables.Row("DataItem_Item", thing);
    // The offer is measured against its count at the shelf's price. At 5 crystals each on the
    // shelf, 10 pieces for 60 are reported, because 50 would do.
    if (product["money_type"].Text() == crystals && onShelf.contains(thing) && product["Type"].Text() != shelf &&
        product["price"].Int() > onShelf[thing] * product["Count"].Int())
      Fault("DataItem_shop", product, "costs less on the shelf");
    const auto quests = growth.find(thing);
    const bool isPackage = item["system_efx"].Text() == "Cash_package";
    // From here on only purchases with money matter, and of these only packages and the items with
    // quests. Plain crystal bundles are the measure itself.
    if (product["money_type"].Text() != money || (!isPackage && quests == growth.end())) continue;
    // There are three ways to value a purchase: its bonus and the crystals of its quests, the
    // price in crystals if the same package is also sold for them, or else the sum of its
    // contents.
    const double holds = quests != growth.end()  ? product["bonus_count"].Int() + ofQuests[quests->second]
                         : worth.contains(thing) ? worth[thing]
                                                 : inside[item["system_efx_param1"].Text()];
    if (holds < CrystalsFor(product["price"].Int(), bundles))
      Fault("DataItem_shop", product, "holds less than the crystals for the same money");
  }
}

/// Scrolls show by their own stars how good the summon is that they pay for.
void DearerScrollsSummonBetterHeroes(PackedTables& tables) {
  std::map<int, std::pair<double, double>> starsOfScrolls;  // the least and the most that one of so many stars brings
  for (const Json& summon : tables.Rows("DataMain_DrawStructure")) {
    // The item that pays for the summon tells its stars. Summons are grouped by this number, not
    // by the item.
    const int stars = tables.Row("DataItem_Item", summon["resource1"].Text())["star"].Int();
    if (stars == 0) continue;  // crystals, points, silver
    double sum = 0, weights = 0;
    for (const Json& grade : tables.Rows("DataHero_DrawRate")) {
      if (grade["Type"].Int() != summon["Type"].Int()) continue;
      // Gives the average grade, weighted by the rates: 90 for grade 3 and 10 for grade 4 make
      // (270 + 40) / 100 = 3.1. The rates needn't add up to 100.
      sum += grade["Rate"].Int() * grade["summon_grade"].Int();
      weights += grade["Rate"].Int();
    }
    // The two names refer to the entry in the map, so the lines below widen the range that is
    // stored there.
    auto& [least, most] = starsOfScrolls.try_emplace(stars, sum / weights, sum / weights).first->second;
    least = std::min(least, sum / weights);
    most = std::max(most, sum / weights);
  }
  double best = 0;
  // The map is sorted by stars, so the scrolls come from the fewest upwards. Even the worst summon
  // of a scroll must beat the best of the scroll before it, and an equal average fails.
  for (const auto& [stars, brings] : starsOfScrolls) {
    EXPECT_GT(brings.first, best) << "a scroll of " << stars << " stars is no better than one of fewer";
    best = brings.second;
  }
}

/// "How to get this hero": each route of his page leads to a place that gives him, or pieces of him.
void HeroesAreWhereTheirPageSays(PackedTables& tables) {
  // The values are those of the columns location_id1 to location_id6, so the order of the names
  // matters.
  enum Route { Summon = 1, Stage, Mix, ArenaShop };
  constexpr int honourGoods = 2, skillFairies[] = {8020, 8021};  // the screen for skills leads to their pages
  // The route's parameter isn't itself a Type of DataHero_DrawRate: parameter 4 means type 8. A
  // parameter that has no entry here leads nowhere and is reported.
  const std::map<int, int> oddsOfSummon = {{1, 1}, {2, 2}, {4, 8}, {5, 5}, {6, 6}};  // by the route's parameter
  // Finds the hero behind an item. A piece names the item that is made from it, and only that one
  // names the hero, so pieces take one step more.
  const auto heroOf = [&](const std::string& thing) {
    const Json& item = tables.Row("DataItem_Item", thing);
    const bool isPiece = item["system_efx"].Text() == "Cash_craft";
    return (isPiece ? tables.Row("DataItem_Item", item["system_efx_param1"].Text()) : item)["system_efx_param1"].Int();
  };
  // Joins odds, reward groups and drops once for all heroes, since doing it for each of them would
  // go through both tables again and again.
  std::set<std::pair<int, int>> summoned;  // odds, hero
  for (const Json& grade : tables.Rows("DataHero_DrawRate"))
    for (const Json& drop : tables.Rows("DataItem_Itemdrop"))
      if (drop["reward_group"].Int() == grade["reward_group"].Int())
        summoned.emplace(grade["Type"].Int(), heroOf(drop["reward_itemidx"].Text()));
  for (const Json& hero : tables.Rows("DataHero_HeroBase")) {
    const int id = hero["id"].Int();
    // Slot 1 of a fusion holds the hero that comes out of it, so a hero in another slot isn't
    // found this way.
    const auto isMixed = [id](const Json& slot) {
      return slot["slot_number"].Int() == 1 && slot["mix_material"].Int() == id;
    };
    const auto leadsToHim = [&](int route, const std::string& place) {
      if (route == Summon) {
        const auto odds = oddsOfSummon.find(std::stoi(place));
        return odds != oddsOfSummon.end() && summoned.contains({odds->second, id});
      }
      if (route == Mix) return std::ranges::any_of(tables.Rows("DataMain_HeroMix"), isMixed);
      if (route == ArenaShop)
        return std::ranges::any_of(tables.Rows("DataItem_shop"), [&](const Json& goods) {
          return goods["Type"].Int() == honourGoods && heroOf(goods["ItemIndex"].Text()) == id;
        });
      // Routes with other numbers are accepted without a look, as nothing is known here about
      // where they lead.
      if (route != Stage) return true;
      const Json& stage = tables.Row("DataStage_StageBase", place);
      const Json& area = tables.Row("DataStage_AreaBase", stage["area"].Text());
      // Missing returns null when the sprite is there, so any other result means that the page
      // would lack its picture.
      if (Missing(tables, "sprite", area["area_bg_img_prefab"].Text() + "_navi")) return false;  // his page shows it
      // A stage gives the hero if one of its five draws is he or a piece of him.
      for (int draw = 1; draw <= 5; ++draw)
        if (const std::string thing = stage["reward_draw_" + std::to_string(draw)].Text(); heroOf(thing) == id)
          return true;
      return false;
    };
    // A page has up to six routes. Those with the number 0 are unused and aren't followed.
    for (int i = 1; i <= 6; ++i) {
      const std::string number = std::to_string(i), place = hero["location_param" + number].Text();
      const int route = hero["location_id" + number].Int();
      if (route > 0 && !leadsToHim(route, place))
        Fault("DataHero_HeroBase", hero, "isn't where route " + number + " leads");
    }
    // For other heroes a page without routes is accepted. These two need at least the first one,
    // because another screen sends players to their pages.
    if (std::ranges::count(skillFairies, id) > 0 && hero["location_id1"].Int() == 0)
      Fault("DataHero_HeroBase", hero, "raises skills, but can be had nowhere");
  }
}

/// The fusion's screen asks for them by number.
void FusedHeroesSpeak(PackedTables& tables) {
  // The number of the text is this base plus the hero's id: hero 1012 says text 41012. Only slot 1
  // is asked, which holds the hero that is made.
  constexpr int firstSpeech = 40000;
  for (const Json& slot : tables.Rows("DataMain_HeroMix"))
    if (slot["slot_number"].Int() == 1 &&
        Missing(tables, "text", std::to_string(firstSpeech + slot["mix_material"].Int())))
      Fault("DataMain_HeroMix", slot, "says nothing");
}

/// Some monsters blow themselves up. The boss whose fall ends the battle is none of them.
void NoBossKillsHimself(PackedTables& tables) {
  for (const Json& stage : tables.Rows("DataStage_StageBase")) {
    if (stage["stage_cleartype"].Int() != 1) continue;
    // The rounds count from 1, so the volume is also the number of the last round, and only its
    // boss ends the stage.
    const Json& round =
        tables.Row("DataStage_Roundgroup", stage["roundgroup_id"].Text() + ' ' + stage["roundgroup_vol"].Text());
    const Json& group = tables.Row("DataStage_StageMonsterGroupBase", round["monstergroup_id"].Text());
    // mon_leader tells the slot of the boss: 3 leads to the column mon_03_id.
    const Json& boss = tables.Row("DataHero_HeroBase", group["mon_0" + group["mon_leader"].Text() + "_id"].Text());
    for (int i = 1; i <= 4; ++i) {
      const Json& skill = tables.Row("DataHero_SkillBase", boss["skill" + std::to_string(i)].Text());
      if (skill["pre_act1_system_efx"].Text() == "Instant_destruction_self")
        Fault("DataStage_StageBase", stage, "its boss ends the battle himself");
    }
  }
}

/// The world map shows one page for what a stage has opened.
void ModesOpenOneByOne(PackedTables& tables) {
  // Collects the stages that open a mode. The set refuses one that is already in it, so the second
  // mode behind the same stage is reported.
  std::set<std::string> openers;
  for (const char* const mode : {"20000", "30000", "40000", "50000", "60000", "120000"}) {
    const Json& area = tables.Row("DataStage_AreaBase", mode);
    if (!openers.insert(area["prev_stage"].Text()).second)
      Fault("DataStage_AreaBase", area, "opens together with another mode");
  }
}

/// What using a thing does needs what its values name.
void ThingsCanBeUsed(PackedTables& tables) {
  // Compares a column row by row instead of asking for a key, since values such as the Type of a
  // package belong to many rows.
  const auto isAmong = [&](const char* table, const char* column, const std::string& value) {
    const std::vector<Json>& rows = tables.Rows(table);
    return std::ranges::any_of(rows, [&](const Json& row) { return row[column].Text() == value; });
  };
  for (const Json& item : tables.Rows("DataItem_Item")) {
    const std::string use = item["system_efx"].Text(), value = item["system_efx_param1"].Text();
    const auto finds = [&] {
      if (use == "Cash_hero") return isAmong("DataHero_HeroBase", "id", value);
      if (use == "Cash_craft") return isAmong("DataItem_Item", "index", value);
      if (use == "Cash_costume") return isAmong("DataHero_Costume", "id", value);
      if (use == "Cash_package") return isAmong("DataItem_package", "Type", value);
      if (use == "Cash_resource") return isAmong("DataItem_Item", "index", item["system_efx_param2"].Text());
      // Must come before the two cases below, which would search their tables for 0. Other rune
      // effects with a value fall through to the end.
      if (use.starts_with("Cash_rune_") && value == "0") return true;  // stands for all of its level
      if (use == "Cash_rune_amplify") return isAmong("DataItem_Item_Amplify_SubOp", "index", value);
      if (use == "Cash_rune_convert") return isAmong("DataItem_Item_Convert_SubOp", "index", value);
      if (use == "Cash_random_get" || use == "Cash_select" || use == "Cash_select_hero")
        return isAmong("DataItem_Itemdrop", "reward_group", value);
      // Effects that aren't listed above have no value to look up, so they pass.
      return true;
    };
    if (!finds()) Fault("DataItem_Item", item, use + " finds nothing for " + value);
  }
}

/// Things share some effects with battles, under the numbers that servers and clients know them by.
void EffectsHaveTheirNumbers(PackedTables& tables) {
  for (const Json& effect : tables.Rows("DataMain_SystemEffect")) {
    // Effects that things don't use come back as none and may have any number. The others must
    // have the same number in the table as in the code.
    const _tagSYSTEMEFFECT ofItems = ItemEffectOf(effect["system_effect"].Text());
    if (ofItems != _tagSYSTEMEFFECT::none && effect["index"].Int() != static_cast<int>(ofItems))
      Fault("DataMain_SystemEffect", effect, Format("its number is {0}", ofItems));
  }
}

void TuningValuesNameItems(PackedTables& tables) {
  for (const Json& value : tables.Rows("DataMain_Config")) {
    // Only for these keys does config_kr hold an item. In other rows it is a value of another
    // kind, so the prefix has to be checked first, and Names can't be used for the column.
    const std::string key = value["IndexKey"].Text(), item = value["config_kr"].Text();
    if ((key.starts_with("c_silverstore_") && Contains(key, "_item")) || key.starts_with("c_summon_mileage_reward_"))
      if (tables.Row("DataItem_Item", item).IsNone()) Fault("DataMain_Config", value, "there is no item " + item);
  }
}

/// The season pass counts for all weeks that have begun: who comes late must not do the same for each of them.
void WeeksAskForDifferentDeeds(PackedTables& tables) {
  constexpr int ofSeasonPass = 72, ofWeek = 2;
  // Two quests ask for the same deed when both category and require agree. The value is the week
  // in which the deed was first seen.
  std::map<std::pair<int, int>, int> weekOfDeed;
  for (const Json& quest : tables.Rows("DataQuest_Achievement")) {
    if (quest["event_check"].Int() != ofSeasonPass || quest["mission_category_check"].Int() != ofWeek) continue;
    if (quest["value0"].Int() == ofSeasonPass) continue;  // counts the others of its week
    // For a repeated deed try_emplace leaves the first week in place and points to it, so the
    // message can name the week that already asks for it.
    const auto [same, isNew] =
        weekOfDeed.try_emplace({quest["category"].Int(), quest["require"].Int()}, quest["mission_tap"].Int());
    if (!isNew) Fault("DataQuest_Achievement", quest, "week " + std::to_string(same->second) + " asks for the same");
  }
}

// A rule runs only if it stands here, also one that is written out above. The rules don't build on
// each other's results, so their order only decides the order of the messages. Names of tables and
// columns are stored when the list is made and looked up when the rule runs.
const Rule rules[] = {
    Names("DataHero_HeroBase", "name story", "text"),
    Names("DataHero_HeroBase", "heroIcon Heroillust", "sprite"),
    Names("DataHero_HeroBase", "dead_sound", "sound"),
    Names("DataHero_HeroBase", "skill#", "DataHero_SkillBase"),
    Names("DataHero_HeroBase", "stargrade", "DataMain_Grade"),
    Names("DataHero_HeroBase", "phase_index", "DataHero_Phase"),
    Names("DataHero_HeroBase", "awaken_id", "DataMain_Awaken"),
    HeroesHaveASkill,
    UnitsHaveTheirPicture,
    HeroesAreWhereTheirPageSays,
    TowersCanFight,
    Names("DataHero_SkillBase", "skillname skilldesc skill_cutscene_text skill_lv_up_spec_text", "text"),
    Names("DataHero_SkillBase", "icon", "sprite"),
    Names("DataHero_SkillBase", "cutscene_sound", "sound"),
    Names("DataHero_SkillBase", "nextskill", "DataHero_SkillBase"),
    Names("DataHero_SkillBase", "VFXID", "DataVFX_VFX"),
    Names("DataHero_SkillBase", "sub_act#_system_efx pre_act#_system_efx", "DataMain_SystemEffect"),
    PatternsCoverTheirDistance,
    EffectsOfSkillsDoSomething,
    Names("DataMain_SystemEffect", "buff_efx_desc buff_efx_desc_ingame", "text"),
    Names("DataMain_SystemEffect", "buff_efx_image", "sprite"),
    EffectsHaveTheirNumbers,
    Names("DataVFX_VFX", "VFX_my_sound VFX_my_sound_cast VFX_tg_sound VFX_my_voice VFX_my_voice_jp", "sound"),
    Names("DataVoice_HeroVoice", "id", "DataHero_HeroBase"),
    Names("DataVoice_StringBasedVoice", "StringKey", "text"),
    DiceAreComplete,
    Names("DataStage_StageBase", "stagename help_msg_text help_msg_text2", "text"),
    Names("DataStage_StageBase", "prev_stage next_stage", "DataStage_StageBase"),
    Names("DataStage_StageBase", "area next_area", "DataStage_AreaBase"),
    Names("DataStage_StageBase", "first_reward_id", "DataItem_Item"),
    Names("DataStage_StageBase", "story_in story_out", "DataMain_Story"),
    StagesHaveTheirRounds,
    Names("DataStage_Roundgroup", "monstergroup_id", "DataStage_StageMonsterGroupBase"),
    Names("DataStage_Roundgroup", "map_theme", "DataTheme_MapTheme"),
    Names("DataStage_Roundgroup", "map_id", "DataStage_Mapcamera"),
    Names("DataStage_Roundgroup", "soundbgm", "sound"),
    Names("DataStage_StageMonsterGroupBase", "mon_##_id", "DataHero_HeroBase"),
    Names("DataStage_StageCorrectionBase", "Index", "DataStage_StageBase"),
    Names("DataStage_AreaBase", "areaname", "text"),
    Names("DataStage_AreaBase", "area_bg_img_prefab", "sprite"),
    AreasOpen,
    AreasBehindStarsBegin,
    ModesOpenOneByOne,
    NoBossKillsHimself,
    AreasHaveTheirStages,
    Names("DataStage_Difficulty", "difficulty_name difficulty_desc", "text"),
    Names("DataStage_StageBase", "reward_draw_#", "DataItem_Item"),
    TowersHaveTheirFloors,

    // Growth
    AreLevels("DataMain_PlayerLv", "Level", "Exp"),
    AreLevels("DataMain_HeroExp", "Level", "Grade_1"),
    AreLevels("DataMain_HeroGainExp", "Level"),
    AreLevels("DataMain_HeroRewardExp", "Level"),
    Names("DataMain_Awaken", "material_#", "DataItem_Item"),
    Names("DataMain_HeroMix", "mix_material", "DataHero_HeroBase"),
    FusedHeroesSpeak,
    Names("DataMain_Collection", "CollectionGroupName", "text"),
    Names("DataMain_Collection", "CollectionHeroID", "DataHero_HeroBase"),
    Names("DataMain_CollectionQuest", "CollectionGroupName", "text"),
    Names("DataMain_CollectionQuest", "CollectionHeroID_##", "DataHero_HeroBase"),
    Names("DataMain_CollectionQuest", "RewardItemID_## SkillSystemEfxItemID_##", "DataItem_Item"),
    Names("DataMain_Private", "id", "DataHero_HeroBase"),
    Names("DataMain_Private", "speech#", "text"),
    Names("DataMain_Loading", "HeroIndex", "DataHero_HeroBase"),
    Names("DataMain_Loading", "LoadingSpeech LoadingSkill", "text"),

    Names("DataMain_Story", "link", "DataMain_Story"),
    Names("DataMain_Story", "bg bg_ingame image", "sprite"),
    Names("DataMain_Story", "L_hero R_hero", "DataHero_HeroBase"),
    Names("DataMain_Story", "L_Script R_Script", "text"),

    Names("DataHero_Costume", "basehero", "DataHero_HeroBase"),
    Names("DataHero_Costume", "baseitem", "DataItem_Item"),
    Names("DataHero_Costume", "costume_name costume_desc", "text"),
    Names("DataHero_Costume", "heroIcon", "sprite"),
    Names("DataHero_Costume", "option_index_#", "DataHero_Costume_Option"),
    Names("DataHero_Costume_Option", "costume_option_system_efx", "DataMain_SystemEffect"),
    Names("DataHero_Tower", "tower_skill_text_id tower_skill_desc_id", "text"),
    Names("DataHero_Tower", "tower_skill_system_efx", "DataMain_SystemEffect"),
    Names("DataHero_Phase", "change_phase_index", "DataHero_Phase"),
    Names("DataHero_Phase", "skill_# condition_useskillid", "DataHero_SkillBase"),

    // Items and runes
    Names("DataItem_Item", "name desc", "text"),
    Names("DataItem_Item", "icon package_icon add_icon", "sprite"),
    Names("DataItem_Item", "setIndex", "DataItem_Item_SetData"),
    ThingsCanBeUsed,
    Names("DataItem_Item_SetData", "set_name_index sub_act#_system_efx_desc", "text"),
    Names("DataItem_Item_SetData", "set_image", "sprite"),
    Names("DataItem_Item_SetData", "sub_act#_system_efx", "DataMain_SystemEffect"),
    Names("DataItem_Item_Upgrade_SubOp", "prefix_name_index sub_option_system_efx", "text"),
    Names("DataItem_Item_Upgrade_SubOp", "sub_option_system_efx", "DataMain_SystemEffect"),
    Names("DataItem_Item_Upgrade_SubOp_Ban", "banned_option_#", "DataItem_Item_Upgrade_SubOp"),
    Names("DataItem_Item_Amplify_SubOp", "sub_option_range_desc", "text"),
    Names("DataItem_Item_Convert_SubOp", "sub_option_range_desc", "text"),
    AreLevels("DataItem_Item_Upgrade_Cost", "item_level"),
    Names("DataItem_Item_Choice_MainOp", "main_option", "DataMain_SystemEffect"),
    Names("DataItem_Rune_spec", "index", "DataItem_Item"),
    Names("DataItem_Rune_spec", "opt_main", "DataItem_Item_Upgrade_Op"),

    // Shops and summons
    Names("DataItem_shop", "ItemIndex bonus_item", "DataItem_Item"),
    Names("DataItem_shop", "name shop_desc home_short_text", "text"),
    Names("DataItem_shop", "icon home_icon_name", "sprite"),
    GoodsHaveAPrice,
    DearerTreasuresHoldMore,
    OffersAreWorthTheirPrice,
    TheFirstRewardPaysForTheFirstSummon,
    DearerScrollsSummonBetterHeroes,
    TuningValuesNameItems,
    Names("DataItem_package", "ItemIndex", "DataItem_Item"),
    Names("DataItem_select", "ItemIndex", "DataItem_Item"),
    Names("DataItem_Itemdraw", "ItemIndex", "DataItem_Item"),
    Names("DataItem_Itemdrop", "reward_itemidx", "DataItem_Item"),
    Names("DataItem_SilverStore", "ItemID", "DataItem_Item"),
    Names("DataItem_SilverStore", "StringText", "text"),
    Names("DataItem_Happytime", "happytime_reward", "DataItem_Item"),
    Names("DataMain_Chat_JackpotNoti", "jackpot_item_id", "DataItem_Item"),
    Names("DataMain_DrawStructure", "name NoticeText", "text"),
    Names("DataMain_DrawStructure", "resource1", "DataItem_Item"),
    Names("DataMain_DrawStructure", "img_KR img_JP img_GL img_TW img_CN", "sprite"),
    Names("DataMain_DrawStructure", "pick_up_hero_#", "DataHero_HeroBase"),
    AreAmong("DataMain_DrawStructure", "Type", "DataHero_DrawRate", "Type"),
    AreAmong("DataMain_SummonRotation", "Type", "DataHero_DrawRate", "Type"),
    AreAmong("DataHero_DrawRate", "reward_group", "DataItem_Itemdrop", "reward_group"),
    Names("DataHero_DrawRate", "description_#", "text"),
    Names("DataMain_EventBuff", "Title Title_desc", "text"),
    Names("DataMain_EventBuff", "Icon", "sprite"),

    // Quests and tutorials
    Names("DataQuest_Achievement", "name text_desc synthstring#", "text"),
    Names("DataQuest_Achievement", "rewarditem sub_reward#", "DataItem_Item"),
    Names("DataQuest_Achievement", "pre_quest_condition#", "DataQuest_Achievement"),
    Names("DataQuest_Achievement", "challenge_mission_ui_image", "sprite"),
    WeeksAskForDifferentDeeds,
    Names("DataQuest_MainQuest", "QuestIndex#", "DataQuest_Achievement"),
    Names("DataQuest_MainQuest", "rewardItem", "DataItem_Item"),
    Names("DataQuest_MainQuest", "Reward_Name Reward_Desc", "text"),
    Names("DataQuest_Promotion_Mission", "Mission_Day#_Reward", "DataItem_Item"),
    Names("DataQuest_Request_List", "name minimum_condition", "text"),
    Names("DataQuest_Request_List", "reward#_id", "DataItem_Item"),
    Names("DataQuest_Request_Group", "request_id", "DataQuest_Request_List"),
    Names("DataQuest_Request_Script", "script_id", "text"),
    Names("DataQuest_HelpBE", "Help_start_title", "text"),
    Names("DataQuest_HelpBE", "Help_start_index", "DataQuest_TutorialBE"),
    Names("DataQuest_TutorialBE", "BE_title_text BE_desc_text", "text"),
    Names("DataQuest_TutorialBE_New", "BE_hero_name BE_desc_text", "text"),
    Names("DataQuest_TutorialBE_New", "BE_tuto_next", "DataQuest_TutorialBE_New"),
    Names("DataQuest_TutorialBE_New", "BE_tuto_stage_id", "DataStage_StageBase"),
    Names("DataQuest_TutorialBE_Tip", "BE_desc_text", "text"),

    // Tower, arena, rifts, raid
    Names("DataStage_Tower_Floor", "reward_item_## reward_draw_##", "DataItem_Item"),
    AreAmong("DataStage_Tower_Floor", "month_01_empower", "DataStage_Empower_Group", "group_index"),
    Names("DataStage_Tower_Rank", "rank_text", "text"),
    Names("DataStage_Tower_Rank", "rank_image rank_image_roman", "sprite"),
    Names("DataStage_Empower_Group", "empower_index", "DataStage_Empower"),
    Names("DataStage_Empower", "name desc", "text"),
    Names("DataStage_Empower", "icon", "sprite"),
    Names("DataStage_Empower", "sub_act#_system_efx", "DataMain_SystemEffect"),
    Names("DataStage_Rift", "area_index rift_stage", "DataStage_AreaBase"),
    Names("DataStage_Arena_Rank_Reward", "rank_text rank_origin_text", "text"),
    Names("DataStage_Arena_Rank_Reward", "rank_image_large rank_image_small rank_image_roman", "sprite"),
    Names("DataStage_Arena_NPC_Deck", "NPC_Name NPC_Speech NPC_Speech_Win NPC_Speech_Lose", "text"),
    Names("DataStage_Arena_NPC_Deck", "Hero_Select_#", "DataStage_Arena_NPC_Base"),
    Names("DataStage_Arena_NPC_Base", "HeroID", "DataHero_HeroBase"),
    Names("DataStage_Arena_NPC_Base", "Skill#", "DataHero_SkillBase"),
    Names("DataStage_Arena_Enemy_Select", "Enemy_Slot_#", "DataStage_Arena_NPC_Deck"),
    Names("DataStage_Arena_Stat_Adjust", "arena_stat_message", "text"),
    Names("DataQuest_Arena_Star_Reward", "rewarditem", "DataItem_Item"),
    Names("DataRaid_RaidBoss_Info", "raidboss_info_stage", "DataStage_StageBase"),
    Names("DataRaid_RaidBoss_Info", "raidboss_info_heroid", "DataHero_HeroBase"),
    Names("DataRaid_RaidBoss_Info", "raidboss_info_pattern_name raidboss_info_pattern_desc", "text"),
    Names("DataRaid_RaidBoss_Info", "raidboss_info_pattern_skill#", "DataHero_SkillBase"),
    Names("DataRaid_RaidBoss_Grade", "raidboss_grade_image raidboss_reward_image", "sprite"),
    AreAmong("DataRaid_RaidBoss_Grade", "raidboss_grade_reward_00", "DataItem_Itemdrop", "reward_group"),

    // Guilds
    AreLevels("DataGuild_Guild_Level", "guild_level", "guild_exp"),
    AreLevels("DataGuild_Guild_Tower_EnchantCost", "guildtower_enchant_level"),
    Names("DataGuild_Guild_Attendance", "private_reward_item_# guild_reward_item_#", "DataItem_Item"),
    Names("DataGuild_Guild_Donation", "donation_require_item_##", "DataItem_Item"),
    Names("DataGuild_Guild_Emblem", "emblem_img emblem_img_small", "sprite"),
    Names("DataGuild_Guild_Raid_AddReward", "stageindex", "DataStage_StageBase"),
    Names("DataGuild_Guild_Raid_AddReward", "round_r#", "DataGuild_Guild_Raid_RewardID"),
    Names("DataGuild_Guild_Raid_RewardID", "itemid", "DataItem_Item"),
    Names("DataGuild_Guild_Tower", "guildtower_heroid", "DataHero_HeroBase"),
    Names("DataGuild_Guild_Tower", "guildtower_illust", "sprite"),
    Names("DataGuild_Guild_Tower", "guildtower_desc_summary", "text"),
    Names("DataGuild_Guild_War_Grade", "guildwar_grade_name", "text"),
    Names("DataGuild_Guild_War_Grade", "guildwar_grade_image", "sprite"),
    Names("DataGuild_Guild_War_MapTheme", "guildwar_maptheme_index", "DataTheme_MapTheme"),

    // Events
    Names("DataItem_event_Bingo", "rewarditem_# rewarditem_##", "DataItem_Item"),
    Names("DataItem_event_Bingo", "Bingo_num_# Bingo_num_##", "DataHero_HeroBase"),
    Names("DataItem_event_Marble", "Reward_item", "DataItem_Item"),
    AreLevels("DataItem_event_Pass", "pass_level", "pass_need_exp"),
    Names("DataItem_event_Pass", "normal_reward special_reward", "DataItem_Item"),
    Names("DataItem_event_gacha", "reward_itemidx", "DataItem_Item"),
    Names("DataItem_Event_Throw", "Reward_item", "DataItem_Item"),
    Names("DataItem_Event_Throw_Rank_Reward", "Rank_Text", "text"),
    Names("DataItem_Event_Throw_Rank_Reward", "Rank_Reward_item#", "DataItem_Item"),
};
}  // namespace

// The bundles have to be open before the first rule runs, because rules ask for the sprites,
// sounds and objects in them.
TEST(Content, LeadsNowhereIntoTheVoid) {
  Harness app;
  // Holds the bundles until the end of the test, beyond the loop that opens them.
  std::vector<Ref<Bundle>> bundles;
  // With an error code the iterator doesn't throw when the folder is absent: the loop then simply
  // has nothing to visit.
  std::error_code none;
  // If the layout can't be read the text is empty, and each bundle that was built is reported as
  // not listed.
  const std::string downloads =
      Files::Read(SOURCE_FOLDER "/content/layouts/boot/KxGameResAssetBundles.xml").value_or("");
  for (const auto& file : std::filesystem::directory_iterator(BUILD_FOLDER "/content/bundles", none)) {
    const std::string name = file.path().filename();
    bundles.push_back(Bundle::Open(file.path(), name));
    // The quotes on both sides make the name match as a whole: a listed hero2 doesn't stand in for
    // hero.
    if (!Contains(downloads, ".bundleName=\"" + name + '"'))
      ADD_FAILURE() << "no player gets the bundle " << name << ": KxGameResAssetBundles.xml doesn't list it";
  }
  // One object serves all rules, which get it by reference.
  PackedTables tables;
  for (const Rule& rule : rules) rule(tables);
}
