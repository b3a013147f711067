/*
 * Asks for the lists in which other players appear and holds them against one another, so that a
 * player is the same wherever he is met. Acquaintance fetches each profile once, and
 * CompareCompany and CompareRankings run through the lists and compare the entries with it.
 * Requests also bring the account up to date, so the tests move the clock, ask for a list and only
 * then look at what the others have done. The smaller tests follow single habits: visits, mails,
 * gifts, friendships, the hard tower and last week's ranking.
 */
#include <gtest/gtest.h>

#include <map>
#include <string>
#include <tuple>

#include "engine/base/Clock.h"
#include "net/records/Account.h"
#include "net/records/Arena.h"
#include "net/records/BossRaid.h"
#include "net/records/Friends.h"
#include "net/records/Guild.h"
#include "net/records/Heroes.h"
#include "net/records/Mail.h"
#include "net/records/MiniGames.h"
#include "net/records/Ranking.h"
#include "net/records/Rifts.h"
#include "net/records/StageProgress.h"
#include "net/records/Tower.h"
#include "net/requests/Requests.h"
#include "standin/Answers.h"
#include "standin/world/GuildWorld.h"
#include "standin/world/ModeWorld.h"
#include "standin/world/Players.h"
#include "support/ServerHarness.h"
#include "support/TableFile.h"
#include "tests/standin/Promises.h"

namespace OtherPlayersTests {
using namespace PacketProtocol;
using PromiseTests::AnswerTo;

/// Lists are held against the profiles that they open.
class Acquaintance {
 public:
  explicit Acquaintance(Account& account) : account_(account) {}
  const OtherUserDetailData& ProfileOf(std::int32_t csn) {
    // Asked for once per player and kept afterwards. Entries of a std::map don't move, so a
    // reference handed out earlier stays good when more profiles are added.
    const auto [at, isNew] = profiles_.try_emplace(csn);
    if (isNew) {
      InPacket told = AnswerTo(account_, CI_OtherUserDetailInfo, csn, "");
      // A byte stands ahead of the profile and has to be read away first.
      told.Decode1();
      told(at->second);
    }
    return at->second;
  }
  void Compare(const char* list, std::int32_t csn, const std::string& name, std::int32_t exp, std::int32_t hero) {
    const OtherUserDetailData& player = ProfileOf(csn);
    EXPECT_EQ(std::tie(name, exp, hero), std::tie(player.sName, player.nPlayerExp, player.sDefenderHero->HeroID))
        << csn << " among the " << list;
  }
  void CompareGuild(const char* list, std::int32_t csn, const std::string& guild) {
    EXPECT_EQ(guild, ProfileOf(csn).sGuildName) << csn << " among the " << list;
  }

