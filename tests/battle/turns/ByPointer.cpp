/*
 * Plays battles by hand through fed pointer input and checks what each tap does to the hero, his
 * target and his turn. The fixture starts a battle that is not automatic, and AwaitChoice plays it
 * on until a unit of the player waits for a decision; a test then taps and waits again, because
 * taps lead to walks that take time. Tests that need a certain arrangement move units with Put or
 * its two calls, redraw the hero's reach and let a moment pass before they ask what lies under a
 * point on the screen.
 */
#include <algorithm>

#include "battle/model/BattleView.h"
#include "battle/model/InstantHero.h"
#include "support/BattleHarness.h"

class ByPointer : public testing::Test {
 protected:
  void SetUp() override { app.Begin({.isAutomatic = false, .speed = StageGameSpeedType::SPEED_1, .frame = 0.05f}); }

  bool IsOver() { return app.Battle().m_bGameOver; }
  /// Null when the battle has ended instead.
  PlayerBase* AwaitChoice() {
    // The current unit can be null, so it is tested first. ATTACKHILIGHT counts as a choice as
    // well as MOVEHILIGHT: a target is marked then, but the blow still needs another tap.
    const auto mayChoose = [&] {
      const PlayerBase* unit = app.Units().m_sCurrentPlayer;
      return unit && !unit->GetAutoState() && unit->m_bPlayerTeam && app.Battle().checkGameInplayStatus() &&
             (unit->m_sAct == ACT::MOVEHILIGHT || unit->m_sAct == ACT::ATTACKHILIGHT);
    };
    // A timeout only records a failure and the current unit is returned all the same, so callers
    // compare the result with the hero they expect.
    EXPECT_TRUE(app.PlayUntil([&] { return IsOver() || mayChoose(); }));
    return IsOver() ? nullptr : app.Units().GetCurrentTurnPlayer();
  }
  static bool CanBeTapped(const Hex* tile) { return TileTaps::PointOf(*tile).has_value(); }
  PlayerBase* EnemyInReach() {
    // Reads the m_bAttackable flags that the board holds at this moment, so it makes sense only
    // while a hero's reach is shown, after AwaitChoice.
    for (PlayerBase* unit : app.Units().m_lPlayers)
      if (!unit->m_bPlayerTeam && unit->m_sCurHex->m_bAttackable && CanBeTapped(unit->m_sCurHex)) return unit;
    return nullptr;
  }
  PlayerBase* FirstEnemy() {
    // The result of the search is dereferenced at once, so at least one enemy has to be in the
    // list.
    return *std::ranges::find_if(app.Units().m_lPlayers, [](const PlayerBase* unit) { return !unit->m_bPlayerTeam; });
  }
  Hex* TileTowardsEnemy(const PlayerBase& hero) {
    // A copy, because the erasing below must leave the board's own list of reachable tiles as it
    // is.
    HexList tiles = app.Board().m_lMoveAbleHexs;
    // The hero's own tile has to go, since a tap on it would pass the turn instead of making him
    // walk.
    std::erase_if(tiles, [&](const Ref<Hex>& tile) { return !CanBeTapped(tile) || tile == hero.m_sCurHex; });
    // Needs at least one tile left over. Of several that are equally near to the first enemy, the
    // one that stands first in the list wins.
    return std::ranges::min(tiles, {},
                            [&](const Hex* tile) { return MapManager::GetDistance(tile, FirstEnemy()->m_sCurHex); });
  }
  // The first tap walks, the second hits the tile he then stands on and so ends his turn. A failed
  // assertion leaves only this helper, which is why callers wrap it in ASSERT_NO_FATAL_FAILURE.
  void StepUpAndPass(PlayerBase& hero) {
    app.TapTile(*TileTowardsEnemy(hero));
    ASSERT_EQ(AwaitChoice(), &hero);
    app.TapTile(*hero.m_sCurHex);
  }

  /// The second half of a double tap.
  void TapThereAgain() {
    // The press gets a step of its own before the release is fed, so that the game sees both. The
    // position is wherever the last tap left the pointer, whatever has moved beneath it since.
    Input::FeedPointer(Input::PointerPosition(), true);
    app.Step();
    Input::FeedPointer(Input::PointerPosition(), false);
    app.Run(0.1f);
  }

