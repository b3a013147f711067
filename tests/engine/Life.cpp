/*
 * Checks when components get their hooks: on creating, showing, hiding, moving and destroying
 * objects, and in the course of a frame. Recorder components write a line such as "A.enable" for
 * each hook, and Lines hands over what has gathered and empties it, so a bare call to Lines
 * discards what came before. On ties an action to one of these moments, which lets a test
 * interfere from inside a hook. Step runs frames, at whose end deferred destruction takes place.
 * The last tests cover fixed steps and memory use.
 */
#include "Recorder.h"
#include "engine/base/Clock.h"

#if __has_feature(address_sanitizer)
#include <sanitizer/allocator_interface.h>
#endif

REGISTER_COMPONENT(Recorder);

namespace {
// ComesLast puts its hooks behind those of the other components in the tree, even behind those of
// children.
class LastRecorder : public Recorder {
 public:
  bool ComesLast() const override { return true; }
};
REGISTER_COMPONENT(LastRecorder);

// The rows build on each other: a, b and onB keep their state from one to the next, so a row
// cannot be moved or left out alone. Parents come before children, and a hook runs only if the
// effective state changes: hiding b below a hidden a writes nothing, and showing a afterwards
// leaves b hidden.
TEST_F(LifeTest, HooksRunInOrderInsideTheCallThatCausesThem) {
  Object* a = Object::Create("A");
  Object* b = Object::Create("B", a);
  struct Case {
    const char* what;
    std::function<void()> act;
    const char* lines;
  };
  // Set by the first row, used by the later ones that switch the component off and on.
  Recorder* onB = nullptr;
  const Case cases[] = {
      {"adding to an active object", [&] { a->Add<Recorder>(), onB = b->Add<Recorder>(); },
       "A.create A.enable B.create B.enable"},
      {"the first frame", [] { Step(); }, "A.first B.first A.frame B.frame A.late B.late"},
      {"the second frame", [] { Step(); }, "A.frame B.frame A.late B.late"},
      {"hiding an ancestor", [&] { a->SetActive(false); }, "A.disable B.disable"},
      {"a frame while hidden", [] { Step(); }, ""},
      {"hiding what is hidden already", [&] { b->SetActive(false), b->SetActive(false); }, ""},
      {"showing the ancestor of a hidden one", [&] { a->SetActive(true); }, "A.enable"},
      {"showing it too", [&] { b->SetActive(true), b->SetActive(true); }, "B.enable"},
      {"switching off a component", [&] { onB->SetEnabled(false), onB->SetEnabled(false); }, "B.disable"},
      {"off and on while switched off", [&] { a->SetActive(false), a->SetActive(true); }, "A.disable A.enable"},
      {"switching it on again", [&] { onB->SetEnabled(true); }, "B.enable"},
      {"off and on in one call", [&] { b->SetActive(false), b->SetActive(true); }, "B.disable B.enable"},
      {"moving below a hidden parent",
       [&] {
         Object* hidden = Object::Create("Hidden");
         hidden->SetActive(false);
         // The parent is hidden already, so the move itself takes b out of sight and has to
         // disable it within the call.
         b->SetParent(hidden);
       },
       "B.disable"},
      {"and back", [&] { b->SetParent(a); }, "B.enable"},
      {"destroying at once", [&] { Object::DestroyNow(a); }, "A.disable B.disable A.destroy B.destroy"},
  };
  for (const Case& c : cases) {
    c.act();
    EXPECT_EQ(Lines(), c.lines) << c.what;
  }
}

// OnCreate waits for the object to be shown but not for the component to be enabled; OnEnable
// needs both. So showing gives "A.create" alone, and OnFirst follows in the frame after enabling.
TEST_F(LifeTest, AHiddenObjectIsCreatedWhenItIsFirstShown) {
  Object* a = Object::Create("A");
  a->SetActive(false);
  Recorder* recorder = a->Add<Recorder>();
  recorder->SetEnabled(false);
  // The copy is hidden like its source and dies that way, so not even a destroy line may appear.
  Object::Destroy(Object::Copy(a));  // never shown: it has no hooks at all
  Step();
  EXPECT_EQ(Lines(), "");
  a->SetActive(true);
  EXPECT_EQ(Lines(), "A.create");
  recorder->SetEnabled(true);
  Step();
  EXPECT_EQ(Lines(), "A.enable A.first A.frame A.late");
}

// LastRecorder is added first, yet its Root.create and Root.enable close the list. In a copied
// tree OnCreate runs for the others before the first OnEnable, so in OnEnable they can count on
// each other being created.
TEST_F(LifeTest, TheReporterOfARootComesAfterAllOthers) {
  Object* layout = Object::CreateTemplate("Root");
  layout->Add<LastRecorder>();
  layout->Add<Recorder>();
  for (const char* name : {"A", "B"}) {
    Object* child = Object::CreateTemplate(name);
    child->Add<Recorder>();
    child->SetParent(layout);
  }
  Step();
  EXPECT_EQ(Lines(), "") << "a template has no hooks";
  Object* root = Object::Copy(layout);
  EXPECT_EQ(Lines(), "Root.create A.create B.create Root.enable A.enable B.enable Root.create Root.enable");
  EXPECT_TRUE(root->Child(0)->ActiveInHierarchy());
  Object::DestroyNow(layout);
  EXPECT_EQ(Lines(), "");
}

// An object made in a frame hook still gets OnFirst and the late hook in that frame, but no frame
// hook. One made in a late hook gets only create and enable and has its OnFirst at the start of
// the next frame.
TEST_F(LifeTest, WhatAppearsDuringAFrameIsCompleteWhenItIsDrawn) {
  Object* maker = Make("Maker");
  Step();
  Lines();
  On("Maker.frame", [&](Recorder*) { Make("New"); });
  Step();
  EXPECT_EQ(Lines(), "Maker.frame New.create New.enable New.first Maker.late New.late");
  On("Maker.late", [&](Recorder*) { Make("Late"); });
  Step();
  EXPECT_EQ(Lines(), "Maker.frame New.frame Maker.late Late.create Late.enable New.late");
  Object::DestroyNow(maker);
  Lines();
  Step();
  EXPECT_EQ(Lines(), "Late.first New.frame Late.frame New.late Late.late");
}

// B acts in its frame hook, between A and C, so each case changes the list of components while it
// is being walked. frame is what this Step writes, next what the one after it writes. A later
// object that gets hidden loses its turn, an earlier one has had it and misses only the late hook,
// and a deferred destruction waits until the late hooks are through.
TEST_F(LifeTest, LoopsSurviveWhatHooksDoToOthersAndToThemselves) {
  struct Case {
    const char* what;
    std::function<void(Object* a, Object* b, Object* c)> act;  // in B's OnFrame
    const char* frame;
    const char* next;
  };
  const Case cases[] = {
      {"hides itself", [](Object*, Object* b, Object*) { b->SetActive(false); },
       "A.frame B.frame B.disable C.frame A.late C.late", "A.frame C.frame A.late C.late"},
      {"hides a later one", [](Object*, Object*, Object* c) { c->SetActive(false); },
       "A.frame B.frame C.disable A.late B.late", "A.frame B.frame A.late B.late"},
      {"hides an earlier one", [](Object* a, Object*, Object*) { a->SetActive(false); },
       "A.frame B.frame A.disable C.frame B.late C.late", "B.frame C.frame B.late C.late"},
      {"destroys itself at once", [](Object*, Object* b, Object*) { Object::DestroyNow(b); },
       "A.frame B.frame B.disable B.destroy C.frame A.late C.late", "A.frame C.frame A.late C.late"},
      {"destroys itself", [](Object*, Object* b, Object*) { Object::Destroy(b); },
       "A.frame B.frame C.frame A.late B.late C.late B.disable B.destroy", "A.frame C.frame A.late C.late"},
      {"destroys everybody at once",
       [](Object* a, Object* b, Object* c) {
         for (Object* o : {a, b, c}) Object::DestroyNow(o);
       },
       "A.frame B.frame A.disable A.destroy B.disable B.destroy C.disable C.destroy", ""},
      {"moves one below another", [](Object* a, Object*, Object* c) { a->SetParent(c); },
       "A.frame B.frame C.frame A.late B.late C.late", "A.frame B.frame C.frame A.late B.late C.late"},
      {"throws", [](Object*, Object*, Object*) { Ref<Object>()->SetActive(true); },
       "A.frame B.frame C.frame A.late B.late C.late", "A.frame B.frame C.frame A.late B.late C.late"},
  };
  for (const Case& c : cases) {
    // The third is called d because c is the case. They are held as Ref, since some cases destroy
    // them before the clean-up below.
    const Ref<Object> a = Make("A"), b = Make("B"), d = Make("C");
    Step();
    Lines();
    // The action runs once: the second Step writes its lines without it, and the throwing case
    // logs one exception in two frames.
    On("B.frame", [&](Recorder*) { c.act(a, b, d); });
    Step();
    EXPECT_EQ(Lines(), c.frame) << c.what;
    Step();
    EXPECT_EQ(Lines(), c.next) << c.what;
    for (const Ref<Object>& object : {a, b, d}) Object::DestroyNow(object);
    Lines();
  }
  // Using the empty reference threw inside the hook. The loop must log that and go on, with C in
  // the same frame and with B itself afterwards.
  ASSERT_EQ(log.size(), 1u) << "the exception";
  EXPECT_NE(log[0].find("empty reference"), std::string::npos);
}

// Copying the template runs create and enable for P and its child C within the call, and an action
// breaks into that. The pass under way must look at the state afresh before each hook: a child
// shown from P.create gets its create and enable there and then, and not a second time later. An
// object destroyed in OnCreate was never enabled, so it has no disable line.
TEST_F(LifeTest, AHookMayChangeTheStateThatIsBeingSet) {
  Object* parent = Object::CreateTemplate("P");
  parent->Add<Recorder>();
  Object* child = Object::CreateTemplate("C");
  child->Add<Recorder>();
  child->SetParent(parent);
  struct Case {
    const char* what;
    const char* moment;
    std::function<void(Recorder*)> act;
    const char* lines;
  };
  const Case cases[] = {
      {"hides itself in OnCreate", "P.create", [](Recorder* r) { r->object->SetActive(false); }, "P.create"},
      {"hides a child before its own hooks", "P.create", [](Recorder* r) { r->object->Child(0)->SetActive(false); },
       "P.create P.enable"},
      {"hides and shows a child", "P.create",
       [](Recorder* r) { r->object->Child(0)->SetActive(false), r->object->Child(0)->SetActive(true); },
       "P.create C.create C.enable P.enable"},
      {"the second copy removes itself", "P.create", [](Recorder* r) { Object::DestroyNow(r->object); },
       "P.create P.destroy"},
      {"the second copy removes itself later", "P.create", [](Recorder* r) { Object::Destroy(r->object); },
       "P.create C.create P.enable C.enable P.disable C.disable P.destroy C.destroy"},
      {"hides itself in OnEnable", "P.enable", [](Recorder* r) { r->object->SetActive(false); },
       "P.create C.create P.enable P.disable"},
      {"shows itself in OnDisable", "P.disable", [](Recorder* r) { r->object->SetActive(true); },
       "P.create C.create P.enable C.enable P.disable P.enable"},
  };
  for (const Case& c : cases) {
    On(c.moment, [&](Recorder* r) { c.act(r); });
    const Ref<Object> copy = Object::Copy(parent);
    // This case needs something that hides the copy first; the others act while the copy is being
    // made.
    if (std::string_view(c.moment) == "P.disable") copy->SetActive(false);
    // Carries out a deferred destruction. A copy that is dying before its first frame gets no
    // first, frame or late hook in this Step.
    if (!copy || copy->Dying()) Step();
    EXPECT_EQ(Lines(), c.lines) << c.what;
    // An action left over must not answer the hooks that the clean-up runs.
    Recorder::actions.clear();
    Object::DestroyNow(copy);
    Lines();
  }
  Object::DestroyNow(parent);
}

// Destroy takes effect in two stages. At once the object is gone for its parent and for searches,
// while references to it still hold and its own links up and down work. Hooks and the end of the
// references follow in the next Step.
TEST_F(LifeTest, DestroyedThingsAreGoneForOthersAndGoodForThemselves) {
  Object* parent = Object::Create("Parent");
  const Ref<Object> a = Make("A", parent), b = Make("B", parent);
  const Ref<Object> below = Make("Below", a);
  const Ref<Recorder> recorder = a->Get<Recorder>();
  Step();
  Lines();

  Object::Destroy(a);
  Object::Destroy(a);
  // A bare nullptr would fit a component as well as an object; the cast picks the overload.
  Object::Destroy(static_cast<Object*>(nullptr));
  EXPECT_EQ(parent->ChildCount(), 1);
  EXPECT_EQ(b->SiblingIndex(), 0);
  EXPECT_EQ(parent->Find("A"), nullptr);
  EXPECT_EQ(FindObject("Below"), nullptr);
  EXPECT_TRUE(a && below && recorder) << "its own code may go on";
  EXPECT_EQ(a->Child(0), below.Get());
  EXPECT_EQ(a->FindUp("Parent"), parent);
  EXPECT_EQ(Lines(), "");
  Step();
  EXPECT_EQ(Lines(),
            "A.frame B.frame Below.frame A.late B.late Below.late A.disable Below.disable A.destroy "
            "Below.destroy");
  EXPECT_FALSE(a || below || recorder);

  // The Ref turns empty with DestroyNow, so a plain pointer is needed to reach the object again.
  // The second call through it must not repeat the hooks.
  Object* raw = b;
  Object::DestroyNow(b);
  Object::DestroyNow(raw);
  EXPECT_EQ(Lines(), "B.disable B.destroy");
  EXPECT_FALSE(b);
  EXPECT_EQ(raw->Name(), "B") << "the memory lives to the frame's end";
}

// The hook destroys its own object and carries on. What it still creates or switches must not
// bring any hook back, and what it attaches to the dead object goes with it, so child and added
// are empty after the Step.
TEST_F(LifeTest, CodeOfADestroyedObjectMayGoOnToItsEnd) {
  Ref<Object> child;
  Ref<Recorder> added;
  On("A.first", [&](Recorder* r) {
    Object::DestroyNow(r->object);
    child = Make("Child", r->object);
    added = r->object->Add<Recorder>();
    r->object->SetActive(false);
    r->object->SetActive(true);
    r->SetEnabled(false);
  });
  Make("A");
  Step();
  EXPECT_EQ(Lines(), "A.create A.enable A.first A.disable A.destroy");
  EXPECT_FALSE(child || added);
}

TEST_F(LifeTest, DeferredDestructionComesBeforeLayout) {
  Object* a = Make("A");
  Step();
  // Static because the callback below stays registered after this test and runs in later frames
  // too; it must not refer to a local that has gone.
  static int children = -1;
  static const AtPhase look(Phase::Layout, -5000, [] { children = static_cast<int>(Recorder::lines.size()); });
  Lines();
  // The Step below has to finish the object before its Layout phase, or layout would still reckon
  // with it.
  Object::Destroy(a);
  Step();
  EXPECT_EQ(children, 4) << "frame, late, disable and destroy have run";
}

TEST_F(LifeTest, AComponentCanBeReplacedInOneStep) {
  Object* a = Make("A");
  const Ref<Recorder> old = a->Get<Recorder>();
  Object::Destroy(old);
  EXPECT_TRUE(old);
  // GetOrAdd must pass over the dying component, although the reference to it still holds, and add
  // a new one.
  EXPECT_NE(a->GetOrAdd<Recorder>(), old.Get());
  Lines();
  Step();
  EXPECT_FALSE(old);
  EXPECT_EQ(a->Components().size(), 1u);
  Object::Destroy(a->Get<Recorder>());
  // The component is already waiting for its destruction when its object goes at once. The Step
  // after it must cope with that, and destroy stays the last line.
  Object::DestroyNow(a);
  Step();
  EXPECT_EQ(Recorder::lines.back(), "A.destroy");
}

TEST_F(LifeTest, SiblingsAndSearches) {
  Object* root = Object::Create("Root");
  for (const char* name : {"A", "B", "C"}) Make(name, root);
  Object *a = root->Child(0), *b = root->Child(1), *c = root->Child(2);
  const auto order = [&] {
    std::string text;
    for (const Object* child : root->Children()) text += child->Name();
    return text;
  };
  // Each move starts from the order the one before left: A, B, C becomes B, A, C and so on. An
  // index past the end means the last place, and setting the same parent again also moves a child
  // to the end. Putting root below its own child would close a circle, so it is refused and
  // logged.
  const std::pair<std::function<void()>, const char*> moves[] = {
      {[&] { a->SetSiblingIndex(1); }, "BAC"},  {[&] { c->SetAsFirstSibling(); }, "CBA"},
      {[&] { c->SetSiblingIndex(99); }, "BAC"}, {[&] { b->SetParent(root); }, "ACB"},
      {[&] { root->SetParent(a); }, "ACB"},  // refused
  };
  for (const auto& [move, expected] : moves) {
    move();
    EXPECT_EQ(order(), expected);
  }
  EXPECT_EQ(log.size(), 1u);

  // A second B without a Recorder, below the first child. The order is A, C, B by now, so a search
  // depth first comes to it before the direct child B.
  Object* deep = Object::Create("B", Object::Create("Deep", a));
  a->SetActive(false);
  EXPECT_EQ(root->Find("B"), deep) << "depth first";
  EXPECT_EQ(root->Find("B", Search::ActiveOnly), b);
  EXPECT_EQ(root->Find<Recorder>("B")->object, b) << "a name without the component does not end the search";
  EXPECT_EQ(root->FindAll<Recorder>().size(), 3u);
  EXPECT_EQ(root->FindAll<Recorder>(Search::ActiveOnly).size(), 2u);
  EXPECT_EQ(root->FindPath("A/Deep/B"), deep);
  // A path starts at the direct children, so Deep is not found from root.
  EXPECT_EQ(root->FindPath("Deep/B"), nullptr);
  EXPECT_EQ(deep->FindUp<Recorder>()->object, a);
  // a is hidden and passed over, so the first match in sibling order is c.
  EXPECT_EQ(FindInScenes<Recorder>()->object, c);
  EXPECT_EQ(deep->Path(), "Root/A/Deep/B");
}

TEST_F(LifeTest, ChildrenCanBeSavedFromAParentThatGoes) {
  Object* parent = Make("Parent");
  Object* child = Make("Child", parent);
  Step();
  Lines();
  Object::Destroy(parent);
  // Taken out before the next Step carries out the destruction, the child survives. It has no
  // disable line, as it stays active all the while.
  child->SetParent(nullptr);
  Step();
  Step();
  EXPECT_EQ(Lines(),
            "Parent.frame Child.frame Parent.late Child.late Parent.disable Parent.destroy Child.frame "
            "Child.late");
}

TEST_F(LifeTest, FixedStepsFollowGameTime) {
  // Static because a local class cannot use the automatic variables of the function around it.
  static int steps;
  struct Counter : Component {
    void OnFixedStep() override { ++steps; }
  };
  Object::Create("A")->Add<Counter>();
  steps = 0;
  Step(8);
  EXPECT_EQ(steps, 50);
  Clock::SetTimeScale(0);
  Step(8);
  // Set back before the check: the scale holds for the whole clock, and later tests rely on normal
  // time.
  Clock::SetTimeScale(1);
  EXPECT_EQ(steps, 50);
  App::Step(1000);
  // Starting from 50, the one very long frame may add fewer than 50 fixed steps.
  EXPECT_LT(steps, 100) << "no catching up after a block";
}
#if __has_feature(address_sanitizer)
// The hooks that count allocations come from AddressSanitizer, so the test exists only in builds
// with it. It keeps 50 objects busy with what a running game does in each frame and demands that
// none of it touches the heap.
TEST_F(LifeTest, AQuietFrameAllocatesNothing) {
  static long allocations = 0;
  // The hooks are plain function pointers, so the lambdas capture nothing and the counter is
  // static. They stay installed, and the static makes sure that they go in only once.
  static const int installed = __sanitizer_install_malloc_and_free_hooks(
      [](const volatile void*, std::size_t) { ++allocations; }, [](const volatile void*) {});
  ASSERT_GT(installed, 0);
  struct Busy : Component {
    int frames = 0;
    void OnFrame() override { ++frames; }
    void OnMotion() override { ++frames; }
    void OnLateFrame() override { ++frames; }
    Routine EachFrame() {
      for (;;) co_await NextFrame();
    }
    Routine EachEnd() {
      for (;;) co_await EndOfFrame();
    }
    Routine Never() {
      // frames starts at 0 and only grows, so the condition stays false and is tested in frame
      // after frame.
      co_await Until([this] { return frames < 0; });
    }
  };
  for (int i = 0; i < 50; ++i) {
    Busy* busy = Object::Create("Busy")->Add<Busy>();
    busy->Start(busy->EachFrame());
    busy->Start(busy->EachEnd());
    busy->Start(busy->Never());
    busy->CallLater("later", 1000, [] {});
  }
  // A few frames to warm up, so that hooks and routines that run for the first time do their
  // allocating before the count is taken.
  Step(3);
  const long before = allocations;
  Step(10);
  EXPECT_EQ(allocations - before, 0);
}
#endif
}  // namespace