 private:
  Account& account_;
  std::map<std::int32_t, OtherUserDetailData> profiles_;
};

void CompareCompany(Account& account, Acquaintance& known) {
  FriendDatas friends;
  AnswerTo(account, CI_FriendList)(friends);
  for (const auto& [csn, one] : friends.Datas) {
    known.Compare("friends", csn, one->Name, one->PlayerExp, one->DefenderHeroID);
    known.CompareGuild("friends", csn, one->GuildName);
  }
  OtherUserDatas proposed;
  AnswerTo(account, CI_RecommendFriend)(proposed);
  for (const auto& [csn, one] : proposed.Datas)
    known.Compare("proposed", csn, one->Name, one->PlayerExp, one->DefenderHeroID);
  InPacket lent = AnswerTo(account, CI_FriendHeroList, 1, 1);
  RequestFriendHeroDatas helpers;
  // Two numbers stand ahead of the helpers.
  for (int list = 0; list < 2; ++list) lent.Decode4();
  lent(helpers);
  for (const Ptr<RequestFriendHeroData>& one : helpers.Datas) {
    const OtherUserDetailData& profile = known.ProfileOf(one->nCSN);
    // The profile's own experience is passed in, so only name and hero are really compared here.
    // The hero's level follows below.
    known.Compare("helpers", one->nCSN, one->Name, profile.nPlayerExp, one->sHeroData->HeroID);
    EXPECT_EQ(one->sHeroData->Level, profile.sDefenderHero->Level) << one->nCSN;
  }
  for (const auto& [csn, one] : account.sGuildData->dMemberDatas->Datas) {
    known.Compare("members", csn, one->Name, one->PlayerExp, one->DefenderHeroID);
    // Days that the profile doesn't know are passed over. For the others, a round shown in the
    // guild can't be above the player's best of all seasons: with a best of 20, a 25 in the list
    // would fail.
    for (const auto& [day, dungeon] : one->mGuildDungeonDatas->Datas)
      if (const auto best = known.ProfileOf(csn).dGuildDungeonDatas->GetData(day))
        EXPECT_LE(dungeon->nShowGuildBestRound, best->nAllSeasonBestRound) << csn;
  }
}

void CompareRankings(Account& account, Acquaintance& known) {
  InPacket arena = AnswerTo(account, CI_Arena_RankingAndRecord, std::uint8_t{0});
  arena.Decode1();
  RankingDatas best, lastWeek, around, climbers;
  // The answer holds the lists in this order, so last week's must be read to reach the one behind
  // it.
  arena(best)(lastWeek)(around);
  for (const RankingDatas* const list : {&best, &around})
    for (const Ptr<RankingData>& one : list->Datas) {
      known.Compare("rivals", one->nCSN, one->sName, one->nPlayerExp, one->nHeroIndex);
      const ArenaData& season = *known.ProfileOf(one->nCSN).sArenaData;
      EXPECT_EQ(std::tie(one->nScore, one->nRanking), std::tie(season.nArenaPoint, season.nRanking)) << one->nCSN;
    }
  // Points and rank are held against the fields that the profile keeps for last week, not against
  // those of the running season.
  for (const Ptr<RankingData>& one : lastWeek.Datas) {
    const ArenaData& season = *known.ProfileOf(one->nCSN).sArenaData;
    EXPECT_EQ(std::tie(one->nScore, one->nRanking), std::tie(season.nPrevArenaPoint, season.nPrevArenaRanking))
        << one->nCSN << " last week";
  }
  AnswerTo(account, CI_TowerMode_Hard_Ranking, 0)(climbers);
  for (const Ptr<RankingData>& one : climbers.Datas)
    known.Compare("climbers", one->nCSN, one->sName, one->nPlayerExp, one->nHeroIndex);
  TowerStageData own;
  TowerStageDatas floors;
  // The player's own tower comes first and is only read to get to the floors of the others.
  AnswerTo(account, CI_TowerMode_Info, 0)(own)(floors);
  for (const auto& [csn, tower] : floors.Datas)
    EXPECT_EQ(tower->nTowerNormalFloor, known.ProfileOf(csn).sTowerStageData->nTowerNormalFloor) << csn;
  InPacket raid = AnswerTo(account, CI_BossRaid_Ranking, 0);
  raid.Decode4();
  BossRaidRankingDatas raiders;
  raid(raiders);
  for (const auto& [csn, one] : raiders.Datas) known.CompareGuild("raiders", csn, one->GuildName);
  EventSnowRankingDataCollection snow;
  AnswerTo(account, CI_EventSnowRanking, 1)(snow);
  for (const Ptr<EventSnowRankingData>& one : snow.GetEventSnowRankingDatas(0)->Datas)
    known.Compare("snowball fighters", one->nCSN, one->sName, one->nPlayerExp, one->nHeroIndex);
  for (const Ptr<RiftDungeonData>& rift : account.lRiftDungeonDatas->Datas) {
    InPacket told = AnswerTo(account, CI_RiftUserList, rift->RID);
    told.Decode1();
    // The rift is sent once more ahead of its visitors and must be decoded to reach them.
    RiftDungeonData same;
    RiftUserDungeonDatas visitors;
    told(same)(visitors);
    for (const auto& [csn, one] : visitors.Datas) {
      known.Compare("visitors", csn, one->Name, one->EXP, one->DefenderHeroIndex);
      // A visitor from outside the player's guild has no entry there, so the world is asked to
      // describe him.
      const Ptr<FriendData> member = account.sGuildData->GetGuildMemberData(csn),
                            listed = member ? member : World::Describe(account, csn, _tagFRIENDSTATUS::WAIT);
      EXPECT_GE(listed->LoginDate, Account::Now()) << csn << " is in a rift that has just opened";
    }
  }
}

TEST(OtherPlayers, AreTheSameWhereverOneMeetsThem) {
  constexpr std::int32_t lender = 3001, adventurer = 3501, rival = 5050, stranger = 6003;
  ServerHarness app;
  Account& account = app.account;
  World::EnterGuild(account, account.mRecommendGuildData->GetData(11), _tagGUILDAUTHORITY::NORMAL);
  for (const std::int32_t csn : {lender, adventurer, rival, stranger}) AnswerTo(account, CI_FriendInvite, csn);
  for (const int days : {0, 9, 11}) {
    SCOPED_TRACE(days);
    // The days add up: the three rounds are held on day 0, day 9 and day 20.
    Clock::SetUtc(Account::Now() + days * secondsPerDay);
    // The player grows as well, by 0, then 27000, then 33000 points.
    account.Give(_tagITEMID::PLAYEREXP, 3000 * days);
    account.sArenaData->nAttackSuccessCount = 1;  // so that he has a place
    AnswerTo(account, CI_Arena_Match_List);
    // Opened after the clock has moved, since CompareRankings wants the visitors to have been here
    // no earlier than now.
    ModeWorld::OpenRifts(account);
    AnswerTo(account, CI_MyGuildInfo);
    // Made anew in each round, because profiles kept from an earlier day would be behind the
    // lists.
    Acquaintance known(account);
    CompareCompany(account, known);
    CompareRankings(account, known);
  }
}

/// The guild's list would say that he wasn't.
TEST(OtherPlayers, WereHereWhenTheyBecameFriends) {
  ServerHarness app;
  Account& account = app.account;
  World::EnterGuild(account, account.mRecommendGuildData->GetData(11), _tagGUILDAUTHORITY::NORMAL);
  AnswerTo(account, CI_MyGuildInfo);
  // Everybody but the player himself is invited, so that the friend list and the guild list speak
  // of the same people.
  for (const auto& [csn, member] : account.sGuildData->dMemberDatas->Datas)
    if (csn != Account::character) AnswerTo(account, CI_FriendInvite, csn);
  // A minute passes before the friend list is asked for, which gives the invitations time to be
  // answered.
  Clock::SetUtc(Account::Now() + 60);
  AnswerTo(account, CI_FriendList);
  AnswerTo(account, CI_MyGuildInfo);
  // Friends from outside the guild have no entry to compare with and are passed over.
  for (const auto& [csn, friendly] : account.dFriendDatas->Datas)
    if (const Ptr<FriendData> member = account.sGuildData->GetGuildMemberData(csn))
      EXPECT_EQ(friendly->LoginDate, member->LoginDate) << csn;
}

TEST(OtherPlayers, ClimbTheHardTowerUntilItCloses) {
  const ServerHarness app;
  const auto best = [](int day) {
    // Moves to a day of the current month: on the 20th, day 1 means 19 days back. The time of day
    // stays as it is.
    Clock::SetUtc(Clock::UtcSeconds() + (day - UtilFunction::RegionNow().Day()) * secondsPerDay);
    return ModeWorld::HardFloorsAt(1, ModeWorld::HardSeasonPassed());
  };
  // There are two seasons in a month. The first has just begun on the 1st and is climbed to the
  // top by the 14th; the second begins on the 15th. The last check asks for the 28th, a day that
  // February has, too.
  EXPECT_LT(best(1), 10);
  EXPECT_EQ(best(14), 100);
  EXPECT_LT(best(15), 10);
  EXPECT_EQ(best(28), 100);
}

TEST(OtherPlayers, WereHereWhenTheyWrote) {
  constexpr std::int32_t friends = 4001;
  ServerHarness app;
  Account& account = app.account;
  const std::string name = account.dFriendDatas->GetData(friends)->Name;
  AnswerTo(account, CI_MailWrite, "Guest", name, "hello");
  AnswerTo(account, CI_FriendList);
  // The last mail in the box is the friend's answer, and the list must show him here at the moment
  // when he sent it.
  EXPECT_EQ(account.dFriendDatas->GetData(friends)->LoginDate, account.lMailDatas->Datas.back()->SendDate);
}

TEST(OtherPlayers, ReturnPointsAfterTheyWereGivenSome) {
  ServerHarness app;
  // Noted before the points go out, so that older mails with points aren't counted below.
  const std::int32_t given = Account::Now();
  AnswerTo(app.account, CI_SendFriendPointAll);
  // The end of the same day: what is given today has to be returned by then.
  Clock::SetUtc(UtilFunction::GetDailyInitTime(given));
  AnswerTo(app.account, CI_FriendList);
  std::int32_t returned = 0;
  for (const Ptr<MailData>& mail : app.account.lMailDatas->Datas)
    if (mail->MailType == _tagMAILTYPE::FRIENDPOINT && mail->SendDate >= given) ++returned;
  EXPECT_EQ(returned, 4);
}

TEST(OtherPlayers, BecomeFriendsWhileThereIsRoom) {
  // Set before the harness is made, so that the account already starts under this limit.
  const ConfigValues most({{"c_alliance_max", 5}});
  ServerHarness app;
  for (const std::int32_t csn : {3001, 3002}) AnswerTo(app.account, CI_FriendInvite, csn);
  Clock::SetUtc(Clock::UtcSeconds() + 60);
  AnswerTo(app.account, CI_FriendList);
  // Two were invited, but the number has to stop at exactly five, neither short of the limit nor
  // above it.
  EXPECT_EQ(app.account.dFriendDatas->GetStatusCount(_tagFRIENDSTATUS::ACCEPTED), 5);
}

TEST(OtherPlayers, StandBesideThePlayerInLastWeeksRanking) {
  ServerHarness app;
  std::tie(app.account.sArenaData->nPrevArenaRanking, app.account.sArenaData->nPrevArenaPoint) = std::tuple(3, 1688);
  InPacket arena = AnswerTo(app.account, CI_Arena_RankingAndRecord, std::uint8_t{0});
  arena.Decode1();
  RankingDatas now, lastWeek;
  arena(now)(lastWeek);
  // Place 3 is index 2. The player must stand there with the points that the account holds for
  // last week.
  EXPECT_EQ(lastWeek.Datas[2]->nCSN, Account::character);
  EXPECT_EQ(lastWeek.Datas[2]->nScore, 1688);
}
}  // namespace OtherPlayersTests
