/*
 * Checks that the tutorial leads a new player from the first fight to the open lobby, whatever
 * comes in between. Newcomer follows the arrows up to a given step or condition; the tests then
 * restart, refuse a request, lose a fight, remove saved progress or resize the window, and look
 * whether the arrows still lead on. Calling Start again on the same game is a restart with the
 * same account, and Shown gives 0 while no step is on the screen. One test plays nothing and
 * checks the tutorial tables against the layouts.
 */
#include "Newcomer.h"
#include "data/quest/DataQuest_Tutorial.h"
#include "data/quest/DataQuest_TutorialBE_New.h"
#include "data/quest/DataQuest_TutorialBE_Tip.h"
#include "engine/assets/Assets.h"
#include "engine/device/Window.h"
#include "engine/objects/Scenes.h"
#include "net/records/Rifts.h"
#include "net/records/StageProgress.h"
#include "net/records/Tutorials.h"
#include "net/session/Selection.h"

TEST(FirstSteps, TheArrowsLeadFromTheFirstFightToTheOpenLobby) {
  Newcomer game;
  game.takesPictures = true;
  game.Start();
  ASSERT_TRUE(game.FollowToTheEnd()) << "on top is " << game.Top() << ", met " << testing::PrintToString(game.met);
  game.Settle();
  // A step has to be met on the way and also saved in the account: one that was skipped fails the
  // first check, one that was never saved the second.
  for (const auto& [index, rows] : DataQuest_Tutorial::Instance()->GetResEnumerator()) {
    EXPECT_TRUE(game.met.contains(index)) << index;
    EXPECT_TRUE(game.account.lTutorialCompleteDatas->GetData(index)) << index;
  }
  EXPECT_TRUE(game.account.dStageClearGrades->GetData(100100));
  const Ptr<HeroData> maren = game.account.dHeroDatas->GetData(Selection::m_SelectHeroHSN());
  EXPECT_GT(maren->Level, 2);
  EXPECT_EQ(maren->dRuneDatas->Datas.Count(), 1);

  // The second start shows that the end was saved: no step comes back, and the buttons of the
  // lobby can be used freely.
  game.Start();
  EXPECT_EQ(game.Shown(), 0);
  game.Touch({"Summon", "_ButtonBack", "Adventure"});
  EXPECT_EQ(game.Top(), "KxGameScreen_Area");
}

// Restarts at each new step that comes up. Every turn either adds a step to stoppedAt or ends the
// loop, so it can't go round on the same step.
TEST(FirstSteps, StoppedAtAnyStepTheyGoOnFromTheLastSavePoint) {
  Newcomer game;
  game.Start();
  std::set<std::int32_t> stoppedAt;
  const auto isDone = [&] { return game.Director().IsTutorialComplete(Newcomer::lastTutorial); };
  while (!isDone()) {
    ASSERT_TRUE(game.FollowUntil([&] { return isDone() || (game.Shown() && !stoppedAt.contains(game.Shown())); }))
        << "on top is " << game.Top() << ", stopped at " << testing::PrintToString(stoppedAt);
    // The condition above also holds when the tutorial ends without another new step, and then
    // there is nothing left to stop at.
    if (isDone()) break;
    stoppedAt.insert(game.Shown());
    game.Start();
  }
  // Guards against a run that passes because the arrows hardly ever came up.
  EXPECT_GE(stoppedAt.size(), 12u);
}

TEST(FirstSteps, WhoStopsOnTheWayHomeIsNotSentThereLater) {
  Newcomer game;
  game.Start();
  // In the order in which they are played, since FollowTo only goes forward from where the restart
  // has led.
  for (const std::int32_t wayHome : {50003, 50205, 50306, 50313, 50407}) {
    ASSERT_TRUE(game.FollowTo(wayHome)) << wayHome << ": on top is " << game.Top();
    game.Start();
  }
  ASSERT_TRUE(game.FollowToTheEnd());
  // Asks the client's director for each tutorial, so one that a restart had left open would show
  // up here.
  for (const auto& [index, rows] : DataQuest_Tutorial::Instance()->GetResEnumerator())
    EXPECT_TRUE(game.Director().IsTutorialComplete(index)) << index;
}

