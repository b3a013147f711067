// What stands beside the main road of a result, and the popups of a running battle, in the whole game.

#include "battle/results/ResultTest.h"
#include "battle/results/common/ResultRules.h"
#include "cards/stage/StageRules.h"
#include "data/quest/DataQuest_Arena_Star_Reward.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/device/Device.h"
#include "net/records/Decks.h"
#include "net/records/ServerEvents.h"
#include "standin/world/EventCalendar.h"
#include "support/Toasts.h"

namespace {
// Each test gets a game of its own and mostly shapes the account before Start. Once the game runs,
// the account and UserData are separate holders of the same kind of data, and a test has to change
// the one it means, or both.
class SideWays : public testing::Test {
 protected:
  using End = ResultGame::End;
  using UserData = ResultGame::UserData;
  static constexpr const char *battle = "KxGamePlay02", *start = "KxGamePopup_Start_Explore";

  // The value is a percentage: 150 adds half to a reward, 50 halves a price.
  void AddEvent(_tagGMEVENT_TYPE type, std::int32_t value) {
    EventCalendar::SwitchOn(game.account, type)->nValue1 = value;
  }
  // Opens something from the screen on top and steps back once. It must come back to the very
  // screen it left, so a popup that closes its parent fails here.
  void Visit(std::string_view button, const std::string& popup) {
    const std::string from = game.Top();
    game.Touch(button);
    EXPECT_EQ(game.Top(), popup);
    game.Back();
    EXPECT_EQ(game.Top(), from) << popup;
  }
  void AwaitControls() {
    // Enter returns as soon as the battle stands, which may be before it can be played. The exit
    // button is tested first, so the battle is only asked for its state once its controls are
    // there.
    ASSERT_TRUE(game.PlayUntil([&] {
      return game.Reachable("ExitBtn") && GameManager::GetInstance()->GetGamePlayerStatus() == GamePlayStutas::Play;
    })) << game.Top();
  }

  ResultGame game;
};
}  // namespace

TEST_F(SideWays, BonusesShowInThePricesAndEveryButtonOfAResultAnswers) {
  AddEvent(_tagGMEVENT_TYPE::AP_PRICE, 50);
  AddEvent(_tagGMEVENT_TYPE::HERO_EXP, 150);
  game.account.Give(900600, 1);  // twice the experience
  AddEvent(_tagGMEVENT_TYPE::SILVER_REWARD, 150);
  game.Start();
  game.Fight(100106);
  ASSERT_TRUE(game.GoOnTo(game.result));
  game.Look("KxGamePopup_BattleResult_Bonuses");
  const std::int32_t plain = GameManager::GetInstance()->m_sBattleResultData->nGetMonsterRewardExp;
  // The bonuses add up instead of multiplying: half more from the event and once more from the
  // item make 1 + 0.5 + 1 = 2.5. A plain 100 thus shows as +250, where multiplying would give 300.
  // Only the start is compared, as markup follows the number.
  EXPECT_THAT(FindObject("Hero1")->Find<Text>("Gain")->GetText(),
              testing::StartsWith(Format("+{0:#,0}<color", plain * 5 / 2)));
  EXPECT_FALSE(FindObject("m_QuestPanel")) << "not before the rewards are seen";
  EXPECT_FALSE(FindObject("ui_BuffEventBtn")) << "it leads on to the shop, past the rewards";
  ASSERT_TRUE(game.GoOnTo("WinReDryButton"));
  game.Look("KxGamePopup_BattleResult_Discount", 0);
  EXPECT_EQ(game.TextOf("WinRetryEventCostText"), "3") << "half of 5, rounded up";
  // A free stage must yield no discounted cost at all, even while the price event runs.
  const auto freeStage = DataStage_StageBase::Instance()->GetResource(100100);
  const auto area = DataStage_AreaBase::Instance()->GetResource(freeStage->excelData.area);
  EXPECT_FALSE(StageRules::DiscountedCost(freeStage, area)) << "what is free has no lower price";

  Visit("m_QuestPanel/m_PanelBG", "KxGameScreen_MainQuest");
  // The points change behind the result's back, and its text has to follow without being opened
  // again.
  UserData::myUserInfo->MyPoint_AP(77);  // as a quest's reward may
  EXPECT_THAT(game.TextOf("WinAPText"), testing::StartsWith("77/"));
  Visit("objChatButtons/Chat", "KxGamePopup_Chatting");
  Visit("KxGamePopup_BattleResult/ui_BuffEventBtn", "KxGamePopup_BuffEvent");
  game.Touch("WinNextButton");
  ASSERT_TRUE(game.Reaches(start)) << game.Top();
  // 100106 is followed by 100201, so the button has to cross into another area and not just add
  // one to the stage.
  EXPECT_EQ(PreLocalStatus::g_SelectStageInfo.nStageIndex(), 100201) << "the next area begins";

  game.Fight(100102);
  ASSERT_TRUE(game.GoOnTo("WinReDryButton"));
  // Without points the retry offers to buy some. With 50 it gets as far as the start, which the
  // account then refuses with a message.
  UserData::sTicketData->AP = 0;
  Visit("WinReDryButton", "KxGamePopup_ItemBuyAp");
  UserData::sTicketData->AP = 50;
  game.account.refusal = 20500;
  game.Touch("WinReDryButton");
  ASSERT_EQ(game.Top(), "OpTypedPopup");
  // The first step back closes the message, the second leaves the result for the map.
  game.Back();
  game.Back();
  EXPECT_TRUE(game.Reaches("KxGameScreen_Area")) << game.Top();
}

