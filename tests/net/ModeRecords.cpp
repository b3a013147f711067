/*
 * Checks what the game's records work out for themselves once data has come in: totals, sort
 * orders, time limits and lookups. A test typically fills records through Of, passes them through
 * Receive or SetData, and compares the getters with numbers worked out from small tables. Much of
 * the state is shared, namely the clock, the config values and the static members of UserData, so
 * the order of the steps within a test matters. Several expectations build on what earlier lines
 * of the same test left behind.
 */
#include <gmock/gmock.h>

#include "core/Upward.h"
#include "core/UtilEventManager.h"
#include "core/time/ServerTime.h"
#include "engine/base/Clock.h"
#include "net/records/Account.h"
#include "net/records/Banners.h"
#include "net/records/BattleReport.h"
#include "net/records/BattleResult.h"
#include "net/records/BossRaid.h"
#include "net/records/Friends.h"
#include "net/records/Guild.h"
#include "net/records/GuildWar.h"
#include "net/records/Inventory.h"
#include "net/records/Mail.h"
#include "net/records/Missions.h"
#include "net/records/Quests.h"
#include "net/records/ServerEvents.h"
#include "net/records/Shop.h"
#include "net/records/StageProgress.h"
#include "net/records/Tower.h"
#include "net/session/UserData.h"
#include "net/wire/PacketProtocol.h"
#include "support/TableFile.h"

using NetworkModule::UserData;
using testing::ElementsAre;

namespace {
/// As a server sends it.
template <class T>
void Receive(T& record, const T& sent) {
  // Goes through real bytes rather than copying the object, so that whatever DecodeData does
  // besides reading, such as sorting or updating UserData, happens as well. The record must read
  // exactly what EncodeData wrote.
  OutPacket out(PacketProtocol::CI_Init);
  out.Reset();
  sent.EncodeData(out);
  InPacket packet(std::vector<std::uint8_t>(out.Written().begin(), out.Written().end()));
  record.DecodeData(packet);
}

/// A record with its first fields filled in.
template <class T, class... Values>
Ptr<T> Of(std::int32_t T::* field, std::int32_t value, Values... more) {
  // Takes pairs of member pointer and value. Each call peels off the first pair and leaves the
  // rest to the next; the innermost call makes the record, so the last pair is written first. Only
  // int32 members fit, which is why the tests set enum members such as Status or eResult by hand
  // afterwards.
  Ptr<T> record;
  if constexpr (sizeof...(more) > 0)
    record = Of<T>(more...);
  else
    record = Make<T>();
  (*record).*field = value;
  return record;
}

class ModeRecords : public testing::Test {
 public:
  // Runs before each test body. Tests such as the first one count the entries in UserData's
  // collections and need them to start without leftovers.
  ModeRecords() { UserData::ClearUserKey(); }
};
}  // namespace

