/*
 * Links the battle to the screen stack: the menu is hidden while this screen shows, the back key
 * becomes a pause, and the result opens as a popup that leads home. While the battle is over,
 * OnFrame also watches for a player left on this screen with nothing to tap, using hasShownResult_
 * and aloneFor_ as its memory between frames.
 */
#include "battle/view/scene/InGamePlay03.h"

#include "battle/model/GameManager.h"
#include "battle/view/hud/controls/InGameOptionManager.h"
#include "battle/view/hud/info/IngameInfoManager.h"
#include "battle/view/scene/InGameManager.h"
#include "core/UtilEventManager.h"
#include "core/log/Log.h"
#include "core/log/Memory.h"
#include "engine/base/Clock.h"
#include "engine/objects/Fields.h"
#include "net/wire/BlockingSocket.h"
#include "net/wire/NetworkManager.h"
#include "ui/overlays/Dialogs.h"
#include "ui/overlays/OpTypedPopup.h"
#include "ui/stack/RvSceneManager.h"
#include "ui/stack/Screens.h"

REGISTER_COMPONENT(InGamePlay03);

void InGamePlay03::Describe(Fields& f) {
  RvController::Describe(f);
  CALLS(f, OnPauseButtonTap, OnGameResult);
}

void InGamePlay03::FindObjects() {
  isFindObjects = true;
  if (!inGameManager) inGameManager = object->Find<InGameManager>();
}

void InGamePlay03::OnCreate() {
  RvController::OnCreate();
  if (!isFindObjects) FindObjects();
}

void InGamePlay03::OnEnable() {
  RvController::OnEnable();
  if (UtilEventManager* const events = UtilEventManager::Instance()) events->hitCheckGameMenu(object->Name());
}

/// Only its result leads out of a battle that is over. When that was closed with all other popups, and nothing has come
/// in its place, the player is taken home.
void InGamePlay03::OnFrame() {
  constexpr float patience = 3;
  RvSceneManager* const screens = RvSceneManager::Instance();
  const GameManager* const battle = GameManager::GetInstance();
  if (!screens || !battle || !battle->m_bGameOver) return;
  const std::string top = screens->GetTopSceneName();
  // Once set it stays set, because by the time the result has closed, the top screen is this one
  // again.
  hasShownResult_ = hasShownResult_ || top.ends_with("Result");
  const bool isAlone = hasShownResult_ && top == object->Name() && !screens->m_IsBusy() &&
                       !Dialogs::IsLoadWaiterShowing() && !NetworkManager::m_clientSocket.IsAwaited();
  // Counts unbroken time: 2.9 seconds alone followed by one frame with a popup or a pending
  // request start again from 0.
  aloneFor_ = isAlone ? aloneFor_ + Clock::RealDeltaTime() : 0;
  if (aloneFor_ < patience) return;
  UtilFunction::LogWarning("*** Warning InGamePlay03::OnFrame(), the result is gone");
  // Once the waiter shows, isAlone turns false and the count drops to 0, so the change of screen
  // is not asked for again in the next frame.
  Dialogs::ShowLoadWaiter("KxGameScreen02");
  screens->Screen("KxGameScreen02");
}

void InGamePlay03::OnShow() {
  RvController::OnShow();
  if (RvSceneManager* const screens = RvSceneManager::Instance()) screens->HideMenu();
}

void InGamePlay03::OnHide() {
  RvController::OnHide();
  if (RvSceneManager* const screens = RvSceneManager::Instance()) screens->ShowMenu();
  UtilFunction::Log(UtilFunction::LogComponentName(this) + " releases what is unused");
  UtilFunction::ClearMemory();
}

void InGamePlay03::OnKeyBack() {
  if (CheckSceneWaitKey()) return;
  const RvSceneManager* const screens = RvSceneManager::Instance();
  // With a popup open the key belongs to the base class, which also takes it when there is no
  // screen stack.
  if (screens && screens->GetPopUpCount() <= 0) return OnPauseButtonTap();
  RvController::OnKeyBack();
}

void InGamePlay03::OnPauseButtonTap() {
  if (!RvSceneManager::Instance()) return;
  if (GameManager::GetInstance()->GetGamePlayerStatus() == GamePlayStutas::Info)
    IngameInfoManager::GetInstance()->OnInfoBtnClick();
  else
    InGameOptionManager::GetInstance()->OnExitClick();
}

void InGamePlay03::OnGameResult(std::int32_t resultStar) {
  if (!RvSceneManager::Instance()) return;
  // Captures nothing, so it does not depend on this component when the popup calls it later.
  const OpTypedPopup::Callback goHome = [](OpTypedPopupData&) {
    Screens::CheckSceneClose("OpTypedPopup");
    Dialogs::ShowLoading(true);
    Screens::Screen("KxGameScreen02");
  };
  Screens::PopUp("OpTypedPopup", MakeDialog<OpTypedPopupResult>(resultStar, goHome));
}
