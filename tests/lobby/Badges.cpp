/*
 * Puts a new player's global records into one state at a time and checks which badge Badges::Of
 * lights for it. Cases() pairs an indicator type with a function that changes the records, and
 * TellsWhatWaits resets before each row, so no row leans on another. The other tests change a
 * rift's end and alarm, and let an IndicatorShow on screen answer events from UtilEventManager.
 * Since the records outlive a test, the fixture resets them before and after and silences the
 * recount hook meanwhile.
 */
#include "cards/IndicatorShow.h"
#include "core/UtilEventManager.h"
#include "data/general/DataMain_Config.h"
#include "data/quest/QuestType.h"
#include "data/stage/Unlocks.h"
#include "lobby/Lobby.h"
#include "net/records/Guild.h"
#include "net/records/HeroBook.h"
#include "net/records/Inventory.h"
#include "net/records/Rifts.h"
#include "net/records/ServerEvents.h"
#include "net/records/Shop.h"
#include "net/requests/QuestCount.h"
#include "net/session/PreLocalStatus.h"
#include "net/wire/NetworkManager.h"

namespace {
using Type = IndicatorShow::eIndicatorType;
using NetworkModule::UserData;

/// What is lit when exactly this has happened to a new player.
struct BadgeCase {
  const char* name;
  Type type;
  std::function<void()> happens;
  // Rows that leave this out expect the light. False is met by Light::Unchanged as well as by a
  // light that is off, because the test only compares with On.
  bool isLit = true;
};

IndicatorData& Counts() { return *UserData::sIndicatorData; }
// Count 1 means one finished quest of that kind whose reward is still to be fetched. The records
// are keyed by number, hence the cast.
void LetWait(_tagQUESTTYPE type) { Net::questCounts.QuestClearCount.Set(static_cast<std::int32_t>(type), 1); }
void Clear(std::int32_t stage) { UserData::dStageClearGrades->Datas.Set(stage, Make<StageClearGrade>()); }
void Join() { UserData::sCharacterData->GuildSN = 5; }
/// With dice in the bag.
void PlayMarbles() {
  // The same number goes into the event's nValue3 and the held ItemID; that match ties the bag to
  // the event.
  constexpr std::int32_t dice = 909020;
  const auto event = Make<GMEventData>();
  event->nType = _tagGMEVENT_TYPE::EVENTPAGE_MARBLE;
  // A minute ahead, so that the event is still running when the badge is asked for.
  event->nEndDate = UtilFunction::GetNowGmTimeSecond() + 60;
  event->nValue3 = dice;
  UserData::lGMEventDatas->Datas.push_back(event);
  const auto held = Make<InventoryData>();
  held->ISN = 1;
  held->ItemID = dice;
  held->Amount = 1;
  UserData::dInventoryDatas->Datas.Set(held->ISN, held);
}
/// What the first recipe of DataMain_HeroMix asks for.
void RaiseFourHeroes() {
  for (const std::int32_t kind : {1001, 1002, 1003, 1005}) {
    const auto hero = Make<HeroData>();
    // Serial and kind are the same number here, which lets the locked case reach one of the four
    // with GetData(1003).
    hero->HSN = hero->HeroID = kind;
    hero->StarGrade = 3;
    hero->Level = 60;
    hero->Awaken = 1;
    UserData::dHeroDatas->Datas.Set(kind, hero);
  }
}
std::int32_t Now() { return UtilFunction::GetNowGmTimeSecond(); }

// Built once at the first call. The functions in it look up config, unlock stages and the time
// only when a test runs them, by which time the fixture's Harness exists.
const std::vector<BadgeCase>& Cases() {
  static const std::vector<BadgeCase> cases = {
      {"no mail", Type::MailCount, [] {}, false},
      {"mail", Type::MailCount, [] { Counts().MailCount = 1; }},
      {"a friend asks", Type::FriendCount, [] { Counts().FriendCount = 1; }},
      {"mail at home by a new thing", Type::Home_MailCount, [] { Counts().addInvenCount = 1; }},
      {"a new thing", Type::InvenCount, [] { Counts().addInvenCount = 1; }},
      {"heroes counted that are seen by now", Type::HeroCount, [] { Counts().addHeroCount = 3; }, false},
      {"a quest's reward", Type::AllQuestCount, [] { LetWait(_tagQUESTTYPE::DAILY_QUEST); }},
      {"a new challenge takes its place", Type::AllQuestCount,
       [] {
         // The waiting quest alone lights this type, as the row before shows; the challenge added
         // to it puts the light out.
         LetWait(_tagQUESTTYPE::DAILY_QUEST);
         Counts().nAddChallengeMissionCount = 1;
       },
       false},
      {"a new challenge", Type::ChallengeMission, [] { Counts().nAddChallengeMissionCount = 1; }},
      {"a level's offer", Type::LevelEventCount, [] { LetWait(_tagQUESTTYPE::PLAYER_LEVEL); }},
      {"a guild's quest", Type::GuildQuestCount, [] { LetWait(_tagQUESTTYPE::GUILD_QUEST); }},
      {"new goods before the shop is open", Type::SilverStore, [] {}, false},
      {"new goods", Type::SilverStore, [] { Clear(StageThatOpens(Unlock::SilverStore)); }},
      {"goods still to come", Type::SilverStore,
       [] {
         Clear(StageThatOpens(Unlock::SilverStore));
         // Same stage cleared as in the row before; only the reset a minute ahead keeps the badge
         // dark.
         UserData::lSilverStoreDatas->ResetDate = Now() + 60;
       },
       false},
      {"a friend in the chat", Type::ChatRequestFriend,
       [] { PreLocalStatus::g_SelectStageInfo.nRequestChatFriend = 1; }},
      {"a guild invites", Type::GuildCount, [] { Counts().nGuildInvateCount = 1; }},
      {"no guild", Type::GuildCount, [] { Counts().nGuildRequestJoinCount = 1; }, false},
      {"somebody wants to join, today's visit done", Type::GuildCount,
       [] {
         Join();
         // The visit is noted now and the day's turn lies a minute ahead, so the visit counts as
         // done and only the request to join can light the badge.
         Counts().nGuildAttendanceTime = Now();
         UserData::sGuildData->DailyInitGMTime = Now() + 60;
         Counts().nGuildRequestJoinCount = 1;
       }},
      {"today's visit", Type::GuildCount, Join},
      {"requests not known", Type::GuildCount,
       [] {
         Join();
         // Joining alone lights the badge for today's visit, so this row shows that -1 holds back
         // even that.
         Counts().nGuildRequestJoinCount = -1;
       },
       false},
      {"no events", Type::Home_Event, [] {}, false},
      {"the page of an event", Type::EventPage_Marble, PlayMarbles},
      {"the page of an event, on the button of all", Type::Home_Event, PlayMarbles},
      {"the season pass", Type::EventPage_DravelPass, [] { Net::questCounts.nDravelPassQuestClearCount = 1; }},
      {"the season pass has a button of its own", Type::Home_Event,
       [] { Net::questCounts.nDravelPassQuestClearCount = 1; }, false},
      {"the first name is free to change", Type::OptionCount, [] {}},
      {"a new rune before heroes wear any", Type::RuneCount, [] { Counts().nAddRuneCount = 1; }, false},
      {"a new rune", Type::RuneCount,
       [] {
         Clear(StageThatOpens(Unlock::RuneEquipment));
         Counts().nAddRuneCount = 1;
       }},
      {"no summon to pay for", Type::Home_Gacha, [] {}, false},
      {"heroes to be joined into another", Type::Home_Gacha, RaiseFourHeroes},
      {"one of them is locked", Type::Home_Gacha,
       [] {
         RaiseFourHeroes();
         // Must follow RaiseFourHeroes, which puts hero 1003 into the records. The recipe needs
         // all four, so one lock is enough to put the light out.
         UserData::dHeroDatas->GetData(1003)->Lock = 1;
       },
       false},
      {"heroes of a collection", Type::Hero_CollectionQuest,
       [] {
         // The button of the hero book has to be open, and the config names the stage for it. The
         // three known heroes then complete a collection.
         Clear(DataMain_Config::GetConfigInt("c_button_hero_book_open"));
         for (const std::int32_t hero : {1001, 1002, 1003}) {
           const auto known = Make<HeroBookData>();
           known->HeroID = hero;
           UserData::dHeroBookDatas->Datas.Set(hero, known);
         }
       }},
  };
  return cases;
}

class Badge : public testing::Test {
 protected:
  // Runs after recount_ and app are built, so whatever the Harness leaves in the records is
  // cleared too.
  Badge() { Reset(); }
  ~Badge() override {
    Reset();
    // The hook is global, and tests outside this fixture need the real one back.
    NetworkManager::GetQuestCount = recount_;
  }
  static void Reset() {
    UserData::ClearUserKey();
    Net::questCounts = {};
    PreLocalStatus::g_SelectStageInfo.nRequestChatFriend = 0;
  }
  // Declared before app on purpose: members are built in this order, so the hook is already silent
  // when the Harness starts. A real recount would overwrite the numbers the cases set.
  const std::function<void()> recount_ = std::exchange(NetworkManager::GetQuestCount, [] {});  // the cases count
  Harness app;
};
}  // namespace

