// How scenes are loaded, shown, hidden, kept and destroyed.
#include <algorithm>
#include <utility>

#include "core/UtilEventManager.h"
#include "core/log/Log.h"
#include "core/log/Trace.h"
#include "engine/assets/Assets.h"
#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/drawing/Rendering.h"
#include "engine/objects/Object.h"
#include "engine/objects/Scenes.h"
#include "ui/overlays/Dialogs.h"
#include "ui/stack/RvApplication.h"
#include "ui/stack/RvMotion.h"
#include "ui/stack/RvSceneManager.h"
#include "ui/stack/RvuGUIHorizontalSlideAnimation.h"
#include "ui/stack/RvuGUIScaleAnimation.h"

/// One scene on its way to being shown.
struct RvSceneManager::Opening {
  std::string sceneName;
  // In units of DEPTH_DISTANCE: 0 for the bottom screen, from 0.31 for the screens above it, 0.8
  // for the menu, and shield index + 1 for popups.
  float layer = 0;
  // Popups leave this at SHOW; the other openings set their own.
  AnimType motion = AnimType::SHOW;
  Value data;
  // They move to the controller once the root exists. Until then they belong to the opening, which
  // is how a message that is dropped after loading can still be answered.
  RvCallBackDelegate onActive, onDeactive;
  Ref<RvController> parentsController;
  // onLoaded runs when the root is active, before the scene gets its payload. onAnimEnded runs
  // last, and only if the opening is still wanted.
  NoParamCallback onLoaded, onAnimEnded;
  /// Requests that act at once may take back an opening that is still under way: then it is cleaned up instead of
  /// shown.
  std::function<bool()> isWanted = [] { return true; };
  NoParamCallback onDropped;  // also when the scene can't be loaded
};

namespace {
// OpenScreen treats it apart: a second request is dropped instead of beginning it anew, and its
// arrival doesn't hide the stack before it.
constexpr const char* battleScene = "KxGamePlay02";
constexpr double longestMotion = 8;  // seconds, for those that tell their end themselves

/// A fault in a screen's own code ends that step of the screen, never the opening or closing around it.
template <class Step>
void Guarded(const std::string& sceneName, const char* what, Step step) {
  try {
    step();
  } catch (...) {
    // The exception is logged and swallowed, so the shields, waiters and busy marks set around the
    // step are still taken back.
    Log::CurrentException(sceneName + ": " + what);
  }
}
void Run(const std::string& sceneName, const char* what, const NoParamCallback& call) {
  if (call) Guarded(sceneName, what, call);
}

void PutInPlace(const RvMotion* motion) {
  // Undoes the far position from BringAnimationToVeryFar and whatever place or scale a motion
  // broke off at.
  motion->object->SetAnchoredPosition({});
  motion->object->SetLocalScale(1);
}

void TellLoaded(RvController* controller, const std::string& sceneName, const char* operation, const char* openType) {
  if (controller)
    Guarded(sceneName, "OnLoaded", [&] { controller->OnLoaded(sceneName, openType); });
  else
    UtilFunction::LogWarning(Format("*** Warning RvSceneManager::{0} OnLoaded, curSn={1}", operation, sceneName));
}
}  // namespace

// --- Screen switch

std::shared_ptr<RvSceneManager::Stack> RvSceneManager::FindStack(const std::string& sceneName) const {
  // The current stack is asked by itself because the one the manager begins with isn't entered in
  // m_DictScreen.
  if (std::ranges::count(*m_CurrentStackScreen, sceneName)) return m_CurrentStackScreen;
  for (const auto& [key, stack] : m_DictScreen)
    if (std::ranges::count(*stack, sceneName)) return stack;
  return nullptr;
}

/// Of a screen in that stack, or on its way there.
float RvSceneManager::LayerOf(const Stack& stack, const std::string& sceneName) {
  // The bottom gets 0, the next ones 0.31, 0.32 and so on. For a scene that isn't in the stack
  // yet, the search ends at its size, which is the place it will take: on a stack of one that
  // gives 0.31.
  const auto place = std::ranges::find(stack, sceneName) - stack.begin();
  return place == 0 ? 0 : static_cast<float>(place) / DEPTH_DISTANCE + 0.3f;
}

/// Ends the screens above that one. Only the foremost is shown, and closes; those between are just gone.
void RvSceneManager::CutAbove(const std::shared_ptr<Stack>& stack, const std::string& sceneName, bool imme) {
  // The scene must be in the stack, or the loop below would empty it and go on. From A, B, C, D
  // back to A: D is taken off, C and B are destroyed or cached, then D closes.
  if (stack->back() == sceneName) return;
  const std::string top = stack->back();
  stack->pop_back();
  while (stack->back() != sceneName) {
    const std::string between = stack->back();
    stack->pop_back();
    DestroyOrCache(GetRoot(between), GetController(between));
  }
  // The stack is already cut here, so the hooks that CmClose runs find it as it will be. In a
  // hidden stack nothing is on show, and the top goes the way of the others.
  if (stack == m_CurrentStackScreen)
    CmClose(top, imme, {}, false);
  else
    DestroyOrCache(GetRoot(top), GetController(top));
}

