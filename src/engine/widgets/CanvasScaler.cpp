/*
 * Works out the canvas scale from the reference size, and has the canvas beside it fit itself
 * again after each change; the fitting then calls back into FactorFor.
 */
#include <cmath>

#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Canvas.h"

REGISTER_COMPONENT(CanvasScaler);

void CanvasScaler::SetReferenceResolution(Vec2 size) {
  if (reference_ == size) return;
  reference_ = size;
  Apply();
}

void CanvasScaler::SetMatch(float match) {
  match = Clamp01(match);
  if (match_ == match) return;
  match_ = match;
  Apply();
}

float CanvasScaler::FactorFor(Vec2 screen) const {
  if (!(reference_.x > 0 && reference_.y > 0)) return 1;
  const float byWidth = screen.x / reference_.x, byHeight = screen.y / reference_.y;
  // Less than a percent is the rounding of a window's size: its height keeps whole pixels for that.
  constexpr float tolerance = 1.01f;
  // With reference 1138 × 640, a screen of 1024 × 768 gives 0.9 by width and 1.2 by height, so 0.9
  // is taken.
  if (match_ == 1 && byHeight > byWidth * tolerance) return byWidth;
  // A weighted geometric mean: factors 2 and 1.5 with match 0.5 give the root of 3, about 1.73.
  return std::pow(byWidth, 1 - match_) * std::pow(byHeight, match_);
}

void CanvasScaler::Apply() {
  if (Canvas* canvas = object->Get<Canvas>()) canvas->FitScreen();
}

void CanvasScaler::OnEnable() { Apply(); }
void CanvasScaler::OnFieldsSet() { Apply(); }
void CanvasScaler::Describe(Fields& f) { f("reference", reference_)("match", match_); }
