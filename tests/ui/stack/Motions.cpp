/*
 * Runs the opening and closing motions of screens, parts and popups with the time scale at 0, and
 * samples cover, width, position and scale at chosen moments. The fixture opens Home first; each
 * test then adds a scene, waits until it is active and looks at it between short runs. The sampled
 * moments depend on the lengths of the motions, so a change of those lengths needs new times here.
 */
#include <gtest/gtest.h>

#include "engine/base/Clock.h"
#include "engine/objects/Scenes.h"
#include "engine/widgets/Image.h"
#include "support/Harness.h"
#include "support/TestScenes.h"
#include "ui/stack/RvSceneManager.h"

namespace {
// The motion is markup placed directly in the screen element, so it acts on the whole screen; an
// empty text gives a screen without motion.
std::string ScreenWith(const std::string& name, const std::string& motion) {
  return "<Screen name='" + name + "' is='RvController' IsCache='1'>" + motion + "<Panel name='Body' color='teal'/>" +
         "<Text text='" + name + "' style='heading'/></Screen>";
}

/// StackMotions run while game time stands still.
class StackMotions : public testing::Test {
 protected:
  // Time stops before the manager loads, so Home has to open under a time scale of 0 as well.
  StackMotions() {
    Clock::SetTimeScale(0);
    Scenes::Load("Manager");
    EXPECT_TRUE(app.RunUntil([] { return RvSceneManager::Instance() && stack().IsSceneActive("Home"); }));
    app.Run(1);
  }
  static RvSceneManager& stack() { return *RvSceneManager::Instance(); }
  /// How much of the screen is covered; 0 also when the cover is gone.
  float Cover() const {
    const Object* cover = app.At("Shield_20");
    return cover->ActiveInHierarchy() ? cover->Find<Image>()->GetColor().a : 0;
  }

  Harness app;
  // Stands after app because it needs app.Home(), and as a member it is ready before the
  // constructor body loads "Manager".
  TestScenes scenes{app.Home(),
                    {{"Manager", "<Object name='Manager' is='RvSceneManager' m_FirstSceneName='Home'/>"},
                     {"Home", ScreenWith("Home", "")},
                     {"Slide", ScreenWith("Slide", "<With is='RvuGUIHorizontalSlideAnimation'/>")},
                     {"Fade", ScreenWith("Fade", "<With is='RvuGUIMotionFade'/>")},
                     {"Fall",
                      "<Screen name='Fall' is='RvController'><Panel name='Body' color='teal'>"
                      "<With is='RvuGUIVerticalSlideAnimation' m_Direction='1'/></Panel></Screen>"},
                     {"Grow",
                      "<Screen name='Grow' is='RvController'><Panel name='Body' color='teal'>"
                      "<With is='RvAnimation' m_ShowClip='popup_open'/></Panel></Screen>"},
                     {"Ask", "<Popup name='Ask' is='RvController' size='400,200'/>"}}};
};
}  // namespace

TEST_F(StackMotions, ScreensComeOutOfTheDark) {
  for (const char* name : {"Slide", "Fade"}) {
    SCOPED_TRACE(name);
    stack().AddScreen(name);
    ASSERT_TRUE(app.RunUntil([&] { return stack().IsSceneActive(name); }));
    app.Run(0.1f);
    // The cover is full at 0.1 s, partly clear at 0.4 s and gone at 0.9 s.
    EXPECT_EQ(Cover(), 1);
    app.Run(0.3f);
    const float half = Cover();
    EXPECT_GT(half, 0.05f);
    EXPECT_LT(half, 0.95f);
    EXPECT_TRUE(stack().GetController(name)->IsAnimEnded) << "already under the cover";
    app.Run(0.5f);
    EXPECT_EQ(Cover(), 0);
    app.Picture(std::string("motion_") + name);
    stack().Close();
    app.Run(1.5f);
    EXPECT_EQ(Cover(), 0);
    EXPECT_TRUE(stack().IsSceneActive("Home"));
    EXPECT_FALSE(stack().m_IsBusy());
  }
}

TEST_F(StackMotions, WhatLeavesDoesNotLieOverAScreenThatAppearsAtOnce) {
  stack().AddScreen("Slide");
  ASSERT_TRUE(app.RunUntil([] { return stack().IsSceneActive("Slide"); }));
  app.Run(1);
  // Stays valid after Close because Slide is written with IsCache='1'.
  const Object* left = app.At("Slide/Body");
  const auto width = [&] { return left->Area().width * left->WorldScale().x; };
  const float whole = width();
  EXPECT_GT(whole, 0);
  stack().Close();
  int together = 0;
  // Steps until Home alone is active, and counts the frames in which both screens are. In those
  // the leaving one must have no width.
  for (; !stack().IsSceneActive("Home") || stack().IsSceneActive("Slide"); app.Step())
    if (stack().IsSceneActive("Home")) {
      ++together;
      EXPECT_EQ(width(), 0) << "frame " << together;
    }
  // Without such a frame the check in the loop would have proved nothing.
  EXPECT_GT(together, 0);

  stack().AddScreen("Slide");
  app.Run(1.5f);
  EXPECT_EQ(width(), whole) << "shown again";
}

TEST_F(StackMotions, PartsMoveInAndRest) {
  stack().AddScreen("Fall");
  ASSERT_TRUE(app.RunUntil([] { return stack().IsSceneActive("Fall"); }));
  const Object* body = app.At("Fall/Body");
  app.Run(0.1f);
  // Here the motion sits on the panel, not on the screen, so the body itself is measured.
  EXPECT_GT(body->AnchoredPosition().y, 100);
  app.Run(0.5f);
  EXPECT_EQ(body->AnchoredPosition().y, 0);
  stack().AddScreen("Grow");
  ASSERT_TRUE(app.RunUntil([] { return stack().IsSceneActive("Grow"); }));
  body = app.At("Grow/Body");
  app.Run(0.1f);
  const float grown = body->LocalScale().x;
  EXPECT_GT(grown, 0);
  EXPECT_LT(grown, 1);
  app.Run(0.5f);
  EXPECT_EQ(body->LocalScale().x, 1);
}

TEST_F(StackMotions, PopupsGrowALittleTooLargeAndSettle) {
  stack().PopUp("Ask");
  ASSERT_TRUE(app.RunUntil([] { return stack().IsSceneActive("Ask"); }));
  const Object* window = app.At("Ask/Window");
  float largest = 0;
  // Follows each step up to the end of the motion, since the peak may fall on any frame.
  while (!stack().GetController("Ask")->IsAnimEnded) {
    app.Step();
    largest = std::max(largest, window->LocalScale().x);
  }
  EXPECT_GT(largest, 1.08f);
  EXPECT_LE(largest, 1.15f);
  // The scale passes 1.08, stays within 1.15 and then ends at exactly 1.
  EXPECT_EQ(window->LocalScale().x, 1);
}