TEST_F(ModeRecords, StagesCountStarsAndLeadOn) {
  const TableFile stages("DataStage_StageBase", R"([
      {"Index":100101,"area":1,"difficulty":1,"next_stage":100102},{"Index":100102,"area":1,"difficulty":1},
      {"Index":110101,"area":11,"difficulty":2},
      {"Index":501001,"area":501,"next_stage":501002},{"Index":501002,"area":501}])");
  const TableFile areas("DataStage_AreaBase", R"([
      {"area_index":1,"mode":1,"start_stage":100101},{"area_index":2,"mode":1,"start_stage":100201},
      {"area_index":11,"mode":1},{"area_index":501,"mode":2,"start_stage":501001}])");
  StageClearGrades& grades = *UserData::dStageClearGrades;
  // The total of 6 is 3 + 2 + 1 from areas 1 and 11, both of mode 1. The 3 stars of 501001 count
  // only for its own area, which has mode 2, and those of 999999, which is in no table, are left
  // out.
  for (const auto& [stage, stars] : {std::pair{100101, 3}, {100102, 2}, {110101, 1}, {501001, 3}, {999999, 3}})
    grades.SetData(Of(&StageClearGrade::nStageIndex, stage, &StageClearGrade::nTotalStar, stars));
  EXPECT_EQ(grades.GetTotalStarGradeCount(), 6);
  EXPECT_EQ(grades.GetAreaStarGradeCount(1), 5);
  EXPECT_EQ(grades.GetAreaStarGradeCount(501), 3);

  StageClearAreaProgressDatas progress;
  progress.SetData(grades.GetData(110101));  // a story counts by its difficulty
  EXPECT_EQ(progress.GetData(2)->nHighStageIndex, 110101);
  struct Case {
    const char* name;
    std::int32_t cleared, key, next;
  };
  // The cases build on each other, since all clear stages in the same progress. Without a clear
  // the area's start_stage is next; 501002 has no next_stage and so remains the answer; an unknown
  // stage changes nothing, and an unknown area gives 0.
  for (const Case& test : {Case{"nothing cleared", 0, 501, 501001},
                           {"the first", 501001, 501, 501002},
                           {"the last stays", 501002, 501, 501002},
                           {"an earlier one again", 501001, 501, 501002},
                           {"no such stage", 999999, 501, 501002},
                           {"no such area", 0, 77, 0}}) {
    if (test.cleared) progress.SetData(Of(&StageClearGrade::nStageIndex, test.cleared));
    EXPECT_EQ(progress.FindNextStageIndex(test.key), test.next) << test.name;
  }
  // Has the same highest stage, 501002, that was cleared above. The comparison is between
  // pointers: the object passed in must not become the one held, even though its friend stage
  // differs.
  const auto equal = Of(&StageClearAreaProgressData::nModeAreaIndex, 501, &StageClearAreaProgressData::nHighStageIndex,
                        501002, &StageClearAreaProgressData::nNotUsedFriendHighStageIndex, 5);
  progress.SetData(equal);
  EXPECT_NE(progress.GetData(501), equal);

  // The counters of the story's stars follow those held, whatever quest values come in.
  const std::string first = Net::GetQuestValueKey(202, 0, 1, 0, 0);
  EXPECT_EQ(first, "202|0|1|0|0");
  QuestValueDatas daily, sent;
  // The 99 sent for area 1 must not survive: its counter is worked out anew as 3 + 2 = 5 from the
  // grades in UserData. The third part of the key is the area, so area 2 without grades gets 0,
  // and the three entries are those of areas 1, 2 and 11.
  sent.SetData("5|0|0|0|0", 4);
  sent.SetData(first, 99);
  Receive(daily, sent);
  EXPECT_EQ(UserData::dOnceQuestValueDatas->GetData(first)->Count, 5);
  EXPECT_EQ(UserData::dOnceQuestValueDatas->GetData(Net::GetQuestValueKey(202, 0, 2, 0, 0))->Count, 0);
  EXPECT_EQ(UserData::dOnceQuestValueDatas->Datas.Count(), 3);  // none for dungeons
  EXPECT_EQ(daily.GetData("5|0|0|0|0")->Count, 4);
}

