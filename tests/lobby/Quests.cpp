/*
 * Plays through quests, guides, timed offers and missions by touch, and compares what the client
 * shows and holds with the account on the server's side. Tests that need a special state prepare
 * game.account before Enter, because the login is what brings it into the client's records.
 * Calling Enter or game.Start again within a test is a new login, which shows what the server has
 * counted and kept by itself. The last test needs no screen and checks the formula for a hero's
 * worth on a mission.
 */
#include <gtest/gtest.h>

#include "battle/results/ResultTest.h"
#include "cards/hero/HeroItemList.h"
#include "cards/quest/SlotQuestCard.h"
#include "data/general/DataMain_Config.h"
#include "data/general/DataMain_PlayerLv.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/quest/DataQuest_Achievement.h"
#include "data/quest/DataQuest_Request_List.h"
#include "data/quest/QuestType.h"
#include "data/stage/Unlocks.h"
#include "lobby/missions/RequestRules.h"
#include "net/records/HeroShowData.h"
#include "net/records/Heroes.h"
#include "net/records/Missions.h"
#include "net/records/Quests.h"
#include "net/records/ServerEvents.h"
#include "net/records/Shop.h"
#include "net/records/StageProgress.h"
#include "net/requests/QuestCount.h"
#include "net/session/Selection.h"
#include "standin/world/Errands.h"
#include "standin/world/EventCalendar.h"
#include "standin/world/QuestLedger.h"
#include "support/TableFile.h"
#include "ui/stack/Screens.h"

class QuestScreens : public testing::Test {
 protected:
  using UserData = NetworkModule::UserData;
  void Enter() {
    game.Start();
    ASSERT_TRUE(game.BackToLobby());
  }
  // Goes back at most five times, since more than one popup may lie above the screen, and not at
  // all if the screen is on top already. If it still isn't reached, the check fails.
  void CloseRewardAbove(const std::string& screen) {
    game.Run(2);
    for (int tries = 0; tries < 5 && game.Top() != screen; ++tries) game.Back();
    ASSERT_EQ(game.Top(), screen);
  }
  // Null if no active card shows the quest. TouchOnCard uses the result at once, so the page with
  // the quest has to be open before.
  static Ref<Object> CardOf(std::int32_t quest) {
    for (SlotQuestCard* card : FindAllInScenes<SlotQuestCard>())
      if (card->QuestIndex() == quest && card->object->ActiveInHierarchy()) return card->object;
    return nullptr;
  }
  void TouchOnCard(std::int32_t quest, const char* button) {
    Object* const found = CardOf(quest)->Find(button);
    ASSERT_TRUE(game.Await([&] { return GameHarness::IsReachable(found); }, 10)) << quest << " " << button;
    game.Tap(found);
    game.Settle();
  }
  /// The board shows missions in the order in which the server lists them.
  static std::string MissionOf(std::int32_t slot, const char* button = "SlotBG") {
    const auto& missions = UserData::dRequestMissionDatas->Datas;
    // Counts the entries in front of the slot. If the server lists slots 3, 1, 2, slot 1 has one
    // before it and becomes Mission2. A slot that isn't listed gives a number one past the last.
    std::int32_t place = 0;
    while (place < missions.Count() && missions.At(place).first != slot) ++place;
    return Format("Mission{0}/{1}", place + 1, button);
  }
  // Read from the quest table, so the tests follow when its numbers change.
  static std::int32_t RewardOf(std::int32_t quest) {
    return DataQuest_Achievement::Instance()->GetResource(quest)->excelData.count;
  }
  static std::int32_t RequireOf(std::int32_t quest) {
    return DataQuest_Achievement::Instance()->GetResource(quest)->excelData.require;
  }
  /// Of those that can be touched.
  void ChooseHeroes(std::size_t count) {
    // The cards are gathered before the first tap, because a tap may change the tree that is being
    // walked. The walk ends once enough are found; if fewer can be reached, fewer are tapped.
    std::vector<SlotHeroCard*> cards;
    WalkScenes(Search::ActiveOnly, [&](Object* at) {
      if (at->Get<SlotHeroCard>() && at->FindUp<HeroItemList>() && GameHarness::IsReachable(at))
        cards.push_back(at->Get<SlotHeroCard>());
      return cards.size() < count;
    });
    for (SlotHeroCard* card : cards) game.Tap(card->object);
  }
  ResultGame game;
};