TEST(FirstSteps, WhateverEndsTheWayHomeTheMenuHasItsButtonBack) {
  constexpr std::int32_t home = 50407;
  // Three ways for the step to end: by its own button, by another screen that opens, and by
  // closing what is on top. Each runs in a game of its own, so that none profits from the state
  // that another left.
  const std::pair<const char*, std::function<void(Newcomer&)>> ends[] = {
      {"the button", [](Newcomer& game) { game.Tap(game.Director().CurrentTarget()); }},
      {"a way elsewhere", [](Newcomer& game) { game.Stack().AddScreen("KxGameScreen_Quest"); }},
      {"a close", [](Newcomer& game) { game.Stack().Close(); }},
  };
  for (const auto& [name, end] : ends) {
    SCOPED_TRACE(name);
    Newcomer game;
    game.Start();
    ASSERT_TRUE(game.FollowTo(home));
    game.Settle();
    end(game);
    game.Settle();
    EXPECT_NE(game.Shown(), home);
    // The button is looked for on a screen opened afterwards, where the menu has to offer it
    // again.
    game.Stack().AddScreen("KxGameScreen_Quest");
    game.Settle();
    EXPECT_TRUE(game.Reachable("KxGameLobbyMenu/_ButtonHome"));
  }
}

TEST(FirstSteps, ANoticeAboveThemDoesNotEndThem) {
  Newcomer game;
  game.Start();
  ASSERT_TRUE(game.FollowTo(50202));
  game.Stack().PopUp("KxGamePopup_SystemDesc", Value::List{"News", "It is about to rain."});
  game.Settle();
  ASSERT_EQ(game.Top(), "KxGamePopup_SystemDesc");
  // Under the notice the step is only hidden. After Back the same number has to be there again,
  // not the next one.
  EXPECT_EQ(game.Shown(), 0);
  game.Back();
  EXPECT_EQ(game.Shown(), 50202);
}

TEST(FirstSteps, TheFirstLessonIsDoneNotRead) {
  Newcomer game;
  game.Start();
  const std::string page = "KxGamePopup_IngameTutorial_New";
  ASSERT_TRUE(game.FollowUntil([&] { return game.Top() == page; }));
  game.Settle();
  // A point 250 to the left of the marked spot. A tap there must not turn the page.
  const Vec2 beside = game.ScreenPoint(FindObject("m_MaskPosition")) - Vec2(250, 0);
  game.TapAt(beside);
  game.Settle();
  EXPECT_EQ(game.Top(), page) << "it waits for the tap on the foe, whom the quickest hero must reach";
  game.Tap(page + "/Next");
  const PlayerBase* const foe = PlayerManager::Instance->GetHeroBySlot(false, 0);
  const auto tip = [] { return InGameTutorialTipManager::GetInstance(); };
  // The mark appears only after the hero has moved and taken aim, so it is awaited rather than
  // expected at once. The tip and the hero's attack must then mean the same foe.
  ASSERT_TRUE(game.Await([&] { return tip()->Marked() != nullptr; }, 6)) << "the hero takes aim by that tap";
  EXPECT_EQ(tip()->Marked(), foe->object);
  EXPECT_EQ(PlainFighter::Hero()->m_sReadyAttackData.sTargetPlayer, foe);
  game.Run(15);
  EXPECT_EQ(tip()->Marked(), foe->object) << "the tip stays until it is followed";
  game.Picture("Tutorial_Strike");
  // Read anew at each call: the tip isn't removed while the units are looked at but made
  // transparent, and comes back with alpha 1.
  const auto transparency = [&] { return tip()->object->Get<CanvasGroup>()->Alpha(); };
  game.Touch("InGameOptionManager/InfoBtn");
  EXPECT_EQ(transparency(), 0) << "it speaks of buttons that are hidden while the player looks at the units";
  game.Touch("IngameInfoManager/CloseBtn");
  EXPECT_EQ(transparency(), 1);
  // A tap on the foe's tile is what the tip asks for, so now its mark has to go.
  foe->m_sCurHex->PlayTap();
  game.Run(0.2f);
  EXPECT_FALSE(tip()->Marked());
}

