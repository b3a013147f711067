#pragma once

#include <cstdint>

#include "engine/base/Thing.h"
#include "ui/stack/RvController.h"

class Button;
class Text;

/// Where a hero comes from, and the way to the scene that tells it. Payload: the hero's id.
class KxGamePopup_History : public RvController {
 public:
  void OnSet(const Value& data) override;
  void Describe(Fields& f) override;

  void OnButtonStory();
  void OnButtonClose() { CloseThis(); }

 private:
  Ref<Text> m_NameText, m_DescText;
  Ref<Button> m_StoryButton;
  std::int32_t story_ = 0;  // a scene of DataMain_Story; 0: none
};
