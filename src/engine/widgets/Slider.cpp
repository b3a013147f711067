/*
 * Holds a number within limits and shows it by stretching a fill and placing a handle. Presses and
 * drags go through Follow, which turns a screen point into a share of the track; that and the
 * setters end in SetValue, which limits the value, redraws and then raises the event.
 */
#include "engine/widgets/Slider.h"

#include <cmath>

#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Image.h"

REGISTER_COMPONENT(Slider);

float Slider::Held(float value) const {
  // Rounding comes before the limits, so a limit that is not whole can be the result: 2.8 becomes
  // 3, then 2.5 under a maximum of 2.5.
  if (wholeNumbers_) value = std::nearbyint(value);
  if (value > max_) value = max_;
  return value >= min_ ? value : min_;  // not-a-number and a maximum below the minimum end here too
}

void Slider::SetValue(float value) {
  value = Held(value);
  if (value_ == value) return;
  value_ = value;
  ShowValue();
  onChanged(value_);
}

void Slider::SetMax(float max) {
  if (max_ == max) return;
  max_ = max;
  // The share changes even if the value does not: 5 of 10 is 0.5, 5 of 20 is 0.25. SetValue would
  // return early and leave the old picture.
  ShowValue();
  SetValue(value_);
}

void Slider::SetWholeNumbers(bool on) {
  wholeNumbers_ = on;
  SetValue(value_);
}

float Slider::NormalizedValue() const { return max_ > min_ ? Clamp01((value_ - min_) / (max_ - min_)) : 0; }

void Slider::SetNormalizedValue(float value) { SetValue(max_ > min_ ? Lerp(min_, max_, value) : min_); }

void Slider::ShowValue() {
  const float at = NormalizedValue();
  if (Object* fill = fill_) {
    Image* image = fill->Get<Image>();
    if (image && image->GetType() == Image::Type::Filled)
      image->SetFillAmount(at);
    else if (fill->IsUi())
      fill->SetAnchors({0, 0}, vertical_ ? Vec2(1, at) : Vec2(at, 1));
  }
  if (Object* handle = handle_; handle && handle->IsUi()) {
    handle->SetAnchors(vertical_ ? Vec2(0, at) : Vec2(at, 0), vertical_ ? Vec2(1, at) : Vec2(at, 1));
    handle->SetPivot(vertical_ ? Vec2(0.5f, at) : Vec2(at, 0.5f));  // at the ends it stays inside
  }
}

void Slider::Follow(const PointerEvent& e) {
  // The handle runs along its parent, the fill along its own.
  const Object* part = handle_ ? handle_ : fill_;
  const Object* track = part && part != object && part->Parent() ? part->Parent() : object;
  const Rect area = track->Area();
  Vec2 local;
  if (area.width <= 0 || area.height <= 0 || !Pointers::ToLocal(track, e.position, local)) return;
  // The area starts at a negative place when the pivot is inside: from -100 with a width of 200,
  // local 50 gives 0.75.
  SetNormalizedValue(vertical_ ? (local.y - area.y) / area.height : (local.x - area.x) / area.width);
}

void Slider::OnPointerDown(PointerEvent& e) {
  Selectable::OnPointerDown(e);
  if (CanInteract()) Follow(e);
}

void Slider::OnDrag(PointerEvent& e) {
  if (CanInteract()) Follow(e);
}

void Slider::OnEnable() {
  Selectable::OnEnable();
  ShowValue();
}

void Slider::OnFieldsSet() {
  Selectable::OnFieldsSet();
  // Limits the loaded value directly, without raising the event.
  value_ = Held(value_);
  if (object->InScene()) ShowValue();  // before that, the fill may not have its own fields yet
}

void Slider::Describe(Fields& f) {
  Selectable::Describe(f);
  f("min", min_)("max", max_)("value", value_)("wholeNumbers", wholeNumbers_)("vertical", vertical_);
  f.optional("fill", fill_).optional("handle", handle_)("changed", onChanged);
}