TEST_F(SideWays, WhatHasOpenedIsToldOneAfterTheOther) {
  // Without its clear grade the stage counts as not yet won, so this victory opens what follows
  // it.
  game.account.dStageClearGrades->Datas.Remove(100106);
  game.account.storyWins = 19;  // the next one brings the mini-game
  game.Start();
  game.Fight(100106);
  ASSERT_TRUE(game.GoOnTo("KxGamePopup_GetItems"));
  // The two names serve only the pictures and the failure message. What is checked is that the
  // story popup comes twice, after the items and before the mini-game.
  for (const char* news : {"TutorialStory_Open_Area2", "UIFX_Open_Contents_3"}) {
    ASSERT_TRUE(game.GoOnTo("KxGamePopup_TutorialStory")) << news;
    game.Look(news);
    game.Touch("KxGamePopup_TutorialStory/CloseButton");
  }
  EXPECT_TRUE(game.Reaches("KxGamePopup_MiniGame_ElementalMatching")) << game.Top();
}

TEST_F(SideWays, AHeroAtHisHighestLevelIsAskedAboutAndOneBelowItCanBeTrained) {
  // One point of experience short of the highest level, so the gain of the next victory lifts the
  // heroes to it.
  for (const auto& [hsn, hero] : game.account.dHeroDatas->Datas) {
    hero->Level = hero->GetMaxLevel() - 1;
    hero->Exp = hero->GetMaxExp() - 1;
  }
  PreLocalStatus::g_SelectStageInfo.sRepeatWarSettingData.bNoCheckMaxHeroLevel = true;  // he climbed the tower before
  game.Start();
  game.Fight(100102);
  ASSERT_TRUE(game.GoOnTo("WinReDryButton"));
  // The retry asks about the hero even though the flag above switches that check off for a series.
  // No leads to the preparation of the battle instead of straight into it.
  game.Touch({"WinReDryButton", "OpTypedPopup/No"});
  EXPECT_TRUE(game.Reaches(start)) << game.Top();

  // The game is already running, so the heroes are lowered on both sides, in the account and in
  // UserData. The comma keeps both assignments inside the loop.
  for (const HeroDatas* heroes : {&*game.account.dHeroDatas, &*UserData::dHeroDatas})
    for (const auto& [hsn, hero] : heroes->Datas) hero->Level = 1, hero->Exp = 0;
  game.Fight(100102, End::Lost);
  ASSERT_TRUE(game.GoOnTo("m_LoseUpgradeButton"));
  game.Touch("m_LoseUpgradeButton");
  EXPECT_TRUE(game.Reaches("KxGameScreen_HeroLevel")) << game.Top();
  EXPECT_TRUE(game.BackToLobby()) << game.Top();
}

