/*
 * Runs series of repeated battles in the whole game and checks when they stop, what they tell and
 * what they keep. A test sets a series up through its popup, decides the battles one by one as
 * they begin by themselves, and then waits for the reward list with the reason for the stop. The
 * fixture's reference to the latest battle ties these steps together: it turns false once that
 * battle is gone, which is the sign that the next may be decided. The last test asks the rules
 * directly, without a battle.
 */
#include "battle/results/ResultTest.h"
#include "battle/results/common/ResultRules.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/widgets/Slider.h"
#include "ui/stack/Screens.h"

namespace {
class Repeating : public testing::Test {
 protected:
  using End = ResultGame::End;
  static constexpr const char *settings = "KxGamePopup_AutoWarSetting", *rewards = "KxGamePopup_RepeatWarRewardList";

  /// A series of three, set up on the result of a first victory.
  void Begin(std::initializer_list<std::string_view> options = {}) {
    // Three steps of ten down and two single steps up leave the count at 3 (1 + 2). The rift
    // toggle is touched here as well, so naming it again in the options turns it back. The running
    // battle is remembered before Start is touched; afterwards it might already be the new one.
    game.Start();
    game.Fight(100102);
    ASSERT_TRUE(game.GoOnTo("m_sRepeatBtn"));
    game.Touch({"m_sRepeatBtn", "CountLess10", "CountLess10", "CountLess10", "CountMore", "CountMore",
                "m_RiftStopToggle", "Never"});
    game.Touch(options);
    game.Look(settings, 0);
    last = GameManager::GetInstance();
    game.Touch("KxGamePopup_AutoWarSetting/Start");
  }
  /// Without a tap.
  void FightNext(End end) {
    // The old battle has to be gone first, or Decide would look at its finished result and return
    // at once. Decide itself bridges the time until the new battle can be played.
    ASSERT_TRUE(game.PlayUntil([this] { return !last; }, 60)) << game.Top();
    game.Decide(end);
    last = GameManager::GetInstance();
  }
  void ExpectEnd(const std::string& reason) {
    // Reaches also waits until the popup stack is no longer busy, so the reason is read from a
    // popup that has settled.
    ASSERT_TRUE(game.Reaches(rewards, 60)) << game.Top();
    EXPECT_EQ(game.TextOf("m_DescText"), reason);
    EXPECT_FALSE(StageRules::IsRepeating());
  }

  /// Two more can be fought, whatever the rift allows.
  void FightInARift() {
    constexpr std::int32_t stage = 310101;
    game.Start();
    game.Fight(stage);
    ASSERT_TRUE(game.GoOnTo("m_sRepeatBtn"));
    // The tickets count entries already used: where a rift allows 5, this sets 3, which leaves 5 -
    // 3 = 2. It is done after the first fight, so that fight doesn't change the number left.
    for (const Ptr<RiftDungeonData>& rift : ResultGame::UserData::lRiftDungeonDatas->Datas)
      rift->MyTicketCount = StagePlace(stage).area->excelData.rift_enter_count - 2;
  }

  ResultGame game;
  // The battle decided last, or the one a series starts from. Whoever starts a series without
  // Begin sets it before touching Start.
  Ref<GameManager> last;
};
}  // namespace

TEST_F(Repeating, RunsItsCountThroughADefeat) {
  Begin({"m_LoseStopToggle"});
  for (const End end : {End::Won, End::Lost, End::Won}) FightNext(end);
  // Two victories out of three battles: the defeat uses up a battle but does not end the series.
  ExpectEnd(ResManagerMessage::GetMsg(21287, 2, 3));
  game.Look(rewards, 0.5f);
  EXPECT_FALSE(FindObject("m_EmptyText"));
  // A second start shows that the choices outlive the session: the count of 3 and the stop at a
  // defeat, which was switched off.
  game.Start();
  EXPECT_EQ(ResultRules::Series().nSaveAutoCount, 3);
  EXPECT_EQ(ResultRules::Series().nLoseStopStatus, 0);
}

TEST_F(Repeating, StopsAtADefeat) {
  Begin();
  FightNext(End::Lost);
  ExpectEnd(ResManagerMessage::GetMsg(21284));
}

TEST_F(Repeating, StopsWithoutActionPoints) {
  Begin();
  FightNext(End::Won);
  ASSERT_TRUE(game.Reaches(game.result));
  // Taken away only while the result is on top, so the fight already won is not affected and the
  // next one cannot be paid for.
  ResultGame::UserData::sTicketData->AP = 0;
  ExpectEnd(ResManagerMessage::GetMsg(21289));
}

