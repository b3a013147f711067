/*
 * Opens event pages and checks that they draw, pay, move on and vanish when their time is up.
 * Where a test needs running events or progress, it sets them in game.account before the start, so
 * that the login brings them to the client's UserData, and then works by pointer or by request.
 * Event kinds and page numbers are separate numberings, so a page needs its own kind switched on.
 * Tests that let an event end move either the clock or the end date.
 */
#include <utility>

#include "EventsTest.h"
#include "core/UtilEventManager.h"
#include "core/time/ServerTime.h"
#include "engine/base/Clock.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Toggle.h"
#include "events/common/EventQuest.h"
#include "events/pass/SeasonPass.h"
#include "events/popups/SlotBuffEventCard.h"
#include "net/records/Account.h"
#include "net/records/HeroShowData.h"
#include "net/records/Heroes.h"
#include "net/records/MiniGames.h"
#include "net/records/Quests.h"
#include "net/requests/Hero.h"
#include "net/requests/Quest.h"
#include "net/requests/events/EventDots.h"
#include "net/requests/events/EventPages.h"
#include "net/requests/events/EventReward.h"
#include "net/session/UserData.h"
#include "standin/world/QuestLedger.h"

using NetworkModule::UserData;

TEST_F(Events, EveryPageIsDrawn) {
  using enum _tagEVENT_TYPE;
  // These are event kinds, not pages: page 12, for one, hangs on kind 9.
  for (std::int32_t kind : {8, 9, 10, 13, 14, 17, 19, 20, 21, 23, 24, 25, 26, 31, 32, 40, 52, 54, 60, 75})
    EventCalendar::SwitchOn(game.account, Kind(kind));
  game.account.sCharacterData->RegDate -= 20 * secondsPerDay;
  game.account.sCharacterData->WelcomBackEventExpireTime = Account::Now() + secondsPerDay;
  for (const auto& [quest, count] : {std::pair{80473, 65},
                                     {80484, 12},
                                     {80480, 7},
                                     {80493, 120000},
                                     {80513, 45},
                                     {79590, 3},
                                     {79600, 7},
                                     {80522, 4},
                                     {80340, 4},
                                     {79532, 2},
                                     {60601, 1}})
    Count(quest, count);
  game.Start();
  OpenPage(EVENT_LOGIN);
  game.Picture("KxGamePopup_Event");
  for (const std::int32_t type :
       {0, 3, 7, 12, 13, 14, 15, 16, 18, 19, 20, 21, 22, 23, 24, 25, 26, 31, 32, 34, 36, 37, 46, 57, 58, 63, 79}) {
    // Turns the open popup to the page without touching its tab, which is why the selected tab's
    // place on the screen is checked as well.
    UtilEventManager::Instance()->hitCheckGameEvent(type);
    game.Run(0.1f);
    EXPECT_EQ(Shown(), Page(type));
    for (const Toggle* tab : FindObject("listTabMenu")->FindAll<Toggle>())
      EXPECT_TRUE(!tab->IsOn() || GameHarness::IsReachable(tab->object)) << "out of sight: " << tab->object->Name();
    game.Picture(Net::GetEventPrefabName(type));
  }
  game.Back();
  constexpr std::int32_t fire = 2;
  const auto newHero = Make<ValueData>();
  newHero->nValueNum = 1002;
  // Written straight into the client's records, since the game is already running and logged in.
  UserData::sCharacterData->dAwakenHeroList->Datas.Set(fire, newHero);
  for (const Page page : {EVENT_LEVEL, EVENT_MONTHLYITEM, EVENT_AWAKEN_FIRE_PACKAGE}) {
    OpenPopup("KxGamePopup_EventNotice", Value::List{page, false});
    const std::string name = Net::GetEventPrefabName(std::int32_t(page));
    EXPECT_TRUE(FindObject(name));
    game.Picture(name);
    if (page == EVENT_LEVEL) game.Picture("KxGamePopup_EventNotice");
    game.Back();
  }
  const auto mission = Make<PromotionMissionData>();
  mission->MissionID = 621, mission->HeroID = 1001, mission->LoginCount = 3,
  mission->ExpireTime = Account::Now() + 5000;
  for (const auto& [popup, data] : {std::pair<std::string, Value>{"KxGamePopup_BuffEvent", {}},
                                    {"KxGamePopup_PromotionMission", Value::List{mission}}}) {
    OpenPopup(popup, data);
    game.Picture(popup);
    game.Back();
  }
  EXPECT_EQ(game.Top(), GameHarness::lobby);
}

