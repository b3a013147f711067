/*
 * Drives animators and clip players with small XML clips and checks states, blends, poses and the
 * marks that clips call. Token joins a controller, an object and its MarkListener; a test sets
 * triggers or plays a state, steps time, then compares the state name, the reach of the body and
 * the marks taken since the last Take(). A frame lasts 0.125 seconds, so the times in the clips
 * fall exactly on frames. Clock's time scale is shared, so tests that change it set it back to 1.
 * The Motions tests read the real content instead.
 */
#include "engine/motion/Animator.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <stdexcept>

#include "engine/base/Clock.h"
#include "engine/motion/Particles.h"
#include "support/MotionTest.h"

namespace {
// The body moves 4 in half a second, which is 1 per frame, so its position tells the time within
// Atk. The change to Atk names no state to come from, and the way back to Idle starts at the end
// of the clip and blends for 0.25 seconds, or two frames.
constexpr const char* attackOnce = R"(
<Controller layer="Dummy">
  <Trigger name="attack"/> <Flag name="guard"/>
  <State name="Idle" tag="Ready"> <Clip length="1" loops="true"> <Mark at="0.5" call="step" text="breath"/> </Clip> </State>
  <State name="Atk">
    <Clip length="0.5">
      <Move of="Body" z="straight 0:0 0.5:4"/>
      <Mark at="0" call="step" text="swing"/> <Mark at="0.25" call="hit" int="7"/> <Mark at="0.5" call="step" text="end"/>
    </Clip>
  </State>
  <State name="Guard"> <Clip length="0.25"/> </State>
  <Change to="Atk" when="attack"/>
  <Change from="Atk" to="Idle" atEnd="true" over="0.25"/>
  <Change from="Idle" to="Guard" when="guard"/>
  <Change from="Guard" to="Idle" when="!guard"/>
</Controller>)";

// Holds plain pointers to the object and its parts and has no destructor, so a test that makes
// many tokens must destroy the objects itself.
struct Token {
  explicit Token(MotionTest& app, const char* xml = attackOnce)
      : app(app), controller(MotionTest::ReadController(xml)), object(MotionTest::Make()) {
    ears = object->Get<MarkListener>();
    animator = object->Add<Animator>();
    animator->SetController(controller);
  }
  // Reads the first child, where the Move of "Body" shows.
  float Reach() const { return object->Child(0)->LocalPosition().z; }
  MotionTest& app;
  Ref<AnimatorController> controller;
  Object* object;
  MarkListener* ears;
  Animator* animator;
};
}  // namespace

TEST(Animator, GoesThroughAnAttackFrameByFrame) {
  MotionTest app;
  Token token(app);
  token.animator->SetTrigger("attack");
  EXPECT_EQ(token.animator->StateName(), "Idle") << "a trigger waits for the next step";
  struct Frame {
    const char *state, *transition, *marks;
    float reach;
  };
  // Row i is the time (i + 1) / 8. The trigger is taken and the clip moved within the same step,
  // so the first row has reached 1 already. At 0.5 the blend begins, and halfway through it the
  // reach is 4 * 0.5 = 2; the state keeps the name Atk until the blend is over. Idle counts from
  // the start of the blend, so its mark at 0.5 comes at 1.0, in the last row.
  const Frame frames[] = {
      {"Atk", "", "swing", 1},
      {"Atk", "", "hit7", 2},
      {"Atk", "", "", 3},
      {"Atk", "Dummy.Atk -> Dummy.Idle", "end", 4},
      {"Atk", "Dummy.Atk -> Dummy.Idle", "", 2},
      {"Idle", "", "", 0},
      {"Idle", "", "", 0},
      {"Idle", "", "breath", 0},
  };
  for (const Frame& expected : frames) {
    app.Frames(1);
    const std::string at = "frame " + std::to_string(&expected - frames);
    EXPECT_EQ(token.animator->StateName(), expected.state) << at;
    EXPECT_EQ(token.animator->TransitionName(), expected.transition) << at;
    EXPECT_EQ(token.ears->Take(), expected.marks) << at;
    EXPECT_FLOAT_EQ(token.Reach(), expected.reach) << at;
  }
}

