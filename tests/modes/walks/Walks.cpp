#include <gtest/gtest.h>

#include "net/records/Account.h"
#include "net/records/BattleResult.h"
#include "net/records/Decks.h"
#include "net/records/Heroes.h"
#include "net/records/Rifts.h"
#include "net/records/Tower.h"
#include "net/session/PreLocalStatus.h"
#include "net/session/UserData.h"
#include "support/GameHarness.h"
#include "ui/stack/Screens.h"

namespace {
/// Every mode from the lobby to its battle, by pointer.
struct Walk : testing::Test {
  void OpenMap() {
    game.Start();
    ASSERT_TRUE(game.BackToLobby());
    Go({"Adventure"}, "KxGameScreen_Area");
  }
  void Go(std::initializer_list<std::string_view> touches, const std::string& top, const std::string& picture = {}) {
    game.Touch(touches);
    game.Run(1);
    EXPECT_EQ(game.Top(), top);
    game.Picture(picture.empty() ? top : picture);
  }
  void Peek(std::initializer_list<std::string_view> touches, const std::string& top) {
    const std::string below = game.Top();
    Go(touches, top);
    game.Back();
    EXPECT_EQ(game.Top(), below);
  }
  /// Starts from the screen before the battle; returns the action points that it took.
  std::int32_t Fight(std::int32_t stage) {
    const std::int32_t before = game.account.sTicketData->AP;
    game.Touch("KxGamePopup_Start_Explore/StartBtn");
    while (game.Reachable("OpTypedPopup/Yes")) game.Touch("OpTypedPopup/Yes");  // about empty places and leaders
    EXPECT_TRUE(game.Await([this] { return game.IsOpen("KxGamePlay02"); })) << game.Top();
    EXPECT_EQ(NetworkModule::UserData::sLastBattleData->StageIndex, stage);
    return before - game.account.sTicketData->AP;
  }
  void PickTeam() { game.Touch({"Heroes/HeroItem_000", "Heroes/HeroItem_001", "Heroes/HeroItem_002"}); }
  static constexpr const char* start = "KxGamePopup_Start_Explore";
  GameHarness game;
};

TEST_F(Walk, StoryWithAHelper) {
  OpenMap();
  Peek({"sModeBtn"}, "KxGamePopup_Select_ExploreMode");
  Go({"Story1/AreaButton"}, "KxGamePopup_Select_ExploreStage");
  Go({"Stage4/SelectButton", "m_sStartBtn"}, start);
  Go({"HelpersTab", "Helpers/HeroItem_000/Pick"}, start, "Start_Helpers");
  EXPECT_EQ(Fight(100104), 4);
  EXPECT_TRUE(PreLocalStatus::g_SelectStageInfo.bUseFriend);
}

TEST_F(Walk, ABrokenOffBattleGoesOnForNothing) {
  OpenMap();
  game.Touch({"Story1/AreaButton", "Stage2/SelectButton", "m_sStartBtn"});
  Fight(100102);
  const std::int32_t left = game.account.sTicketData->AP;
  game.Start();
  game.Touch({"Adventure", "OpTypedPopup/Yes"});
  EXPECT_TRUE(game.Await([this] { return game.IsOpen("KxGamePlay02"); })) << game.Top();
  EXPECT_EQ(game.account.sTicketData->AP, left);
}

TEST_F(Walk, ABrokenOffBattleIsGivenUp) {
  OpenMap();
  game.Touch({"Story1/AreaButton", "Stage2/SelectButton", "m_sStartBtn"});
  Fight(100102);
  game.Start();
  Go({"Adventure", "OpTypedPopup/No"}, "KxGameScreen_Area");
  EXPECT_EQ(game.account.sLastBattleData->StageIndex, 0);
}

TEST_F(Walk, AStoryIsReadToItsEnd) {
  game.Start();
  ASSERT_TRUE(game.BackToLobby());
  Screens::PopUp("KxGamePopup_Story", Value::List{100, false, nullptr, 0});
  game.Settle();
  for (int taps = 0; taps < 60 && game.IsOpen("KxGamePopup_Story"); ++taps) {
    game.Run(1);
    if (taps == 3) game.Picture("KxGamePopup_Story");
    if (Object* next = game.Reachable("KxGamePopup_Story/Next")) game.Tap(next);
  }
  EXPECT_FALSE(game.IsOpen("KxGamePopup_Story"));
  Screens::PopUp("KxGamePopup_LevelUp");
  game.Settle();
  Go({}, "KxGamePopup_LevelUp");
}

TEST_F(Walk, SpecialDungeon) {
  OpenMap();
  Go({"KxGameScreen_Area/Special"}, "KxGameScreen_DungeonList", "Special");
  game.Touch("KxGameScreen_DungeonList/ButtonStart");
  PickTeam();
  Fight(900101);
}

TEST_F(Walk, RuneDungeon) {
  OpenMap();
  Go({"Runes/AreaButton"}, "KxGameScreen_DungeonList");
  Go({"KxGameScreen_DungeonList/ButtonStart"}, start, "Start_Dungeon");
  PickTeam();
  EXPECT_EQ(Fight(200101), 5);
}

TEST_F(Walk, TheBackKeyLeadsHomeFromEverywhere) {
  OpenMap();
  const std::initializer_list<std::string_view> ways[] = {
      {"Tower/AreaButton", "KxGamePopup_TowerStageMode/Normal", "KxGameScreen_TowerStageList/ButtonStart"},
      {"Story2/AreaButton", "m_sStartBtn"},
      {"Runes/AreaButton", "KxGameScreen_DungeonList/ButtonStart"},
      {"Raid/AreaButton", "Fire/AreaButton", "KxGameScreen_BossRaid_Dungeon/Start"}};
  for (const auto& way : ways) {
    game.Touch(way);
    ASSERT_EQ(game.Top(), start);
    ASSERT_TRUE(game.BackToLobby()) << game.Top();
    game.Touch("Adventure");
  }
}

TEST_F(Walk, Springs) {
  OpenMap();
  Go({"Springs/AreaButton"}, "KxGameScreen_DungeonList", "Springs");
  game.Touch("KxGameScreen_DungeonList/ButtonStart");
  EXPECT_EQ(game.Top(), start);
}

TEST_F(Walk, Rift) {
  OpenMap();
  Go({"Rifts/AreaButton"}, "KxGameScreen_DungeonList", "Rifts");
  Peek({"ButtonAlarm"}, "KxGamePopup_RiftDungeonAlarm");
  Peek({"KxGameScreen_DungeonList/Info"}, "KxGamePopup_RiftDungeonUserList");
  Go({"KxGameScreen_DungeonList/ButtonStart"}, start, "Start_Rift");
  PickTeam();
  Fight(310101);
  EXPECT_EQ(game.account.lRiftDungeonDatas->Datas[0]->MyEnterCount, 1);
}

TEST_F(Walk, FromAFoundRiftToItsDungeon) {
  OpenMap();
  const RiftDungeonData& rift = *game.account.lRiftDungeonDatas->Datas[1];
  Screens::PopUp("KxGamePopup_OpenRiftDungeon", Value::List{rift.AreaIndex, rift.FinderCSN, rift.FinderName, rift.RID,
                                                            rift.RunoutTime, true, true, false, nullptr});
  game.Run(3);
  Go({}, "KxGamePopup_OpenRiftDungeon");
  Go({"MoveBtn"}, "KxGameScreen_DungeonList", "FoundRift");
  Screens::AddScreen("KxGameScreen_RiftDungeon");
  game.Settle();
  Go({}, "KxGameScreen_RiftDungeon");
}

TEST_F(Walk, AFloorIsWonAndTheTowerGoesOn) {
  for (const auto& [hsn, hero] : game.account.dHeroDatas->Datas) {
    hero->StarGrade = 6;
    hero->Level = 60;
  }
  OpenMap();
  game.Touch({"Tower/AreaButton", "KxGamePopup_TowerStageMode/Normal", "KxGameScreen_TowerStageList/ButtonStart"});
  PickTeam();
  Fight(500113);
  game.Touch({"AutoBattleBtn", "ArrangementManager/StartBtn"});
  for (int frames = 0; frames < 4000 && game.account.sTowerStageData->nTowerNormalFloor == 12; ++frames)
    game.Step(0.1f);
  EXPECT_EQ(game.account.sTowerStageData->nTowerNormalFloor, 13);
}

TEST_F(Walk, Tower) {
  OpenMap();
  Go({"Tower/AreaButton"}, "KxGamePopup_TowerStageMode");
  Go({"KxGamePopup_TowerStageMode/Normal"}, "KxGameScreen_TowerStageList");
  Peek({"KxGameScreen_TowerStageList/Rewards"}, "KxGamePopup_TowerReward");
  Peek({"ClearDeckButton"}, "KxGamePopup_TowerStageInfo");
  Go({"KxGameScreen_TowerStageList/ButtonStart"}, start, "Start_Tower");
  PickTeam();
  EXPECT_EQ(Fight(500113), 3);
}

TEST_F(Walk, HardTower) {
  OpenMap();
  Go({"Tower/AreaButton", "KxGamePopup_TowerStageMode/Hard"}, "KxGameScreen_TowerStageList", "HardTower");
  Peek({"RankButton"}, "KxGamePopup_TowerHardRank");
  Go({"KxGameScreen_TowerStageList/Rewards"}, "KxGamePopup_TowerHardReward");
  Go({"Season"}, "KxGamePopup_TowerHardReward", "SeasonRewards");
  game.Back();
  game.Touch("KxGameScreen_TowerStageList/ButtonStart");
  PickTeam();
  Fight(500307);
  EXPECT_EQ(game.account.sTowerStageData->nTowerHardEnterCount, 1);
}

TEST_F(Walk, TheSeasonEndsWithItsReward) {
  game.Start();
  Clock::SetUtc(1'700'000'000 + 17 * 86400);
  game.Start();
  EXPECT_EQ(game.account.sTowerStageData->nTowerHardFloor, 0);
  EXPECT_EQ(game.account.sTowerStageData->nTowerNormalFloor, 0);
  for (int tries = 0; tries < 8 && game.Top() != "KxGamePopup_TowerStageSeasonReward"; ++tries) game.Back();
  Go({}, "KxGamePopup_TowerStageSeasonReward");
}

TEST_F(Walk, Raid) {
  OpenMap();
  Go({"Raid/AreaButton"}, "KxGameScreen_BossRaid_Area");
  Peek({"KxGameScreen_BossRaid_Area/Ranking"}, "KxGamePopup_BossRaid_Ranking");
  Go({"KxGameScreen_BossRaid_Area/Rewards"}, "KxGamePopup_BossRaid_Reward");
  Peek({"SlotBossRaidRewardCard/Reward"}, "KxGamePopup_BossRaid_RewardList");
  game.Back();
  Go({"Water/AreaButton"}, "KxGameScreen_BossRaid_Dungeon");
  Go({"KxGameScreen_BossRaid_Dungeon/Details", "Abilities"}, "KxGamePopup_Bossraid_Dungeon_Info");
  game.Back();
  Go({"KxGameScreen_BossRaid_Dungeon/Start"}, start, "Start_Raid");
  PickTeam();
  Fight(120101);
}
}  // namespace