TEST_F(SideWays, ALostFloorShowsWhoWonItAndADrawInTheArenaSaysSo) {
  game.account.sTowerStageData->nTowerNormalFloor = 0;
  game.Start();
  game.Fight(500101, End::Lost);
  ASSERT_TRUE(game.Reaches(game.result));
  game.Look("KxGamePopup_BattleResult_LostFloor");
  Visit("ClearDecks", "KxGamePopup_TowerStageInfo");

  game.Enter(600100);
  AwaitControls();
  // Decide knows no draw, so the battle is ended by hand. That also skips Decide's own wait for
  // the playing state, which is why AwaitControls comes first.
  GameManager::GetInstance()->EndGame(_tagGAME_RESULT_TYPE::DRAW, true);
  ASSERT_TRUE(game.Reaches(game.result));
  game.Look("KxGamePopup_BattleResult_Draw");
  // A draw has no panel of its own; its mark lies within the one for defeats.
  EXPECT_TRUE(FindObject("aniResultLose")->Find("Draw")->Active());
  ASSERT_TRUE(game.GoOnTo("KxGamePopup_Arena_Point_Result"));
  game.Look("KxGamePopup_Arena_Point_Result_Draw");
  EXPECT_TRUE(game.GoOnTo("KxGameScreen_Arena_ExploreStage")) << game.Top();
}

TEST_F(SideWays, WhatTheArenasStarsEarnIsShownOnce) {
  game.Start();
  const auto& reward = DataQuest_Arena_Star_Reward::Instance()->GetResource(2)->excelData;
  ASSERT_EQ(reward.rewarditem, std::int32_t(_tagITEMID::HONORPOINT)) << "take another row";
  // One star short, so the star won in this fight earns the reward.
  game.account.sArenaData->nArenaStar = reward.require - 1;
  const std::int32_t held = game.account.Amount(_tagITEMID::HONORPOINT);
  game.Fight(600100);
  ASSERT_TRUE(game.GoOnTo("KxGamePopup_Arena_Point_Result")) << game.Top();
  // The account receives the battle's points and the star's reward together, while this popup may
  // show only the first. With 30 received and a reward of 10, it has to say 20.
  const std::int32_t won = game.account.Amount(_tagITEMID::HONORPOINT) - held;
  EXPECT_EQ(FindObject("GetHonorPoint")->Find<Text>()->GetText(), std::to_string(won - reward.count));
}

TEST_F(SideWays, TheArenasTreasureIsOpenedOnTheWayBack) {
  constexpr std::int32_t treasure = 905101;
  game.Start();
  // Looks up the row by its reward and stops one star short of it. Should several rows give this
  // treasure, the last one found decides.
  for (const auto& [index, row] : DataQuest_Arena_Star_Reward::Instance()->GetResEnumerator())
    if (row->excelData.rewarditem == treasure) game.account.sArenaData->nArenaStar = row->excelData.require - 1;
  const std::int32_t held = game.account.Amount(treasure);
  game.Fight(600100);
  ASSERT_TRUE(game.GoOnTo("OpTypedPopup")) << game.Top();
  // The treasure is in the account before the question is asked, and Yes uses it up again. The
  // picture between the two leaves the game time to open it.
  EXPECT_EQ(game.account.Amount(treasure), held + 1);
  game.Touch("OpTypedPopup/Yes");
  game.Look("KxGamePopup_BattleResult_Treasure");
  EXPECT_EQ(game.account.Amount(treasure), held);
  EXPECT_TRUE(game.GoOnTo("KxGameScreen_Arena_ExploreStage")) << game.Top();
}

