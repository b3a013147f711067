/*
 * Covers the two kinds of restart: the full one, which destroys the manager and loads the first
 * scene again, and the one with false, which keeps the manager and only leads to the login screen.
 * Both begin with a screen and a popup open and wait until the restart has come to its end. The
 * objects are held by Ref, which turns false once its object is destroyed, so they can be asked
 * about afterwards.
 */
#include "ui/stack/Restart.h"

#include <gtest/gtest.h>

#include "core/Upward.h"
#include "core/UtilFunctionShell.h"
#include "engine/device/Device.h"
#include "support/ScreenHarness.h"
#include "support/TestScenes.h"

namespace {
TEST(Restart, BuildsEverythingAnewOnce) {
  ScreenHarness app;
  const TestScenes scenes(app.Home(), {{"KxGameIntro", "<Object name='KxGameIntro'/>"},
                                       {"Town", "<Screen name='Town' is='RvController'/>"},
                                       {"Ask", "<Popup name='Ask' is='RvController' size='300,200'/>"}});
  int resets = 0;
  const UpwardCalls before = Upward();
  Upward().ResetSessionState = [&] { ++resets; };
  const Ref<Object> shell = UtilFunctionShell::Instance()->object, manager = app.Stack().object;
  manager->SetName("KxGameManager");
  shell->SetParent(manager);  // where the start puts it
  // Both are kept across loads, so only the restart itself can tell them apart: the first has to
  // go and the second has to stay.
  const Ref<Object> network = Object::Create("NetworkChatManager_7"), other = Object::Create("UnitPool");
  network->KeepAcrossLoads();
  other->KeepAcrossLoads();
  app.Stack().Screen("Town");
  app.Stack().PopUp("Ask");
  app.Step();

  UtilFunction::GameReStart();
  UtilFunction::GameReStart();  // of two that want it, one has it
  EXPECT_TRUE(UtilFunction::IsRestarting());
  ASSERT_TRUE(app.RunUntil([] { return !UtilFunction::IsRestarting() && Scenes::Find("KxGameIntro"); }, 60));
  app.Run(0.5f);
  // Two calls in a row made one reset.
  EXPECT_EQ(resets, 1);
  EXPECT_EQ(Scenes::Count(), 1);
  EXPECT_FALSE(manager);
  EXPECT_FALSE(network);
  EXPECT_TRUE(other) << "only managers go";
  // The shell was a child of the manager and still has to outlive it.
  EXPECT_TRUE(shell);
  EXPECT_FALSE(FindObject("Ask", Search::All));

  // The next one works as well.
  UtilFunction::GameReStart();
  ASSERT_TRUE(app.RunUntil([] { return !UtilFunction::IsRestarting(); }, 60));
  app.Run(0.5f);
  EXPECT_EQ(resets, 2);
  // The replaced call refers to the local counter, so it must not stay behind.
  Upward() = before;
}

TEST(Restart, GoesOnlyBackToTheLogin) {
  ScreenHarness app;
  const TestScenes scenes(app.Home(), {{"KxGameLoadData", "<Screen name='KxGameLoadData' is='RvController'/>"},
                                       {"Town", "<Screen name='Town' is='RvController'/>"},
                                       {"Ask", "<Popup name='Ask' is='RvController' size='300,200'/>"}});
  const Ref<Object> manager = app.Stack().object;
  app.Stack().Screen("Town");
  app.Step();
  app.Stack().PopUp("Ask");
  app.Step();
  UtilFunction::GameReStart(false);
  ASSERT_TRUE(app.RunUntil([&] { return app.Stack().GetCurrentSceneName() == "KxGameLoadData"; }, 60));
  app.Run(1);
  EXPECT_TRUE(manager);
  EXPECT_FALSE(UtilFunction::IsRestarting());
  // Search::All finds inactive objects too, so neither scene may be left hidden.
  for (const char* left : {"Town", "Ask"}) EXPECT_FALSE(FindObject(left, Search::All)) << left;
}
}  // namespace
