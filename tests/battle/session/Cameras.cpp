// The battle's camera under finger and wheel, and its light.
#include "battle/view/scene/InGameCameraControl.h"
#include "engine/drawing/Rendering.h"
#include "support/BattleHarness.h"

TEST(BattleCamera, PansAndZoomsWithinTheMapsBounds) {
  BattleHarness app;
  const GameManager& battle = app.Begin({.isAutomatic = false});
  app.Run(2);
  const InGameCameraControl& rig = *InGameCameraControl::GetInstance();
  // Drags a finger from one point by an offset and returns how far the camera moved along x. The
  // loop feeds eleven positions, both ends included: an offset of -150 moves 15 to the left at
  // each step. The release and the short run let the movement finish before it is measured.
  const auto panOf = [&](Vec2 from, Vec2 by) {
    constexpr int steps = 10;
    const float before = rig.Movecamera->LocalPosition().x;
    for (int step = 0; step <= steps; ++step) {
      Input::FeedPointer(from + by * (float(step) / steps), true);
      app.Step();
    }
    Input::FeedPointer(from + by, false);
    app.Run(0.1f);
    return rig.Movecamera->LocalPosition().x - before;
  };
  EXPECT_EQ(panOf({570, 520}, {10, 0}), 0) << "a tap may slip";
  EXPECT_EQ(panOf({1100, 60}, {-300, 0}), 0) << "it began on the skills";
  EXPECT_GT(panOf({700, 500}, {-150, 0}), 0);
  EXPECT_GT(panOf({1000, 500}, {-900, 0}), 0);
  // The same drag as before now moves nothing, because the first one already reached the limit.
  EXPECT_EQ(panOf({1000, 500}, {-900, 0}), 0) << "the map's edge";
  EXPECT_FALSE(battle.m_bIsScroll);

  const auto zoomAfter = [&](float steps) {
    Input::FeedWheel(steps);
    app.Step();
    return rig.Zoomcamera->LocalPosition().z;
  };
  const float start = zoomAfter(0);
  EXPECT_GT(zoomAfter(1), start);
  // A hundred steps are far more than the range holds, so the camera stops at its limit and one
  // step more changes nothing.
  const float nearest = zoomAfter(100);
  EXPECT_EQ(zoomAfter(1), nearest);
  EXPECT_LT(zoomAfter(-100), start);

  // Two fingers lie the same distance left and right of x = 570. Growing half from 100 to 250
  // spreads them from 200 to 500 apart, which must zoom in without moving the middle.
  const auto pinch = [&](float half) {
    Input::FeedTouch(1, {570 - half, 400}, true);
    Input::FeedTouch(2, {570 + half, 400}, true);
    app.Step();
  };
  const Vec3 before = rig.GetMoveAndZoomCamera();
  for (float half = 100; half <= 250; half += 10) pinch(half);
  EXPECT_GT(rig.GetMoveAndZoomCamera().z, before.z);
  Input::FeedTouch(1, {320, 400}, false);
  app.Step();
  // The finger that stays was last at 820 and slips by 2. Taken for a new drag, it would shift the
  // picture sideways.
  Input::FeedTouch(2, {822, 400}, true);
  app.Step();
  EXPECT_NEAR(rig.GetMoveAndZoomCamera().x, before.x, 0.1f) << "the other finger only stays a moment longer";
}

TEST(BattleCamera, TheLightBlendsIntoAColour) {
  BattleHarness app;
  app.Begin({.isAutomatic = false, .speed = StageGameSpeedType::SPEED_1});
  InGameManager& scene = *InGameManager::Instance();
  scene.Start(UtilFunction::LightColorRoutine(0, 1, Colors::red, false));
  // Red has no green in it, so the green part shows how far the blend is: still above 0.05 after
  // 0.3 seconds, and about 0 once the full second has passed.
  app.Run(0.3f);
  EXPECT_GT(scene.gameEnvLight->color.g, 0.05f);
  app.Run(1);
  EXPECT_NEAR(scene.gameEnvLight->color.g, 0, 0.05f);
}
