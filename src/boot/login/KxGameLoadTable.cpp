/*
 * Polls the resource manager each frame and, while the dial is visible, shows its progress as a
 * radial fill and a percentage.
 */
#include "boot/login/KxGameLoadTable.h"

#include <cmath>

#include "data/resources/ResManager.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"

REGISTER_COMPONENT(KxGameLoadTable);

void KxGameLoadTable::OnFrame() {
  if (!resManager || !RadialSliderImage || !RadialSliderImage->object->ActiveInHierarchy()) return;
  const float value = resManager->IsLoadObject() ? 0 : resManager->LoadProgress();
  RadialSliderImage->SetFillAmount(value);
  // Rounded to the nearest whole number, not cut off: 0.426 reads 43.
  if (sliderText) sliderText->SetText(std::to_string(std::lrint(value * 100)));
}

void KxGameLoadTable::Describe(Fields& f) { FIELDS(f, resManager, sliderPanel, RadialSliderImage, sliderText); }
