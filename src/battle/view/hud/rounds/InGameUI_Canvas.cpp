/*
 * Finds the parts of the battle's main canvas and hangs it on the scene's interface camera; also
 * clears the pieces of a stage track.
 */
#include "battle/view/hud/rounds/InGameUI_Canvas.h"

#include "battle/view/scene/InGameManager.h"
#include "engine/drawing/Camera.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Canvas.h"
#include "ui/widgets/ShowFrameVersion.h"

REGISTER_COMPONENT(InGameUI_Canvas);
REGISTER_COMPONENT(InGameStageTrack);

void InGameUI_Canvas::OnFirstFrame() {
  // FindObjects is public and may have run earlier, in which case the search is not repeated.
  if (!isFindObjects) FindObjects();
}

void InGameUI_Canvas::FindObjects() {
  isFindObjects = true;
  // References that are already set are kept; only empty ones are searched for.
  if (!gameUI_Canvas) gameUI_Canvas = object->Find<Canvas>();
  if (!exitButton) exitButton = object->Find<Button>("Exit_Button");
  if (!showFrameVersion) showFrameVersion = object->Find<ShowFrameVersion>();
  const InGameManager* scene = InGameManager::Instance();
  if (!gameUI_Canvas || !scene || !scene->gameCameraUI) return;
  gameUI_Canvas->SetCamera(scene->gameCameraUI);
  gameUI_Canvas->SetMode(Canvas::Mode::ThroughCamera);
}

Camera* InGameUI_Canvas::GetCanvas_WorldCamera() const {
  return gameUI_Canvas && gameUI_Canvas->GetMode() == Canvas::Mode::ThroughCamera ? gameUI_Canvas->GetCamera()
                                                                                  : nullptr;
}

void InGameStageTrack::ClearMapTrack() {
  while (object->ChildCount() > 0) Object::DestroyNow(object->Children().back());
}
