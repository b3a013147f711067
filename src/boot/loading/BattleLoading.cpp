#include "boot/loading/BattleLoading.h"

#include "boot/loading/GameLoadingUI.h"
#include "core/log/Memory.h"
#include "engine/assets/Content.h"
#include "engine/base/Clock.h"
#include "engine/device/Sound.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Canvas.h"
#include "net/session/PreLocalStatus.h"
#include "ui/UiSetters.h"
#include "ui/overlays/UILoading.h"
#include "ui/overlays/UIWaiter.h"
#include "ui/stack/RvSceneManager.h"

using namespace UtilFunction;

namespace {
constexpr const char* battle = "KxGamePlay02";
bool& IsShowing() { return PreLocalStatus::g_SelectStageInfo.bGameLoadingTip; }
}  // namespace

void BattleLoading::Describe(Fields& f) {
  RvController::Describe(f);
  OPTIONAL_FIELDS(f, canvas_ready, _gameloadingUI);
  FIELDS(f, waitTimeMin);
}

void BattleLoading::FindObjects() {
  if (!canvas_ready) canvas_ready = object->Find<Canvas>();
  if (!_gameloadingUI && canvas_ready) _gameloadingUI = canvas_ready->object->Find<GameLoadingUI>();
}

void BattleLoading::OnFirstFrame() {
  RvController::OnFirstFrame();
  if (!std::exchange(isFindObjects, true)) FindObjects();
}

void BattleLoading::OnEnable() {
  RvController::OnEnable();
  if (!std::exchange(isFindObjects, true)) FindObjects();
}

void BattleLoading::OnFrame() {
  if (_gameloadingUI && _gameloadingUI->object->ActiveInHierarchy()) _gameloadingUI->ShowGuageLoading();
}

void BattleLoading::OnDisable() {
  RvController::OnDisable();
  IsShowing() = false;
}

void BattleLoading::ShowLoading() {
  if (!std::exchange(isFindObjects, true)) FindObjects();
  IsShowing() = true;
  if (UIWaiter* waiter = UIWaiter::Existing()) waiter->ShowWaiter(false, object->Name());
  if (UILoading* sign = UILoading::Existing()) sign->ShowLoading(false);
  SetUI_ActiveSelf(canvas_ready, true);
  SetUI_ActiveSelf(_gameloadingUI, true);
  if (SoundObject* music = Sound::Music()) music->Pause();
}

void BattleLoading::ClosePopupsOfStart() {
  RvSceneManager& screens = *RvSceneManager::Instance();
  for (const char* popup : {"KxGamePopup_Select_ExploreStage", "KxGamePopup_Start_Explore"})
    if (screens.IsSceneActive(popup)) screens.CheckSceneClose(popup, true);
}

void BattleLoading::OpenBattle() {
  RvSceneManager& screens = *RvSceneManager::Instance();
  screens.HideMenu();
  SetUI_ActiveSelf(canvas_ready, true);
  screens.DestroyInactiveScenes({"KxGameLobbyMenu", object->Name()});
  ClearMemory();
  IsShowing() = true;
  openedAt = Clock::RealTime();
  screens.Screen(battle, {}, [self = Ref<BattleLoading>(this)](RvController*) {
    if (self) self->lastRoutine = self->Start(self->CloseLater());
  });
}

Routine BattleLoading::CloseLater() {
  co_await Seconds(waitTimeMin);
  // What the screens before the battle were made from. A frame later, nothing refers to their pictures any more.
  Content::ForgetUnused(Clock::RealTime() - openedAt);
  co_await NextFrame();
  ClearMemory();
  SetUI_ActiveSelf(_gameloadingUI, false);
  SetUI_ActiveSelf(canvas_ready, false);
  IsShowing() = false;
  CloseThis(true);
}
