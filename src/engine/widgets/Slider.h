#pragma once

#include "engine/widgets/Button.h"

class Image;
class Object;

/// The value is held between minimum and maximum and read back held. Changing it by code raises the event, only on a
/// change. A maximum below the minimum is harmless: the value stays at the minimum.
class Slider : public Selectable, public HandlesDrag {
 public:
  Event<float> onChanged;
  float Value() const { return value_; }
  void SetValue(float value);
  float Max() const { return max_; }
  void SetMax(float max);
  float NormalizedValue() const;
  void SetNormalizedValue(float value);
  void SetWholeNumbers(bool on);
  Object* Handle() const { return handle_; }

  void OnPointerDown(PointerEvent& e) override;
  void OnDrag(PointerEvent& e) override;
  void OnEnable() override;
  void OnFieldsSet() override;
  void Describe(Fields& f) override;

 private:
  float Held(float value) const;
  void ShowValue();
  void Follow(const PointerEvent& e);
  float min_ = 0, max_ = 1, value_ = 0;
  bool wholeNumbers_ = false, vertical_ = false;
  Ref<Object> fill_, handle_;
};
