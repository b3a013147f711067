#pragma once

#include <string>

#include "engine/objects/Component.h"

/// Sounds when its object is shown and when it is hidden.
class UiSoundPopup : public Component {
 public:
  std::string soundOpen = "FE_popup", soundClose;
  void OnEnable() override;
  void OnDisable() override;
  void Describe(Fields& f) override;
};