/// A screen of the current stack was asked for: it comes to the front and is opened anew, as after a close.
void RvSceneManager::ComeBackTo(const std::string& sceneName, Value data, RvCallBackDelegate onActive,
                                RvCallBackDelegate onDeactive) {
  CloseAllPopUp();
  const std::shared_ptr<Stack> stack = m_CurrentStackScreen;
  if (!std::ranges::count(*stack, sceneName))  // a popup's last hook has led elsewhere
    return OpenScreen(sceneName, std::move(data), std::move(onActive), std::move(onDeactive));

  // Both are read before the stack is cut. In A, B, C, a return to B plays the hide and the show
  // back together; a return to A skips B, so both happen without motion.
  const bool isFrontmost = stack->back() == sceneName,
             isNextBelow = stack->size() > 1 && *(stack->end() - 2) == sceneName;
  const char* const openType = stack->front() == sceneName ? "OpenScreen" : "OpenScreenAdd";
  Opening opening;
  opening.sceneName = sceneName;
  // The place is the same before and after the cut, since only what lies above the scene is
  // removed.
  opening.layer = LayerOf(*stack, sceneName);
  opening.motion = isNextBelow ? AnimType::SHOW_BACK : AnimType::NO_ANIM;
  opening.data = std::move(data);
  opening.onActive = std::move(onActive);
  opening.onDeactive = std::move(onDeactive);
  opening.onLoaded = [=, this] { TellLoaded(GetController(sceneName), sceneName, "ComeBackTo()", openType); };
  // Another switch, or a close that takes the scene off this stack, takes the opening back.
  opening.isWanted = [=, this] { return m_CurrentStackScreen == stack && std::ranges::count(*stack, sceneName) > 0; };
  // The scene is closed but not destroyed, so that the opening finds its root and needs no load.
  // The close also gives the first opener his onDeactive before the new callbacks replace it.
  if (isFrontmost)
    CmClose(sceneName, true, {}, true);
  else
    CutAbove(stack, sceneName, !isNextBelow);
  // Set after the close, which may have removed the mark of this same scene.
  AddBusySceneCoroutine(sceneName, true);
  CmOpen(std::move(opening));
}

void RvSceneManager::OpenScreen(const std::string& sceneName, Value data, RvCallBackDelegate onActive,
                                RvCallBackDelegate onDeactive) {
  // Three cases: a scene in the current stack comes back through ComeBackTo; one in a hidden stack
  // brings that stack forward; an unknown one begins a stack of its own. The last two load the
  // empty scene first and go on in the callback of Clear.
  const std::shared_ptr<Stack> previous = m_CurrentStackScreen;
  std::shared_ptr<Stack> stack = FindStack(sceneName);
  if (stack == previous && sceneName == battleScene) {
    // Two answers may ask for it at once, but a battle begins only once: the next needs a scene of its own.
    if (!FindOpening(sceneName)) RemoveBusySceneCoroutine(sceneName);
    return;
  }
  if (stack == previous) return ComeBackTo(sceneName, std::move(data), std::move(onActive), std::move(onDeactive));
  AddBusySceneCoroutine(sceneName, true);
  // The key is the bottom screen. A stack that HideAll has emptied is still under its key, but
  // FindStack doesn't find the name in it, so a new one takes its place.
  if (!stack)
    m_DictScreen[sceneName] = stack = std::make_shared<Stack>(Stack{sceneName});
  else if (stack->front() != sceneName)
    CutAbove(stack, sceneName, true);
  // Must come before HideAll, which refuses to hide the current stack.
  m_CurrentStackScreen = stack;
  UtilFunction::DebugOpenSceneName = sceneName;
  onScreenStartChange(sceneName);
  if (m_ClearOnLoad) HideAll(previous);

  const auto opening = std::make_shared<Opening>();
  opening->sceneName = sceneName;
  opening->isWanted = [=, this] { return m_CurrentStackScreen == stack && !stack->empty(); };
  // Entered before Clear and not only at the load, so that the scene counts as being opened
  // meanwhile and DestroyScenesFrom leaves it alone.
  openings_.push_back(opening);
  // The bottom screen was asked for while others stand on it: with A, B in the stack and A asked
  // for, B appears again. It was opened before, so it gets no payload and no callbacks from this
  // request.
  if (stack->back() != sceneName) {
    return Clear([=, this] {
      if (!m_ClearOnLoad) HideAll(previous);
      if (opening->isWanted()) ShowAgain(stack->back());
      // A was asked for but B is shown, so whoever waits for A is told.
      TellNotShown(sceneName);
      ForgetOpening(opening);
    });
  }

  opening->layer = LayerOf(*stack, sceneName);
  opening->motion = AnimType::NO_ANIM;
  opening->data = std::move(data);
  opening->onActive = std::move(onActive);
  opening->onDeactive = std::move(onDeactive);
  opening->onLoaded = [=, this] { TellLoaded(GetController(sceneName), sceneName, "OpenScreen() #2", "OpenScreen"); };
  // The previous stack is hidden only now, when the new screen stands, unless m_ClearOnLoad had it
  // hidden before the load.
  opening->onAnimEnded = [=, this] {
    if (sceneName != battleScene && !m_ClearOnLoad) HideAll(previous);
  };
  // onAnimEnded won't run for a dropped opening. If another switch has taken over, the previous
  // stack is therefore hidden here; HideAll leaves it alone if it is the current one again.
  opening->onDropped = [=, this] {
    std::erase(*stack, sceneName);
    if (m_CurrentStackScreen != stack) return HideAll(previous);
    // The scene could not be loaded: the player stays where he was.
    m_CurrentStackScreen = previous;
    // Only with m_ClearOnLoad was its top hidden before the load, so only then must it be shown
    // again.
    if (m_ClearOnLoad && !previous->empty()) ActiveAScene(previous->back());
  };
  Clear([=, this] { LoadOrActive(opening); });
}

