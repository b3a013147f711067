// For looking at, mostly. With FIT=1 the texts that are too long for their place are named.
#include <gtest/gtest.h>

#include "core/settings/PlayerPrefManager.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/drawing/CharacterForms.h"
#include "modes/walks/RoadGame.h"
#include "net/records/Guild.h"
#include "standin/world/GuildWorld.h"

namespace {
// The parameter serves as the language setting, as the ending of the pictures' names and as the
// name of the test, so it must be spelled as the setting is.
class InEachLanguage : public testing::TestWithParam<std::string> {
 protected:
  // The setting comes first, and then the account takes over the language of a fresh `OptionData`.
  // Both are in place before the game starts.
  InEachLanguage() {
    PlayerPrefManager::Instance()->Setting_Language = GetParam();
    game.account.sOptionData->Language = OptionData().Language;
  }
  /// Saves pictures/NAME.LANGUAGE.png, by the name of what is on top where none is given.
  void Look(const std::string& name = {}) { game.Look((name.empty() ? game.Top() : name) + "." + GetParam(), 1); }
  void LookAt(RoadGame::Way way) {
    game.Touch(way);
    Look();
  }
  // A failed assertion here leaves only this method; the test goes on with its next visit.
  void Visit(RoadGame::Way way) {
    LookAt(way);
    ASSERT_TRUE(game.BackToLobby());
  }

  RoadGame game;
};
}  // namespace

TEST_P(InEachLanguage, TheFullestScreensAreWalked) {
  constexpr std::int32_t openGuild = 11;
  // He joins before the start, so that the client finds him in the guild when it logs in.
  World::EnterGuild(game.account, game.account.mRecommendGuildData->GetData(openGuild), _tagGUILDAUTHORITY::NORMAL);
  game.Start();
  ASSERT_TRUE(game.BackToLobby());
  ASSERT_EQ(ResManagerMessage::Language(), GetParam());
  // Indexed by the value of `CharacterForms::Current()`, so the order here must follow that of its
  // enumerators.
  constexpr const char* forms[] = {"Japanese", "Korean", "ChineseSimplified", "ChineseTraditional"};
  EXPECT_EQ(forms[static_cast<int>(CharacterForms::Current())], GetParam()) << "whatever the device speaks";
  Look();
  Visit({"_ButtonOption", "KxGameScreen_Option/Settings"});
  Visit({"KxGameScreen02/Heroes", "HeroItem_000"});
  Visit({"KxGameScreen02/Runes"});
  Visit({"KxGameScreen02/Shop"});
  Visit({"Offers/Quests", "KxGameScreen_Quest/Daily"});
  Visit({"Offers/Events"});
  game.Touch("ui_FootGuildBtn");
  game.BackTo("KxGameScreen_Guild_Lobby");
  // An empty way touches nothing: this takes the picture of the guild's lobby, where he is
  // already, and goes home.
  Visit({});

  // From here on he doesn't go home between pictures. Each touch needs the screen that the one
  // before it opened, down to the battle and its result.
  LookAt({"Adventure"});
  LookAt({"Story1/AreaButton"});
  LookAt({"m_sStartBtn"});
  game.Touch(game.startButton);
  while (game.Top() == game.dialog) game.Touch("OpTypedPopup/Yes");
  ASSERT_TRUE(game.PlayUntil([&] { return game.Top() == "KxGamePlay02" && game.Reachable("PassBtn"); })) << game.Top();
  Look();
  // Looks at the battle once its button can be touched, and only then settles it, since the
  // result's pictures need a won battle.
  game.Decide(RoadGame::End::Won);
  ASSERT_TRUE(game.GoOnTo("WinNextButton"));
  Look();
}
// The names become part of the tests' names, where only letters, digits and underscores may stand.
INSTANTIATE_TEST_SUITE_P(Looks, InEachLanguage,
                         testing::Values("Korean", "Japanese", "ChineseSimplified", "ChineseTraditional"),
                         [](const auto& language) { return language.param; });

/// No button leads to these; a shortcut in the tables may open any screen by its name.
TEST(Looks, ScreensThatOnlyShortcutsOpen) {
  constexpr std::int32_t hero = 1001;
  GameHarness game;
  game.Start();
  ASSERT_TRUE(game.BackToLobby());
  Screens::PopUp("KxGamePopup_History", hero);
  game.Settle();
  game.Picture(game.Top());
  game.Back();
  EXPECT_EQ(game.Top(), game.lobby);
  // The second screen is laid over the first, with no step back between them; each has to come out
  // on top.
  for (const char* screen : {"KxGameHeroList", "KxGameLoading"}) {
    Screens::AddScreen(screen);
    game.Settle();
    EXPECT_EQ(game.Top(), screen);
    game.Picture(screen);
  }
}
