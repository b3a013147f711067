#pragma once

#include <string>
#include "engine/objects/Component.h"

class Text;

/// A counter of frames, the build's version and a line of status. The debug log switches the counter on.
class ShowFrameVersion : public Component {
 public:
  float ShowTimeScale() const { return _ftimescale; }  // uncalled
  void ShowTimeScale(float scale);                     // uncalled
  void statusText(const std::string& text);
  void OnCreate() override;
  void OnFirstFrame() override;
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  std::int32_t ShowFrameRate = 0;  // positive: frames don't wait for the display
  float _ftimescale = 1;
  bool isShowFps = false, isVersionText = false;
  Ref<Object> versionPanel;
  Ref<Text> FrameText, VersionText, StatusText;
  double timeA = 0;  // when the second that is being counted began
  std::int32_t fps = 0, lastFPS = 0;
};
