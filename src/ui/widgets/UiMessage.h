#pragma once

#include <string>
#include <vector>

#include "engine/objects/Component.h"

class Text;

/// Fills texts with messages by key and keeps them in the player's language. A text with a fixed message and no
/// parameter needs none of this: its layout tells the key.
class UiMessage : public Component {
 public:
  struct st_UiText {
    Ref<Text> uiText;
    std::string stringKey, strParameter;
    void Describe(Fields& f);
  };
  std::vector<st_UiText> listText;
  void OnEnable() override;
  void Describe(Fields& f) override;

 private:
  void Refresh();
  bool isFindObjects = false;
};
