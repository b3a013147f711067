/*
 * Drives the scene manager through openings, closings, switches, waits and the back key, and
 * checks which roots are active, how their canvases are ordered and what the screens were told.
 * TestScreen writes its hooks into one static text, and the fixture builds the scenes from layouts
 * and starts the manager with Home in front. A test usually makes a request, calls Rest, as many
 * requests are only queued, and then compares Shown or Heard. Heard empties the record, so calling
 * it beforehand drops what is of no interest.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <map>
#include <random>

#include "core/Upward.h"
#include "core/UtilEventManager.h"
#include "core/log/Log.h"
#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/device/Sound.h"
#include "engine/objects/App.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Scenes.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Canvas.h"
#include "support/Harness.h"
#include "support/TestScenes.h"
#include "ui/RoutineGuards.h"
#include "ui/overlays/Dialogs.h"
#include "ui/stack/RvMotion.h"
#include "ui/stack/RvRoot.h"
#include "ui/stack/RvSceneManager.h"
#include "ui/stack/SceneHold.h"

/// Writes down what the stack tells it.
class TestScreen : public RvController {
 public:
  // One record for all screens, so the order between different screens can be read from it as
  // well.
  static std::string heard;
  // Lets a test act from within a hook; it gets the screen and the same word that was recorded.
  static std::function<void(TestScreen&, std::string_view)> onHook;

  void OnEnable() override {
    RvController::OnEnable();
    Hear("enable");
  }
  void OnDisable() override {
    RvController::OnDisable();
    Hear("disable");
  }
  void OnLoaded(const std::string& curSn, const std::string& openType) override {
    RvController::OnLoaded(curSn, openType);
    // Loading and the end of the motion both record their open type: loading gives words such as
    // OpenScreenAdd or OpenPopUp, the end of the motion gives SHOW, SHOW_BACK or NO_ANIM.
    Hear(openType);
  }
  void OnSet(const Value& data) override {
    RvController::OnSet(data);
    // A payload of 7 is recorded as "set:7", none as plain "set".
    Hear(data.IsNone() ? "set" : "set:" + data.Print());
  }
  void OnAnimEnded(const std::string& curSn, const std::string& openType) override {
    RvController::OnAnimEnded(curSn, openType);
    Hear(openType);
  }
  void OnFocus(bool isFocus) override { Hear(isFocus ? "focus" : "blur"); }
  void OnShow() override {
    RvController::OnShow();
    Hear("show");
  }
  void OnHide() override {
    RvController::OnHide();
    Hear("hide");
  }
  void OnButton_Close() { CloseThis(); }
  // Never ends by itself. The three guards live in the coroutine's frame, so their effects last
  // until the routine is stopped or destroyed.
  Routine Present() {
    const SceneHold hold(object->Name());
    const ShownWhile shown(object->Find("Shine"));
    const SetWhile presenting(isPresenting);
    co_await Until([] { return false; });
  }
  bool isPresenting = false;
  void Describe(Fields& f) override {
    RvController::Describe(f);
    CALLS(f, OnButton_Close);
  }

 private:
  // Records first and calls the hook second, so the entry stands in its right place even when the
  // hook makes other screens speak.
  void Hear(const std::string& what) {
    heard += object->Name() + "." + what + " ";
    if (onHook) onHook(*this, what);
  }
};
std::string TestScreen::heard;
std::function<void(TestScreen&, std::string_view)> TestScreen::onHook;
REGISTER_COMPONENT(TestScreen);

namespace {
// The hidden panel "Shine" is what Present shows while it runs.
std::string ScreenOf(const std::string& name, bool isKept) {
  return "<Screen name='" + name + "' is='TestScreen' IsCache='" + (isKept ? "1" : "0") +
         "'><Panel color='slate'/><Text text='" + name +
         "' anchor='top' at='0,-30' style='heading'/><Panel name='Shine' active='0'/></Screen>";
}
std::string MovingScreenOf(const std::string& name, const std::string& motion) {
  return "<Screen name='" + name + "' is='TestScreen'><Panel><With is='" + motion + "'/></Panel></Screen>";
}
// The setting is pasted among the attributes, for example IsMessage='1'. The window's close and
// the Ok button both lead to OnButton_Close.
std::string PopupOf(const std::string& name, const char* setting = "") {
  return "<Popup name='" + name + "' is='TestScreen' " + setting + " size='420,260' title='" + name +
         "' close='OnButton_Close'><Button name='Ok' text='Ok' anchor='bottom' click='OnButton_Close'/></Popup>";
}
}  // namespace

/// Every walk is done while game time runs and while it stands still.
class ScreenStack : public testing::TestWithParam<float> {
 protected:
  // The record and the hook are static and must be cleared before Home opens. The time scale of
  // the parameter comes last, once Home has settled. The record is left as it is, so the first
  // test can read how Home was opened.
  ScreenStack() {
    UtilFunction::SetUserDebugCode(1);
    TestScreen::heard.clear();
    TestScreen::onHook = nullptr;
    Scenes::Load("Manager");
    EXPECT_TRUE(app.RunUntil([] { return RvSceneManager::Instance() && stack().IsSceneActive("Home"); }));
    Rest();
    Clock::SetTimeScale(GetParam());
  }
  ~ScreenStack() override {
    // The members are destroyed after this body, and a hook still set could then run with
    // references to locals of a test that has ended.
    TestScreen::onHook = nullptr;
    UtilFunction::SetUserDebugCode(0);
  }

  static RvSceneManager& stack() { return *RvSceneManager::Instance(); }
  /// Until all requests are done and the back key acts again.
  void Rest() {
    EXPECT_TRUE(app.RunUntil([] { return !stack().m_IsBusy(); }, 20));
    // The back key is ignored for a moment after a change; without this wait a following press
    // could be lost.
    app.Run(0.6f);
  }
  std::string Heard() { return std::exchange(TestScreen::heard, {}); }
  // Names the active roots in child order, so "Home Ask Sure" tells both what is shown and how it
  // is stacked.
  static std::string Shown() {
    std::string shown;
    for (const Object* root : stack().SceneRoot()->Children())
      if (root->Active()) shown += (shown.empty() ? "" : " ") + root->Name();
    return shown;
  }
  static int OrderOf(const std::string& scene) { return stack().GetRoot(scene)->Find<Canvas>()->SortingOrder(); }
  /// Nothing invisible lies over the foremost scene, and its window stands in its place.
  void ExpectUsable(const char* button = "Ok") { app.Tap(stack().GetTopSceneName() + "/" + button); }

  Harness app;
  // Home, KxGameScreen02 and Bag are kept when they close. Plain has no controller, Asleep begins
  // inactive, and Broken stops in the middle of its tag so that it cannot be read.
  TestScenes scenes{app.Home(),
                    {{"Manager",
                      "<Object name='Manager' is='RvSceneManager' m_FirstSceneName='Home' m_HomeSceneName='Home' "
                      "m_LoadingSceneName='RvLoading'/>"},
                     {"Home", ScreenOf("Home", true)},
                     {"Town", ScreenOf("Town", false)},
                     {"Heroes", ScreenOf("Heroes", false)},
                     {"Skills", ScreenOf("Skills", false)},
                     {"Runes", MovingScreenOf("Runes", "RvuGUIHorizontalSlideAnimation")},
                     {"Guild", MovingScreenOf("Guild", "RvuGUIVerticalSlideAnimation")},
                     {"Plain", "<Screen name='Plain'><Text text='no controller'/></Screen>"},
                     {"Broken", "<Screen name='Broken'"},
                     {"Asleep", "<Screen name='Asleep' is='TestScreen' active='0'/>"},
                     {"KxGameLoadingTip", ScreenOf("KxGameLoadingTip", false)},
                     {"KxGamePlay02", ScreenOf("KxGamePlay02", false)},
                     {"KxGameScreen02", ScreenOf("KxGameScreen02", true)},
                     {"KxGameScreen_Area", ScreenOf("KxGameScreen_Area", false)},
                     {"KxGameScreen_BossRaid_Area", ScreenOf("KxGameScreen_BossRaid_Area", false)},
                     {"Ask", PopupOf("Ask")},
                     {"Sure", PopupOf("Sure")},
                     {"Bag", PopupOf("Bag", "IsCache='1'")},
                     {"Message", PopupOf("Message", "IsMessage='1'")}}};
};
// Every test runs twice, as Running with scale 1 and as Stopped with scale 0.
INSTANTIATE_TEST_SUITE_P(TimeScale, ScreenStack, testing::Values(1.0f, 0.0f),
                         [](const auto& given) { return given.param > 0 ? "Running" : "Stopped"; });

TEST_P(ScreenStack, TellsEachScreenItsLifeInOrder) {
  EXPECT_EQ(Heard(), "Home.enable Home.OpenScreen Home.set Home.NO_ANIM Home.focus Home.show ");
  stack().AddScreen("Heroes", 7);
  Rest();
  // The old screen is blurred and disabled once the new one has loaded, but before that one gets
  // its payload. It hears no hide, as it stays on the stack.
  EXPECT_EQ(Heard(),
            "Heroes.enable Heroes.OpenScreenAdd Home.blur Home.disable Heroes.set:7 Heroes.SHOW Heroes.focus "
            "Heroes.show ");
  stack().PopUp("Ask");
  Rest();
  // Under a popup the screen only loses its focus, and that comes last; it is not disabled.
  EXPECT_EQ(Heard(), "Ask.enable Ask.OpenPopUp Ask.set Ask.SHOW Ask.focus Ask.show Heroes.blur ");
  stack().Close();
  EXPECT_EQ(Heard(), "Ask.blur Ask.hide Ask.disable ") << "inside the call";
  stack().Close();
  Rest();
  // A screen that comes back gets SHOW_BACK and focus, but no new payload and no show.
  EXPECT_EQ(Heard(), "Heroes.blur Heroes.hide Heroes.disable Home.enable Home.SHOW_BACK Home.focus ");
}

TEST_P(ScreenStack, StacksPopupsEachOverItsShield) {
  stack().PopUp("Ask");
  stack().PopUp("Sure");
  Rest();
  EXPECT_EQ(Shown(), "Home Ask Sure");
  EXPECT_EQ(stack().GetPopUpCount(), 2);
  // The first popup has order 101 and each further one 100 more, which leaves room for a shield
  // between them.
  EXPECT_EQ(OrderOf("Ask"), 101);
  EXPECT_EQ(OrderOf("Sure"), 201);
  EXPECT_TRUE(stack().IsShieldActive(0) && stack().IsShieldActive(1));
  app.Picture("UIShield");

  app.Tap("Sure/Ok");
  EXPECT_EQ(Shown(), "Home Ask");
  // Sure is not kept, so its root is gone right after the tap, without another step.
  EXPECT_FALSE(stack().GetRoot("Sure"));
  EXPECT_FALSE(stack().IsShieldActive(1));
  app.Run(0.6f);
  // A press and then a release; both are needed for a click.
  for (const bool held : {true, false}) {  // beside the window: as the back key
    Input::FeedPointer({5, 5}, held);
    app.Step();
  }
  EXPECT_EQ(Shown(), "Home");
  stack().PopUp("Sure");
  Rest();
  EXPECT_EQ(OrderOf("Sure"), 101) << "free shields are used again";
}

TEST_P(ScreenStack, BackKeyClosesTheForemostOnce) {
  stack().AddScreen("Heroes");
  Rest();
  stack().PopUp("Ask");
  // Stops as soon as the popup is active, which is before its motion has ended.
  app.RunUntil([] { return stack().IsSceneActive("Ask"); });
  app.Type(Key::Escape);
  EXPECT_TRUE(stack().IsSceneActive("Ask")) << "it is still opening";
  Rest();
  app.Type(Key::Escape);
  app.Type(Key::Escape);  // a second press too soon
  Rest();
  // Had the second press counted, Heroes would be closed as well.
  EXPECT_EQ(Shown(), "Heroes");
  app.Type(Key::Escape);
  Rest();
  EXPECT_EQ(Shown(), "Home");
}

TEST_P(ScreenStack, BackKeyLeadsOnFromTheLastScreen) {
  // Switches to the scene, presses back once and tells what is shown then.
  const auto backFrom = [&](const char* scene) {
    stack().Screen(scene);
    Rest();
    app.Type(Key::Escape);
    Rest();
    return Shown();
  };
  EXPECT_EQ(backFrom("KxGameScreen_BossRaid_Area"), "KxGameScreen_Area");
  EXPECT_EQ(backFrom("Town"), "KxGameScreen02");
  EXPECT_EQ(backFrom("KxGameScreen02"), "KxGameScreen02") << "there is nothing behind it";

  // KxGameScreen02 is the bottom here, with the area and Heroes put above it. As that bottom is
  // kept, the whole stack survives the following switch.
  stack().AddScreen("KxGameScreen_Area");
  Rest();
  stack().AddScreen("Heroes");
  Rest();
  EXPECT_EQ(backFrom("KxGameScreen_BossRaid_Area"), "Heroes") << "the stack that holds the area comes back";
  app.Type(Key::Escape);
  Rest();
  // The first press led to Heroes, the top of that stack, and the next one goes one screen down.
  EXPECT_EQ(Shown(), "KxGameScreen_Area");
}

TEST_P(ScreenStack, TheBattleLoadsUnderItsLoadingScreenTimeAndAgain) {
  // The second round shows that nothing of the first battle is in the way of loading the same
  // names again.
  for (const char* battle : {"first", "second"}) {
    SCOPED_TRACE(battle);
    stack().Screen("KxGameLoadingTip");
    Rest();
    stack().Screen("KxGamePlay02");
    Rest();
    // A switch normally takes the old screen away. Here the loading screen stays active beside the
    // battle until it is closed by name.
    EXPECT_EQ(Shown(), "KxGameLoadingTip KxGamePlay02");
    Heard();
    stack().CheckSceneClose("KxGameLoadingTip");
    Rest();
    EXPECT_EQ(Shown(), "KxGamePlay02");
    EXPECT_EQ(Heard(),
              "KxGameLoadingTip.blur KxGameLoadingTip.hide KxGameLoadingTip.disable KxGamePlay02.SHOW_BACK "
              "KxGamePlay02.focus ");
    stack().Screen("Home");
    Rest();
    EXPECT_EQ(Shown(), "Home");
    // The battle is not kept, so going home destroys it.
    EXPECT_FALSE(stack().GetRoot("KxGamePlay02"));
  }
}

TEST_P(ScreenStack, ABattleBeginsOnceHoweverOftenItIsAskedFor) {
  Heard();
  stack().Screen("KxGamePlay02");
  stack().Screen("KxGamePlay02");
  Rest();
  EXPECT_EQ(stack().GetTopSceneName(), "KxGamePlay02");
  // A second start would have to disable the first one, which the record would show.
  EXPECT_EQ(Heard().find("KxGamePlay02.disable"), std::string::npos);
}

TEST_P(ScreenStack, KeepsAStackWhoseBottomIsKept) {
  stack().AddScreen("Heroes");
  Rest();
  stack().Screen("Town");
  Rest();
  EXPECT_EQ(Shown(), "Town");
  // Heroes itself is not kept when closed, but it lives on as part of the stack above Home, whose
  // bottom is kept.
  EXPECT_TRUE(stack().GetRoot("Heroes"));
  Heard();
  stack().Screen("Home", 5);
  Rest();
  EXPECT_EQ(Shown(), "Heroes") << "the stack comes back as it was left";
  EXPECT_EQ(stack().GetScreenCount(), 2);
  EXPECT_FALSE(stack().GetRoot("Town")) << "its bottom is not kept";
  // The payload 5 appears nowhere: the stack is only shown again, and Heroes gets no set.
  EXPECT_EQ(Heard(), "Town.blur Town.hide Town.disable Heroes.enable Heroes.focus Heroes.show ");

  stack().Screen("Home");  // named while it lies below: back to it
  Rest();
  EXPECT_EQ(Shown(), "Home");
  EXPECT_EQ(stack().GetScreenCount(), 1);

  stack().Screen("Town");
  Rest();
  Heard();
  stack().Screen("Home", 5);
  Rest();
  // With a single screen the payload is handed over as "set:5", and Home opens before Town leaves.
  EXPECT_EQ(
      Heard(),
      "Home.enable Home.OpenScreen Home.set:5 Home.NO_ANIM Home.focus Home.show Town.blur Town.hide Town.disable ")
      << "a kept stack of one screen is opened in full";
}

TEST_P(ScreenStack, AWayToWhatStandsAlreadyLeadsThere) {
  const auto add = [](const char* name) { stack().AddScreen(name, 5); };
  const auto screen = [](const char* name) { stack().Screen(name, 5); };
  const auto popUp = [](const char* name) { stack().PopUp(name, 5); };
  // Each case lays screens and popups above Home, goes one way, and names what must be shown, the
  // last open type heard and the number of screens left. In "far below", Runes, Skills and both
  // popups have to go, which leaves Home and Heroes, so the count is 2.
  const struct {
    const char* what;
    std::vector<const char*> screens, popups;
    std::function<void()> way;
    const char *shown, *heardLast;
    int screenCount;
  } cases[] = {
      {"below another", {"Heroes", "Runes"}, {}, [&] { add("Heroes"); }, "Heroes", "SHOW_BACK", 2},
      {"far below", {"Heroes", "Runes", "Skills"}, {"Ask", "Sure"}, [&] { add("Heroes"); }, "Heroes", "NO_ANIM", 2},
      {"in front", {"Heroes"}, {}, [&] { add("Heroes"); }, "Heroes", "NO_ANIM", 2},
      {"in front, below a popup", {"Heroes"}, {"Ask"}, [&] { add("Heroes"); }, "Heroes", "NO_ANIM", 2},
      {"as a switch", {"Heroes", "Skills"}, {}, [&] { screen("Heroes"); }, "Heroes", "SHOW_BACK", 2},
      {"the home screen", {"Heroes", "Skills"}, {}, [&] { add("Home"); }, "Home", "NO_ANIM", 1},
      {"the home screen as a switch", {"Heroes"}, {"Ask"}, [&] { screen("Home"); }, "Home", "SHOW_BACK", 1},
      {"home, below a popup", {}, {"Ask"}, [&] { screen("Home"); }, "Home", "NO_ANIM", 1},
      {"a popup below another", {}, {"Ask", "Sure"}, [&] { popUp("Ask"); }, "Home Ask", "SHOW", 1},
      {"a popup in front", {}, {"Ask"}, [&] { popUp("Ask"); }, "Home Ask", "SHOW", 1},
      {"a screen as a popup", {"Heroes", "Skills"}, {}, [&] { popUp("Heroes"); }, "Heroes", "SHOW_BACK", 2},
      {"a popup as a screen", {}, {"Ask", "Sure"}, [&] { add("Ask"); }, "Ask", "SHOW", 2},
  };
  for (const auto& given : cases) {
    SCOPED_TRACE(given.what);
    for (const char* name : given.screens) {
      stack().AddScreen(name);
      Rest();
    }
    for (const char* name : given.popups) {
      stack().PopUp(name);
      Rest();
    }
    Heard();
    given.way();
    Rest();
    EXPECT_EQ(Shown(), given.shown);
    EXPECT_EQ(stack().GetScreenCount(), given.screenCount);
    const std::string name = stack().GetTopSceneName(), heard = Heard();
    // The scene already stands, yet it must take the new payload, for example "Heroes.set:5
    // Heroes.SHOW_BACK Heroes.focus Heroes.show ".
    EXPECT_NE(heard.find(Format("{0}.set:5 {0}.{1} {0}.focus {0}.show ", name, given.heardLast)), std::string::npos)
        << heard;
    // Leads back to Home alone, so the next case starts from the same place.
    stack().CloseAllPopUp();
    stack().BackToScreen();
    Rest();
  }
}

TEST_P(ScreenStack, BackToScreenShowsTheBottomAsItWas) {
  // The number of screens above Town: with 1 only Heroes is added, with 3 all of them.
  for (const int above : {1, 3}) {
    stack().Screen("Town", 5);
    Rest();
    for (const char* name : {"Heroes", "Runes", "Skills"}) {
      if (stack().GetScreenCount() > above) break;
      stack().AddScreen(name);
      Rest();
    }
    stack().PopUp("Ask");
    Rest();
    Heard();
    stack().BackToScreen();
    Rest();
    EXPECT_EQ(Shown(), "Town");
    EXPECT_EQ(stack().GetScreenCount(), 1);
    const std::string heard = Heard();
    // The 5 was given when Town opened and must not be handed over again.
    EXPECT_EQ(heard.find("Town.set"), std::string::npos) << heard;
    EXPECT_NE(heard.find("Town.focus"), std::string::npos) << heard;
    // The open type is demanded only where Town lay directly below the closed screen.
    if (above == 1) EXPECT_NE(heard.find("Town.SHOW_BACK"), std::string::npos) << heard;
    stack().Screen("Home");
    Rest();
  }
}

TEST_P(ScreenStack, AWayLeadsOnFromNowhere) {
  stack().Screen("Town");
  Rest();
  // Town is the only screen, so closing it leaves the stack empty and Heroes becomes the new
  // bottom.
  stack().CheckSceneClose("Town");
  stack().AddScreen("Heroes", 5);
  Rest();
  EXPECT_EQ(Shown(), "Heroes");
  app.Type(Key::Escape);
  Rest();
  // Back leads to the same screen as from any last screen without a place of its own, not to the
  // closed Town.
  EXPECT_EQ(Shown(), "KxGameScreen02");
}

TEST_P(ScreenStack, AWayLeadsIntoAKeptStack) {
  stack().AddScreen("Heroes");
  Rest();
  stack().AddScreen("Skills");
  Rest();
  stack().Screen("Town");
  Rest();
  // Heroes lies in the stack kept below Home while Town is shown, so the request goes there
  // instead of adding a second Heroes to Town.
  stack().AddScreen("Heroes", 5);
  Rest();
  EXPECT_EQ(Shown(), "Heroes");
  EXPECT_EQ(stack().GetScreenCount(), 2);
  // Skills lay above the wanted screen and was closed on the way.
  EXPECT_FALSE(stack().GetRoot("Skills"));
}

TEST_P(ScreenStack, EachOpenersCallbacksRunOnceForHisOwnOpening) {
  std::string told;
  const auto tell = [&](const char* what) { return [&told, what](RvController*) { told += what; }; };
  const auto open = [&](const char* name, const char* opened, const char* closed) {
    // The first letter chooses the way: "Ask" opens as a popup, "Heroes" as a screen.
    if (name[0] == 'A')
      stack().PopUp(name, {}, tell(opened), tell(closed));
    else
      stack().AddScreen(name, {}, false, tell(opened), tell(closed));
    Rest();
  };
  for (const char* name : {"Ask", "Heroes"}) {
    SCOPED_TRACE(name);
    open(name, "a+ ", "a- ");
    open(name, "b+ ", "b- ");
    stack().Close();
    Rest();
    // Opening the same name again ends the first opening, so "a-" comes before "b+", and the final
    // close tells only the second opener.
    EXPECT_EQ(std::exchange(told, {}), "a+ a- b+ b- ");
    EXPECT_EQ(Shown(), "Home");
  }
}

TEST_P(ScreenStack, NoMessageIsLost) {
  std::string closed;
  // Three requests for one name at once; the number tells them apart in payload and callback.
  for (const int number : {1, 2, 3})
    stack().PopUp("Message", number, {}, [&closed, number](RvController*) { closed += std::to_string(number); });
  for (const int number : {1, 2, 3}) {
    app.Run(10);  // he reads
    EXPECT_NE(Heard().find(Format("Message.set:{0} ", number)), std::string::npos);
    stack().PopUp("Ask");  // others need not wait
    Rest();
    // The first tap closes Ask, which lies over the message, and the second closes the message
    // itself. Only then may the next number appear.
    ExpectUsable();
    ExpectUsable();
    Rest();
    // The callback of this message has run, and none of a later one.
    EXPECT_TRUE(closed.ends_with(std::to_string(number)));
  }
  EXPECT_EQ(closed, "123");
  EXPECT_EQ(Shown(), "Home");
}

TEST_P(ScreenStack, GoesOnAfterASceneThatCannotLoad) {
  for (const char* name : {"NoSuchScene", "Broken"}) {
    SCOPED_TRACE(name);
    stack().PopUp(name);
    Rest();
    EXPECT_EQ(stack().GetPopUpCount(), 0);
    // A popup that failed to load must leave no shield behind, as it would cover Home.
    EXPECT_FALSE(stack().IsShieldActive(0));
    stack().AddScreen(name);
    Rest();
    stack().Screen(name);
    Rest();
    EXPECT_EQ(Shown(), "Home");
    EXPECT_EQ(stack().GetTopSceneName(), "Home");
    stack().PopUp("Ask");
    Rest();
    ExpectUsable();
  }
  EXPECT_TRUE(app.Logged("The scene NoSuchScene does not exist"));
  EXPECT_TRUE(app.Logged("Broken"));
  // Each name was asked for three times. A failed load must not count as loaded, or the later
  // tries would be refused.
  EXPECT_FALSE(app.Logged("Loaded this scene before")) << "its name is free again";
}

TEST_P(ScreenStack, ShowsALayoutThatBeginsHidden) {
  Heard();
  stack().PopUp("Asleep", 4);
  Rest();
  EXPECT_EQ(Shown(), "Home Asleep");
  // The layout starts inactive, so it is the stack that wakes it, and OnEnable runs once.
  EXPECT_EQ(Heard(), "Asleep.enable Asleep.OpenPopUp Asleep.set:4 Asleep.SHOW Asleep.focus Asleep.show Home.blur ");
  stack().Close();
  EXPECT_EQ(Shown(), "Home");
}

TEST_P(ScreenStack, ClosesScenesWithoutController) {
  stack().PopUp("Plain");
  Rest();
  EXPECT_EQ(Shown(), "Home Plain");
  // Without a controller the popup has no way to close itself, so it is closed by name; the screen
  // further down goes by Close.
  stack().CheckSceneClose("Plain");
  Rest();
  EXPECT_EQ(Shown(), "Home");
  stack().AddScreen("Plain");
  Rest();
  stack().Close();
  Rest();
  EXPECT_EQ(Shown(), "Home");
}

TEST_P(ScreenStack, AScreenMayCloseItselfFromAnyOfItsHooks) {
  for (const char* hook : {"enable", "OpenPopUp", "set", "SHOW", "focus", "show"}) {
    SCOPED_TRACE(hook);
    TestScreen::onHook = [hook](TestScreen& screen, std::string_view what) {
      // Closes the popup the way its button would, while the stack is still in the middle of
      // opening it.
      if (what == hook && screen.object->Name() == "Ask") screen.OnButton_Close();
    };
    stack().PopUp("Ask");
    Rest();
    EXPECT_EQ(Shown(), "Home");
    EXPECT_EQ(stack().GetPopUpCount(), 0);
    // At once, past the queue.
    TestScreen::onHook = [hook](TestScreen&, std::string_view what) {
      if (what == hook) stack().CloseAllPopUp();
    };
    stack().PopUp("Ask");
    Rest();
    EXPECT_EQ(Shown(), "Home");
    TestScreen::onHook = nullptr;
    // Another popup must open and close as usual, which shows that no shield or waiting request
    // was left over.
    stack().PopUp("Sure");
    Rest();
    ExpectUsable();
    EXPECT_EQ(Shown(), "Home");
  }
}

TEST_P(ScreenStack, AFaultInAScreenEndsOnlyThatHook) {
  for (const char* hook : {"enable", "OpenPopUp", "set", "SHOW", "focus", "show", "blur", "hide", "disable"}) {
    SCOPED_TRACE(hook);
    TestScreen::onHook = [hook](TestScreen& screen, std::string_view what) {
      // Using an empty Ref raises a fault inside the hook; the log then holds the word "empty".
      if (what == hook && screen.object->Name() == "Ask") Ref<Object>()->SetActive(true);
    };
    stack().PopUp("Ask");
    Rest();
    // Blur, hide and disable come only with the close, so those faults arise here. The popup must
    // still go.
    ExpectUsable();
    Rest();
    EXPECT_EQ(Shown(), "Home");
  }
  EXPECT_TRUE(app.Logged("empty"));
}

TEST_P(ScreenStack, RequestsWaitForEachOther) {
  std::vector<std::string> results;
  stack().PopUp("Ask", {}, {}, [&](RvController* popup) { results.push_back(popup->m_paramRetData.Text()); });
  stack().AddScreen("Heroes");
  stack().AddScreen("Skills");
  stack().Screen("Town");
  stack().PopUp("Sure");
  // None of the five requests has acted inside its call.
  EXPECT_EQ(Shown(), "Home");
  EXPECT_TRUE(app.RunUntil([] { return stack().IsSceneActive("Ask"); }));
  // Must be set while Ask is still shown: a later request closes it, and its callback reads the
  // value.
  stack().GetController("Ask")->m_paramRetData = "yes";
  Rest();
  EXPECT_EQ(Shown(), "Town Sure");
  EXPECT_EQ(results, std::vector<std::string>{"yes"});
  EXPECT_TRUE(stack().GetRoot("Skills")) << "on the kept stack of the home screen";

  // From within itself, and closed right after.
  stack().PopUp("Sure", 2);
  stack().Close();
  Rest();
  // The request for Sure outlives the Close that was called after it, so one Sure stands at the
  // end.
  EXPECT_EQ(Shown(), "Town Sure");
  EXPECT_EQ(stack().GetPopUpCount(), 1);
}

TEST_P(ScreenStack, RequestsThatActAtOnceOvertakeTheOthers) {
  stack().Screen("Town");
  Rest();
  stack().AddScreen("Heroes");
  stack().GoHome();
  Rest();
  // GoHome did not wait for Heroes, and Heroes must not turn up afterwards either.
  EXPECT_EQ(Shown(), "Home");
  EXPECT_EQ(stack().GetTopSceneName(), "Home");
  stack().Screen("Town");
  stack().GoHome();  // is home still: nothing to do
  Rest();
  stack().GoHome();
  stack().PopUp("Ask");
  // Drops the popup although it was only asked for and has not opened yet.
  stack().CloseAllPopUp();
  Rest();
  EXPECT_EQ(Shown(), "Home");
  stack().Reset(3);
  Rest();
  EXPECT_EQ(Shown(), "Home");
  EXPECT_EQ(stack().GetScreenCount(), 1);
}

TEST_P(ScreenStack, WaitingScreensHoldBackClosesAndTheBackKey) {
  stack().PopUp("Ask");
  Rest();
  stack().AddWaitSceneCoroutine("Ask");
  app.Type(Key::Escape);
  app.Tap("Ask/Ok");
  app.Run(2);
  // Neither the key nor the button closes the popup while its name is on the waiting list, even
  // after 2 seconds.
  EXPECT_EQ(Shown(), "Home Ask");
  stack().RemoveWaitSceneCoroutine("Ask");
  Rest();
  // No new input was given, so the close that was held back takes place once the entry is removed.
  EXPECT_EQ(Shown(), "Home");

  // Nothing removes this entry, so the close has to wait until it lapses, which must happen within
  // 10.5 seconds.
  stack().AddWaitSceneCoroutine("Forgotten");
  stack().PopUp("Ask");
  Rest();
  app.Tap("Ask/Ok");
  EXPECT_TRUE(app.RunUntil([] { return !stack().IsSceneActive("Ask"); }, 10.5f)) << "a forgotten entry lapses";
}

TEST_P(ScreenStack, WhatAPresentationBeganEndsWithIt) {
  stack().Screen("Town");
  Rest();
  // A Ref, because the last of the ends destroys the screen and the test has to notice it.
  const Ref<TestScreen> town = static_cast<TestScreen*>(stack().GetController("Town"));
  // "destroyed" has to stay last, since Town is not there for a further round.
  const std::vector<std::pair<const char*, std::function<void(RoutineHandle&)>>> ends{
      {"stopped", [](RoutineHandle& run) { run.Stop(); }},
      {"covered", [](RoutineHandle&) { stack().AddScreen("Heroes"); }},
      {"destroyed", [](RoutineHandle&) { stack().Screen("Home"); }}};
  for (const auto& [name, end] : ends) {
    SCOPED_TRACE(name);
    RoutineHandle run = town->Start(town->Present());
    // All three guards must have taken effect, or their end could not be seen.
    ASSERT_TRUE(town->isPresenting && town->object->Find("Shine")->Active() && SceneHold::IsAnyTaken());
    end(run);
    Rest();
    EXPECT_FALSE(SceneHold::IsAnyTaken());
    if (!town) continue;
    EXPECT_FALSE(town->isPresenting || town->object->Find("Shine")->Active());
    // After "covered" Heroes lies in front; closing it brings Town back for the next round.
    if (stack().GetTopSceneName() != "Town") stack().Close();
    Rest();
  }
  EXPECT_FALSE(town);
}

TEST_P(ScreenStack, ChildrenAreKeptAsLongAsTheirParent) {
  stack().Screen("Town");
  Rest();
  // The last argument makes Town the parent of the popup.
  stack().PopUp("Ask", {}, {}, {}, stack().GetController("Town"));
  Rest();
  app.Tap("Ask/Ok");
  // Ask is not kept by its layout, so it is the parent alone that keeps it here.
  EXPECT_TRUE(stack().GetRoot("Ask")) << "closed, not destroyed";
  EXPECT_EQ(Shown(), "Town");
  stack().PopUp("Ask", {}, {}, {}, stack().GetController("Town"));
  Rest();
  ExpectUsable();
  // The second opening used the same child instead of adding another.
  EXPECT_EQ(stack().GetController("Town")->GetChildControllerList().size(), 1u);
  stack().Screen("Home");
  Rest();
  EXPECT_FALSE(stack().GetRoot("Town"));
  EXPECT_FALSE(stack().GetRoot("Ask"));
}

TEST_P(ScreenStack, DestroysWhatIsHiddenOnly) {
  // Home and Heroes become a kept but hidden stack as soon as the next screen is switched to.
  stack().AddScreen("Heroes");
  Rest();
  stack().Screen("KxGameScreen02");
  Rest();
  stack().PreLoadScene("Skills");
  app.Run(0.1f);
  stack().PopUp("Ask");
  Rest();
  // The list names what is spared: Skills is hidden too, but stays.
  stack().DestroyInactiveScenes({"Skills"});
  EXPECT_FALSE(stack().GetRoot("Home"));
  EXPECT_FALSE(stack().GetRoot("Heroes"));
  EXPECT_TRUE(stack().GetRoot("Skills"));
  EXPECT_EQ(Shown(), "KxGameScreen02 Ask");
  stack().Screen("Home");
  Rest();
  // The old stack lost its scenes, so Home must come up alone and not lead to Heroes.
  EXPECT_EQ(Shown(), "Home") << "loaded afresh, without the screens above it";
}

TEST_P(ScreenStack, LoadingLayerGoesWithItsLastShowOrItsTimeOut) {
  int timeOuts = 0;
  Object* layer = app.At("RvLoadingTop");
  const auto count = [&] { ++timeOuts; };
  // Must not be counted against the next show, or the layer would go too early.
  stack().HideLoading();  // a surplus one
  stack().ShowLoading(0.5f, 3, count);
  stack().ShowLoading();
  app.Run(0.2f);
  EXPECT_TRUE(layer->Active());
  EXPECT_GT(layer->Find<Canvas>()->SortingOrder(), 1900);
  app.Picture("RvLoading");
  stack().HideLoading();
  // Two shows and one hide: the layer still belongs to one of them.
  EXPECT_TRUE(layer->Active());
  app.Run(3);
  // 0.2 and 3 seconds are past the 3 given to the first show, yet its time-out no longer acts.
  EXPECT_TRUE(layer->Active()) << "each hide ends the time-out";
  EXPECT_EQ(timeOuts, 0);
  stack().HideLoading();
  stack().ShowLoading(0.5f, 1, count);
  app.Run(2);
  EXPECT_FALSE(layer->Active());
  EXPECT_EQ(timeOuts, 1);
  stack().ShowLoading(0.5f, 1, count);
  stack().HideLoading();
  // The layer went with the hide before. This new show has no time-out of its own and must not
  // inherit the old one, which would have run out during the next 2 seconds.
  stack().ShowLoading();
  app.Run(2);
  EXPECT_TRUE(layer->Active()) << "time-outs end with the layer";
  EXPECT_EQ(timeOuts, 1);

  // Surplus hides of the input blocker don't leave it on for good.
  stack().HideLoading(true);
  stack().HideEmptyShield();
  stack().PopUp("Ask");
  Rest();
  // A tap reaches the button only if the blocker is off.
  ExpectUsable();
}

TEST_P(ScreenStack, CamerasKeepTheirOrderInEveryLayer) {
  Object* scene = app.Show(
      "<Object><Camera name='A' depth='5'/><Camera name='B' depth='1' clear='1'><With is='AudioListener'/></Camera>"
      "<Camera name='C' depth='3'><With is='AudioListener'/></Camera></Object>");
  scene->Add<RvRoot>();
  const auto depths = [&] {
    return std::vector{app.At<Camera>("A")->Depth(), app.At<Camera>("B")->Depth(), app.At<Camera>("C")->Depth()};
  };
  stack().SetCameras(scene, 0.8f);
  // Only the order of the depths 1, 3 and 5 counts, not the gaps: B, C and A become 81, 82 and 83
  // for 0.8, and 1, 2 and 3 for 0.
  EXPECT_EQ(depths(), (std::vector<float>{83, 81, 82}));
  EXPECT_EQ(app.At<Camera>("A")->ClearMode(), Camera::Clear::Depth);
  EXPECT_TRUE(app.At<AudioListener>("B")->Enabled());
  // The scene brings two listeners, and only one may stay enabled.
  EXPECT_FALSE(app.At<AudioListener>("C")->Enabled());
  stack().SetCameras(scene, 0);
  EXPECT_EQ(depths(), (std::vector<float>{3, 1, 2}));
  EXPECT_EQ(app.At<Camera>("A")->ClearMode(), Camera::Clear::Color) << "as it was made";
}

TEST_P(ScreenStack, CanBeBuiltAnewInTheMiddleOfThings) {
  stack().AddScreen("Heroes");
  stack().PopUp("Ask");
  // One step leaves both requests unfinished, so the manager is destroyed in the middle of its
  // work.
  app.Step();
  Object::Destroy(stack().object);
  app.Step();
  Dialogs::ClearSceneAnimWaiter();
  // Must be empty before the next load, as the wait further down would otherwise accept the old
  // manager.
  EXPECT_FALSE(RvSceneManager::Instance());
  Scenes::Load("Manager");
  ASSERT_TRUE(app.RunUntil([] { return RvSceneManager::Instance() && stack().IsSceneActive("Home"); }));
  Rest();
  stack().PopUp("Ask");
  Rest();
  EXPECT_EQ(Shown(), "Home Ask");
  ExpectUsable();
}

TEST_P(ScreenStack, APopupOpensAgainAndAgainWithoutTrace) {
  const auto openAndClose = [&] {
    stack().PopUp("Ask");
    app.RunUntil([] { return !stack().m_IsBusy(); });
    stack().Close();
    app.Step();
  };
  // One round before counting, so that whatever is made on first use and then kept is not taken
  // for a leak.
  openAndClose();
  const auto count = [] {
    int objects = 0;
    // Returning true keeps the walk going over every object, hidden ones included.
    WalkScenes(Search::All, [&](Object*) { return ++objects > 0; });
    return std::pair(objects, Scenes::Count());
  };
  const auto before = count();
  for (int i = 0; i < 20; ++i) openAndClose();
  // Even a single object left per round would add 20.
  EXPECT_EQ(count(), before);
}

TEST_P(ScreenStack, APopupMayBeAskedForAgainBeforeItHasOpened) {
  for (const float later : {0.0f, 0.1f}) {  // while it loads, while it grows
    stack().PopUp("Ask", 1);
    app.Run(later);
    stack().CloseAllPopUp();
    stack().PopUp("Ask", 2);
    Heard();
    Rest();
    // Whatever the first opening still recorded lies before this; the last opening must carry
    // payload 2 and run to its end.
    EXPECT_TRUE(Heard().ends_with("Ask.set:2 Ask.SHOW Ask.focus Ask.show Home.blur "));
    EXPECT_EQ(Shown(), "Home Ask");
    ExpectUsable();
    Rest();
  }
}

TEST_P(ScreenStack, OnePopupMayFollowAnotherFromAnyOfItsLastHooks) {
  for (const char* hook : {"blur", "hide", "disable"}) {
    SCOPED_TRACE(hook);
    TestScreen::onHook = [hook](TestScreen& screen, std::string_view what) {
      // The check of the name matters: Sure goes through the same hooks when it closes and would
      // otherwise ask for itself again.
      if (what == hook && screen.object->Name() == "Ask") stack().PopUp("Sure");
    };
    stack().PopUp("Ask");
    Rest();
    app.Tap("Ask/Ok");
    Rest();
    EXPECT_EQ(Shown(), "Home Sure");
    app.Tap("Sure/Ok");
    // Checked right after the tap, with no step between, so both shields must be free already.
    EXPECT_FALSE(stack().IsShieldActive(0) || stack().IsShieldActive(1));
    Rest();
  }
}

TEST_P(ScreenStack, ManyPopupsStandInOrderBelowWhatCoversThemAll) {
  constexpr int count = 10;
  const auto nameOf = [](int i) { return "Pile" + std::to_string(i); };
  std::map<std::string, std::string> layouts;
  for (int i = 0; i < count; ++i) layouts[nameOf(i)] = PopupOf(nameOf(i));
  // Adds these layouts for this test only; they must be there before the first request.
  const TestScenes pile(app.Home(), layouts);
  for (int i = 0; i < count; ++i) stack().PopUp(nameOf(i));
  ASSERT_TRUE(app.RunUntil([] { return stack().GetPopUpCount() == count; }));
  Rest();
  // The ten popups stand at 101, 201 and so on up to 1001.
  for (int i = 0; i < count; ++i) EXPECT_EQ(OrderOf(nameOf(i)), 101 + 100 * i);
  // Nine taps, each on the foremost, work only if every popup can be reached once the one above it
  // is gone.
  for (int i = count - 1; i > 0; --i) {
    ExpectUsable();
    Rest();
  }
  EXPECT_EQ(Shown(), "Home Pile0");

  // Each opens the next before it closes.
  for (int i = 1; i < 3 * count; ++i) {
    stack().PopUp(nameOf(i % count));
    Rest();
    // For i = 10 this opens Pile0 and then closes Pile9. There are 29 such changes, and at 100
    // more for each the order would pass 1800 unless freed places were used again.
    stack().CheckSceneClose(nameOf((i - 1) % count));
    Rest();
    ASSERT_LT(OrderOf(nameOf(i % count)), 1800);
    ASSERT_EQ(stack().GetPopUpCount(), 1);
  }
  ExpectUsable();
  for (int i = 0; i < 17; ++i) EXPECT_FALSE(stack().IsShieldActive(i));
}

/// Requests in any order and at any time, also from within the screens: in the end there is one screen and its popups,
/// and the player can go on.
TEST_P(ScreenStack, ComesToRestWhateverIsAskedOfIt) {
  // Fixed seeds, one for each time scale, so the same choices are drawn on every run.
  std::mt19937 dice(GetParam() > 0 ? 1 : 2);
  const auto oneOf = [&](std::initializer_list<const char*> names) {
    return std::string(names.begin()[dice() % names.size()]);
  };
  std::string told;  // since the last rest
  // Draws one request, notes its time, who asked and what, and carries it out. All names are drawn
  // first, even if the chosen request needs none, so each request uses the same number of dice.
  const auto ask = [&](const std::string& who) {
    const std::string popup = oneOf({"Ask", "Sure", "Bag", "Message"}), above = oneOf({"Heroes", "Runes", "Guild"}),
                      base = oneOf({"Home", "Town", "KxGameScreen02"});
    // PopUp stands here twice and AddScreen in two forms, so openings are drawn more often than
    // any single way of closing.
    const std::pair<std::string, std::function<void()>> requests[] = {
        {"PopUp " + popup, [&] { stack().PopUp(popup); }},
        {"PopUp " + popup, [&] { stack().PopUp(popup); }},
        {"AddScreen " + above, [&] { stack().AddScreen(above); }},
        {"AddScreen " + above, [&] { stack().AddScreen(above, {}, true); }},
        {"Close", [] { stack().Close(); }},
        {"Close at once", [] { stack().Close(true); }},
        {"CheckSceneClose " + popup, [&] { stack().CheckSceneClose(popup); }},
        {"Screen " + base, [&] { stack().Screen(base); }},
        {"BackToScreen", [] { stack().BackToScreen(); }},
        {"CloseAllPopUp", [] { stack().CloseAllPopUp(); }},
        {"GoHome", [] { stack().GoHome(); }},
        {"Reset", [] { stack().Reset(); }},
        {"DestroyInactiveScenes", [] { stack().DestroyInactiveScenes({}); }},
        {"Escape", [] { stack().OnButtonEscape(); }},
    };
    const auto& [what, request] = requests[dice() % std::size(requests)];
    told += Format("\n{0:F2} {1}: {2}", Clock::RealTime(), who, what);
    request();
  };
  // Stops after the first walk that fails, so its list of requests is the last thing reported.
  for (int walk = 0; walk < 150 && !HasFailure(); ++walk) {
    told.clear();
    // At most four requests per walk come from within hooks. Without a limit they could set off
    // further hooks and requests without end.
    int fromWithin = 4;
    TestScreen::onHook = [&](TestScreen& screen, std::string_view what) {
      // About one hook in six makes a request, as long as some are left.
      if (fromWithin <= 0 || dice() % 6 > 0) return;
      --fromWithin;
      ask(Format("{0}.{1}", screen.object->Name(), what));
    };
    for (auto steps = dice() % 8; steps > 0; --steps) {
      ask("test");
      app.Run(std::array{0.0f, 0.02f, 0.1f, 0.7f}[dice() % 4]);
    }
    // The hook stays set but asks for nothing more, so the stack can come to rest.
    fromWithin = 0;
    // A long row of quiet steps is needed: any busy step, or the waiter still showing, starts the
    // count again.
    for (int quiet = 0; quiet < 60; ++quiet) {
      app.Step();
      if (stack().m_IsBusy() || Dialogs::IsSceneAnimWaiterShowing()) quiet = 0;
    }
    app.Logged("IEAddScreen #2");  // too many screens asked for at once

    SCOPED_TRACE(told + "\nShown: " + Shown());
    EXPECT_FALSE(Dialogs::IsSceneAnimWaiterShowing());
    EXPECT_GT(stack().GetScreenCount(), 0);
    int shown = 0, shields = 0;
    for (const Object* root : stack().SceneRoot()->Children()) {
      if (!root->Active()) continue;
      ++shown;
      // Each active root has to belong to a stack and have finished its motion; anything else is a
      // leftover of a broken-off request.
      EXPECT_TRUE(stack().IsSceneInAnyStack(root->Name()) && root->Find<RvController>()->IsAnimEnded) << root->Name();
      const RvMotion* motion = root->Find<RvMotion>();
      // A motion that was cut short must not leave its part shifted or scaled.
      if (motion) EXPECT_TRUE(motion->object->AnchoredPosition() == Vec2() && motion->object->LocalScale().x == 1);
    }
    for (int i = 0; i < 17; ++i) shields += stack().IsShieldActive(i);
    // One screen and its popups, with exactly one shield for each popup.
    EXPECT_EQ(shown, 1 + stack().GetPopUpCount());
    EXPECT_EQ(shields, stack().GetPopUpCount());
    EXPECT_TRUE(stack().IsSceneActive(stack().GetTopSceneName()));
    // These covers may still be fading when the stack is at rest, so each gets up to a second to
    // go.
    for (const char* cover : {"Shield_17", "Shield_20"})
      EXPECT_TRUE(app.RunUntil([&] { return !app.At(cover)->Active(); }, 1)) << cover;
  }
}
