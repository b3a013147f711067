/*
 * Covers the change to the battle screen with an overlay. ShowGameLoading clears other signs away,
 * shows the overlay, frees old scenes and memory and asks for the battle screen; once that calls
 * back, CloseLater hides the overlay, but not before waitEndTime.
 */
#include "boot/loading/UIGameLoadingTip.h"

#include "boot/loading/GameLoadingUI.h"
#include "core/log/Memory.h"
#include "engine/base/Clock.h"
#include "engine/objects/Fields.h"
#include "ui/UiSetters.h"
#include "ui/overlays/UILoading.h"
#include "ui/overlays/UIWaiter.h"
#include "ui/stack/RvSceneManager.h"

REGISTER_COMPONENT(UIGameLoadingTip);

using namespace UtilFunction;

void UIGameLoadingTip::Describe(Fields& f) {
  FIELDS(f, _screen);
  OPTIONAL_FIELDS(f, _gameloadingUI);
  FIELDS(f, waitTimeMin);
  CALLS(f, ShowGameLoading);
}

void UIGameLoadingTip::OnCreate() {
  if (Claim()) SetUI_ActiveSelf(_screen, false);
}

bool UIGameLoadingTip::IsShowing() const { return GetUI_ActiveSelf(_screen); }

void UIGameLoadingTip::OnFrame() {
  if (_gameloadingUI && _gameloadingUI->object->ActiveInHierarchy()) _gameloadingUI->ShowGuageLoading();
}

void UIGameLoadingTip::ShowGameLoading() {
  // The flag turns true even if the search finds nothing, so it runs once.
  if (!std::exchange(isFindObjects, true) && !_gameloadingUI) _gameloadingUI = object->Find<GameLoadingUI>();
  // A CloseLater left from an earlier call would hide the overlay that is shown now.
  StopAllRoutines();
  RvSceneManager& screens = *RvSceneManager::Instance();
  screens.HideMenu();
  if (UIWaiter* waiter = UIWaiter::Existing()) waiter->ShowWaiter(false, "UIGameLoadingTip");
  if (UILoading* sign = UILoading::Existing()) sign->ShowLoading(false);
  SetUI_ActiveSelf(_gameloadingUI, true);
  SetUI_ActiveSelf(_screen, true);
  screens.DestroyInactiveScenes({"KxGameLobbyMenu", "KxGameLoadingTip", "KxGameLoading_arena"});
  ClearMemory();
  // Counted from before the change: with 5 seconds, a change that takes 3 leaves about 2 to wait.
  waitEndTime = static_cast<float>(Clock::Time()) + waitTimeMin;
  screens.Screen("KxGamePlay02", {}, [self = Ref<UIGameLoadingTip>(this)](RvController*) {
    if (self) self->Start(self->CloseLater());
  });
}

Routine UIGameLoadingTip::CloseLater() {
  while (Clock::Time() <= waitEndTime) co_await Seconds(0.2f);
  SetUI_ActiveSelf(_gameloadingUI, false);
  SetUI_ActiveSelf(_screen, false);
}
