/*
 * Fits a canvas scaler's reference resolution to the screen's ratio, then scales chosen objects by
 * the width of a source rectangle. OnEnable and OnRectChanged both lead to Adapt, which returns
 * early if neither width nor ratio has changed, and otherwise ends by telling the event hub.
 */
#include "ui/widgets/UICanvasSize.h"

#include <algorithm>

#include "core/UtilEventManager.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Canvas.h"
#include "ui/stack/UISettingLogic.h"

REGISTER_COMPONENT(UICanvasSize);

void UICanvasSize::FindObjects() {
  if (isFindObjects) return;
  isFindObjects = true;
  if (!uiCanvas) uiCanvas = object->Get<Canvas>();
  if (!uiCanvasScaler && uiCanvas) uiCanvasScaler = uiCanvas->object->Get<CanvasScaler>();
}

void UICanvasSize::OnCreate() { FindObjects(); }

void UICanvasSize::OnEnable() {
  // A ratio of 0 matches no real screen, so each enabling makes a full pass.
  oldScreenRatio = 0;
  Adapt();
}

void UICanvasSize::Adapt() {
  if (!ActiveAndEnabled()) return;
  FindObjects();
  if (!uiCanvas) return;
  const float ratio = UISettingLogic::Instance()->GetScreenRatio();
  const float height = static_cast<float>(UISettingLogic::Instance()->GetScreenHeight());
  if (uiCanvas->object->Size().x == oldWidth && ratio == oldScreenRatio) return;
  // A ratio of 2 and a height of 640 give 1280 by 640.
  if (uiCanvasScaler && uiCanvasScaler->ReferenceResolution().y != height)
    uiCanvasScaler->SetReferenceResolution({ratio * height, height});
  // Read again, because the new resolution can change the canvas's width.
  oldWidth = uiCanvas->object->Size().x;
  oldScreenRatio = ratio;

  for (const stChangeScreen& rule : listChangeScreen) {
    if (!rule.isChangeScale || rule.sourceWidth <= 0 || !rule.rectSource) continue;
    // A source 1707 wide against 1138 gives 1.5, which a maxScale of 1.2 cuts to 1.2.
    float scale = rule.rectSource->Size().x / rule.sourceWidth;
    // Differences under two percent count as none.
    if (scale > 0.98f && scale < 1.02f) scale = 1;
    if (rule.maxScale > 0) scale = std::min(scale, rule.maxScale);
    // Applied last, so the lower bound wins if the two contradict each other.
    if (rule.minScale > 0) scale = std::max(scale, rule.minScale);
    for (Object* target : rule.listTarget)
      if (target) target->SetLocalScale(scale);
  }
  if (UtilEventManager* hub = UtilEventManager::Instance()) hub->hitCheckCanvasLayout(uiCanvas);
}

void UICanvasSize::stChangeScreen::Describe(Fields& f) {
  FIELDS(f, isChangeScale, maxScale, minScale, sourceWidth, rectSource, listTarget);
}
void UICanvasSize::Describe(Fields& f) { OPTIONAL_FIELDS(f, uiCanvas, uiCanvasScaler, listChangeScreen); }
