#include "support/GameHarness.h"
#include "support/Toasts.h"

TEST(LobbyWays, AllLeadOnOrSayWhyNot) {
  GameHarness game;
  game.Start();
  ASSERT_TRUE(game.BackToLobby());
  for (const char* way : {"Heroes",
                          "Runes",
                          "Bag",
                          "Summon",
                          "Shop",
                          "ui_FootGuildBtn",
                          "Adventure",
                          "Quests",
                          "Events",
                          "Packages",
                          "Costumes",
                          "ui_SilverStoreButton",
                          "ui_RequestButton",
                          "ui_MonthlyPackageButton",
                          "ui_BuffEventBtn",
                          "Portrait",
                          "_ButtonChat",
                          "_ButtonFriend",
                          "_ButtonMail",
                          "_ButtonOption",
                          "Crystal/More",
                          "Silver/More",
                          "SlotBannerCard"}) {
    TakeToast();
    game.Touch(way);
    EXPECT_TRUE(game.Top() != GameHarness::lobby || !TakeToast().empty()) << way << " does nothing";
    ASSERT_TRUE(game.BackToLobby()) << way << " doesn't let go of " << game.Top();
  }
}