TEST_F(Badge, TellsWhatWaits) {
  for (const BadgeCase& at : Cases()) {
    Reset();
    at.happens();
    EXPECT_EQ(Badges::Of(at.type) == Badges::Light::On, at.isLit) << at.name;
  }
  // Numbers without a rule must leave a mark as it is rather than switch it off.
  for (const int unknown : {0, 5, 21, 60, -1})
    EXPECT_EQ(Badges::Of(static_cast<Type>(unknown)), Badges::Light::Unchanged) << unknown;
}

TEST_F(Badge, CallsForRifts) {
  const auto rift = Make<RiftDungeonData>();
  rift->AreaIndex = 3;
  rift->RunoutTime = Now() + 60;
  UserData::lRiftDungeonDatas->Datas.push_back(rift);
  EXPECT_TRUE(Badges::OfRifts().isAnyOpen);
  EXPECT_TRUE(Badges::OfRifts().calls);
  // The key is the AreaIndex given above, and 0 turns the alarm off for that area. The rift stays
  // open, it only stops calling.
  UserData::dRiftDungeonAlarmDatas->SetData(3, 0);
  EXPECT_FALSE(Badges::OfRifts().calls) << "the player doesn't want to hear of it";
  // The list shares this record, so moving its end one second into the past closes the rift
  // without adding it again.
  rift->RunoutTime = Now() - 1;
  EXPECT_FALSE(Badges::OfRifts().isAnyOpen);
}