TEST_F(QuestScreens, AQuestIsPlayedAnnouncedClaimedAndStaysSoAfterALogin) {
  constexpr std::int32_t threeGifts = 1004;
  const auto hasDot = [] { return FindObject("Daily")->Find("RedDot")->ActiveInHierarchy(); };
  Enter();
  game.Touch({"Offers/Quests", "KxGameScreen_Quest/Daily"});
  EXPECT_FALSE(hasDot());
  game.Drag("m_scrollView", {0, 60});
  game.Settle();
  TouchOnCard(threeGifts, "ShortcutButton");
  game.Touch("uiFrind_ButtonAll");
  const std::string text = ResManagerMessage::GetMsg("quest_1101", RequireOf(threeGifts));
  const auto isAnnounced = [&text] {
    const Object* const card = FindObject("SlotQuestAlarmCard");
    return card && card->Find<Text>("m_DescText")->GetText() == text;
  };
  constexpr std::int32_t firstLantern = 510;
  // The gifts are sent already, but the announcement has to wait for the story: none may come
  // within 6 seconds, and one must come after the story is closed.
  Screens::PopUp("KxGamePopup_Story", Value::List{firstLantern, false, nullptr, 0});
  game.Settle();
  EXPECT_FALSE(game.Await(isAnnounced, 6)) << "above a story";
  game.Back();
  EXPECT_TRUE(game.Await(isAnnounced, 20));
  game.Run(0.6f);
  game.Picture("UIQuestAlarm");
  EXPECT_FALSE(GameHarness::Reachable("UIQuestAlarm/m_ListPanel")) << "touches go through";

  Enter();  // the server has counted too
  game.Touch({"Offers/Quests", "KxGameScreen_Quest/Daily"});
  game.Picture("KxGameScreen_Quest");
  EXPECT_TRUE(hasDot());
  // Read before the claim, so that the difference afterwards is the reward alone.
  const std::int32_t points = game.account.Amount(_tagITEMID::FRIENDPOINT);
  TouchOnCard(threeGifts, "RecieveButton");
  CloseRewardAbove("KxGameScreen_Quest");
  EXPECT_EQ(game.account.Amount(_tagITEMID::FRIENDPOINT), points + RewardOf(threeGifts));
  EXPECT_FALSE(hasDot());

  Enter();
  EXPECT_TRUE(UserData::dDailyQuestDatas->GetData(threeGifts));
  EXPECT_EQ(Net::CounterOf(*UserData::dDailyQuestValueDatas, "800|0|0|0|0")->Count, 1);
}

TEST_F(QuestScreens, TellWhatOpensALockedPlaceAndStay) {
  constexpr std::int32_t threeArenaFights = 1003;
  // Removed before the login, so that the client finds the arena locked from the start.
  game.account.dStageClearGrades->Datas.Remove(StageThatOpens(Unlock::Arena));
  Enter();
  game.Touch({"Offers/Quests", "KxGameScreen_Quest/Daily"});
  TouchOnCard(threeArenaFights, "ShortcutButton");
  EXPECT_EQ(game.Top(), "OpTypedPopup");
  game.Picture("OpTypedPopup_LockedQuest");
  game.Back();
  EXPECT_EQ(game.Top(), "KxGameScreen_Quest");
}

