#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/objects/Component.h"
#include "platform/VPEventHandler.h"

class Button;
class Text;

/// A developer's page of buttons in two columns, each for one call to the platform's SDK. Answers go to the trace log.
class SdkButtonMenu : public Component {
 public:
  /// Sizes in pixels of the screen.
  struct UIProperty {
    int buttonWidth, buttonHeight, fontSize;
  };
  static UIProperty CalculateUIProperty(int screenWidth);

  void OnFirstFrame() override;
  void OnFrame() override;
  void Describe(Fields& f) override;

 protected:
  struct Entry {
    const char* text;
    std::function<void()> press;  // none: only a line in the trace log
  };
  virtual std::vector<Entry> Left() = 0;
  virtual std::vector<Entry> Right() = 0;
  virtual void OnRetryPurchase(const std::string& msg);

 private:
  void AddColumn(const std::vector<Entry>& entries, int column);
  void Place();
  struct Placed {
    Ref<Object> button;
    int column, row;
  };
  std::vector<Placed> buttons_;
  int width_ = 0;    // of the screen that they are placed for
  float scale_ = 0;  // of the canvas, which follows a new size of the screen a frame later
  Ref<Text> Title;
  Ref<Button> Template;
};