TEST_F(Events, RewardsAreClaimedByPointer) {
  for (const Kind kind : {Kind::EVENTPAGE_RUNEBONUS, Kind::EVENTPAGE_RUNARTHUR})
    EventCalendar::SwitchOn(game.account, kind);
  // 45 is enough for both milestones, 80473 and 80474, so the large card can be claimed twice and
  // is then gone.
  Count(80473, 45);
  Count(80510, 3);
  game.Start();
  game.Touch({"Events", "TakeGift"});
  CloseReward();
  EXPECT_EQ(game.account.sCharacterData->dHappyTimeDatas->Datas.Count(), 1);
  EXPECT_FALSE(FindObject("TakeGift")->Get<Button>()->Interactable()) << "there is nothing to take until the next gift";

  UtilEventManager::Instance()->hitCheckGameEvent(std::int32_t(Page::EVENT_RUNEBONUS));
  for (const std::int32_t milestone : {80473, 80474}) {  // the large card moves on
    game.Touch("SlotQuestGaugeCardBig/RecieveButton");
    CloseReward();
    EXPECT_TRUE(game.account.dOnceQuestDatas->Datas.Has(milestone));
  }
  EXPECT_FALSE(FindObject("SlotQuestGaugeCardBig"));
  game.Touch({"Tab_march", "m_lDailyQuestCardRow/RecieveButton"});
  CloseReward();
  EXPECT_TRUE(FindObject("m_lDailyQuestCardRow")->Find("CompletePanel", Search::ActiveOnly));
}

TEST_F(Events, AnEventThatEndsTakesItsPageAlong) {
  // Ends in 600 seconds, so the step of 601 below passes the end by one.
  EventCalendar::SwitchOn(game.account, Kind::EVENTPAGE_WHITEDAY, 600);
  game.Start();
  OpenPage(Page::EVENT_WHITEDAY);
  ASSERT_EQ(Shown(), Page::EVENT_WHITEDAY);
  EXPECT_TRUE(FindObject("SlotShopCard"));
  Clock::SetUtc(Clock::UtcSeconds() + 601);
  game.Settle();
  EXPECT_EQ(Shown(), Page::EVENT_LOGIN);
  EXPECT_FALSE(FindObject("Tab_candy"));
}

TEST_F(Events, OpenHoursAreToldOnThePlayersClock) {
  GMEventData event;
  const auto hours = Make<TimeData>();
  // The end hour is counted in, so 20 to 21 is told as closing at 22:00. Moscow, three hours
  // ahead, gives 23:00 to 25:00, told as 1:00; Tokyo, nine ahead, gives 29:00 and 31:00, told as
  // 5:00 and 7:00.
  hours->nStartHour = 20, hours->nEndHour = 21;
  event.lOpenTimeDatas->Datas.push_back(hours);
  for (const auto& [zone, told] :
       {std::pair{"UTC", "20:00 〜 22:00"}, {"Europe/Moscow", "23:00 〜 1:00"}, {"Asia/Tokyo", "5:00 〜 7:00"}}) {
    Clock::SetZone(zone);
    EXPECT_THAT(SlotBuffEventCard::OpenHours(event), testing::HasSubstr(told));
  }
  // The zone is kept by Clock, not by this test, so Tokyo's isn't left standing.
  Clock::SetZone("");
}