TEST_F(QuestScreens, BattlesCountOnBothSidesAndTheirResultNamesTheMainQuest) {
  constexpr std::int32_t storyStage = 100705;
  for (const auto event : {_tagGMEVENT_TYPE::EVENTPAGE_SILVER, _tagGMEVENT_TYPE::EVENTPAGE_RUNARTHUR})
    EventCalendar::SwitchOn(game.account, event);
  Enter();
  game.Fight(storyStage);
  ASSERT_TRUE(game.GoOnTo("WinReDryButton"));
  game.Look("SlotMainQuestQuick_Result");
  game.Touch("KxGamePopup_BattleResult/SlotMainQuestQuick/m_PanelBG");
  EXPECT_EQ(game.Top(), "KxGameScreen_MainQuest");
  EXPECT_FALSE(GameHarness::Reachable("KxGameScreen_MainQuest/ShortcutButton"));
  game.Back();
  EXPECT_EQ(game.Top(), ResultGame::result);

  EXPECT_EQ(Net::CounterOf(*UserData::dDailyQuestValueDatas, "210|0|0|0|0")->Count, 1);
  // Compares the client's count for each row with the one the ledger works out from the account,
  // so a battle that is counted on one side only shows up here with the row's index.
  for (const auto& [index, row] : DataQuest_Achievement::Instance()->GetResEnumerator())
    if (_tagQUESTTYPE(row->excelData.type) != _tagQUESTTYPE::STAGE_QUEST)  // the client counts stars by itself
      EXPECT_EQ(Net::CounterOf(Net::ProgressOf(row->excelData.type).values, row->valueKey)->Count,
                QuestLedger::CounterOf(game.account, *row).Count)
          << index;
}

TEST_F(QuestScreens, ExperienceFromAQuestBringsALevelAndItsActionPoints) {
  constexpr std::int32_t tenArenaFights = 2019;
  // Ten fights are entered in the ledger before the login, so the quest can be claimed without a
  // battle.
  QuestLedger::Count(game.account, _tagQUESTCATEGORY::PVP_ENTER_TOTAL, 0, 10);
  Enter();
  const std::int32_t before = game.account.Amount(_tagITEMID::AP);
  game.Touch({"Offers/Quests", "KxGameScreen_Quest/Once"});
  TouchOnCard(tenArenaFights, "RecieveButton");
  EXPECT_EQ(game.Top(), "KxGamePopup_LevelUp");
  EXPECT_GT(game.account.Amount(_tagITEMID::AP), before);
  EXPECT_EQ(UserData::sTicketData->AP, game.account.Amount(_tagITEMID::AP));
}

TEST_F(QuestScreens, ChallengesAreChangedForNothingThenForCrystalsAndClaimed) {
  const auto tuning = [](const char* key) { return DataMain_Config::GetConfigInt(key); };
  // One below the limit leaves a single free change: the first pass costs 0, the second the price
  // from the configuration. As the first takes nothing, both passes can be measured from the same
  // crystals.
  game.account.sCharacterData->ChallengeMissionChangeCount = tuning("c_challenge_mission_refresh") - 1;
  Enter();
  game.Touch({"Offers/Quests", "KxGameScreen_Quest/Challenge"});
  const std::int32_t crystals = game.account.Amount(_tagITEMID::GEM);
  for (const auto& [quest, price] : {std::pair{8001, 0}, {8004, tuning("c_challenge_mission_refresh_cost")}}) {
    TouchOnCard(quest, "Refresh");
    game.Touch("OpTypedPopup/Yes");
    EXPECT_EQ(game.account.Amount(_tagITEMID::GEM), crystals - price);
    EXPECT_EQ(UserData::myUserInfo->MyPoint_Cash(), crystals - price);
  }

  QuestLedger::Count(game.account, _tagQUESTCATEGORY::TOWER_ENTER_TOTAL, 0, 3);
  Enter();
  game.Touch({"Offers/Quests", "KxGameScreen_Quest/Challenge"});
  TouchOnCard(8005, "RecieveButton");
  CloseRewardAbove("KxGameScreen_Quest");
  EXPECT_GT(game.account.dChallengeMissionDatas->GetDataByQuestIndex(8005)->nCompleteDate, 0);
  EXPECT_FALSE(FindObject("KxGameScreen_Quest")->Find("Challenge")->Find("RedDot")->ActiveInHierarchy());
  game.Picture("KxGameScreen_Quest_Challenges");
}