TEST_F(ModeRecords, QuestsOfEventsOpenAgain) {
  // Only quest 1 has both type 10 and event_check, so it alone can open again. Quest 2 lacks the
  // check, quest 3 has another type, and quest 4 is in no table.
  const TableFile quests("DataQuest_Achievement", R"([{"index":1,"type":10,"event_check":1},
      {"index":2,"type":10},{"index":3,"type":0,"event_check":1}])");
  QuestDatas done;
  for (const std::int32_t quest : {1, 2, 3, 4})
    done.SetData(Of(&QuestData::QuestIndex, quest, &QuestData::CompleteDate, 1000));
  // Lists the quests that GetData still returns as done. Quest 5 was never set and must stay out
  // in every case.
  const auto found = [&] {
    std::vector<std::int32_t> indexes;
    for (const std::int32_t quest : {1, 2, 3, 4, 5})
      if (done.GetData(quest)) indexes.push_back(quest);
    return indexes;
  };
  Clock::SetUtc(1000 + 7 * 86'400);
  {
    const ConfigValues off{{"c_event_all_reset_time", 0}};
    EXPECT_THAT(found(), ElementsAre(1, 2, 3, 4));
  }
  // Seven days after completion, to the second, quest 1 is hidden; one second earlier it is found
  // again, so GetData judges by the clock at each call and deletes nothing. Quest 4 is hidden at
  // both times, as it has no table row to judge by, though it was found while the value was 0.
  const ConfigValues days{{"c_event_all_reset_time", 7}};
  EXPECT_THAT(found(), ElementsAre(2, 3));
  Clock::SetUtc(1000 + 7 * 86'400 - 1);
  EXPECT_THAT(found(), ElementsAre(1, 2, 3));

  // Adding to a quest that is held changes its count but must not wipe the completion date, which
  // the added record leaves unset.
  done.AddData(Of(&QuestData::QuestIndex, 2, &QuestData::Count, 3));
  EXPECT_EQ(done.GetData(2)->Count, 3);
  EXPECT_EQ(done.GetData(2)->CompleteDate, 1000);
}

TEST_F(ModeRecords, ChallengesShowTheOneToClaim) {
  const TableFile quests("DataQuest_Achievement", R"([{"index":1,"category":101},{"index":2,"category":102},
                                                      {"index":3,"category":103}])");
  Clock::SetUtc(1000);
  ChallengeMissionDatas sent, missions;
  // With the clock at 1000, a mission is new while its date is less than 300 seconds away: 701 is
  // 299 back and counts, 700 is 300 back and doesn't. 1299 lies 299 ahead, as from a server whose
  // clock runs fast, and counts too.
  for (const auto& [slot, dealt, requires_] : {std::tuple{1, 1299, 5}, {2, 701, 5}, {3, 700, 2}})
    sent.Datas.Add(slot, Of(&ChallengeMissionData::nSlot, slot, &ChallengeMissionData::nQuestIndex, slot,
                            &ChallengeMissionData::nRegDate, dealt, &ChallengeMissionData::nRequire, requires_));
  Receive(missions, sent);
  // Receiving the same list again counts its two new missions again, which makes 4.
  Receive(missions, sent);
  EXPECT_EQ(UserData::sIndicatorData->nAddChallengeMissionCount, 4);
  EXPECT_TRUE(missions.IsNewChallengeMission(1));
  EXPECT_TRUE(missions.IsNewChallengeMission(2));
  EXPECT_FALSE(missions.IsNewChallengeMission(3));
  missions.ClearNewChallengeMissionInfo();
  EXPECT_EQ(UserData::sIndicatorData->nAddChallengeMissionCount, 0);

  QuestValueDatas& values = *UserData::dOnceQuestValueDatas;
  values.SetData("101|0|0|0|0", 3);
  EXPECT_EQ(missions.GetDataQuick()->nSlot, 3);  // the last open one
  // The key begins with the quest's category. Category 102 now has the 5 that slot 2 requires, so
  // slot 2 goes ahead of slot 3, which was shown only because nothing could be claimed.
  values.SetData("102|0|0|0|0", 5);
  EXPECT_EQ(missions.GetDataQuick()->nSlot, 2);
  // Setting a mission with a completion date drops the stored value of its category and makes the
  // quest inactive, yet the mission can still be found by its quest index.
  missions.GetData(2)->nCompleteDate = 1;
  missions.SetData(missions.GetData(2));  // counts from 0
  EXPECT_FALSE(values.GetData("102|0|0|0|0"));
  EXPECT_FALSE(missions.IsActivetedQuest(2));
  EXPECT_TRUE(missions.GetDataByQuestIndex(2));
  missions.RemoveData(1);
  EXPECT_FALSE(missions.IsActivetedQuest(1));
}

TEST_F(ModeRecords, HigherLevelsSendMorePartiesAway) {
  const ConfigValues config{{"c_request_list_lv", 10}};
  std::string levels;
  // Level n needs n - 1 experience, so the loop below reaches a level exactly by setting PlayerExp
  // to level - 1. The row for level 41 lies far above, at 1000.
  for (int level = 1; level <= 40; ++level)
    levels += Format(R"({0}{{"Level":{1},"Exp":{2}}})", level > 1 ? "," : "", level, level - 1);
  const TableFile table("DataMain_PlayerLv", "[" + levels + ",{\"Level\":41,\"Exp\":1000}]");
  // The fourth slot opens at level 10 itself, the value of c_request_list_lv, and not at 9. Level
  // 40 has no more slots than level 25.
  for (const auto& [level, slots] : {std::pair{9, 3}, {10, 4}, {25, 5}, {40, 5}}) {
    UserData::sCharacterData->PlayerExp = level - 1;
    EXPECT_EQ(RequestMissionDatas::GetRequestMissionOpenSlot(), slots) << level;
  }
  EXPECT_EQ(RequestMissionDatas::GetRequestMissionOpenPartyCount(), 2);  // without a value

  RequestMissionDatas missions;
  Clock::SetUtc(1000);
  // Slot 0 stands for no mission and is not stored. The list is therefore still empty, and an
  // empty list does raise the event.
  missions.SetData(Of(&RequestMissionData::nSlot, 0));
  EXPECT_TRUE(missions.Datas.Empty());
  EXPECT_TRUE(missions.CheckRequestMissionEvent());
  // Two missions are under way, as many as there are open parties, so nothing is to be done at
  // 1000. At 1001 their completion time is reached, and that very second already counts as
  // complete.
  for (const std::int32_t slot : {1, 2})
    missions.SetData(Of(&RequestMissionData::nSlot, slot, &RequestMissionData::nCompleteTime, 1001));
  EXPECT_FALSE(missions.CheckRequestMissionEvent());
  Clock::SetUtc(1001);
  EXPECT_TRUE(missions.CheckRequestMissionEvent());
}

