#pragma once

#include "engine/objects/Component.h"
#include "engine/objects/Routine.h"

class Button;
class Text;

/// Tries one orientation of the screen after the other, and tells what came of it.
class TestScreenRotate : public Component {
 public:
  Routine OnButton_ScreenOrientation();
  void Test_ScreenConmplete();
  void OnButton_ScreenGraphicQuaility();
  void OnButton_ScreenResolution();
  void OnButton_Quit();
  void Describe(Fields& f) override;

 private:
  enum Code : std::int32_t { unknown = 0, automatic = 5 };  // between them the values of ScreenOrientation
  Routine ShowText();
  const char* NameOfCode() const;

  Ref<Button> screenButton;
  Ref<Text> descText;
  std::int32_t testScreen = automatic;  // tried last
};
