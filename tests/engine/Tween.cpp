/*
 * Checks curves read from text, then tweens and clips that MotionTest moves on frame by frame. A
 * test begins a motion, lets some frames pass and compares the object's transform. The numbers
 * rest on eight frames a second: a motion of 0.5 seconds takes four.
 */
#include "engine/motion/Tween.h"

#include <gtest/gtest.h>

#include "engine/base/Clock.h"
#include "engine/objects/Rest.h"
#include "engine/widgets/Image.h"
#include "support/MotionTest.h"

// A key is time:value, with two tangents behind it if wanted. Outside the keys the nearest end
// holds, and an empty curve is 0. In the last row flat tangents give 3t² - 2t³, which at 0.25 is
// 0.1875 - 0.03125 = 0.15625.
TEST(Curve, HoldsItsEndsAndObeysItsKeys) {
  struct Case {
    const char* text;
    float at, value;
  };
  const Case cases[] = {
      {"", 3, 0},
      {"0.5:7", 0, 7},
      {"0:0 1:10", 0.25f, 2.5f},
      {"0:0 1:10", -1, 0},
      {"0:0 1:10", 2, 10},
      {"0:0 0.5:10 1:0", 0.5f, 10},
      {"steps 0:1 0.5:2 1:3", 0.49f, 1},
      {"steps 0:1 0.5:2 1:3", 0.5f, 2},
      {"0:0:0:0 1:1:0:0", 0.25f, 0.15625f},
  };
  for (const Case& c : cases) {
    Curve curve;
    ASSERT_TRUE(Curve::Parse(c.text, curve)) << c.text;
    EXPECT_FLOAT_EQ(curve.At(c.at), c.value) << c.text << " at " << c.at;
  }
  // Smoothed tangents never leave the range of the keys.
  Curve peak;
  // The steep rise into a flat stretch is where a plain average of the slopes would swing above 1.
  ASSERT_TRUE(Curve::Parse("0:0 0.1:1 1:1 1.1:0", peak));
  for (float t = 0; t < 1.2f; t += 0.01f) EXPECT_TRUE(peak.At(t) >= 0 && peak.At(t) <= 1) << t;
  // In turn: no value, no number, one tangent without the other, times that go back, an unknown
  // word, and a value without end.
  for (const char* broken : {"1", "0:a", "0:1:2", "1:0 0:1", "0:0 straight 1:1", "0:inf"})
    EXPECT_FALSE(Curve::Parse(broken, peak)) << broken;
}

TEST(Tween, MovesFrameByFrame) {
  MotionTest app;
  struct Case {
    const char* name;
    Tween::Style style;
    float delay;
    std::vector<float> x;
  };
  // A loop shows 4 and then 1, as its end and its start share a frame. To and fro shows each end
  // once before it turns.
  const Case cases[] = {
      {"once", Tween::Style::Once, 0, {1, 2, 3, 4, 4, 4}},
      {"after a delay", Tween::Style::Once, 0.25f, {0, 0, 1, 2, 3, 4}},
      {"round", Tween::Style::Loop, 0, {1, 2, 3, 4, 1, 2}},
      {"to and fro", Tween::Style::PingPong, 0, {1, 2, 3, 4, 3, 2, 1, 0, 1}},
  };
  for (const Case& c : cases) {
    Object* object = MotionTest::Make();
    TweenPosition* tween = TweenPosition::Begin(object, 0.5f, {4, 0});
    tween->style = c.style;
    tween->delay = c.delay;
    int finished = 0;
    tween->onFinished.Add(object, [&] { ++finished; });
    for (std::size_t i = 0; i < c.x.size(); ++i) {
      app.Frames(1);
      EXPECT_FLOAT_EQ(object->LocalPosition().x, c.x[i]) << c.name << ", frame " << i;
    }
    EXPECT_EQ(finished, c.style == Tween::Style::Once) << c.name;
    EXPECT_EQ(tween->Running(), c.style != Tween::Style::Once) << c.name;
  }
}

TEST(Tween, RunsOnRealTimeUnlessToldOtherwise) {
  MotionTest app;
  Clock::SetTimeScale(0);
  Object *real = MotionTest::Make(), *game = MotionTest::Make();
  TweenScale::Begin(real, 0.25f, {3, 3, 3});
  TweenScale::Begin(game, 0.25f, {3, 3, 3})->onGameTime = true;
  app.Frames(2);
  EXPECT_FLOAT_EQ(real->LocalScale().x, 3);
  EXPECT_FLOAT_EQ(game->LocalScale().x, 1);
  // The time scale is shared, so later tests would stand still without this.
  Clock::SetTimeScale(1);
}

TEST(Tween, ANewOneReplacesTheRunningOne) {
  MotionTest app;
  Object* object = MotionTest::Make();
  bool old = false;
  TweenPosition* first = TweenPosition::Begin(object, 0.5f, {4, 0});
  first->onFinished.Add(object, [&] { old = true; });
  app.Frames(2);
  // The same component is used again and starts from where the object is: x is 2, and two frames
  // to 0 make the next stop 1. The old handler must not hear of the new end.
  EXPECT_EQ(TweenPosition::Begin(object, 0.25f, {0, 0}), first);
  app.Frames(1);
  EXPECT_FLOAT_EQ(object->LocalPosition().x, 1);
  app.Frames(5);
  EXPECT_FLOAT_EQ(object->LocalPosition().x, 0);
  EXPECT_FALSE(old);
}

TEST(Tween, ResetReachesHiddenObjectsAndPlayGoesOnWhenShown) {
  MotionTest app;
  Object* object = MotionTest::Make();
  TweenPosition* tween = TweenPosition::Begin(object, 0.5f, {4, 0});
  app.Frames(4);
  object->SetActive(false);
  tween->ResetToStart();
  tween->PlayForward();
  EXPECT_FLOAT_EQ(object->LocalPosition().x, 0);
  // Hidden objects don't move on, so the forward run begins only with the first frame after they
  // are shown.
  app.Frames(3);
  EXPECT_FLOAT_EQ(object->LocalPosition().x, 0);
  object->SetActive(true);
  app.Frames(1);
  EXPECT_FLOAT_EQ(object->LocalPosition().x, 1);
  tween->PlayBackward();
  app.Frames(3);
  EXPECT_FLOAT_EQ(object->LocalPosition().x, 0);
  EXPECT_FALSE(tween->Running());
}

TEST(Rest, ComesWhenAllThatIsPlayedOnceHasEnded) {
  MotionTest app;
  Object* token = MotionTest::Make();
  EXPECT_TRUE(IsAtRest());
  TweenRotation* turning = token->Add<TweenRotation>();
  turning->style = Tween::Style::Loop;
  turning->Play();
  app.Frames(2);
  EXPECT_TRUE(IsAtRest()) << "what never ends doesn't count";

  TweenScale::Begin(token, 0.5f, {2, 2, 2});
  // Three frames are 0.375 of 0.5 seconds; two more pass the end.
  app.Frames(3);
  EXPECT_FALSE(IsAtRest());
  app.Frames(2);
  EXPECT_TRUE(IsAtRest());

  ClipPlayer* player = token->Add<ClipPlayer>();
  player->AddClip(MotionTest::ReadClip("<Clip length='0.5'><Move of='Body' x='0:0 0.5:9'/></Clip>"), "step");
  player->Play("step");
  app.Frames(2);
  EXPECT_FALSE(IsAtRest());
  app.Frames(4);
  EXPECT_TRUE(IsAtRest());
}
