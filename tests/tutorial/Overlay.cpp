/*
 * Puts extra frames into a running tutorial, and touches tiles on a small board made from a
 * layout. The first test goes forward, back and forward again, to see that a lifted button returns
 * to its place and that the timer leads on to a reward. The second uses a bare harness without the
 * game.
 */
#include "Newcomer.h"
#include "engine/motion/Animator.h"
#include "engine/objects/Scenes.h"
#include "engine/widgets/Image.h"
#include "net/records/Tutorials.h"
#include "tutorial/board/TutorialBoardGame.h"

// What the overlay can do beyond what the sample game's tutorials ask of it.
TEST(TutorialOverlay, FramesTurnByTimerPopupAndHandAndGiveBackWhatTheyLift) {
  using Lumenwick::Waypost::tutorial, Lumenwick::Waypost::frame;
  constexpr std::int32_t scroll = 900010;
  Newcomer game;
  game.account.lTutorialCompleteDatas->SetData(50201);
  game.Start();
  ASSERT_TRUE(game.FollowTo(50202));
  WaypostScript& script = *tutorial::tmObject;
  Object* const bag = game.At("Bag");
  const Object* const row = bag->Parent();
  const int place = bag->SiblingIndex();

  auto& frames = script.myTutorials[0]->myFrames;
  for (int added = 0; added < 2; ++added) {
    // frames is a reference, so it sees what is added here; the lines below take the two as frames
    // 1 and 2.
    script.AddFrame(0);
    frames.back()->doHighlight = frames.back()->useArrow = false;
  }
  WaypostScript::frameClass& timed = *frames[1];
  timed.useTimer = timed.fadeInBackground = timed.text_flyIn = timed.addExceptions = true;
  timed.exceptionsList = {Make<WaypostScript::TutorialItemOrder>()};
  // The bag is the thing to lift, noted with its present place among its siblings; after Prev it
  // has to be back in the same row at that index.
  timed.exceptionsList[0]->target_trans = timed.exceptionsList[0]->before_trans = bag;
  timed.exceptionsList[0]->before_sibling = place;
  frames[2]->reward_Item = scroll;

  frame::Next();
  EXPECT_TRUE(bag->IsBelow(script.darkBackgroundUI));
  // The background has only begun to fade in, so its alpha is still below half of what the frame
  // asks for.
  EXPECT_LT(script.darkBackgroundUI->Get<Image>()->GetColor().a, timed.backColor.a / 2);
  frame::Prev();
  EXPECT_EQ(std::pair(bag->Parent() == row, bag->SiblingIndex()), std::pair(true, place));
  game.Run(2);
  EXPECT_EQ(frame::id, 0) << "the timer of a frame that was left";
  EXPECT_TRUE(game.Reachable("Summon"));

  frame::Next();
  // This time nobody goes back, so the timer of frame 1 leads to frame 2, whose reward opens this
  // popup.
  ASSERT_TRUE(game.Await([&] { return game.Top() == "KxGamePopup_GetRune"; }, 3));
  EXPECT_EQ(tutorial::progress, 1);
  ASSERT_TRUE(game.FollowUntil([&] { return game.Top() == game.lobby; }));
  game.Settle();
  EXPECT_TRUE(game.Director().IsTutorialComplete(50202));
  EXPECT_EQ(bag->Parent(), row);
}

TEST(TutorialBoard, TheAttackerWalksToATileAndStrikesTheMonster) {
  Harness app;
  Clock::SetUtc(600 + 30);
  app.Show(R"(<Panel is="TutorialBoardGame" m_sUnitAction="MyAttacker" m_sMonsterAction="Monster">
                <Row name="lHexData"><Panel size="90,90"/><Panel name="Second" size="90,90"/></Row>
                <Panel name="MyAttacker" size="9,9"><Panel name="Body"/><With is="Animator" controller="token"/></Panel>
                <Panel name="Monster" size="9,9"><Panel name="Body"/><With is="Animator" controller="token"/></Panel>
              </Panel>)");
  app.Step();
  TutorialBoardGame& board = *TutorialBoardGame::GetInstance();
  // The row has two tiles, so 99 is none of them; it must not keep the next touch from working.
  board.SetTouchHex(99);
  // Tiles count from 1, so this one is the panel named Second, where the attacker has to stand
  // after the walk.
  board.SetTouchHex(2);
  app.Run(1.1f);
  EXPECT_NEAR(app.At("MyAttacker")->LocalPosition().x, app.At("Second")->LocalPosition().x, 0.1f);
  board.SetTouchHex(4);  // one second later: too soon
  EXPECT_FALSE(app.At<Animator>("Monster")->GetBool("boolDie"));
  app.Run(1);
  // By now 2.1 have passed since the walk began, and the touch that was refused at 1.1 strikes.
  board.SetTouchHex(4);
  EXPECT_TRUE(app.At<Animator>("Monster")->GetBool("boolDie"));
}
