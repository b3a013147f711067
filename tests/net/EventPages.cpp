/*
 * Checks when event pages are open, which popups they queue after login or at home, and when they
 * show a dot. The fixture supplies shop, stage and config tables and a fixed time, and the helpers
 * write events, purchases and cleared stages straight into UserData, where the event code reads
 * them. Tests then call the Net functions and look at the end times, the popup queue or a counting
 * scene manager. UserData, the clock and the queue are shared by the whole program, so the fixture
 * forgets them before a test, and the table of page rules does so again before each row.
 */
#include "net/requests/events/EventPages.h"

#include <gmock/gmock.h>

#include "engine/base/Clock.h"
#include "engine/objects/Object.h"
#include "net/records/Account.h"
#include "net/records/Arena.h"
#include "net/records/Inventory.h"
#include "net/records/Popups.h"
#include "net/records/Quests.h"
#include "net/records/RewardShowData.h"
#include "net/records/ServerEvents.h"
#include "net/records/Shop.h"
#include "net/records/StageProgress.h"
#include "net/requests/QuestCount.h"
#include "net/requests/events/EventDots.h"
#include "net/requests/events/EventPopups.h"
#include "net/session/UserData.h"
#include "support/TableFile.h"
#include "ui/stack/RvSceneManager.h"

using NetworkModule::UserData;

namespace EventPagesTests {
using enum _tagEVENT_TYPE;
using enum _tagGMEVENT_TYPE;
// The region is nine hours ahead of UTC: 5:00 UTC is 14:00 there, and 15:00 UTC is its midnight,
// ten hours after now.
constexpr std::int32_t day = 86400, now = 20'000 * day + 5 * 3600, end = now + 5 * day;  // 14:00 in the region
constexpr std::int32_t midnight = 20'000 * day + 15 * 3600;                              // the next one there

// values tells how many of the three value fields are set to 1, from the first on: 2 gives 1, 1,
// 0. The list and the caller share the returned event, so a test can change its dates or values
// after it has begun.
Ptr<GMEventData> Begin(_tagGMEVENT_TYPE type, std::int32_t values = 0, std::int32_t endDate = end) {
  const auto event = Make<GMEventData>();
  event->nType = type;
  event->nEndDate = endDate;
  event->nValue1 = values >= 1, event->nValue2 = values >= 2, event->nValue3 = values >= 3;
  UserData::lGMEventDatas->Datas.push_back(event);
  return event;
}
// An amount of 0 with an expireTime describes an offer that has begun but was not taken. An amount
// of 1 uses up a shop row whose periodlimit_piece is 1.
void Bought(std::int32_t shopID, std::int32_t amount, std::int32_t expireTime = 0) {
  const auto record = Make<ShopBuyData>();
  record->nShopID = shopID;
  record->nBuyAmount = amount;
  record->nExpireTime = expireTime;
  UserData::dShopBuyDatas->SetData(record);
}
CharacterData& Me() { return *UserData::sCharacterData; }
// Records the stage itself and also the progress of the account. A case below sets only
// StageClear, to a higher stage, to show that progress alone doesn't open an offer tied to stage
// 100102.
void Won(std::int32_t stage) {
  const auto grade = Make<StageClearGrade>();
  grade->nStageIndex = stage;
  UserData::dStageClearGrades->SetData(grade);
  Me().StageClear = stage;
}

class EventPages : public testing::Test {
 public:
  EventPages() { Forget(); }
  // Static and separate from the constructor, so that a loop over cases can start afresh while the
  // tables of the fixture stay loaded.
  static void Forget() {
    Clock::SetUtc(now);
    UserData::ClearUserKey();
    UserData::m_isShowConsecutiveLoginEvent = 0;
  }

