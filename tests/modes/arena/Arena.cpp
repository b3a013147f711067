/*
 * Plays the arena through its screens: a defence is set, a tower raised, fights are won, revenge
 * is taken and rewards are collected. Each test owns a VersusGame. Where the login has to find
 * something special, the test writes it into game.account before the game starts, then touches
 * controls by name and checks both the screen on top and the record behind it. Notices can lie
 * over the arena's lobby after entering and have to be closed before its buttons are touched. The
 * clock is moved through Clock::SetUtc, counting from game.wednesday.
 */
#include <cstdint>
#include <string>

#include "core/time/ServerTime.h"
#include "data/quest/DataQuest_Arena_Star_Reward.h"
#include "engine/base/Clock.h"
#include "net/records/Account.h"
#include "net/records/Arena.h"
#include "net/records/Heroes.h"
#include "net/records/Inventory.h"
#include "net/session/Calendar.h"
#include "support/TapTwice.h"
#include "tests/modes/versus/VersusGame.h"

using UtilFunction::GetArenaWeekRewardCalcurateTime, UtilFunction::GetNowGmTimeSecond;

namespace ArenaWalks {
void Enter(VersusGame& game) {
  game.Start();
  game.EnterArena();
}

TEST(Arena, SetsADefenceAndRaisesATower) {
  // The fourth slot names a hero the player no longer has, so the deck opens with a gap he didn't
  // make himself.
  constexpr std::int32_t defence = 60001, gone = 999'999;
  VersusGame game;
  game.account.sCharacterData->mStageDeckData->GetData(defence)->aSlotHero[3].nSlotHSN = gone;
  game.account.Give(_tagITEMID::HONORPOINT, 5000);
  Enter(game);
  game.Look(game.Top());
  game.CloseNotices();
  ASSERT_EQ(game.Top(), "KxGameScreen_Arena_DefenseLobby");
  game.Look(game.Top());
  game.Visit("KxGameScreen_Arena_DefenseLobby/Profile", "KxGamePopup_Arena_Profile");

  // Looks the deck up anew at each call, so the comparison after saving still holds if the record
  // has been replaced by then.
  const auto leader = [&] {
    return game.account.sCharacterData->mStageDeckData->GetData(defence)->aSlotHero[0].nSlotHSN;
  };
  const std::int32_t before = leader();
  game.Visit("KxGameScreen_Arena_DefenseLobby/Defence", "KxGamePopup_Arena_DefenseDeck");
  EXPECT_NE(game.Top(), "OpTypedPopup") << "he has changed nothing, though a defender is gone";
  game.Touch({"KxGameScreen_Arena_DefenseLobby/Defence", "KxGamePopup_Arena_DefenseDeck/listChoiceHero/SlotHeroCard"});
  game.Look(game.Top());
  // The first Back only raises the question about unsaved changes. The second dismisses it and
  // leaves the deck open, so Save can still be touched.
  game.Back();
  EXPECT_EQ(game.Top(), "OpTypedPopup") << "it isn't saved";
  game.Back();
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
  // All four tabs belong to one screen, whose name would be the same for each, so every look gets
  // its own, such as arena_World.
  for (const std::string& tab : {"Records", "Ranking", "World", "Weekly"}) {
    game.Touch("KxGameScreen_Arena_Rank/" + tab);
    game.Look("arena_" + tab);
  }
  game.Visit("KxGameScreen_Arena_Rank/Grades", "KxGamePopup_Arena_Grade");

  game.Back();
  game.Back();
  EXPECT_EQ(game.Top(), "KxGameScreen_Area");
  game.Touch({"_ButtonHome", "Adventure", "Arena/AreaButton", "_ButtonHome"});
  EXPECT_EQ(game.Top(), game.lobby);
}

TEST(Arena, FightsRisesAndIsRewardedForStarsAndAtTheTurnOfTheWeek) {
  // A single win has to lift him over the edge of the grade, or the grade-up popup awaited below
  // never comes.
  constexpr std::int32_t justBelowSilverOne = 1195;
  VersusGame game;
  const auto firstStars = DataQuest_Arena_Star_Reward::Instance()->GetResource(1);
  game.account.sArenaData->nArenaPoint = justBelowSilverOne;
  // One star short of the first reward, so one win earns it.
  game.account.sArenaData->nArenaStar = firstStars->excelData.require - 1;
  Enter(game);
  game.CloseNotices();
  game.Touch("KxGameScreen_Arena_DefenseLobby/Fight");
  game.Look(game.Top());
  game.Visit("KxGameScreen_Arena_ExploreStage/Stars", "KxGamePopup_Arena_StarReward");

  const std::int32_t crystals = game.account.Amount(_tagITEMID::GEM);
  // The first refresh is free and the next costs crystals. A hasty second tap must neither pay nor
  // bring up the question whether to pay.
  TapTwiceAroundTheAnswer(game, "KxGameScreen_Arena_ExploreStage/Refresh", 0.2f);
  game.Settle();
  EXPECT_EQ(game.Top(), "KxGameScreen_Arena_ExploreStage") << "he didn't ask to pay for others";
  EXPECT_EQ(game.account.Amount(_tagITEMID::GEM), crystals);
  game.Touch({"KxGameScreen_Arena_ExploreStage/Refresh", game.yes});
  EXPECT_LT(game.account.Amount(_tagITEMID::GEM), crystals) << "only the first is free";

  // Counted after the paid refresh: if the reward were crystals too, an earlier count would
  // include those just spent.
  const std::int32_t held = game.account.Amount(firstStars->excelData.rewarditem);
  // The weakest possible opponent, so that the win counted below can be relied on. This has to
  // follow the refreshes, which bring other opponents.
  for (const auto& [hsn, hero] : NetworkModule::UserData::sArenaMatchUserDatas->GetData(1)->mHeroDatas->Datas)
    hero->Level = hero->StarGrade = 1;
  game.Touch("buttonEnter");
  game.Look("arena_start");
  game.StartBattle();
  ASSERT_TRUE(game.Fight("arena_fight"));
  ASSERT_EQ(game.account.sArenaData->nAttackSuccessCount, 1);
  EXPECT_GE(game.account.sArenaData->nRanking, 1);
  EXPECT_GE(game.account.Amount(firstStars->excelData.rewarditem), held + firstStars->excelData.count)
      << "the star that was missing";
  // The way out of the battle has a fixed order: the report, the new grade, then the list of
  // opponents.
  game.TapOnTo("KxGamePopup_Arena_Report");
  game.Run(1.5f);
  game.Look(game.Top());
  game.TapOnTo("KxGamePopup_Arena_GradeUp");
  game.Look(game.Top());
  game.TapOnTo("KxGameScreen_Arena_ExploreStage");
  // The gauge started at require - 1 and the win added one star, so it now reads exactly require.
  EXPECT_EQ(game.TextOf("m_QuestGaugeText"),
            Format("{0}/{1}", firstStars->excelData.require, DataQuest_Arena_Star_Reward::Instance()->m_MaxRequire));
  game.Look("arena_fought");
  game.Back();
  EXPECT_EQ(game.Top(), game.arena);
  game.Visit("KxGameScreen_Arena_DefenseLobby/Ranking", "KxGameScreen_Arena_Rank");

  const std::int32_t honour = game.account.Amount(_tagITEMID::HONORPOINT);
  // Seven days later one turn of the week has passed, whatever weekday it falls on. The game is
  // started again so that the login finds it.
  Clock::SetUtc(game.wednesday + 7 * game.day);
  game.Start();
  // Other notices may lie on top of the reward. The limit of eight makes a missing reward fail the
  // check below instead of looping for ever.
  for (int i = 0; i < 8 && game.Top() != "KxGamePopup_Arena_WeekReward"; ++i) game.Back();
  ASSERT_EQ(game.Top(), "KxGamePopup_Arena_WeekReward");
  game.Look(game.Top());
  game.Touch("KxGamePopup_Arena_WeekReward/Ok");
  EXPECT_FALSE(game.IsOpen("KxGamePopup_Arena_WeekReward"));
  EXPECT_GT(NetworkModule::UserData::myUserInfo->MyPoint_Honor(), honour);
  // He was ranked after his win, and the new week begins with no rank.
  EXPECT_EQ(game.account.sArenaData->nRanking, 0);
}

TEST(Arena, TakesRevengeOnceAndReturnsToTheRecords) {
  VersusGame game;
  Enter(game);
  game.CloseNotices();
  game.Touch({"KxGameScreen_Arena_DefenseLobby/Records", "ItemCard_000/battleButton"});
  game.StartBattle();
  ASSERT_TRUE(game.Fight("arena_revenge"));
  game.TapOnTo("KxGameScreen_Arena_Rank");
  game.Look("arena_avenged");
  // Only the avenged record loses its button. The second keeps it, which shows that the whole list
  // hasn't been locked.
  EXPECT_FALSE(game.Reachable("ItemCard_000/battleButton"));
  EXPECT_TRUE(game.Reachable("ItemCard_001/battleButton"));
  game.Tap(game.At("ItemCard_001/heroListPanel")->Child(1));  // the row takes it
  game.AwaitTop("KxGamePopup_UserInfo");
  EXPECT_TRUE(game.BackToLobby());
}

TEST(Arena, WeeksDoNotRunOut) {
  VersusGame game;
  // A year of 365 days is 52 weeks and one day, so 5 and 12 years both land five weekdays further
  // on than the first case. At the very turn a full week may remain, but never zero.
  for (const std::int32_t years : {0, 5, 12}) {
    Clock::SetUtc(game.wednesday + years * 365 * game.day);
    EXPECT_THAT(GetArenaWeekRewardCalcurateTime() - GetNowGmTimeSecond(),
                testing::AllOf(testing::Gt(0), testing::Le(7 * game.day)));
  }
}
}  // namespace ArenaWalks
