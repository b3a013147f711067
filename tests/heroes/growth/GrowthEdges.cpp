/*
 * Plays the growth of heroes by levels, skills, stars, awakening and mixes, touching the screens
 * of a started game. A test prepares account, calls Enter, opens a hero's page or the list and
 * chooses materials; then it reads the client's UserData, a toast or the question on the screen.
 * Several tests leave a screen and come back, because a choice must not outlast the hero it was
 * made for or the material itself. The last test needs no such journey and uses the simpler Heroes
 * fixture.
 */
#include "cards/item/SlotItemCard.h"
#include "data/hero/DataHero_SkillBase.h"
#include "heroes/HeroTest.h"
#include "heroes/mix/SlotHeroMixResCard.h"
#include "net/session/PreLocalStatus.h"
#include "support/GameHarness.h"

namespace {
/// Where growth is refused, interrupted or taken to its limits, by pointer from the lobby.
class GrowthEdges : public testing::Test {
 protected:
  using UserData = NetworkModule::UserData;
  static constexpr const char *levelScreen = "KxGameScreen_HeroLevel", *skillScreen = "KxGameScreen_HeroSkill",
                              *gradeScreen = "KxGameScreen_Hero_Grade", *targets = "KxGamePopup_Hero_GradeSelect";

  // Starts the game on the account as it stands, so heroes, silver and limits have to be given
  // before.
  void Enter() {
    game.Start();
    ASSERT_TRUE(game.BackToLobby());
  }
  void OpenPageOf(std::int32_t hsn) {
    game.Touch("KxGameScreen02/Heroes");
    Choose("KxGameScreen_HeroList", hsn);
  }
  HeroItemList& ListOf(const std::string& screen) const { return *game.At<HeroItemList>(screen + "/heroItemList"); }
  /// Scrolls it into view.
  std::string CardOf(const std::string& screen, std::int32_t hsn) {
    // The path names a place and not a hero, so it is asked for afresh before use: once the list
    // is made anew, HeroItem_003 may be someone else.
    const std::int32_t place = ListOf(screen).FindListed(hsn)->slotSeqNo;
    ListOf(screen).TutorialMoveScroll(place);
    game.Run(0.2f);
    return Format("{0}/HeroItem_{1:D3}", screen, place);
  }
  void Choose(const std::string& screen, std::int32_t hsn) { game.Touch(CardOf(screen, hsn)); }
  // The press has to last long enough to count as held: on a hero's card that opens his details,
  // where a touch would choose him.
  void Hold(std::string_view path) {
    game.Press(path);
    game.Run(1.2f);
    game.Release();
    game.Settle();
  }
  // Compares the beginning of each label, so a question that goes on with more words still
  // matches. An empty text would match the first active label. IsOpen comes first, so that labels
  // are looked for only in a popup that is there.
  bool Asks(const std::string& text) const {
    return game.IsOpen("OpTypedPopup") &&
           std::ranges::any_of(game.At("OpTypedPopup")->FindAll<Text>(Search::ActiveOnly),
                               [&](const Text* label) { return label->GetText().starts_with(text); });
  }
  bool Asks(std::int32_t message) const { return Asks(ResManagerMessage::GetMsg(message)); }
  Ptr<HeroData> AddGrown(std::int32_t heroID, std::int32_t stars) {
    const Ptr<HeroData> hero = account.AddHero(heroID, stars);
    // Puts him at the top level that GetMaxLevel gives, as the tests need it for heroes who are to
    // gain a star.
    hero->Level = hero->GetMaxLevel();
    return hero;
  }
  static Ptr<HeroData> Owned(std::int32_t hsn) { return UserData::dHeroDatas->GetData(hsn); }

