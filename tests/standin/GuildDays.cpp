// What the guild's screens tell of a member's day: his last visit, the attendance, donations, dungeons, wars and rifts.
#include <gtest/gtest.h>

#include <map>
#include <set>
#include <tuple>

#include "core/time/ServerTime.h"
#include "data/general/DataMain_Config.h"
#include "net/records/Friends.h"
#include "net/records/GuildWar.h"
#include "standin/world/ModeWorld.h"
#include "standin/world/Players.h"
#include "support/ServerClock.h"
#include "tests/standin/Promises.h"

namespace PromiseTests {
// Each test starts at the first second of a guild week and holds what the guild screens say
// against what earlier looks have shown. Compare writes down in came_ who was seen on each day,
// and the dungeon entries and yesterday's count are judged by that record. So the days since
// Monday must have been compared one after another before a later one is.
struct GuildDays : testing::Test {
  static constexpr std::int32_t day = 86400, open = 11, greyPack = 17, friday = 5;

  GuildDays() { ToMonday(); }
  void ToMonday() {
    SetServerClock(UtilFunction::GetWeeklyInitTime());
    Look();
  }
  void Look() { EXPECT_TRUE(Ask(account, CI_MyGuildInfo)); }
  // Monday is 1 and Sunday is 7. Right at the start of a week the next reset is 604800 seconds
  // away: (604800 - 1) / 86400 is 6, and the day is 1. In the last second the quotient is 0 and
  // the day is 7. Without the - 1 the first second would give day 0.
  std::int32_t Weekday() const { return 7 - (UtilFunction::GetWeeklyInitTime() - 1 - Account::Now()) / day; }

  void Compare(const GuildData& guild) {
    SCOPED_TRACE(guild.GuildName + " on day " + std::to_string(Weekday()));
    std::int32_t visitors = 0;
    // The key is the end of the current day, so looks at different hours share one set. A
    // reference into a std::map stays valid when the lookups below add other days.
    std::set<std::int32_t>& today = came_[{guild.GuildSN, UtilFunction::GetDailyInitTime()}];
    for (const auto& [csn, member] : guild.dMemberDatas->Datas) {
      if (member->Status != _tagFRIENDSTATUS::ACCEPTED) continue;
      // The end of the day on which he logged in is still ahead, so he was here today.
      const bool isHere = UtilFunction::GetDailyInitTime(member->LoginDate) > Account::Now();
      visitors += member->GuildAttendanceTime > 0;
      // The player himself is written down before he is skipped, since yesterday's count includes
      // him.
      if (isHere) today.insert(csn);
      if (csn == Account::character) continue;
      EXPECT_EQ(member->GuildAttendanceTime > 0, isHere) << csn;
      EXPECT_LE(member->LoginDate, Account::Now()) << csn;
      // The exchange stores the new visit and returns the one before, or 0 for somebody seen for
      // the first time.
      EXPECT_GE(member->LoginDate, std::exchange(lastVisits_[csn], member->LoginDate)) << csn << " has left the past";
      EXPECT_GE(member->LoginDate, ModeWorld::LastRiftOf(account, csn)) << csn;
      for (std::int32_t weekday = 1; weekday <= std::min(Weekday(), friday); ++weekday) {
        // Counts back from the end of today: on Wednesday (3) the entry of Monday (1) belongs to
        // the end of today less 2 * 86400 seconds.
        const std::int32_t dayEnd = UtilFunction::GetDailyInitTime() - (Weekday() - weekday) * day;
        EXPECT_EQ(member->mGuildDungeonDatas->GetData(weekday) != nullptr,
                  came_[std::pair(guild.GuildSN, dayEnd)].contains(csn))
            << csn << " in the dungeon of day " << weekday;
      }
    }
    EXPECT_EQ(guild.NowAttendantCount, visitors);
    // Looked up with find, since operator[] would make an empty day and ask for 0 visitors before
    // there is a record.
    const auto yesterday = came_.find({guild.GuildSN, UtilFunction::GetDailyInitTime() - day});
    if (yesterday != came_.end()) EXPECT_EQ(guild.PrevAttendantCount, std::ssize(yesterday->second));
  }
  void CompareOwn() {
    const GuildData& guild = *account.sGuildData;
    for (const Ptr<GuildBuyDonationData>& donation : account.mGuildBuyDonationDatas->Datas) {
      const Ptr<FriendData> donor = guild.GetGuildMemberData(donation->BuyCSN);
      ASSERT_TRUE(donor);
      // A listed donation is of today, and the donor can't have been here for the last time before
      // he gave.
      EXPECT_GT(UtilFunction::GetDailyInitTime(donation->BuyTime), Account::Now()) << donation->BuyCSN;
      EXPECT_LE(donation->BuyTime, donor->LoginDate) << donation->BuyCSN;
    }
    for (const Ptr<GuildPVPUserResultData>& attack : account.lGuildPVPBattleRecordDatas->Datas)
      if (const Ptr<FriendData> member =
              World::GuildOf(account, attack->nAttackerCSN)->GetGuildMemberData(attack->nAttackerCSN))
        EXPECT_GE(member->LoginDate, attack->tBattleTime) << attack->nAttackerCSN;
  }
  /// The last look of a day is just before midnight.
  void PassWeek() {
    for (int look = 0; look < 7 * 6; ++look) {
      for (const Ptr<GuildData>& guild : World::AllGuilds(account)) Compare(*guild);
      CompareOwn();
      // Six looks a day, at 0, 4, 8, 12 and 16 hours and at 23:59:59. The steps are four times
      // 14400 seconds, then 28799, then 1, which makes 86400.
      Clock::SetUtc(Clock::UtcSeconds() + (look % 6 == 5 ? 1 : look % 6 == 4 ? day / 3 - 1 : day / 6));
      Look();
    }
  }

