/*
 * Keeps the state shared by screens, popups and menus while the engine and the screen stack call
 * their hooks, and turns the back key into requests to RvSceneManager. OnEnable and OnAnimEnded
 * raise the flags that CheckSceneWaitKey reads and OnDisable drops them, so the back key waits
 * until the opening motion has ended. OnDisable also ends the event listeners and the patch
 * routines.
 */
#include "ui/stack/RvController.h"

#include "core/UtilEventManager.h"
#include "core/log/Log.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "ui/overlays/Dialogs.h"
#include "ui/stack/RvSceneManager.h"
#include "ui/stack/TutorialDirector.h"

REGISTER_COMPONENT(RvController);

namespace {
constexpr const char* screenHome = "KxGameScreen02";
constexpr const char* screenBattle = "KxGamePlay02";
constexpr const char* screenArea = "KxGameScreen_Area";
constexpr const char* screenArenaLobby = "KxGameScreen_Arena_DefenseLobby";
constexpr const char* screenArenaOpponents = "KxGameScreen_Arena_ExploreStage";
constexpr const char* screenRaidArea = "KxGameScreen_BossRaid_Area";

/// Where the back key leads from a screen that was not opened from its usual place.
struct FollowUp {
  std::string screen;  // empty: none
  Value data;
};
// Example: KxGameScreen_Arena_ExploreStage leads to KxGameScreen_Arena_DefenseLobby with the
// payload 0, and that one leads to KxGameScreen_Area with an empty payload.
FollowUp FollowUpOf(const std::string& scene, const RvSceneManager& stack) {
  FollowUp next;
  if (scene == screenArenaOpponents)
    next = {screenArenaLobby, 0};
  else if (scene == screenArenaLobby || scene == screenRaidArea)
    next = {screenArea, {}};
  // A target that already stands in the stack needs no follow-up: a plain Close() leads back
  // towards it. For a scene without a target the name is empty, and clearing it changes nothing.
  if (stack.IsSceneInAnyStack(next.screen)) next = {};
  return next;
}
}  // namespace

// --- Hooks of the engine

void RvController::OnCreate() {
  UtilFunction::LogTrace(this);
  TryPatch();
}

void RvController::OnFirstFrame() {
  UtilFunction::StampKeyEscapeTime();
  if (!RvSceneManager::Instance()) OnStartWithoutSceneManager();
  // IsStarted is set after this call, and OnEnable calls OnEnableFS only when it is set. So the
  // first activation gets the call here and later ones get it there, once each.
  OnEnableFS();
  IsStarted = true;
}

void RvController::OnEnable() {
  UtilFunction::LogTrace(this, UtilFunction::IsDebugTime ? FlagsText() : std::string());
  IsOpenFocus = true;
  UtilFunction::StampKeyEscapeTime();
  if (IsStarted) OnEnableFS();
  if (RvSceneManager::Instance()) Dialogs::HideToolTip();
  TryPatch();
}

void RvController::OnDisable() {
  UtilFunction::LogTrace(this, UtilFunction::IsDebugTime ? FlagsText() : std::string());
  // The list is emptied before the removals run, so none of them is called again at the next
  // deactivation.
  for (const std::function<void()>& end : std::exchange(listening_, {})) end();
  RvSceneManager* stack = RvSceneManager::Instance();
  if (stack) stack->DisableWaitSceneCoroutine(object->Name());
  // Both flags block the back key until the scene is enabled and its motion has ended again.
  // IsStarted stays, so that the next OnEnable calls OnEnableFS itself.
  IsAnimEnded = IsOpenFocus = false;
  if (stack) Dialogs::HideToolTip();
  StopUIPatch();
}

void RvController::Describe(Fields& f) {
  FIELDS(f, IsCache, IsMessage, BgmType, BgmName);
  CALLS(f, CloseThis);
}

// --- Hooks of the screen stack

void RvController::OnSet(const Value& /*data*/) {
  UtilFunction::StampKeyEscapeTime();
  TryPatch();
}

void RvController::OnShow() {
  UtilFunction::LogTrace(this, UtilFunction::IsDebugTime ? FlagsText() : std::string());
  IsOpenShow = true;
  if (UtilEventManager* hub = UtilEventManager::Instance()) hub->hitCheckSceneLoad(object->Name());
}

void RvController::OnHide() {
  UtilFunction::LogTrace(this, UtilFunction::IsDebugTime ? FlagsText() : std::string());
  IsOpenShow = false;
}