TEST_F(QuestScreens, TheRaidsQuestsAreScrolledToAndTheGuildsAreListed) {
  Enter();
  // Both selections are made before the screen is added, so that it opens on the right page. It
  // must then scroll by itself, as the test touches nothing before it looks for quest 2021.
  Selection::m_bIsBossRaid = true;
  Selection::m_SelectQuestType = std::int32_t(_tagQUESTTYPE::ONCE_QUEST);
  Screens::AddScreen("KxGameScreen_Quest");
  game.Settle();
  game.Picture("KxGameScreen_Quest_Raids");
  EXPECT_TRUE(GameHarness::IsReachable(CardOf(2021)->Find("slotItemCard")));
  game.Touch("KxGameScreen_Quest/Guild");
  game.Picture("KxGameScreen_Quest_NoGuild");
  ASSERT_TRUE(game.BackToLobby());

  game.Touch({"ui_FootGuildBtn", "KxGameScreen_GuildJoin/Find", "uiFrind_InputField"});
  game.Type("Silver Oaks");
  game.Touch({"KxGameScreen_Guild_Enlist/Search", "ItemCard_000/buttonJoin0", "OpTypedPopup/Yes"});
  ASSERT_TRUE(game.BackToLobby());
  game.Touch({"Offers/Quests", "KxGameScreen_Quest/Guild"});
  game.Picture("KxGameScreen_Quest_Guild");
  EXPECT_TRUE(CardOf(5002));
  ASSERT_TRUE(game.BackToLobby());
  // Empties the client's counters, so that no reward draws the screen to another page and it opens
  // on the guild's, which was used last.
  for (QuestValueDatas* counters : {&*UserData::dDailyQuestValueDatas, &*UserData::dOnceQuestValueDatas})
    counters->Datas.Clear();
  game.Touch("Offers/Quests");
  EXPECT_TRUE(CardOf(5002)) << "where no reward waits, it opens as it was left";
}

TEST_F(QuestScreens, TimedOffersOutliveALoginAndAreNotMadeAnew) {
  constexpr std::int32_t levelPackage = 1000, fiveStarHero = 9437;
  // One point short of the table's entry for 10, so that the experience from the fight raises the
  // level and brings the package.
  game.account.sCharacterData->PlayerExp = DataMain_PlayerLv::Instance()->GetResource(10)->excelData.Exp - 1;
  Enter();
  game.Fight(100705);
  ASSERT_TRUE(game.GoOnTo("WinReDryButton"));
  game.account.AddHero(fiveStarHero, 5);
  const std::int32_t awakening =
      FirstOfferOf(DataHero_HeroBase::Instance()->GetResource(fiveStarHero)->excelData.elenemt);
  const std::int32_t end = UserData::dShopBuyDatas->GetData(levelPackage)->nExpireTime;
  // An hour passes before the second login. An offer made anew would end about 3600 seconds later,
  // far outside the 60 allowed below.
  Clock::SetUtc(Clock::UtcSeconds() + 3600);
  game.Start();
  EXPECT_EQ(game.Top(), GameHarness::lobby) << "announced again";
  EXPECT_NEAR(UserData::dShopBuyDatas->GetData(levelPackage)->nExpireTime, end, 60);
  EXPECT_TRUE(UserData::dShopBuyDatas->GetData(awakening));
}

