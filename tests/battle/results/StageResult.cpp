#include "battle/results/ResultTest.h"

TEST(StageResult, LeadsToTheNextStageAndHome) {
  ResultGame game(true);
  game.Start();
  game.Fight(100101);
  ASSERT_TRUE(game.PlayUntil([&] { return game.Top() == "KxGamePopup_ClearStageMission"; }, 300));
  game.Run(1.8f);
  game.Picture("KxGamePopup_ClearStageMission");
  ASSERT_TRUE(game.PlayUntil([] { return FindObject("TouchText") != nullptr; }));
  game.Picture("KxGamePopup_BattleResult");
  ASSERT_TRUE(game.GoOnTo("WinNextButton"));
  game.Picture("KxGamePopup_BattleResult_Won");
  game.Touch("WinNextButton");
  EXPECT_TRUE(game.PlayUntil([&] { return game.Top() == "KxGamePopup_Start_Explore"; }, 5)) << game.Top();
  EXPECT_EQ(PreLocalStatus::g_SelectStageInfo.nStageIndex(), 100102);
  game.Fight(100101);
  ASSERT_TRUE(game.PlayUntil([&] { return game.Top() == game.result; }, 300));
  ASSERT_TRUE(game.GoOnTo("Home"));
  game.Touch("Home");
  EXPECT_TRUE(game.IsOpen(game.lobby));
}
