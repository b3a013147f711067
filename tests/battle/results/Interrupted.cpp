// No result is lost, and none is paid twice, wherever the client ends or the line breaks.
#include "battle/results/ResultTest.h"
#include "cards/rules/Shortcuts.h"
#include "data/stage/DataStage_Roundgroup.h"
#include "net/wire/PacketProtocol.h"
#include "support/TableFile.h"

namespace {
// Plays a battle up to its last round, breaks it off in some way and starts the client anew. What
// the server's account holds is compared with the amounts noted at the beginning and with what the
// client shows. A new start stands for a killed client, while the account lives on in the game
// object.
class Interrupted : public testing::Test {
 protected:
  using UserData = ResultGame::UserData;
  static constexpr std::int32_t story = 100102;

  void Begin(std::int32_t stage) {
    game.Start();
    game.Enter(stage);
    AwaitLastRound();
    // Noted after entering, when the stage has been paid for, so that a second charge would show
    // as a lower value. The requests so far are taken away, so that later counts begin here.
    actionPoints = game.account.sTicketData->AP;
    silver = Silver();
    game.server.TakeRequests();
  }
  void AwaitLastRound() {
    const auto battle = [] { return GameManager::GetInstance(); };
    ASSERT_TRUE(game.PlayUntil([&] { return battle() && battle()->GetGamePlayerStatus() != GamePlayStutas::NoTouch; }));
    // Jumps to the last round, so that a win ends the whole battle and not just a round. A failed
    // assertion above leaves only this method, and the calling test goes on.
    battle()->m_nCurrentRoundStage = battle()->m_nLastRoundStage;
  }
  void Win() { GameManager::GetInstance()->EndGame(_tagGAME_RESULT_TYPE::WIN); }
  std::int32_t Silver() { return game.account.Amount(_tagITEMID::SILVER); }

  /// Of a new start. The world map asks.
  bool IsOfferedAgain() {
    game.Start();
    game.Touch("Adventure");
    return game.Top() == "OpTypedPopup";
  }
  void ResumeAndWin(std::int32_t stage, const char* popup) {
    ASSERT_TRUE(IsOfferedAgain()) << game.Top();
    // Nothing may have been paid for the broken battle before it is taken up again.
    EXPECT_EQ(Silver(), silver);
    game.Touch("OpTypedPopup/Yes");
    AwaitLastRound();
    EXPECT_EQ(GameManager::GetInstance()->StageIndex(), stage);
    EXPECT_TRUE(UserData::sLastBattleData->isContinueGame);
    EXPECT_GE(game.account.sTicketData->AP, actionPoints) << "it was paid for";
    Win();
    EXPECT_TRUE(game.GoOnTo(popup)) << game.Top();
    // A stage index of 0 in the account means that no battle is left to go on with.
    EXPECT_EQ(game.account.sLastBattleData->StageIndex, 0);
  }
  void ExpectPaidForGood() {
    // Notes the amount before the next start, because that start is where a second payment would
    // appear. Afterwards the client's silver and experience must agree with the account.
    const std::int32_t paid = Silver();
    EXPECT_GT(paid, silver);
    EXPECT_FALSE(IsOfferedAgain());
    EXPECT_EQ(Silver(), paid);
    EXPECT_EQ(UserData::myUserInfo->MyPoint_Silver(), paid);
    EXPECT_EQ(UserData::sCharacterData->PlayerExp, game.account.sCharacterData->PlayerExp);
  }

  ResultGame game;
  std::int32_t actionPoints = 0, silver = 0;
};
}  // namespace

TEST_F(Interrupted, KilledInTheGuildsDungeon) {
  constexpr std::int32_t dungeon = 800101;
  Begin(dungeon);
  ResumeAndWin(dungeon, "KxGamePopup_Guild_Dungeon_BattleResult");
  // Taking the battle up again must not count as another entry into the dungeon.
  for (const auto& [day, run] : game.account.mMyGuildDungeonDatas->Datas) EXPECT_LE(run->nEnterCount, 1);
}

TEST_F(Interrupted, KilledBeforeTheResultArrivesAndAgainOnItsPopup) {
  Begin(story);
  // With the line closed the result can't reach the server. It is opened again before the new
  // start, which needs it to offer the battle.
  game.server.Close();
  Win();
  game.Run(1);
  game.server.Open();
  ResumeAndWin(story, ResultGame::result);
  // The second kill happens in here: the client starts anew while the result popup is still open.
  ExpectPaidForGood();
}

