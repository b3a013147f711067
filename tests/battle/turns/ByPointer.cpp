#include <algorithm>

#include "battle/model/InstantHero.h"
#include "support/BattleHarness.h"

class ByPointer : public testing::Test {
 protected:
  void SetUp() override { app.Begin({.isAutomatic = false, .speed = StageGameSpeedType::SPEED_1, .frame = 0.05f}); }

  bool IsOver() { return app.Battle().m_bGameOver; }
  /// Null when the battle has ended instead.
  PlayerBase* AwaitChoice() {
    const auto mayChoose = [&] {
      const PlayerBase* unit = app.Units().m_sCurrentPlayer;
      return unit && !unit->GetAutoState() && unit->m_bPlayerTeam && app.Battle().checkGameInplayStatus() &&
             (unit->m_sAct == ACT::MOVEHILIGHT || unit->m_sAct == ACT::ATTACKHILIGHT);
    };
    EXPECT_TRUE(app.PlayUntil([&] { return IsOver() || mayChoose(); }));
    return IsOver() ? nullptr : app.Units().GetCurrentTurnPlayer();
  }
  static bool CanBeTapped(const Hex* tile) {
    const Vec2 point = InGameManager::Instance()->gameCameraMain->WorldToViewport(tile->object->Position()).XY();
    return Rect{0, 0, 1, 1}.Contains(point) && Hex::CheckClickArea(point);
  }
  PlayerBase* EnemyInReach() {
    for (PlayerBase* unit : app.Units().m_lPlayers)
      if (!unit->m_bPlayerTeam && unit->m_sCurHex->m_bAttackable && CanBeTapped(unit->m_sCurHex)) return unit;
    return nullptr;
  }
  PlayerBase* FirstEnemy() {
    return *std::ranges::find_if(app.Units().m_lPlayers, [](const PlayerBase* unit) { return !unit->m_bPlayerTeam; });
  }
  Hex* TileTowardsEnemy(const PlayerBase& hero) {
    HexList tiles = app.Board().m_lMoveAbleHexs;
    std::erase_if(tiles, [&](const Ref<Hex>& tile) { return !CanBeTapped(tile) || tile == hero.m_sCurHex; });
    return std::ranges::min(tiles, {},
                            [&](const Hex* tile) { return MapManager::GetDistance(tile, FirstEnemy()->m_sCurHex); });
  }
  void StepUpAndPass(PlayerBase& hero) {
    app.TapTile(*TileTowardsEnemy(hero));
    ASSERT_EQ(AwaitChoice(), &hero);
    app.TapTile(*hero.m_sCurHex);
  }

  BattleHarness app;
};

TEST_F(ByPointer, ThePlayerWinsTheFirstStage) {
  int blows = 0;
  while (PlayerBase* hero = AwaitChoice()) {
    if (app.Battle().m_sBattleResultData->nMyUseTurnCount == 1) app.Picture("Battle_Reach");
    PlayerBase* enemy = EnemyInReach();
    if (!enemy) {
      ASSERT_NO_FATAL_FAILURE(StepUpAndPass(*hero));
      continue;
    }
    app.TapTile(*enemy->m_sCurHex);
    ASSERT_EQ(AwaitChoice(), hero);
    ASSERT_EQ(hero->m_sAct, ACT::ATTACKHILIGHT);
    if (++blows == 1) app.Picture("Battle_Aim");
    app.TapTile(*enemy->m_sCurHex);
    ASSERT_EQ(hero->m_sAct, ACT::ATTACK);
    if (blows > 1) continue;
    const std::int32_t health = enemy->m_sInstantHero->m_nCurHP;
    ASSERT_TRUE(app.RunUntil([&] { return enemy->m_sInstantHero->m_nCurHP < health; }));
    app.Picture("Battle_Blow");
    app.Run(0.25f);
    app.Picture("Battle_Numbers");
  }
  EXPECT_EQ(app.PlayToEnd().eResult, _tagGAME_RESULT_TYPE::WIN);
}

TEST_F(ByPointer, AWalkCanBeTakenBackAndCostsNoTurn) {
  PlayerBase& hero = *AwaitChoice();
  Hex *start = hero.m_sCurHex, *goal = TileTowardsEnemy(hero);
  const std::int32_t turns = TurnManager::GetInstance()->GetRemainTurn();
  app.TapTile(*goal);
  ASSERT_EQ(AwaitChoice(), &hero);
  EXPECT_EQ(hero.m_sCurHex, goal);
  EXPECT_NEAR(hero.object->Position().x, goal->object->Position().x, 0.001);
  app.TapTile(*start);
  ASSERT_EQ(AwaitChoice(), &hero);
  EXPECT_EQ(hero.m_sCurHex, start);
  EXPECT_EQ(TurnManager::GetInstance()->GetRemainTurn(), turns);

  app.TapTile(*start);
  app.Run(0.1f);
  EXPECT_EQ(hero.m_nRunActionTurnCount, 1);
  EXPECT_TRUE(hero.m_sInstantHero->CheckIngameBuff("State_guard"));
}

TEST_F(ByPointer, ATapElsewhereLetsGoOfTheTarget) {
  PlayerBase* hero = AwaitChoice();
  for (; !EnemyInReach(); hero = AwaitChoice()) ASSERT_NO_FATAL_FAILURE(StepUpAndPass(*hero));
  app.TapTile(*EnemyInReach()->m_sCurHex);
  ASSERT_EQ(AwaitChoice(), hero);
  ASSERT_FALSE(app.Board().m_lAttackTargetHexs.empty());
  const auto friendOf = std::ranges::find_if(app.Units().m_lPlayers, [&](const PlayerBase* unit) {
    return unit->m_bPlayerTeam && unit != hero && CanBeTapped(unit->m_sCurHex);
  });
  app.TapTile(*(*friendOf)->m_sCurHex);
  EXPECT_EQ(hero->m_sAct, ACT::MOVEHILIGHT);
  EXPECT_TRUE(app.Board().m_lAttackTargetHexs.empty());
  EXPECT_EQ((*friendOf)->m_nInfoClickCount, 1);
}

TEST(AutoTarget, ATapMarksAnEnemyAndASecondOneLetsItGo) {
  BattleHarness app;
  app.Begin({});
  const PlayerBase& enemy = *app.Units().m_lPlayers.back();
  app.TapTile(*enemy.m_sCurHex);
  EXPECT_EQ(enemy.m_nTargetPoint, PlayerBase::markedTargetPoint);
  app.TapTile(*enemy.m_sCurHex);
  EXPECT_EQ(enemy.m_nTargetPoint, 0);
}