TEST_F(Badge, LooksAgainOnlyWhenAskedAndShown) {
  // The 14 in the markup has to be the number of Type::MailCount, because that is the type whose
  // event moves the mark below.
  Object* root = app.Show(R"(<Panel with="IndicatorShow"><Image name="Mark"/>
    <With is="IndicatorShow" listIndicatorPoint.0.indicatorType="14" listIndicatorPoint.0.rectPoint="Mark"/></Panel>)");
  Object* mark = root->Find("Mark");
  app.Run(0.1f);
  EXPECT_FALSE(mark->Active());
  const auto raise = [](Type type) {
    UtilEventManager::Instance()->hitCheckIndicator(static_cast<std::int32_t>(type));
  };
  Counts().MailCount = 1;
  // The mail count is already 1, but the event speaks of friends, so the mark must not look at it.
  raise(Type::FriendCount);
  app.Step();
  EXPECT_FALSE(mark->Active()) << "nobody spoke of mail";
  raise(Type::MailCount);
  app.Step();
  EXPECT_TRUE(mark->Active());
  root->SetActive(false);
  Counts().MailCount = 0;
  // The event comes while the panel is hidden and is not acted on. The mark keeps its own flag
  // until the panel is shown again, which makes it look without a further event.
  raise(Type::MailCount);
  app.Step();
  EXPECT_TRUE(mark->Active()) << "hidden";
  root->SetActive(true);
  app.Step();
  EXPECT_FALSE(mark->Active());
}