/// The top of a stack that comes back as it was left.
void RvSceneManager::ShowAgain(const std::string& sceneName) {
  // The root is activated first because GetMotion looks at active objects only.
  if (RvMotion* motion = GetMotion(ActiveAScene(sceneName))) {
    Guarded(sceneName, "Reset", [&] { motion->Reset(AnimType::NO_ANIM); });
    PutInPlace(motion);
  }
  RvController* controller = GetController(sceneName);
  if (!controller) return;
  controller->IsAnimEnded = true;  // no motion plays: else it would ignore the back key from now on
  Guarded(sceneName, "OnFocus", [&] { controller->OnFocus(true); });
  Guarded(sceneName, "OnShow", [&] { controller->OnShow(); });
  onSceneFocus(sceneName);
}

/// Loads the empty scene in place of all others: what was not kept is gone.
void RvSceneManager::Clear(std::function<void()> then) {
  // Success and failure share one continuation: the switch goes on even if the empty scene can't
  // be loaded. The shared pointer lets both callbacks hold it.
  const auto next = std::make_shared<std::function<void()>>(std::move(then));
  RvApplication::LoadLevel(m_EmptySceneName, false, false, [next](Object*) { (*next)(); }, [next] { (*next)(); });
}

void RvSceneManager::HideAll(const std::shared_ptr<Stack>& stack) {
  if (stack == m_CurrentStackScreen) return;  // the player has come back to it meanwhile
  CloseAllPopUp();
  if (stack->empty()) return;
  const std::string bottom = stack->front();
  const RvController* controller = GetController(bottom);
  // The bottom screen decides for the whole stack. One without a controller counts as cached.
  const bool isKept = !IsNotAdditive(bottom) && (!controller || controller->IsCache);
  // Only hidden here, not destroyed, since the lines below decide that for the whole stack.
  CmClose(stack->back(), true, {}, true);
  if (isKept && m_KeepsStacks) return;
  if (isKept && bottom == m_HomeSceneName) {
    // For home, A, B this destroys B and A and leaves home. The name is copied because the call
    // removes the very element it would refer to.
    if (stack->size() > 1) DestroyScenesFrom(std::string((*stack)[1]));
    return;
  }
  DestroyScenesFrom(bottom);
  // DestroyScenesFrom returns early when the bottom's root is gone; the names must leave the stack
  // then too.
  stack->clear();
}

// --- Other openings

void RvSceneManager::OpenScreenAdd(const std::string& sceneName, Value data, bool imme, RvCallBackDelegate onActive,
                                   RvCallBackDelegate onDeactive) {
  if (std::ranges::count(m_StackPopUp, sceneName)) CloseAllPopUp();
  if (const std::shared_ptr<Stack> known = FindStack(sceneName)) {
    // Without this cut, OpenScreen would show the top of that stack as it was left, and the
    // payload would not reach the scene that was asked for. In the current stack ComeBackTo does
    // the cutting.
    if (known != m_CurrentStackScreen) CutAbove(known, sceneName, true);
    return OpenScreen(sceneName, std::move(data), std::move(onActive), std::move(onDeactive));
  }
  if (m_CurrentStackScreen->empty())  // the last screen has just been closed: back leads home from this one
    return OpenScreen(sceneName, std::move(data), std::move(onActive), std::move(onDeactive));

  const std::shared_ptr<Stack> stack = m_CurrentStackScreen;
  const std::string preSn = stack->back();
  Trace("RvSceneManager::OpenScreenAdd() #1, curSn={0}, preSn={1}, imme={2}", sceneName, preSn, imme);
  UtilFunction::DebugOpenSceneName = sceneName;
  Opening opening;
  opening.sceneName = sceneName;
  opening.layer = LayerOf(*stack, sceneName);
  opening.motion = imme ? AnimType::NO_ANIM : AnimType::SHOW;
  opening.data = std::move(data);
  opening.onActive = std::move(onActive);
  opening.onDeactive = std::move(onDeactive);
  // The screen beneath loses focus and hides only once the new one is loaded, so it stays visible
  // during the load and needs no repair if the load fails.
  opening.onLoaded = [=, this] {
    TellLoaded(GetController(sceneName), sceneName, "OpenScreenAdd() #2", "OpenScreenAdd");
    RvController* before = GetController(preSn);
    Dialogs::ShowSceneAnimWaiter(true, preSn, false, before ? before->object : nullptr);
    if (before) Guarded(preSn, "OnFocus", [&] { before->OnFocus(false); });
    // A snapshot to recognise a return: if the screen is shown again during its hide motion, the
    // count has risen from, say, 3 to 4 and the end of the motion leaves it active.
    const int shown = timesShown_[preSn];
    Start(IEPlayAnimation(preSn, false, imme ? AnimType::NO_ANIM : AnimType::HIDE_BACK, [=, this] {
      Dialogs::ShowSceneAnimWaiter(false, preSn, false, nullptr);
      if (shown == timesShown_[preSn]) DeactiveAScene(preSn);
    }));
  };
  // The new screen joins the stack only when it stands. Until then the one beneath is still its
  // top, so a dropped opening has nothing to take back there.
  opening.onAnimEnded = [=] { stack->push_back(sceneName); };
  opening.isWanted = [=, this] { return m_CurrentStackScreen == stack; };
  CmOpen(std::move(opening));
}