TEST(FirstSteps, EveryStepHasItsScreenAndItsTarget) {
  GameHarness game;
  game.Start();
  // Items of lists get their names only when a list is filled, so the layout can't contain them.
  // They are passed over, and the name after one is looked for below the last element that was
  // found.
  const auto isMadeAtRunTime = [](std::string_view name) {
    return name.starts_with("HeroItem_") || name.starts_with("InvenItem_") || name.starts_with("InvenRuneSetRow_");
  };
  const auto& tutorials = DataQuest_Tutorial::Instance()->GetResEnumerator();
  for (const auto& [index, rows] : tutorials) {
    for (const auto& frame : *rows) {
      const stDataQuest_Tutorial& row = frame->excelData;
      SCOPED_TRACE(index);
      EXPECT_TRUE(row.beforeCheck == 0 || tutorials.Has(row.beforeCheck));
      EXPECT_TRUE(row.popup_Story.empty() || Assets::Has(row.popup_Story, typeid(Object)));
      EXPECT_TRUE(game.Stack().GetMenu() && TutorialDirector::Instance()->IsTutorialComplete(index));
      // A name such as "A/B" means the element B in the screen A; without a slash the screen
      // itself is meant.
      const auto scene = Split(row.sceneName, '/');
      const Ref<Object> screen = Assets::Load<Object>(std::string(scene[0]));
      ASSERT_TRUE(screen) << row.sceneName;
      EXPECT_TRUE(scene.size() < 2 || screen->Find(scene[1])) << row.sceneName;
      // A step without a target points at nothing, so its screen is all there is to check.
      if (row.target.empty()) continue;
      // Targets in the lobby's menu are looked up in the running menu, the others in the loaded
      // layout. From there the path is followed name by name, so the check fails at the first one
      // that is missing.
      const Object* at = row.target.starts_with("KxGameLobbyMenu/") ? game.Stack().GetMenu() : screen.Get();
      for (const std::string_view name : Split(row.target, '/'))
        ASSERT_TRUE(isMadeAtRunTime(name) || (at = at->Find(name))) << row.target;
    }
  }
  for (const auto& [index, tip] : DataQuest_TutorialBE_Tip::Instance()->GetResEnumerator())
    EXPECT_FALSE(DataQuest_TutorialBE_New::Instance()->GetResEnumerator().Has(index)) << "a page and a tip";
}

// Has one request refused at each step, then restarts and goes on. As tried grows with each turn,
// a step gets its refusal once.
TEST(FirstSteps, ARefusedRequestTrapsNobody) {
  constexpr std::int32_t notNow = 21014;
  Newcomer game;
  game.Start();
  std::set<std::int32_t> tried, refusedAt;
  const auto isDone = [&] { return game.Director().IsTutorialComplete(Newcomer::lastTutorial); };
  while (!isDone()) {
    ASSERT_TRUE(game.FollowUntil([&] { return isDone() || (game.Shown() && !tried.contains(game.Shown())); }))
        << "on top is " << game.Top() << ", refused at " << testing::PrintToString(refusedAt);
    const std::int32_t step = game.Shown();
    tried.insert(step);
    game.account.refusal = notNow;
    // Ends when a request has used up the refusal, when the tutorial is done, or when another step
    // shows.
    game.FollowUntil([&] { return game.account.refusal == 0 || isDone() || (game.Shown() && game.Shown() != step); });
    // The exchange also withdraws a refusal that nothing has used; left in place, it would hit a
    // request of a later step and be counted for the wrong one.
    if (std::exchange(game.account.refusal, 0) != 0) continue;  // the step asks for nothing
    refusedAt.insert(step);
    game.Settle();
    game.Start();
  }
  // Makes sure that refusals really happened: at these five steps a request must have been sent
  // and refused.
  EXPECT_THAT(refusedAt, testing::IsSupersetOf({50002, 50204, 50305, 50312, 50406}));
}

TEST(FirstSteps, ARiftThatOpensInBetweenTrapsNobody) {
  Newcomer game;
  game.Start();
  ASSERT_TRUE(game.FollowUntil([&] { return game.Top() == "KxGamePopup_BattleResult"; }));
  // The rift is written straight into the client's data while the result of the first fight is on
  // top. It runs out 3600 after now, so it is still open when its popup has its turn.
  RiftDungeonData& rift = *NetworkModule::UserData::m_sFindRiftDungeonData;
  rift.AreaIndex = 30101;
  rift.RID = 1;
  rift.FinderCSN = Account::character;
  rift.RunoutTime = Account::Now() + 3600;
  ASSERT_TRUE(game.FollowUntil([&] { return game.Top() == "KxGamePopup_OpenRiftDungeon"; }));
  game.Settle();
  game.Back();
  EXPECT_TRUE(game.FollowTo(50202)) << "on top is " << game.Top() << ", met " << testing::PrintToString(game.met);
}

TEST(FirstSteps, ASavePointThatNeverArrivedTrapsNobody) {
  Newcomer game;
  game.Start();
  // The step to reach, and the first save that gets lost. In the first pair the player stands at
  // 50306, and the entries from 50302 on vanish from the account.
  for (const auto& [reached, firstLost] : {std::pair{50306, 50302}, {50407, 50401}}) {  // the fairy, the rune is spent
    SCOPED_TRACE(reached);
    ASSERT_TRUE(game.FollowTo(reached)) << "on top is " << game.Top() << ", met " << testing::PrintToString(game.met);
    game.Settle();
    EXPECT_NE(game.Top(), "KxGamePopup_Rune_ItemList");
    std::erase_if(game.account.lTutorialCompleteDatas->Datas,
                  [&](const auto& saved) { return saved->nTutorialIndex >= firstLost; });
    // After the restart the client knows only the saves that are left, so the arrows have to begin
    // again at the first lost one, although what was spent there is gone.
    game.Start();
    ASSERT_TRUE(game.FollowTo(firstLost));
  }
  EXPECT_TRUE(game.FollowToTheEnd()) << "on top is " << game.Top();
  game.Settle();
  game.Start();
  EXPECT_EQ(game.Shown(), 0);
}