 private:
  // The tables are members, so they are in place before the constructor's body runs and stay until
  // the test ends. exposelimit_time counts days: 3 lets offer 1000 run until now + 3 * day. Offer
  // 1001 has no such limit, and 1002 asks for level 99.
  TableFile shop_{"DataItem_shop",
                  R"([{"ID":32,"periodlimit_piece":1},{"ID":33,"periodlimit_piece":1},{"ID":34,"periodlimit_piece":1},
                      {"ID":37,"periodlimit_piece":1},{"ID":42,"periodlimit_piece":1},
                      {"ID":1000,"periodlimit_piece":1,"exposelimit_time":3},{"ID":1001,"periodlimit_piece":1},
                      {"ID":1002,"exposelimit_time":3,"exposelimit_level":99},{"ID":1120,"exposelimit_stage":100102}])"};
  TableFile stages_{"DataStage_StageBase", R"([{"Index":100102}])"};
  ConfigValues config_{{"c_newbie_quest_2_3_open_time", 1'700'000'000}, {"c_home_popup_show_cooltime", 3600}};
};

// Each row gives two ends: how long the page is shown and how long something on it can still be
// bought. A bought package keeps the first and has 0 for the second. Newcomer pages end at a
// regional midnight: registrations at 2:00 and at 16:00 of one regional day both give midnight +
// 20 * day, which is 31 days after that day began. The first purchase page counts exactly 30 days
// from the registration instead, so 20 days after it 10 remain.
TEST_F(EventPages, AreOpenAsLongAsTheirRuleSays) {
  const struct {
    const char* name;
    _tagEVENT_TYPE page;
    std::function<void()> prepare;
    std::int32_t sale, canBuy;  // the end of the page; 0: closed
  } cases[] = {
      {"always", EVENT_HAPPYTIME, [] {}, now + 999 * day, now + 999 * day},
      {"no such page", _tagEVENT_TYPE(54), [] {}, 0, 0},
      {"no event", EVENT_ARENA, [] {}, 0, 0},
      {"an event", EVENT_ARENA, [] { Begin(EVENTPAGE_ARENA); }, end, end},
      {"an event without its values", EVENT_VALENTINEDAY, [] { Begin(EVENTPAGE_VALENTINEDAY, 1); }, 0, 0},
      {"an event with its values", EVENT_VALENTINEDAY, [] { Begin(EVENTPAGE_VALENTINEDAY, 2); }, end, end},
      {"a package", EVENT_SPRING_PACKAGE, [] { Begin(EVENTPAGE_SPRING_PACKAGE); }, end, end},
      {"a package bought", EVENT_SPRING_PACKAGE, [] { Begin(EVENTPAGE_SPRING_PACKAGE), Bought(32, 1); }, end, 0},
      {"one of two packages bought", EVENT_RECOMMEND_PACK5, [] { Begin(EVENTPAGE_RECOMMEND_PACK5), Bought(33, 1); },
       end, end},
      {"an offer not begun", EVENT_LOW_PACKAGE, [] {}, 0, 0},
      {"a second offer behind the first", EVENT_LOW_PACKAGE, [] { Bought(1000, 0, now - 1), Bought(1001, 0, end); },
       end, end},
      {"an offer taken", EVENT_LOW_PACKAGE, [] { Bought(1000, 1, end); }, end, 0},
      {"an awakening", EVENT_AWAKEN_TREE_PACKAGE, [] { Bought(37, 0, end); }, end, end},
      {"the second offer for an awakening", EVENT_AWAKEN_TREE_PACKAGE,
       [] { Bought(37, 0, end), Bought(42, 0, end + 1); }, end + 1, end + 1},
      {"an old newcomer", EVENT_TOWER, [] { Me().RegDate = 1'567'000'000; }, 0, 0},
      {"a newcomer until midnight", EVENT_GRADEUP6_2, [] { Me().RegDate = now - 10 * day - day / 2; },
       midnight + 20 * day, midnight + 20 * day},
      {"the same midnight whatever the hour", EVENT_GRADEUP6_2, [] { Me().RegDate = now - 10 * day + 2 * 3600; },
       midnight + 20 * day, midnight + 20 * day},
      {"its last day", EVENT_GRADEUP6_2, [] { Me().RegDate = midnight - 30 * day - 9 * 3600; }, midnight, midnight},
      {"no first purchase yet", EVENT_FIRST_PURCHASE_PACK, [] { Me().RegDate = now - 20 * day, Won(100102); },
       now + 10 * day, now + 10 * day},
      {"a harder stage, but not the one that opens it", EVENT_FIRST_PURCHASE_PACK,
       [] { Me().RegDate = now - 20 * day, Me().StageClear = 101101; }, 0, 0},
      {"the offer for the first purchase was seen", EVENT_FIRST_PURCHASE_PACK,
       [] { Me().RegDate = now - 20 * day, Won(100102), Bought(1120, 0); }, now + 10 * day, 0},
      {"logins of another event", EVENT_CONSECUTIVE_LOGIN, [] { Begin(EVENTPAGE_CONSECUTIVE_LOGIN, 1); }, 0, 0},
      {"logins", EVENT_CONSECUTIVE_LOGIN,
       [] { Begin(EVENTPAGE_CONSECUTIVE_LOGIN, 1), Me().ConsecutiveLoginEventID = 1; }, end, end},
      {"all logins", EVENT_CONSECUTIVE_LOGIN,
       [] {
         // The first value of the event has to equal the account's ConsecutiveLoginEventID; the
         // row above without the ID stays closed. A Flow of 5 then closes the page although the
         // event still runs.
         Begin(EVENTPAGE_CONSECUTIVE_LOGIN, 1), Me().ConsecutiveLoginEventID = 1;
         Net::OnceCounter(_tagQUESTCATEGORY::CONSECUTIVE_LOGIN)->Flow = 5;
       },
       0, 0},
      {"welcome back", EVENT_WELCOMEBACK, [] { Me().WelcomBackEventExpireTime = end; }, end, end},
      {"welcomed back", EVENT_WELCOMEBACK,
       [] {
         Me().WelcomBackEventExpireTime = end;
         // The time until end hasn't run out, but four counted logins finish the page early.
         Net::OnceCounter(_tagQUESTCATEGORY::TOTAL_LOGIN_WELCOMBACK)->Count = 4;
       },
       0, 0},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(c.name);
    // Events are appended and purchases stay recorded, so without this a row would also see what
    // the rows before it prepared.
    Forget();
    c.prepare();
    EXPECT_EQ(Net::GetEventExpireTime(c.page, false), c.sale);
    EXPECT_EQ(Net::GetEventExpireTime(c.page, true), c.canBuy);
  }
  EXPECT_EQ(Net::GetEventPrefabName(20), "Event_luck machine");
  EXPECT_EQ(Net::GetEventPrefabName(55), "Event_limitedsale");
  EXPECT_EQ(Net::GetEventPrefabName(76), "");
}

// Empties the queue while reading it, until GetNextData() returns null. A second call therefore
// lists only what was queued in between.
std::vector<std::string> AfterLogin() {
  std::vector<std::string> popups;
  while (const Ptr<PopupData> popup = PopupQueues::m_lAfterLoginPopupDatas->GetNextData())
    popups.push_back(popup->sPopupName + " " + popup->parms.Print());
  return popups;
}

TEST_F(EventPages, NewsOfTheDayComeInOrder) {
  Me().WelcomBackEventExpireTime = end;
  Bought(1000, 0, end);
  const auto mission = Make<PromotionMissionData>();
  // A mission that expires at this very second still gets its popup.
  mission->ExpireTime = now;
  UserData::lPromotionMissionData->Datas = {mission};
  InventoryDatas& rewards = *UserData::m_mArenaWeekRewardInventoryDatas;
  for (const std::int32_t serial : {1, 2, 3}) {
    const auto item = Make<InventoryData>();
    item->ISN = serial;
    rewards.Datas.Set(serial, item);
  }
  Net::SetEventPopup(1);
  // The popup is taken from the queue by position, the fourth in the order checked below, and has
  // to be read before AfterLogin() empties the queue.
  const Ptr<PopupData> arena = PopupQueues::m_lAfterLoginPopupDatas->Datas.at(3);
  const auto shown = arena->parms.Items().at(0).As<ArenaWeekRewardShowData>();
  EXPECT_EQ(shown->sInventoryData1->ISN, 1);
  // Three rewards wait, and the second place of the popup shows the one with serial 3, not 2.
  EXPECT_EQ(shown->sInventoryData2->ISN, 3);
  EXPECT_THAT(AfterLogin(),
              testing::ElementsAre("KxGamePopup_EventNotice [36, true]", "KxGamePopup_EventNotice [8, true]",
                                   testing::StartsWith("KxGamePopup_PromotionMission"),
                                   testing::StartsWith("KxGamePopup_Arena_WeekReward"),
                                   "KxGamePopup_EventNotice [0, true]", testing::StartsWith("KxGameScreen_Mail")));
  // With 0 nothing is queued, though the test has ended neither the offer nor the welcome back.
  Net::SetEventPopup(0);
  EXPECT_THAT(AfterLogin(), testing::IsEmpty());
  // Emptied by hand so that the mission can't reach a later test through the shared list.
  UserData::lPromotionMissionData->Datas.clear();
}

/// Opens nothing, but counts.
struct PopupCounter : RvSceneManager {
  int popups = 0;
  // Neither callback is called, so to the caller a popup stays without an answer.
  void PopUp(const std::string&, Value, RvCallBackDelegate, RvCallBackDelegate, RvController*) override { ++popups; }
};
REGISTER_COMPONENT(PopupCounter);

TEST_F(EventPages, WhatIsBoughtOrClosedIsNotOfferedAtHomeAndMayOpenAgain) {
  const TableFile offers(
      "DataItem_Special_Pack_Popup",
      Format(R"([{{"popup_id":1,"popup_code_no":{0},"popup_show_type":1}}])", std::int32_t(EVENT_SPRING_PACKAGE)));
  Object* const stack = Object::Create("Stack");
  // The counter lives in the component, so this reference is valid only until the stack is
  // destroyed at the end of the test.
  const int& popups = stack->Add<PopupCounter>()->popups;
  const Ptr<GMEventData> event = Begin(EVENTPAGE_SPRING_PACKAGE);
  const auto stage = Make<StageClearGrade>();
  stage->nStageIndex = 100102;
  UserData::dStageClearGrades->Datas.Set(100102, stage);
  Net::SetEventPopup(0);
  // Each call moves the clock 3601 seconds on, one more than the configured cooldown of 3600: to
  // now + 3601, then now + 7202, and so on. A popup that fails to appear is thus held back by the
  // state of the event and not by the waiting time. The lambda is mutable because it keeps the
  // hours itself.
  auto isOfferedAnHourLater = [&popups, hours = 0]() mutable {
    const int before = popups;
    Clock::SetUtc(now + ++hours * 3601);
    Net::ShowHomeEventPopup();
    return popups > before;
  };
  EXPECT_TRUE(isOfferedAnHourLater());
  // The start now lies almost five days ahead, so the event counts as not begun; a start of 0
  // opens it again.
  event->nStartDate = end - 1;
  EXPECT_FALSE(isOfferedAnHourLater());
  event->nStartDate = 0;
  EXPECT_TRUE(isOfferedAnHourLater());
  // One purchase reaches the limit of shop row 32, and the running event alone no longer brings
  // the popup.
  Bought(32, 1);
  EXPECT_FALSE(isOfferedAnHourLater());
  Object::DestroyNow(stack);
}

TEST_F(EventPages, LevelsBeginOffersOnce) {
  Net::CheckPlayerLevelPackage();
  EXPECT_FALSE(UserData::dShopBuyDatas->GetData(1000)) << "before the second stage";
  const auto stage = Make<StageClearGrade>();
  stage->nStageIndex = 100102;
  UserData::dStageClearGrades->Datas.Set(100102, stage);
  Net::CheckPlayerLevelPackage();
  // The second call has to find the offer already begun. If it started it again, the queue checked
  // at the end would hold two popups.
  Net::CheckPlayerLevelPackage();
  EXPECT_EQ(UserData::dShopBuyDatas->GetData(1000)->nExpireTime, now + 3 * day);
  EXPECT_FALSE(UserData::dShopBuyDatas->GetData(1001)) << "without an end";
  EXPECT_FALSE(UserData::dShopBuyDatas->GetData(1002)) << "for a higher level";
  EXPECT_THAT(AfterLogin(), testing::ElementsAre("KxGamePopup_EventNotice [8, false]"));
}

// The dot needs a running event, a quest whose count reaches its requirement, and no record that
// the quest is done. The count goes to 3 of 3 and turns it on; the finished quest 80540 turns it
// off.
TEST_F(EventPages, ADotShowsRewardsThatWait) {
  const TableFile quests("DataQuest_Achievement", R"([{"index":80540,"type":10,"category":1,"require":3}])");
  const std::string key = Net::GetQuestValueKey(1, 0, 0, 0, 0);
  EXPECT_FALSE(Net::CheckEvent_Awakening());
  Begin(EVENTPAGE_AWAKENING);
  EXPECT_FALSE(Net::CheckEvent_Awakening());
  // The check made while the event runs has to leave a counter under this key, even though nothing
  // was counted yet.
  EXPECT_TRUE(UserData::dOnceQuestValueDatas->GetData(key));
  UserData::dOnceQuestValueDatas->SetData(key, 3);
  EXPECT_TRUE(Net::CheckEvent_Awakening());
  const auto done = Make<QuestData>();
  done->QuestIndex = 80540;
  UserData::dOnceQuestDatas->SetData(done);
  EXPECT_FALSE(Net::CheckEvent_Awakening());
}

TEST_F(EventPages, ADotShowsGoodsUntilTheShopWasSeen) {
  const TableFile shop("DataItem_shop", R"([{"ID":1,"money_type":909001,"price":10}])");
  // The second value of the event names the currency of its shop. It has to match money_type in
  // the table, or the coins added below would not count for these goods.
  Begin(EVENTPAGE_SUMMER_SHOP)->nValue2 = 909001;
  EXPECT_FALSE(Net::CheckEvent_Shop(EVENTPAGE_SUMMER_SHOP));
  const auto coins = Make<InventoryData>();
  // Ten coins are exactly the price, so having just enough already lights the dot.
  coins->ISN = 5, coins->ItemID = 909001, coins->Amount = 10;
  UserData::dInventoryDatas->Datas.Set(5, coins);
  EXPECT_TRUE(Net::CheckEvent_Shop(EVENTPAGE_SUMMER_SHOP));
  // The flag marks the shop as seen and hides the dot although the coins are still there.
  // ResetEventShop() clears it, which also leaves this shared state as later tests expect it.
  Net::eventShopsShown.isShowSummerShop = true;
  EXPECT_FALSE(Net::CheckEvent_Shop(EVENTPAGE_SUMMER_SHOP));
  Net::ResetEventShop();
  EXPECT_TRUE(Net::CheckEvent_Shop(EVENTPAGE_SUMMER_SHOP));
}
}  // namespace EventPagesTests
