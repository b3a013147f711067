// What the account gains outside of the player's deeds, he is told: at a login, by a screen, or not at all, for it
// isn't due yet.
#include <gtest/gtest.h>

#include "cards/stage/TowerRules.h"
#include "core/settings/Region.h"
#include "data/general/DataMain_Config.h"
#include "data/stage/DataStage_AreaBase.h"
#include "data/stage/DataStage_Tower_Floor.h"
#include "net/records/Arena.h"
#include "net/records/Chat.h"
#include "net/records/Friends.h"
#include "net/records/GuildWar.h"
#include "net/records/GuildWarMembers.h"
#include "net/records/Missions.h"
#include "net/records/Ranking.h"
#include "net/records/Rifts.h"
#include "net/records/StageProgress.h"
#include "net/records/Tower.h"
#include "standin/Habits.h"
#include "standin/world/Days.h"
#include "standin/world/Errands.h"
#include "standin/world/GuildWorld.h"
#include "standin/world/Players.h"
#include "standin/world/WarWorld.h"
#include "support/ServerClock.h"
#include "tests/standin/Promises.h"

namespace PromiseTests {
struct Told : testing::Test {
  bool PreLogin() { return Ask(account, CI_PreLogin, "jp", 2, 1, 1, "", "", "", "", 0); }
  bool PostLogin() { return Ask(account, CI_PostLogin, 2, 1, 1, "", ""); }
  bool ReadMail() { return Ask(account, CI_MailList, 2, 0); }
  void Win(std::int32_t stage, const DeckData& team = {}) {
    BattleResultData won;
    won.eResult = _tagGAME_RESULT_TYPE::WIN;
    won.nStageIndex = stage;
    account.sTicketData->AP = 1000;
    EXPECT_TRUE(Ask(account, CI_StartExploreStage, stage, 0, team));
    EXPECT_TRUE(Ask(account, CI_ExploreStageResult, won, ValueDatas(), 0, 0, 0, ""));
  }
  ServerHarness app;
  Account& account = app.account;
};

/// The first answer tells what he holds, the second what has come.
TEST_F(Told, NothingComesBetweenTheTwoAnswersOfALogin) {
  constexpr std::int32_t day = 86400;
  int weeks = 0, seasons = 0;
  account.Give(_tagITEMID::ARENA_TICKET, 1000);  // those that grow again are counted by the client itself
  for (int login = 0; login < 45; ++login) {
    account.sArenaData->nAttackSuccessCount = 10;
    account.sTowerStageData->nTowerHardFloor = 20;
    Clock::SetUtc(Clock::UtcSeconds() + day);
    const std::int32_t before = account.Amount(crystals);
    ASSERT_TRUE(PreLogin());
    weeks += !account.m_mArenaWeekRewardInventoryDatas->Datas.Empty();
    seasons += !account.m_mTowerStageRewardInventoryDatas->Datas.Empty();
    const bool isRewarded = account.Amount(crystals) > before;
    EXPECT_EQ(isRewarded, !account.m_mArenaWeekRewardInventoryDatas->Datas.Empty() ||
                              !account.m_mTowerStageRewardInventoryDatas->Datas.Empty());
    const Things told = Held(account);
    ASSERT_TRUE(PostLogin());
    EXPECT_EQ(Held(account), told) << "after " << login << " days";
    ASSERT_TRUE(ReadMail());
  }
  EXPECT_EQ(weeks, 6);
  EXPECT_EQ(seasons, 2);
}

/// On the day's first login other popups come before the seasons' results, and the mail behind them.
TEST_F(Told, WhoLeavesBeforeTheResultOfASeasonHearsOfItNextTime) {
  constexpr std::int32_t halfMonth = 17 * 86400;
  const auto& rewards = account.m_mTowerStageRewardInventoryDatas;
  for (const bool hasRead : {true, false}) {
    account.sTowerStageData->nTowerHardFloor = 20;
    Clock::SetUtc(Clock::UtcSeconds() + halfMonth);
    ASSERT_TRUE(PreLogin() && PostLogin());
    if (hasRead) ASSERT_TRUE(ReadMail());
    const std::int32_t paid = account.Amount(crystals);
    ASSERT_TRUE(PreLogin());
    EXPECT_EQ(rewards->Datas.Empty(), hasRead);
    ASSERT_TRUE(PostLogin());
    EXPECT_TRUE(rewards->Datas.Empty()) << "now they come first";
    EXPECT_EQ(account.Amount(crystals), paid);
  }
}

/// He may be in the arena, or still at the title, and see his mail before the next login tells him.
TEST_F(Told, AWeekOfTheArenaThatEndsWhileHePlaysIsRewardedToo) {
  constexpr std::int32_t week = 7 * 86400;
  const auto& rewards = account.m_mArenaWeekRewardInventoryDatas;
  for (const bool isAtTheTitle : {false, true}) {
    SCOPED_TRACE(isAtTheTitle);
    ASSERT_TRUE(PreLogin() && (isAtTheTitle || (PostLogin() && ReadMail())));
    account.sArenaData->nAttackSuccessCount = 10;
    Clock::SetUtc(Clock::UtcSeconds() + week);
    ASSERT_TRUE(isAtTheTitle ? PostLogin() : Ask(account, CI_Arena_Match_List));
    const std::int32_t before = account.Amount(crystals);
    ASSERT_TRUE(ReadMail() && PreLogin());
    EXPECT_GT(account.Amount(crystals), before);
    EXPECT_FALSE(rewards->Datas.Empty());
    ASSERT_TRUE(PostLogin() && ReadMail());
  }
}

/// It would count as the first floor of the new month's tower.
TEST_F(Told, AFloorOfLastMonthsTowerIsNotGoneOnWith) {
  constexpr std::int32_t floor = 75, month = 31 * 86400;
  ASSERT_TRUE(PreLogin());
  TowerStageData& tower = *account.sTowerStageData;
  const auto area = TowerRules::AreaOf(TowerRules::normal);
  tower.nTowerNormalFloor = floor - 1;
  const std::int32_t stage =
      DataStage_Tower_Floor::Instance()->GetNextTowerStageIndex(area, tower.nTowerCurrentMonth, floor);
  account.sLastBattleData->StageIndex = stage;
  account.sLastBattleData->RewardCrystal = 1;  // he has paid for it
  const std::int32_t left = account.Amount(_tagITEMID::AP);
  ASSERT_TRUE(PreLogin());
  EXPECT_EQ(account.sLastBattleData->StageIndex, stage);

  Clock::SetUtc(Clock::UtcSeconds() + month);
  ASSERT_TRUE(PreLogin());
  EXPECT_EQ(account.sLastBattleData->StageIndex, 0);
  EXPECT_GT(account.Amount(_tagITEMID::AP), left) << "what the entry cost comes back";
}

TEST_F(Told, TheFirstHalfsHardTowerIsNotGoneOnWithInTheSecond) {
  constexpr std::int32_t day = 86400;
  ASSERT_TRUE(PreLogin());
  account.sTowerStageData->nTowerHardFloor = 0;
  const std::int32_t half = TowerRules::HardModeOf(UtilFunction::RegionNow());
  const std::int32_t first =
      TowerRules::FloorsOf(half).front()->listStageMonsterInfo[account.sTowerStageData->nTowerCurrentMonth];
  account.sLastBattleData->StageIndex = first;
  ASSERT_TRUE(PreLogin());
  EXPECT_EQ(account.sLastBattleData->StageIndex, first);
  while (TowerRules::HardModeOf(UtilFunction::RegionNow()) == half) Clock::SetUtc(Clock::UtcSeconds() + day);
  ASSERT_TRUE(PreLogin());
  EXPECT_EQ(account.sLastBattleData->StageIndex, 0);
}

TEST_F(Told, AnInterruptedRaidGoesOnWithoutAHeroWhoWasUsedUp) {
  constexpr std::int32_t raid = 120101;
  DeckData team;
  for (std::size_t slot = 0; slot < 3; ++slot)
    team.aSlotHero[slot].nSlotHSN = account.dHeroDatas->Datas.At(static_cast<std::int32_t>(slot)).first;
  ASSERT_TRUE(Ask(account, CI_BossRaidStartDungeon, raid, 0, team));
  ASSERT_TRUE(PostLogin());
  account.dHeroDatas->Datas.Remove(team.aSlotHero[2].nSlotHSN);
  EXPECT_TRUE(Ask(account, CI_BossRaidStartDungeon, raid, account.sLastBattleData->DungeonSN, team));
  EXPECT_EQ(account.sCharacterData->EnterBossRaid, 1);
}

TEST_F(Told, NoChallengeAsksForAPlaceThatIsStillClosed) {
  constexpr std::int32_t opensTower = 100506, enterTower = 8005;
  const Ptr<StageClearGrade> gate = account.dStageClearGrades->GetData(opensTower);
  for (const bool isOpen : {false, true}) {
    account.dStageClearGrades->Datas.Remove(opensTower);
    if (isOpen) account.dStageClearGrades->SetData(gate);
    bool wasDealt = false;
    for (int change = 0; change < 10; ++change)
      wasDealt |= Errands::DealChallenge(account, 1)->nQuestIndex == enterTower;
    EXPECT_EQ(wasDealt, isOpen);
  }
}

/// The client draws up the same by itself.
TEST_F(Told, WhoOpensTheWayToTheArenaIsTheFirstToDefendThere) {
  constexpr std::int32_t defence = 60001, opensTheWay = 100206;
  DeckDatas& decks = *account.sCharacterData->mStageDeckData;
  decks.Datas.Remove(defence);
  DeckData team;
  team.nKey = 1;
  team.aSlotHero[1].nSlotHSN = account.sCharacterData->DefenderHero;
  Win(opensTheWay, team);
  EXPECT_EQ(decks.GetData(defence)->aSlotHero[1].nSlotHSN, account.sCharacterData->DefenderHero);
}

TEST_F(Told, ADayHasOneVisitToAGuild) {
  const std::int32_t before = account.Amount(guildPoints);
  std::int32_t gained = 0;
  for (const std::int32_t guild : {11, 14}) {
    World::EnterGuild(account, account.mRecommendGuildData->GetData(guild), _tagGUILDAUTHORITY::NORMAL);
    ASSERT_TRUE(Ask(account, CI_MyGuildInfo));
    const std::int32_t now = account.Amount(guildPoints) - before;
    if (gained == 0) gained = now;
    EXPECT_EQ(now, gained);
    EXPECT_GT(account.sGuildData->GetGuildMemberData(Account::character)->GuildAttendanceTime, 0);
    ASSERT_TRUE(Ask(account, CI_ExileGuild, guild, Account::character));
  }
  EXPECT_GT(gained, 0);
}

/// Its day may have begun when that of the last one hasn't ended.
TEST_F(Told, AnotherRegionsDayHasItsOwnVisitToTheGuild) {
  constexpr std::int32_t hour = 3600, moment = 10;
  UtilFunction::SetRegion_Server("jp");
  SetServerClock(UtilFunction::GetDailyInitTime() + hour - moment);
  World::EnterGuild(account, account.mRecommendGuildData->GetData(11), _tagGUILDAUTHORITY::NORMAL);
  const auto gain = [&] {
    const std::int32_t before = account.Amount(guildPoints);
    EXPECT_TRUE(PreLogin() && PostLogin() && Ask(account, CI_MyGuildInfo));
    return account.Amount(guildPoints) - before;
  };
  EXPECT_GT(gain(), 0);
  Clock::SetUtc(Clock::UtcSeconds() + 2 * moment);
  EXPECT_EQ(gain(), 0);
  UtilFunction::SetRegion_Server("tw");
  EXPECT_GT(gain(), 0);
  UtilFunction::SetRegion_Server("jp");
}

/// Its sword is spent: the records show it, and no bonus for a spare attack is paid for it.
TEST_F(Told, AnInterruptedAttackThatIsGivenUpWasAnAttack) {
  Habits::warTargets.TakeFirstWay();
  Habits::lostFights.TakeFirstWay();
  World::EnterGuild(account, account.mRecommendGuildData->GetData(11), _tagGUILDAUTHORITY::NORMAL);
  const auto& opponents = account.lOtherGuildPVPUserDatas->Datas;
  const auto attack = [&](std::size_t target) {
    return Ask(account, CI_Guild_PVP_Start, opponents[target]->nCSN, DeckData(), 0, 0);
  };
  const auto sync = [&] { return Ask(account, CI_GuildPVP_SyncData, 0, 0); };
  const auto outlast = [&] {
    SetServerClock(opponents[0]->nLastOtherAttackerBattleTime);
    return sync();
  };
  struct Way {
    const char* name;
    std::function<bool()> giveUp;
    int attacks = 1;
  };
  const Way ways[] = {
      {"the player says so", [&] { return Ask(account, CI_GuildPVP_CancelCrash, opponents[0]->nCSN, 0, 0); }},
      {"another attack, and time passes", [&] { return attack(1) && outlast(); }},
      {"another one on the same target, and one more", [&] { return attack(0) && attack(1) && outlast(); }, 2},
      {"it can't be begun again",
       [&] {
         opponents[0]->nLastOtherAttackerBattleTime = Account::Now();
         return PostLogin() && sync();
       }},
      {"the end of the war", [&] {
         Clock::SetUtc(Clock::UtcSeconds() + DataMain_Config::GetConfigInt("c_guildwar_alltime"));
         return PostLogin();
       }}};
  for (const Way& way : ways) {
    SCOPED_TRACE(way.name);
    World::BeginWar(account);
    account.sMyGuildPVPUserData->nGuildPVPAttackCount = 3;
    account.sMyGuildPVPGuildData->tStartTime -=
        DataMain_Config::GetConfigInt("c_guildwar_readytime") + DataMain_Config::GetConfigInt("c_guildwar_calctime");
    const auto recorded = [&] {
      return std::ranges::count(account.lGuildPVPBattleRecordDatas->Datas, Account::character,
                                [](const auto& one) { return one->nAttackerCSN; });
    };
    EXPECT_TRUE(attack(0) && sync());
    EXPECT_GT(opponents[0]->nLastOtherAttackerBattleTime, 0);
    EXPECT_EQ(recorded(), 0);
    EXPECT_TRUE(way.giveUp() && sync());
    EXPECT_EQ(opponents[0]->nLastOtherAttackerBattleTime, 0);
    EXPECT_EQ(recorded(), way.attacks);
  }
}

TEST_F(Told, AGuildThatInvitesThePlayerTakesHimAtOnce) {
  constexpr std::int32_t inviting = 13;
  EXPECT_EQ(account.CountNews().nGuildInvateCount, 1) << "the home screen calls him there";
  EXPECT_TRUE(Ask(account, CI_JoinGuild, inviting));
  EXPECT_EQ(account.sCharacterData->GuildSN, inviting);
  EXPECT_EQ(account.CountNews().nGuildInvateCount, 0);
}

TEST_F(Told, WhoLeavesAGuildAndJoinsItAgainFindsItAsItWas) {
  constexpr std::int32_t open = 11;
  std::int32_t exp = 0, visitors = 0;
  std::size_t donations = 0;
  Clock::SetUtc(UtilFunction::GetDailyInitTime() - 3600);  // most have come
  for (const bool isBack : {false, true}) {
    EXPECT_TRUE(Ask(account, CI_JoinGuild, open) && Ask(account, CI_MyGuildInfo));
    const GuildData& guild = *account.sGuildData;
    if (isBack) {
      EXPECT_EQ(guild.GuildExp, exp) << "its members donate once a day";
      EXPECT_EQ(guild.GetGuildAttendanceCount(), visitors);
      EXPECT_EQ(account.mGuildBuyDonationDatas->Datas.size(), donations);
    }
    exp = guild.GuildExp;
    visitors = guild.GetGuildAttendanceCount();
    donations = account.mGuildBuyDonationDatas->Datas.size();
    EXPECT_GT(donations, 0U);
    EXPECT_TRUE(Ask(account, CI_ExileGuild, open, Account::character));
    Clock::SetUtc(Clock::UtcSeconds() + 60);
  }
}

/// It is paid for, for an hour.
TEST_F(Told, WhoLeavesAGuildAndComesBackFindsItsRiftOpen) {
  Habits::closedRifts.TakeFirstWay();
  constexpr std::int32_t open = 11, opening = 601, paidRift = 30101;
  const std::int32_t stage = DataStage_AreaBase::Instance()->GetResource(paidRift)->excelData.start_stage;
  EXPECT_TRUE(Ask(account, CI_JoinGuild, open));
  account.sGuildData->GuildConquestPoint = 1000;
  EXPECT_TRUE(Ask(account, CI_ItemBuy, opening, 1));
  const std::int32_t rift = account.lRiftDungeonDatas->Datas.front()->RID;
  const auto isOpen = [&] {
    RiftDungeonDatas told;
    AnswerTo(account, CI_RiftList)(told);
    account.sTicketData->AP = 1000;
    const bool canEnter = Ask(account, CI_StartExploreStage, stage, rift, DeckData());
    EXPECT_EQ(told.GetData(rift) != nullptr, canEnter);
    return canEnter;
  };
  EXPECT_TRUE(isOpen());
  EXPECT_TRUE(Ask(account, CI_ExileGuild, open, Account::character));
  EXPECT_FALSE(isOpen());
  EXPECT_TRUE(Ask(account, CI_JoinGuild, open));
  EXPECT_TRUE(isOpen());
  EXPECT_GT(account.sGuildData->GuildRiftRunoutTime, Account::Now()) << "the hall leads there";
  Clock::SetUtc(Clock::UtcSeconds() + 3600);
  EXPECT_FALSE(isOpen());
}

/// Who leads nobody can't open it himself. Its leaders do, once a week.
TEST_F(Told, AMemberFindsTheGuildsRiftOpenWhenHeLogsIn) {
  Habits::listOrder.TakeFirstWay();
  Habits::closedRifts.TakeFirstWay();
  constexpr std::int32_t open = 14, paidRift = 30101, price = 500;
  const std::int32_t stage = DataStage_AreaBase::Instance()->GetResource(paidRift)->excelData.start_stage;
  const auto canEnter = [&] {
    EXPECT_TRUE(PreLogin() && PostLogin());
    account.sTicketData->AP = 1000;
    const auto& rifts = account.lRiftDungeonDatas->Datas;
    const bool isThere =
        rifts.front()->GuildSN == open && Ask(account, CI_StartExploreStage, stage, rifts.front()->RID, DeckData());
    EXPECT_EQ(account.sGuildData->GuildRiftRunoutTime > Account::Now(), isThere) << "the hall leads there";
    return isThere;
  };
  EXPECT_TRUE(Ask(account, CI_JoinGuild, open));
  std::int32_t& coins = account.sGuildData->GuildConquestPoint;
  coins = -10 * price;  // whatever members donate
  EXPECT_FALSE(canEnter());
  for (int week = 0; week < 2; ++week) {
    coins = 10 * price;
    EXPECT_TRUE(canEnter());
    const std::int32_t left = coins;
    EXPECT_TRUE(Ask(account, CI_ExileGuild, open, Account::character));
    EXPECT_TRUE(Ask(account, CI_JoinGuild, open) && canEnter());
    EXPECT_EQ(coins, left) << "it is paid for once";
    Clock::SetUtc(Clock::UtcSeconds() + 3600);
    EXPECT_FALSE(canEnter());
    Clock::SetUtc(UtilFunction::GetWeeklyInitTime());
  }
}

TEST_F(Told, AVictoryInASpecialDungeonCountsForTheDayOfItsStart) {
  constexpr std::int32_t dungeon = 90001, stage = 900101;
  BattleResultData won;
  won.eResult = _tagGAME_RESULT_TYPE::WIN;
  won.nStageIndex = stage;
  for (const bool endsNextDay : {false, true}) {
    SetServerClock(UtilFunction::GetDailyInitTime() - 60);
    EXPECT_TRUE(PreLogin() && PostLogin());
    account.sTicketData->AP = 1000;
    EXPECT_TRUE(Ask(account, CI_StartExploreStage, stage, 0, DeckData()));
    if (endsNextDay) Clock::SetUtc(Clock::UtcSeconds() + 120);
    EXPECT_TRUE(PreLogin() && PostLogin());  // it was interrupted
    EXPECT_TRUE(Ask(account, CI_StartExploreStage, stage, 0, DeckData()));
    EXPECT_TRUE(Ask(account, CI_ExploreStageResult, won, ValueDatas(), 0, 0, 0, ""));
    EXPECT_EQ(account.dSpecialDungeonTicketDatas->GetData(dungeon)->nEnterCount, endsNextDay ? 0 : 1);
  }
}

/// Its reward, which comes in the hall, doesn't begin the countdown anew.
TEST_F(Told, WhoHearsOfAWarsEndInTimeWaitsNoLongerForTheNext) {
  constexpr std::int32_t left = 20;
  World::EnterGuild(account, account.mRecommendGuildData->GetData(11), _tagGUILDAUTHORITY::NORMAL);
  World::BeginWar(account);
  Clock::SetUtc(Clock::UtcSeconds() + DataMain_Config::GetConfigInt("c_guildwar_alltime") - left);
  std::int32_t remaining = 0;
  for (int visit = 0; visit < 2; ++visit) {
    EXPECT_TRUE(Ask(account, CI_MyGuildInfo));
    UtilFunction::GetGuildPVPStatus(*account.sMyGuildPVPGuildData, *account.sMyGuildPVPMatchData, remaining);
    EXPECT_EQ(remaining, left);
  }
}

TEST_F(Told, AWarShowsThePlayerAndHisGuildAsTheyAre) {
  constexpr std::int32_t emblem = 107;
  World::EnterGuild(account, account.mRecommendGuildData->GetData(11), _tagGUILDAUTHORITY::MASTER);
  World::BeginWar(account);
  account.Give(experience, 100'000);
  EXPECT_TRUE(Ask(account, CI_ChangeGuildInfo, account.sGuildData->GuildSN, "Welcome", 0, emblem, "Hello"));
  EXPECT_TRUE(Ask(account, CI_EnterGuildPVP));
  for (const Ptr<GuildPVPUserData>& fighter : World::OwnFighters(account))
    EXPECT_EQ(fighter->nMainExp, World::Describe(account, fighter->nCSN, _tagFRIENDSTATUS::ACCEPTED)->PlayerExp);
  EXPECT_EQ(account.sMyGuildPVPGuildData->nGuildEmblemType, emblem);
}

/// The list and the war's own notices number them alike.
TEST_F(Told, GuildsOfTheSameRatingShareTheirRank) {
  constexpr std::int32_t byWar = 9;
  const std::vector<Ptr<GuildData>> guilds = World::AllGuilds(account);
  for (std::size_t i = 0; i < guilds.size(); ++i) guilds[i]->GuildPVPScore = 1000 - static_cast<std::int32_t>(i / 2);
  InPacket answer = AnswerTo(account, CI_GuildRanking, byWar);
  answer.Decode4();
  RankingDatas ranking;
  ranking.DecodeData(answer);
  ASSERT_EQ(ranking.Datas.size(), guilds.size());
  for (std::size_t i = 0; i < guilds.size(); ++i)
    EXPECT_EQ(ranking.Datas[i]->nRanking, World::WarRank(account, *guilds[i])) << guilds[i]->GuildName;
}

TEST_F(Told, WhoFoughtInAWarDaysAgoHasNotComeToday) {
  EXPECT_TRUE(Ask(account, CI_JoinGuild, 11) && Ask(account, CI_MyGuildInfo));
  ASSERT_NE(World::WarPhase(account), WAIT);
  Clock::SetUtc(Clock::UtcSeconds() + 5 * 86400);
  EXPECT_TRUE(Ask(account, CI_MyGuildInfo));
  for (const auto& [csn, member] : account.sGuildData->dMemberDatas->Datas)
    if (csn != Account::character) EXPECT_LT(member->GuildAttendanceTime, Account::Now()) << csn;
}

/// Whoever has fought on both days has come once on each.
TEST_F(Told, AWarPastMidnightDoesNotCountForTheDayBefore) {
  constexpr std::int32_t half = 600;
  EXPECT_TRUE(Ask(account, CI_JoinGuild, 11));
  const std::int32_t midnight = UtilFunction::GetDailyInitTime();
  const auto watchAt = [&](std::int32_t time) {
    SetServerClock(time);
    EXPECT_TRUE(Ask(account, CI_GuildPVP_SyncData, 0, 0));
  };
  SetServerClock(midnight - half);
  EXPECT_TRUE(Ask(account, CI_MyGuildInfo));
  watchAt(midnight - 1);
  EXPECT_TRUE(Ask(account, CI_MyGuildInfo));
  const GuildData& guild = *account.sGuildData;
  const std::int32_t visitors = guild.NowAttendantCount;
  watchAt(midnight + half / 2);
  EXPECT_TRUE(Ask(account, CI_MyGuildInfo));
  EXPECT_EQ(guild.PrevAttendantCount, visitors);
  EXPECT_EQ(guild.NowAttendantCount, std::ranges::count_if(guild.dMemberDatas->Datas, [](const auto& member) {
              return UtilFunction::GetDailyInitTime(member.second->GuildAttendanceTime) > Account::Now();
            }));
}

/// His own begins with some who ask to join.
struct Founder : Told {
  Founder() {
    account.Give(silver, DataMain_Config::GetConfigInt("c_guild_create_cost"));
    EXPECT_TRUE(Ask(account, CI_CreateGuild, "Own", "Welcome", 10, onRequest, 102, "Hello"));
  }
  static constexpr std::int32_t onRequest = 1;
  void Pass(std::int32_t seconds) {
    Clock::SetUtc(Clock::UtcSeconds() + seconds);
    EXPECT_TRUE(Ask(account, CI_MyGuildInfo));
  }
  void Accept(std::int32_t asked) {
    EXPECT_TRUE(Ask(account, CI_AcceptJoinGuild, account.sGuildData->GuildSN, World::firstStranger - asked));
  }
};

TEST_F(Founder, KnowsWhenSomebodyWasHereWhomHeHasDeclined) {
  constexpr std::int32_t asked = World::firstStranger - 1;
  const std::int32_t guild = account.sGuildData->GuildSN;
  const auto lastVisit = [&] { return account.sGuildData->GetGuildMemberData(asked)->LoginDate; };
  const std::int32_t before = lastVisit();
  EXPECT_EQ(before, Account::Now());
  EXPECT_TRUE(Ask(account, CI_ExileGuild, guild, asked) && Ask(account, CI_InviteGuild, asked, "Ash"));
  EXPECT_EQ(lastVisit(), before);
}

TEST_F(Founder, HasAsManyMembersAndGuestsAsThePagesSay) {
  const std::int32_t guests = DataMain_Config::GetConfigInt("c_guild_send_invitation_limit"),
                     capacity = DataMain_Config::GetConfigInt("c_guild_default_capacity");
  std::int32_t player = World::firstStranger;
  for (const std::int32_t welcome : {guests, guests, capacity - 1 - 2 * guests, 0}) {
    std::int32_t invited = 0;
    for (std::int32_t i = 0; i < welcome + 1; ++i) invited += Ask(account, CI_InviteGuild, player++, "Ash");
    EXPECT_EQ(invited, std::min(welcome + 1, welcome == 0 ? 0 : guests));
    Pass(60);
  }
  Accept(1);
  EXPECT_EQ(account.sGuildData->GuildMemberCount, capacity);
  EXPECT_TRUE(Ask(account, CI_ExileGuild, account.sGuildData->GuildSN, World::firstStranger));
  Pass(60);
  EXPECT_EQ(account.sGuildData->GuildMemberCount, capacity) << "a guest still waited for a place";
}

TEST_F(Founder, CanStillInviteWhomHeHasDeclinedOrRemoved) {
  for (const bool isRemoved : {false, true}) {
    const std::int32_t asked = isRemoved ? 2 : 1, csn = World::firstStranger - asked;
    if (isRemoved) Accept(asked);
    const std::string name = account.sGuildData->GetGuildMemberData(csn)->Name;
    EXPECT_TRUE(Ask(account, CI_ExileGuild, account.sGuildData->GuildSN, csn));
    EXPECT_TRUE(Ask(account, CI_FindFriend, name)) << "friends look for him, too";
    EXPECT_TRUE(Ask(account, CI_InviteGuild, 0, name));
    EXPECT_TRUE(account.sGuildData->GetGuildMemberData(csn)) << "somebody else of that name";
  }
}

TEST_F(Founder, CountsWhomHeRemovesAndTakesBackOnlyOnceADay) {
  constexpr std::int32_t csn = World::firstStranger - 1;
  Accept(1);
  Pass(0);  // the founder's own visit
  const GuildData& guild = *account.sGuildData;
  const std::int32_t came = guild.NowAttendantCount, exp = guild.GuildExp;
  EXPECT_TRUE(Ask(account, CI_ExileGuild, guild.GuildSN, csn));
  EXPECT_EQ(guild.NowAttendantCount, came - 1);
  EXPECT_TRUE(Ask(account, CI_InviteGuild, csn, "Ash"));
  Pass(60);
  EXPECT_EQ(guild.GetGuildMemberData(csn)->Status, _tagFRIENDSTATUS::ACCEPTED);
  EXPECT_EQ(guild.NowAttendantCount, came);
  EXPECT_EQ(guild.GuildExp, exp);
}

/// Who was in his first guild is still there.
TEST_F(Founder, FindsOthersForHisSecondGuild) {
  const auto invite = [&] { return Ask(account, CI_InviteGuild, World::firstStranger, "Ash"); };
  const std::int32_t first = account.sGuildData->GuildSN, heir = World::firstStranger - 1;
  Accept(1);
  EXPECT_TRUE(invite());
  Pass(60);
  EXPECT_TRUE(Ask(account, CI_GuildAuthority, first, static_cast<std::int32_t>(_tagGUILDAUTHORITY::MASTER), heir));
  EXPECT_TRUE(Ask(account, CI_ExileGuild, first, Account::character));
  account.Give(silver, DataMain_Config::GetConfigInt("c_guild_create_cost"));
  EXPECT_FALSE(Ask(account, CI_CreateGuild, "OWN", "Welcome", 10, onRequest, 102, "Hello")) << "the name is taken";
  EXPECT_TRUE(Ask(account, CI_CreateGuild, "Next", "Welcome", 10, onRequest, 102, "Hello"));
  EXPECT_FALSE(account.sGuildData->GetGuildMemberData(heir));
  EXPECT_EQ(account.sGuildData->GetGuildMemberCount(_tagFRIENDSTATUS::INVITED),
            DataMain_Config::GetConfigInt("c_guildwar_matchstartunit_countmin"));
  EXPECT_FALSE(invite());
}

TEST_F(Founder, LosesTheGuildsRiftWithTheGuild) {
  constexpr std::int32_t riftKey = 601;
  account.sGuildData->GuildConquestPoint = 10000;
  ASSERT_TRUE(Ask(account, CI_ItemBuy, riftKey, 1));
  const auto isGuilds = [](const auto& rift) { return rift->GuildSN > 0; };
  EXPECT_EQ(std::ranges::count_if(account.lRiftDungeonDatas->Datas, isGuilds), 1);
  EXPECT_TRUE(Ask(account, CI_GuildBreak, account.sGuildData->GuildSN));
  EXPECT_EQ(std::ranges::count_if(account.lRiftDungeonDatas->Datas, isGuilds), 0);
}

TEST_F(Founder, IsAskedOnlyWhereTheGuildIsNotOpenToAll) {
  Pass(60);
  EXPECT_EQ(account.sGuildData->GuildMemberCount, 1);
  EXPECT_TRUE(Ask(account, CI_ChangeGuildInfo, account.sGuildData->GuildSN, "Welcome", 0, 102, "Hello"));
  Pass(60);
  EXPECT_GT(account.sGuildData->GuildMemberCount, 1);
  EXPECT_EQ(account.sGuildData->GetGuildMemberCount(_tagFRIENDSTATUS::INVITED), 0);
  EXPECT_EQ(std::ssize(account.chatRooms.At(0).second->Datas), account.sGuildData->GuildMemberCount - 1)
      << "the guild's chat tells who has joined";
}

TEST_F(Founder, IsAloneAsLongAsNobodyIsAccepted) {
  const std::int32_t guild = account.sGuildData->GuildSN;
  EXPECT_TRUE(Ask(account, CI_GuildPVP_Auto, guild, 1));
  EXPECT_TRUE(Ask(account, CI_GuildJoinAllCancel, guild, static_cast<std::int32_t>(_tagFRIENDSTATUS::INVITED)));
  for (const std::int32_t daysAway : {0, 3}) {
    Pass(daysAway * 86400);
    EXPECT_EQ(account.sGuildData->PrevAttendantCount, 0) << "yesterday";
    EXPECT_EQ(World::WarPhase(account), WAIT) << "for a war it takes more";
  }
}

TEST_F(Founder, HasACompanionWhoAttacksNoMoreOftenThanOthers) {
  Accept(1);
  World::BeginWar(account);
  Pass(DataMain_Config::GetConfigInt("c_guildwar_alltime") - 1);
  ASSERT_EQ(account.lMyGuildPVPUserDatas->Datas.size(), 1U);
  EXPECT_EQ(account.lMyGuildPVPUserDatas->Datas[0]->nGuildPVPAttackCount, 0);
}

TEST_F(Told, OtherMissionsCostNothingWhileAllPartiesAreAway) {
  ASSERT_TRUE(Ask(account, CI_RequestMission_Refresh, 0, 0, 1));
  const std::int32_t before = account.Amount(crystals);
  for (const auto& [slot, mission] : account.dRequestMissionDatas->Datas) mission->nCompleteTime = Account::Now() + 60;
  EXPECT_FALSE(Ask(account, CI_RequestMission_Refresh, 0, 0, 1));
  account.dRequestMissionDatas->Datas.At(2).second->nCompleteTime = 0;
  EXPECT_TRUE(Ask(account, CI_RequestMission_Refresh, 0, 0, 1));
  EXPECT_EQ(account.Amount(crystals), before - DataMain_Config::GetConfigInt("c_request_refresh_cost"));
}

TEST_F(Told, DaysAndActionPointsGoOnAfterAClockThatWasAhead) {
  constexpr std::int64_t day = 86400;
  constexpr std::int64_t now = 1'800'000'000;  // in 2027; a clock that tells a date before the game's counts as wrong
  for (const std::int64_t moment : {now, now + 365 * day, now}) {
    Clock::SetUtc(moment);
    Days::Turn(account);
    if (moment > now) account.sCharacterData->HeroTrainnigCoolTime = Account::Now() + 3600;
  }
  EXPECT_LE(account.sCharacterData->HeroTrainnigCoolTime, Account::Now()) << "nobody leaves the training";
  for (const std::int64_t moment : {now - 2000 * day, now}) {
    Clock::SetUtc(moment);
    EXPECT_FALSE(Days::Turn(account).isNewDay) << "an empty battery brings no gifts";
  }
  account.sTicketData->AP = 0;
  Clock::SetUtc(now + day);
  EXPECT_TRUE(Days::Turn(account).isNewDay);
  EXPECT_GT(account.sTicketData->AP, 0);
}
}  // namespace PromiseTests