TEST_F(ModeRecords, PurchasesCountFromTheirPeriodsStart) {
  const TableFile products("DataItem_shop", R"([{"ID":1,"periodlimit_day":1},{"ID":7,"periodlimit_day":7},
      {"ID":30,"periodlimit_day":30},{"ID":14,"periodlimit_day":14},{"ID":40,"onsale":1}])");
  ShopBuyDatas bought;
  bought.SetData(Make<ShopBuyData>());  // no product
  EXPECT_TRUE(bought.Datas.Empty());
  // Product 99 is in no table, so its purchase cannot be looked up afterwards. The others start
  // with 2 bought and a reset due at 5000.
  for (const std::int32_t product : {1, 7, 30, 14, 99})
    bought.SetData(Of(&ShopBuyData::nShopID, product, &ShopBuyData::nBuyAmount, 2, &ShopBuyData::nResetTime, 5000));
  // The reset time itself still belongs to the old period: at 5000 the 2 bought remain, and only
  // at 5001 do they fall to 0.
  Clock::SetUtc(5000);
  EXPECT_EQ(bought.GetData(1)->nBuyAmount, 2);
  Clock::SetUtc(5001);
  struct Case {
    std::int32_t product, amount, reset;
  };
  // The limits of 1, 7 and 30 days each restart from their own period's start. A limit of 14 days
  // has none, so its amount and reset time stay as they came.
  for (const Case& test : {Case{1, 0, UtilFunction::GetDailyInitTime()},
                           {7, 0, UtilFunction::GetWeeklyInitTime()},
                           {30, 0, UtilFunction::GetMonthlyInitTime()},
                           {14, 2, 5000}}) {
    EXPECT_EQ(bought.GetData(test.product)->nBuyAmount, test.amount) << test.product;
    EXPECT_EQ(bought.GetData(test.product)->nResetTime, test.reset) << test.product;
  }
  EXPECT_FALSE(bought.GetData(99));

  // The events have to be in place before the shop is received, because decoding adds the products
  // they offer. Product 1 has two events but gets a single entry, with the second one's end of
  // 7000; 99 has no table row and gets none.
  for (const auto& [product, end] : {std::pair{1, 6000}, {1, 7000}, {40, 8000}, {99, 9000}}) {
    const auto event = Make<GMEventData>();
    event->nType = _tagGMEVENT_TYPE::SHOP_LIMITED_PERIOD;
    event->nValue1 = product;
    event->nEndDate = end;
    UserData::lGMEventDatas->Datas.push_back(event);
  }
  ShopDatas shop, sent;
  for (const std::int32_t product : {40, 7, 7}) sent.Datas.push_back(Of(&ShopData::ShopID, product));
  Receive(shop, sent);
  ASSERT_EQ(shop.Datas.size(), 4u);  // one by the events
  EXPECT_EQ(shop.GetData(1)->ExpireTime, 7000);
  EXPECT_TRUE(shop.GetData(1)->sShopBase);
  // Product 40 came from the server, so its event neither adds a second entry nor sets an end.
  EXPECT_EQ(shop.GetData(40)->ExpireTime, 0);
  EXPECT_EQ(shop.GetData(7), shop.Datas[2]);  // the last
  // Removes just one of the two entries of product 7; the other is then found at index 1.
  shop.RemoveData(7);
  EXPECT_EQ(shop.GetData(7), shop.Datas[1]);
}

