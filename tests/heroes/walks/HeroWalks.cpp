#include <gmock/gmock.h>

#include "battle/model/InstantHero.h"
#include "battle/results/ResultTest.h"
#include "cards/hero/HeroDisplay.h"
#include "cards/hero/HeroItemList.h"
#include "data/hero/DataHero_Costume.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/hero/DataHero_SkillBase.h"
#include "net/records/HeroBook.h"
#include "net/records/HeroShowData.h"
#include "net/records/Inventory.h"
#include "net/requests/Summon.h"
#include "net/session/Calendar.h"
#include "net/session/PreLocalStatus.h"
#include "net/session/Selection.h"
#include "standin/Answers.h"
#include "support/TapTwice.h"
#include "ui/stack/Screens.h"

namespace {
/// The whole game, from the lobby and by pointer.
struct HeroWalk : testing::Test {
  using UserData = NetworkModule::UserData;
  static constexpr const char* list = "KxGameScreen_HeroList";

  // An ASSERT in a helper leaves only the helper. The calling test goes on, with the failure
  // recorded.
  void OpenList() {
    ASSERT_TRUE(game.BackToLobby());
    game.Touch("KxGameScreen02/Heroes");
  }
  // Touches the card of one hero in the list under the given path. The hero must be listed, since
  // the result of FindListed is used at once. Its place makes the card's name, padded to three
  // digits: place 7 is HeroItem_007.
  void Choose(const std::string& within, std::int32_t hsn) {
    HeroItemList* const heroes = game.At(within)->Find<HeroItemList>();
    const std::int32_t place = heroes->FindListed(hsn)->slotSeqNo;
    // The card is scrolled to before it is touched, as one further down the list could be out of
    // the pointer's reach.
    heroes->TutorialMoveScroll(place);
    game.Run(1);
    game.Touch(Format("{0}/HeroItem_{1:D3}", within, place));
  }
  /// The server does what is asked, but the line breaks before its answer. The player tries again, and gets it.
  void TouchOnABrokenLine(std::string_view path) {
    game.server.Misbehave(PacketServer::Fault::HangUp);
    game.Touch(path);
    // Waits for the question about trying again to be reachable, not merely open, since it is
    // touched next.
    ASSERT_TRUE(game.Await([this] { return game.Reachable("OpTypedPopup/Yes") != nullptr; }, 20)) << path;
    game.Run(1);
    game.Touch("OpTypedPopup/Yes");
    // If the question still stood, the second try would have failed too.
    ASSERT_NE(game.Top(), "OpTypedPopup");
  }
  // Counts one kind among the requests taken from the server. A test that wants only later ones
  // calls TakeRequests beforehand and drops the result.
  std::int32_t CountRequests(PacketProtocol::ECLIENTINTER request) {
    return static_cast<std::int32_t>(std::ranges::count(game.server.TakeRequests(), request));
  }

