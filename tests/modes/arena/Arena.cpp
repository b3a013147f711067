#include <cstdint>
#include <string>

#include "core/time/ServerTime.h"
#include "engine/base/Clock.h"
#include "net/records/Account.h"
#include "net/records/Arena.h"
#include "net/records/Inventory.h"
#include "net/requests/Arena.h"
#include "net/session/Calendar.h"
#include "tests/modes/versus/VersusGame.h"

using UtilFunction::GetArenaWeekRewardCalcurateTime, UtilFunction::GetNowGmTimeSecond;

namespace ArenaWalks {
void Enter(VersusGame& game) {
  game.Start();
  game.BackToLobby();
  Net::SendPacket_ArenaMatchUserList();
  game.Settle();
  game.Settle();
}

TEST(Arena, SetsADefenceAndRaisesATower) {
  VersusGame game;
  game.account.Give(_tagITEMID::HONORPOINT, 5000);
  Enter(game);
  game.Look(game.Top());
  game.CloseNotices();
  ASSERT_EQ(game.Top(), "KxGameScreen_Arena_DefenseLobby");
  game.Look(game.Top());
  game.Visit("KxGameScreen_Arena_DefenseLobby/Profile", "KxGamePopup_Arena_Profile");

  constexpr std::int32_t defence = 60001;
  const auto leader = [&] {
    return game.account.sCharacterData->mStageDeckData->GetData(defence)->aSlotHero[0].nSlotHSN;
  };
  const std::int32_t before = leader();
  game.Touch({"KxGameScreen_Arena_DefenseLobby/Defence", "KxGamePopup_Arena_DefenseDeck/listChoiceHero/SlotHeroCard"});
  game.Look(game.Top());
  game.Touch("KxGamePopup_Arena_DefenseDeck/Save");
  EXPECT_NE(leader(), before);

  game.Touch("KxGameScreen_Arena_DefenseLobby/Tower");
  game.Look(game.Top());
  game.Touch("KxGamePopup_Arena_Tower/ButtonLv");
  game.Look(game.Top());
  game.Touch("KxGamePopup_Arena_Tower_LevelUp/ButtonLv");
  ASSERT_EQ(game.account.mGuardTowerDatas->Datas.Count(), 1);
  EXPECT_LT(game.account.Amount(_tagITEMID::HONORPOINT), 5000 + 1000);
  game.CloseNotices();

  game.Touch("KxGameScreen_Arena_DefenseLobby/Records");
  for (const std::string& tab : {"Records", "Ranking", "World", "Weekly"}) {
    game.Touch("KxGameScreen_Arena_Rank/" + tab);
    game.Look("arena_" + tab);
  }
  game.Visit("KxGameScreen_Arena_Rank/Grades", "KxGamePopup_Arena_Grade");
}

TEST(Arena, FightsGetsAPlaceAndIsRewardedAtTheTurnOfTheWeek) {
  VersusGame game;
  Enter(game);
  game.CloseNotices();
  game.Touch("KxGameScreen_Arena_DefenseLobby/Fight");
  game.CloseNotices();
  game.Look(game.Top());
  game.Visit("KxGameScreen_Arena_ExploreStage/Stars", "KxGamePopup_Arena_StarReward");
  game.Touch("buttonEnter");
  game.Look("arena_start");
  game.Touch("StartBtn");
  ASSERT_TRUE(game.Fight("arena_fight"));
  EXPECT_GE(game.account.sArenaData->nRanking, 1);

  const std::int32_t honour = game.account.Amount(_tagITEMID::HONORPOINT), gems = game.account.Amount(_tagITEMID::GEM);
  Clock::SetUtc(game.wednesday + 7 * game.day);
  Enter(game);
  game.Look("arena_next_week");
  EXPECT_GT(game.account.Amount(_tagITEMID::HONORPOINT) + game.account.Amount(_tagITEMID::GEM), honour + gems);
  EXPECT_EQ(game.account.sArenaData->nRanking, 0);
}

TEST(Arena, WeeksDoNotRunOut) {
  VersusGame game;
  for (const std::int32_t years : {0, 5, 12}) {
    Clock::SetUtc(game.wednesday + years * 365 * game.day);
    EXPECT_THAT(GetArenaWeekRewardCalcurateTime() - GetNowGmTimeSecond(),
                testing::AllOf(testing::Gt(0), testing::Le(7 * game.day)));
  }
}
}  // namespace ArenaWalks
