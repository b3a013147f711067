/*
 * Checks rules that need no play on screen: the seasons of the hard tower, the steps in which
 * speech is typed, and the stages that open guides.
 */
#include <gtest/gtest.h>

#include "cards/speech/Typing.h"
#include "cards/stage/TowerRules.h"
#include "data/stage/Unlocks.h"
#include "net/requests/QuestCount.h"
#include "support/Harness.h"
#include "support/TableFile.h"

TEST(HardTower, HasASeasonInEachHalfOfAMonth) {
  for (const auto& [day, mode] : {std::pair{1, TowerRules::firstHalf},
                                  {12, TowerRules::firstHalf},
                                  {15, TowerRules::secondHalf},
                                  {26, TowerRules::secondHalf}}) {
    const DateTime noon(2024, 2, day, 12);
    EXPECT_EQ(TowerRules::HardModeOf(noon), mode) << day;
    EXPECT_TRUE(TowerRules::SeasonOf(mode, noon).Runs(noon)) << day;
  }
}

// An hour before midnight on 31 December, the season that is looked for starts on 1 January 2024,
// so 3600 seconds are left.
TEST(HardTower, WaitsForTheNextYearAtTheEndOfDecember) {
  const DateTime now(2023, 12, 31, 23);
  const TowerRules::HardSeason season = TowerRules::SeasonOf(TowerRules::secondHalf, now);
  EXPECT_FALSE(season.Runs(now));
  EXPECT_EQ(season.start, DateTime(2024, 1, 1));
  EXPECT_EQ(season.SecondsLeft(now), 3600);
}

TEST(HardTower, TellsARankInPercent) {
  // 51 of 200 is 25.5 percent and is told as 25, so fractions are dropped. Rank 0 gives -1, and a
  // total of 0 gives 0 instead of a division by zero.
  EXPECT_FLOAT_EQ(TowerRules::RankPercent(51, 200), 25);
  EXPECT_FLOAT_EQ(TowerRules::RankPercent(0, 200), -1);
  EXPECT_FLOAT_EQ(TowerRules::RankPercent(1, 0), 0);
}

TEST(Typing, GoesByLettersAndPassesMarksAtOnce) {
  const std::string text = "a<b>가</b>";
  // Positions are bytes: the mark takes 1 to 3 and the Korean letter, three bytes in UTF-8, takes
  // 4 to 6. Hence the steps to 1, 4 and 7.
  EXPECT_EQ(Typing::Next(text, 0), 1u);
  EXPECT_EQ(Typing::Next(text, 1), 4u);
  EXPECT_EQ(Typing::Next(text, 4), 7u);
  EXPECT_TRUE(Typing::ShownUpTo(text, 1).starts_with("a<color="));
}

TEST(Unlocks, GuidesOpenWithWhatTheyGuideTo) {
  Harness app;
  const TableFile areas("DataStage_AreaBase",
                        R"([{"area_index":20000,"prev_stage":7},{"area_index":60000,"prev_stage":9}])");
  const ConfigValues values({{"c_button_lobby_guild_open", 8}});
  constexpr std::int32_t runes = 5, arena = 9, guilds = 40;
  EXPECT_EQ(Net::OpenGuideStageID(runes), StageThatOpens(Unlock::RuneDungeons));
  EXPECT_EQ(Net::OpenGuideStageID(runes), 7);
  EXPECT_EQ(Net::OpenGuideStageID(arena), 9);
  EXPECT_EQ(Net::OpenGuideStageID(guilds), 8);
}
