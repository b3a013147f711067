/*
 * Tests the coroutines a component can run, and its delayed calls, by what they write down. Actor
 * offers small routines that append a name and a frame number to one static list; a test starts
 * them, steps the world by hand in frames of 0.125 s and compares the joined list with a text such
 * as "f0 f1 fend2". The list and the frame it counts from are shared by every Actor, so the
 * fixture resets both, and reading the list empties it.
 */
#include "Recorder.h"
#include "engine/base/Clock.h"

namespace {
/// Writes down the steps of its routines, with the frame counted from the start of the test.
class Actor : public Component {
 public:
  static inline std::vector<std::string> steps;
  static inline int firstFrame;

  void Step(const std::string& what) { steps.push_back(what + std::to_string(Clock::FrameCount() - firstFrame)); }

  // The name is taken by value: a coroutine keeps its parameters across its waits, while a
  // reference to the caller's temporary would dangle.
  Routine Frames(std::string name, int count) {
    for (int i = 0; i < count; ++i) {
      Step(name);
      co_await NextFrame();
    }
    Step(name + "end");
  }
  Routine Delay(std::string name, float seconds) {
    co_await Seconds(seconds);
    Step(name);
  }
  Routine Ends(std::string name, int count) {
    for (int i = 0; i < count; ++i) {
      co_await EndOfFrame();
      Step(name);
    }
  }
  Routine When(std::string name, Ref<Object> object) {
    co_await Until([object] { return !object->Active(); });
    Step(name);
  }
  // The inner routine is handed over unstarted. Its first step comes only at the co_await, which
  // is why the tests expect n0 before f0.
  Routine Nest(std::string name, Routine inner) {
    Step(name);
    co_await std::move(inner);
    Step(name);
  }
  Routine After(std::string name, RoutineHandle other) {
    co_await other;
    Step(name);
  }
  Routine Do(std::function<void()> first, std::string name) {
    first();
    Step(name);
    co_await NextFrame();
    Step(name);
  }
  // Fails one frame after its start, by a call through an empty Ref. The wait puts the fault into
  // a resumed step rather than into Start.
  Routine Throws() {
    co_await NextFrame();
    Ref<Object>()->SetActive(true);
  }
};

class Routines : public LifeTest {
 protected:
  // Members are initialised in the order of their declaration, so object has to stay declared
  // before actor, which is added to it.
  Routines() : object(Object::Create("Actor")), actor(object->Add<Actor>()) {
    Actor::steps.clear();
    Actor::firstFrame = Clock::FrameCount();
  }
  static std::string Steps() {
    std::string text;
    for (const std::string& step : Actor::steps) text += (text.empty() ? "" : " ") + step;
    Actor::steps.clear();
    return text;
  }
  Ref<Object> object;
  Actor* actor;
};

TEST_F(Routines, Waits) {
  struct Case {
    const char* what;
    std::function<Routine()> make;
    const char* steps;
  };
  // With frames of 0.125 s, a wait of 0.25 s is over exactly in frame 2, while 0.26 s needs a
  // third frame.
  const Case cases[] = {
      {"frames, the first step inside the call", [&] { return actor->Frames("f", 2); }, "f0 f1 fend2"},
      {"whole routines without a wait", [&] { return actor->Frames("f", 0); }, "fend0"},
      {"0 seconds last until a later frame", [&] { return actor->Delay("d", 0); }, "d1"},
      {"seconds", [&] { return actor->Delay("d", 0.25f); }, "d2"},
      {"seconds between two frames", [&] { return actor->Delay("d", 0.26f); }, "d3"},
      {"end of frame: once a frame", [&] { return actor->Ends("e", 3); }, "e1 e2 e3"},
      {"a nested one", [&] { return actor->Nest("n", actor->Frames("f", 2)); }, "n0 f0 f1 fend2 n2"},
      {"a nested one that is over at once", [&] { return actor->Nest("n", actor->Frames("f", 0)); }, "n0 fend0 n0"},
      {"two levels", [&] { return actor->Nest("m", actor->Nest("n", actor->Delay("d", 0.25f))); }, "m0 n0 d2 n2 m2"},
      {"nothing", [&] { return actor->Nest("n", Routine()); }, "n0 n0"},
  };
  for (const Case& c : cases) {
    Actor::firstFrame = Clock::FrameCount();
    const RoutineHandle handle = actor->Start(c.make());
    // No case needs more than three frames; the rest would bring to light a step too many.
    Step(6);
    EXPECT_EQ(Steps(), c.steps) << c.what;
    EXPECT_FALSE(handle.Running()) << c.what;
  }
}

TEST_F(Routines, ResumeBetweenFrameAndLateFrameInOrderOfTheirStart) {
  Make("R");
  Step();
  Lines();
  actor->Start(actor->Do([] {}, "a"));
  const Ref<Object> flag = Object::Create("Flag");
  actor->Start(actor->When("w", flag));
  actor->Start(actor->Delay("d", 0.125f));
  // Counting begins only here, and the steps taken inside Start, such as that of "a", are dropped,
  // so the one frame below is number 1.
  Actor::firstFrame = Clock::FrameCount();
  Steps();
  flag->SetActive(false);
  On("R.frame", [](Recorder*) { Actor::steps.push_back("frame"); });
  On("R.late", [](Recorder*) { Actor::steps.push_back("late"); });
  Step();
  // The routines follow the order of their start, whatever they wait for: a frame, a condition or
  // a time.
  EXPECT_EQ(Steps(), "frame a1 w1 d1 late");
}

TEST_F(Routines, AWaitTakenAtTheEndOfAFrameLastsToTheNextEnd) {
  // Started in OnFrame: the end of the same frame. Started in the end phase: the end of the next.
  object->Add<Recorder>();
  On("Actor.frame", [&](Recorder*) { actor->Start(actor->Ends("e", 2)); });
  Step(3);
  EXPECT_EQ(Steps(), "e1 e2");
}

TEST_F(Routines, StandStillWithGameTime) {
  actor->Start(actor->Delay("d", 0.125f));
  actor->Start(actor->Frames("f", 3));
  // At scale 0 five frames pass without game time: f counts frames and is over in the third, while
  // d waits. At 0.5 a frame brings 0.0625 s, so d has its 0.125 s after two more, in frame 7.
  Clock::SetTimeScale(0);
  Step(5);
  Clock::SetTimeScale(0.5f);
  Step(2);
  // The clock outlives this test, so its scale has to go back to 1.
  Clock::SetTimeScale(1);
  EXPECT_EQ(Steps(), "f0 f1 f2 fend3 d7");
}

TEST_F(Routines, EndWithWhatCarriesThem) {
  // The routine is made by maker but started on actor, so the cases show which of the two it
  // depends on. The lambdas hold references to these variables, which are filled anew for each
  // case.
  Object* makers = nullptr;
  Actor* maker = nullptr;
  struct Case {
    const char* what;
    std::function<void()> act;
    bool ends;
  };
  const Case cases[] = {
      {"the component is switched off", [&] { actor->SetEnabled(false), actor->SetEnabled(true); }, false},
      {"the object is hidden, and shown again", [&] { object->SetActive(false), object->SetActive(true); }, true},
      {"an ancestor is hidden",
       [&] {
         Object* parent = Object::Create("Parent");
         object->SetParent(parent);
         parent->SetActive(false);
         parent->SetActive(true);
       },
       true},
      {"all of the component are stopped", [&] { actor->StopAllRoutines(); }, true},
      {"all of another component are stopped", [&] { maker->StopAllRoutines(); }, false},
      {"the maker is hidden", [&] { makers->SetActive(false); }, false},
      {"the maker is destroyed", [&] { Object::DestroyNow(makers); }, true},
      {"the component is destroyed", [&] { Object::DestroyNow(actor); }, true},
  };
  for (const Case& c : cases) {
    actor = (object = Object::Create("Actor"))->Add<Actor>();
    maker = (makers = Object::Create("Maker"))->Add<Actor>();
    const RoutineHandle handle = actor->Start(maker->Frames("f", 1));
    c.act();
    EXPECT_EQ(handle.Running(), !c.ends) << c.what;
    // Drops f0, written inside Start. A routine that is still alive then writes its end in the
    // next frame, one that has ended writes nothing.
    Steps();
    Step(2);
    EXPECT_EQ(Steps().empty(), c.ends) << c.what;
  }
}

TEST_F(Routines, StartNothingWithoutAnActiveHost) {
  const Ref<Actor> gone = Object::Create("Gone")->Add<Actor>();
  // From here on the Ref reads as null, so StartOn is tried with a host that is gone and with one
  // that never was.
  Object::DestroyNow(gone->object);
  object->SetActive(false);
  EXPECT_FALSE(actor->Start(actor->Frames("f", 1)).Running());
  EXPECT_FALSE(Component::StartOn(gone, actor->Frames("f", 1)).Running());
  EXPECT_FALSE(Component::StartOn(nullptr, actor->Frames("f", 1)).Running());
  EXPECT_EQ(Steps(), "");
}

TEST_F(Routines, MayEndTheirOwnGroundAndFinishTheStep) {
  RoutineHandle own;
  struct Case {
    const char* what;
    std::function<void()> act;
    const char* steps;
  };
  // Each acts in its second step, once the handle is known.
  const Case cases[] = {
      {"stops itself", [&] { own.Stop(); }, "s1"},
      {"stops all and starts anew", [&] { actor->StopAllRoutines(), actor->Start(actor->Frames("n", 1)); },
       "n1 s1 nend2"},
      {"hides its host", [&] { object->SetActive(false); }, "s1"},
      {"hides and shows its host, and starts anew",
       [&] { object->SetActive(false), object->SetActive(true), actor->Start(actor->Frames("n", 1)); }, "n1 s1 nend2"},
      {"destroys its host", [&] { Object::Destroy(object); }, "s1"},
      {"destroys its host at once", [&] { Object::DestroyNow(object); }, "s1"},
  };
  struct Second : Actor {
    Routine Run(std::function<void()> act) {
      // Start runs the first step before it returns. Without this wait the action would come
      // before "own" is assigned, and own.Stop() would not reach this routine.
      co_await NextFrame();
      // The action ends the routine from inside its nested part. The step under way still finishes
      // and writes s1, but neither the second step of Do nor "after" follows. Where "n" is started
      // anew, n1 stands before s1, because Start takes that first step within the action.
      co_await Do(std::move(act), "s");
      Step("after");
    }
  };
  for (const Case& c : cases) {
    object = Object::Create("Actor");
    Second* second = object->Add<Second>();
    actor = second;
    Actor::firstFrame = Clock::FrameCount();
    own = actor->Start(second->Run(c.act));
    Step(3);
    EXPECT_EQ(Steps(), c.steps) << c.what;
    EXPECT_FALSE(own.Running()) << c.what;
    Object::DestroyNow(object);
    Step();
  }
}

TEST_F(Routines, StoppingOneStopsItsPartsButNotWhatItOnlyWaitsFor) {
  const RoutineHandle whole = actor->Start(actor->Nest("n", actor->Frames("f", 5)));
  const RoutineHandle other = actor->Start(actor->Frames("o", 3));
  RoutineHandle waiting = actor->Start(actor->After("a", other));
  // The handle is const, so Stop goes through a copy; copies stand for the same routine.
  RoutineHandle(whole).Stop();
  waiting.Stop();
  Steps();
  Step(4);
  // f ended with n, which had it as a part. o goes on, though the routine that waited for it by
  // its handle was stopped.
  EXPECT_EQ(Steps(), "o1 o2 oend3");
}

TEST_F(Routines, GoOnWhenTheOtherWasStopped) {
  RoutineHandle other = actor->Start(actor->Frames("o", 9));
  actor->Start(actor->After("a", other));
  actor->Start(actor->After("b", RoutineHandle()));
  // Drops what was written inside the calls of Start, so that only the frame after the stop is
  // compared.
  Steps();
  other.Stop();
  Step();
  EXPECT_EQ(Steps(), "a1");
}

TEST_F(Routines, AFaultEndsOneOfThem) {
  const RoutineHandle faulty = actor->Start(actor->Throws());
  actor->Start(actor->Nest("n", actor->Throws()));
  actor->Start(actor->Frames("f", 2));
  Step(3);
  // n1 shows that a fault ends just the inner routine: the outer one goes on behind its co_await.
  // Each of the two faults leaves one line in the log.
  EXPECT_EQ(Steps(), "n0 f0 n1 f1 fend2");
  EXPECT_FALSE(faulty.Running());
  EXPECT_EQ(log.size(), 2u);
}

TEST_F(Routines, LocalsEndWithTheRoutine) {
  const auto token = std::make_shared<int>(1);
  struct Holder : Actor {
    Routine Hold(std::shared_ptr<int> token) {
      const std::shared_ptr<int> local = token;
      co_await Seconds(1000);
    }
  };
  Holder* holder = object->Add<Holder>();
  RoutineHandle handle = holder->Start(holder->Hold(token));
  // Three owners: the test, the parameter kept in the coroutine, and its local.
  EXPECT_EQ(token.use_count(), 3);
  handle.Stop();
  // Stopping frees the coroutine's copies at once, although the handle still exists.
  EXPECT_EQ(token.use_count(), 1);
  static_cast<void>(holder->Hold(token));  // never started
  EXPECT_EQ(token.use_count(), 1);
}

TEST_F(Routines, DelayedCalls) {
  const auto call = [&](const char* key, float seconds) {
    actor->CallLater(key, seconds, [this, key] { actor->Step(key); });
  };
  call("late", 0.3f);
  call("early", 0.1f);
  call("now", 0);
  call("cancelled", 0.1f);
  call("other", 0.1f);
  // Due at 0 s, this runs in frame 1 ahead of "other", due at 0.1 s, and can still cancel it. The
  // call it adds with 0 s has to wait for the following frame, hence next2.
  actor->CallLater("cancels", 0, [&] {
    actor->CancelLater("other");
    call("next", 0);
  });
  actor->CancelLater("cancelled");
  EXPECT_TRUE(actor->IsCallWaiting("late"));
  EXPECT_FALSE(actor->IsCallWaiting("cancelled"));
  object->SetActive(false);  // doesn't matter to them
  Step(4);
  // Calls come by the time they are due, not by the order they were asked for: "now" before
  // "early" in frame 1 (0.125 s), and "late" with its 0.3 s in frame 3 (0.375 s).
  EXPECT_EQ(Steps(), "now1 early1 next2 late3");
  // Hiding the object left the calls alone, but destroying the component drops those still
  // waiting.
  call("never", 0);
  Object::DestroyNow(actor);
  Step(2);
  EXPECT_EQ(Steps(), "");
}
}  // namespace
