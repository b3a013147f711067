// What the end of a battle tells the server, and what comes of its answer.
#include <array>
#include <set>

#include "battle/view/hud/controls/ArrangementManager.h"
#include "net/records/BattleReport.h"
#include "net/records/GuildWarMembers.h"
#include "net/wire/PacketProtocol.h"
#include "support/BattleHarness.h"

TEST(BattleResults, AWinPaysAndOpensTheNextStage) {
  using Player = BattleHarness::UserData;
  constexpr std::int32_t stage = 100101;
  BattleHarness app;
  // Puts the player just before stage 100101 and without any grade, so that both the progress and
  // the three stars can only come from this win.
  app.account.sCharacterData->StageClear = 100100;
  app.account.dStageClearGrades->Datas.Clear();
  const std::int32_t exp = app.account.sCharacterData->PlayerExp, silver = app.account.Amount(_tagITEMID::SILVER);
  GameManager& battle = app.Begin({.stage = stage, .isAutomatic = false});
  EXPECT_EQ(battle.m_nStageTotalMonsterCount, app.Units().GetReaminHeroCount(false)) << "they share its reward";
  const std::int32_t leader = app.account.sLastBattleData->sLastDeckData->aSlotHero[0].nSlotHSN;
  const std::int32_t leaderExp = Player::dHeroDatas->GetData(leader)->Exp;
  battle.EndGame(_tagGAME_RESULT_TYPE::WIN);
  // Contradicts the first call on purpose. The later end must change neither the outcome nor the
  // reward.
  battle.EndGame(_tagGAME_RESULT_TYPE::LOSE);
  const BattleResultData& result = app.Finish();

  EXPECT_EQ(result.eResult, _tagGAME_RESULT_TYPE::WIN) << "only the first end counts";
  EXPECT_GT(result.nGetMonsterRewardExp, 0) << "also monsters that still stand bring theirs";
  EXPECT_EQ(Player::dHeroDatas->GetData(leader)->Exp, leaderExp + result.nGetMonsterRewardExp);
  EXPECT_GT(Player::sCharacterData->PlayerExp, exp);
  EXPECT_GT(app.account.Amount(_tagITEMID::SILVER), silver);
  EXPECT_EQ(Player::sCharacterData->StageClear, stage);
  EXPECT_EQ(Player::dStageClearGrades->GetData(stage)->nTotalStar, 3);
  EXPECT_TRUE(battle.bStageMissionClear);
}

TEST(BattleResults, ASlowerWinTakesNoStarFromTheMap) {
  constexpr std::int32_t stage = 100101;
  constexpr std::array all{1, 1, 1}, slow{1, 0, 1};
  BattleHarness app;
  // All three stars must be there beforehand, or the test could not tell a kept star from one that
  // never was.
  ASSERT_EQ(app.account.dStageClearGrades->GetData(stage)->aLastClearStar, all);
  GameManager& battle = app.Begin({.stage = stage, .isAutomatic = false});
  // With a single turn left the win counts as slow and misses the middle star, giving 1, 0, 1 for
  // this battle while the stored grade keeps 1, 1, 1.
  TurnManager::GetInstance()->SetRemainTurn(1);
  battle.EndGame(_tagGAME_RESULT_TYPE::WIN);
  app.Finish();
  EXPECT_EQ(battle.sStageClearGrade->aLastClearStar, slow) << "the result tells of this battle";
  EXPECT_EQ(BattleHarness::UserData::dStageClearGrades->GetData(stage)->aLastClearStar, all);
  EXPECT_EQ(app.account.dStageClearGrades->GetData(stage)->aLastClearStar, all) << "as the next login tells";
}

TEST(BattleResults, GivingUpIsToldAndBringsNothing) {
  BattleHarness app;
  const std::int32_t exp = app.account.sCharacterData->PlayerExp, silver = app.account.Amount(_tagITEMID::SILVER);
  // The second argument marks the defeat as given up, which is the first of the three numbers read
  // from the packet below.
  app.Begin({.stage = 100102, .isAutomatic = false}).EndGame(_tagGAME_RESULT_TYPE::LOSE, true);
  EXPECT_EQ(app.Finish().nRound, 1);
  EXPECT_EQ(app.account.sCharacterData->PlayerExp, exp);
  EXPECT_EQ(app.account.Amount(_tagITEMID::SILVER), silver);

  // Reads the sent packet in the order in which it was written: the result, the values, three
  // numbers and a string. What is decoded without being checked only moves the reader on, and the
  // last line shows that nothing follows.
  InPacket sent(app.server.LastFields(PacketProtocol::CI_ExploreStageResult));
  BattleResultData result;
  result.DecodeData(sent);
  ValueDatas().DecodeData(sent);
  EXPECT_EQ(result.nStageIndex, 100102);
  EXPECT_EQ(sent.Decode4(), 1) << "given up";
  EXPECT_EQ(sent.Decode4(), 0) << "resumed";
  EXPECT_EQ(sent.Decode4(), 0) << "automatic";
  sent.DecodeStr();
  EXPECT_EQ(sent.BytesAvalable(), 0);
}

