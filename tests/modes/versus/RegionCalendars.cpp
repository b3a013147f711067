/*
 * Runs the arena, the guild dungeons and a guild war once per server region, with times given on
 * that region's own clock. The fixture sets the region before each test and converts local times
 * for the server's clock, so the same expectations must hold whatever the offset from Greenwich.
 * Mostly, the clock moves while a screen is open, to check that the screen follows without being
 * opened again.
 */
#include <cstdint>
#include <ostream>
#include <string>

#include "core/settings/Region.h"
#include "core/settings/UserVersion.h"
#include "core/time/DateTime.h"
#include "data/general/DataMain_Config.h"
#include "data/resources/ResManagerMessage.h"
#include "modes/arena/ArenaText.h"
#include "modes/guildwar/WarText.h"
#include "net/records/Friends.h"
#include "net/records/Guild.h"
#include "support/ServerClock.h"
#include "tests/modes/versus/VersusGame.h"

namespace RegionCalendars {
struct Region {
  const char* code;
  std::int32_t hoursAhead;
};
// GoogleTest finds this by the parameter's type and prints the region's code in its messages
// instead of raw bytes.
void PrintTo(const Region& region, std::ostream* out) { *out << region.code; }

/// All days are those of March 2024, by the region's own clock. An arena season runs from Monday the 11th for two
/// weeks.
class InEachRegion : public testing::TestWithParam<Region> {
 protected:
  // The region is global and outlives a test, so what an earlier test left is forgotten first. The
  // member game already exists here, but it isn't started before the region is set.
  InEachRegion() {
    UtilFunction::ForgetRegion();
    UtilFunction::SetRegion_Server(GetParam().code);
  }
  // First makes sure that nothing during the test has switched the region, then restores the
  // default for the tests that follow.
  void TearDown() override {
    EXPECT_EQ(UtilFunction::Region_Server(), GetParam().code);
    UtilFunction::SetRegion_Server(UserVersion::regionServer);
  }

  // Turns local time into Greenwich time. 23:45 on the 17th becomes 14:45 for kr, 9 hours ahead,
  // and 15:45 for tw, 8 hours ahead.
  void SetClock(int day, int hour, int minute, int second = 0) {
    SetServerClock(DateTime(2024, 3, day, hour, minute, second).seconds - GetParam().hoursAhead * 3600);
  }
  bool Tells(std::int32_t message) const { return game.Shows(ResManagerMessage::GetMsg(message)); }