TEST_F(Interrupted, KilledWhileTheAnswerIsOnItsWay) {
  Begin(story);
  // The server books the result but doesn't answer, so the silver rises while the client's own
  // result still has stage 0.
  game.server.Misbehave(PacketServer::Fault::Silent);
  Win();
  ASSERT_TRUE(game.Await([&] { return Silver() > silver; }));
  EXPECT_EQ(GameManager::GetInstance()->sBattleResultData->nStageIndex, 0);
  ExpectPaidForGood();
}

TEST_F(Interrupted, WithoutALineTheResultWaitsForOne) {
  Begin(story);
  game.server.Close();
  Win();
  // Allows up to 90 seconds, as the client has to give up on the line before it asks. Until the
  // line is back, nothing may be booked.
  ASSERT_TRUE(game.Await([&] { return game.Top() == "OpTypedPopup"; }, 90)) << game.Top();
  EXPECT_EQ(Silver(), silver);
  game.server.Open();
  game.Touch("OpTypedPopup/Yes");
  ASSERT_TRUE(game.GoOnTo(ResultGame::result)) << game.Top();
  EXPECT_GT(Silver(), silver);
  EXPECT_EQ(UserData::myUserInfo->MyPoint_Silver(), Silver());
  // However often the client tried, the server must have received the result exactly once since
  // the battle began.
  EXPECT_EQ(std::ranges::count(game.server.TakeRequests(), PacketProtocol::CI_ExploreStageResult), 1);
}

/// The way to the rifts leads over the world map, which asks while their list is on its way.
TEST_F(Interrupted, AListThatComesLateDoesntOpenAboveTheBattle) {
  constexpr float patience = 12;  // the client's, for an answer
  Begin(story);
  game.Start();
  game.server.Misbehave(PacketServer::Fault::Silent);
  Net::MoveShortcut("KxGameScreen_RiftDungeon", 0);
  for (const char* question : {"whether to go on with it", "whether to ask for the list again"}) {
    ASSERT_TRUE(game.Await([&] { return game.Top() == "OpTypedPopup"; })) << question;
    // Leaves the question open for as long as the client waits for an answer, so the silent
    // request for the list runs out meanwhile. Its own question can then follow the one about the
    // battle.
    game.Run(patience);
    game.Touch("OpTypedPopup/Yes");
  }
  AwaitLastRound();
  Win();
  EXPECT_TRUE(game.GoOnTo(ResultGame::result)) << game.Top();
}

TEST_F(Interrupted, AFloorFoughtAgainLeadsBackToTheTowerAndLeavesNothingOpen) {
  // With three floors behind the player, the fight below repeats one of them. Both a defeat and a
  // win must lead back to the list of floors, without the request that reports an ordinary stage.
  game.account.sTowerStageData->nTowerNormalFloor = 3;
  game.Start();
  for (const auto end : {ResultGame::End::Lost, ResultGame::End::Won}) {
    game.Fight(500101, end);
    EXPECT_TRUE(game.Reaches("KxGameScreen_TowerStageList")) << game.Top();
  }
  EXPECT_THAT(game.server.TakeRequests(), testing::Not(testing::Contains(PacketProtocol::CI_ExploreStageResult)));
  EXPECT_FALSE(IsOfferedAgain());
}

TEST_F(Interrupted, AStageWithoutItsMapIsToldAndLeadsHome) {
  game.Start();
  const auto round = DataStage_Roundgroup::Instance()->GetResource(story, 1);
  // Replaces the map of the stage's first round by an empty table until the test ends. The name
  // needs the map's number with four digits.
  const TableFile map(Format("MapItemData_{0:D4}", round->excelData.map_id), "[]");
  EXPECT_THROW(game.Enter(story), std::runtime_error);
  game.Touch("OpTypedPopup/Ok");
  EXPECT_TRUE(game.Reaches(game.lobby)) << game.Top();
  // The two log lines tell the causes apart: the map was found but has no entries, which is not
  // the same as a stage without a map.
  EXPECT_TRUE(game.Logged("userarray is null"));
  EXPECT_FALSE(game.Logged("no stage or no map"));
}
