/*
 * Checks the number helpers, smoothing, rotations, matrices and noise by their results at edges
 * and by properties that hold over many samples. Exact comparison is used where a result must be
 * exact, and a tolerance where float rounding enters.
 */
#include "engine/base/Math.h"

#include <gtest/gtest.h>

#include <limits>

TEST(Math, WholeNumbersFromFloats) {
  constexpr float infinity = std::numeric_limits<float>::infinity(), none = std::numeric_limits<float>::quiet_NaN();
  constexpr int low = std::numeric_limits<int>::min(), high = std::numeric_limits<int>::max();
  // Halves round to the even neighbour: 2.5 gives 2, 3.5 gives 4 and -2.5 gives -2. What doesn't
  // fit an int is held at its nearest end, and a NaN becomes 0.
  const struct {
    float value;
    int cut, rounded, up, down;
  } cases[] = {{2.5f, 2, 2, 3, 2},
               {3.5f, 3, 4, 4, 3},
               {-2.5f, -2, -2, -2, -3},
               {-0.4f, 0, 0, 0, -1},
               {3e9f, high, high, high, high},
               {-infinity, low, low, low, low},
               {none, 0, 0, 0, 0}};
  for (const auto& c : cases) {
    SCOPED_TRACE(c.value);
    EXPECT_EQ(ToInt(c.value), c.cut);
    EXPECT_EQ(ToInt(double(c.value)), c.cut);
    EXPECT_EQ(RoundToInt(c.value), c.rounded);
    EXPECT_EQ(CeilToInt(c.value), c.up);
    EXPECT_EQ(FloorToInt(c.value), c.down);
  }
  EXPECT_EQ(ToInt(2147483647.5), high);
  EXPECT_EQ(ToInt64(9.3e18), std::numeric_limits<std::int64_t>::max());
}

TEST(Math, SmoothDampArrivesWithoutOvershooting) {
  // The steps run from a fraction of the smoothing time of 0.3 to far more than it; even two steps
  // of 2 seconds must arrive without passing -5.
  for (const float step : {1 / 240.0f, 1 / 60.0f, 0.125f, 2.0f}) {
    SCOPED_TRACE(step);
    float at = 10, velocity = 0;
    Vec3 point{10, 0, -5}, speed;
    for (float time = 0; time < 4; time += step) {
      const float before = at;
      at = SmoothDamp(at, -5, velocity, 0.3f, 1000, step);
      point = SmoothDamp(point, {-5, 0, -5}, speed, 0.3f, 1000, step);
      EXPECT_LE(at, before);
      EXPECT_GE(at, -5);
      EXPECT_GE(point.x, -5);
    }
    EXPECT_NEAR(at, -5, 0.01f);
    EXPECT_NEAR(point.x, at, 0.001f);
  }
  float velocity = 0;
  EXPECT_EQ(SmoothDamp(3, 8, velocity, 0.3f, 1000, 0), 3);  // time stands still
  // The speed limit of 10 allows a way of 5 in half a second, however far the target is.
  EXPECT_LT(SmoothDamp(0, 1000, velocity, 0.1f, 10, 0.5f), 5.01f);
  // The velocity is carried from call to call, so a new movement has to start from zero.
  velocity = 0;
  EXPECT_GT(SmoothDampAngle(350, 10, velocity, 0.3f, 1000, 0.1f), 350);  // the short way
}

TEST(Math, TurnsTakeTheShortWay) {
  EXPECT_EQ(DeltaAngle(350, 10), 20);
  EXPECT_EQ(DeltaAngle(10, 350), -20);
  EXPECT_EQ(DeltaAngle(0, 180), 180);
  // From 350 to 30 degrees the short way is 40, so half of it ends at 10, not at 190.
  const Quat half = Quat::Slerp(Quat::Euler({0, 350, 0}), Quat::Euler({0, 30, 0}), 0.5f);
  EXPECT_NEAR(half.Angles().y, 10, 0.01f);
  // A share of 7 counts as 1 and stops at the target.
  EXPECT_NEAR(Quat::Slerp(half, Quat::Euler({0, 30, 0}), 7).Angles().y, 30, 0.01f);
  for (const Vec3 forward : {Vec3(0, 0, 1), Vec3(0, 0, -1), Vec3(1, 2, 3), Vec3(0, -4, 0), Vec3(-1, 0, 0)})
    EXPECT_LT((Quat::Look(forward) * Vec3(0, 0, 1) - forward.Normalized()).Length(), 1e-5f);
  EXPECT_EQ(Quat::Look({}), Quat());
}

TEST(Math, MatricesInvert) {
  const Mat4 view = Mat4::Perspective(60, 1.5f, 0.3f, 100) *
                    Mat4::Placement({1, 2, 3}, Quat::Euler({10, 20, 30}), {1, 2, -1}).Inverse();
  const Vec3 point{4, -3, 9};
  EXPECT_LT((view.Inverse().Project(view.Project(point)) - point).Length(), 0.01f);
  // The scale of 0 on y leaves no inverse; every point then maps to zero rather than to
  // infinities.
  EXPECT_EQ(Mat4::Placement({1, 2, 3}, {}, {1, 0, 1}).Inverse().Point(point), Vec3());
  // With 90 degrees the view is as wide to each side as it is deep, so x = 5 at depth 5 lies on
  // the edge, 1. Depths 1 and 10 map to -1 and 1.
  const Mat4 lens = Mat4::Perspective(90, 1, 1, 10);
  EXPECT_NEAR(lens.Project({0, 0, 1}).z, -1, 1e-5f);
  EXPECT_NEAR(lens.Project({0, 0, 10}).z, 1, 1e-5f);
  EXPECT_NEAR(lens.Project({5, 0, 5}).x, 1, 1e-5f);
}

TEST(Math, NoiseIsSmoothAndHeldWithinItsBounds) {
  float low = 1, high = 0;
  for (float x = -20; x < 20; x += 0.05f) {
    const float now = Noise(x, x * 0.7f), next = Noise(x + 0.001f, x * 0.7f);
    EXPECT_NEAR(now, next, 0.01f);
    low = std::min(low, now);
    high = std::max(high, now);
  }
  EXPECT_GE(low, 0);
  EXPECT_LE(high, 1);
  // Without this a constant would pass as smooth and within bounds.
  EXPECT_GT(high - low, 0.5f);
}