  /// Two free tiles, the second seen behind the first.
  std::pair<Hex*, Hex*> FreeColumnBeside(const Hex& place) {
    const auto isFree = [&](Hex* tile) {
      return tile->IsWalkable() && tile->object->Active() && !app.Units().FindPlayerByHexPos(tile, true);
    };
    // Tries the column at X + 1 first and then the one at X - 1: for a place at X 4 that is column
    // 5, then 3. The tile behind is one step from the front one and has the greater z. Without
    // such a pair both pointers are null, which callers have to check.
    for (const int side : {1, -1})
      for (Hex* front : app.Board().Tiles())
        if (isFree(front) && front->m_sMapPos.X == place.m_sMapPos.X + side)
          for (Hex* behind : app.Board().Tiles())
            if (isFree(behind) && MapManager::GetDistance(front, behind) == 1 &&
                behind->object->Position().z > front->object->Position().z)
              return {front, behind};
    return {};
  }
  // Sets the unit's tile and the position of its figure together. Taps are judged by tiles and by
  // figures, so the two must not drift apart.
  static void Put(PlayerBase& unit, Hex* tile) {
    unit.SetCurHex(tile, true);
    unit.SetPos(tile->object->Position(), false, true);
  }

  BattleHarness app;
};

TEST_F(ByPointer, ThePlayerWinsTheFirstStage) {
  int blows = 0;
  // Ends when AwaitChoice returns null, which means that the battle is over. A hero without an
  // enemy in reach walks towards one and passes, so that the sides meet in the end.
  while (PlayerBase* hero = AwaitChoice()) {
    if (app.Battle().m_sBattleResultData->nMyUseTurnCount == 1) app.Picture("Battle_Reach");
    PlayerBase* enemy = EnemyInReach();
    if (!enemy) {
      ASSERT_NO_FATAL_FAILURE(StepUpAndPass(*hero));
      continue;
    }
    // The first tap only marks the enemy; the state must be ATTACKHILIGHT before the second one
    // strikes. The wait between them leaves time for a walk into range.
    app.TapTile(*enemy->m_sCurHex);
    ASSERT_EQ(AwaitChoice(), hero);
    ASSERT_EQ(hero->m_sAct, ACT::ATTACKHILIGHT);
    if (++blows == 1) app.Picture("Battle_Aim");
    app.TapTile(*enemy->m_sCurHex);
    ASSERT_EQ(hero->m_sAct, ACT::ATTACK);
    // Only the first blow is watched until the health falls. After later ones the AwaitChoice of
    // the loop plays the rest of the turn.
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
  // Asked for before the drag, so that press, release and the later comparison all refer to the
  // same point.
  const Vec2 point = *TileTaps::PointOf(*goal);
  // The pointer goes 120 to the side and comes back, so it is released exactly where it was
  // pressed. Only the way between can tell this drag from a tap.
  for (const float aside : {0, 60, 120, 60, 0}) {
    Input::FeedPointer(point + Vec2(aside, 0), true);
    app.Step();
  }
  Input::FeedPointer(point, false);
  app.Step();
  EXPECT_EQ(hero.m_sAct, ACT::MOVEHILIGHT) << "the board was dragged, not tapped";
  app.TapTile(*goal);
  ASSERT_EQ(AwaitChoice(), &hero);
  EXPECT_EQ(hero.m_sCurHex, goal);
  EXPECT_NEAR(hero.object->Position().x, goal->object->Position().x, 0.001);
  // A tap on the tile he came from takes the walk back, and the count of remaining turns must be
  // what it was before he left.
  app.TapTile(*start);
  ASSERT_EQ(AwaitChoice(), &hero);
  EXPECT_EQ(hero.m_sCurHex, start);
  EXPECT_EQ(TurnManager::GetInstance()->GetRemainTurn(), turns);

  // The pointer still lies on the start tile after the tap that took him back, so this completes a
  // double tap there. It must not be read as the tap on his own tile that passes; the separate tap
  // that follows does pass, which shows in the turn count and in the guard buff.
  TapThereAgain();
  EXPECT_EQ(hero.m_sAct, ACT::MOVEHILIGHT) << "a double tap walks, and passes nothing";
  app.TapTile(*start);
  app.Run(0.1f);
  EXPECT_EQ(hero.m_nRunActionTurnCount, 1);
  EXPECT_TRUE(hero.m_sInstantHero->CheckIngameBuff("State_guard"));
}

TEST_F(ByPointer, ADoubleTapPassesNothingWhenTheHeroArrivesDuringTheSecondTap) {
  PlayerBase& hero = *AwaitChoice();
  app.TapTile(*TileTowardsEnemy(hero));
  // Short enough that he is still on his way. The press is then fed while he walks and the release
  // after he has arrived, so the two halves of the tap meet different states.
  app.Run(0.2f);
  ASSERT_EQ(hero.m_sAct, ACT::MOVEING);
  Input::FeedPointer(Input::PointerPosition(), true);
  AwaitChoice();
  Input::FeedPointer(Input::PointerPosition(), false);
  app.Run(0.1f);
  EXPECT_EQ(hero.m_sAct, ACT::MOVEHILIGHT);
}

TEST_F(ByPointer, ADoubleTapMeansTheFoeAlsoWhenTheCameraGoesAlong) {
  app.Battle().m_eCameraMoving = StageGameCameraMovingType::All_Moving;
  PlayerBase &hero = *AwaitChoice(), &foe = *FirstEnemy();
  Input::FeedWheel(100);
  app.Run(1);
  const Ref<Hex> start = hero.m_sCurHex;
  const HexList tiles = app.Board().Tiles();
  // Tries one tile after another for the foe and stops at the first where the walk leaves a
  // different tile under the resting pointer. The board stays as that attempt left it, and the
  // checks below build on it.
  ASSERT_TRUE(std::ranges::any_of(tiles, [&](Hex* place) {
    if (!place->IsWalkable() || app.Units().FindPlayerByHexPos(place, true)) return false;
    // Undoes the attempt before: the hero chooses anew from his start tile, and the reach is drawn
    // only after both units have been put in place.
    hero.updateActionState(ACT::MOVEHILIGHT, false, nullptr);
    Put(hero, start);
    Put(foe, place);
    app.Board().DrawMoveHexbyMoveRange(&hero, 3, false);
    if (!place->m_bAttackable || !CanBeTapped(place)) return false;
    app.TapTile(*place);
    AwaitChoice();
    const Hex* const there = TileTaps::TileAt(Input::PointerPosition());
    return there && there != place;
  })) << "no walk has brought another tile under the pointer";
  // By now the pointer lies over another tile, yet the foe must stay the target. A further tap on
  // the foe's own tile then strikes.
  TapThereAgain();
  EXPECT_EQ(hero.m_sReadyAttackData.sTargetPlayer.Get(), &foe);
  app.TapTile(*foe.m_sCurHex);
  EXPECT_EQ(hero.m_sAct, ACT::ATTACK);
}

TEST_F(ByPointer, ATapElsewhereLetsGoOfTheTarget) {
  PlayerBase* hero = AwaitChoice();
  // The hero changes as turns pass, so he is fetched again each time until one of them has an
  // enemy in reach.
  for (; !EnemyInReach(); hero = AwaitChoice()) ASSERT_NO_FATAL_FAILURE(StepUpAndPass(*hero));
  app.TapTile(*EnemyInReach()->m_sCurHex);
  ASSERT_EQ(AwaitChoice(), hero);
  ASSERT_FALSE(app.Board().m_lAttackTargetHexs.empty());
  const auto friendOf = std::ranges::find_if(app.Units().m_lPlayers, [&](const PlayerBase* unit) {
    return unit->m_bPlayerTeam && unit != hero && CanBeTapped(unit->m_sCurHex);
  });
  // A tap on a friend drops the target: the hero is back to choosing a move, the target tiles are
  // cleared, and the tap is counted for the friend.
  app.TapTile(*(*friendOf)->m_sCurHex);
  EXPECT_EQ(hero->m_sAct, ACT::MOVEHILIGHT);
  EXPECT_TRUE(app.Board().m_lAttackTargetHexs.empty());
  EXPECT_EQ((*friendOf)->m_nInfoClickCount, 1);
}

TEST_F(ByPointer, ATapOnAFigureIsATapOnItsTile) {
  PlayerBase& hero = *AwaitChoice();
  UnitList foes;
  for (PlayerBase* unit : app.Units().m_lPlayers)
    if (!unit->m_bPlayerTeam) foes.push_back(unit);
  // Two of them in a column beside the hero, one of whom covers the ground behind him and the feet of the other.
  const auto [front, behind] = FreeColumnBeside(*hero.m_sCurHex);
  ASSERT_TRUE(front && behind);
  Put(*foes[0], front);
  Put(*foes[1], behind);
  app.Board().DrawMoveHexbyMoveRange(&hero, 3, false);
  app.Run(0.1f);
  // The front foe comes first. The one behind is tapped while the first is still marked, so this
  // also shows the target passing from one to the other.
  for (PlayerBase* foe : {foes[0].Get(), foes[1].Get()}) {
    const Vec2 face = TileTaps::FaceOf(*foe);
    EXPECT_EQ(TileTaps::TileAt(face), foe->m_sCurHex.Get());
    app.TapPoint(face);
    EXPECT_EQ(hero.m_sReadyAttackData.sTargetPlayer.Get(), foe);
    ASSERT_EQ(AwaitChoice(), &hero);
    EXPECT_EQ(hero.m_sAct, ACT::ATTACKHILIGHT);
  }
  app.Picture("Battle_Figures");
}

TEST_F(ByPointer, AFriendOutOfReachHidesNoTileBesideHisMiddle) {
  PlayerBase& hero = *AwaitChoice();
  PlayerBase& other = **std::ranges::find_if(
      app.Units().m_lPlayers, [&](const PlayerBase* unit) { return unit->m_bPlayerTeam && unit != &hero; });
  // He stands before two tiles to which the hero can walk.
  const HexList tiles = app.Board().m_lMoveAbleHexs;
  // Fits a tile with exactly two reachable neighbours that lie more than 1 farther back in z. The
  // hero's own tile counts neither as the place nor as a neighbour.
  const auto hasTwoBehind = [&](const Ref<Hex>& tile) {
    return tile != hero.m_sCurHex && std::ranges::count_if(tiles, [&](const Ref<Hex>& behind) {
                                       return behind != hero.m_sCurHex && MapManager::GetDistance(tile, behind) == 1 &&
                                              behind->object->Position().z > tile->object->Position().z + 1;
                                     }) == 2;
  };
  const auto place = std::ranges::find_if(tiles, hasTwoBehind);
  ASSERT_NE(place, tiles.end());
  other.SetCurHex(*place, true);
  other.SetPos((*place)->object->Position(), false, true);
  app.Board().DrawMoveHexbyMoveRange(&hero, 3, false);
  app.Run(0.1f);
  const Hex* const before = hero.m_sCurHex;
  const Vec2 face = TileTaps::FaceOf(other);
  app.TapPoint(face);
  EXPECT_EQ(AwaitChoice(), &hero);
  EXPECT_EQ(hero.m_sCurHex, before) << "a tap on his face means him";

  // Goes right in steps of 2 as long as the next point is still on a figure, and so stops just
  // inside its edge. With the face at x 300 and a figure that ends at 317 it stops at 316.
  Vec2 beside = face;  // still on his picture
  while (dynamic_cast<const UnitFigure*>(Collider::At(beside + Vec2(2, 0)))) beside.x += 2;
  app.TapPoint(beside);
  ASSERT_EQ(AwaitChoice(), &hero);
  EXPECT_NE(hero.m_sCurHex, before) << "he walks to the tile that is seen there";
}

TEST_F(ByPointer, TheHeroWhoHasWalkedBeforeHisFoeDoesNotTakeTheSecondTap) {
  PlayerBase &hero = *AwaitChoice(), &foe = *FirstEnemy();
  const auto [front, behind] = FreeColumnBeside(*hero.m_sCurHex);
  ASSERT_TRUE(front && behind);
  Put(foe, behind);
  Put(hero, front);
  // Put is no walk, so the tile before the move is set by hand to agree with where he stands.
  hero.m_sBeforeMoveHex = front;
  app.Board().DrawMoveHexbyMoveRange(&hero, 3, false);
  app.Run(0.1f);
  app.TapPoint(TileTaps::FaceOf(foe));
  ASSERT_EQ(AwaitChoice(), &hero);
  ASSERT_EQ(hero.m_sAct, ACT::ATTACKHILIGHT);
  if (hero.m_sCurHex != front) Put(hero, front);  // an archer has stepped back
  app.Run(0.1f);
  const Vec2 face = TileTaps::FaceOf(hero), way = TileTaps::FaceOf(foe) - face;
  Vec2 covered = face;  // from his face to where the foe is seen behind him
  // Goes from his face to the foe's in 50 equal parts and stops at the first point that is read as
  // the foe's tile. If the faces are 100 apart, part 10 lies 20 along the way. The checks below
  // make sure that the hero's own figure is on top at that point.
  for (int part = 1; part <= 50 && TileTaps::TileAt(covered) != foe.m_sCurHex; ++part)
    covered = face + way * (float(part) / 50);
  ASSERT_TRUE(dynamic_cast<const UnitFigure*>(Collider::At(covered)));
  EXPECT_EQ(dynamic_cast<const UnitFigure*>(Collider::At(covered))->Tile(), front);
  app.TapPoint(covered);
  EXPECT_EQ(hero.m_sAct, ACT::ATTACK);
}

TEST_F(ByPointer, TheHeroHidesNoLitTileBesideHisMiddle) {
  PlayerBase& hero = *AwaitChoice();
  const Ref<Hex> place = hero.m_sCurHex;
  const HexList& tiles = app.Board().m_lMoveAbleHexs;
  const auto behind = std::ranges::find_if(tiles, [&](const Ref<Hex>& tile) {
    return MapManager::GetDistance(tile, place) == 1 && tile->object->Position().z > place->object->Position().z + 0.5f;
  });
  ASSERT_NE(behind, tiles.end());
  // The iterator points into the board's own list, so the tile is kept by itself before a tap can
  // change that list.
  const Ref<Hex> goal = *behind;
  const Vec2 middle = InGameManager::Instance()->gameCameraMain->WorldToScreen(goal->object->Position()).XY();
  const auto* const figure = dynamic_cast<const UnitFigure*>(Collider::At(middle));
  // The middle of the goal has to be covered by the hero's picture, or the tap would prove nothing
  // about which of the two wins.
  ASSERT_TRUE(figure && figure->Tile() == place);
  app.TapPoint(middle);
  ASSERT_EQ(AwaitChoice(), &hero);
  EXPECT_EQ(hero.m_sCurHex, goal);
  app.TapPoint(TileTaps::FaceOf(hero));
  app.Run(0.1f);
  EXPECT_EQ(hero.m_nRunActionTurnCount, 1) << "a tap on his face ends the turn";
}

/// The answer that closes a question is no tap on the tile behind it.
TEST_F(ByPointer, ATapOnAQuestionStaysThere) {
  PlayerBase& hero = *AwaitChoice();
  const Ref<Hex> place = hero.m_sCurHex;
  const std::int32_t turns = hero.m_nRunActionTurnCount;
  Hex* const below = TileTowardsEnemy(hero);
  View().OfferToGiveUp();
  // Being active is not enough; the stack must also have stopped being busy before the answer is
  // tapped.
  ASSERT_TRUE(app.PlayUntil([&] { return app.Stack().IsSceneActive("OpTypedPopup") && !app.Stack().m_IsBusy(); }, 5));
  app.Run(0.5f);
  const Vec2 no = Harness::ScreenPoint(app.At("OpTypedPopup/No"));
  // Brings a tile he could walk to right under the button, and the collider check confirms that it
  // can be hit there. If the tap went through the popup, he would leave his place.
  below->object->SetPosition(InGameManager::Instance()->gameCameraMain->ScreenToWorld({no, 20}));
  app.Run(0.1f);
  ASSERT_TRUE(Collider::At(no));
  app.TapPoint(no);
  app.Run(0.5f);
  EXPECT_TRUE(app.Battle().checkGameInplayStatus());
  EXPECT_EQ(hero.m_sAct, ACT::MOVEHILIGHT);
  EXPECT_EQ(hero.m_sCurHex, place);
  EXPECT_EQ(hero.m_nRunActionTurnCount, turns);
}

TEST(AutoTarget, ATapMarksAnEnemyAndASecondOneLetsItGo) {
  BattleHarness app;
  app.Begin({});
  const PlayerBase& enemy = *app.Units().m_lPlayers.back();
  app.TapTile(*enemy.m_sCurHex);
  // The first tap gives the enemy the marked target points, and the same tap again sets them back
  // to 0.
  EXPECT_EQ(enemy.m_nTargetPoint, PlayerBase::markedTargetPoint);
  app.TapTile(*enemy.m_sCurHex);
  EXPECT_EQ(enemy.m_nTargetPoint, 0);
}