void RvSceneManager::OpenPopUp(const std::string& sceneName, Value data, RvCallBackDelegate onActive,
                               RvCallBackDelegate onDeactive, RvController* parent) {
  if (std::ranges::count(*m_CurrentStackScreen, sceneName))  // some are shown either way
    return ComeBackTo(sceneName, std::move(data), std::move(onActive), std::move(onDeactive));
  while (std::ranges::count(m_StackPopUp, sceneName)) ClosePopUp();
  AddBusySceneCoroutine(sceneName, true);  // that close has taken the mark away
  UtilFunction::StampKeyEscapeTime();
  const Stack& below = m_StackPopUp.empty() ? *m_CurrentStackScreen : m_StackPopUp;
  // Taken before the new name is pushed, or it would be the popup itself. It is a Ref because that
  // scene may be gone by the time the popup stands.
  const Ref<RvController> before = below.empty() ? nullptr : GetController(below.back());
  // Before the push: ShieldOn recognises stale owners by their absence from the stack, and an old
  // entry of this name would otherwise survive.
  const int shield = ShieldOn(before ? GetPopUpCount() : 0, sceneName);
  m_StackPopUp.push_back(sceneName);
  UtilFunction::DebugOpenSceneName = sceneName;
  Trace("RvSceneManager::OpenPopUp() #1, sceneName={0}", sceneName);

  Opening opening;
  opening.sceneName = sceneName;
  opening.layer = static_cast<float>(shield + 1);
  opening.data = std::move(data);
  opening.onActive = std::move(onActive);
  opening.onDeactive = std::move(onDeactive);
  opening.parentsController = parent;
  opening.onLoaded = [=, this] { TellLoaded(GetController(sceneName), sceneName, "OpenPopUp() #3", "OpenPopUp"); };
  // The scene beneath stays visible and loses only its focus, once the popup is in place.
  opening.onAnimEnded = [=] {
    if (before) before->OnFocus(false);
  };
  opening.isWanted = [=, this] { return std::ranges::count(m_StackPopUp, sceneName) > 0; };
  // A popup is in the stack and has its shield before it is loaded. If it isn't shown, both must
  // go, or the stack would have a top without a scene and the screen would stay darkened.
  opening.onDropped = [=, this] {
    std::erase(m_StackPopUp, sceneName);
    ShieldOff(sceneName);
  };
  CmOpen(std::move(opening));
}

void RvSceneManager::OpenMenu(const std::string& sceneName, RvCallBackDelegate onActive,
                              RvCallBackDelegate onDeactive) {
  Opening opening;
  opening.sceneName = sceneName;
  // Depths from 81: above the screens, which begin at 32 from the second on, and below the first
  // popup at 101.
  opening.layer = 0.8f;
  opening.motion = AnimType::NO_ANIM;
  opening.onActive = std::move(onActive);
  opening.onDeactive = std::move(onDeactive);
  // Before the layers are set and the motion starts, so that GetMenu already answers in the
  // controller's OnSet.
  opening.onLoaded = [=, this] { m_Menu = GetRoot(sceneName); };
  CmOpen(std::move(opening));
}

// --- The common road of an opening

const RvSceneManager::Opening* RvSceneManager::FindOpening(const std::string& sceneName) const {
  // Several openings may bear one name, such as one taken back whose load still runs and its
  // successor; this gives the oldest.
  const auto found = std::ranges::find(openings_, sceneName, &Opening::sceneName);
  return found == openings_.end() ? nullptr : found->get();
}

void RvSceneManager::CmOpen(Opening opening) {
  // Shared, because load callbacks and routines hold it until the last of them is done, also after
  // it has left openings_.
  const auto o = std::make_shared<Opening>(std::move(opening));
  openings_.push_back(o);
  LoadOrActive(o);
}

