/*
 * Fills a card with the picture, name and description of one status effect and fits its height to
 * the description. SetCardData keeps the row, and UpdateCardData writes from it and does nothing
 * without one. ShowLayout must come last, because it measures the description that has just been
 * set.
 */
#include "ui/overlays/SlotSkillBuffText.h"

#include <algorithm>

#include "data/general/DataMain_SystemEffect.h"
#include "data/resources/ResManager.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/LayoutGroup.h"
#include "engine/widgets/Text.h"
#include "ui/UiSetters.h"

REGISTER_COMPONENT(SlotSkillBuffText);

void SlotSkillBuffText::Describe(Fields& f) {
  FIELDS(f, ui_BuffImage, ui_BuffName, ui_BuffDesc);
  CALLS(f, SetCardData);
}

void SlotSkillBuffText::SetCardData(const Value& sSystemEffectBase) {
  sSkillBuffBase = sSystemEffectBase.As<const DataMain_SystemEffectRow>();
  UpdateCardData();
}

void SlotSkillBuffText::UpdateCardData() {
  if (!sSkillBuffBase) return;
  const stResData_SystemEffect& effect = sSkillBuffBase->excelData;
  UtilFunction::SetUI_ImageSizeEnabled(ui_BuffImage, ResManager::GetResSprite(effect.buff_efx_image));
  ui_BuffName->SetText(effect.buff_efx_desc_ingame);
  ui_BuffDesc->SetText(effect.buff_efx_desc);
  ShowLayout();
}

void SlotSkillBuffText::ShowLayout() {
  constexpr float mostForText = 115, aroundText = 55;
  const Canvas* canvas = Canvas::Above(object);
  // Without a canvas, or with a scale of 0, the division below uses 1.
  const float scale = canvas && canvas->ScaleFactor() > 0 ? canvas->ScaleFactor() : 1;
  const float pixels = ui_BuffDesc->MeasureHeight(ui_BuffDesc->GetText(), {ui_BuffDesc->object->Size().x, mostForText});
  // The measured height is divided by the canvas scale before the limit applies: 120 at scale 2
  // gives 60, and 55 more makes 115. The card is at most 115 + 55 = 170 high.
  const float height = std::min(pixels / scale, mostForText) + aroundText;
  object->SetHeight(height);
  LayoutElement* room = object->GetOrAdd<LayoutElement>();
  room->minHeight = height;  // the column of the tooltip is lower than its cards
  room->Set(object->Size().x, height);
}