TEST_F(SideWays, ABattleGoesOnBehindItsPopupsAndIsLeftByItsButton) {
  game.Start();
  game.Fight(100102);
  ASSERT_TRUE(game.GoOnTo("m_sRepeatBtn"));
  // Held so that the wait below can tell the first battle's end from the start of the repeated
  // one.
  const Ref<GameManager> first = GameManager::GetInstance();
  game.Touch({"m_sRepeatBtn", "CountLess10", "CountLess10", "KxGamePopup_AutoWarSetting/Start"});
  ASSERT_TRUE(game.PlayUntil([&] { return !first; }));
  AwaitControls();
  game.Look("BattleHud_Repeating", 1);
  // During a series the button only brings up a message.
  game.Touch("AutoBtn");
  EXPECT_EQ(TakeToast(), ResManagerMessage::GetMsg(21312));
  // Stopping ends the series but not the battle: after the reward list the battle is on top again,
  // now without its repeat button.
  game.Touch({"RepeatBtn", "Stop", "OpTypedPopup/Yes", "KxGamePopup_RepeatWarRewardList/Ok"});
  ASSERT_TRUE(game.Reaches(battle)) << game.Top();
  EXPECT_FALSE(StageRules::IsRepeating());
  EXPECT_FALSE(FindObject("RepeatBtn"));

  // Not automatic, so the battle is left by the player. Leaving a story battle asks first and then
  // counts as a defeat.
  game.Enter(100106, false);
  AwaitControls();
  Visit("ChatBtn", "KxGamePopup_Chatting");
  game.Touch({"ExitBtn", "OpTypedPopup/Yes"});
  ASSERT_TRUE(game.GoOnTo("LoseRetryButton"));
  game.Touch("Home");

  game.Enter(999999999, false);
  AwaitControls();
  game.Picture("BattleHud_Training");
  // Training is left without a question or a result, straight to the lobby.
  game.Touch("ExitBtn");
  EXPECT_TRUE(game.PlayUntil([] { return !GameManager::GetInstance(); }, 5)) << game.Top();
  EXPECT_EQ(game.Top(), game.lobby);

  game.Enter(100106, false);
  AwaitControls();
  // The clock moves on by an hour while the device is paused. After so long a pause the battle
  // must offer its popup on return, and Ok ends it.
  Device::SetPaused(true);
  Clock::SetUtc(Account::Now() + 3600);
  Device::SetPaused(false);
  ASSERT_TRUE(game.Reaches("KxGamePopup_Pause")) << game.Top();
  game.Look("KxGamePopup_Pause", 1);
  game.Tap(game.Reachable("KxGamePopup_Pause/Ok"));
  EXPECT_TRUE(game.PlayUntil([] { return !GameManager::GetInstance(); }, 5)) << "the game begins anew";
}

TEST_F(SideWays, TheModesShowTheirOwnPanels) {
  // Four floors are behind, which makes 500205, the fifth, the one to fight.
  game.account.sTowerStageData->nTowerHardFloor = 4;
  game.Start();
  // The first entry spells out the tuple type, from which the two bare lists below it take theirs.
  for (const auto& [stage, panel, picture] : {std::tuple{500205, "m_SkillTowerHardToolTip", "BattleHud_HardTower"},
                                              {800101, "m_RoundPanel", "BattleHud_GuildDungeon"},
                                              {700100, "TurnManager", "BattleHud_GuildWar"}}) {
    game.Enter(stage, false);
    ASSERT_TRUE(game.PlayUntil([&] { return game.Reachable("PassBtn"); })) << picture;
    game.Look(picture, 3);
    EXPECT_TRUE(FindObject(panel)) << picture;
    game.Decide(End::GivenUp);
    // Waits until the battle's screen has made way, so the next Enter does not begin while this
    // one is still ending.
    ASSERT_TRUE(game.PlayUntil([&] { return game.Top() != battle; }));
  }
}

