#pragma once

#include <string>
#include <vector>

#include "engine/objects/Component.h"

class Button;

/// Lets buttons sound otherwise than the theme does.
class UiSoundButton : public Component {
 public:
  struct st_UiButton {
    Ref<Button> uiButton;
    std::string soundFile = "Button_Effect";
    void Describe(Fields& f);
  };
  std::vector<st_UiButton> listButton;
  void OnFirstFrame() override;
  void Describe(Fields& f) override;
};