TEST(FirstSteps, AFightThatIsBrokenOffOrLostIsOfferedAgain) {
  Newcomer game;
  game.Start();
  // Four rounds: both fights are first broken off by a restart and then lost. After each of them
  // FollowTo has to find the way to the fight again.
  for (const std::int32_t start : {50002, 50312}) {
    SCOPED_TRACE(start);
    for (const bool isLost : {false, true}) {
      ASSERT_TRUE(game.FollowTo(start)) << "on top is " << game.Top() << ", met " << testing::PrintToString(game.met);
      // The screen alone isn't enough: EndGame should come only when the fight is in play and a
      // unit has its turn.
      ASSERT_TRUE(game.FollowUntil([&] {
        return game.Top() == "KxGamePlay02" && GameManager::GetInstance() &&
               GameManager::GetInstance()->checkGameInplayStatus() && PlayerManager::Instance->m_sCurrentPlayer;
      }));
      if (isLost) {
        GameManager::GetInstance()->EndGame(_tagGAME_RESULT_TYPE::LOSE);
        ASSERT_TRUE(game.FollowUntil([&] { return game.Reachable("KxGamePopup_BattleResult/Home") != nullptr; }));
        game.Picture("Tutorial_Lost");
      }
      if (isLost && start == 50002)
        game.Touch("KxGamePopup_BattleResult/Home");  // no map leads back to this fight
      else
        game.Start();
    }
  }
  // The arrows must also lead past both fights after these rounds.
  EXPECT_TRUE(game.FollowTo(50401));
}

TEST(FirstSteps, TheFirstFightIsStillOfferedWhenTheNextOneWasWonBefore) {
  Newcomer game;
  game.Start();
  ASSERT_TRUE(game.FollowTo(50002));
  for (const auto result : {_tagGAME_RESULT_TYPE::LOSE, _tagGAME_RESULT_TYPE::WIN}) {
    // The first round loses the fight of step 50002. The second goes from its result to the list
    // of stages and wins the next one, so the account has a grade for 100101 while the first fight
    // is still open.
    if (result == _tagGAME_RESULT_TYPE::WIN)
      game.Touch({"KxGamePopup_BattleResult/StageList", "m_sStartBtn", "KxGamePopup_Start_Explore/StartBtn"});
    ASSERT_TRUE(game.FollowUntil([&] {
      return game.Top() == "KxGamePlay02" && GameManager::GetInstance() &&
             GameManager::GetInstance()->checkGameInplayStatus() && PlayerManager::Instance->m_sCurrentPlayer;
    }));
    GameManager::GetInstance()->EndGame(result);
    ASSERT_TRUE(game.FollowUntil([&] { return game.Reachable("KxGamePopup_BattleResult/Home") != nullptr; }));
  }
  EXPECT_TRUE(game.account.dStageClearGrades->GetData(100101));
  game.Touch("KxGamePopup_BattleResult/Home");
  // The step goes by its own fight: a later stage that is won must not count for it.
  EXPECT_TRUE(game.FollowTo(50002)) << "on top is " << game.Top();
}

TEST(FirstSteps, ArrowAndWordsFollowAWindowThatIsResized) {
  Newcomer game;
  game.Start();
  int width = 1138;
  for (const std::int32_t step : {50202, 50304, 50404}) {  // at a button, a hero of a list, a rune of a list
    SCOPED_TRACE(step);
    ASSERT_TRUE(game.FollowTo(step));
    // The width changes at each step, 1138 to 1422, back to 1138 and to 1422 again, so arrow and
    // words always have to move after they were placed.
    Window::Resize(width = width == 1138 ? 1422 : 1138, 640);
    game.Settle();
    const Object* const target = game.Director().CurrentTarget();
    ASSERT_TRUE(target);
    // One pixel of tolerance for rounding; the arrow has to stand at the target's new place, not
    // at the old one.
    EXPECT_NEAR(game.ScreenPoint(FindObject("Arrow UI")).x, game.ScreenPoint(target).x, 1);
    const Object* const words = FindObject("Text UI");
    // The middle of the words has to be at least half their width from the left edge, or their
    // beginning would be cut off.
    EXPECT_GE(game.ScreenPoint(words).x, words->Size().x / 2);
  }
  EXPECT_TRUE(game.FollowToTheEnd());
}