TEST_F(ModeRecords, AGuildWarListsTheStrongestFirstAndSumsItsAttacks) {
  GuildPVPSimpleUserDatas members, sent;
  using Member = GuildPVPSimpleUserData;
  // Sorted by power, then by experience, both falling: 3 goes before 1 by 10 against 9, while 2
  // and 4 tie in both and stay as sent. Members 2 and 3, with a gauge of 0 or less, are the two
  // kills.
  for (const auto& [csn, power, exp, gauge] : {std::tuple{1, 50, 9, 10}, {2, 70, 1, 0}, {3, 50, 10, -3}, {4, 70, 1, 1}})
    sent.Datas.push_back(
        Of(&Member::nCSN, csn, &Member::nTotalPower, power, &Member::nMainExp, exp, &Member::nAllTotalHPGauge, gauge));
  Receive(members, sent);
  std::vector<std::int32_t> order;
  for (const Ptr<Member>& member : members.Datas) order.push_back(member->nCSN);
  EXPECT_THAT(order, ElementsAre(2, 4, 3, 1));
  EXPECT_EQ(members.GetKillCount(), 2);
  EXPECT_FALSE(members.CheckAllKill());
  // With no members at all, all of them count as killed.
  EXPECT_TRUE(GuildPVPSimpleUserDatas().CheckAllKill());

  using enum _tagGAME_RESULT_TYPE;
  GuildPVPUserResultDatas attacks;
  // Player 1 attacks three times, for 3 x (10 + 5) = 45 points and 3 x 50 = 150 percent. Of the
  // two attacks on player 1 the draw is a successful defense and the win is not, which leaves 1.
  for (const auto& [from, on, result] :
       {std::tuple{1, 9, WIN}, {9, 1, DRAW}, {1, 8, LOSE}, {9, 1, WIN}, {1, 7, DRAW}}) {
    using Attack = GuildPVPUserResultData;
    attacks.Datas.push_back(Of(&Attack::nAttackerCSN, from, &Attack::nOtherCSN, on, &Attack::nGetDamagedScore, 10,
                               &Attack::nGetBreakScore, 5, &Attack::nGetDamagedPecent, 50));
    attacks.Datas.back()->eResult = result;
  }
  // The configured number limits the attacks counted and sets the length of aResult, with negative
  // values taken as 0. It doesn't limit the sums: with 2, all three attacks still add up to 45.
  for (const int most : {2, 5, 0, -1}) {
    const ConfigValues config{{"c_guildwar_attackcount", most}};
    const GuildPVPUserTotals totals = attacks.GetUserData(1);
    EXPECT_EQ(totals.totalGetScore, 45);
    EXPECT_EQ(totals.totalDamagedPecent, 150);
    EXPECT_EQ(totals.totalDefenseSueccssCount, 1);
    EXPECT_EQ(totals.totalAttackerCount, std::clamp(most, 0, 3));
    ASSERT_EQ(totals.aResult.size(), static_cast<std::size_t>(std::max(0, most)));
    // Results stand in the order of the attacks, and places without an attack are filled with
    // LOSE.
    if (most == 5) EXPECT_THAT(totals.aResult, ElementsAre(WIN, LOSE, DRAW, LOSE, LOSE));
  }
}