  ServerHarness app;
  Account& account = app.account;
  std::map<std::pair<std::int32_t, std::int32_t>, std::set<std::int32_t>> came_;  // by guild and day
  std::map<std::int32_t, std::int32_t> lastVisits_;
};

TEST_F(GuildDays, AgreeForAGuildThatOneJoins) {
  EXPECT_TRUE(Ask(account, CI_JoinGuild, open));
  Look();
  PassWeek();
}

TEST_F(GuildDays, AgreeForAGuildThatOneFounds) {
  account.Give(silver, DataMain_Config::GetConfigInt("c_guild_create_cost"));
  EXPECT_TRUE(Ask(account, CI_CreateGuild, "Own", "Welcome", 10, 0, 102, "Hello"));
  Clock::SetUtc(Clock::UtcSeconds() + 3 * day + 60);
  Look();
  EXPECT_GT(account.sGuildData->GuildMemberCount, 1);
  // Three days and a minute after Monday's reset it is day 4, so days 1 to 3 must be empty for
  // those who have joined.
  for (const auto& [csn, member] : account.sGuildData->dMemberDatas->Datas)
    for (std::int32_t before = 1; before < Weekday(); ++before)
      EXPECT_FALSE(csn != Account::character && member->mGuildDungeonDatas->GetData(before)) << "he wasn't here yet";
  came_.clear();
  ToMonday();
  PassWeek();
}

TEST_F(GuildDays, AreNoOthersWhenThePlayerJoins) {
  Clock::SetUtc(Clock::UtcSeconds() + 2 * day + day / 2);
  Look();
  // Told without the player, who becomes a member between the two calls.
  const auto told = [this] {
    std::map<std::int32_t, std::pair<std::int32_t, std::int32_t>> members;
    for (const Ptr<GuildData>& one : World::AllGuilds(account))
      if (one->GuildSN == greyPack)
        for (const auto& [csn, member] : one->dMemberDatas->Datas)
          if (csn != Account::character) members[csn] = {member->LoginDate, member->RaidSeasonScore};
    return members;
  };
  const auto before = told();
  EXPECT_TRUE(Ask(account, CI_JoinGuild, greyPack));
  EXPECT_TRUE(Ask(account, CI_GuildUpdateData, 0));
  EXPECT_EQ(told(), before);
}

/// And other guilds rise in the ranking, too.
TEST_F(GuildDays, DependOnNobodyWatching) {
  constexpr std::int32_t expOfRound = 10;
  const auto told = [this] {
    std::map<std::int32_t, std::tuple<std::int32_t, std::int32_t, std::int32_t>> guilds;
    for (const Ptr<GuildData>& guild : World::AllGuilds(account))
      guilds[guild->GuildSN] = {guild->GuildExp, guild->RaidSeasonScore, guild->PrevAttendantCount};
    return guilds;
  };
  auto& others = account.mRecommendGuildData;
  std::map<std::int32_t, Ptr<GuildData>> asTheyWere;
  // Copies, since a pointer kept from the list would follow what is changed in the guild itself.
  for (const auto& [serial, guild] : others->Datas) CopyAsSent(guild, asTheyWere[serial] = Make<GuildData>());
  const auto monday = told();
  // Forty steps of three hours make five days, with a look at each.
  for (int look = 0; look < 40; ++look) {
    Clock::SetUtc(Clock::UtcSeconds() + day / 8);
    Look();
  }
  const auto watched = told();
  // Monday's copies take the places of the watched guilds, so the next look has to make up all
  // five days at once.
  for (const auto& [serial, guild] : asTheyWere) others->Datas.Set(serial, guild);
  Look();
  for (const auto& [serial, guild] : asTheyWere) {
    EXPECT_EQ(told().at(serial), watched.at(serial)) << guild->GuildName;
    const auto& [exp, rounds, visitors] = watched.at(serial);
    EXPECT_GT(rounds, 0) << guild->GuildName;
    // The score is taken whole and the experience as a gain since Monday: a guild with a score of
    // 30 must have gained at least 300.
    EXPECT_GE(exp - std::get<0>(monday.at(serial)), rounds * expOfRound) << guild->GuildName;
  }
}
}  // namespace PromiseTests
