#pragma once

#include <string>
#include <vector>

#include "engine/base/Math.h"
#include "engine/objects/Component.h"
#include "engine/widgets/Pointer.h"

class ScrollView;
class Text;
class Toggle;
enum class LogLevel;

/// A window over the running game with the lines of the log, for testers. The back-quote key opens it while the debug
/// code has bit 8. Lines are gathered whether it stands there or not.
class DebugConsole : public Component, public HandlesBeginDrag, public HandlesDrag {
 public:
  struct ConsoleLog {
    std::string message, stackTrace;
    LogLevel type;
  };
  static constexpr int LOG_LIMITMAX = 4096, LOG_LIMITMIN = 4000;  // beyond the one, all but the other are dropped
  static constexpr int dispMaxLogs = 200;
  static const std::vector<ConsoleLog>& listlogs();
  static void HandleLog(const std::string& message, const std::string& stackTrace, LogLevel type);
  static void ClearListLog();

  static bool IsDisplayed();
  static void SetDisplayConsole(bool show);
  /// Writes all lines to a file and mails it. Without a name the file bears the product's.
  static void ConsoleSaveLog(std::string logName = {});

  void ScrollToBottom();
  void OnButton_Clear();
  void OnButton_ClearMemory();
  void OnButton_LogMemory();
  void OnButton_Save();
  void OnButton_Hide();
  void OnButton_UniqueID();
  void OnToggle_Console(bool on);

  void OnEnable() override;
  void OnFrame() override;
  void OnBeginDrag(PointerEvent& e) override;
  void OnDrag(PointerEvent& e) override;
  void Describe(Fields& f) override;

 private:
  void ShowNewLines();
  void ShowMemory();
  Ref<Object> Window, TitleBar, Lines, Line;
  Ref<Text> Memory;
  Ref<ScrollView> List;
  Ref<Toggle> ConsoleSwitch;
  long shown_ = 0;  // lines ever gathered, when they were last shown
  float memoryShownAt_ = -1;
  bool isMoved_ = false;
  int toEnd_ = 0;  // frames in which the list still has to be brought to its end
};
