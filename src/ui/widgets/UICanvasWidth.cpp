/*
 * Chooses by the screen's ratio whether width or height drives the canvas's scale, and adds side
 * margins to the content on wide screens. Enabling and rectangle changes both lead to Adapt, which
 * works only if the width or the ratio differs from the last pass, and then tells the event hub.
 */
#include "ui/widgets/UICanvasWidth.h"

#include <algorithm>

#include "core/UtilEventManager.h"
#include "core/log/Log.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Canvas.h"
#include "ui/UiSetters.h"
#include "ui/stack/UISettingLogic.h"

REGISTER_COMPONENT(UICanvasWidth);

void UICanvasWidth::FindObjects() {
  if (isFindObjects) return;
  isFindObjects = true;
  if (!uiCanvas) uiCanvas = UtilFunction::FindChildByComponent<Canvas>(object);
  if (!uiCanvasScaler && uiCanvas) uiCanvasScaler = uiCanvas->object->Get<CanvasScaler>();
  if (!uiCanvasScaler)
    UtilFunction::LogWarning("*** Error not CanvasScaler, name=" + UtilFunction::LogComponentName(this) +
                             ", FindObjects()");
}

void UICanvasWidth::OnCreate() { FindObjects(); }

void UICanvasWidth::OnEnable() {
  // Forgetting the ratio makes Adapt run in full even if the canvas kept its width.
  oldScreenRatio = 0;
  Adapt();
}

void UICanvasWidth::Adapt() {
  if (!ActiveAndEnabled()) return;
  FindObjects();
  if (!uiCanvas) return;
  const float ratio = UISettingLogic::Instance()->GetScreenRatio();
  if (uiCanvas->object->Size().x == oldWidth && ratio == oldScreenRatio) return;
  oldScreenRatio = ratio;
  const bool isWide = ratio >= UISettingLogic::screenWide;
  if (uiCanvasScaler) uiCanvasScaler->SetMatch(isWide ? 1 : 0);
  // The width is read after the match is set, since that can change it.
  const float width = oldWidth = uiCanvas->object->Size().x;
  if (uiCanvasSize) {
    // A wide canvas of 1386 with a maximum of 1140 leaves 246, so 123 on each side. The bound at 0
    // keeps a canvas below the maximum from getting negative margins.
    const float rest = isWide && maxCanvasWidth > 0 ? std::max(width - static_cast<float>(maxCanvasWidth), 0.0f) : 0;
    uiCanvasSize->SetOffsetMin({rest / 2, 0});
    uiCanvasSize->SetOffsetMax({-rest / 2, 0});
  }
  if (UtilEventManager* hub = UtilEventManager::Instance()) hub->hitCheckCanvasLayout(uiCanvas);
}

void UICanvasWidth::Describe(Fields& f) {
  OPTIONAL_FIELDS(f, uiCanvas, uiCanvasScaler, uiCanvasSize);
  FIELDS(f, maxCanvasWidth);
}