/// The map and its lists are kept while a battle runs: what they showed last must not come back in the wrong place.
TEST_F(SideWays, ABattleBegunFromTheMapIsLeftForWhatItsButtonNames) {
  constexpr const char *map = "KxGameScreen_Area", *stages = "KxGamePopup_Select_ExploreStage",
                       *dungeons = "KxGameScreen_DungeonList";
  // What is touched one after the other, from the map up to the preparation of the battle.
  const std::vector<std::string_view> story{"Story2/AreaButton", "Stage2/SelectButton", "m_sStartBtn"},
      runes{"Runes/AreaButton", "KxGameScreen_DungeonList/ButtonStart"},
      tower{"Tower/AreaButton", "KxGamePopup_TowerStageMode/Normal", "KxGameScreen_TowerStageList/ButtonStart"},
      raid{"Raid/AreaButton", "Water/AreaButton", "KxGameScreen_BossRaid_Dungeon/Start"};
  // The ways are held by reference and must outlive the table. Without a button the result leads
  // on by itself. One game takes the walks in turn, so each meets the lists as the walk before
  // left them; the two rune walks differ only in the button.
  const struct {
    const std::vector<std::string_view>& way;
    const char *button, *leadsTo;
  } walks[] = {{story, "World", map},
               {story, "StageList", stages},
               {story, "Home", game.lobby},
               {runes, "StageList", dungeons},
               {runes, "WinNextButton", start},
               {tower, nullptr, "KxGameScreen_TowerStageList"},
               {raid, nullptr, "KxGameScreen_BossRaid_Dungeon"}};
  game.Start();
  for (const auto& walk : walks) {
    SCOPED_TRACE(&walk - walks);
    ASSERT_TRUE(game.BackToLobby()) << game.Top();
    game.Touch("Adventure");
    for (const std::string_view touch : walk.way) game.Touch(touch);
    // Read before the battle begins, since the button on the result may choose another stage, as
    // WinNextButton does.
    const std::int32_t stage = PreLocalStatus::g_SelectStageInfo.nStageIndex();
    // An empty first slot means that no deck is stored for this stage yet, so three heroes are
    // picked. Touching them with a deck in place could take them out again.
    if (UserData::sCharacterData->mStageDeckData->GetDataByStageIndex(stage)->aSlotHero[0].nSlotHSN < 1)
      game.Touch({"Heroes/HeroItem_000", "Heroes/HeroItem_001", "Heroes/HeroItem_002"});
    game.Touch("KxGamePopup_Start_Explore/StartBtn");
    while (game.Reachable("OpTypedPopup/Yes")) game.Touch("OpTypedPopup/Yes");
    game.Decide(End::Won);
    const std::int32_t area = StagePlace(stage).area->excelData.area_index;
    ASSERT_TRUE(game.GoOnTo(walk.button ? walk.button : walk.leadsTo)) << game.Top();
    if (walk.button) game.Touch(walk.button);
    // Three idle seconds give a screen that opens late the time to show itself; without them the
    // right one could be seen just before it is covered.
    game.PlayUntil([] { return false; }, 3);
    EXPECT_EQ(game.Top(), walk.leadsTo);
    EXPECT_FALSE(GameManager::GetInstance());
    // The map and the lobby are not tied to one area and are left out. These are comparisons of
    // pointers, not of text, and work because the table is filled with the same constants.
    if (walk.leadsTo != map && walk.leadsTo != game.lobby)
      EXPECT_EQ(PreLocalStatus::g_SelectStageInfo.nAreaIndex, area);
  }
}
