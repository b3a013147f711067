/*
 * Walks through the hero book, a collection's reward and the comments on a hero by tapping as a
 * player would. The fixture's Tap waits for the server, so the records in account can be compared
 * right after it. What the player sees is read from labels and from Silver, what was stored from
 * account.
 */
#include "cards/hero/SlotSkillCard.h"
#include "engine/widgets/InputField.h"
#include "heroes/HeroTest.h"
#include "net/records/HeroStats.h"

TEST_F(Heroes, BookFindsAHeroAndShowsTheWayToIt) {
  Enter();
  Tap("Left_Panel/Book");
  app.Picture("KxGamePopup_HeroBook");
  Tap("KxGamePopup_HeroBook/Tab2");
  app.Picture("KxGamePopup_HeroBook_Groups");
  Tap("KxGamePopup_HeroBook/Tab0");

  const std::string name = DataHero_HeroBase::Instance()->GetResource(1004)->excelData.name;
  // Typed in lower case to show that the search does not depend on capitals.
  app.At<InputField>("inputFieldKeyword")->SetText(ToLower(name));
  Tap("searchButton");
  ASSERT_EQ(app.At<HeroItemList>("TabPage0/heroItemList")->listHeroShow.size(), 1u);
  Tap("TabPage0/HeroItem_000");
  Tap("ButtonAwaken");
  app.Picture("KxGamePopup_HeroBook_Detail");
  Tap("SkillRangeBtn");
  app.Picture("KxGamePopup_HeroBook_Detail_Range");
  // The third skill card; at() throws where there are fewer, which ends the test here.
  Tap(app.At("listSkillMenu")->FindAll<SlotSkillCard>().at(2)->object);
  app.Picture("KxGamePopup_HeroBook_Detail_WholeBoard");
  Tap("SkillRangeBtn");
  Tap("ButtonHeroTake");
  app.Picture("KxGamePopup_HeroTake");
  Tap("SlotTakeCard_0/cardButton");
  EXPECT_FALSE(Question().empty());
}

TEST_F(Heroes, CollectionPaysEachStepOnce) {
  for (const std::int32_t id : {1001, 1002, 1003}) account.AddHero(id, 6);
  Enter();
  const std::int32_t silver = Silver();
  Tap("Left_Panel/Collection");
  app.Picture("KxGamePopup_HeroBook_Collections");
  Tap("TabPage1/ItemCard_000/buttonBookQuest");
  app.Picture("KxGamePopup_HeroBook_CollectionQuest");
  Object* const reward = app.At("KxGamePopup_HeroBook_CollectionQuest/RewardButton");
  Tap(reward);
  EXPECT_EQ(Silver(), silver + 1000);
  // The server keeps one record of the payment, while Silver reads the client's side: both have to
  // tell of a single reward.
  EXPECT_EQ(account.dHeroCollectionQuestDatas->Datas.Count(), 1);
  Back();
  app.Picture("KxGamePopup_HeroBook_CollectionQuest_Taken");
}

TEST_F(Heroes, AreTalkedAbout) {
  const std::int32_t hsn = account.AddHero(1002, 6)->HSN;
  Enter();
  Tap(CardOf(hsn));
  Tap("KxGameScreen_HeroInfo/Talk");
  app.Picture("KxGamePopup_HeroStats");
  // A reference to the server's own records, so later reads see the current state, while likes and
  // count keep the numbers from before.
  const auto& comments = account.heroMessages[1002]->Datas;
  const std::int32_t likes = comments.At(0).second->nLikeCount, count = comments.Count();
  Tap("LikeButton");
  SayYes();
  EXPECT_EQ(comments.At(0).second->nLikeCount, likes + 1);

  app.Pause();
  Tap("ButtonWrite");
  app.At<InputField>("m_MailContent")->SetText("Never leaves my party, and never will.");
  app.Picture("KxGamePopup_HeroStatsMessageWrite");
  Tap("KxGamePopup_HeroStatsMessageWrite/Ok");
  EXPECT_EQ(comments.Count(), count + 1);
  EXPECT_FALSE(IsOpen("KxGamePopup_HeroStatsMessageWrite"));

  // A second comment by the same player brings up a question and then replaces his earlier one: 3
  // comments at the start make 4 after both.
  Tap("ButtonWrite");
  app.At<InputField>("m_MailContent")->SetText("Has left my party.");
  Tap("KxGamePopup_HeroStatsMessageWrite/Ok");
  SayYes();
  EXPECT_EQ(app.TextOf("m_CommentListContent/Desc"), "Has left my party.");
  EXPECT_EQ(app.At("m_CommentListContent")->ChildCount(), count + 1) << "it takes the place of the old one";
  EXPECT_FALSE(IsOpen("KxGamePopup_HeroStatsMessageWrite"));
}