void RvSceneManager::LoadOrActive(const std::shared_ptr<Opening>& o) {
  // Asked here and again after the load, since a close or a switch may come in between. From here
  // there are three roads: a cached root is shown at once, a load under way is awaited, otherwise
  // the scene is loaded.
  if (!o->isWanted()) return DropOpening(o);
  if (GetRoot(o->sceneName)) {
    SetActiveDeactiveCallback(o->sceneName, std::move(o->onActive), std::move(o->onDeactive), o->parentsController);
    ActiveAScene(o->sceneName);
    return ShowOpened(o);
  }
  if (RvApplication::IsLoading(o->sceneName)) {
    Start(IEOpenAfterLoad(o));
    return;
  }
  // A scene that destroyed itself left its name behind.
  if (m_DictAllScene.Remove(o->sceneName)) RvApplication::OnUnloaded(o->sceneName);

  RvApplication::LoadLevel(
      o->sceneName, m_IsLoadAsync, !IsNotAdditive(o->sceneName),
      [this, o](Object* root) {
        // Moves the moving part out of view, so that it doesn't flash at its final place before
        // its motion begins. IEPlayAnimation brings it back.
        BringAnimationToVeryFar(root);
        TakeRoot(o->sceneName, root);
        if (!o->isWanted()) {
          // Read before the root is destroyed, as the controller goes with it.
          const RvController* controller = GetController(o->sceneName);
          const bool isMessage = controller && controller->IsMessage;
          DestroyScene(root);
          DropOpening(o);
          // Whoever tells or asks something goes on when it has closed, and nobody opens it a second time.
          if (isMessage && o->onDeactive) Guarded(o->sceneName, "OnDeactive", [&] { o->onDeactive(nullptr); });
          return;
        }
        // Before the activation, because ActiveAScene is what calls onActive.
        SetActiveDeactiveCallback(o->sceneName, std::move(o->onActive), std::move(o->onDeactive), o->parentsController);
        ActiveAScene(o->sceneName);
        OnSceneLoad(root);
        ShowOpened(o);
      },
      [this, o] { DropOpening(o); });
}

/// Somebody else has just asked for that scene: beforehand, or in an opening that was taken back.
Routine RvSceneManager::IEOpenAfterLoad(std::shared_ptr<Opening> o) {
  while (RvApplication::IsLoading(o->sceneName)) co_await EndOfFrame();
  // Starts over instead of showing directly: the opening may be unwanted by now, and if the other
  // load failed this one tries its own.
  LoadOrActive(o);
}

void RvSceneManager::ShowOpened(const std::shared_ptr<Opening>& o) {
  // Order of the hooks: onActive has already run; here follow OnLoaded and OnSet, after the motion
  // OnAnimEnded, and from FinishOpening OnFocus and OnShow. OnSet gets the payload before the
  // first frame of the motion.
  const std::string& name = o->sceneName;
  Run(name, "onLoaded", o->onLoaded);
  Object* root = GetRoot(name);
  SetCameras(root, o->layer);
  SetCanvases(root, o->layer);
  SetPosition(root);
  Lighting::SetAmbient({1, 1, 1, 1});
  RvController* controller = GetController(name);
  if (controller) Guarded(name, "OnSet", [&] { controller->OnSet(o->data); });
  // The opening lives until the motion ends; the payload is let go now.
  o->data = {};
  // FinishOpening takes it back, whether or not the scene is still wanted by then.
  ShowEmptyShield();
  Dialogs::ShowSceneAnimWaiter(true, name, true, controller ? controller->object : nullptr);
  Start(IEPlayAnimation(name, true, o->motion, [this, o] { FinishOpening(o); }));
}

void RvSceneManager::FinishOpening(const std::shared_ptr<Opening>& o) {
  const std::string& name = o->sceneName;
  Dialogs::ShowSceneAnimWaiter(false, name, true, nullptr);
  // Wanted is asked here and once more below, because OnFocus and OnShow may themselves close the
  // scene or lead elsewhere.
  if (o->isWanted() && IsSceneActive(name)) {
    if (const Ref<RvController> controller = GetController(name)) {
      Guarded(name, "OnFocus", [&] { controller->OnFocus(true); });
      Guarded(name, "OnShow", [&] { controller->OnShow(); });
    }
    onSceneFocus(name);
  }
  // Before the branch below, so that the count is balanced on both ways out.
  HideEmptyShield();
  if (!o->isWanted()) {  // since the hooks above at the latest
    if (IsSceneActive(name)) CmClose(name, true, {}, false);
    return DropOpening(o);
  }
  // Before the busy mark goes, so that a request waiting for it finds an added screen already in
  // the stack.
  Run(name, "onAnimEnded", o->onAnimEnded);
  ForgetOpening(o);
}

void RvSceneManager::DropOpening(const std::shared_ptr<Opening>& o) {
  Log::Warning("This scene was asked for, but isn't shown: " + o->sceneName);
  // onDropped puts the stacks right first; only then are others told and the busy mark released,
  // so that whoever goes on finds the state restored.
  Run(o->sceneName, "onDropped", o->onDropped);
  TellNotShown(o->sceneName);
  ForgetOpening(o);
}

void RvSceneManager::ForgetOpening(const std::shared_ptr<Opening>& o) {
  std::erase(openings_, o);
  // Another opening of the same name keeps the mark until it ends too.
  if (!FindOpening(o->sceneName)) RemoveBusySceneCoroutine(o->sceneName);
}

/// Whoever covers the game until that scene is shown would wait in vain.
void RvSceneManager::TellNotShown(const std::string& sceneName) {
  if (UtilEventManager* hub = UtilEventManager::Instance()) hub->hitCheckSceneLoad(sceneName);
}

