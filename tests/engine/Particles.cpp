/*
 * Steps the app through known stretches of time and compares particle counts, clip poses and tween
 * values with what those times should give. One test builds its elements from layout markup, the
 * others add components in code. Frames(1) advances an eighth of a second here, which the expected
 * positions rely on: a walk of 4 units in 0.5 seconds stands at 1 after one frame.
 */
#include "engine/motion/Particles.h"

#include <gtest/gtest.h>

#include "engine/motion/Figure.h"
#include "support/MotionTest.h"

TEST(Particles, PlayWhenShownAndStartOver) {
  MotionTest app;
  // The counts must not depend on the frame length, so the same second is played in eight steps
  // and in two.
  for (const float frame : {0.125f, 0.5f}) {
    Particles* emitter = MotionTest::Make()->Add<Particles>();
    emitter->duration = 1;
    emitter->rate = 16;
    emitter->burst = 4;
    emitter->lifetime = 1;
    for (float time = 0; time < 1; time += frame) app.Step(frame);
    // The burst of 4 and one second at a rate of 16 make 20, none of them past its lifetime yet.
    EXPECT_EQ(emitter->Count(), 20) << frame;
    EXPECT_TRUE(emitter->Alive());
    app.Step(1);
    EXPECT_EQ(emitter->Count(), 0);
    EXPECT_FALSE(emitter->Alive());
    emitter->object->SetActive(false);
    emitter->object->SetActive(true);
    app.Step(0.125f);
    // Showing it again starts over with a new burst: 4 + 16 * 0.125 = 6.
    EXPECT_EQ(emitter->Count(), 6);
    emitter->Pause();
    app.Step(0.5f);
    EXPECT_EQ(emitter->Count(), 6);
    emitter->Play();
    emitter->rate = 1e9f;
    app.Step(0.5f);
    EXPECT_EQ(emitter->Count(), emitter->limit);
    // Half a second at this rate would be 500 million particles. With the limit out of the way,
    // the count must still stay small.
    emitter->limit = 2'000'000'000;
    app.Step(0.5f);
    EXPECT_LT(emitter->Count(), 10'000);
  }
}

TEST(Layouts, TellMotionsInAWord) {
  MotionTest app;
  app.Show(R"(<Panel size="400,300">
    <Image name="Wheel" size="80,80" at="-120,0" color="#40a0ff"> <With is="ClipPlayer" clip="spinner"/> </Image>
    <Image name="Badge" size="40,40" at="0,80" color="#ff6060">
      <With is="TweenScale" from="1,1,1" to="2,2,1" duration="0.5" style="pingpong" ease="inout"/>
    </Image>
    <Object name="Unit"> <Object name="Body"/> <With is="Animator" controller="token"/> </Object>
    <Panel name="Art" size="50,50"> <With is="Figure" animations="spinner,badge_pulse" first="spinner"/> </Panel>
    <Panel name="Door" size="50,50">
      <With is="ClipPlayer" automatic="0" clips.0.name="open" clips.0.clip="popup_open" clips.1.name="shut"
            clips.1.clip="popup_close"/>
    </Panel>
    <Particles name="Sparks" settings="tap" size="10,10" at="80,0"/>
  </Panel>)");
  EXPECT_EQ(app.At<Particles>("Sparks")->Count(), 8);
  EXPECT_EQ(app.At<Animator>("Unit")->StateName(), "Idle");
  EXPECT_TRUE(app.At<Figure>("Art")->Has("badge_pulse"));
  EXPECT_FLOAT_EQ(app.At<ClipPlayer>("Door")->Length("shut"), 0.25f);
  app.Frames(2);
  // Art plays the same clip through its Figure as Wheel does through a ClipPlayer, so both have
  // turned equally far.
  EXPECT_NEAR(app.At("Art")->LocalAngles().z, 270, 12);
  EXPECT_NEAR(app.At("Wheel")->LocalAngles().z, 270, 12);
  // A quarter second is half of the tween, where the easing in and out passes its middle, 1.5.
  EXPECT_NEAR(app.At("Badge")->LocalScale().x, 1.5f, 0.1f);
  app.Picture("motion");
}

TEST(Figure, PlaysItsTracksTogetherAndQueues) {
  MotionTest app;
  Object* object = MotionTest::Make();
  object->SetActive(false);
  Figure* figure = object->Add<Figure>();
  // The figure finds its clips by file name without folder, ending or case: "Walk" means
  // figures/walk.clip, and "nod" means figures/Nod.clip.
  const std::vector<Ref<Clip>> clips = {
      MotionTest::ReadClip(R"(<Clip length="0.5"><Move x="straight 0:0 0.5:4"/></Clip>)", "figures/walk.clip"),
      MotionTest::ReadClip(R"(<Clip length="0.25"><Move y="straight 0:0 0.25:2"/></Clip>)", "figures/Nod.clip"),
      MotionTest::ReadClip(R"(<Clip length="0.25"><Move x="0:9"/><Mark at="0" call="hit" int="3"/></Clip>)", "jump")};
  figure->SetAnimations(clips);
  object->SetActive(true);

  ASSERT_TRUE(figure->Set(0, "Walk", true));
  figure->Set(1, "nod", false)->timeScale = 0.5f;
  app.Frames(1);
  // The tracks add up to one pose: walk has moved x by 1, and nod at half speed has moved y by 0.5
  // instead of 1.
  EXPECT_EQ(object->LocalPosition(), Vec3(1, 0.5f));
  ASSERT_TRUE(figure->Queue(0, "jump", false, 0.125f));
  app.Frames(3);
  // After 0.5 seconds walk has reached its end at 4 and the queued jump has not begun, so no mark
  // has been called yet. Nod is over too and keeps its last y of 2.
  EXPECT_EQ(object->LocalPosition(), Vec3(4, 2)) << "the round is finished first";
  EXPECT_EQ(object->Get<MarkListener>()->Take(), "");
  app.Frames(1);
  EXPECT_EQ(object->LocalPosition(), Vec3(9, 2));
  EXPECT_EQ(object->Get<MarkListener>()->Take(), "hit3");

  EXPECT_FALSE(figure->Set(0, "dance", true));
  EXPECT_TRUE(app.Logged("no animation \"dance\""));
  EXPECT_EQ(figure->Current(0)->clip, clips[2]) << "nothing was set";
  figure->Clear(0);
  figure->Clear(1);
  app.Frames(1);
  EXPECT_EQ(object->LocalPosition(), Vec3(0, 0));

  // Near 600000 a 32-bit float moves in steps of 0.0625, so adding 1/60 to it would change nothing
  // and the figure would freeze. The time is a whole number of rounds, so a quarter second later x
  // must be 2.
  figure->Set(0, "walk", true)->time = 600000;  // its screen has stood open for a week
  for (int i = 0; i < 15; ++i) app.Step(1.0f / 60);
  EXPECT_NEAR(object->LocalPosition().x, 2, 0.01f);
}