TEST_F(Events, EveryTimedPageMayEndWhileItIsOpen) {
  const std::pair<std::int32_t, std::int32_t> pagesAndEvents[] = {
      {12, 9},  {13, 8},  {14, 10}, {15, 13}, {16, 14}, {17, 15}, {19, 17}, {20, 19}, {21, 20},
      {22, 21}, {23, 23}, {24, 24}, {25, 25}, {26, 26}, {31, 31}, {33, 33}, {34, 34}, {39, 38},
      {46, 40}, {57, 52}, {58, 54}, {63, 60}, {64, 61}, {68, 65}, {78, 74}, {79, 75}};
  // All are on at once, so that ending one leaves the others running and only its own page has to
  // go.
  for (const auto& [page, event] : pagesAndEvents) EventCalendar::SwitchOn(game.account, Kind(event));
  game.Start();
  OpenPage(Page::EVENT_LOGIN);
  for (const auto& [page, event] : pagesAndEvents) {
    UtilEventManager::Instance()->hitCheckGameEvent(page);
    game.Run(0.1f);
    EXPECT_EQ(Shown(), Page(page));
    // The end date is moved behind the present instead of the clock forward, so time stays as it
    // is for the remaining pages.
    for (const Ptr<GMEventData>& running : UserData::lGMEventDatas->Datas)
      if (running->nType == Kind(event)) running->nEndDate = Account::Now() - 1;
    // The result isn't checked here, since a popup may still lie on top; the expectation after the
    // Backs decides.
    game.Await([] { return Shown() == Page::EVENT_LOGIN; }, 2);
    for (int tries = 0; tries < 3 && game.Top() != "KxGamePopup_Event"; ++tries) game.Back();
    EXPECT_EQ(Shown(), Page::EVENT_LOGIN) << page;
  }
}

TEST_F(Events, ChainsAndTiersShowWhereThePlayerIs) {
  for (const Kind kind : {Kind::EVENTPAGE_HAPPYNEWYEAR, Kind::EVENTPAGE_RUNECHRISTMAS})
    EventCalendar::SwitchOn(game.account, kind);  // else their quests are forgotten at the login
  Count(79600, 17);
  Count(80522, 20);
  for (const std::int32_t index : {79600, 79601, 79602, 80522, 80523, 80524, 80525, 80526}) {
    const auto done = Make<QuestData>();
    done->QuestIndex = index;
    done->CompleteDate = Account::Now();
    game.account.dOnceQuestDatas->Datas.Set(index, done);
  }
  game.Start();
  // Three quests are done, so 79603 is current. Of the 17 counted, 2 fall to it, which leaves 15
  // for the three before.
  const EventQuests::Stage stage = EventQuests::CurrentStage({79600, 79619});
  EXPECT_EQ(std::tuple(stage.quest->index, stage.done, stage.progress, stage.target), std::tuple(79603, 3, 2, 5));
  // The count of 20 lies between the tier's base 12 and top 24. Its first quest, 80526, is the
  // last of the five marked done, hence one done in this tier.
  const EventQuests::Tier tier = EventQuests::CurrentTier({80522, 80537});
  EXPECT_EQ(std::tuple(tier.quests.at(0)->index, tier.done, tier.base, tier.top), std::tuple(80526, 1, 12, 24));
}

TEST_F(Events, AnEmptiedMachineMovesOnByItself) {
  constexpr std::int32_t ticket = 909044;
  EventCalendar::SwitchOn(game.account, Kind::EVENTPAGE_EVENTGACHA);
  // One more than the machine gives out: the draws leave 16, 6 and 1, the last taking only five.
  game.account.Give(ticket, 26);
  game.Start();
  OpenPage(Page::EVENT_GACHA);
  for (int draws = 0; draws < 3; ++draws) {
    game.Touch("m_GachaButton10");
    for (int tries = 0; tries < 12 && game.Top() != "KxGamePopup_Event"; ++tries) game.Back();
    game.Settle();
  }
  EXPECT_EQ(UserData::sEventGachaData->nFlow, 2);
  EXPECT_EQ(game.account.Amount(ticket), 1);
  EXPECT_FALSE(FindObject("m_GachaButton10"));
}

