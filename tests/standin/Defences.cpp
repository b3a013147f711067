// How the player's defences fare against the others, while he is away.
#include <gtest/gtest.h>

#include "engine/base/Clock.h"
#include "net/records/Arena.h"
#include "net/records/GuildWar.h"
#include "net/records/GuildWarMembers.h"
#include "net/records/Heroes.h"
#include "standin/world/ArenaWorld.h"
#include "standin/world/Players.h"
#include "standin/world/WarWorld.h"
#include "tests/standin/Promises.h"

namespace PromiseTests {
/// With four heroes of level 60 and one of level 1.
struct Defences : testing::Test {
  // strongest is a level, while weak is the HSN of the hero of level 1, so heldBy({weak}) and
  // leftOf(weak, 1) name him by his key.
  static constexpr std::int32_t strongest = 60, weak = 9;

  Defences() {
    account.dHeroDatas->Datas.Clear();
    for (const std::int32_t hsn : {1, 2, 3, 4, weak}) {
      const auto hero = Make<HeroData>();
      hero->HSN = hsn;
      hero->HeroID = 1001;
      hero->StarGrade = hsn == weak ? 1 : 6;
      hero->Level = hsn == weak ? 1 : strongest;
      account.dHeroDatas->Datas.Set(hsn, hero);
    }
  }

  ServerHarness app;
  Account& account = app.account;
};

TEST_F(Defences, HoldInTheArenaAsStrongAsTheyAre) {
  constexpr std::int32_t deckOfDefence = 60001, attacks = 20, sixHours = 6 * 3600;
  // Puts a team into the deck of defence and returns how many of 20 attacks it withstood. Both
  // counters start from zero here, so one team's result doesn't run into the next one's.
  const auto heldBy = [&](std::initializer_list<std::int32_t> team) {
    const auto deck = Make<DeckData>();
    deck->nKey = deckOfDefence;
    std::size_t slot = 0;
    for (const std::int32_t hsn : team) deck->aSlotHero[slot++].nSlotHSN = hsn;
    account.sCharacterData->mStageDeckData->Datas.Set(deckOfDefence, deck);
    ArenaData& arena = *account.sArenaData;
    arena.nDefenseSuccessCount = arena.nDefenseFailCount = 0;
    for (int attack = 0; attack < attacks; ++attack) {
      // The clock moves before each call, so that there has been time for an attack. 20 steps of
      // six hours are five days.
      Clock::SetUtc(Account::Now() + sixHours);
      World::MeetAttackers(account);
    }
    return arena.nDefenseSuccessCount;
  };
  World::MeetAttackers(account);
  // Half of 20 is 10, so 9 to 11 successful defences pass.
  EXPECT_NEAR(heldBy({1, 2, 3, 4}), attacks / 2, 1);
  EXPECT_LE(heldBy({weak}), 2);
}

TEST_F(Defences, LoseInWarsAsWeakAsTheyAre) {
  constexpr std::int32_t open = 11, wars = 12, wholeWar = 86400;
  ASSERT_TRUE(Ask(account, CI_JoinGuild, open));
  // Fights 12 wars with the strength of one hero and gives the mean of nAllTotalHPGauge after
  // them, cut to a whole number.
  const auto leftOf = [&](std::int32_t hsn, std::int32_t towers) {
    std::int32_t left = 0;
    for (std::int32_t war = 1; war <= wars; ++war) {
      World::BeginWar(account);
      account.sMyGuildPVPGuildData->nGuildWarKey = war;  // the same attacks each time
      GuildPVPUserData& me = *account.sMyGuildPVPUserData;
      // Set after BeginWar and before the clock moves, so that AdvanceWar reckons the whole day
      // with this power and these towers.
      me.nTotalPower = World::StrengthOf(*account.dHeroDatas->GetData(hsn));
      me.nTowerLevel1 = towers;
      Clock::SetUtc(Account::Now() + wholeWar);
      World::AdvanceWar(account);
      left += me.nAllTotalHPGauge;
    }
    return left / wars;
  };
  const std::int32_t usual = leftOf(1, 1);
  EXPECT_GT(usual, leftOf(weak, 1) + 10);
  EXPECT_GT(leftOf(1, 10), usual);
}

TEST_F(Defences, AreRewardedAlsoWhenTheirGuildIsLeftUnawares) {
  constexpr std::int32_t first = 11, next = 17, wholeWar = 86400;
  ASSERT_TRUE(Ask(account, CI_JoinGuild, first));
  ASSERT_TRUE(Ask(account, CI_MyGuildInfo));
  EXPECT_EQ(account.sGuildData->GuildPVPAuto, 1) << "its leaders look for wars";
  Clock::SetUtc(Account::Now() + wholeWar);
  // The day for a war has passed, but nobody has asked how it went when the guild is left. The
  // points must then come by mail, once another guild is joined.
  ASSERT_TRUE(Ask(account, CI_ExileGuild, first, Account::character));
  Clock::SetUtc(Account::Now() + 60);
  ASSERT_TRUE(Ask(account, CI_JoinGuild, next));
  ASSERT_TRUE(Ask(account, CI_MyGuildInfo));
  const auto& mails = account.lMailDatas->Datas;
  EXPECT_TRUE(std::ranges::any_of(mails, [](const auto& mail) { return mail->ItemID == guildPoints; }));
}
}  // namespace PromiseTests
