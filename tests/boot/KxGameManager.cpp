/*
 * Checks two duties of the game manager: moving the loading screen until it is removed, and
 * handling the game connection when the application is paused. The first test builds a small
 * loading screen and steps it frame by frame; the second uses a server harness to have a real
 * connection to close.
 */
#include "boot/KxGameManager.h"

#include <gtest/gtest.h>

#include "core/Upward.h"
#include "engine/device/Device.h"
#include "net/requests/Requests.h"
#include "support/Harness.h"
#include "support/ServerHarness.h"

TEST(KxGameManager, KeepsItsLoadingScreenMovingUntilTheLogin) {
  Harness app;
  app.Show(
      "<Object is='KxGameManager'><Object name='GameLoading'><Canvas><Panel is='GameLoadingUI' ShowHideUI='Version'>"
      "<Text name='Version' text='1.0'/><Panel name='be_gague_loading3' size='60,10' anchor='center' at='0,7'/>"
      "</Panel></Canvas></Object></Object>");
  const Object* light = app.At("be_gague_loading3");
  EXPECT_FALSE(app.At("Version")->Active()) << "the title stands alone at first";
  // Both start at 0 and can only widen, so after 90 frames they hold the full swing of the light,
  // which must reach about 90 to either side.
  float least = 0, most = 0;
  for (int i = 0; i < 90; ++i) {
    app.Step();
    least = std::min(least, light->AnchoredPosition().x);
    most = std::max(most, light->AnchoredPosition().x);
  }
  EXPECT_NEAR(least, -90, 4);
  EXPECT_NEAR(most, 90, 4);
  EXPECT_EQ(light->AnchoredPosition().y, 7);

  auto* manager = dynamic_cast<KxGameManager*>(RvSceneManager::Instance());
  ASSERT_TRUE(manager);
  manager->DestroyGameLoading();
  app.Run(0.1f);
  // Search::All is meant to find inactive objects too, so a screen that is merely hidden would
  // fail here.
  EXPECT_FALSE(FindObject("GameLoading", Search::All));
}

TEST(KxGameManager, ClosesTheGameConnectionWhenPausedOnly) {
  ServerHarness app;
  Ref<KxGameManager> manager = Object::Create("Manager")->Add<KxGameManager>();
  // The order matters: the first round must leave the connection open, and the second closes it.
  for (const bool isPaused : {false, true}) {
    Net::Send(PacketProtocol::CI_Init);
    ASSERT_TRUE(app.Await([] { return NetworkManager::m_clientSocket.isConnected(); }));
    manager->OnApplicationPause(isPaused);
    EXPECT_EQ(NetworkManager::m_clientSocket.isConnected(), !isPaused);
  }
}