TEST(Animator, RunsEachMarkOnceWhateverTheFrames) {
  MotionTest app;
  for (const float scale : {0.25f, 1.0f, 2.0f}) {
    // From a small part of a clip to steps longer than the whole attack: 3 seconds at speed 2 pass
    // the attack and six breaths in one step, and each mark must still come once and in order.
    for (const float frame : {0.01f, 0.125f, 0.3f, 1.0f, 3.0f}) {
      Token token(app);
      Clock::SetTimeScale(scale);
      token.animator->SetTrigger("attack");
      double time = 0;
      // Counts game time, the real step times the scale. It may run past 2.9, so the breaths
      // expected below follow from where it ended.
      for (; time < 2.9; time += double(frame) * scale) app.Step(frame);
      // Idle begins with the blend at 0.5 and breathes half a second later, then each second.
      std::string expected = "swing hit7 end";
      // The small margin is for rounding: 24 steps of 0.125 end at 3, and the breath due at that
      // very moment counts.
      for (double breath = 1; breath <= time + 1e-4; ++breath) expected += " breath";
      EXPECT_EQ(token.ears->Take(), expected) << frame << " s at speed " << scale;
      // Otherwise the tokens of earlier rounds would stay and be stepped along with the new one.
      Object::DestroyNow(token.object);
    }
  }
  Clock::SetTimeScale(1);
}

TEST(Animator, StandsStillWithGameTimeButStillHearsTriggers) {
  MotionTest app;
  Token token(app);
  // With no game time passing, the trigger still leads into Atk and the mark at 0 is called once,
  // but four frames come no nearer to the mark at 0.25. Two frames at normal speed then reach it,
  // without a second swing.
  Clock::SetTimeScale(0);
  token.animator->SetTrigger("attack");
  app.Frames(4);
  EXPECT_EQ(token.animator->StateName(), "Atk");
  EXPECT_EQ(token.ears->Take(), "swing");
  Clock::SetTimeScale(1);
  app.Frames(2);
  EXPECT_EQ(token.ears->Take(), "hit7");
}

TEST(Animator, StartsAnewWhenHiddenAndKeepsWhatIsSetMeanwhile) {
  MotionTest app;
  Token token(app);
  token.animator->SetBool("guard", true);
  token.animator->Play("Atk");
  app.Frames(2);
  EXPECT_FLOAT_EQ(token.Reach(), 2);
  // Hiding resets the state, the flags and the pose at once, without waiting for a step.
  token.object->SetActive(false);
  EXPECT_EQ(token.animator->StateName(), "Idle") << "it answers for what it would show";
  EXPECT_FALSE(token.animator->GetBool("guard"));
  EXPECT_FLOAT_EQ(token.Reach(), 0) << "what the clip moved is back in its place";
  // Empties the listener, so that the next Take() shows just what was called while hidden.
  token.ears->Take();
  app.Frames(8);
  EXPECT_EQ(token.ears->Take(), "");

  // The second argument is a share of the clip, so play begins at 0.25 seconds. One frame later
  // the reach is 3; the mark at the starting point is called and the swing before it is not.
  EXPECT_TRUE(token.animator->Play("Atk", 0.5f));
  token.object->SetActive(true);
  EXPECT_FLOAT_EQ(token.animator->StateLength(), 0.5f);
  app.Frames(1);
  EXPECT_FLOAT_EQ(token.Reach(), 3);
  EXPECT_EQ(token.ears->Take(), "hit7");
}

TEST(Animator, FreezesWhenSwitchedOff) {
  MotionTest app;
  Token token(app);
  token.animator->Play("Atk");
  app.Frames(2);
  token.animator->SetEnabled(false);
  app.Frames(8);
  EXPECT_FLOAT_EQ(token.Reach(), 2);
  token.animator->SetEnabled(true);
  app.Frames(1);
  EXPECT_FLOAT_EQ(token.Reach(), 3) << "it goes on where it stood";

  // Switching off alone keeps the place, but hiding in between loses it, even though the animator
  // is off at the time.
  token.animator->SetEnabled(false);
  token.object->SetActive(false);
  token.object->SetActive(true);
  token.animator->SetEnabled(true);
  EXPECT_EQ(token.animator->StateName(), "Idle") << "hidden meanwhile, it starts anew";
}

