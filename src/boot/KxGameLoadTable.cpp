/*
 * Shows the resource manager's load progress each frame as the fill of a radial image and as a
 * number. While IsLoadObject() is true both read 0; otherwise a progress of 0.426 becomes 43.
 */
#include "boot/KxGameLoadTable.h"

#include <cmath>

#include "data/ResManager.h"
#include "engine/Fields.h"
#include "engine/Image.h"
#include "engine/Text.h"

REGISTER_COMPONENT(KxGameLoadTable);

void KxGameLoadTable::OnFrame() {
  if (!resManager || !RadialSliderImage || !RadialSliderImage->object->ActiveInHierarchy()) return;
  const float value = resManager->IsLoadObject() ? 0 : resManager->LoadProgress();
  RadialSliderImage->SetFillAmount(value);
  if (sliderText) sliderText->SetText(std::to_string(std::lrint(value * 100)));
}

void KxGameLoadTable::Describe(Fields& f) {
  f("resManager", resManager)("sliderPanel", sliderPanel);
  f("RadialSliderImage", RadialSliderImage)("sliderText", sliderText);
}
