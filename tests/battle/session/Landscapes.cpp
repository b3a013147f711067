// The ground that battles are fought on.
#include <cmath>
#include <set>
#include <utility>

#include "battle/view/scene/InGameCameraControl.h"
#include "battle/view/scene/terrain/InGameMapBlock.h"
#include "battle/view/scene/terrain/MapKit.h"
#include "support/BattleHarness.h"

namespace {
// The name ends up in the test's name and in the names of its pictures, so it has to be unique and
// made of letters, digits or underscores.
struct ThemeCase {
  const char* name;
  std::int32_t stage;
};
class EveryTheme : public testing::TestWithParam<ThemeCase> {};

/// Squares beside the board on which no wall stands.
std::string GapsInWalls(const Object& block) {
  using Square = std::pair<int, int>;
  // Positions are floats and a rotation leaves small errors, so they are rounded before they are
  // compared as squares.
  const auto squareAt = [](Vec3 at) { return Square{std::lround(at.x), std::lround(at.z)}; };
  std::set<Square> board, walls;
  for (const Object* square : block.Find("MapMaskTile")->Children()) board.insert(squareAt(square->LocalPosition()));
  for (const MapEdge* edge : block.FindAll<MapEdge>())
    for (int i = 0; i < edge->cells; ++i) {
      // The offset of part i before the edge is turned: a straight edge runs along x, a corner
      // runs diagonally. With three cells at 2,5 and no rotation, a straight edge covers 2,5 3,5
      // 4,5 and a corner 2,5 3,6 4,7.
      const Vec3 part{float(i), 0, edge->isCorner ? float(i) : 0};
      walls.insert(squareAt(edge->object->LocalPosition() + edge->object->LocalRotation() * part));
    }
  // Looks at the four direct neighbours of each board square, not at the diagonal ones. A board of
  // the single square 0,0 with walls at 0,1 0,-1 and 1,0 yields "-1,0 ". A gap that touches two
  // board squares is listed twice.
  std::string gaps;
  for (const auto& [x, y] : board)
    for (const Square beside : {Square{x, y + 1}, {x, y - 1}, {x + 1, y}, {x - 1, y}})
      if (!board.contains(beside) && !walls.contains(beside)) gaps += Format("{0},{1} ", beside.first, beside.second);
  return gaps;
}
}  // namespace

TEST_P(EveryTheme, HasItsLandscape) {
  BattleHarness app;
  app.Begin({.stage = GetParam().stage, .isAutomatic = false});
  app.Run(3);
  const Object& scene = *InGameManager::Instance()->object;
  EXPECT_TRUE(scene.Find<MapKit>());
  EXPECT_GE(scene.FindAll<MapEdge>().size(), 4u);
  EXPECT_EQ(GapsInWalls(*scene.Find<InGameMapBlock>()->object), "");
  EXPECT_TRUE(InGameManager::Instance()->gameEnvLight);
  // No unit may stand outside the picture while the camera is where the battle's start left it.
  for (const Ref<PlayerBase>& unit : app.Units().m_lPlayers)
    EXPECT_FALSE(InGameCameraControl::GetInstance()->CheckOutScreen(unit->object->Position())) << unit->object->Name();
  app.Picture(std::string("theme_") + GetParam().name);
}

/// To be looked at: FIGHT_PICTURES=1 saves the first blows, a change of rounds and the last blow.
TEST_P(EveryTheme, ShowsAWholeFight) {
  // Only the presence of the variable counts, so any value turns the pictures on.
  if (!std::getenv("FIGHT_PICTURES")) GTEST_SKIP();
  BattleHarness app;
  const GameManager& battle = app.Begin({.stage = GetParam().stage, .speed = StageGameSpeedType::SPEED_1});
  const BattleResultData& result = *battle.m_sBattleResultData;
  const auto look = [&](const std::string& moment, float after) {
    app.Run(after);
    app.Picture(Format("fight_{0}_{1}", GetParam().name, moment));
  };
  for (int blow = 1; blow <= 6; ++blow) {
    // Adds up the damage of both sides, so a blow by either one counts. The total is captured once
    // when the wait begins, and the wait ends at the first change from it.
    const auto damage = [&] { return result.nMonsterTotalDamaged + result.nMyTotalDamaged; };
    if (app.PlayUntil([&, before = damage()] { return damage() != before; })) look(std::to_string(blow), 0.1f);
  }
  // A battle of several rounds raises m_bGameOver between them, while the last blow starts the
  // death animation; whichever comes first ends this wait and decides whether there is a change of
  // rounds to picture.
  app.PlayUntil([&] { return battle.m_bGameOver || InGameCameraControl::GetInstance()->bDeadAnimation; }, 900);
  if (battle.m_bGameOver && result.nRound == 0) look("round", 3);
  if (app.PlayUntil([] { return InGameCameraControl::GetInstance()->bDeadAnimation; }, 900)) look("last", 1.5f);
}

INSTANTIATE_TEST_SUITE_P(Battle, EveryTheme,
                         testing::Values(ThemeCase{"Meadow", 100104}, ThemeCase{"Shore", 100204},
                                         ThemeCase{"Forest", 100302}, ThemeCase{"Ruins", 100401},
                                         ThemeCase{"Night", 100701}, ThemeCase{"Arena", 600100},
                                         ThemeCase{"Snow", 100504}, ThemeCase{"Volcano", 100602},
                                         ThemeCase{"Raid", 120101}),
                         [](const auto& one) { return one.param.name; });
