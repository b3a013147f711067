/*
 * Drives a whole game through GameHarness and checks the ways out of the lobby and back. Button
 * names are resolved on the running screens, so each test starts its game and asserts BackToLobby
 * before it touches anything. Outcomes are read from the screen on top, from the last toast, or
 * from the texts in the scenes.
 */
#include <set>

#include "cards/quest/SlotQuestCard.h"
#include "engine/widgets/Text.h"
#include "net/records/Banners.h"
#include "net/records/StageProgress.h"
#include "support/GameHarness.h"
#include "support/TapTwice.h"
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
    // Throws away a toast left by the way before; otherwise its text would let a dead button pass.
    TakeToast();
    game.Touch(way);
    // The toast is read only if the lobby is still on top. What an opened screen says stays for
    // the next pass to discard.
    EXPECT_TRUE(game.Top() != GameHarness::lobby || !TakeToast().empty()) << way << " does nothing";
    ASSERT_TRUE(game.BackToLobby()) << way << " doesn't let go of " << game.Top();
  }
}

TEST(LobbyWays, StayClosedForABeginnerAndSayWhy) {
  GameHarness game;
  // Cleared before Start, so the game begins with no stage behind it.
  game.account.dStageClearGrades->Datas.Clear();
  game.Start();
  ASSERT_TRUE(game.BackToLobby());
  for (const char* way : {"Runes", "ui_FootGuildBtn"}) {
    TakeToast();
    game.Touch(way);
    EXPECT_EQ(game.Top(), GameHarness::lobby) << way;
    // Here a toast is required, while the test above also accepts an opened screen.
    EXPECT_NE(TakeToast(), "") << way;
  }
}

TEST(LobbyWays, TheSecondTapOnHomeOrBackTouchesNothingOfTheLobby) {
  GameHarness game;
  game.Start();
  ASSERT_TRUE(game.BackToLobby());
  for (const char* button : {"_ButtonHome", "_ButtonBack"})
    for (const float seconds : {0.15f, 0.3f, 0.5f}) {
      // Opened anew for each gap, so the first tap has a screen to close. A second tap that got
      // through would open something of the lobby, and the top would differ.
      game.Touch("Heroes");
      TapTwice(game, button, seconds);
      game.Settle();
      EXPECT_EQ(game.Top(), GameHarness::lobby) << button << ", again after " << seconds;
      ASSERT_TRUE(game.BackToLobby());
    }
}

TEST(LobbyWays, AQuestLeadsToItsPlaceThoughHomeWouldAskForTheDaysDataOnTheWay) {
  constexpr std::int32_t arenaFights = 1003, later = 400;
  GameHarness game;
  game.Start();
  for (const bool hasJustAsked : {true, false}) {  // after a while the connection is renewed
    SCOPED_TRACE(hasJustAsked);
    ASSERT_TRUE(game.BackToLobby());
    Clock::SetUtc(Clock::UtcSeconds() + later);
    // With the mail opened after the jump in time, the quest isn't the first thing touched. On the
    // other pass nothing comes between the jump and the quest.
    if (hasJustAsked) {
      game.Touch("_ButtonMail");
      game.Back();
    }
    game.Touch({"Quests", "KxGameScreen_Quest/Daily"});
    const auto cards = game.At("KxGameScreen_Quest")->FindAll<SlotQuestCard>(Search::ActiveOnly);
    const auto card = std::ranges::find(cards, arenaFights, &SlotQuestCard::QuestIndex);
    ASSERT_NE(card, cards.end());
    game.Tap((*card)->object->Find("ShortcutButton"));
    game.Settle();
    EXPECT_TRUE(game.IsOpen("KxGameScreen_Arena_DefenseLobby")) << game.Top();
  }
}

namespace {
/// All that can be read on some screens, of which several are kept after they close.
std::set<std::string> Read(GameHarness& game) {
  std::set<std::string> texts;
  const auto read = [&] {
    for (const Text* text : FindAllInScenes<Text>()) texts.insert(text->GetText());
  };
  for (const char* way :
       {"_ButtonFriend", "Portrait", "Adventure", "Heroes", "ui_RequestButton", "ui_SilverStoreButton"}) {
    read();
    game.Touch(way);
    read();
    // Throws because gtest's fatal assertions need a function that returns void, and this one
    // returns the texts.
    if (!game.BackToLobby()) throw std::runtime_error(game.Top());
  }
  return texts;
}
}  // namespace

TEST(LobbyWays, AnotherLanguageReachesAllScreensWithoutARestart) {
  GameHarness game;
  for (const Ptr<BannerData>& banner : game.account.lBannerDatas->Datas)
    banner->nEndDate = Account::Now() + 3600;  // so it tells what is left
  game.Start();
  ASSERT_TRUE(game.BackToLobby());
  const std::set<std::string> english = Read(game);
  game.Touch({"_ButtonOption", "KxGameScreen_Option/Settings", "Language", "Japanese", "KxGamePopup_Language/Ok"});
  game.Back();  // from the notice of the restart
  EXPECT_EQ(game.Top(), "KxGameScreen_Option");
  game.Picture("language_options");
  ASSERT_TRUE(game.BackToLobby());
  const std::set<std::string> japanese = Read(game);
  game.Picture("language_lobby");
  game.Start();
  ASSERT_TRUE(game.BackToLobby());
  const std::set<std::string> afterRestart = Read(game);
  // A text may be the same in both languages, such as a number, and then the restart shows it as
  // well. An English label that was kept is missing after the restart, and fails.
  for (const std::string& text : japanese) EXPECT_TRUE(!english.contains(text) || afterRestart.contains(text)) << text;
}