TEST(BattleResults, ARefusalIsToldAndEndsTheBattle) {
  BattleHarness app;
  GameManager& battle = app.Begin({.isAutomatic = false});
  // Cleared after the battle has begun, so that the server no longer knows of a battle to which
  // this result could belong and refuses it.
  app.account.sLastBattleData->StageIndex = 0;
  battle.EndGame(_tagGAME_RESULT_TYPE::WIN);
  EXPECT_TRUE(app.PlayUntil([&] { return app.Stack().IsSceneActive("OpTypedPopup"); }, 5));
  EXPECT_EQ(battle.sBattleResultData->nStageIndex, 0);
  EXPECT_EQ(BattleHarness::UserData::sLastBattleData->StageIndex, 0);
}

/// A slot that was empty in an attack has no place afterwards.
TEST(BattleResults, EachHeroOfAWarsAttackStandsOnTheBoard) {
  BattleHarness app;
  std::vector<std::int32_t> heroes;
  for (const auto& [hsn, hero] : app.account.dHeroDatas->Datas)
    if (heroes.size() < 4) heroes.push_back(hsn);
  // First an attack with three heroes, which leaves a slot empty, then one with four in the same
  // session. The fourth must get a place although the attack before had none for that slot.
  for (const std::size_t count : {3, 4}) {
    // Set anew so that both attacks start from the same count.
    app.account.sMyGuildPVPUserData->nGuildPVPAttackCount = 3;
    app.Begin(
        {.stage = 700100, .deck = {heroes.begin(), heroes.begin() + std::ptrdiff_t(count)}, .isAutomatic = false});
    std::set<const Hex*> places;
    for (const PlayerBase* unit : app.Units().m_lPlayers)
      if (unit->m_bPlayerTeam && !unit->m_bTowerHero) places.insert(unit->m_sCurHex.Get());
    EXPECT_EQ(places.size(), count);
    ArrangementManager::GetInstance()->FinishArrangement();
    ASSERT_TRUE(app.PlayUntil([&] { return app.Battle().m_bGameStart; }));
    app.Battle().EndGame(_tagGAME_RESULT_TYPE::LOSE);
    app.Finish();
    app.Run(2);
  }
}

TEST(BattleResults, PracticeIsNotTold) {
  BattleHarness app;
  GameManager& battle = app.Begin({.stage = 120101, .isAutomatic = false});
  // Set only once the battle is running, but before its end, where it decides whether a result is
  // sent. The result page is still filled without the server.
  PreLocalStatus::g_SelectStageInfo.bPracticeGame = true;
  battle.EndGame(_tagGAME_RESULT_TYPE::LOSE);
  EXPECT_EQ(app.Finish().nStageIndex, 120101);
  app.Pause();
  EXPECT_THAT(app.server.TakeRequests(), testing::Not(testing::Contains(PacketProtocol::CI_BossRaid_Result)));
}

TEST(BattleResults, ATryOutHasItsHeroTwiceAndBringsNothing) {
  BattleHarness app;
  const std::int32_t exp = app.account.sCharacterData->PlayerExp;
  GameManager& battle = app.Begin({.stage = 999999999, .isAutomatic = false});
  // The deck plays no part here: the one hero tried out is placed twice.
  EXPECT_EQ(app.Units().GetReaminHeroCount(true), 2);
  EXPECT_GT(app.Units().GetReaminHeroCount(false), 0);
  battle.EndGame(_tagGAME_RESULT_TYPE::WIN);
  app.Finish();
  EXPECT_EQ(app.account.sCharacterData->PlayerExp, exp);
}

TEST(BattleResults, QuickWinsSkipRoundsOfTheGuildsDungeon) {
  BattleHarness app;
  GameManager& battle = app.Begin({.stage = 800101, .isAutomatic = false});
  // The jump is at most 5 and shrinks near the limit: from round 50 five rounds lead to 55, from
  // 52 only three do, and at 90 nothing is left to skip.
  for (const auto [round, most] : {std::pair{49, 5}, {50, 5}, {52, 3}, {90, 0}}) {
    battle.m_nCurrentRoundStage = round;
    EXPECT_EQ(battle.GetMaxJumpRound(), most) << round;
  }
  const std::int32_t last = battle.m_nLastRoundStage;
  // Starting round, turns used and the round that follows. Two turns in round 1 lead to 4, nine
  // turns in round 4 only to 5, and two rounds before the last even a win without a turn stops at
  // the last.
  for (const auto [from, turns, to] : {std::tuple{1, 2, 4}, {4, 9, 5}, {last - 2, 0, last}}) {
    battle.m_nCurrentRoundStage = from;
    TurnManager::GetInstance()->m_nUsedRoundTurn = turns;
    battle.EndGame(_tagGAME_RESULT_TYPE::WIN);
    EXPECT_EQ(battle.m_nCurrentRoundStage, to);
    // The win is processed over several frames. The next pass may change the round only after the
    // new one is being played.
    ASSERT_TRUE(app.PlayUntil([&] { return !battle.m_bGameOver && battle.checkGameInplayStatus(); }));
    EXPECT_GT(app.Units().GetReaminHeroCount(false), 0);
  }
}