TEST_F(QuestScreens, GuidesAndChallengesAreReachedAndUsed) {
  QuestLedger::Count(game.account, _tagQUESTCATEGORY::RUNE_UPGRADE_TOTAL, 0, 3);
  QuestLedger::Count(game.account, _tagQUESTCATEGORY::HERO_GACHA);
  Enter();
  game.Touch("Offers/Quests");
  game.Touch("KxGameScreen_Quest/Guide");
  game.Picture("KxGameScreen_Quest_Guides");
  game.Touch("Guide2");
  game.Picture("KxGamePopup_Guide");
  game.Touch("KxGamePopup_Guide/m_RecieveButton");
  CloseRewardAbove("KxGamePopup_Guide");
  EXPECT_TRUE(UserData::dOnceQuestDatas->GetData(4101));
  game.Back();

  game.Touch("KxGameScreen_Quest/Once");
  game.Picture("KxGameScreen_Quest_Once");
  ASSERT_TRUE(game.BackToLobby());

  game.Touch("SlotMainQuestQuick/m_PanelBG");
  game.Picture("KxGameScreen_MainQuest");
  EXPECT_FALSE(GameHarness::Reachable("m_RewardButton"));
  // The order matters: the reward of the step can't be reached, as checked above, before the two
  // quests are claimed.
  for (const char* button :
       {"SlotMainQuestSlot_004001/RecieveButton", "SlotMainQuestSlot_004011/RecieveButton", "m_RewardButton"}) {
    game.Touch(button);
    CloseRewardAbove("KxGameScreen_MainQuest");
  }
  EXPECT_EQ(UserData::sCharacterData->MainQuestStep, 1);
  game.Touch("Step3");
  game.Picture("KxGameScreen_MainQuest_Hero");
}

TEST_F(QuestScreens, APartyIsSentOnAMissionAndComesBack) {
  Enter();
  game.Touch({"ui_RequestButton", MissionOf(1), "KxGamePopup_RequestDeck/Start"});
  ASSERT_EQ(game.Top(), "KxGamePopup_RequestDeck");  // nobody was chosen
  ChooseHeroes(4);                                   // one more than the mission takes
  game.Touch("Member2");
  game.Picture("KxGamePopup_RequestDeck");
  game.Touch("KxGamePopup_RequestDeck/Start");
  const auto party = UserData::dRequestMissionDatas->GetData(1)->aSlotHero;
  EXPECT_EQ(std::ranges::count(party, 0), 4);
  game.Picture("KxGamePopup_Request");

  const std::int32_t soon = Account::Now() + 1;
  // The client and the account each keep a time, so both are moved; otherwise one of them would
  // hold the mission to be still under way. One second ahead, it is over after the two seconds run
  // below.
  UserData::dRequestMissionDatas->GetData(1)->nCompleteTime =
      game.account.dRequestMissionDatas->GetData(1)->nCompleteTime = soon;
  game.Run(2);
  game.Touch(MissionOf(1));
  game.Run(1.5f);
  game.Picture("KxGamePopup_RequestResult");
  game.Touch("KxGamePopup_RequestResult/Done");
  EXPECT_EQ(game.Top(), "KxGamePopup_Request");
  EXPECT_EQ(UserData::dHeroDatas->GetData(party[0])->RequestMissionStatus, 0);
  EXPECT_EQ(UserData::dRequestMissionDatas->GetData(1)->nCompleteTime, 0);
}

TEST_F(QuestScreens, WhoIsAwayOnAMissionIsNotSold) {
  const std::int32_t away = game.account.AddHero(1003, 1)->HSN;
  // Scrolls to the hero first, as his card may be out of view. The number is padded to three
  // digits, so place 7 is HeroItem_007.
  const auto touchHimIn = [&](const std::string& screen) {
    HeroItemList* const list = game.At(screen)->Find<HeroItemList>();
    const std::int32_t place = list->FindListed(away)->slotSeqNo;
    list->TutorialMoveScroll(place);
    game.Run(1);
    game.Touch(Format("{0}/HeroItem_{1:D3}", screen, place));
  };
  Enter();
  game.Touch({"KxGameScreen02/Heroes", "Left_Panel/Requests", MissionOf(1)});
  touchHimIn("KxGamePopup_RequestDeck");
  game.Touch("KxGamePopup_RequestDeck/Start");
  ASSERT_GT(UserData::dHeroDatas->GetData(away)->RequestMissionStatus, 0);
  game.Back();
  game.Touch("Right_Panel/Sell");
  touchHimIn("KxGameScreen_HeroList");
  EXPECT_EQ(game.TextOf("SellCount"), "0/10");
}

