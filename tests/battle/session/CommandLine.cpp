// --open KxGamePlay02, on the longest way: into a guild first, which greets its new member.
#include "battle/model/GameManager.h"
#include "support/GameHarness.h"

TEST(BattleFromTheCommandLine, StandsAloneAndBegins) {
  GameHarness game;
  NetworkModule::UserData::ClearUserKey();
  AccountKeys::SessionKey = 0;
  Opening road({.screen = DirectBattle::screen,
                .alone = {},
                .data = R"({"stage": 800101, "auto": true, "seed": 7})",
                .host = game.servers.Url()});
  ASSERT_TRUE(game.Await([&] { return road.Now() != Opening::State::Underway; }, 120));
  ASSERT_EQ(road.Fault(), "");
  EXPECT_TRUE(game.Await([] { return GameManager::GetInstance()->checkGameInplayStatus(); }));
  EXPECT_EQ(GameManager::GetInstance()->StageIndex(), 800101);
  EXPECT_EQ(game.Top(), DirectBattle::screen);
}