TEST_F(Repeating, StopsForARiftAndLeadsThere) {
  Begin({"m_RiftStopToggle"});
  FightNext(End::Won);
  ASSERT_TRUE(game.Reaches(game.result));
  // The rift appears while the result is shown, between two battles, and the series has to notice
  // it before it goes on.
  const std::int32_t rift = game.FindRift();

  ExpectEnd(ResManagerMessage::GetMsg(21316, StagePlace(310101).area->excelData.areaname));
  game.Touch("m_QuickButton");
  EXPECT_TRUE(game.Reaches("KxGameScreen_DungeonList")) << game.Top();
  EXPECT_EQ(PreLocalStatus::g_SelectStageInfo.nRID, rift);
}

TEST_F(Repeating, StopsWithThePiecesThatWereAskedFor) {
  FightInARift();
  game.Touch("m_sRepeatBtn");
  // One piece is enough. The series therefore ends after one victory although an entry is left,
  // and the reason names the pieces, not the count.
  game.At<Slider>("m_HeroPieceCountSlider")->SetValue(1);
  game.Look("KxGamePopup_AutoWarSetting_Pieces", 0);
  EXPECT_EQ(game.TextOf("m_AutoCountText"), "2") << "the entries that are left";
  last = GameManager::GetInstance();
  game.Touch("KxGamePopup_AutoWarSetting/Start");
  FightNext(End::Won);
  ExpectEnd(ResManagerMessage::GetMsg(21663));
}

TEST_F(Repeating, WaitsForThePlayerWhoChangesAndStopsIt) {
  Begin();
  FightNext(End::Won);
  ASSERT_TRUE(game.PlayUntil([&] { return game.Reachable("Home"); }));
  // One of three battles is done, so 2 remain and one step up makes 3. Closing with a change asks
  // first, and Yes keeps it.
  game.Touch({"m_sRepeatBtn", "CountMore", "KxGamePopup_AutoWarSetting/Close", "OpTypedPopup/Yes"});
  EXPECT_EQ(ResultRules::Series().nRemainRepeatWarCount, 3);
  game.Touch("m_sRepeatBtn");
  game.Look("KxGamePopup_AutoWarSetting_Running", 6);
  game.Touch({"Stop", "OpTypedPopup/Yes"});
  ExpectEnd(ResManagerMessage::GetMsg(21288));
  game.Touch("KxGamePopup_RepeatWarRewardList/Ok");
  EXPECT_TRUE(game.Reaches(game.result));
  // The battle of the last result still stands, so no further one began while the popup was open
  // or after the stop.
  EXPECT_TRUE(last);
}

TEST_F(Repeating, ClimbsToItsFloorAndLeavesTheStoryCountAlone) {
  game.account.sTowerStageData->nTowerNormalFloor = 0;
  game.account.sTowerStageData->nTowerNormalBestFloor = 5;
  game.Start();
  const std::int32_t storyCount = ResultRules::Series().nSaveAutoCount;
  game.Enter(500101);
  // The popup is opened directly with the stage as its payload. Since no battle has been
  // remembered yet, the first FightNext does not wait for one to leave.
  Screens::PopUp(settings, Value::List{500101, 1});
  game.Touch("FloorMore");
  game.Look("KxGamePopup_AutoWarSetting_Tower", 0);
  game.Touch("KxGamePopup_AutoWarSetting/Start");
  FightNext(End::Won);
  FightNext(End::Won);
  // One step up from a single floor makes two, so two victories end the climb and lift the floor
  // from 0 to 2.
  ExpectEnd(ResManagerMessage::GetMsg(22426, 2));
  EXPECT_EQ(game.account.sTowerStageData->nTowerNormalFloor, 2);
  EXPECT_EQ(ResultRules::Series().nSaveAutoCount, storyCount);
  EXPECT_TRUE(game.GoOnTo("KxGameScreen_TowerStageList"));
}

TEST_F(Repeating, ATowersSeriesIsChangedForTheCostOfAFloor) {
  game.account.sTowerStageData->nTowerNormalFloor = 0;
  game.account.sTowerStageData->nTowerNormalBestFloor = 5;
  game.Start();
  game.Enter(500101);
  Screens::PopUp(settings, Value::List{500101, 1});
  game.Touch({"FloorMore", "KxGamePopup_AutoWarSetting/Start"});
  FightNext(End::Won);
  ASSERT_TRUE(game.PlayUntil([this] { return !last; }, 60)) << game.Top();
  // FightNext would end this battle, but the change has to be made while it runs. The button is
  // asked for first, because there may be no battle object between two fights.
  ASSERT_TRUE(game.PlayUntil([&] {
    return game.Reachable("RepeatBtn") && GameManager::GetInstance()->GetGamePlayerStatus() == GamePlayStutas::Play;
  })) << game.Top();
  const std::int32_t target = ResultRules::Series().nSaveTowerModeFloorAutoCount;
  ResultGame::UserData::sTicketData->AP = 40;
  game.Touch({"RepeatBtn", "FloorMore", "Apply"});
  EXPECT_EQ(ResultRules::Series().nSaveTowerModeFloorAutoCount, target + 1) << game.Top();
}