  ResultGame game;
};

TEST_F(HeroWalk, TheSecondTapOnYesAnswersNoOtherQuestion) {
  const std::int32_t target = game.account.AddHero(1003, 3)->HSN, food = game.account.AddHero(1007, 5)->HSN;
  // The hero to be fed stands in a deck. The test relies on a second question following the first
  // Yes.
  game.account.sCharacterData->mStageDeckData->GetData(1)->aSlotHero[1].nSlotHSN = food;
  game.Start();
  OpenList();
  Choose(list, target);
  game.Touch("levelButton");
  Choose("KxGameScreen_HeroLevel", food);
  for (const float seconds : {0.15f, 0.3f, 0.5f}) {
    game.Touch("LevelHeroButton");
    // The second tap comes after 0.15, 0.3 or 0.5, so it meets the change of questions at
    // different moments. Each time the next question must still be waiting for an answer. No then
    // leaves the page ready for the next round.
    TapTwice(game, "OpTypedPopup/Yes", seconds);
    game.Settle();
    ASSERT_EQ(game.Top(), "OpTypedPopup") << "again after " << seconds;
    game.Touch("OpTypedPopup/No");
  }
  // Had a second tap answered the further question as well, this hero would have been used up.
  EXPECT_TRUE(UserData::dHeroDatas->GetData(food));
}

TEST_F(HeroWalk, ADoubleTapPressesNoButtonThatComesToThePlaceOfTheFirst) {
  game.Start();
  OpenList();
  game.Touch("Right_Panel/Sell");
  // The second tap lands where Cancel was, on whatever has taken its place by then.
  TapTwice(game, "Sell_Panel/Cancel", 0.3f);
  game.Settle();
  EXPECT_EQ(game.Top(), list) << "and not where heroes gain stars";
  TapTwice(game, "CardKind", 0.3f);
  game.Settle();
  // Two switches would end where they began, so the second image being active shows that just one
  // tap counted.
  EXPECT_TRUE(game.At("heroCardRune_BtnImage2")->Active()) << "and not there and back";
  TapTwice(game, "Right_Panel/Lock", 0.3f);
  game.Settle();
  // Done is still there to be pressed, so the second tap did not press it and leave the locking
  // mode.
  EXPECT_TRUE(game.Reachable("Lock_Panel/Done"));
}

TEST_F(HeroWalk, WhatIsDressedTrainedStoredAndSoldIsSoAfterANewStart) {
  constexpr std::int32_t costume = 5, kindSold = 1008;
  const stResData_Costume look = DataHero_Costume::Instance()->GetResource(costume)->excelData;
  const auto add = [&](std::int32_t kind) { return game.account.AddHero(kind, 3)->HSN; };
  // The trained and the stored hero are of the same kind, so only their HSN tells them apart in
  // the lists.
  const std::int32_t dressed = add(look.basehero), trained = add(1003), stored = add(1003), sold = add(kindSold),
                     food = add(1007);
  game.account.Give(look.baseitem, 1);
  game.Start();
  OpenList();

  Choose(list, dressed);
  game.Touch({"buttonHeroCostume", Format("Look_{0}", costume), "KxGamePopup_HeroCostume/Action"});
  game.Picture("KxGamePopup_HeroCostume_Bonus");
  EXPECT_THAT(game.TextOf("ValueText"), testing::StartsWith("+"));
  game.Touch("Preview");
  ASSERT_TRUE(game.PlayUntil([this] { return game.Reachable("ExitBtn") != nullptr; })) << game.Top();
  // The exit button can be reachable before the fight is in play, so the trial is left only once
  // the status says Play.
  game.PlayUntil([] { return GameManager::GetInstance()->GetGamePlayerStatus() == GamePlayStutas::Play; });
  game.Touch("ExitBtn");
  ASSERT_TRUE(game.Reaches("KxGamePopup_HeroCostume")) << game.Top();
  game.Touch("heroShowBtnList/Token");
  game.Picture("KxGamePopup_HeroCostume_AfterTrial");
  game.Back();
  game.Back();
  EXPECT_EQ(game.At(list)->Find<HeroItemList>()->FindListed(dressed)->HeroCostume, costume);

  // The hero is raised before it is sold. At level 1 the book's memory of its highest level would
  // prove nothing, hence the check that it got beyond 1.
  Choose(list, sold);
  game.Touch("levelButton");
  Choose("KxGameScreen_HeroLevel", food);
  game.Touch("LevelHeroButton");
  game.Run(5);
  const std::int32_t reached = UserData::dHeroDatas->GetData(sold)->Level;
  ASSERT_GT(reached, 1);
  OpenList();
  const std::int32_t silver = game.account.Amount(_tagITEMID::SILVER);
  game.Touch("Right_Panel/Sell");
  Choose(list, sold);
  game.Touch("Sell_Panel/Confirm");
  // The commas have to go first, because stoi stops at the first one: "1,250" would be read as 1.
  const std::int32_t price = std::stoi(Replace(game.At(list)->Find<Text>("SellMoney")->GetText(), ",", ""));
  // The sale is sent twice but may be paid once. With 500 silver and a price of 300 the account
  // must end at 800, not at 1100.
  TouchOnABrokenLine("KxGamePopup_HeroSale/Ok");
  EXPECT_EQ(game.account.Amount(_tagITEMID::SILVER), silver + price);
  game.Touch({"Sell_Panel/Cancel", "Left_Panel/Storage"});

  Choose("heroInventoryPanel", stored);
  TouchOnABrokenLine("m_InventoryToStorageButton");
  // Changes the order of the inventory's list, which must still be set after the new start below.
  game.Touch("heroInventoryPanel/OrderButton");
  game.Back();

  // Nothing here takes the refusal back, yet the second visit to the training must work. The walk
  // relies on it counting for one request only.
  game.account.refusal = notPossible;
  game.Touch("Left_Panel/Training");
  game.Back();
  game.Back();
  game.Touch("Left_Panel/Training");
  Choose("KxGamePopup_HeroTrainning", trained);
  game.Touch({"m_InventoryToStorageButton", "m_StartTrainnigButton"});
  game.Picture("KxGamePopup_HeroTrainning_Question");
  // The expected time is taken from the same config entry as the training itself, so a changed
  // table does not break the test.
  EXPECT_THAT(game.At("OpTypedPopup/_PopupList")->Find<Text>(Search::ActiveOnly)->GetText(),
              testing::HasSubstr(UtilFunction::GetRemainTimeStr(DataMain_Config::GetConfigInt("c_training_time"))));
  game.Touch("OpTypedPopup/Yes");
  game.Picture("KxGamePopup_HeroTrainning_Running");
  game.Back();
  EXPECT_FALSE(game.At(list)->Find<HeroItemList>()->FindListed(trained));

  // One past the full training time, counted from now, so the training is over when the game
  // starts again.
  Clock::SetUtc(Account::Now() + DataMain_Config::GetConfigInt("c_training_time") + 1);
  game.Start();
  OpenList();
  EXPECT_EQ(UserData::dHeroDatas->GetData(dressed)->HeroCostume, costume);
  EXPECT_FALSE(UserData::dHeroDatas->GetData(sold));
  EXPECT_EQ(UserData::dHeroBookDatas->GetData(kindSold)->HighLevel, reached) << "the book remembers who is gone";
  game.Touch("Left_Panel/Storage");
  EXPECT_TRUE(game.At<HeroItemList>("heroStoragePanel")->FindListed(stored));
  EXPECT_EQ(game.At<HeroItemList>("heroInventoryPanel")->SelectFilter().orderSort, 1) << "its order is kept";
  game.Back();
  // The hero returns from training only by this button, and its new level is checked after that.
  game.Touch({"Left_Panel/Training", "heroTrainningCardList/card", "m_StorageToInventoryButton"});
  EXPECT_GT(UserData::dHeroDatas->GetData(trained)->Level, 1);
}

TEST_F(HeroWalk, ThePageTellsTheStatsThatTheHeroFightsWith) {
  // With runes, a costume and the book's bonus; without what only a battle adds.
  const Ptr<HeroData> hero = game.account.Hero(game.account.sCharacterData->DefenderHero);
  // The loop variable is a reference, so the zeros go into the hero's own skills. A leader skill
  // would raise the stats in battle but not on the page.
  for (std::int32_t& id : hero->SkillID)
    if (const auto skill = DataHero_SkillBase::Instance()->GetResource(id); skill && skill->excelData.leaderskill > 0)
      id = 0;
  game.account.Give(DataHero_Costume::Instance()->GetResourceByHeroId(hero->HeroID)->excelData.baseitem, 1);
  game.account.sMyHeroAccountStat->nAccountAtk = 7;
  game.Start();
  OpenList();
  Choose(list, hero->HSN);
  std::vector<std::int32_t> told;
  // The order of these names must match the order of the getters in ElementsAre below, as the
  // numbers are compared place by place.
  for (const char* stat : {"uiHP", "uiAttack", "uiDefense", "uiSpeed", "uiCriticalRate", "uiResistance"})
    told.push_back(std::stoi(Replace(game.At("TabPage0")->Find<Text>(stat)->GetText(), ",", "")));

  ASSERT_TRUE(game.BackToLobby());
  game.Enter(100102, false);
  ASSERT_TRUE(game.PlayUntil([] { return GameManager::GetInstance()->GetGamePlayerStatus() == GamePlayStutas::Play; }));
  const InstantHero& unit = *PlayerManager::GetInstance()->GetPlayerTeamFirstPlayerBase()->m_sInstantHero;
  // Without this the numbers could be compared with those of another member of the team.
  ASSERT_EQ(unit.m_nHeroID, hero->HeroID);
  EXPECT_THAT(told, testing::ElementsAre(unit.GetMaxHP(false), unit.GetAtk(), unit.GetDef(), unit.GetTurnSpeed(),
                                         unit.GetCriticalRate(), unit.GetResistance()));
}

TEST_F(HeroWalk, ASummonIsRepeatedOnceForWhatItsButtonSays) {
  constexpr const char* results = "KxGameScreen_GetHeroList";
  game.account.Give(_tagITEMID::GEM, 2000);
  // Leaves room for the first ten heroes, the gift and the ten of the repeated summon, so a full
  // inventory cannot stop it.
  game.account.sCharacterData->HeroInventorySlotLimitCount = 100;
  game.Start();
  ASSERT_TRUE(game.BackToLobby());
  game.Touch({"Summon", "m_GachaButton10", "OpTypedPopup/Yes", "KxGameScreen_GetHero/Skip"});
  // Both are read after the first summon, so the differences below belong to the repetition alone.
  const std::int32_t heroes = UserData::dHeroDatas->Datas.Count(), crystals = game.account.Amount(_tagITEMID::GEM);
  const std::int32_t price = std::stoi(Replace(game.At(results)->Find<Text>("UI_PriceText")->GetText(), ",", ""));
  game.Touch("KxGameScreen_GetHeroList/m_GachaButton");
  // Throws away the requests so far, including that of the first summon, so the count below starts
  // from nothing.
  game.server.TakeRequests();
  ASSERT_EQ(UserData::dHeroDatas->Datas.Count(), heroes) << "the gift for the first ten comes before";
  // The pages in between are left one by one. At most four Backs are tried, so a page that never
  // gives way fails the checks instead of looping for ever.
  for (int pages = 0; pages < 4 && game.Top() != "KxGameScreen_GetHero"; ++pages) game.Back();
  game.Touch("KxGameScreen_GetHero/Skip");
  EXPECT_EQ(CountRequests(PacketProtocol::CI_HeroGacha), 1);
  EXPECT_EQ(UserData::dHeroDatas->Datas.Count(), heroes + 10);
  EXPECT_EQ(game.account.Amount(_tagITEMID::GEM), crystals - price);

  game.Touch("m_ExitButton");
  for (int pages = 0; pages < 4 && game.Top() != "KxGameScreen_Gacha"; ++pages) game.Back();
  EXPECT_EQ(game.Top(), "KxGameScreen_Gacha");
}

TEST_F(HeroWalk, WhoTapsOnAfterASummonBuysNothing) {
  constexpr std::int32_t crystals = 1, friendPoints = 2, silver = 3, scrolls = 4, ticket = 900010, taps = 8;
  // Every purse is full, so a purchase by mistake would go through and show in the amounts, not
  // fail unseen for lack of money.
  for (const _tagITEMID purse : {_tagITEMID::GEM, _tagITEMID::FRIENDPOINT, _tagITEMID::SILVER})
    game.account.Give(purse, 1'000'000);
  game.account.Give(ticket, 900);
  game.account.sCharacterData->HeroInventorySlotLimitCount = 5000;
  game.Start();
  ASSERT_TRUE(game.BackToLobby());
  const auto held = [&] {
    return std::vector{game.account.Amount(_tagITEMID::GEM), game.account.Amount(_tagITEMID::FRIENDPOINT),
                       game.account.Amount(_tagITEMID::SILVER), game.account.Amount(ticket)};
  };
  const auto tapOnAt = [&](std::int32_t summon, std::int32_t draws, Vec2 place) {
    SCOPED_TRACE(Format("summon {0}, {1} at once, taps at {2}, {3}", summon, draws, place.x, place.y));
    game.Touch("KxGameScreen02/Summon");
    // The summon is sent directly, not by its button, so any kind and number of draws can be
    // tried.
    Net::SendPacket_HeroGacha(summon, draws, 0);
    ASSERT_TRUE(game.Await([&] { return game.Top() == "KxGameScreen_GetHero"; }));
    // Taken once the summoned hero is on show, so the price of the summon itself is already paid
    // and only the taps can change the amounts.
    const auto before = held();
    for (int tap = 0; tap < taps; ++tap) {
      game.Run(1);
      // The pointer goes down and up at a fixed place with a step between, whatever lies there,
      // where Touch would look for a named button.
      Input::FeedPointer(place, true);
      game.Step();
      Input::FeedPointer(place, false);
      game.Step();
    }
    game.Settle();
    EXPECT_EQ(held(), before);
    ASSERT_TRUE(game.BackToLobby()) << game.Top();
  };
  constexpr float width = 1138, height = 640;
  // The grid has 7 rows (0.05 to 0.95) and 9 columns (0.06 to 0.94), so 63 places are tried. The
  // first is at 0.06 * 1138 = 68.28 and 0.05 * 640 = 32.
  for (float y = 0.05f; y < 1; y += 0.15f)
    for (float x = 0.06f; x < 1; x += 0.11f) tapOnAt(crystals, 1, {x * width, y * height});
  // Four summons, two numbers of draws and four places near the upper edge make 32 further rounds.
  for (const std::int32_t summon : {crystals, friendPoints, silver, scrolls})
    for (const std::int32_t draws : {1, 10})
      for (const Vec2 place : {Vec2(0.5f, 0.03f), Vec2(0.5f, 0.11f), Vec2(0.62f, 0.11f), Vec2(0.85f, 0.07f)})
        tapOnAt(summon, draws, {place.x * width, place.y * height});
}

TEST_F(HeroWalk, TheBookAndTheGuidesLeadToHeroes) {
  // The route counts from 0 and picks the card to touch, so route 1 is SlotTakeCard_1.
  const struct {
    std::int32_t hero, route;
    const char* goal;
  } cases[] = {{1002, 0, "KxGameScreen_Gacha"}, {1003, 1, "KxGameScreen_DungeonList"}, {1006, 1, "KxGameScreen_Gacha"}};
  game.Start();
  for (const auto& [hero, route, goal] : cases) {
    OpenList();
    game.Touch("Left_Panel/Book");
    const std::int32_t place = game.At<HeroItemList>("TabPage0/heroItemList")->FindTutorialHeroSeqNo(hero);
    game.Touch({Format("TabPage0/HeroItem_{0:D3}", place), "ButtonHeroTake",
                Format("SlotTakeCard_{0}/cardButton", route), "OpTypedPopup/Yes"});
    game.Settle();
    EXPECT_EQ(game.Top(), goal) << hero << " by route " << route;
    game.Picture(Format("HeroRoute_{0}_{1}", hero, route));
  }
  EXPECT_EQ(PreLocalStatus::g_SelectStageInfo.nAreaIndex, 30101) << "the rift that the second one leads to";

  ASSERT_TRUE(game.BackToLobby());
  Screens::PopUp("KxGamePopup_HeroList", Value::List{0, 4106});
  game.Settle();
  game.Picture("KxGamePopup_HeroList");
  const std::vector<SlotHeroCard*> cards = game.At("KxGamePopup_HeroList")->FindAll<SlotHeroCard>();
  // Stops here when the list is empty, since cards[0] would then be read out of bounds.
  ASSERT_FALSE(cards.empty());
  game.Tap(cards[0]->object);
  game.Settle();
  EXPECT_EQ(game.Top(), "KxGamePopup_HeroBook_Detail");
}

/// Not all of these places give a hero of the sample, but the tables may say so.
TEST_F(HeroWalk, RoutesLeadToRiftsAndToTheArena) {
  const struct {
    std::int32_t route, param;
    const char* goal;
  } cases[] = {{2, 310101, "KxGameScreen_DungeonList"},
               {2, 900101, "KxGameScreen_DungeonList"},
               {4, 100102, "KxGameScreen_Arena_DefenseLobby"}};
  game.Start();
  for (const auto& [route, param, goal] : cases) {
    OpenList();
    game.Touch("Left_Panel/Book");
    const Ptr<HeroShowData> hero = HeroDisplay::FromTable(1002);
    // The row is copied and the copy is changed, so the row that the hero came with stays as it
    // was for others who read it.
    const auto row = Make<DataHero_HeroBaseRow>(*hero->heroBaseData);
    // With one location and one parameter the route is always the first card, SlotTakeCard_0.
    row->listLocation_id = {route};
    row->listLocation_param = {param};
    hero->heroBaseData = row;
    Screens::PopUp("KxGamePopup_HeroTake", hero);
    game.Touch({"SlotTakeCard_0/cardButton", "OpTypedPopup/Yes"});
    EXPECT_TRUE(game.Await([&] { return game.IsOpen(goal); }, 10)) << param << " leads to " << game.Top();
  }
  EXPECT_TRUE(game.BackToLobby());
}
}  // namespace