TEST_F(ModeRecords, GuildsAndFriendsCountTheirMembers) {
  const ConfigValues config{{"c_guild_default_capacity", 2}, {"c_guildwar_master_sleep_assign_match", 100}};
  using enum _tagFRIENDSTATUS;
  GuildData guild;
  guild.DailyInitGMTime = 500;
  std::int32_t csn = 0;
  // Four of the five members are accepted, twice the capacity of 2 set above. The attendance count
  // stops at that capacity, but the member count further down doesn't and gives 4.
  for (const auto& [status, attended] :
       {std::pair{ACCEPTED, 499}, {ACCEPTED, 500}, {ACCEPTED, 0}, {WAIT, 10}, {ACCEPTED, 1}}) {
    const auto member =
        Of(&FriendData::FriendCSN, ++csn, &FriendData::GuildAttendanceTime, attended, &FriendData::FriendPointTime, 7);
    member->Status = status;
    guild.dMemberDatas->SetData(member);
  }
  EXPECT_EQ(guild.GetGuildAttendanceCount(), 2);
  guild.GetGuildMemberData(2)->GuildAttendanceTime = 2;
  EXPECT_EQ(guild.GetGuildAttendanceCount(), 2);  // as many as there is room for
  EXPECT_EQ(guild.GetGuildMemberCount(ACCEPTED), 4);

  FriendDatas& members = *guild.dMemberDatas;
  EXPECT_EQ(members.GetSendFriendPointCount(), 0);
  members.ResetFrinedPointTime();
  EXPECT_EQ(members.GetSendFriendPointCount(), 1);
  // Member 4 is still on WAIT, and the reset passes it over.
  EXPECT_EQ(members.GetData(4)->FriendPointTime, 7);
  members.GetData(1)->FriendPointTime = 2000;
  // A time equal to the one given is kept, so the limit itself already belongs to the new day.
  members.ResetFrinedPointTime(2000);
  EXPECT_EQ(members.GetData(1)->FriendPointTime, 2000) << "has had those of today";

  Clock::SetUtc(1000);
  members.GetData(1)->LoginDate = 1000;
  // Member 1 logged in this very second, but without the right authority that doesn't help: the
  // check holds until a manager has been active.
  EXPECT_TRUE(members.CheckGuildAuthorityOut());
  members.GetData(2)->Authority = _tagGUILDAUTHORITY::MANAGER;
  // The limit is 100 seconds with the clock at 1000, so a login at 900 is exactly 100 seconds old
  // and already too long ago, while 901 is not.
  for (const auto& [login, isOut] : {std::pair{900, true}, {901, false}}) {
    members.GetData(2)->LoginDate = login;
    EXPECT_EQ(members.CheckGuildAuthorityOut(), isOut) << login;
  }

  // Only the player's own guild pays the player.
  guild.GuildSN = 8;
  guild.GuildConquestPoint = 300;
  InventoryData coins;
  coins.ItemID = 5;
  coins.Amount = 50;
  GuildData received;
  Receive(received, guild);
  // The player isn't in guild 8 yet, so neither the guild's 300 points nor this spending reaches
  // the player.
  received.UseGuildMoney(coins);
  EXPECT_EQ(UserData::myUserInfo->MyPoint_Conquest(), 0);
  // Has to be set before the guild is received again, as it is the decoding that hands its 300
  // points to the player. Spending 50 of item 5 then leaves 250, and item 6 is no conquest money
  // and changes nothing.
  UserData::sCharacterData->GuildSN = 8;
  Receive(received, guild);
  EXPECT_EQ(UserData::myUserInfo->MyPoint_Conquest(), 300);
  received.UseGuildMoney(coins);
  EXPECT_EQ(UserData::myUserInfo->MyPoint_Conquest(), 250);
  coins.ItemID = 6;
  received.AddGuildMoney(coins);
  EXPECT_EQ(UserData::myUserInfo->MyPoint_Conquest(), 250);
}

TEST_F(ModeRecords, FriendsShowTheirHeroAsDressed) {
  const TableFile heroes("DataHero_HeroBase", R"([{"id":1001,"type":1,"heroIcon":"mia","heroSkelo":"mia_s"}])");
  const TableFile costumes("DataHero_Costume", R"([{"id":20,"heroIcon":"mia_sea"}])");
  struct Case {
    std::int32_t hero, costume;
    const char* icon;
    const char* skelo;
  };
  // The costume replaces only what its row has: costume 20 brings an icon but no skeleton, so the
  // hero's own is kept. Costumes 1 and 21 have no row and change nothing, and without a hero even
  // a valid costume shows nothing.
  for (const Case& test : {Case{1001, 0, "mia", "mia_s"},
                           {1001, 1, "mia", "mia_s"},
                           {1001, 20, "mia_sea", "mia_s"},
                           {1001, 21, "mia", "mia_s"},
                           {0, 20, "", ""}}) {
    FriendData person;
    person.DefenderHeroID = test.hero;
    person.DefenderHeroCostume = test.costume;
    EXPECT_EQ(person.GetHeroIcon(), test.icon) << test.costume;
    EXPECT_EQ(person.GetHeroSkelo(), test.skelo) << test.costume;
  }
}

TEST_F(ModeRecords, MailTellsTheBadge) {
  std::int32_t badge = 0, count = 0;
  // The listener writes to locals of this test through references, so it must be removed before
  // they go out of scope. The checks in between are all EXPECT, which carry on after a failure and
  // so always reach the removal.
  const auto token = UtilEventManager::checkIndicator.Add(
      [&](std::int32_t type, UtilEventManager::ListParams) { badge = type, ++count; });
  MailDatas mails, sent;
  for (const std::int32_t sn : {1, 2, 2}) sent.Datas.push_back(Of(&MailData::MailSN, sn));
  sent.Datas[0]->MailType = _tagMAILTYPE::GIFT;
  Receive(mails, sent);
  EXPECT_EQ(badge, 1);
  // The badge is 1 for three mails: it tells that there is something unread, not how much.
  EXPECT_EQ(UserData::sIndicatorData->MailCount, 1);
  mails.SetReadMail(_tagMAILTYPE::NORMAL);
  EXPECT_EQ(mails.GetReadMailCount(_tagMAILTYPE::NORMAL), 0);
  EXPECT_EQ(UserData::sIndicatorData->MailCount, 1);
  // Mail 2 was sent twice and only one copy goes, which leaves two mails. Once the gift is removed
  // as well, the remaining mail has been read and the badge goes out.
  mails.Remove(2);
  EXPECT_EQ(mails.Datas.size(), 2u);
  mails.Remove(1);
  EXPECT_EQ(UserData::sIndicatorData->MailCount, 0);
  // One call each for the Receive, the SetReadMail and the two Removes.
  EXPECT_EQ(count, 4);
  UtilEventManager::checkIndicator.Remove(token);
}