// The base only logs. IsOpenFocus follows OnEnable and OnDisable, not this hook, so a popup that
// takes the focus leaves it true.
void RvController::OnFocus(bool isFocus) {
  if (UtilFunction::IsDebugTime) UtilFunction::LogTrace(this, Format(", isFocus={0}{1}", isFocus, FlagsText()));
}

void RvController::OnLoaded(const std::string& curSn, const std::string& openType) {
  if (UtilFunction::IsDebugTime)
    UtilFunction::LogTrace(this, Format("#2, openType={0}, curSn={1}{2}", openType, curSn, FlagsText()));
}

void RvController::OnAnimEnded(const std::string& curSn, const std::string& openType) {
  if (UtilFunction::IsDebugTime)
    UtilFunction::LogTrace(this, Format("#3, openType={0}, curSn={1}{2}", openType, curSn, FlagsText()));
  IsAnimEnded = true;
  UtilFunction::StampKeyEscapeTime();
  if (UtilEventManager* hub = UtilEventManager::Instance()) hub->hitCheckSceneAnimEnded(curSn);
  if (!RvSceneManager::Instance()) return;
  TutorialDirector* const director = TutorialDirector::Instance();
  // True means that the director skips this scene; CheckTutorial is called only when it is false.
  IsCheckTutorial = director->IsTutorialSceneSkip(curSn);
  if (!IsCheckTutorial) director->CheckTutorial(curSn, this);
}

void RvController::OnTutorialEnter() {
  const std::string frame =
      UtilFunction::IsDebugTime ? TutorialDirector::Instance()->DescribeTutorialFrame() : std::string();
  if (!frame.empty()) UtilFunction::Log(" ---> RvController::OnTutorialEnter(), " + frame);
}

// --- Back key

void RvController::OnKeyBack() {
  RvSceneManager* stack = RvSceneManager::Instance();
  if (CheckSceneWaitKey() || !stack) return;
  if (stack->GetPopUpCount() > 0) return stack->Close();

  const FollowUp next = FollowUpOf(object->Name(), *stack);
  if (stack->GetScreenCount() > 1) {
    if (next.screen.empty()) return stack->Close();
    // Closing is requested before the target, so that the target takes the place of this screen
    // instead of covering it.
    CloseThis(true);
    return stack->AddScreen(next.screen, next.data);
  }
  // At most one screen is left here. With battle or home, Close() handles it; another screen gives
  // way to its follow-up or, without one, to home with the load waiter shown.
  if (stack->IsSceneInAnyStack(screenBattle) || stack->IsSceneInAnyStack(screenHome)) return stack->Close();
  CloseThis(true);
  if (!next.screen.empty()) return stack->ReturnToScreen(next.screen, next.data);
  Dialogs::ShowLoadWaiter(screenHome);
  stack->ReturnToScreen(screenHome);
}

bool RvController::CheckSceneWaitKey() {
  // The motion is tested first, so it is the reason logged when both flags are false. With both
  // set the stack decides, and without a stack nothing holds the key back.
  const char* reason = !IsAnimEnded ? ", IsAnimEnded" : !IsOpenFocus ? ", IsOpenFocus" : nullptr;
  if (!reason) {
    RvSceneManager* stack = RvSceneManager::Instance();
    return stack && stack->CheckSceneWaitKey();
  }
  UtilFunction::Log(Format(" ---> RvController::CheckWaitScene(), name={0}{1}", object->Name(), reason));
  return true;
}

void RvController::CloseThis(bool imme) {
  if (RvSceneManager* stack = RvSceneManager::Instance()) stack->CloseScene(*this, imme);
}

// --- Parents

void RvController::SetParentController(RvController* pc) {
  // Null leaves the present parent in place.
  if (!pc) return;
  _parentController = pc;
  pc->AddChildController(this);
}

void RvController::AddChildController(RvController* cc) {
  // A child that opens again and again stands here once, and those that are gone make room.
  std::erase_if(_listChildController, [cc](const Ref<RvController>& known) { return !known || known == cc; });
  _listChildController.push_back(cc);
}

std::string RvController::FlagsText() const {
  return Format("\n, IsOpenFocus={0}, IsOpenShow={1}, IsAnimEnded={2}", IsOpenFocus, IsOpenShow, IsAnimEnded);
}