TEST_F(QuestScreens, RewardsThatAreAllTakenAreNotUnderWay) {
  // Marked as taken before the login. The Once page then shows message 20396, while the Daily page
  // still shows the one for quests under way.
  for (const std::int32_t milestone : {2101, 2102, 2103}) {
    const auto taken = Make<QuestData>();
    taken->QuestIndex = milestone;
    game.account.dOnceQuestDatas->SetData(taken);
  }
  Enter();
  game.Touch({"Offers/Quests", "KxGameScreen_Quest/Once"});
  EXPECT_EQ(game.TextOf("m_ProgressButton"), ResManagerMessage::GetMsg(20396));
  game.Touch("KxGameScreen_Quest/Daily");
  EXPECT_EQ(game.TextOf("m_ProgressButton"), ResManagerMessage::GetMsg("guild_under_way"));
}

TEST_F(QuestScreens, TheClerkCallsNoMissionUrgentThatIsLocked) {
  Enter();
  game.Touch("ui_RequestButton");
  // The mission in slot 5 must still have time on its clock; otherwise the clerk might stay silent
  // about it for that reason, and the loop would prove nothing.
  ASSERT_GT(game.account.dRequestMissionDatas->GetData(5)->nAutoResetTime, Account::Now());
  for (int line = 0; line < 8; ++line) {
    game.Touch("KxGamePopup_Request/Clerk");
    game.Run(0.5f);
    EXPECT_NE(game.TextOf("m_BalloonText"), ResManagerMessage::GetMsg(4031003));
  }
}

TEST_F(QuestScreens, MissionsAreRenewedCalledBackRunOutAndBringRunes) {
  // The account's own records, not the client's, so the checks on board show what the server has
  // done.
  const auto& board = *game.account.dRequestMissionDatas;
  Enter();
  const std::int32_t crystals = game.account.Amount(_tagITEMID::GEM);
  game.Touch({"ui_RequestButton", MissionOf(2)});
  ChooseHeroes(3);
  game.Run(0.5f);
  const std::string chance = game.TextOf("SpeciaRateText");
  game.Touch({"KxGamePopup_RequestDeck/Start", MissionOf(2)});
  game.Picture("KxGamePopup_RequestDeck_Away");
  EXPECT_EQ(game.TextOf("SpeciaRateText"), chance) << "the server's is that of the preview";
  game.Touch({"KxGamePopup_RequestDeck/Start", "OpTypedPopup/Yes"});
  EXPECT_EQ(board.GetRequestMissionRunningPartyCount(), 0);

  // The first renewal is free and the second costs the configured price. crystals was read once
  // before, so both are compared with the same start.
  for (const std::int32_t price : {0, DataMain_Config::GetConfigInt("c_request_refresh_cost")}) {
    const std::int32_t before = board.GetData(1)->nRequestIndex;
    game.Touch({"KxGamePopup_Request/Refresh", "OpTypedPopup/Yes"});
    EXPECT_NE(board.GetData(1)->nRequestIndex, before);
    EXPECT_EQ(game.account.Amount(_tagITEMID::GEM), crystals - price);
  }

  constexpr std::int32_t urgent = 5, withRune = 7, ofBook = 4;
  // Puts a chosen mission in each of the five slots. The wanted number is first cleared from the
  // other slots, so that the board doesn't hold it twice; then PostMission is repeated until it
  // comes up.
  for (const auto& [slot, wanted] : {std::pair{4, 1}, {5, 2}, {1, urgent}, {2, withRune}, {3, ofBook}}) {
    for (const auto& [other, mission] : board.Datas)
      if (other != slot && mission->nRequestIndex == wanted) mission->nRequestIndex = 0;
    while (Errands::PostMission(game.account, slot).nRequestIndex != wanted) {
    }
  }
  // Makes slot 2 a mission that is over by the next login, with a hero on it and the rate for the
  // big reward at 100, so that the rune doesn't depend on luck.
  RequestMissionData& away = *board.GetData(2);
  away.aSlotHero[0] = game.account.sCharacterData->DefenderHero;
  away.nCompleteTime = Account::Now();
  away.nGetBigRaewardRate = 100;
  Enter();
  game.Touch({"ui_RequestButton", MissionOf(3)});
  game.Picture("KxGamePopup_RequestDeck_Book");
  game.Touch("bonusHelp");
  EXPECT_EQ(game.Top(), "KxGamePopup_HeroList");
  CloseRewardAbove("KxGamePopup_Request");
  game.Picture("KxGamePopup_Request_Urgent");
  game.Touch(MissionOf(2));
  EXPECT_TRUE(game.Await([&] { return game.IsOpen("KxGamePopup_GetRewardRuneItem"); }, 3));
  CloseRewardAbove("KxGamePopup_Request");

  // Five seconds past the reset time of slot 1, so that its mission has run out and can be
  // renewed.
  Clock::SetUtc(board.GetData(1)->nAutoResetTime + 5);
  game.Touch(MissionOf(1, "Renew"));
  EXPECT_NE(board.GetData(1)->nRequestIndex, urgent);
}