TEST_F(ModeRecords, BannersAndNoticesAreShownInTheirTime) {
  BannerDatas banners, sentBanners;
  for (const auto& [index, priority, end] : {std::tuple{1, 1, 200}, {2, 5, 150}, {3, 3, 200}}) {
    sentBanners.Datas.push_back(Of(&BannerData::nIndex, index, &BannerData::nPrioty, priority, &BannerData::nStartDate,
                                   100, &BannerData::nEndDate, end));
    sentBanners.Datas.back()->nType = index == 3 ? _tagBANNERTYPE::LINK : _tagBANNERTYPE::MAIN;
  }
  Receive(banners, sentBanners);
  // Receiving sorts by falling priority: 5, 3, 1.
  EXPECT_EQ(banners.Datas[0]->nIndex, 2);
  EXPECT_EQ(banners.Datas[1]->nIndex, 3);
  NoticeDatas notices, sentNotices;
  for (const auto& [index, end] : {std::pair{3, 200}, {7, 150}})
    sentNotices.Datas.push_back(
        Of(&NoticeData::nIndex, index, &NoticeData::nStartDate, 100, &NoticeData::nEndDate, end));
  Receive(notices, sentNotices);
  struct Case {
    std::int32_t now, mainBanners, notice;
  };
  // Both ends of a period are included: something is shown from 100 on, and what ends at 150 is
  // gone at 151. Banner 3 is running too but is a LINK, so it never counts as MAIN. While both
  // notices run, 7 is the one given.
  for (const Case& test : {Case{99, 0, 0}, {100, 2, 7}, {150, 2, 7}, {151, 1, 3}, {200, 1, 3}, {201, 0, 0}}) {
    Clock::SetUtc(test.now);
    EXPECT_EQ(banners.GetBannerCount(_tagBANNERTYPE::MAIN), test.mainBanners) << test.now;
    // Banner 1 runs as long as any MAIN banner does, so it must be found exactly while the count
    // is above 0.
    EXPECT_EQ(banners.GetData(1) != nullptr, test.mainBanners > 0) << test.now;
    const auto notice = notices.GetNowData();
    EXPECT_EQ(notice ? notice->nIndex : 0, test.notice) << test.now;
  }
}

TEST_F(ModeRecords, TheTowerIsCountedInTens) {
  const TableFile areas("DataStage_AreaBase", R"([{"area_index":50001,"mode":5,"start_stage":1000},
      {"area_index":50002,"mode":5,"start_stage":2000,"difficulty":1},{"area_index":7,"mode":1,"start_stage":1000}])");
  const TableFile floors("DataStage_Tower_Floor", R"([{"index":1010,"month_01":10},{"index":1100,"month_01":100},
                                                      {"index":2020,"month_01":20}])");
  TowerStageData tower;
  tower.nTowerHardFloor = 19;
  struct Case {
    std::int32_t area, floor, stage;
  };
  // The floor is taken up to the next ten and added to the area's start_stage to find the table
  // row: floor 95 gives 1000 + 100 = 1100, whose month_01 is 100. Floor 100 stays there. Area
  // 50002 has difficulty 1 and uses the hard floor, so 19 leads to 2020. An unknown area and one
  // of another mode give 0.
  for (const Case& test : {Case{50001, 0, 10},
                           {50001, 5, 10},
                           {50001, 95, 100},
                           {50001, 100, 100},
                           {50002, 0, 20},
                           {50003, 0, 0},
                           {7, 0, 0}}) {
    tower.nTowerNormalFloor = test.floor;
    EXPECT_EQ(tower.FindNextStatStageIndex(test.area), test.stage) << test.area << ' ' << test.floor;
  }
  // Months count from 0, so -1 and 12 lie just outside the year and give no stage.
  for (const std::int32_t month : {-1, 12}) {
    tower.nTowerCurrentMonth = month;
    EXPECT_EQ(tower.FindNextStatStageIndex(50002), 0);
  }
}