void RvSceneManager::PreLoadScene(const std::string& sceneName, RvCallBackDelegate onLoadScene) {
  // The root is registered and then hidden, without an entry in openings_ or a stack. A later
  // opening finds it in LoadOrActive and shows it without loading.
  RvApplication::LoadLevel(sceneName, m_IsLoadAsync, !IsNotAdditive(sceneName), [=, this](Object* root) {
    TakeRoot(sceneName, root);
    root->SetActive(false);
    OnSceneLoad(root);
    RvController* controller = GetController(sceneName);
    if (onLoadScene && controller) onLoadScene(controller);
  });
}

void RvSceneManager::TakeRoot(const std::string& sceneName, Object* root) {
  m_DictAllScene.Set(sceneName, root);
  root->SetParent(m_Scenes);
}

// --- Activation

void RvSceneManager::SetActiveDeactiveCallback(const std::string& sceneName, RvCallBackDelegate onActive,
                                               RvCallBackDelegate onDeactive, RvController* parentsController) {
  RvController* controller = GetController(sceneName);
  if (!controller) return;
  // Replaces the callbacks of an earlier opening, so the onDeactive of that one must have run by
  // now. A scene with a parent isn't destroyed by its own close, see DestroyOrCache.
  controller->OnActive = std::move(onActive);
  controller->OnDeactive = std::move(onDeactive);
  controller->SetParentController(parentsController);
}

Object* RvSceneManager::ActiveAScene(const std::string& sceneName) {
  // onActive is taken out of the controller before it is called, so it runs once: when the scene
  // is uncovered later, nothing is left to call. It runs while a hidden root is still inactive.
  const Ref<RvController> controller = GetController(sceneName);
  if (controller)
    if (const RvCallBackDelegate call = std::exchange(controller->OnActive, nullptr))
      Guarded(sceneName, "OnActive", [&] { call(controller); });
  // Hide motions under way compare this with their snapshot and then leave the scene alone.
  ++timesShown_[sceneName];
  Object* root = GetRoot(sceneName);
  if (root) root->SetActive(true);
  return root;
}

Object* RvSceneManager::DeactiveAScene(const std::string& sceneName) {
  // Here too the callback is taken out first and runs once, while the root is still shown. The
  // root is looked up afterwards, since the callback may have changed what stands.
  const Ref<RvController> controller = GetController(sceneName);
  if (controller)
    if (const RvCallBackDelegate call = std::exchange(controller->OnDeactive, nullptr))
      Guarded(sceneName, "OnDeactive", [&] { call(controller); });
  Object* root = GetRoot(sceneName);
  if (root) root->SetActive(false);
  return root;
}

// --- Closing

void RvSceneManager::CmClose(const std::string& sceneName, bool imme, NoParamCallback onAnimEnded,
                             bool forceDontDestroy) {
  // Leaves the stacks alone: callers take the name off, or keep it there when the scene is to
  // stay. Root and controller are held as Refs because the scene may be destroyed before its
  // motion ends.
  const Ref<Object> root = GetRoot(sceneName);
  const Ref<RvController> controller = GetController(sceneName);
  const int shown = timesShown_[sceneName];
  ShowEmptyShield();
  Dialogs::ShowSceneAnimWaiter(true, sceneName, false, controller ? controller->object : nullptr);
  // Before the hooks: what they open waits until this scene is gone.
  AddBusySceneCoroutine(sceneName, FindOpening(sceneName) != nullptr);
  if (controller) {
    Guarded(sceneName, "OnFocus", [&] { controller->OnFocus(false); });
    Guarded(sceneName, "OnHide", [&] { controller->OnHide(); });
  }
  Start(IEPlayAnimation(sceneName, false, imme ? AnimType::NO_ANIM : AnimType::HIDE, [=, this] {
    Dialogs::ShowSceneAnimWaiter(false, sceneName, false, nullptr);
    // False when the scene was shown again during its hide motion: it then stays active, and only
    // the shield, the busy mark and the callback are dealt with.
    if (shown == timesShown_[sceneName]) {
      DeactiveAScene(sceneName);
      if (!forceDontDestroy) DestroyOrCache(root, controller);
    }
    HideEmptyShield();
    // If the scene is being opened anew, the mark belongs to that opening and ForgetOpening
    // removes it.
    if (!FindOpening(sceneName)) RemoveBusySceneCoroutine(sceneName);
    Run(sceneName, "the callback of its close", onAnimEnded);
  }));
}

void RvSceneManager::CloseAny(bool imme, NoParamCallback callback) {
  // Popups go first. A last screen isn't closed from here: at a count of 1 or less nothing happens
  // and the callback isn't run.
  if (!m_StackPopUp.empty())
    ClosePopUp();
  else if (GetScreenCount() > 1)
    CloseScreen("", imme, std::move(callback));
}

void RvSceneManager::ClosePopUp(std::string sceneName) {
  // Without a name the top is taken off before CmClose, so hooks don't find it any more. With a
  // name the stack isn't touched.
  if (sceneName.empty()) {
    if (m_StackPopUp.empty()) return;
    sceneName = m_StackPopUp.back();
    m_StackPopUp.pop_back();
  }
  UtilFunction::DebugOpenSceneName.clear();
  // Popups close without a hide motion; the shield goes off after the scene has been deactivated.
  CmClose(sceneName, true, [=, this] { ShieldOff(sceneName); }, false);
}

