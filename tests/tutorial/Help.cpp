/*
 * Walks a player's way through the help: from the start screen into the list of subjects, through
 * the pages of a subject and back out. The list is then opened again for another stage, and the
 * help data is checked against the tutorial data. The second test opens a popup once for each
 * announced page and closes it back to the lobby. Screens are known by the name on top of the
 * stack, so a step that leads elsewhere fails at the next check.
 */
#include "data/quest/DataQuest_HelpBE.h"
#include "data/quest/DataQuest_TutorialBE.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/objects/Scenes.h"
#include "support/GameHarness.h"
#include "ui/stack/Screens.h"

namespace {
constexpr const char *helpList = "KxGamePopup_IngameTip", *helpPages = "KxGamePopup_IngameTutorial";

void TapSubject(GameHarness& game, int place) {
  game.Tap(game.At("UI_Content")->Child(place));
  game.Settle();
}
}  // namespace

TEST(BattleHelp, IsReadFromTheStartScreenPageByPage) {
  GameHarness game;
  game.Start();
  game.Touch({"Adventure", "Story1/AreaButton", "Stage2/SelectButton", "m_sStartBtn", "helpButton"});
  game.Picture(helpList);
  EXPECT_FALSE(FindObject("SubTabText")) << "the story has no help of its own";
  EXPECT_EQ(game.TextOf("UI_Content/TitleText"), ResManagerMessage::GetMsg("help_1"));
  TapSubject(game, 0);
  game.Touch("Next");  // shows the rest of the text
  game.Picture(helpPages);
  // The first Next only completed the text, so the title still ends in 1/5; the second one turns
  // to 2/5.
  EXPECT_THAT(game.TextOf("m_DescCard/m_TitleText"), testing::EndsWith("(1/5)"));
  game.Touch("Next");
  EXPECT_THAT(game.TextOf("m_DescCard/m_TitleText"), testing::EndsWith("(2/5)"));
  game.Touch("m_DescCard/First");
  EXPECT_THAT(game.TextOf("m_DescCard/m_TitleText"), testing::EndsWith("(1/5)"));
  // Next on the last page leads back to the list. Ten taps bound the loop, so a popup that stays
  // open fails the assertion below instead of hanging the test.
  for (int taps = 0; taps < 10 && game.Top() == helpPages; ++taps) game.Touch("Next");
  ASSERT_EQ(game.Top(), helpList);
  TapSubject(game, 1);
  game.Run(3);
  game.Picture("KxGamePopup_IngameTutorial_picture");
  game.Touch("m_SkipBtn");
  game.Back();
  EXPECT_EQ(game.Top(), "KxGamePopup_Start_Explore");

  constexpr std::int32_t runeStage = 200101;
  Screens::PopUp(helpList, Value::List{runeStage});
  game.Touch("m_TabMenu/Mode");
  game.Picture("KxGamePopup_IngameTip_mode");
  EXPECT_EQ(game.TextOf("m_TabMenu/Mode"), ResManagerMessage::GetMsg(3020000));
  EXPECT_EQ(game.At("UI_Content")->ChildCount(), 1);

  // A help record refers to its tutorial by number; the index printed is that of the record whose
  // number leads nowhere.
  for (const auto& [index, subject] : DataQuest_HelpBE::Instance()->GetResEnumerator())
    EXPECT_TRUE(DataQuest_TutorialBE::Instance()->GetResource(subject->excelData.Help_start_index)) << index;
}

TEST(NewsOfOpenings, EachHasItsPageAndItsWayOn) {
  GameHarness game;
  game.Start();
  std::vector<std::string> pages;
  // Both ends count, so this gives seven pages; with three contents and six modes the test opens
  // sixteen.
  for (int area = 2; area <= 8; ++area) pages.push_back(Format("TutorialStory_Open_Area{0}", area));
  for (const int contents : {1, 3, 4}) pages.push_back(Format("UIFX_Open_Contents_{0}", contents));
  for (const int mode : {20000, 30000, 40000, 50000, 60000, 120000}) pages.push_back(Format("UIFX_map_open_{0}", mode));
  for (const std::string& page : pages) {
    SCOPED_TRACE(page);
    Screens::PopUp("KxGamePopup_TutorialStory", Value::List{page, Value()});
    game.Settle();
    game.Picture(page);
    if (page == pages.front()) game.Picture(game.Top());
    game.Touch("KxGamePopup_TutorialStory/CloseButton");
    EXPECT_EQ(game.Top(), game.lobby);
  }
}