TEST_F(ModeRecords, ABattleReportSumsWhatEachDid) {
  using enum _tagBattleReportType;
  const TableFile heroes("DataHero_HeroBase",
                         R"([{"id":1001,"type":1,"name":"Mia"},{"id":1002,"type":1,"name":"Lent"}])");
  // HeroOfUnit is shared with the other tests, hence the copy that is put back at the end.
  const auto before = Upward().HeroOfUnit;
  Upward().HeroOfUnit = [](bool isPlayerTeam, std::int32_t hsn) { return !isPlayerTeam ? 9 : hsn == 5 ? 1001 : 1002; };
  constexpr std::int32_t large = 30'000'005;  // of a server that counts the heroes of all players in one row
  BattleReportData report;
  // The report's functions accept any unit type with these two members, so the names have to match
  // what they read.
  struct Unit {
    bool m_bPlayerTeam;
    std::int32_t m_nHSN;
  };
  const Unit mia{true, large}, lent{true, 6}, foe{false, 5}, otherFoe{false, 7};
  // The null entry is skipped. A player's serial is 10'000'000 plus the last seven digits of the
  // HSN, so 30'000'005 becomes 10'000'005; foes start at 20'000'000 instead.
  report.LoadHeroList(std::vector<const Unit*>{&mia, nullptr, &foe});
  EXPECT_EQ(report.m_heroReportDatas.Count(), 2);
  EXPECT_EQ(report.GetHeroReportData(10'000'005)->m_heroName, "Mia");
  const auto hit = [&](const Unit& unit, std::int32_t damage) {
    report.AddBattleReportData(BattleReportData::GetHeroReportSN(&unit), Attack_Normal_RaidBoss, damage);
  };
  hit(mia, 100);
  // Lent and the second foe were not in the loaded list; their entries come into being with the
  // first hit. All four hits count towards the total: 100 + 40 + 10 + 5 = 155.
  hit(lent, 40);
  hit(foe, 10);
  hit(otherFoe, 5);
  report.AddEffectReportData(10'000'005, true, "haste", 2);
  EXPECT_EQ(report.GetBattleReportData(&mia, Buff), 2);
  EXPECT_EQ(report.GetHeroReportData(10'000'005)->GetEffectReport(Buff), 2);
  EXPECT_EQ(report.GetTotalScore(), 155);

  const auto scores = report.GetHeroReportDatas(true, false, true);
  ASSERT_EQ(scores.Count(), 3);
  // Foes of the same hero are merged under 30'000'000 plus the hero's id, here 9, with 10 + 5 = 15
  // damage. The merged entry must be a new object, or the first foe's own 10 would change too.
  const Ptr<HeroReportData> foes = *scores.Find(30'000'009);
  EXPECT_EQ(foes->TotalAttack_RaidBoss(), 15);
  EXPECT_TRUE(foes->bEnemyTeamDummy());
  EXPECT_EQ(report.GetHeroReportData(20'000'005)->TotalAttack_RaidBoss(), 10);  // itself unchanged

  const auto own = Of(&HeroData::HSN, large, &HeroData::HeroID, 1001);
  // Stored under the full HSN, which is what the deck holds, not under the shortened serial. HSN 6
  // is not among the player's heroes, so it is missing from both the deck list and the hero
  // scores, while the dungeon score still has all 155.
  UserData::dHeroDatas->Datas.Set(large, own);
  EndGameHeroUnitDatas deck;
  deck.aUnitDatas[0].nHSN = large;
  deck.aUnitDatas[1].nHSN = 6;
  const auto raid = report.GetBossRaidResultData(deck, 2, 3000);
  EXPECT_EQ(raid->sDeckList, "30000005~");
  EXPECT_EQ(BossRaidResultData::ConvertToString(raid->heroScores), "1001|100~");
  EXPECT_EQ(raid->nDungeonScore, 155);

  EXPECT_EQ(report.GetHeroReportData(10'000'005)->GetEffectReport(1),
            "\t[Hero Report Serial] : 10000005 Mia\n\thaste : 2\n\ttotalBuffCount : 2\n");
  EXPECT_THAT(report.GetReport_Attack_RaidBoss(0), testing::HasSubstr("Attack_Normal_RaidBoss : 100\n"));
  Upward().HeroOfUnit = before;
}
