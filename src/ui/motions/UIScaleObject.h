#pragma once

#include <vector>

#include "engine/objects/Component.h"

/// Lets things pop up one after the other when it first appears.
class UIScaleObject : public Component {
 public:
  struct st_UiScale {
    Ref<Object> uiScale;
    float toScale = 1, duration = 0.2f, delay = 0;
    void Describe(Fields& f);
  };
  void OnCreate() override;
  void OnFirstFrame() override;
  void Describe(Fields& f) override;

 private:
  std::vector<st_UiScale> listScale;
};
