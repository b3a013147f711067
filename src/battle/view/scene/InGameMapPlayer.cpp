/*
 * Keeps the play status of the battle and leads back to the lobby. The static status calls go
 * through the scene's root to its one map player, so callers need no reference of their own.
 * Searching and starting are each guarded by a flag, so whichever call comes first does the work.
 * A small mouse component beside it just traces pointer events.
 */
#include "battle/view/scene/InGameMapPlayer.h"

#include "battle/view/scene/InGameCamera.h"
#include "battle/view/scene/InGameManager.h"
#include "battle/view/scene/InGameMapStage.h"
#include "core/log/Trace.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Collider.h"
#include "ui/overlays/Dialogs.h"
#include "ui/stack/RvSceneManager.h"
#include "ui/stack/Screens.h"

REGISTER_COMPONENT(InGameMapPlayer);
REGISTER_COMPONENT(InGameMouseButton);

static InGameMapPlayer* MapPlayerOfScene() {
  const InGameManager* const scene = InGameManager::Instance();
  return scene ? scene->gameMapPlayer.Get() : nullptr;
}

// Without a battle the answer is Ready, the same status that CanvasUI_Start sets.
PlayStatusMode InGameMapPlayer::playStatus() {
  const InGameMapPlayer* const player = MapPlayerOfScene();
  return player ? player->_playStatus : PlayStatusMode::Ready;
}

// Without a map player in the scene the change is dropped silently.
void InGameMapPlayer::playStatus(PlayStatusMode status) {
  if (InGameMapPlayer* const player = MapPlayerOfScene()) player->ChangeStatus(status);
}

void InGameMapPlayer::Describe(Fields& f) { CALLS(f, goBackToLobby); }

void InGameMapPlayer::OnFirstFrame() {
  if (!isFindObjects) FindObjects();
  if (!isCanvasUI_Start) CanvasUI_Start();
}

void InGameMapPlayer::FindObjects() {
  isFindObjects = true;
  UtilFunction::LogTrace(this, "#1");
  if (const InGameManager* const scene = InGameManager::Instance(); scene && !gameMapStage)
    gameMapStage = scene->gameMapStage;
  UtilFunction::LogTrace(this, "#9");
}

void InGameMapPlayer::CanvasUI_Start() {
  isCanvasUI_Start = true;
  // Goes to the player registered with the root, so the root must have found its parts by now.
  playStatus(PlayStatusMode::Ready);
}

// Moves nothing and ignores its argument; it just makes sure the search has been done.
void InGameMapPlayer::Reset_Position(bool) {
  if (!isFindObjects) FindObjects();
}

// Without a screen stack there is no lobby, so the application quits. Otherwise the root and its
// camera must exist, as they are used unchecked. The music ends before the screen changes.
void InGameMapPlayer::goBackToLobby() {
  if (!RvSceneManager::Instance()) return UtilFunction::AppQuit();
  InGameManager::Instance()->gameInCamera->Audio_Destroy();
  Dialogs::ShowLoading(true);
  Screens::Screen("KxGameScreen02");
}

void InGameMouseButton::OnCreate() {
  Collider* const collider = object->Get<Collider>();
  if (!collider) return;
  // The names are string literals, so the pointer each handler keeps stays valid for as long as
  // the handler does.
  const auto trace = [this](Event<>& event, const char* what) {
    event.Add(this, [this, what] {
      Trace("{0}, name={1}, {2}()", UtilFunction::LogComponentName(this), object->Name(), what);
    });
  };
  trace(collider->onPressed, "OnMouseDown");
  trace(collider->onEntered, "OnMouseEnter");
  trace(collider->onLeft, "OnMouseExit");
}
