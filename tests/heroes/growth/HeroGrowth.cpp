/*
 * Plays the ways a hero can grow through the game's own screens: named buttons and cards are
 * tapped, and what the labels promise is compared with what the account and the client hold
 * afterwards. The fixture's cases set up heroes, materials and silver in the account before they
 * enter, and read amounts to compare against once they are in. The last case does without the
 * fixture: it starts the whole game from the lobby, takes one hero through levels, stars, skills
 * and awakening, and starts it again to see that the result was kept.
 */
#include "cards/item/SlotItemCard.h"
#include "data/general/DataMain_Awaken.h"
#include "data/general/DataMain_Config.h"
#include "heroes/HeroTest.h"
#include "support/GameHarness.h"
#include "support/TapTwice.h"

namespace {
class HeroGrowth : public Heroes {
 protected:
  // Other screens have a heroItemList too, so CardOf needs the path with the screen's name to
  // search the right one.
  static constexpr const char *levelScreen = "KxGameScreen_HeroLevel",
                              *levelList = "KxGameScreen_HeroLevel/heroItemList";
  // Leaves the hero selected and the level screen on top. He must be in the account beforehand,
  // because his card is tapped right after entering.
  void OpenLevelScreen(std::int32_t hsn) {
    Enter();
    Tap(CardOf(hsn));
    Tap("levelButton");
  }
  std::string TextAt(std::string_view path) const { return app.At<Text>(path)->GetText(); }
  /// The stand-in grants a big success for one serial number in seven.
  std::int32_t AddMaterial(std::int32_t stars, bool isLucky) {
    while ((account.NewHeroSerial() % 7 == 6) != isLucky) continue;
    // The loop stops one number early. For a lucky hero it ends on a serial such as 13, which
    // leaves 6 when divided by 7, so that the hero added here gets 14. Nothing may draw a serial
    // in between.
    return account.AddHero(1003, stars)->HSN;
  }
};

TEST_F(HeroGrowth, LevelsRiseAsPreviewed) {
  // The material must be an unlucky one, since a big success would go beyond the preview and break
  // the exact comparisons below.
  const std::int32_t hsn = account.AddHero(1002, 3)->HSN, material = AddMaterial(3, false);
  OpenLevelScreen(hsn);
  const std::int32_t silver = Silver();
  Tap(CardOf(material, levelList));
  app.Picture(levelScreen);
  // Copied as text now, because the labels describe the next step once the hero has grown.
  const std::string level = TextAt("KxGameScreen_HeroLevel/Level/After"),
                    health = TextAt("KxGameScreen_HeroLevel/Health/After"), price = TextAt("LevelPriceText");
  // Material of three stars goes through without a question; the one of four stars in
  // ABigSuccessGoesBeyondThePreview has to be confirmed.
  Tap("LevelHeroButton");
  app.Type(Key::Escape);  // not during the presentation
  app.Run(3);
  ASSERT_TRUE(IsOpen(levelScreen));
  // If the preview had stayed at level 1, the next comparison could pass without the hero having
  // grown.
  EXPECT_NE(level, "1");
  EXPECT_EQ(std::to_string(Owned(hsn)->Level), level);
  // The former After value has to turn up under Before, which shows that the screen took over the
  // grown hero.
  EXPECT_EQ(TextAt("KxGameScreen_HeroLevel/Health/Before"), health);
  EXPECT_EQ(std::to_string(silver - Silver()), price);
  EXPECT_FALSE(Owned(material));
  Back();
  EXPECT_FALSE(IsOpen(levelScreen));
}

// Climbing one level at a time from here would take two billion steps. No level is checked: the
// case passes if the taps come to an end and the screen can still be closed.
TEST_F(HeroGrowth, ALevelThatNobodyHasIsNotClimbedFrom) {
  const std::int32_t hsn = account.AddHero(1002, 3)->HSN, material = AddMaterial(3, false);
  account.Hero(hsn)->Level = -2'000'000'000;
  OpenLevelScreen(hsn);
  Tap(CardOf(material, levelList));
  Tap("LevelHeroButton");
  app.Run(3);
  Back();
  EXPECT_FALSE(IsOpen(levelScreen));
}

TEST_F(HeroGrowth, WhoIsUsedUpIsMarkedInTheList) {
  const std::int32_t hsn = account.AddHero(1002, 3)->HSN, twin = account.AddHero(1002, 1)->HSN;
  const std::int32_t other = account.AddHero(1003, 1)->HSN;
  OpenLevelScreen(hsn);
  Tap(CardOf(other, levelList));
  // The same card object is kept for the checks below, so they see its mark change and not a newly
  // found card.
  const Ref<Object> card = CardOf(twin, levelList);
  Tap(card);
  EXPECT_TRUE(card->Find("heroCheck", Search::ActiveOnly));
  // Slots fill in the order of the taps: the other hero is in slot 0 and the twin in slot 1.
  Tap("SlotHeroSmall_1");
  EXPECT_FALSE(card->Find("heroCheck", Search::ActiveOnly)) << "he isn't used up any more";
  Tap(card);
  // The first tap takes the other hero out and the twin moves up into slot 0. The second tap then
  // lands on the twin and must not remove him as well.
  TapTwice(app, "SlotHeroSmall_0", 0.3f);
  EXPECT_TRUE(card->Find("heroCheck", Search::ActiveOnly)) << "he has only moved up to where the other one was";
}

TEST_F(HeroGrowth, ABigSuccessGoesBeyondThePreview) {
  const std::int32_t hsn = account.AddHero(1002, 3)->HSN, material = AddMaterial(4, true);
  OpenLevelScreen(hsn);
  Tap(CardOf(material, levelList));
  // Read before levelling and turned into a number, because here the result has to be greater than
  // the preview, not equal to it.
  const int previewed = std::stoi(TextAt("KxGameScreen_HeroLevel/Level/After"));
  Tap("LevelHeroButton");
  EXPECT_THAT(Question(), testing::HasSubstr(Message(21005)));
  SayYes();
  // The effect appears some time after the confirmation, so the wait is for its object; the
  // picture is taken a little later, while it plays.
  ASSERT_TRUE(app.RunUntil([&] { return IsShown("UIFX_LevelUp_BigSuccess"); }));
  app.Run(0.6f);
  app.Picture("KxGameScreen_HeroLevel_BigSuccess");
  app.Run(4);
  EXPECT_GT(Selection::selectHero->Level, previewed);
  EXPECT_TRUE(IsShown("LevelHeroButton"));
}

TEST_F(HeroGrowth, TheChoiceCanBeChangedAfterARefusal) {
  const std::int32_t hsn = account.AddHero(1002, 3)->HSN, material = AddMaterial(3, false);
  OpenLevelScreen(hsn);
  Tap(CardOf(material, levelList));
  // Removed from the account after he was chosen, so the client still offers a hero that the
  // account lacks and the request is refused.
  account.dHeroDatas->DeleteData(material);
  Tap("LevelHeroButton");
  ASSERT_TRUE(IsOpen("OpTypedPopup"));
  Back();
  // After the refusal a tap on the slot must still empty the choice; a screen that went on waiting
  // for an answer would ignore it.
  Tap("SlotHeroSmall_0");
  EXPECT_THAT(app.At<HeroItemList>(levelList)->listHeroChoice, testing::IsEmpty());
}

TEST_F(HeroGrowth, SeveralGainAStarAtOnce) {
  const std::int32_t first = account.AddHero(1002, 2, 30)->HSN, second = account.AddHero(1003, 1, 20)->HSN;
  // Has the same hero ID and stars as two of the materials added next, but level 5. FillAll is
  // expected to leave him alone.
  const std::int32_t trained = account.AddHero(1001, 2, 5)->HSN;
  for (const std::int32_t stars : {2, 2, 1}) account.AddHero(1001, stars);
  Enter();
  const std::int32_t silver = Silver();
  Tap(CardOf(first));
  Tap("gradeButton");
  Tap("HeroGradeItemRow_001/bgAddImage");
  Tap(CardOf(second, "KxGamePopup_Hero_GradeSelect/heroItemList"));
  app.Picture("KxGamePopup_Hero_GradeSelect");
  Tap("KxGamePopup_Hero_GradeSelect/Ok");
  // Puts the trained hero in as material by hand, so that taking him out again is tried before
  // FillAll chooses.
  Tap(CardOf(trained, "KxGameScreen_Hero_Grade/heroItemList"));
  app.Picture("KxGameScreen_Hero_Grade");
  Tap("HeroGradeItemRow_000/slotHero");  // takes it out again
  Tap("FillAll");
  app.Run(1);
  Tap("ButtonGradeUp");
  app.Picture("KxGamePopup_Hero_GradeUp");
  Tap("KxGamePopup_Hero_GradeUp/Ok");
  SayYes();
  app.Picture("KxGamePopup_Hero_GradeUp_After");
  EXPECT_EQ(Owned(first)->StarGrade, 3);
  EXPECT_EQ(Owned(second)->StarGrade, 2);
  EXPECT_TRUE(Owned(trained));
  // One confirmation pays for both rows, so 7000 is the sum for the two heroes.
  EXPECT_EQ(Silver(), silver - 7000);
  app.Run(7);
  Back();
  EXPECT_FALSE(IsOpen("KxGameScreen_Hero_Grade"));
}

TEST_F(HeroGrowth, MaterialsAreCombinedAndSplit) {
  constexpr std::int32_t shard = 600001, fragment = 600011;
  account.Give(shard, 25);
  Enter();
  // Counted after the gift, so it doesn't matter what the account held before.
  const std::int32_t shards = account.Amount(shard), fragments = account.Amount(fragment);
  PopUp("KxGamePopup_AwakenResourceList");
  const std::vector<SlotItemCard*> cards = app.At("m_lSlotItemList")->FindAll<SlotItemCard>();
  Tap(cards[0]->object);
  Tap("Plus");
  app.Picture("KxGamePopup_AwakenResourceList");
  Tap("m_ComposeButton");
  // Plus raised the number to make from one to two, hence twice the ratio.
  const std::int32_t combined = 2 * DataMain_Config::GetConfigInt("c_awake_material_ratio_shard");
  EXPECT_EQ(InventoryDatas::GetAmountByItemID(shard), shards - combined);
  app.Run(2);
  Back();
  Tap("Divide");
  Tap(cards[1]->object);
  Tap("m_ComposeButton");
  const std::int32_t split = DataMain_Config::GetConfigInt("c_awake_material_divideratio_shard_to_fragment");
  EXPECT_EQ(InventoryDatas::GetAmountByItemID(shard), shards - combined + split);
  // Two fragments came from combining and one went into the split: 2 - 1 = 1.
  EXPECT_EQ(InventoryDatas::GetAmountByItemID(fragment), fragments + 1);
}

TEST_F(HeroGrowth, SplittingStopsAtItsLimitAndWhereTheSilverEnds) {
  constexpr std::int32_t fragment = 600011, most = 100, price = 1000;
  account.Give(fragment, most + 20);
  // Leaves silver for 99 splits, 99 * 1000 = 99000, which is one short of the limit of 100.
  account.Take(_tagITEMID::SILVER, account.Amount(_tagITEMID::SILVER) - (most - 1) * price);
  Enter();
  const std::int32_t fragments = account.Amount(fragment);
  PopUp("KxGamePopup_AwakenResourceList");
  Tap("Divide");
  Tap(app.At("m_lSlotItemList")->FindAll<SlotItemCard>()[1]->object);
  // Pulls the slider far to the right. At least 120 fragments are there, yet it has to stop at
  // 100; that would cost 100000 silver, so the button is off until Minus brings the number down to
  // 99.
  app.Drag("m_Slider", {400, 0});
  EXPECT_EQ(app.At<Slider>("m_Slider")->Value(), most);
  EXPECT_FALSE(app.At<Button>("m_ComposeButton")->Interactable());
  Tap("Minus");
  Tap("m_ComposeButton");
  EXPECT_EQ(InventoryDatas::GetAmountByItemID(fragment), fragments - (most - 1));
  EXPECT_EQ(Silver(), 0);
}

TEST_F(HeroGrowth, ANewHeroIsShownForAWhileAlsoAnUnknownOne) {
  Enter();
  for (const std::int32_t heroID : {1002, 7}) {
    PopUp("KxGamePopup_GetHeroEffect", heroID);
    // Pressed right after opening, the key must leave the popup standing; two seconds later Back
    // closes it. Both hold for hero 7 as well, who has no data.
    app.Type(Key::Escape);
    app.Run(2);
    ASSERT_TRUE(IsOpen("KxGamePopup_GetHeroEffect"));
    if (heroID == 1002) app.Picture("KxGamePopup_GetHeroEffect");
    Back();
    EXPECT_FALSE(IsOpen("KxGamePopup_GetHeroEffect"));
  }
}

TEST(HeroGrowthWalk, FromTheLobbyAHeroGrowsInEveryWay) {
  GameHarness game;
  // Level 19 with one star is one step below the highest level, so a single meal brings him to 20
  // and opens the way to the next star.
  const Ptr<HeroData> hero = game.account.AddHero(1002, 1, 19);
  const std::int32_t food = game.account.AddHero(8002, 2)->HSN, twin = game.account.AddHero(1002, 3)->HSN;
  game.account.AddHero(1003, 1);
  const auto recipe =
      DataMain_Awaken::Instance()->GetResource(DataHero_HeroBase::Instance()->GetResource(1002)->excelData.awaken_id);
  for (const stAwakenMat& needed : recipe->listMat) game.account.Give(needed.material, needed.material_count);
  game.account.Give(_tagITEMID::SILVER, 1'000'000);
  const auto skills = hero->SkillID;
  // Picks a hero as a player would, by scrolling to his place and touching the card there. Place 7
  // gives HeroItem_007. The hero must be listed, because the result of FindListed is used
  // unchecked.
  const auto choose = [&](const std::string& screen, std::int32_t hsn) {
    HeroItemList* const list = game.At<HeroItemList>(screen + "/heroItemList");
    const std::int32_t place = list->FindListed(hsn)->slotSeqNo;
    list->TutorialMoveScroll(place);
    game.Touch(Format("{0}/HeroItem_{1:D3}", screen, place));
  };
  game.Start();
  ASSERT_TRUE(game.BackToLobby());
  game.Touch("KxGameScreen02/Heroes");
  choose("KxGameScreen_HeroList", hero->HSN);

  game.Touch("levelButton");
  choose("KxGameScreen_HeroLevel", food);
  game.Touch({"LevelHeroButton", "gradeButton"});  // at the highest level the screen closes by itself
  game.Touch({"buttonAutoElement", "ButtonGradeUp", "KxGamePopup_Hero_GradeUp/Ok", "OpTypedPopup/Yes",
              "KxGamePopup_Hero_GradeUp/Done"});
  game.Touch({"Tab1", "uiButtonHeroSkillUp"});
  // The twin has the same hero ID, 1002, and is given as material for the skill.
  choose("KxGameScreen_HeroSkill", twin);
  game.Picture("KxGameScreen_HeroSkill");
  game.Touch({"LevelHeroButton", "KxGamePopup_HeroSkillUpResult/Ok"});
  game.Back();
  game.Touch({"Tab2", "Awaken_Button"});
  game.Run(2);
  game.Picture("KxGamePopup_HeroInfo_AwakenResult");
  game.Touch("KxGamePopup_HeroInfo_AwakenResult/Ok");

  // Held beyond the second start below, to be compared with what is loaded then.
  const Ptr<HeroShowData> grown = Selection::selectHero;
  EXPECT_EQ(grown->Level, 20);
  EXPECT_EQ(grown->StarGrade, 2);
  EXPECT_NE(grown->SkillID, skills);
  EXPECT_EQ(grown->Awaken, 1);
  EXPECT_TRUE(game.BackToLobby());

  // Starting again makes the client fetch its heroes anew, so the comparison shows what was really
  // stored and not what the screens remembered.
  game.Start();
  const Ptr<HeroData> kept = NetworkModule::UserData::dHeroDatas->GetData(hero->HSN);
  EXPECT_EQ(std::tie(kept->Level, kept->StarGrade, kept->SkillID, kept->Awaken),
            std::tie(grown->Level, grown->StarGrade, grown->SkillID, grown->Awaken));
}
}  // namespace
