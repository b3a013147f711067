// Every mode from the lobby to its battle and home again, by pointer.
#include <gtest/gtest.h>

#include "cards/rules/Shortcuts.h"
#include "cards/stage/StageMessage.h"
#include "cards/stage/StageRules.h"
#include "data/stage/DataStage_AreaBase.h"
#include "engine/device/Input.h"
#include "modes/common/ModeScreens.h"
#include "modes/start/KxGamePopup_Start_Explore.h"
#include "modes/walks/RoadGame.h"
#include "net/records/BossRaid.h"
#include "net/records/Quests.h"
#include "net/wire/PacketProtocol.h"
#include "standin/Habits.h"
#include "support/ServerClock.h"
#include "support/TileTaps.h"

namespace {
// Each test plays the client against an account held in the same program, so it can compare what
// the screens show with what the server has stored. Tests prepare the account before OpenMap,
// whose Start has the client begin anew, and a later Start or OpenMap stands for a player who
// quits in the middle of something. At the end TearDown wants the lobby to be within reach.
struct Walk : testing::Test {
  using UserData = NetworkModule::UserData;
  void TearDown() override {
    // After a failure the screen may be anything, and a second complaint would tell nothing new.
    // Tests that stop inside a battle call Start first, so that this way home begins from a fresh
    // client.
    if (!HasFailure()) EXPECT_TRUE(game.BackToLobby()) << game.Top();
  }
  /// The account has come as far as the stage before.
  void ForgetStoryFrom(std::int32_t first, std::int32_t before) {
    // The loop ends at the first stage without a grade. Stage numbers have gaps between chapters,
    // so one call clears the rest of one chapter, and later chapters need calls of their own.
    for (std::int32_t stage = first; game.account.dStageClearGrades->GetData(stage); ++stage)
      game.account.dStageClearGrades->Datas.Remove(stage);
    game.account.sCharacterData->StageClear = before;
    game.account.dStageClearAreaProgressDatas->Datas.At(0).second->nHighStageIndex = before;
  }
  RoadGame game;
};

TEST_F(Walk, ThroughAStoryAndAFightWithAFriendIntoTheNextStage) {
  Habits::helpers.TakeFirstWay();
  constexpr std::int32_t stage = 100701;
  ForgetStoryFrom(stage, 100606);
  // Strong heroes let the automatic fight below be won within its limit.
  for (const auto& [hsn, hero] : game.account.dHeroDatas->Datas) hero->StarGrade = 6, hero->Level = 60;
  game.OpenMap();
  game.Go({"Story7/AreaButton"}, "KxGamePopup_FirstStageReward");
  game.Go({"KxGamePopup_FirstStageReward/Continue"}, "KxGamePopup_Select_ExploreStage", "NewArea");
  game.Go({"m_sStartBtn"}, game.start);
  game.Touch("HelpersTab");
  // Empties the list of requests, so that the one found below must come from the Refresh button.
  game.server.TakeRequests();
  game.Touch("friendHelpItemList/Refresh");
  EXPECT_THAT(game.server.TakeRequests(), testing::Contains(PacketProtocol::CI_FriendHeroList));
  game.Go({game.FreeHelper(true)}, game.start, "Start_Helpers");
  EXPECT_GT(game.Begin(stage), 0);
  // Kept for the end of the test, when this friend has to be refused for the day.
  const std::int32_t helper = PreLocalStatus::g_SelectStageInfo.sFriendData->FriendCSN;
  EXPECT_TRUE(game.account.dFriendDatas->GetData(helper));

  ASSERT_TRUE(game.Await([this] { return game.Top() == "KxGamePopup_Story"; }));
  // The story may be busy between two pages, so Next is tapped only when it can be reached. Sixty
  // rounds bound the loop, and the assertion after it catches a story that does not end.
  for (int taps = 0; taps < 60 && game.IsOpen("KxGamePopup_Story"); ++taps) {
    if (taps == 5) game.Picture("KxGamePopup_Story");
    if (Object* const next = game.Reachable("KxGamePopup_Story/Next")) game.Tap(next);
    game.Run(1);
  }
  ASSERT_FALSE(game.IsOpen("KxGamePopup_Story"));
  game.Touch("InGameOptionManager/AutoBtn");
  // Waits for the grade in the account and not for a screen, so the server must have taken in the
  // win before the stars are read.
  ASSERT_TRUE(game.PlayUntil([&] { return game.account.dStageClearGrades->GetData(stage) != nullptr; }, 900));
  const std::int32_t stars = game.account.dStageClearGrades->GetData(stage)->nTotalStar;

  // Differs from the level 60 that the heroes were given above, so a helper cannot show it by
  // chance. It is set in the account during the battle, and the start screen of the next stage
  // must already have it.
  constexpr std::int32_t leadersLevel = 43;
  game.account.Hero(game.account.sCharacterData->DefenderHero)->Level = leadersLevel;
  ASSERT_TRUE(game.GoOnTo("WinNextButton"));
  game.Touch("WinNextButton");
  ASSERT_TRUE(game.Reaches(game.start)) << game.Top();
  EXPECT_EQ(PreLocalStatus::g_SelectStageInfo.nStageIndex(), stage + 1);
  game.Settle();
  // This helper hides the number of the same name outside the loop, which is needed again further
  // down.
  for (const auto& helper :
       game.At<KxGamePopup_Start_Explore>(game.start)->object->Find<FriendHelpItemList>()->listHeroShow)
    EXPECT_EQ(helper->sHeroShowData->Level, leadersLevel) << "as it will fight";

  // The client starts anew, so what the map shows now comes from the server. With one stage of the
  // chapter won, the gauge holds just its stars: 3 of them would read 3/18.
  game.OpenMap();
  game.Touch("Story7/AreaButton");
  EXPECT_EQ(game.TextOf("m_StarGaugeText"), Format("{0}/18", stars));
  EXPECT_FALSE(game.At("Stage1/sItemCard")->Active()) << "its reward is paid once";
  EXPECT_TRUE(game.Reachable("Stage2/SelectButton"));
  EXPECT_FALSE(game.Reachable("Stage3/SelectButton"));

  game.Touch({"m_sStartBtn", "HelpersTab"});
  const auto& offers = game.At(game.start)->Find<FriendHelpItemList>()->listHeroShow;
  // The touch below goes by the last index, so it must be certain first that the friend who has
  // helped stands at the end of the list.
  ASSERT_EQ(offers.back()->nFriendCSN, helper);
  game.Touch(Format("Helpers/HeroItem_{0:D3}/Pick", offers.size() - 1));
  EXPECT_EQ(game.Told(), ResManagerMessage::GetMsg(20672)) << "a friend helps once a day";
}

TEST_F(Walk, ATeamStaysAsThePlayerHasMadeIt) {
  // Writes each deck as one line with its key, its slot order and the HSN in each slot, so that
  // one comparison of texts finds a change in any of them.
  const auto allOf = [](const CharacterData& character) {
    std::string all;
    for (const auto& [key, deck] : character.mStageDeckData->Datas) {
      all += Format("{0}: {1}", key, deck->GetSlotOrderString());
      for (const SelectDeckHeroData& slot : deck->aSlotHero) all += Format(" {0}", slot.nSlotHSN);
      all += "\n";
    }
    return all;
  };
  // The pointer leads to the account's own deck, so filling it here is what the client gets when
  // it starts. The slots take the first heroes in the order of their keys, which needs at least as
  // many heroes as slots.
  const Ptr<DeckData> story = game.account.sCharacterData->mStageDeckData->GetData(1);
  for (std::size_t slot = 0; slot < story->aSlotHero.size(); ++slot)
    story->aSlotHero[slot].nSlotHSN = game.account.dHeroDatas->Datas.At(std::int32_t(slot)).first;
  story->SetSlotOrders("0|3~1|1");
  game.account.sCharacterData->mStageDeckData->GetData(AreaIndex::firstRaid)->aSlotHero = story->aSlotHero;
  // The hero in the first slot has already raided. Showing the raid's team without him must not
  // take him out of the stored deck.
  const auto use = Make<BossRaidDeckUseData>();
  use->nHeroID = game.account.Hero(story->aSlotHero[0].nSlotHSN)->HeroID;
  use->UseCount = 1;
  game.account.dBossRaidDeckUseDatas->Datas.Set(use->nHeroID, use);
  game.OpenMap();
  const std::string before = allOf(*UserData::sCharacterData);
  // Opens the start screen and leaves it by the back key without a battle. Looking at three modes
  // in turn must change no deck, which the comparison after them checks.
  const auto look = [this](RoadGame::Way way, bool hasTeam) {
    game.Touch(way);
    EXPECT_EQ(game.Top(), game.start);
    EXPECT_EQ(game.At<KxGamePopup_Start_Explore>(game.start)->nChoiceCount > 0, hasTeam);
    game.Back();
  };
  look({"Story1/AreaButton", "Stage1/SelectButton"}, true);
  game.BackTo(game.map);
  look({"Runes/AreaButton", "KxGameScreen_DungeonList/ButtonStart"}, false);
  game.BackTo(game.map);
  look({"Raid/AreaButton", "Water/AreaButton", "KxGameScreen_BossRaid_Dungeon/Start"}, true);
  game.BackTo(game.map);
  EXPECT_EQ(allOf(*UserData::sCharacterData), before);

  game.Touch({"Story1/AreaButton", "Stage1/SelectButton"});
  game.Begin(100101);
  // Starting a battle does store the team, so both the server's and the client's copy are asked.
  // Slot numbers count from 1, so the hero at index 5 must be in slot 6.
  for (const Ptr<CharacterData>& character :
       {Ptr<CharacterData>(game.account.sCharacterData), Ptr<CharacterData>(UserData::sCharacterData)})
    EXPECT_EQ(character->mStageDeckData->GetData(1)->GetSlotNumber(story->aSlotHero[5].nSlotHSN), 6);
  game.Start();
}

TEST_F(Walk, AWayEndsWhereItLeadsWhateverWasSeenBefore) {
  const auto family = [] { return PreLocalStatus::g_SelectStageInfo.nAreaRootIndex; };
  game.OpenMap();
  // Leaves the special dungeons selected, so that the shortcut to the rifts has an old choice to
  // replace. The second shortcut then has to replace the rifts in the same way.
  game.Touch("KxGameScreen_Area/Special");
  ASSERT_TRUE(game.BackToLobby());
  Net::MoveShortcut("KxGameScreen_RiftDungeon", 0);
  game.Settle();
  EXPECT_EQ(family(), AreaIndex::rift);
  ASSERT_TRUE(game.BackToLobby());
  Net::MoveShortcut("KxGameScreen_DungeonList", AreaIndex::special);
  game.Settle();
  EXPECT_EQ(family(), AreaIndex::special);

  game.OpenMap();
  // A raid is left as the selected area this time, and the shortcut must put 202 in its place.
  game.Touch({"Raid/AreaButton", "Fire/AreaButton"});
  ASSERT_TRUE(game.BackToLobby());
  Net::MoveShortcut("KxGamePopup_Select_ExploreStage", 202);
  game.Settle();
  EXPECT_EQ(PreLocalStatus::g_SelectStageInfo.nAreaIndex, 202);
}

TEST_F(Walk, TheMapChangesItsLevelPaysStarsAndCelebrates) {
  game.OpenMap();
  game.Look(game.map, 12);
  game.Go({"Story1/AreaButton"}, "KxGamePopup_Select_ExploreStage");
  const std::int32_t gems = game.account.Amount(_tagITEMID::GEM);
  game.Touch("m_QuestRewardPanel/RecieveButton");
  EXPECT_GT(game.account.Amount(_tagITEMID::GEM), gems);
  game.BackTo(game.map);

  game.Go({"sModeBtn"}, "KxGamePopup_Select_ExploreMode");
  // Children count from 0, so this is the second level, the one whose name is message 3001002.
  game.Tap(game.At("KxGamePopup_Select_ExploreMode/SelectStageList")->Child(1)->Find("SelectButton"));
  game.Touch("KxGamePopup_Select_ExploreMode/Change");
  EXPECT_EQ(game.TextOf("sModeBtnText"), ResManagerMessage::GetMsg(3001002));
  ASSERT_TRUE(game.BackToLobby());

  // These fields are filled by hand in place of the win that would set them. The map celebrates on
  // its next opening and clears them, so that it does not do so again.
  auto& due = PreLocalStatus::g_SelectStageInfo;
  due.Open_Clear_All_Stage_AreaId = 6;
  due.Open_Clear_All_Stage_Star = 1;
  due.Open_Area_Mode = AreaIndex::raid;
  game.Touch("Adventure");
  game.Look("Map_Star", 2);
  // While the celebration runs the areas cannot be touched; they can again at its end.
  EXPECT_FALSE(game.Reachable("Story1/AreaButton"));
  game.Look("Map_LevelOpened", 4);
  ASSERT_TRUE(game.Reaches("KxGamePopup_TutorialStory")) << game.Top();
  game.Look("Map_ModeOpened", 1.5f);
  EXPECT_EQ(due.Open_Clear_All_Stage_AreaId, 0);
  game.BackTo(game.map);
  EXPECT_TRUE(game.Reachable("Story1/AreaButton"));

  Screens::PopUp("KxGamePopup_LevelUp");
  game.Settle();
  // An empty way touches nothing and just checks the screen on top and takes its picture.
  game.Go({}, "KxGamePopup_LevelUp");
  game.Touch("LvUpTourch");
  Screens::PopUp("KxGamePopup_Select_Dungeon");
  game.Settle();
  game.Go({}, "KxGamePopup_Select_Dungeon");
  game.Touch("KxGamePopup_Select_Dungeon/SelectButton");
  EXPECT_EQ(game.Top(), game.dungeons);
}

TEST_F(Walk, ABrokenOffBattleGoesOnForNothingOrIsGivenUp) {
  game.OpenMap();
  game.Touch({"Story1/AreaButton", "Stage4/SelectButton", "m_sStartBtn", "HelpersTab"});
  game.Touch(game.FreeHelper(false));
  game.Begin(100104);
  EXPECT_TRUE(PreLocalStatus::g_SelectStageInfo.bUseFriend);
  EXPECT_EQ(UserData::dFriendDatas->Datas.Count(), game.account.dFriendDatas->Datas.Count()) << "a stranger stays one";
  // Read after the start has been paid for, so that equality after the resumption shows that
  // nothing more was taken.
  const std::int32_t left = game.account.sTicketData->AP;
  // Opening the map restarts the client in the middle of the battle. The account still names the
  // stage, and the map asks whether to go on.
  game.OpenMap();
  EXPECT_EQ(game.Told(), ResManagerMessage::GetMsg(20332));
  game.Touch("OpTypedPopup/Yes");
  ASSERT_TRUE(game.AwaitBattle()) << game.Top();
  EXPECT_EQ(game.account.sTicketData->AP, left);

  // The resumed battle is broken off once more, this time to be given up. A stage number of 0 in
  // the account shows that the server has dropped it.
  game.OpenMap();
  game.Touch("OpTypedPopup/No");
  EXPECT_EQ(game.Top(), game.map);
  EXPECT_EQ(game.account.sLastBattleData->StageIndex, 0);
}

TEST_F(Walk, AnotherBattleAsksBeforeItTakesThePlaceOfABrokenOffOne) {
  game.OpenMap();
  game.Touch({"Story1/AreaButton", "Stage4/SelectButton", "m_sStartBtn"});
  game.Begin(100104);
  // Start and the lobby are used here instead of OpenMap, because the map would ask about the
  // broken-off battle before another could be chosen.
  game.Start();
  ASSERT_TRUE(game.BackToLobby());
  ModeScreens::OpenStart(100102, 0);
  game.Settle();
  game.Touch(game.startButton);
  EXPECT_EQ(game.Told(), ResManagerMessage::GetMsg("battle_given_up"));
  game.Look("Start_GivesUpAnother", 0.5f);
  // After No the old battle must still be there. Begin then touches the button again and answers
  // the same question with Yes, and now the new stage takes its place.
  game.Touch("OpTypedPopup/No");
  EXPECT_EQ(game.account.sLastBattleData->StageIndex, 100104);
  game.Begin(100102);
  EXPECT_EQ(game.account.sLastBattleData->StageIndex, 100102);
  game.Start();
}

/// Heroes are where the player has put them, in a battle that is begun again and on the next day.
TEST_F(Walk, ATeamStandsWhereItWasPut) {
  // Gives the player's units as HSN and tile number, such as " 12@3" for hero 12 on tile 3. Equal
  // texts mean the same heroes on the same tiles.
  const auto tiles = [] {
    std::string all;
    for (const PlayerBase* unit : PlayerManager::GetAllUnit())
      if (unit->m_bPlayerTeam) all += Format(" {0}@{1}", unit->m_nHSN, unit->m_sCurHex->m_nRespownNumber);
    return all;
  };
  const auto arrange = [this] {
    EXPECT_TRUE(game.PlayUntil([] { return RoadGame::Reachable("ArrangementManager/StartBtn"); }));
    game.Run(1);
  };
  // The tower's team gets a gap at index 1, so that places are also remembered with an empty slot
  // among them. A value of -1 leaves the team as it is.
  const struct {
    RoadGame::Way way;
    std::int32_t stage, emptyPlace;
  } places[] = {
      {{"Tower/AreaButton", "KxGamePopup_TowerStageMode/Normal", "KxGameScreen_TowerStageList/ButtonStart"}, 500113, 1},
      {{"Raid/AreaButton", "Water/AreaButton", "KxGameScreen_BossRaid_Dungeon/Start"}, 120101, -1}};
  for (const auto& [way, stage, emptyPlace] : places) {
    SCOPED_TRACE(stage);
    game.OpenMap();
    game.Touch(way);
    game.PickTeam();
    if (emptyPlace >= 0) {
      const auto& card = game.At<KxGamePopup_Start_Explore>(game.start)->listChoiceHero[std::size_t(emptyPlace)];
      // A tap on a filled place takes the hero out, so a place that is already empty is left
      // alone.
      if (card->heroShowData) game.Tap(card->object);
    }
    game.Begin(stage);
    arrange();
    const std::string drawn = tiles();
    UnitList mine = PlayerManager::GetAllUnit();
    // The foes are dropped from this copy of the list, so that the first two units in it are the
    // player's own.
    std::erase_if(mine, [](const PlayerBase* unit) { return !unit->m_bPlayerTeam; });
    for (const std::size_t i : {0, 1}) {
      const Vec2 face = TileTaps::FaceOf(*mine[i]);
      // Moves the pointer there, presses and lets go. Each state gets a step of its own, or the
      // game would not see a whole tap.
      for (const bool isHeld : {false, true, false}) {
        Input::FeedPointer(face, isHeld);
        game.Step();
      }
    }
    const std::string chosen = tiles();
    // If the taps had moved nobody, the later comparisons would prove nothing about the player's
    // choice.
    EXPECT_NE(chosen, drawn);
    game.Touch("ArrangementManager/StartBtn");
    game.Run(1);

    game.Start();
    game.Touch({"Adventure", "OpTypedPopup/Yes"});
    ASSERT_TRUE(game.AwaitBattle()) << game.Top();
    arrange();
    EXPECT_EQ(tiles(), chosen) << "begun again";
    // The battle is played to its end, if only to a defeat, so that no broken-off one is asked
    // about when the map opens the next day.
    game.Touch("ArrangementManager/StartBtn");
    game.Decide(ResultGame::End::Lost);
    game.Run(5);

    Clock::SetUtc(Account::Now() + 86400);
    game.OpenMap();
    game.Touch(way);
    game.PickTeam();
    game.Begin(stage);
    arrange();
    EXPECT_EQ(tiles(), chosen) << "the next day";
    // This battle is broken off and given up on the map, so that the next place in the table
    // begins without it.
    game.Start();
    game.Touch({"Adventure", "OpTypedPopup/No"});
  }
}

TEST_F(Walk, ActionPointsThatCameBackWithTimePayForABattle) {
  game.account.sTicketData->AP = 0;
  game.account.sTicketData->APGenTime = Account::Now();
  game.OpenMap();
  // Four recovery intervals pass after the account was set to 0 points. They bring just what this
  // stage costs, so 0 must be left after the start, in the account and in the client's copy alike.
  SetServerClock(Account::Now() + 4 * DataMain_Config::GetConfigInt("c_ap_recover"));
  game.Touch({"Story1/AreaButton", "Stage4/SelectButton", "m_sStartBtn"});
  game.Begin(100104);
  EXPECT_EQ(game.account.sTicketData->AP, 0);
  EXPECT_EQ(UserData::sTicketData->AP, 0);
  game.Start();
}

TEST_F(Walk, EachKindOfDungeonIsWonAndLeadsDeeper) {
  const struct {
    const char *door, *picture;
    std::int32_t stage;
  } kinds[] = {{"Runes/AreaButton", game.dungeons, 200101},
               {"Springs/AreaButton", "Springs", 400101},
               {"KxGameScreen_Area/Special", "Special", 900101},
               {"Rifts/AreaButton", "Rifts", 310101}};
  game.OpenMap();
  for (const auto& [door, picture, stage] : kinds) {
    SCOPED_TRACE(door);
    game.Touch({door, "KxGameScreen_DungeonList/ButtonStart"});
    EXPECT_FALSE(game.At(game.start)->Find("missionPanel")->Active()) << "stars, of which no result would tell";
    game.PickTeam();
    // Begin gives the action points that the account has lost, and each kind of dungeon takes 5.
    EXPECT_EQ(game.Begin(stage), 5);
    game.Win();
    ASSERT_TRUE(game.GoOnTo("StageList")) << game.Top();
    game.Touch("StageList");
    EXPECT_FALSE(game.At("rewardPanel")->Active()) << "its reward is paid once";
    // Cards count from 0, so 001 is the second stage, open since the win: after 200101 it must
    // select 200102.
    game.Touch("m_DungeonStageList/ItemCard_001/StartBtn");
    EXPECT_EQ(PreLocalStatus::g_SelectStageInfo.nStageIndex(), stage + 1);
    game.Look(picture, 1);
    ASSERT_NO_FATAL_FAILURE(game.BackTo(game.map));
  }
  game.Touch("Rifts/AreaButton");
  // The loop has entered this rift once. With a limit of 3, the button would end in (2/3).
  const std::int32_t tries = DataStage_AreaBase::Instance()->GetResource(30101)->excelData.rift_enter_count;
  EXPECT_THAT(game.TextOf("ButtonStartText"), testing::EndsWith(Format("({0}/{1})", tries - 1, tries)));
}

TEST_F(Walk, ASpecialDungeonIsOpenWhateverOtherRunsOfItAreListed) {
  Habit::Choose("eventRuns");
  game.OpenMap();
  game.Touch("KxGameScreen_Area/Special");
  EXPECT_THAT(game.TextOf("remainTime"), testing::HasSubstr(ResManagerMessage::GetMsg(StageMessage::endsIn)));
}

TEST_F(Walk, TheOpeningTimesOfSpecialDungeonsAreTold) {
  game.OpenMap();
  game.Touch({"KxGameScreen_Area/Special", "KxGameScreen_DungeonList/Info"});
  game.Look("Special_OpeningTimes", 1);
  std::vector<std::string> told;
  // Texts that are hidden do not count as told.
  for (const Text* text : game.At("KxGamePopup_BuffEvent")->FindAll<Text>(Search::ActiveOnly))
    told.push_back(text->GetText());
  for (const std::int32_t dungeon : {3090001, 3090007})
    EXPECT_THAT(told, testing::Contains(ResManagerMessage::GetMsg(dungeon)));
}

TEST_F(Walk, FromAFoundRiftToItsVisitorsAndAlarms) {
  Habits::closedRifts.TakeFirstWay();
  game.OpenMap();
  // A copy, since the list in the account changes later while the numbers of this rift are still
  // needed. It is the second in the list, so that arriving at it differs from the choice of the
  // first, which the map makes.
  const RiftDungeonData rift = *game.account.lRiftDungeonDatas->Datas[1];
  Screens::PopUp("KxGamePopup_OpenRiftDungeon",
                 Value::List{rift.AreaIndex, rift.FinderCSN, rift.FinderName, rift.RID, rift.RunoutTime});
  game.Run(3);
  game.Go({}, "KxGamePopup_OpenRiftDungeon");
  game.Touch("MoveBtn");
  EXPECT_EQ(game.Top(), game.dungeons);
  EXPECT_EQ(PreLocalStatus::g_SelectStageInfo.nRID, rift.RID);
  game.Peek({"KxGameScreen_DungeonList/Info"}, "KxGamePopup_RiftDungeonUserList");
  game.Go({"ButtonAlarm"}, "KxGamePopup_RiftDungeonAlarm");
  game.Touch("AllOff");
  EXPECT_EQ(game.account.dRiftDungeonAlarmDatas->GetData(rift.AreaIndex)->PushOn, 0);
  game.Back();
  Screens::AddScreen("KxGameScreen_RiftDungeon");
  game.Settle();
  game.Go({}, "KxGameScreen_RiftDungeon");
  game.Back();
  game.BackTo(game.map);
  game.Touch("Rifts/AreaButton");
  EXPECT_EQ(PreLocalStatus::g_SelectStageInfo.nRID, game.account.lRiftDungeonDatas->Datas[0]->RID);
  game.Touch("m_DungeonList/ItemCard_001/SelectButton");

  // The clock stands exactly at the end of the rift, and that second already counts as closed.
  Clock::SetUtc(rift.RunoutTime);
  game.Look("Rifts_RunOut", 1);
  EXPECT_EQ(game.Told(), ResManagerMessage::GetMsg(20500));
  EXPECT_FALSE(game.At<Button>("ButtonStart")->Interactable());
  game.BackTo(game.map);
  game.Touch("Rifts/AreaButton");
  EXPECT_TRUE(game.Reachable("KxGameScreen_DungeonList/ButtonStart")) << "others have found new ones";
}

TEST_F(Walk, TheTowerIsClimbedAndAClearedFloorIsFree) {
  game.OpenMap();
  game.Go({"Tower/AreaButton"}, "KxGamePopup_TowerStageMode");
  game.Go({"KxGamePopup_TowerStageMode/Normal"}, game.tower);
  game.Peek({"KxGameScreen_TowerStageList/Rewards"}, "KxGamePopup_TowerReward");
  game.Go({"ClearDeckButton"}, "KxGamePopup_TowerStageInfo", "TowerStageInfo_Teams");
  game.Touch("KxGamePopup_TowerStageInfo/ResultButton");
  EXPECT_EQ(game.Top(), "KxGamePopup_BattleReport_TypeA");
  game.BackTo(game.tower);
  game.Peek({"slotHeroSmall_1"}, "KxGamePopup_TowerStageInfo");
  Screens::PopUp("KxGamePopup_TowerStageClearDeck", UserData::lTowerStageClearDeckUserData.Get());
  game.Settle();
  game.Go({}, "KxGamePopup_TowerStageClearDeck");
  game.Back();

  game.Go({"KxGameScreen_TowerStageList/ButtonStart"}, game.start, "Start_Tower");
  game.PickTeam();
  EXPECT_EQ(game.Begin(500113), 3);
  game.Win();
  ASSERT_TRUE(game.GoOnTo(game.tower)) << game.Top();
  game.Settle();
  EXPECT_EQ(game.TextOf("TowerFloorText"), ResManagerMessage::GetMsg(91030, 14));

  EXPECT_FALSE(FindObject("rewardItemCard")->Find("cardCheck", Search::ActiveOnly));
  // Cards count from 0, so 012 is floor 13, the one just won. Climbing it again costs no action
  // points and leaves the account at floor 13.
  game.Touch("TowerStageCard_012/SelectButton");
  EXPECT_TRUE(FindObject("rewardItemCard")->Find("cardCheck", Search::ActiveOnly)) << "its reward is paid once";
  game.Touch("KxGameScreen_TowerStageList/ButtonStart");
  EXPECT_EQ(game.Begin(500113), 0);
  game.Win();
  ASSERT_TRUE(game.GoOnTo(game.tower)) << game.Top();
  EXPECT_EQ(game.account.sTowerStageData->nTowerNormalFloor, 13);
  // A new client would be asked about a battle that the server still holds open. Finding the map
  // on top shows that the end was reported.
  game.OpenMap();
  EXPECT_EQ(game.Top(), game.map) << "no result has told the server of its end";
}

TEST_F(Walk, WhoStandsInTheTowerWhenItsSeasonEndsClimbsInTheNextOne) {
  game.OpenMap();
  game.Touch({"Tower/AreaButton", "KxGamePopup_TowerStageMode/Normal"});
  const std::int32_t end = game.account.sTowerStageData->nNextResetTime;
  // One second after the end the season is being settled, and the button is dead. The next season
  // opens once c_arena_calculate_time has passed as well, which the second jump goes beyond by one
  // second.
  SetServerClock(end + 1);
  game.Look("Tower_SeasonOver", 1);
  EXPECT_FALSE(game.At<Button>("KxGameScreen_TowerStageList/ButtonStart")->Interactable());
  SetServerClock(end + DataMain_Config::GetConfigInt("c_arena_calculate_time") + 1);
  ASSERT_TRUE(game.Reaches("KxGamePopup_TowerStageMode")) << game.Top();
  game.Touch("KxGamePopup_TowerStageMode/Normal");
  EXPECT_EQ(game.TextOf("TowerFloorText"), ResManagerMessage::GetMsg(91030, 1));
  EXPECT_TRUE(game.At<Button>("KxGameScreen_TowerStageList/ButtonStart")->Interactable());
}

TEST_F(Walk, WhoWaitsInTheHardTowerIsToldWhenItsNextHalfBegins) {
  game.OpenMap();
  game.Touch({"Tower/AreaButton", "KxGamePopup_TowerStageMode/Hard"});
  ASSERT_EQ(game.Top(), game.tower);
  const std::int32_t end = game.account.sTowerStageData->nNextResetTime;
  // Goes past the end and the settling in one jump, while the tower's screen stays open.
  Clock::SetUtc(end + DataMain_Config::GetConfigInt("c_arena_calculate_time") + 1);
  EXPECT_TRUE(game.Reaches("KxGamePopup_TowerStageMode")) << game.Top();
}

TEST_F(Walk, TheHardTowerCountsEntriesAndPaysFloorsAndSeasons) {
  game.OpenMap();
  game.Go({"Tower/AreaButton", "KxGamePopup_TowerStageMode/Hard"}, game.tower, "HardTower");
  game.Peek({"RankButton"}, "KxGamePopup_TowerHardRank");
  game.Go({"KxGameScreen_TowerStageList/Rewards"}, "KxGamePopup_TowerHardReward");
  game.Go({"Season"}, "KxGamePopup_TowerHardReward", "SeasonRewards");
  game.Back();
  EXPECT_TRUE(FindObject("firstRewardNotice"));
  // The notice goes away when the reward of this floor has been taken, which the two checks below
  // look for on the tower's screen.
  game.Touch("TowerStageCard_004/RewardButton");
  game.BackTo(game.tower);
  EXPECT_FALSE(FindObject("firstRewardNotice"));
  EXPECT_FALSE(game.At("TowerStageCard_004/sSlotItemCard")->Active());

  game.Touch("KxGameScreen_TowerStageList/ButtonStart");
  game.PickTeam();
  game.Begin(500307);
  game.Win();
  ASSERT_TRUE(game.GoOnTo(game.tower)) << game.Top();
  game.Settle();
  EXPECT_EQ(game.TextOf("TowerFloorText"), ResManagerMessage::GetMsg(91030, 8));
  // One of ten entries has been used by the battle above.
  EXPECT_THAT(game.TextOf("ButtonStartText"), testing::EndsWith("(9/10)"));

  // Far enough for the season to end. The client must start again to be given the new floors and
  // the reward of the old season.
  Clock::SetUtc(Account::Now() + 17 * 86400);
  game.Start();
  EXPECT_EQ(game.account.sTowerStageData->nTowerHardFloor, 0);
  EXPECT_EQ(game.account.sTowerStageData->nTowerNormalFloor, 0);
  // Other windows may lie above the reward, so up to eight are closed before it is looked for.
  for (int tries = 0; tries < 8 && game.Top() != "KxGamePopup_TowerStageSeasonReward"; ++tries) game.Back();
  game.Go({}, "KxGamePopup_TowerStageSeasonReward");
}

/// The server tells the highest stage won: from the first one of a harder level on that is none of the first story's.
TEST_F(Walk, AChapterOfTheStoryClosesForWhoHasBegunAHarderLevel) {
  constexpr std::int32_t endOfChapter = 100406, firstHarder = 101101;
  // The chapters are cleared one by one because ForgetStoryFrom stops at the gaps between them.
  // The last call decides the highest stage, so the account names 101101 while stage 100406 is
  // still to be won.
  ForgetStoryFrom(endOfChapter, 100405);
  ForgetStoryFrom(100501, 100405);
  ForgetStoryFrom(100601, 100405);
  ForgetStoryFrom(100701, firstHarder);
  game.OpenMap();
  // The closing story belongs to the first win. The second win goes straight to the result.
  for (const bool isFirstWin : {true, false}) {
    ModeScreens::OpenStart(endOfChapter, 0);
    game.Settle();
    game.PickTeam();
    game.Begin(endOfChapter);
    game.Win();
    ASSERT_TRUE(game.Await([this] { return game.Top() == "KxGamePopup_Story" || game.Top() == game.result; }));
    EXPECT_EQ(game.Top() == "KxGamePopup_Story", isFirstWin);
    ASSERT_TRUE(game.GoOnTo("Home")) << game.Top();
    ASSERT_TRUE(game.BackToLobby()) << game.Top();
  }
}

TEST_F(Walk, ARaidIsResumedForNoSecondTicketAndPractisedForNone) {
  game.OpenMap();
  game.Go({"Raid/AreaButton"}, game.raids);
  game.Go({"KxGameScreen_BossRaid_Area/Rewards"}, "KxGamePopup_BossRaid_Reward");
  const Object* const second = game.At("SlotBossRaidRewardCard")->Parent()->Child(1);
  // Cuts off the x in front, so that "x3" becomes "3", which the text of the list must contain.
  const std::string rewards = second->Find("rewardCntText")->Get<Text>()->GetText().substr(1);  // x3
  game.Tap(second->Find("Reward"));
  game.Settle();
  EXPECT_THAT(game.At("KxGamePopup_BossRaid_RewardList/m_DescText")->Get<Text>()->GetText(),
              testing::HasSubstr(rewards));
  game.BackTo("KxGamePopup_BossRaid_Reward");
  game.Back();
  game.Go({"Water/AreaButton"}, game.raid);
  game.Go({"KxGameScreen_BossRaid_Dungeon/Details"}, "KxGamePopup_Bossraid_Dungeon_Info");
  game.Go({"Abilities"}, "KxGamePopup_Bossraid_Dungeon_Info", "RaidAbilities");
  game.Back();
  game.Go({"KxGameScreen_BossRaid_Dungeon/Start"}, game.start, "Start_Raid");
  game.PickTeam();
  game.Begin(120101);

  game.OpenMap();
  game.Touch("OpTypedPopup/Yes");
  ASSERT_TRUE(game.AwaitBattle()) << game.Top();
  game.Win();
  ASSERT_TRUE(game.GoOnTo(game.raid)) << game.Top();
  // The battle was begun, broken off and resumed, and the account has counted one entry.
  EXPECT_EQ(game.account.sCharacterData->EnterBossRaid, 1);
  const auto entries = UserData::dOnceQuestValueDatas->GetData("1401|0|0|0|0");
  EXPECT_TRUE(entries && entries->Count == 1) << "a quest counts the fights with the boss of the water";

  game.Touch("KxGameScreen_BossRaid_Dungeon/Start");
  const auto deck = [this] { return game.At<KxGamePopup_Start_Explore>(game.start)->nChoiceCount; };
  EXPECT_EQ(deck(), 0) << "each hero raids once a day";
  game.Touch("PracticeBtn");
  EXPECT_EQ(game.Told(), ResManagerMessage::GetMsg(93620));
  game.PickTeam();
  // Forgets the earlier requests, among them the real raid's start. The practice must then begin
  // without such a request.
  game.server.TakeRequests();
  game.Begin(120101);
  EXPECT_THAT(game.server.TakeRequests(), testing::Not(testing::Contains(PacketProtocol::CI_BossRaidStartDungeon)));
  game.Win();
  ASSERT_TRUE(game.GoOnTo(game.raid)) << game.Top();

  game.Go({"KxGameScreen_BossRaid_Dungeon/Ranking"}, "KxGamePopup_BossRaid_Ranking");
  game.Go({"Own"}, "KxGamePopup_BossRaid_Ranking", "RaidRanking_Own");
  game.Touch({"Search", "ui_InputField"});
  EXPECT_EQ(game.TextOf("emptyPanelText"), ResManagerMessage::GetMsg(21699));
  game.Type("Dagny");
  game.Go({"Find"}, "KxGamePopup_BossRaid_Ranking", "RaidRanking_Found");
  EXPECT_EQ(game.TextOf("userName"), "Dagny");
  game.BackTo(game.map);
}

TEST_F(Walk, ARaidBegunAnewGivesUpTheBrokenOffOneOnlyWhenToldTo) {
  constexpr std::int32_t raid = 120101;
  game.OpenMap();
  // In the first round nothing is broken off, so no such question may come. The second finds the
  // raid that the first one left, and beginning anew counts as another entry.
  for (const std::int32_t entries : {1, 2}) {
    ModeScreens::OpenStart(raid, 0);
    game.Settle();
    game.PickTeam();
    game.Touch(game.startButton);
    std::string asked;
    // Answers each dialog with Yes and keeps the text of the last one, so the question about
    // giving up must come after any others.
    for (; game.Top() == game.dialog; game.Touch("OpTypedPopup/Yes")) asked = game.Told();
    EXPECT_EQ(asked == ResManagerMessage::GetMsg("battle_given_up"), entries == 2);
    ASSERT_TRUE(game.AwaitBattle()) << game.Top();
    EXPECT_EQ(game.account.sCharacterData->EnterBossRaid, entries);
    game.Start();
    ASSERT_TRUE(game.BackToLobby());
  }
}

TEST_F(Walk, APracticeLeavesABrokenOffRaidToBeResumed) {
  constexpr std::int32_t brokenOff = 120101, otherBoss = 120201;
  game.OpenMap();
  ModeScreens::OpenStart(brokenOff, 0);
  game.Settle();
  game.PickTeam();
  game.Begin(brokenOff);
  game.Start();
  ASSERT_TRUE(game.BackToLobby());
  // Practises against another boss first and then against the very one whose raid is broken off,
  // since neither may touch that raid.
  for (const std::int32_t practised : {otherBoss, brokenOff}) {
    ModeScreens::OpenStart(practised, 0);
    game.Settle();
    // The choice of practice may still be set from the round before, and another touch could
    // switch it off.
    if (!PreLocalStatus::g_SelectStageInfo.bPracticeGame) game.Touch("PracticeBtn");
    game.PickTeam();
    game.Touch(game.startButton);
    for (; game.Top() == game.dialog; game.Touch("OpTypedPopup/Yes"))
      EXPECT_NE(game.Told(), ResManagerMessage::GetMsg("battle_given_up"));
    ASSERT_TRUE(game.AwaitBattle()) << game.Top();
    game.Win();
    ASSERT_TRUE(game.GoOnTo(game.raid)) << game.Top();
    for (int tries = 0; tries < 5 && game.Top() != game.dialog; ++tries) game.Back();
    EXPECT_EQ(game.Told(), ResManagerMessage::GetMsg(20332)) << practised;
    // The first time the question is left by the back key, neither yes nor no, so that the raid
    // stays open for the second round. The last time it is kept on top for the Yes below.
    if (practised == otherBoss) game.Back();
  }
  game.Touch("OpTypedPopup/Yes");
  ASSERT_TRUE(game.AwaitBattle()) << game.Top();
  EXPECT_EQ(PreLocalStatus::g_SelectStageInfo.nStageIndex(), brokenOff);
  // The resumed raid is still the first entry; neither practice has added to it.
  EXPECT_EQ(game.account.sCharacterData->EnterBossRaid, 1);
  game.Start();
}

TEST_F(Walk, TheArenaIsFoughtAndLeft) {
  game.OpenMap();
  game.Touch("Arena/AreaButton");
  // Goes back through whatever lies above the arena's lobby, and fails if that screen is not
  // below.
  game.BackTo("KxGameScreen_Arena_DefenseLobby");
  game.Touch("KxGameScreen_Arena_DefenseLobby/Fight");
  game.BackTo("KxGameScreen_Arena_ExploreStage");
  game.Go({"buttonEnter"}, game.start, "Start_Arena");
  game.Begin(600100);
  // The client restarts in the middle of the fight. Unlike with a story stage, the map must come
  // up without a question.
  game.OpenMap();
  EXPECT_EQ(game.Top(), game.map) << "such a fight isn't offered again";
  game.Touch("Arena/AreaButton");
  game.BackTo("KxGameScreen_Arena_DefenseLobby");
  game.Touch("KxGameScreen_Arena_DefenseLobby/Fight");
  game.BackTo("KxGameScreen_Arena_ExploreStage");
  game.Touch("buttonEnter");
  game.Begin(600100);
  game.Win();
  ASSERT_TRUE(game.GoOnTo("KxGameScreen_Arena_ExploreStage")) << game.Top();
  game.BackTo(game.map);
}
}  // namespace
