/*
 * Checks the tables that turn experience into levels and hand out costs or materials for growth.
 * The tests load small files, then probe both sides of each threshold and keys outside the table.
 * A level is the highest one whose threshold has been reached, but the tables differ in what they
 * answer below the first threshold.
 */
#include <gmock/gmock.h>

#include "data/general/DataMain_Awaken.h"
#include "data/general/DataMain_HeroExp.h"
#include "data/general/DataMain_HeroGainExp.h"
#include "data/general/DataMain_PlayerLv.h"
#include "data/guild/DataGuild_Guild_Level.h"
#include "support/TableFile.h"

TEST(GrowthTables, HeroesReachTheHighestLevelTheyHaveTheExperienceFor) {
  DataMain_HeroExp& levels = *DataMain_HeroExp::Instance();
  {
    // With no rows the answer is level 0. The reference taken above stays valid when the next file
    // replaces this one.
    const TableFile empty("DataMain_HeroExp", "[]");
    EXPECT_EQ(levels.GetHeroLevelByExp(4, 100), 0);
  }
  const TableFile file(
      "DataMain_HeroExp",
      R"([{"Level":1,"Grade_3":10,"Grade_4":0,"Grade_4_need":100},{"Level":2,"Grade_3":20,"Grade_4":100},
                           {"Level":3,"Grade_3":30,"Grade_4":250}])");
  struct Case {
    int star, exp, level;
  };
  // For star 4 the thresholds are 0, 100 and 250, so 249 gives level 2 and 250 gives level 3. Star
  // 3 starts at 10, so 5 gives 0, as do stars outside the columns.
  const Case cases[] = {{4, 0, 1},    {4, 99, 1}, {4, 100, 2},  {4, 249, 2}, {4, 250, 3},
                        {4, 9999, 3}, {3, 5, 0},  {-1, 100, 0}, {7, 100, 0}};
  for (const Case& c : cases) EXPECT_EQ(levels.GetHeroLevelByExp(c.star, c.exp), c.level) << c.star << " " << c.exp;
  EXPECT_EQ(levels.GetResource(1)->listGrade[4].nNeedExp, 100);
}

TEST(GrowthTables, AHeroUsedUpGivesAndCostsByLevelAndStar) {
  const TableFile file("DataMain_HeroGainExp",
                       R"([{"Level":10,"Grade_0":5,"Grade_1":11,"Grade_6":16,"Cost_Grade_6":60}])");
  DataMain_HeroGainExp& gains = *DataMain_HeroGainExp::Instance();
  struct Case {
    int level, star, exp, silver;
  };
  // Star 0 gives 0 although its column holds 5. Star 7 and level 11 don't exist and give 0 as
  // well.
  const Case cases[] = {{10, 6, 16, 60}, {10, 1, 11, 0}, {10, 0, 0, 0}, {10, 7, 0, 0}, {11, 6, 0, 0}};
  for (const Case& c : cases) {
    EXPECT_EQ(gains.getHeroGainExpInfobyLevelGrade(c.level, c.star), c.exp) << c.level << " " << c.star;
    EXPECT_EQ(gains.getHeroGainExpInfobyLevelCostGrade(c.level, c.star), c.silver) << c.level << " " << c.star;
  }
}

TEST(GrowthTables, ARecipeLeavesOutEmptyMaterials) {
  // A material needs both an id and a count: the second has no id and the third no count, so 501
  // and 503 remain and close up.
  const TableFile file("DataMain_Awaken", R"([{"awakenid":7,"material_1":501,"material_1_count":3,"material_2_count":5,
      "material_3":502,"material_4":503,"material_4_count":1,"awaken_silver":900}])");
  const auto recipe = DataMain_Awaken::Instance()->GetResource(7);
  EXPECT_EQ(recipe->awaken_silvercost, 900);
  ASSERT_EQ(recipe->listMat.size(), 2u);
  EXPECT_EQ(recipe->listMat[1].material, 503);
}

TEST(GrowthTables, PlayersAndGuildsKeepTheTopLevel) {
  const TableFile players("DataMain_PlayerLv", R"([{"Level":1,"Exp":0,"TrainerSlot":1},{"Level":2,"Exp":100},
      {"Level":3,"Exp":250,"TrainerSlot":2}])");
  const TableFile guilds("DataGuild_Guild_Level",
                         R"([{"guild_level":1,"guild_exp":10},{"guild_level":2,"guild_exp":100},
      {"guild_level":3,"guild_exp":250}])");
  DataMain_PlayerLv& player = *DataMain_PlayerLv::Instance();
  DataGuild_Guild_Level& guild = *DataGuild_Guild_Level::Instance();
  // Asked before anything else, so this lookup itself has to load the table.
  EXPECT_EQ(player.GetHeroTrainningOpenSlotLevel(2), 3) << "also at the first question, and at the top";
  EXPECT_EQ(player.GetHeroTrainningOpenSlotLevel(9), 0);
  struct Case {
    int exp, level;
  };
  // The guild's first threshold is 10, yet 0 and -1 still give level 1, as they do for players.
  for (const Case& c : {Case{0, 1}, {99, 1}, {100, 2}, {249, 2}, {250, 3}, {999999, 3}, {-1, 1}}) {
    EXPECT_EQ(player.GetPlayerExpLevel(c.exp), c.level) << c.exp;
    EXPECT_EQ(guild.GetGuildExpLevel(c.exp), c.level) << c.exp;
  }
  // The level is held at 1 for -1, but the lookup of the row finds nothing.
  EXPECT_FALSE(player.GetResourceByPlayerExp(-1));
  EXPECT_EQ(guild.GetResourceByGuildExp(5)->excelData.guild_level, 1) << "below the first level";
  EXPECT_EQ(guild.GetGuildMaxLevel(), 3);
  EXPECT_EQ(guild.GetGuildExpByLevel(2), 100);
  EXPECT_EQ(guild.GetGuildExpByLevel(4), 0);
}