void RvSceneManager::CloseAllPopUp() {
  Dialogs::ShowSceneAnimWaiter(true, "CloseAllPopUp", false, nullptr);
  while (!m_StackPopUp.empty()) ClosePopUp();
  Dialogs::ShowSceneAnimWaiter(false, "CloseAllPopUp", false, nullptr);
}

void RvSceneManager::CloseScreen(std::string sceneName, bool imme, NoParamCallback callback) {
  if (sceneName.empty()) {
    if (m_CurrentStackScreen->empty()) return;
    sceneName = m_CurrentStackScreen->back();
    m_CurrentStackScreen->pop_back();
  }
  // Read after the pop: from A, B the closing screen is B and this is A.
  const std::string preSn = m_CurrentStackScreen->empty() ? std::string() : m_CurrentStackScreen->back();
  UtilFunction::DebugOpenSceneName = preSn;
  CmClose(sceneName, imme, std::move(callback), false);
  UtilFunction::Log(Format("RvSceneManager::CloseScreen() {0}, curSn={1}, preSn={2}, imme={3}",
                           preSn.empty() ? "#2 IsNullOrEmpty" : "#1", sceneName, preSn, imme));
  if (preSn.empty()) return;

  // Activated now and not after the hide, so that both motions run side by side. This screen was
  // only covered: it gets OnFocus, but no new payload and no OnShow.
  Dialogs::ShowSceneAnimWaiter(true, preSn, true, ActiveAScene(preSn));
  Start(IEPlayAnimation(preSn, true, imme ? AnimType::NO_ANIM : AnimType::SHOW_BACK, [=, this] {
    Dialogs::ShowSceneAnimWaiter(false, preSn, true, nullptr);
    // It may have been closed itself while its motion played.
    if (!IsSceneActive(preSn)) return;
    if (RvController* controller = GetController(preSn)) Guarded(preSn, "OnFocus", [&] { controller->OnFocus(true); });
    onSceneFocus(preSn);
  }));
}

// --- Destruction

bool RvSceneManager::IsNotAdditive(const std::string& sceneName) const {
  return !m_IsAllAdditive && std::ranges::count(m_NotAdditiveSceneList, sceneName);
}

void RvSceneManager::DestroyOrCache(Object* root, RvController* controller) {
  // A scene with a parent controller stays until DestroyChildScene takes it along with the parent.
  if (!root || (controller && controller->ParentController())) return;
  // One without a controller stays cached unless its name is on the list of non-additive scenes.
  if ((controller && !controller->IsCache) || IsNotAdditive(root->Name())) DestroyScene(root);
}

void RvSceneManager::DestroyScene(const std::string& sceneName) {
  if (Object* root = GetRoot(sceneName)) DestroyScene(root);
}

void RvSceneManager::DestroyScene(Object* root) {
  // First, while the root is still whole and registered. The key is the root's name, which must be
  // that of the scene.
  OnSceneUnload(root);
  m_DictAllScene.Remove(root->Name());
  RvApplication::OnUnloaded(root);
  DestroyChildScene(root);
  Object::Destroy(root);
}

void RvSceneManager::DestroyChildScene(Object* root) {
  RvController* controller = root->Get<RvController>();
  if (!controller) return;
  // The list is emptied into a copy, so destroying the children can't change what this loop walks
  // over. Each child takes along what stands on it in a hidden stack; one that is in use is
  // refused.
  for (const Ref<RvController>& child : std::exchange(controller->GetChildControllerList(), {}))
    if (child) DestroyScenesFrom(child->object->Name());
}

void RvSceneManager::DestroyScenesFrom(const std::string& sceneName) {
  // Refuses whatever is in use: open popups, scenes on their way to being shown and the whole
  // current stack. A scene in no stack, such as a preloaded one, is simply destroyed at the end.
  if (!GetRoot(sceneName)) return Log::Warning("No exist scene to destroy: " + sceneName);
  if (std::ranges::count(m_StackPopUp, sceneName)) return Log::Warning("This pop up is active now: " + sceneName);
  const Opening* opening = FindOpening(sceneName);
  if (opening && opening->isWanted())
    return Log::Warning("Can't destroy this scene. It's in an active stack: " + sceneName);
  for (const auto& [key, entry] : m_DictScreen) {
    const std::shared_ptr<Stack> stack = entry;
    if (!std::ranges::count(*stack, sceneName)) continue;
    if (stack == m_CurrentStackScreen)
      return Log::Warning("Can't destroy this scene. It's in an active stack: " + sceneName);
    // Takes the top off until the named scene has gone too: in a hidden stack A, B, C, a call for
    // B destroys C and B and leaves A.
    for (bool isLast = false; !isLast;) {
      const std::string top = stack->back();
      stack->pop_back();
      isLast = top == sceneName;
      DestroyScene(top);
    }
    return;
  }
  DestroyScene(sceneName);
}