TEST(Animator, MarksMayHideDestroyOrPlayTheirOwnObject) {
  MotionTest app;
  {
    Token token(app);
    token.animator->Play("Atk");
    token.ears->onHit = [&] { token.object->SetActive(false); };
    // Two seconds would pass the end mark and a breath as well; hiding the object at the hit stops
    // the rest of the same step.
    app.Step(2);
    EXPECT_EQ(token.ears->Take(), "swing hit7");
  }
  {
    Token token(app);
    token.animator->Play("Atk");
    token.ears->onHit = [&] { token.animator->Play("Guard"); };
    app.Step(2);
    EXPECT_EQ(token.ears->Take(), "swing hit7");
    // The guard flag is false, which would lead back to Idle, but that change isn't taken within
    // this step.
    EXPECT_EQ(token.animator->StateName(), "Guard");
  }
  {
    Token token(app);
    token.animator->Play("Atk");
    // An exception from a mark is caught and logged, and the marks after it are still called.
    token.ears->onHit = [] { throw std::runtime_error("missed"); };
    app.Step(0.5f);
    EXPECT_EQ(token.ears->Take(), "swing hit7 end");
    EXPECT_TRUE(app.Logged("missed"));
  }
  Token token(app);
  token.animator->Play("Atk");
  token.ears->onHit = [&] { Object::DestroyNow(token.object); };
  // There is nothing left to ask afterwards, since the pointers in the token no longer lead to
  // anything; the test is that the step returns.
  app.Step(2);
}

TEST(Animator, MissingThingsAreHarmless) {
  MotionTest app;
  Object* object = MotionTest::Make();
  Animator* animator = object->Add<Animator>();
  // Asked twice, first without a controller and then with one that lacks these names; the answers
  // must be the same.
  const auto ask = [&] {
    EXPECT_FALSE(animator->Play("Nothing"));
    animator->SetTrigger("nothing");
    animator->SetBool("nothing", true);
    EXPECT_FALSE(animator->GetBool("nothing"));
    EXPECT_EQ(animator->ClipLength("nothing"), 0);
    app.Frames(2);
  };
  ask();
  EXPECT_EQ(animator->StateName(), "");
  EXPECT_EQ(animator->StateLength(), 0);
  EXPECT_TRUE(animator->Clips().empty());
  // The clip moves a child that isn't there and calls an operation nobody has. Both are logged,
  // and the state plays all the same.
  const Ref<AnimatorController> controller = MotionTest::ReadController(
      R"(<Controller><State name="A"><Clip length="1"><Move of="Nobody" x="0:1"/><Mark at="0" call="nobody"/></Clip></State></Controller>)");
  animator->SetController(controller);
  ask();
  EXPECT_EQ(animator->StateName(), "A");
  EXPECT_TRUE(app.Logged("has no \"Nobody\""));
  EXPECT_TRUE(app.Logged("has the operation nobody"));
}

TEST(Animator, BrokenFilesNameTheirLine) {
  MotionTest app;
  struct Case {
    const char *xml, *line;
  };
  const Case cases[] = {
      {"<Controller>\n<State name='A'/>\n<Change from='A' to='B'/>\n</Controller>", ":3: a change from"},
      {"<Controller>\n<State name='A'/><State name='A'/></Controller>", ":2: a state needs a name"},
      {"<Controller>\n\n<State name='A'><Clip length='1'>\n<Move x='0:a'/></Clip></State></Controller>",
       ":4: no curve"},
      {"<Controller>\n<State name='A'", ":2: "},
  };
  for (const Case& broken : cases) {
    EXPECT_FALSE(MotionTest::ReadController(broken.xml)) << broken.xml;
    EXPECT_TRUE(app.Logged(broken.line)) << broken.xml;
  }
}