TEST_F(Repeating, ALookBetweenTwoBattlesOfARiftChangesNothing) {
  FightInARift();
  last = GameManager::GetInstance();
  // Ten more are asked for, yet only two entries are left. The series is held to 2, so 1 remains
  // after the victory.
  game.Touch({"m_sRepeatBtn", "CountMore10", "KxGamePopup_AutoWarSetting/Start"});
  FightNext(End::Won);
  ASSERT_TRUE(game.PlayUntil([&] { return game.Reachable("Home"); }));
  game.Touch({"m_sRepeatBtn", "KxGamePopup_AutoWarSetting/Close"});
  EXPECT_EQ(game.Top(), game.result) << "nothing to keep or to drop";
  EXPECT_EQ(ResultRules::Series().nRemainRepeatWarCount, 1);
}

TEST_F(Repeating, ARefusedStartCostsNoBattle) {
  Begin();
  FightNext(End::Won);
  ASSERT_TRUE(game.PlayUntil([&] { return game.Reachable("Home"); }));
  // Read before the refusal is set, as the failed start must leave it as it is. The refusal is
  // lifted again once its message is on top.
  const std::int32_t toGo = ResultRules::Series().nRemainRepeatWarCount;
  game.account.refusal = 20500;
  ASSERT_TRUE(game.PlayUntil([&] { return game.Top() == "OpTypedPopup"; }, 60)) << game.Top();
  game.account.refusal = 0;
  EXPECT_EQ(ResultRules::Series().nRemainRepeatWarCount, toGo);
  EXPECT_EQ(game.TextOf("m_sRepeatText"), ResManagerMessage::GetMsg(21290, ResultRules::BattlesStarted(), toGo));
}

TEST_F(Repeating, HasItsReasonsToStopInOrder) {
  using enum _tagREPEATWAR_STOP_TYPE;
  using News = ResultRules::BattleNews;
  game.Start();
  // A negative time left makes a rift that has already run out.
  const auto addRift = [](std::int32_t id, std::int32_t secondsLeft, std::int32_t tickets) {
    const auto rift = Make<RiftDungeonData>();
    rift->RID = id;
    rift->RunoutTime = UtilFunction::GetNowGmTimeSecond() + secondsLeft;
    rift->MyTicketCount = tickets;
    ResultGame::UserData::lRiftDungeonDatas->SetData(rift);
  };
  addRift(901, 60, 0);
  addRift(902, -1, 0);
  // The order shows where several reasons hold at once: a defeat comes before a hero at his
  // highest level, and he before an open rift. Fields left out keep their defaults, so an empty
  // series has no battles left and would otherwise end with COUNT_ZERO. Rift 901 is still open,
  // 902 ended a second ago, and 903 was never added, which does not count as closed.
  const struct {
    std::int32_t stage;
    News news;
    AutoWarSettingData series;
    _tagREPEATWAR_STOP_TYPE reason;
  } cases[] = {
      {100101, {}, {.nRemainRepeatWarCount = 1}, NONE},
      {100101, {.isWon = false, .hasMaxedHero = true}, {}, LOSE},
      {100101, {.hasMaxedHero = true, .hasFoundRift = true}, {}, MAX_HERO_ONE},
      {100101, {.hasMaxedHero = true}, {.nMaxLevelStopType = 2}, COUNT_ZERO},
      {100101, {.areAllHeroesMaxed = true}, {.nMaxLevelStopType = 2}, ALL_MAX_HERO},
      {100101, {.hasMaxedHero = true, .hasFoundRift = true}, {.bNoCheckMaxHeroLevel = true}, OPEN_RIFT},
      {100101,
       {},
       {.nRemainRepeatWarCount = 1, .nGetHeroPieceItemID = 1, .nCurrentGetHeroPieceCount = 100},
       GET_HERO_PIECE},
      {310101, {.nRID = 901}, {.nRemainRepeatWarCount = 1}, NONE},
      {310101, {.nRID = 902}, {.nRemainRepeatWarCount = 1}, CLOSE_DUNGEON},
      {310101, {.nRID = 903}, {.nRemainRepeatWarCount = 1}, NONE},
  };
  for (const auto& one : cases) {
    ResultRules::Series() = one.series;
    EXPECT_EQ(ResultRules::StopReason(StagePlace(one.stage), one.news), one.reason) << &one - cases;
  }
  // Milliseconds: 75,430 are 1 minute and 15.43 seconds. 4,000,000 would be over 66 minutes and
  // are held at 60.
  EXPECT_EQ(ResultRules::ClearTimeText(75'430), "01:15.43");
  EXPECT_EQ(ResultRules::ClearTimeText(4'000'000), "60:00.00");
}
