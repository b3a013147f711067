#include <gtest/gtest.h>

#include "cards/speech/Typing.h"
#include "cards/stage/TowerRules.h"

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

TEST(HardTower, WaitsForTheNextYearAtTheEndOfDecember) {
  const DateTime now(2023, 12, 31, 23);
  const TowerRules::HardSeason season = TowerRules::SeasonOf(TowerRules::secondHalf, now);
  EXPECT_FALSE(season.Runs(now));
  EXPECT_EQ(season.start, DateTime(2024, 1, 1));
  EXPECT_EQ(season.SecondsLeft(now), 3600);
}

TEST(HardTower, TellsARankInPercent) {
  EXPECT_FLOAT_EQ(TowerRules::RankPercent(51, 200), 25);
  EXPECT_FLOAT_EQ(TowerRules::RankPercent(0, 200), -1);
  EXPECT_FLOAT_EQ(TowerRules::RankPercent(1, 0), 0);
}

TEST(Typing, GoesByLettersAndPassesMarksAtOnce) {
  const std::string text = "a<b>가</b>";
  EXPECT_EQ(Typing::Next(text, 0), 1u);
  EXPECT_EQ(Typing::Next(text, 1), 4u);
  EXPECT_EQ(Typing::Next(text, 4), 7u);
  EXPECT_TRUE(Typing::ShownUpTo(text, 1).starts_with("a<color="));
}
