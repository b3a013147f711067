/*
 * Takes the running game down and brings it up again. GameReStart lets one run at a time and
 * starts UnloadSceneRoutine on the shell, which waits until no screen is under way, closes popups,
 * stops the sound and resets the session. The short way then drops the stack of screens and opens
 * KxGameLoadData. The long way replaces and unloads the scenes, and GameClearAll destroys the
 * managers, forgets the tables and loads the boot scene.
 */
#include "ui/stack/Restart.h"

#include <algorithm>
#include <initializer_list>

#include "core/Upward.h"
#include "core/UtilFunctionShell.h"
#include "core/log/Log.h"
#include "core/log/Memory.h"
#include "data/resources/Parcelwright.h"
#include "data/table/TableBase.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/device/Sound.h"
#include "engine/objects/Object.h"
#include "ui/overlays/Dialogs.h"
#include "ui/stack/RvApplication.h"
#include "ui/stack/RvSceneManager.h"

namespace {
// The one restart that may run; GameReStart and IsRestarting both ask it.
RoutineHandle restart;

bool IsScreenUnderWay() {
  RvSceneManager* screens = RvSceneManager::Instance();
  return screens && screens->IsWaitSceneCoroutine();
}

/// Managers that outlive the change of scenes, and must be made anew.
bool IsManager(const std::string& name) {
  // Some names must match in full, others only at the start, so that "UILoading(Clone)" is found
  // as well.
  const auto isName = [&](const char* manager) { return name == manager; };
  const auto isStart = [&](const char* start) { return name.starts_with(start); };
  return std::ranges::any_of(
             std::initializer_list<const char*>{"ResManager", "GameUI_Notice", "KxGameManager", "NetworkManager"},
             isName) ||
         std::ranges::any_of(std::initializer_list<const char*>{"NetworkChatManager", "UILoading", "_UnScaledTime"},
                             isStart);
}

void GameClearAll() {
  UtilFunction::Log("UtilFunction::GameClear() #1");
  // Lifts the shield that GameReStart put up.
  if (RvSceneManager* screens = RvSceneManager::Instance()) screens->HideEmptyShield();
  // Collected first and destroyed after the walk, since destroying would change the very tree that
  // is being walked.
  std::vector<Ref<Object>> managers;
  WalkScenes(Search::ActiveOnly, [&](Object* at) {
    if (IsManager(at->Name())) managers.push_back(at);
    return true;
  });
  UtilFunction::Log(Format("UtilFunction::GameClear() #1, Count={0}", managers.size()));
  for (auto manager = managers.rbegin(); manager != managers.rend(); ++manager) {
    // It may have gone already, together with one destroyed before it.
    if (!*manager) continue;
    UtilFunction::Log("UtilFunction::GameClear() #2, DestroyObject name=" + (*manager)->Name());
    Object::DestroyNow(*manager);
  }
  UtilFunction::Log("UtilFunction::GameClear() #3");
  Clock::SetTimeScale(1);  // once more: a screen may have stopped it while it was being taken down
  // Forgotten before the boot scene loads, so the new start does not find tables of the old one.
  TableBase::ForgetAll();
  UtilFunction::ClearMemory();
  // LoadLevel refuses a name that is still listed, so without this the new start could not open
  // the same scenes again.
  RvApplication::ClearUnloaded();
  UtilFunction::LoadScene_AssetBundle("KxGameIntro", LoadMode::Single);
  UtilFunction::Log("UtilFunction::GameClear() #9");
}

Routine UnloadSceneRoutine(bool isStartInrto) {
  UtilFunction::Log(Format("UtilFunction::UnloadSceneRoutine() #1, sceneCount={0}", Scenes::Count()));
  // Waits at least one frame, then for as long as a screen is being opened or closed; taking
  // things down in the middle of a change would leave it half done.
  do co_await EndOfFrame();
  while (IsScreenUnderWay());
  if (RvSceneManager* screens = RvSceneManager::Instance()) screens->CloseAllPopUp();
  Dialogs::ClearSceneAnimWaiter();
  // Closing the popups may itself set screens moving, so the wait is repeated.
  do co_await EndOfFrame();
  while (IsScreenUnderWay());

  if (Upward().IsSleepScreenShowing()) {
    Upward().EndSleepScreen();
    co_await EndOfFrame();
  }
  Sound::StopMusic();
  Sound::StopAll();
  co_await EndOfFrame();

  // The levels are forgotten on both ways, before the short one opens its screen below.
  RvApplication::ClearUnloaded();
  Upward().ResetSessionState();
  if (!isStartInrto) {
    RvSceneManager* screens = RvSceneManager::Instance();
    if (screens) {
      screens->DestroyCurrentStack();
      screens->HideMenu();
    }
    // Comes after the stack is destroyed, so that what its screens held can be freed too.
    UtilFunction::ClearMemory();
    if (screens) screens->Screen("KxGameLoadData");
    co_return;
  }

  // A scene in between takes the place of the others, so that they are gone before the managers
  // are destroyed and the boot scene loads.
  co_await UtilFunction::LoadScene_AssetBundle("KxGameUnload", LoadMode::Single).Finished();
  co_await EndOfFrame();
  UtilFunction::Log(Format("UtilFunction::UnloadSceneRoutine() #2, sceneCount={0}", Scenes::Count()));
  for (int n1 = 0; n1 < Scenes::Count(); ++n1) {
    const std::string name = Scenes::At(n1)->Name();
    UtilFunction::Log(Format("UtilFunction::UnloadSceneRoutine(), n1={0}, SceneName={1}", n1, name));
    if (name == "KxGameUnload") continue;
    co_await EndOfFrame();
    co_await Scenes::Unload(name).Finished();
  }
  UtilFunction::Log("UtilFunction::UnloadSceneRoutine() #8");
  GameClearAll();
}
}  // namespace