  GameHarness game;
  Account& account = game.account;
};

TEST_F(GrowthEdges, AMaterialThatIsLockedFromItsDetailsIsChosenNoMore) {
  const std::int32_t hsn = account.AddHero(1002, 1, 19)->HSN, grown = AddGrown(1003, 1)->HSN;
  const std::int32_t food = account.AddHero(1001, 1)->HSN, twin = account.AddHero(1002, 3)->HSN,
                     element = account.AddHero(1005, 1)->HSN;
  // Choosing the material makes the button reachable; locking it from its details has to undo the
  // choice and take the button away again. The first Back leaves the details, the second the
  // growth screen, so that the next call starts from the page.
  const auto lockChosen = [&](const std::string& screen, std::int32_t material, const char* button) {
    Choose(screen, material);
    ASSERT_TRUE(game.Reachable(button)) << screen;
    Hold(CardOf(screen, material));
    game.Touch("KxGamePopup_HeroInfo_Detail01/buttonHeroLock");
    game.Back();
    EXPECT_FALSE(game.Reachable(button)) << screen;
    game.Back();
  };
  Enter();
  OpenPageOf(hsn);
  game.Touch("levelButton");
  lockChosen(levelScreen, food, "LevelHeroButton");
  game.Touch({"Tab1", "uiButtonHeroSkillUp"});
  lockChosen(skillScreen, twin, "LevelHeroButton");
  // The star screen is reached from the list this time, through the popup that picks who is to be
  // raised, and not from the hero's page.
  ASSERT_TRUE(game.BackToLobby());
  game.Touch({"KxGameScreen02/Heroes", "KxGameScreen_HeroList/GradeUp"});
  Choose(targets, grown);
  game.Touch("KxGamePopup_Hero_GradeSelect/Ok");
  lockChosen(gradeScreen, element, "ButtonGradeUp");
}

TEST_F(GrowthEdges, WhoIsLockedOrLeadsMeanwhileIsNeitherSoldNorStored) {
  constexpr const char *heroes = "KxGameScreen_HeroList", *sale = "KxGamePopup_HeroSale",
                       *inventory = "KxGamePopup_HeroStorage/heroInventoryPanel",
                       *details = "KxGamePopup_HeroInfo_Detail01";
  const std::int32_t locked = account.AddHero(1002, 1)->HSN, sold = account.AddHero(1003, 1)->HSN,
                     late = account.AddHero(1007, 1)->HSN, leader = account.AddHero(1002, 1)->HSN;
  // Gives the storage room, so that its button depends on the chosen hero and not on free places.
  account.sCharacterData->HeroStorageSlotLimitCount = 20;
  // Does what CardOf does for a list given by its whole path, as the storage's list is not named
  // heroItemList.
  const auto cardIn = [&](const std::string& list, std::int32_t hsn) {
    const std::int32_t place = game.At<HeroItemList>(list)->FindListed(hsn)->slotSeqNo;
    game.At<HeroItemList>(list)->TutorialMoveScroll(place);
    game.Run(0.2f);
    return Format("{0}/HeroItem_{1:D3}", list, place);
  };
  Enter();
  game.Touch({"KxGameScreen02/Heroes", "Right_Panel/Sell"});
  for (const std::int32_t hsn : {locked, sold, late}) Choose(heroes, hsn);
  Hold(CardOf(heroes, locked));
  game.Touch(std::string(details) + "/buttonHeroLock");
  game.Back();
  // Three were chosen and one has been locked since, which leaves 2 of 10.
  EXPECT_EQ(game.TextOf("SellCount"), "2/10");
  game.Touch("Sell_Panel/Confirm");
  // The sale now holds sold and late, counted from 00, so this is late. Locking him here takes him
  // out as well, and Ok sells one hero.
  game.Touch("KxGamePopup_HeroSale/hero_01/SlotHeroCard");
  game.Touch(std::string(details) + "/buttonHeroLock");
  game.Back();
  game.Touch(std::string(sale) + "/Ok");
  EXPECT_FALSE(Owned(sold));
  EXPECT_TRUE(Owned(locked) && Owned(late));

  game.Touch({"Sell_Panel/Cancel", "Left_Panel/Storage"});
  game.Touch(cardIn(inventory, leader));
  ASSERT_TRUE(game.Reachable("m_InventoryToStorageButton"));
  Hold(cardIn(inventory, leader));
  game.Touch({"KxGamePopup_HeroInfo_Detail01/buttonHeroLeader", "OpTypedPopup/Yes"});
  game.Back();
  ASSERT_EQ(account.sCharacterData->DefenderHero, leader);
  // He could be stored when he was chosen; as the leader he no longer can, so the choice must not
  // keep the button alive.
  EXPECT_FALSE(game.Reachable("m_InventoryToStorageButton"));
}

TEST_F(GrowthEdges, WhereNobodyCanBeSparedForAStarAutoSaysSo) {
  const std::int32_t grown = AddGrown(1003, 1)->HSN, raised = account.AddHero(1001, 1)->HSN;
  // With nobody left at level 1 the automatic buttons find no hero to spare. max leaves higher
  // levels as they are, so grown stays at his top level.
  for (const auto& [hsn, hero] : account.dHeroDatas->Datas) hero->Level = std::max(hero->Level, 2);
  Enter();
  OpenPageOf(grown);
  game.Touch("gradeButton");
  for (const char* button : {"buttonAutoElement", "FillAll"}) {
    // Throws away a toast from before, so that the one read below comes from this button.
    TakeToast();
    game.Tap(game.Reachable(button));
    EXPECT_EQ(TakeToast(), ResManagerMessage::GetMsg("growth_nobody_spare")) << button;
    game.Settle();
  }
  // A hero whom the automatic choice passes over can still be chosen by hand. He fills the row, so
  // FillAll has nothing left to do and stays silent.
  Choose(gradeScreen, raised);
  TakeToast();
  game.Touch("FillAll");
  EXPECT_EQ(TakeToast(), "") << "the row is full";
}

TEST_F(GrowthEdges, TheWayToMaterialsLeadsToTheirDungeons) {
  constexpr std::int32_t oswin = 1004, awakeningDungeons = 40000;
  const std::int32_t hsn = account.AddHero(oswin, 4)->HSN;
  Enter();
  OpenPageOf(hsn);
  game.Touch({"Tab2", "Awaken_Dungeon_Button"});
  EXPECT_EQ(game.Top(), "KxGameScreen_DungeonList");
  // The name of the top screen does not tell which dungeons it lists; the shared stage selection
  // does.
  EXPECT_EQ(PreLocalStatus::g_SelectStageInfo.nAreaRootIndex, awakeningDungeons);
}

TEST_F(GrowthEdges, MaterialIsChosenForOneHeroOnly) {
  const std::int32_t one = account.AddHero(1002, 3)->HSN, twin = account.AddHero(1002, 3)->HSN,
                     other = account.AddHero(1003, 3)->HSN;
  Enter();
  OpenPageOf(one);
  game.Touch("levelButton");
  Choose(levelScreen, other);
  game.Back();
  game.Touch({"Tab1", "uiButtonHeroSkillUp"});
  Choose(skillScreen, twin);
  game.Back();
  // Both choices for one were left without being used. Now other opens the same screens, and he is
  // himself among those chosen for a level: a choice that was kept would offer him as his own
  // material.
  ASSERT_TRUE(game.BackToLobby());
  OpenPageOf(other);
  game.Touch({"Tab1", "uiButtonHeroSkillUp"});
  EXPECT_THAT(ListOf(skillScreen).listHeroChoice, testing::IsEmpty());
  game.Back();
  game.Touch({"Tab0", "levelButton"});
  EXPECT_THAT(ListOf(levelScreen).listHeroChoice, testing::IsEmpty());
}

TEST_F(GrowthEdges, AHeroOfATeamIsUsedUpAfterAQuestionOnly) {
  const std::int32_t hsn = account.AddHero(1002, 3)->HSN, member = account.AddHero(1003, 1)->HSN,
                     other = account.AddHero(1007, 1)->HSN;
  // other stands in the earlier slot, but member is chosen first. The question has to name member
  // before other, so it does not follow the places in the team.
  account.sCharacterData->mStageDeckData->GetData(1)->aSlotHero[4].nSlotHSN = other;
  account.sCharacterData->mStageDeckData->GetData(1)->aSlotHero[5].nSlotHSN = member;
  // Enough silver, so that the question about the team is not forestalled by the offer of the
  // shop.
  account.Give(_tagITEMID::SILVER, 100'000);
  Enter();
  OpenPageOf(hsn);
  game.Touch("levelButton");
  const std::string card = CardOf(levelScreen, member);
  EXPECT_TRUE(game.At(card)->Find("yellowDot", Search::ActiveOnly));
  game.Touch(card);
  Choose(levelScreen, other);
  game.Touch("LevelHeroButton");
  const auto name = [](std::int32_t owned) { return Owned(owned)->heroBaseData->excelData.name; };
  const std::string both = ResManagerMessage::GetMsg("growth_names", name(member), name(other));
  EXPECT_TRUE(Asks(ResManagerMessage::GetMsg("growth_in_team", both)));
  game.Picture("KxGameScreen_HeroLevel_TeamHero");
  // Back stands for a refusal, after which nobody may have been used up.
  game.Back();
  EXPECT_TRUE(Owned(member));
}

TEST_F(GrowthEdges, ALevelThatIsAnsweredAfterThePlayerHasLeftIsShownOnThePage) {
  const std::int32_t hsn = account.AddHero(1002, 3)->HSN, food = account.AddHero(8002, 2)->HSN;
  account.Give(_tagITEMID::SILVER, 100'000);
  Enter();
  OpenPageOf(hsn);
  game.Touch("levelButton");
  Choose(levelScreen, food);
  // The answer is held back so that Escape leaves the screen while the request is still out. That
  // is also why Tap is used below and Settle is called only after the key.
  game.server.Dawdle(6);
  game.Tap(game.Reachable("LevelHeroButton"));
  game.Type(Key::Escape);
  game.Settle();
  EXPECT_FALSE(game.IsOpen(levelScreen));
  EXPECT_GT(Owned(hsn)->Level, 1);
  // The page reads Selection::selectHero, a record apart from the one in UserData. The late answer
  // has to reach both, although the screen that asked for it is closed.
  EXPECT_EQ(Selection::selectHero->Level, Owned(hsn)->Level);
}

TEST_F(GrowthEdges, AStarIsGainedAfterTheChosenHeroWasUsedElsewhere) {
  const std::int32_t grown = AddGrown(1003, 1)->HSN, other = account.AddHero(1002, 3)->HSN;
  const std::int32_t first = account.AddHero(1001, 1)->HSN, second = account.AddHero(1001, 1)->HSN;
  account.Give(_tagITEMID::SILVER, 100'000);
  Enter();
  OpenPageOf(grown);
  game.Touch("gradeButton");
  Choose(gradeScreen, first);
  ASSERT_TRUE(game.Reachable("ButtonGradeUp"));
  ASSERT_TRUE(game.BackToLobby());
  OpenPageOf(other);
  game.Touch("levelButton");
  Choose(levelScreen, first);
  game.Touch("LevelHeroButton");
  game.Run(6);
  // The rest proves something only if first is really gone; he was chosen for a star and then used
  // up for a level of other.
  ASSERT_FALSE(Owned(first));
  ASSERT_TRUE(game.BackToLobby());
  OpenPageOf(grown);
  game.Touch("gradeButton");
  // The row must have let go of first, or a request could go out with a hero who is no longer
  // owned. Choosing second then has to work as if the row had been empty from the start.
  EXPECT_FALSE(game.Reachable("ButtonGradeUp"));
  Choose(gradeScreen, second);
  game.Touch({"ButtonGradeUp", "KxGamePopup_Hero_GradeUp/Ok", "OpTypedPopup/Yes"});
  EXPECT_EQ(Owned(grown)->StarGrade, 2);
}

TEST_F(GrowthEdges, AFullRowTellsThatItTakesNoMore) {
  const std::int32_t grown = AddGrown(1003, 1)->HSN;
  const std::int32_t first = account.AddHero(1001, 1)->HSN, second = account.AddHero(1001, 1)->HSN;
  Enter();
  OpenPageOf(grown);
  game.Touch("gradeButton");
  TakeToast();
  Choose(gradeScreen, first);
  EXPECT_EQ(TakeToast(), "");
  // At one star a single material fills the row, so the first choice passes in silence and this
  // one is turned down.
  Choose(gradeScreen, second);
  EXPECT_EQ(TakeToast(), ResManagerMessage::GetMsg(20388));
}

TEST_F(GrowthEdges, TenGainAStarAtMostAndTheirShowCanBeSkipped) {
  std::vector<std::int32_t> grown = {AddGrown(1003, 5)->HSN};
  // There is material for all eleven: five heroes of five stars for the first, and one hero for
  // each of the ten others. So the eleventh is left out because of the limit and not for want of
  // material.
  for (int i = 0; i < 5; ++i) account.AddHero(8012, 5);
  for (int i = 0; i < 10; ++i) {
    grown.push_back(AddGrown(1002, 1)->HSN);
    account.AddHero(1001, 1);
  }
  account.Give(_tagITEMID::SILVER, 1'000'000);
  Enter();
  // Ok is touched before anyone is chosen, which has to bring up a message and not the star
  // screen.
  game.Touch({"KxGameScreen02/Heroes", "KxGameScreen_HeroList/GradeUp", "KxGamePopup_Hero_GradeSelect/Ok"});
  EXPECT_TRUE(Asks(21192));
  game.Back();
  // Eleven choices, one more than is allowed: the last is the one that brings up the message.
  for (const std::int32_t hsn : grown) Choose(targets, hsn);
  EXPECT_TRUE(Asks(20388));
  game.Back();
  game.Touch({"KxGamePopup_Hero_GradeSelect/Ok", "FillAll"});
  game.Run(5);
  game.Picture("KxGameScreen_Hero_Grade_Ten");
  game.Touch({"ButtonGradeUp", "KxGamePopup_Hero_GradeUp/Ok"});
  game.Touch({"OpTypedPopup/Yes", "KxGamePopup_Hero_GradeUp/Skip"});
  // The limit of 5 is what shows that Skip cuts the show short.
  ASSERT_TRUE(game.Await([&] { return game.Reachable("KxGamePopup_Hero_GradeUp/Done"); }, 5));
  game.Touch("KxGamePopup_Hero_GradeUp/Done");
  // Places 0 to 9 were taken: the first goes from 5 stars to 6, the others from 1 to 2. Place 10
  // is the eleventh and keeps his one star.
  EXPECT_EQ(Owned(grown[0])->StarGrade, 6);
  EXPECT_EQ(Owned(grown[9])->StarGrade, 2);
  EXPECT_EQ(Owned(grown[10])->StarGrade, 1);
  EXPECT_TRUE(game.BackToLobby());
}

TEST_F(GrowthEdges, AnItemGivesStarsAndIsPresentedAlike) {
  constexpr std::int32_t promotion = 905011;
  account.Give(promotion, 2);
  Enter();
  // Read after Enter and not taken to be 2, as the bag may have held some before. If it held none,
  // 2 become 1.
  const std::int32_t held = InventoryDatas::GetAmountByItemID(promotion);
  game.Touch("KxGameScreen02/Bag");
  for (SlotItemCard* card : game.At("invenItemList")->FindAll<SlotItemCard>(Search::ActiveOnly))
    if (card->itemShowData && card->itemShowData->ItemID == promotion) game.Tap(card->object);
  game.Touch("KxGameScreen_InvenList/m_UseButton");
  SlotHeroCard* const first = game.At("KxGamePopup_SelectHero")->Find<SlotHeroCard>(Search::ActiveOnly);
  // The serial is copied while the popup is open, since first points to a card inside it. Whoever
  // is offered first will do: the item has to bring him to five stars.
  const std::int32_t hsn = first->heroShowData->HSN;
  game.Tap(first->object);
  game.Touch({"KxGamePopup_SelectHero/m_OkButton", "OpTypedPopup/Yes"});
  ASSERT_EQ(game.Top(), "KxGamePopup_Hero_GradeUp");
  game.Picture("KxGamePopup_Hero_GradeUp_Item");
  game.Touch("KxGamePopup_Hero_GradeUp/Done");
  EXPECT_EQ(Owned(hsn)->StarGrade, 5);
  EXPECT_EQ(InventoryDatas::GetAmountByItemID(promotion), held - 1);
  EXPECT_TRUE(game.BackToLobby());
}

TEST_F(GrowthEdges, WithoutSilverTheShopIsOfferedAndALostAnswerLeavesAWayOn) {
  const std::int32_t hsn = account.AddHero(1002, 3)->HSN, food = account.AddHero(1003, 3)->HSN;
  Enter();
  OpenPageOf(hsn);
  game.Touch("levelButton");
  Choose(levelScreen, food);
  const std::int32_t silver = UserData::myUserInfo->MyPoint_Silver();
  // Changes the client's number alone, while the account keeps its silver. The client has to offer
  // the shop by itself, and the old number is put back before the next attempt.
  UserData::myUserInfo->MyPoint_Silver(1);
  game.Touch("LevelHeroButton");
  ASSERT_TRUE(Asks(21185));
  game.Touch("OpTypedPopup/Yes");
  EXPECT_EQ(game.Top(), "KxGameScreen_Shop");
  game.Back();
  ASSERT_EQ(game.Top(), levelScreen);

  UserData::myUserInfo->MyPoint_Silver(silver);
  // The way through the shop may keep the choice or drop it; he is chosen again only if it is
  // gone.
  if (ListOf(levelScreen).listHeroChoice.empty()) Choose(levelScreen, food);
  // Set only now, so that the lost answer is the one to the level request and not an earlier one.
  game.server.Misbehave(PacketServer::Fault::HangUp);
  game.Touch({"LevelHeroButton", "OpTypedPopup/Yes"});  // asked again, it is answered: he is used up
  game.Run(5);
  EXPECT_FALSE(UserData::dHeroDatas->GetData(food));
  EXPECT_THAT(ListOf(levelScreen).listHeroChoice, testing::IsEmpty());
  EXPECT_TRUE(game.BackToLobby());
}

TEST_F(GrowthEdges, TheLastSkillLevelClosesItsScreen) {
  const Ptr<HeroData> hero = account.AddHero(1002, 3);
  const auto next = [](std::int32_t id) {
    return DataHero_SkillBase::Instance()->GetResource(id)->excelData.nextskill;
  };
  // A skill that names itself as next is at its last level. The others go that far, while the
  // first stops one short: with 1 to 2, 2 to 3 and 3 to 3, they end at 3 and the first at 2. That
  // leaves exactly one level to gain.
  for (std::int32_t& id : hero->SkillID)
    while (next(id) != id && (&id != &hero->SkillID[0] || next(next(id)) != next(id))) id = next(id);
  const Ptr<HeroData> twin = account.AddHero(1002, 3);
  // The twin gets the same raised skills, which are lost with him, so a question comes before he
  // is used up.
  twin->SkillID = hero->SkillID;
  Enter();
  OpenPageOf(hero->HSN);
  game.Touch({"Tab1", "uiButtonHeroSkillUp"});
  Choose(skillScreen, twin->HSN);
  game.Touch("LevelHeroButton");
  EXPECT_TRUE(Asks(21007));
  game.Touch({"OpTypedPopup/Yes", "KxGamePopup_HeroSkillUpResult/Ok"});
  // The first skill has now reached its last level too, so the screen has nothing more to offer.
  EXPECT_FALSE(game.IsOpen(skillScreen));
}

TEST_F(GrowthEdges, WhoseLastSkillsWaitForHisAwakeningIsToldSo) {
  constexpr std::int32_t morrow = 1016;
  const Ptr<HeroData> hero = account.AddHero(morrow, 5);
  // Moves each skill along nextskill until a row has awakenskill set or names itself as next. An
  // id without a row ends the walk at once and stays as it is.
  for (std::int32_t& id : hero->SkillID)
    for (auto skill = DataHero_SkillBase::Instance()->GetResource(id);
         skill && skill->excelData.awakenskill == 0 && skill->excelData.nextskill != id;
         skill = DataHero_SkillBase::Instance()->GetResource(id))
      id = skill->excelData.nextskill;
  Enter();
  OpenPageOf(hero->HSN);
  game.Touch("Tab1");
  TakeToast();
  game.Touch("uiButtonHeroSkillUp");
  EXPECT_EQ(TakeToast(), ResManagerMessage::GetMsg(20667));
  // He is told on his page, and the screen for skills does not open at all.
  EXPECT_FALSE(game.IsOpen(skillScreen));
}

TEST_F(GrowthEdges, AMaterialOfAMixIsMixedAfterItsWarningsAndIsThereAfterANewStart) {
  constexpr std::int32_t made = 1016;  // place 2 of the last recipe
  std::vector<Ptr<HeroData>> materials;
  for (const std::int32_t id : {1012, 1010, 1005, 1013}) materials.push_back(AddGrown(id, 3));
  // Grown and awakened, the four are fit for the recipe. The next lines give one a lock, one a
  // rune and one a raised skill, so that each has something to warn of.
  for (const Ptr<HeroData>& hero : materials) hero->Awaken = 1;
  materials[0]->Lock = 1;
  materials[1]->dRuneDatas->Datas.Set(1, account.NewRune(10115));
  ++materials[2]->SkillID[0];
  account.Give(_tagITEMID::SILVER, 100'000);
  Enter();
  const auto before = UserData::dHeroDatas->GetDatasByHeroID(made)->Datas.Count();
  // Looks the card up by serial and not by kind, as the player may own others of the same kind.
  const auto tap = [&](const Ptr<HeroData>& hero) {
    for (SlotHeroMixResCard* card : game.At("m_HeroMixResContent")->FindAll<SlotHeroMixResCard>())
      if (card->m_HSN == hero->HSN) game.Touch(card->object->Name());
  };
  game.Touch({"Summon", "MixTab", "MixPage/HeroInfo"});
  game.Tap(game.At("MixPage/m_ListContent")->Children().back());
  game.Settle();
  game.Picture("HeroMixTree_Whole");
  game.Touch("Mix2");
  game.Picture("KxGamePopup_HeroMix_Empty");
  // A locked hero brings up a question at the first tap; once it is answered, the loop below taps
  // him again with the rest.
  tap(materials[0]);
  ASSERT_TRUE(Asks(21979));
  game.Touch("OpTypedPopup/Yes");
  for (const Ptr<HeroData>& hero : materials) tap(hero);
  for (SlotHeroMixResCard* card : game.At("m_HeroMixResContent")->FindAll<SlotHeroMixResCard>())
    if (card->m_HSN == materials[1]->HSN) Hold(card->object->Name() + "/slotHeroCard");
  EXPECT_EQ(game.Top(), "KxGamePopup_HeroInfo_Detail01");
  game.Back();
  game.Touch("m_HeroMixButton");
  // The questions come one after another in this order, and the mix goes ahead only after the last
  // Yes.
  for (const std::int32_t question : {21007, 21006, 20781}) {
    ASSERT_TRUE(Asks(question));
    game.Touch("OpTypedPopup/Yes");
  }
  // Starting again fills UserData from the server, so the counts below show what was stored and
  // not what the screens left behind.
  game.Start();
  EXPECT_EQ(UserData::dHeroDatas->GetDatasByHeroID(made)->Datas.Count(), before + 1);
  for (const Ptr<HeroData>& hero : materials) EXPECT_FALSE(Owned(hero->HSN));
}

TEST_F(GrowthEdges, ANewHeroLeadsToHisRecipeAndToTheRunesThatOthersGiveHim) {
  Enter();
  Screens::PopUp("KxGamePopup_GetHeroEffect", 1017);
  game.Touch("m_HeroMix");
  game.Picture("KxGamePopup_HeroMixInfo");
  game.Touch("KxGamePopup_HeroMixInfo/Place21");
  EXPECT_EQ(game.Top(), "KxGamePopup_HeroBook_Detail");
  // The first Back leaves the book and the second the recipe, which brings the new hero's popup to
  // the front for the next touch.
  game.Back();
  game.Back();
  game.Touch({"m_ButtonTalk", "ButtonRune"});
  game.Picture("KxGamePopup_RecommandHeroRune_Served");
  // Tab 1 is High and tab 0 is All. Back on the statistics, the button offers the other side:
  // ToAll after High, ToBest after All. ButtonRune then opens the runes again for the next round.
  for (const std::int32_t tab : {1, 0}) {
    game.Touch(tab == 1 ? "m_TabMenu/High" : "m_TabMenu/All");
    game.Back();
    EXPECT_TRUE(game.Reachable(tab == 1 ? "ToAll" : "ToBest")) << "the statistics follow the tab";
    game.Touch("ButtonRune");
  }
  EXPECT_TRUE(game.BackToLobby());
}

TEST_F(Heroes, AwakeningTellsOfTheSkillThatItUnlocks) {
  const std::int32_t hsn = account.AddHero(1016, 4)->HSN;
  // The awakening itself is not played: he is awakened in the account before Enter copies it, and
  // the popup gets him in a list of one.
  account.Hero(hsn)->Awaken = 1;
  Enter();
  PopUp("KxGamePopup_HeroInfo_AwakenResult", Value::List{Make<HeroShowData>(Owned(hsn))});
  app.Run(2);
  app.Picture("KxGamePopup_HeroInfo_AwakenResult_Skill");
  EXPECT_TRUE(IsShown("heroSkillPanel"));
}
}  // namespace
