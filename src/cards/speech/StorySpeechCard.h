#pragma once

#include <string>

#include "engine/base/Math.h"
#include "engine/objects/Component.h"

class Fields;
class Object;
class Text;

/// A speech bubble that is as large as its text, up to a limit.
class StorySpeechCard : public Component {
 public:
  struct stStoryUI {
    Ref<Object> ui_StoryRect;
    Ref<Text> ui_StorySpeech;
    Vec2 ui_MaxSize{350, 250};
    void Describe(Fields& f);
  };

  void SetStorySpeech(const std::string& storyText);
  Text* GetStorySpeechText() const { return ui_StoryData.ui_StorySpeech; }  // uncalled
  void OnButton_StorySpeech() { isItemUpdate = true; }
  void ShowLayout_StoryText();

  void OnCreate() override;
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  void Resize(Vec2 size);

  stStoryUI ui_StoryData;
  bool isItemUpdate = true;
};