void UtilFunction::GameReStart(bool isStartInrto) {
  Log(Format("UtilFunction::GameReLogin() #1, isStartInrto={0}", isStartInrto));
  if (restart.Running()) return;
  Clock::SetTimeScale(1);  // a paused battle may have stopped it, and the start waits in game time
  UtilFunctionShell* shell = UtilFunctionShell::Instance();
  // The routine runs on the shell, which therefore has to outlive the scenes. As a child it would
  // go down with its parent, so it is detached before it is kept. The short way replaces no scene
  // and leaves it where it is.
  if (isStartInrto && shell->object->Parent()) {
    shell->object->SetParent(nullptr);
    shell->object->KeepAcrossLoads();
  }
  // A screen opened in the last frames would arrive when its managers are gone.
  if (RvSceneManager* screens = isStartInrto ? RvSceneManager::Instance() : nullptr) screens->ShowEmptyShield();
  // The handle is what makes a second GameReStart return early while this one runs.
  restart = shell->Start(UnloadSceneRoutine(isStartInrto));
}
bool UtilFunction::IsRestarting() { return restart.Running(); }

void UtilFunction::AskGameReStart(const std::string& question, std::function<void()> agreed) {
  // `agreed` may be empty; the restart then follows alone, by the long way through the boot scene.
  const auto yes = [agreed = std::move(agreed)] {
    if (agreed) agreed();
    GameReStart(true);
  };
  Dialogs::AskYesNo(question, yes, [] {
    if (RvSceneManager* screens = RvSceneManager::Instance()) screens->CheckSceneClose("OpTypedPopup");
  });
}

SceneLoad UtilFunction::LoadScene_AssetBundle(const std::string& sceneName, LoadMode mode) {
  return LoadSceneAsync_AssetBundle(sceneName, mode);
}
SceneLoad UtilFunction::LoadSceneAsync_AssetBundle(const std::string& sceneName, LoadMode mode, bool holdActivation) {
  // The bundle is asked on each load, so a scene downloaded in the meantime is found.
  return Scenes::Load(sceneName, mode, holdActivation, Parcelwright::SceneInBundle(sceneName));
}