  VersusGame game;
};

// Tries both sides of each limit: on Sunday the 17th entry works at 23:49:55 and is refused at
// 23:50. Week 2 shows one second after midnight, and season 6 at 00:10:01 on the 25th.
TEST_P(InEachRegion, TheArenaClosesAtTheEndOfWeekAndSeason) {
  const std::string profile = "KxGamePopup_Arena_Profile", opponents = "KxGameScreen_Arena_ExploreStage";
  const auto enterAndReadSeason = [&] {
    game.Start();
    game.EnterArena();
    if (game.Top() != profile) game.Back();  // who has attacked
    game.AwaitTop(profile);                  // by itself, once a week
    const std::string season = game.TextOf(profile + "/rank_timeWeekly");
    game.Back();
    game.Touch("KxGameScreen_Arena_DefenseLobby/Fight");
    return season;
  };
  SetClock(17, 23, 45);
  EXPECT_EQ(enterAndReadSeason(), "2024, season 5, week 1");
  SetClock(17, 23, 49, 55);
  game.Touch("buttonEnter");
  ASSERT_EQ(game.Top(), "KxGamePopup_Start_Explore");
  game.Back();
  SetClock(17, 23, 50);
  game.Touch("buttonEnter");
  EXPECT_TRUE(game.Shows("closed until"));

  SetClock(18, 0, 0, 1);
  EXPECT_EQ(enterAndReadSeason(), "2024, season 5, week 2");
  ASSERT_EQ(game.Top(), opponents);
  SetClock(25, 0, 9, 50);
  game.Touch("buttonEnter");
  EXPECT_TRUE(Tells(ArenaText::arenaSeasonOver));
  game.Back();
  game.AwaitTop("KxGameScreen_Area");

  SetClock(25, 0, 10, 1);
  EXPECT_EQ(enterAndReadSeason(), "2024, season 6, week 1");
}

TEST_P(InEachRegion, TheDungeonsFollowTheWeekdays) {
  SetClock(14, 23, 55);
  game.StartInGuild(_tagGUILDAUTHORITY::NORMAL);
  game.Touch("KxGameScreen_Guild_Lobby/Dungeon");
  EXPECT_TRUE(game.Reachable("ButtonStart")) << "Thursday";
  game.Touch("ButtonArrow1");
  // Keeps the screen open and lets it run for a moment, so that it can notice the new time. The
  // dungeon chosen here must be open for exactly the whole of Friday the 15th.
  const auto isOpenAt = [this](int day, int hour, int minute, int second) {
    SetClock(day, hour, minute, second);
    game.Run(0.2f);
    return game.Reachable("ButtonStart") != nullptr;
  };
  EXPECT_FALSE(isOpenAt(14, 23, 59, 59));
  EXPECT_TRUE(isOpenAt(15, 0, 0, 0));
  EXPECT_TRUE(isOpenAt(15, 23, 59, 59));
  EXPECT_FALSE(isOpenAt(16, 0, 0, 0));

  game.Start();
  game.EnterHall();
  game.TapOnTo("KxGamePopup_Guild_DungeonResult");
  game.Look(game.Top());
  game.CloseNotices();
  game.Touch("KxGameScreen_Guild_Lobby/Dungeon");
  EXPECT_FALSE(game.Reachable("ButtonStart")) << "Saturday";
}

TEST_P(InEachRegion, AWarGoesThroughItsPhasesWhileItsScreensAreOpen) {
  game.StartInGuild(_tagGUILDAUTHORITY::MASTER);
  game.FindWar();
  const auto tuning = [](const std::string& key) { return DataMain_Config::GetConfigInt("c_guildwar_" + key); };
  // All are seconds since the match, as SetWarTime takes them. The end is reckoned backwards: the
  // wait before the next war comes last, and the counting lies just before it.
  const std::int32_t ready = tuning("readytime"), all = tuning("alltime"), closing = all - tuning("endwaittime"),
                     counting = closing - tuning("endcalctime");
  const struct {
    std::int32_t begin, message;
    bool mayPlace, hasRecords;
  } phases[] = {{ready - 3, WarText::phaseReady, true, false},
                {ready, WarText::phaseSetting, false, false},
                {ready + tuning("calctime"), WarText::phaseWar, false, true},
                {counting - 20, WarText::phaseWar, false, true}};
  for (const auto& phase : phases) {
    game.SetWarTime(phase.begin);
    EXPECT_EQ(game.TextOf("KxGameScreen_GuildPVP_Lobby/statusText"), ResManagerMessage::GetMsg(phase.message));
    EXPECT_EQ(game.Reachable("defenseButton") != nullptr, phase.mayPlace) << phase.begin;
    EXPECT_EQ(game.Reachable("reportButton") != nullptr, phase.hasRecords) << phase.begin;
  }
  game.Touch("KxGameScreen_GuildPVP_Lobby/sideButton");
  game.Look("war_fought");
  // Turns back to the side shown before, since the slot touched next belongs to it.
  game.Touch("KxGameScreen_GuildPVP_Lobby/sideButton");
  game.Touch("KxGameScreen_GuildPVP_Lobby/warSlotImg");
  // The phase changes while the target's popup is open, so its attack button must refuse by the
  // current time, not by that of its opening.
  game.SetWarTime(counting);
  EXPECT_TRUE(Tells(WarText::phaseCounting));
  game.Touch("m_AttackBtn");
  EXPECT_TRUE(Tells(WarText::onlyInWar));
  game.CloseNotices();

  game.SetWarTime(closing + 31);  // a slow server has counted it, too
  game.AwaitTop("KxGamePopup_GuildPVP_End");
  game.Look(game.Top());
  game.Back();
  EXPECT_TRUE(Tells(WarText::phaseOver));
  game.SetWarTime(all);
  game.Touch("KxGameScreen_GuildPVP_Lobby/warSlotImg");
  EXPECT_TRUE(Tells(WarText::noWar));
  game.Back();
  game.Back();
  game.Touch("KxGameScreen_Guild_Lobby/War");
  game.Look("war_past");
  EXPECT_EQ(game.TextOf("KxGamePopup_GuildPVP_Find/m_ScoreText"),
            ResManagerMessage::GetMsg(WarText::rating, game.account.sGuildData->GuildPVPScore));
  game.Visit("listGuildPVPRecordMenu/Result", "KxGamePopup_GuildPVP_End");
  EXPECT_TRUE(game.Reachable("m_FindBtnPanel"));
}

// The region's code becomes the suffix of the test's name, so codes must be unique and consist of
// letters, digits or underscores.
INSTANTIATE_TEST_SUITE_P(Versus, InEachRegion, testing::Values(Region{"kr", 9}, Region{"jp", 9}, Region{"tw", 8}),
                         [](const auto& test) { return test.param.code; });
}  // namespace RegionCalendars
