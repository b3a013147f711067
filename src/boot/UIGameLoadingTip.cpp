/*
 * Covers the change to the play screen with a loading panel. ShowGameLoading removes other
 * overlays, shows the panel, clears memory and asks the stack for KxGamePlay02. The callback of
 * that request starts a routine that hides the panel once the minimum time is over.
 */
#include "boot/UIGameLoadingTip.h"

#include "boot/GameLoadingUI.h"
#include "core/Memory.h"
#include "core/RvSceneManager.h"
#include "engine/Clock.h"
#include "engine/Fields.h"
#include "ui/UILoading.h"
#include "ui/UIWaiter.h"
#include "ui/UiSetters.h"

REGISTER_COMPONENT(UIGameLoadingTip);

using namespace UtilFunction;

void UIGameLoadingTip::Describe(Fields& f) {
  f("_screen", _screen).optional("_gameloadingUI", _gameloadingUI)("waitTimeMin", waitTimeMin);
  f.call("ShowGameLoading", &UIGameLoadingTip::ShowGameLoading);
}

void UIGameLoadingTip::OnCreate() {
  if (Claim()) SetUI_ActiveSelf(_screen, false);
}

bool UIGameLoadingTip::IsShowing() const { return GetUI_ActiveSelf(_screen); }

void UIGameLoadingTip::OnFrame() {
  if (_gameloadingUI && _gameloadingUI->object->ActiveInHierarchy()) _gameloadingUI->ShowGuageLoading();
}

void UIGameLoadingTip::ShowGameLoading() {
  // The search runs on the first call at most, and a reference set beforehand wins.
  if (!std::exchange(isFindObjects, true) && !_gameloadingUI) _gameloadingUI = object->Find<GameLoadingUI>();
  // A CloseLater left from an earlier call would hide the panel in the middle of this loading.
  StopAllRoutines();
  RvSceneManager& screens = *RvSceneManager::Instance();
  screens.HideMenu();
  if (UIWaiter* waiter = UIWaiter::Existing()) waiter->ShowWaiter(false, "UIGameLoadingTip");
  if (UILoading* sign = UILoading::Existing()) sign->ShowLoading(false);
  SetUI_ActiveSelf(_gameloadingUI, true);
  SetUI_ActiveSelf(_screen, true);
  screens.DestroyInactiveScenes({"KxGameLobbyMenu", "KxGameLoadingTip", "KxGameLoading_arena"});
  ClearMemory();
  // Taken before the request, so loading counts towards the minimum: with 3 seconds wanted and 2
  // spent loading, about 1 remains.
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