TEST_F(Events, AChosenPupilCountsOnceHeHasGrown) {
  constexpr std::int32_t firstGoal = 79571;
  // Both must exist before the start, because the feeding below looks the second one up in the
  // client's hero records.
  const std::int32_t pupil = game.account.AddHero(1004, 4)->HSN, food = game.account.AddHero(1004, 1)->HSN;
  EventCalendar::SwitchOn(game.account, Kind::EVENTPAGE_NEWYEAR);
  game.Start();
  Net::SendPacket_EventSelectHero(pupil);
  game.Settle();
  // Choosing alone isn't enough: neither the client's check nor the server's ledger may call the
  // goal reached yet.
  EXPECT_FALSE(Net::CheckEvent_NewYear());
  EXPECT_FALSE(QuestLedger::IsRewardDue(game.account, *DataQuest_Achievement::Instance()->GetResource(firstGoal)));
  Net::SendPacket_LevelUpHero(pupil, {Make<HeroShowData>(UserData::dHeroDatas->GetData(food))}, 0);
  game.Settle();
  EXPECT_TRUE(Net::CheckEvent_NewYear());
  Net::SendPacket_QuestReward(firstGoal);
  CloseReward();
  EXPECT_TRUE(game.account.dOnceQuestDatas->GetData(firstGoal));
}

TEST_F(Events, TheSeasonPassRisesPaysAndEnds) {
  constexpr std::int32_t passExp = 909023;
  // Ends in 3000 seconds but began 15 days earlier, as for a season well under way.
  EventCalendar::SwitchOn(game.account, Kind::EVENTPAGE_DRAVEL_PASS, 3000)->nStartDate -= 15 * secondsPerDay;
  game.account.Take(passExp, game.account.Amount(passExp));
  game.account.Give(passExp, 190);
  game.Start();
  game.Touch({"ui_DravelPassButton", "m_DailyReward/ReceiveButton"});
  CloseReward();
  game.Await([] { return FindObject("m_LevelUpPanel") != nullptr; }, 5);
  game.Picture("DravelPass_LevelUp");
  game.Touch("m_LevelUpPanel");
  game.Picture("KxGamePopup_DravelPass");
  // Cards count from 0, so takesTaps(1) asks about the second level. A button that is hidden or
  // can't be pressed doesn't count.
  const auto takesTaps = [](int card) {
    const Button* const button =
        FindObject("m_RewardList")->Get<ScrollView>()->Content()->Child(card)->Find<Button>("ReceiveButton");
    return button->object->ActiveInHierarchy() && button->Interactable();
  };
  // Without level 2 the second card could refuse for want of experience, and the next line would
  // prove nothing about the order.
  ASSERT_GE(SeasonPass::Level(), 2);
  EXPECT_FALSE(takesTaps(1)) << "the first level pays first";
  game.Touch("m_RewardList/ReceiveButton");
  CloseReward();
  EXPECT_EQ(UserData::sEventDravelPassData->nGetNormalRewardLevel, 1);
  EXPECT_TRUE(takesTaps(1));
  for (const char* tab : {"TabSeason", "TabWeekly"}) {
    game.Touch(tab);
    EXPECT_TRUE(FindObject("SlotQuestCard"));
    game.Picture(std::string("DravelPass_") + tab);
  }
  // Also when the server has listed the next season ahead.
  const auto next = UserData::lGMEventDatas->GetData(Kind::EVENTPAGE_DRAVEL_PASS)->Clone();
  // Cloned so the running season keeps its dates. std::exchange returns the old end while moving
  // it on: with an end at 3000 the next season runs from 3001 to 6600, and the step of 3001 below
  // takes the clock past its start.
  next->nStartDate = std::exchange(next->nEndDate, next->nEndDate + 3600) + 1;
  UserData::lGMEventDatas->Datas.push_back(next);
  Clock::SetUtc(Clock::UtcSeconds() + 3001);
  game.Settle();
  ASSERT_EQ(game.Top(), "OpTypedPopup");
  game.Back();
  EXPECT_EQ(game.Top(), GameHarness::lobby);
  EXPECT_FALSE(FindObject("ui_DravelPassButton"));
}