TEST_F(QuestScreens, AHeroAddsToAMissionByLevelBonusAndElement) {
  // The test brings its own numbers, so that the results below don't hang on the game's
  // configuration.
  const ConfigValues tuning{{"c_request_fomula_basic", 20},        {"c_request_fomula_lv_same", 5},
                            {"c_request_fomula_lv_high", 1},       {"c_request_fomula_lv_low", 1},
                            {"c_request_fomula_lv_minimum", 10},   {"c_request_fomula_bonus_hero", 20},
                            {"c_request_fomula_element_equal", 1}, {"c_request_fomula_element_good", 1.2},
                            {"c_request_fomulaEXP_basic", 100},    {"c_request_fomulaEXP_lv_high", 2}};
  const auto row = Make<DataQuest_Request_ListRow>();
  RequestMissionData mission;
  mission.sRequestBaseData = row;
  mission.nRequestLv = 30;
  row->excelData.slot_correction = 1;
  HeroData hero;
  hero.HeroID = 1001;
  // The mission's level is 30. A hero of 30 gives 20 + 5 = 25, one of 37 gives 20 + 7 = 27, and at
  // level 1 the 20 - 29 is raised to the minimum of 10. With 1001 as the bonus, level 31 gives (20
  // + 1 + 20) * 1.2 = 49.2, cut to 49; with 1002 the hero gets no bonus and stays at 25. Type 99
  // uses the EXP values: 100 - 10 * 2 = 80 at level 40, and the full 100 at level 1.
  const struct {
    std::int32_t level, bonusType, bonusID, value;
  } cases[] = {{30, 0, 0, 25},    {37, 0, 0, 27},  {1, 0, 0, 10},  {31, 3, 1001, 49},
               {30, 3, 1002, 25}, {40, 99, 0, 80}, {1, 99, 0, 100}};
  for (const auto& one : cases) {
    hero.Level = one.level;
    row->excelData.bonus_type = one.bonusType;
    mission.aBonusDeckID[0] = one.bonusID;
    EXPECT_EQ(RequestRules::HeroValue(mission, hero), one.value) << one.level << " " << one.bonusType;
  }
}
