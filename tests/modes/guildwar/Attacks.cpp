// Attacks in the guild war that don't go as planned, and servers that count and list in their own way.
#include "modes/common/ModeScreens.h"
#include "modes/guildwar/GuildWarRules.h"
#include "modes/guildwar/WarText.h"
#include "net/records/BattleResult.h"
#include "net/requests/GuildShared.h"
#include "standin/Habits.h"
#include "standin/world/WarWorld.h"
#include "tests/modes/guildwar/WarGame.h"

using NetworkModule::UserData;

namespace GuildWarAttacks {
// How long a target stays with its attacker. Moving the clock on by this much loses it.
constexpr std::int32_t heldSeconds = 600;

/// Whatever number its tower has: 0 stands for none.
TEST(WarAttack, TheLoginAsksWhetherAnInterruptedOneCanBeBegunAgain) {
  for (const char* const nature : {"first", "warTower"})
    for (const bool isLost : {false, true}) {
      SCOPED_TRACE(testing::Message() << nature << isLost);
      // The server's habit is chosen before the game is built, here and in the other tests that
      // need one.
      ASSERT_TRUE(Habit::Choose(nature));
      WarGame game;
      game.StartWar();
      game.ChooseTarget();
      game.StartBattle();
      // The clock moves before the second Start, so it is the login that finds the hold expired.
      if (isLost) Clock::SetUtc(Clock::UtcSeconds() + heldSeconds);
      game.Start();
      EXPECT_EQ(GuildWar::TargetToResume() == nullptr, isLost);
    }
}

/// The server holds the target for the player, who has never heard of it, and the attack is paid for.
TEST(WarAttack, CanBeBegunWhereTheFirstStartWasNeverAnswered) {
  constexpr std::int32_t held = WarText::targetHeld;
  ASSERT_TRUE(Habit::Choose("warTargets"));
  WarGame game;
  game.StartWar();
  game.ChooseTarget();
  const std::int32_t csn = UserData::sSelectGuildPVPUserData->nCSN;
  // Changed on the server's side alone. The client still believes the target is free and that it
  // has attacks left.
  GuildPVPUserData& target = *game.account.lOtherGuildPVPUserDatas->GetData(csn);
  target.nLastOtherAttakerCSN = Account::character;
  target.nLastOtherAttackerBattleTime = Account::Now() + heldSeconds;
  // With none left, the second start can only succeed as a retry of the attack already paid for.
  game.account.sMyGuildPVPUserData->nGuildPVPAttackCount = 0;  // it was the last one
  game.StartBattle();
  // The first start is refused and tells the client that the target is held. Only after that does
  // the same button begin the battle.
  ASSERT_TRUE(game.Shows(ResManagerMessage::GetMsg(held)));
  game.Back();
  game.StartBattle();
  EXPECT_EQ(game.account.sLastBattleData->nParam1, csn);
  EXPECT_EQ(target.nLastOtherAttackerReTryCount, 1);

  // One more than allowed, so the rule has to refuse even the player who holds the target.
  target.nLastOtherAttackerReTryCount = DataMain_Config::GetConfigInt("c_guildwar_retry_count") + 1;
  EXPECT_EQ(GuildWar::RefusalOfAttack(target), ResManagerMessage::GetMsg("war_target_spent"));
}

TEST(WarAttack, ThatIsGivenUpForAnotherBattleFreesItsTarget) {
  constexpr std::int32_t otherStage = 100102;
  WarGame game;
  game.StartWar();
  game.ChooseTarget();
  game.StartBattle();
  // Taken before the restart, to watch this same record after another battle has become the last
  // one.
  const GuildPVPUserData& target = game.Target();
  game.Start();
  game.BackToLobby();
  ModeScreens::OpenStart(otherStage, 0);
  game.Settle();
  game.StartBattle();
  // Server and client must both have replaced the war's battle, or the login could still offer to
  // resume it.
  EXPECT_EQ(game.account.sLastBattleData->StageIndex, otherStage);
  EXPECT_EQ(UserData::sLastBattleData->StageIndex, otherStage);
  EXPECT_EQ(target.nLastOtherAttakerCSN, 0);
}

TEST(WarAttack, LeavesAsManyAsTheServerHasCounted) {
  for (const char* const nature : {"first", "warAttacks"}) {
    SCOPED_TRACE(nature);
    ASSERT_TRUE(Habit::Choose(nature));
    WarGame game;
    game.StartWar();
    game.ChooseTarget();
    game.StartBattle();
    ASSERT_TRUE(game.Fight("war_counted"));
    // One attack has been made, so one is missing from the configured number, whichever way the
    // server counts. The client has to arrive at the same number as the account.
    const std::int32_t left = DataMain_Config::GetConfigInt("c_guildwar_attackcount") - 1;
    EXPECT_EQ(game.account.sMyGuildPVPUserData->nGuildPVPAttackCount, left);
    EXPECT_EQ(UserData::sMyGuildPVPUserData->nGuildPVPAttackCount, left);
  }
}

/// In whichever order they come.
TEST(GuildWar, EachOneThatIsOverHasTheGuildAskedForOnce) {
  constexpr std::int32_t asked = PacketProtocol::CI_MyGuildInfo;
  for (const char* const nature : {"first", "pastWars"}) {
    SCOPED_TRACE(nature);
    ASSERT_TRUE(Habit::Choose(nature));
    WarGame game;
    game.StartInGuild(_tagGUILDAUTHORITY::MASTER);
    // The second war shows that the guild is asked for again after each war, not just once per
    // session.
    for (int wars = 0; wars < 2; ++wars) {
      game.FindWar();
      game.SetWarTime(DataMain_Config::GetConfigInt("c_guildwar_alltime"));
      game.CloseNotices();
      game.Back();
      // Empties the list of requests, so that only those caused by the next touch are counted.
      game.server.TakeRequests();
      // The first visit after the end asks once, the second not at all.
      for (const int times : {1, 0}) {
        game.Touch(game.war);
        EXPECT_EQ(std::ranges::count(game.server.TakeRequests(), asked), times);
        const std::int32_t rating = game.account.sGuildData->GuildPVPScore;
        EXPECT_EQ(UserData::sGuildData->GuildPVPScore, rating);
        game.CloseNotices();
      }
    }
  }
}

/// It may need longer than the clock says.
TEST(GuildWar, NoEndIsToldWhileTheServerStillCounts) {
  constexpr std::int32_t awhile = 40;
  ASSERT_TRUE(Habit::Choose("warResult"));
  WarGame game;
  game.StartWar();
  // The time is up but the result isn't there yet, so he stays on the field without any popup.
  game.EndWar(0);
  ASSERT_EQ(GuildWar::Status(), WAR_CALCULATE_WAIT);
  EXPECT_EQ(game.Top(), game.field);
  game.Pass(awhile);
  // He leaves and comes back, and only now, with the counting done, is the end announced.
  game.Back();
  game.Touch(game.war);
  game.AwaitTop("KxGamePopup_GuildPVP_End");
}

/// Its answer may be late.
TEST(GuildWar, WhatTheGuildHasEarnedLeadsNobodyBackToTheHall) {
  WarGame game;
  game.StartInGuild(_tagGUILDAUTHORITY::MASTER);
  game.BackToLobby();
  Net::RefreshMyGuild();
  // Waits until the late answer has arrived. It may update the guild's record, but must not change
  // the screen.
  game.Settle();
  EXPECT_EQ(game.Top(), game.lobby);
}
}  // namespace GuildWarAttacks
