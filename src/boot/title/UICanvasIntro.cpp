/*
 * Runs a layout pass whenever the canvas is enabled or its rectangle changes. The pass compares
 * screen ratio, canvas width and orientation with those seen last, adjusts the scaler if the ratio
 * differs, and then tells the event hub. Both triggers stop a pass under way before they start
 * another.
 */
#include "boot/title/UICanvasIntro.h"

#include "core/UtilEventManager.h"
#include "core/log/Log.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Canvas.h"
#include "ui/stack/UISettingLogic.h"

REGISTER_COMPONENT(UICanvasIntro);

void UICanvasIntro::Describe(Fields& f) { OPTIONAL_FIELDS(f, uiCanvas, uiCanvasScaler, uiCanvasRect); }

void UICanvasIntro::OnCreate() {
  if (!isFindObjects) FindObjects();
}
void UICanvasIntro::OnFirstFrame() {
  if (!isFindObjects) FindObjects();
}

void UICanvasIntro::FindObjects() {
  // Set before the search, so a canvas or scaler that isn't found isn't searched for again.
  isFindObjects = true;
  if (!uiCanvas) uiCanvas = object->Find<Canvas>();
  if (uiCanvas) {
    if (!uiCanvasScaler) uiCanvasScaler = uiCanvas->object->Get<CanvasScaler>();
    if (!uiCanvasRect) uiCanvasRect = uiCanvas->object;
  }
  if (!uiCanvasScaler)
    UtilFunction::LogWarning("*** Error not CanvasScaler, name=" + object->Name() + ", FindObjects()");
}

void UICanvasIntro::OnEnable() {
  // No real screen has a ratio of 0, so the next pass runs in full even if nothing has changed.
  oldScreenRatio = 0;
  StopAllRoutines();
  Start(UpdateLayout());
}

void UICanvasIntro::OnDisable() { StopAllRoutines(); }

void UICanvasIntro::OnRectChanged() {
  if (!ActiveAndEnabled()) return;
  StopAllRoutines();
  Start(UpdateLayout());
}

Routine UICanvasIntro::UpdateLayout() {
  if (!ActiveAndEnabled()) co_return;
  if (!isFindObjects) FindObjects();
  if (!uiCanvas) co_return;
  const float ratio = UISettingLogic::Instance()->GetScreenRatio(), width = uiCanvasRect->Size().x;
  const ScreenOrientation orientation = Device::Orientation();
  if (width == oldWidth && ratio == oldScreenRatio && orientation == prevOrientation) co_return;
  if (ratio != oldScreenRatio) {
    oldScreenRatio = ratio;
    const float match = ratio < UISettingLogic::screenWide ? 0.8f : 0;
    if (uiCanvasScaler && uiCanvasScaler->Match() != match) uiCanvasScaler->SetMatch(match);
  }
  // Read again, because a new match may have resized the canvas since width was taken.
  oldWidth = uiCanvasRect->Size().x;
  prevOrientation = orientation;
  if (UtilEventManager* hub = UtilEventManager::Instance()) hub->hitCheckCanvasLayout(uiCanvas);
}