TEST(Motions, OfTheContentAreWhole) {
  MotionTest app;
  int found = 0;
  for (const auto& file : std::filesystem::recursive_directory_iterator(SOURCE_FOLDER "/content/motions")) {
    if (file.is_directory()) continue;
    // Assets are asked for by their path below the content folder.
    const std::string name = file.path().lexically_relative(SOURCE_FOLDER "/content"), kind = file.path().extension();
    // The ending chooses the type to load, and whatever is neither clip nor controller must be
    // particle settings. Each success adds 1.
    found += kind == ".clip"         ? bool(Assets::Load<Clip>(name))
             : kind == ".controller" ? bool(Assets::Load<AnimatorController>(name))
                                     : bool(Assets::Load<ParticleSettings>(name));
  }
  // Guards against a folder so empty that nothing was really read.
  EXPECT_GT(found, 10);
  for (const char* line : {"motions/", "sounds.txt", "no Clip", "no Sprite"}) EXPECT_FALSE(app.Logged(line)) << line;
}

TEST(Motions, ATokenOfTheBoardAnswersTheBattle) {
  MotionTest app;
  Object* object = MotionTest::Make();
  Animator* token = object->Add<Animator>();
  token->SetController(Assets::Load<AnimatorController>("token"));
  struct Request {
    const char *trigger, *flag, *state;
    float seconds;
  };
  // The rows build on each other: the state carries over and flags are set but never cleared. So
  // Guard holds although boolGo is set too, a skill still breaks through it, and after boolDie an
  // attack changes nothing.
  const Request requests[] = {
      {"triggerAttack1", nullptr, "Atk", 0.1f}, {nullptr, nullptr, "Idle", 0.9f},
      {"triggerAttack8", nullptr, "Atk", 0.1f}, {"triggerDamage", nullptr, "Damage", 0.1f},
      {nullptr, "boolGuard", "Guard", 0.8f},    {nullptr, "boolGo", "Guard", 0.5f},
      {"triggerSkill", nullptr, "Skill", 0.2f}, {nullptr, "boolDie", "Die", 0.1f},
      {"triggerAttack1", nullptr, "Die", 1},
  };
  for (const Request& request : requests) {
    if (request.trigger) token->SetTrigger(request.trigger);
    if (request.flag) token->SetBool(request.flag, true);
    for (float time = 0; time < request.seconds; time += 0.05f) app.Step(0.05f);
    EXPECT_EQ(token->StateName(), request.state) << "request " << &request - requests;
  }
  EXPECT_FLOAT_EQ(token->ClipLength("token_attack"), 0.7f);
}

TEST(ClipPlayer, PlaysOnceOrRoundAndPosesWithoutPlaying) {
  MotionTest app;
  Object* object = MotionTest::Make();
  const Ref<Clip> once = MotionTest::ReadClip(
      R"(<Clip length="0.5"><Move x="straight 0:0 0.5:4"/><Mark at="0.5" call="step" text="end"/></Clip>)");
  const Ref<Clip> round = MotionTest::ReadClip(
      R"(<Clip length="0.25" loops="true"><Move y="straight 0:0 0.25:2"/><Mark at="0" call="hit" int="1"/></Clip>)");
  ClipPlayer* player = object->Add<ClipPlayer>();
  player->AddClip(once, "once");
  player->AddClip(round, "round");
  // Sampling sets the pose for a moment, 4 * 0.25 / 0.5 = 2, and starts nothing.
  player->Sample("once", 0.25f);
  EXPECT_EQ(object->LocalPosition(), Vec3(2, 0));
  EXPECT_FALSE(player->IsPlaying());

  EXPECT_TRUE(player->Play("once"));
  // Three frames are 0.375 of 0.5 seconds, or 0.75. The fourth reaches the end, where the player
  // stops and leaves the last pose.
  app.Frames(3);
  EXPECT_TRUE(player->IsPlaying());
  EXPECT_FLOAT_EQ(player->NormalizedTime(), 0.75f);
  app.Frames(1);
  EXPECT_FALSE(player->IsPlaying());
  EXPECT_EQ(object->LocalPosition(), Vec3(4, 0));
  EXPECT_EQ(object->Get<MarkListener>()->Take(), "end");

  player->Play("round");
  // Five frames are 0.625 seconds, two and a half rounds: y stands halfway at 1, and the mark at 0
  // was called at the start and at the beginning of both further rounds.
  app.Frames(5);
  EXPECT_EQ(object->LocalPosition(), Vec3(0, 1)) << "what only the other clip moved is back in its place";
  EXPECT_EQ(object->Get<MarkListener>()->Take(), "hit1 hit1 hit1");
  EXPECT_FALSE(player->Play("nothing"));
}