void RvSceneManager::DestroyInactiveScenes(const std::vector<std::string>& exceptList) {
  const auto isExcepted = [&](const std::string& name) { return std::ranges::count(exceptList, name) > 0; };
  // The names are gathered first because destroying changes the maps. Stacks go from their bottom
  // up, then what is left over. If A is excepted in a hidden stack A, B, the first pass skips it
  // and the second destroys B alone. What is in use is refused by DestroyScenesFrom.
  Stack names;
  for (const auto& [key, stack] : m_DictScreen)
    if (!isExcepted(key) && !stack->empty()) names.push_back(key);
  for (const std::string& name : names) DestroyScenesFrom(name);
  names.clear();
  for (const auto& [name, root] : m_DictAllScene)
    if (!isExcepted(name)) names.push_back(name);
  for (const std::string& name : names) DestroyScenesFrom(name);
}

// --- Motions

const char* NameOf(AnimType animType) {
  // Indexed by the value of the enum, so the order must be that of its declaration.
  constexpr const char* names[] = {"NO_ANIM", "SHOW", "SHOW_BACK", "HIDE", "HIDE_BACK"};
  return names[static_cast<int>(animType)];
}

RvMotion* RvSceneManager::GetMotion(const Object* root) const {
  // With both kinds switched off no motion counts, of whatever type. Otherwise the first enabled
  // one that isn't of a switched-off kind is used.
  if (!root || (!Is_RvuGUIHorizontalSlideAnimation && !Is_RvuGUIScaleAnimation)) return nullptr;
  for (RvMotion* motion : root->FindAll<RvMotion>(Search::ActiveOnly)) {
    if (!motion->Enabled()) continue;
    if (!Is_RvuGUIHorizontalSlideAnimation && dynamic_cast<RvuGUIHorizontalSlideAnimation*>(motion)) continue;
    if (!Is_RvuGUIScaleAnimation && dynamic_cast<RvuGUIScaleAnimation*>(motion)) continue;
    return motion;
  }
  return nullptr;
}

void RvSceneManager::BringAnimationToVeryFar(const Object* root) const {
  if (const RvMotion* motion = GetMotion(root)) motion->object->SetAnchoredPosition({99999, 0});
}

Routine RvSceneManager::IEPlayAnimation(std::string sceneName, bool isActive, AnimType animType,
                                        NoParamCallback callback) {
  // Runs the callback at the end in each case: with motion, without, and when the motion fails or
  // vanishes. With NO_ANIM it contains no wait at all. The name is a copy because the routine may
  // outlive the caller's string.
  const Ref<Object> root = GetRoot(sceneName);
  const Ref<RvMotion> motion = GetMotion(root);
  if (motion) Guarded(sceneName, "Reset", [&] { motion->Reset(animType); });
  if (motion && animType != AnimType::NO_ANIM) {
    do {  // pictures that the screen was given just now come before it does
      co_await EndOfFrame();
    } while (isActive && Texture::AnyOnItsWay());
    // Stays 0 if the motion is gone or its start fails; Pause then takes a single frame and the
    // scene goes on.
    float time = 0;
    Guarded(sceneName, "its motion", [&] {
      if (!motion) return;
      const auto play = [&](float (RvMotion::*length)(), void (RvMotion::*start)()) {
        time = (*motion.*length)();
        (*motion.*start)();
      };
      switch (animType) {
        case AnimType::SHOW: return play(&RvMotion::TimeShow, &RvMotion::PlayShow);
        case AnimType::SHOW_BACK: return play(&RvMotion::TimeShowBack, &RvMotion::PlayShowBack);
        case AnimType::HIDE: return play(&RvMotion::TimeHide, &RvMotion::PlayHide);
        case AnimType::HIDE_BACK: return play(&RvMotion::TimeHideBack, &RvMotion::PlayHideBack);
        case AnimType::NO_ANIM: return;
      }
    });
    co_await Pause(time, motion);
    co_await EndOfFrame();
    OnAnimationFinish(sceneName);
  }
  // In case the motion stopped short, and for NO_ANIM, where a freshly loaded scene still has its
  // moving part far out.
  if (motion) PutInPlace(motion);
  // A scene that was closed meanwhile has nothing to hear.
  if (isActive && root && root->ActiveInHierarchy()) {
    if (RvController* controller = GetController(sceneName))
      Guarded(sceneName, "OnAnimEnded", [&] { controller->OnAnimEnded(sceneName, NameOf(animType)); });
    else
      UtilFunction::LogWarning(Format("*** Warning RvSceneManager::IEPlayAnimation() , sn={0}", sceneName));
  }
  Run(sceneName, "the end of its motion", callback);
}

Routine RvSceneManager::Pause(float time, Ref<RvMotion> motion) {
  // A length above 0 and up to 0.1 means that the motion tells its own end: it is polled until it
  // has finished, is disabled or destroyed, or the limit is reached. A longer one is simply waited
  // for: 0.05 polls, 0.3 waits 0.3 s.
  const double start = Clock::RealTime();
  if (time > 0 && time <= 0.1f && motion) {
    while (motion && motion->ActiveAndEnabled() && !motion->IsAniFinish() && Clock::RealTime() < start + longestMotion)
      co_await EndOfFrame();
  } else if (time > 0) {
    while (Clock::RealTime() < start + time) co_await EndOfFrame();
  }
  co_await EndOfFrame();
}
