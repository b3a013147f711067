/*
 * Extends the screen stack with the loading screen of the start. That screen is looked up on the
 * first frame, its gauge is driven on each frame while it is active, and DestroyGameLoading takes
 * it away. A pause of the application also closes the network connection.
 */
#include "boot/KxGameManager.h"

#include "boot/loading/GameLoadingUI.h"
#include "core/log/Log.h"
#include "engine/base/Format.h"
#include "engine/device/Device.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Canvas.h"
#include "net/wire/NetworkManager.h"
#include "ui/overlays/GameUI_Notice.h"

REGISTER_COMPONENT(KxGameManager);

void KxGameManager::OnFirstFrame() {
  if (!isFindObjects) FindObjects();
}

void KxGameManager::FindObjects() {
  isFindObjects = true;
  if (!GameLoading) GameLoading = object->Find("GameLoading");
  // The gauge is searched from the object that holds the canvas. Either search may find nothing,
  // so ShowLoading checks the reference again.
  const Canvas* canvas = GameLoading ? GameLoading->Find<Canvas>() : nullptr;
  if (canvas && !_gameloadingUI) _gameloadingUI = canvas->object->Find<GameLoadingUI>();
  GameUI_Notice::Instance();
  ForgetShieldOwners();
}

void KxGameManager::OnFrame() {
  RvSceneManager::OnFrame();
  if (GameLoading && GameLoading->Active()) ShowLoading();
}

void KxGameManager::ShowLoading() {
  if (_gameloadingUI && _gameloadingUI->object->ActiveInHierarchy()) _gameloadingUI->ShowGuageLoading();
}

void KxGameManager::DestroyGameLoading() {
  // A second call finds no GameLoading and returns here.
  if (!GameLoading) return;
  isFindObjects = false;
  Object::Destroy(GameLoading);
  GameLoading.Reset();
  _gameloadingUI.Reset();
}

void KxGameManager::OnApplicationPause(bool pauseStatus) {
  const int height = Device::ScreenHeight(), width = Device::ScreenWidth();
  // Derived from the screen size alone: 1280 by 720 is landscape, and so is a square.
  const char* orientation = width >= height ? "LandscapeLeft" : "Portrait";
  UtilFunction::Log(
      Format("KxGameManager::OnApplicationPause(), pauseStatus={0}, isShuttingDown={1}, deviceOrientation={2}, "
             "ScreenOrientation={3}, Screen height={4} , width={5}",
             pauseStatus, UtilFunction::isShuttingDown(), orientation, orientation, height, width));
  if (pauseStatus && NetworkManager::Instance())
    NetworkManager::Instance()->Disconnect();  // the next request connects again
}
