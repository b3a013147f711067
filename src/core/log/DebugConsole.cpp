#include "core/log/DebugConsole.h"

#include <algorithm>

#include "core/UtilFunctionShell.h"
#include "core/log/ErrorReport.h"
#include "core/log/Log.h"
#include "core/log/LogFiles.h"
#include "core/log/Memory.h"
#include "core/settings/UserVersion.h"
#include "engine/assets/Assets.h"
#include "engine/base/Clock.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/device/Device.h"
#include "engine/device/Input.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/Toggle.h"

REGISTER_COMPONENT(DebugConsole);

namespace {
std::vector<DebugConsole::ConsoleLog> lines;
long gathered = 0;  // lines ever
Ref<DebugConsole> console;

/// Texts know their height only once they have their width.
constexpr int framesToEnd = 3;

const char* NameOf(LogLevel level) {
  static constexpr const char* names[] = {"Error", "Assert", "Warning", "Log", "Exception"};
  return names[static_cast<int>(level)];
}

Color ColorOf(LogLevel level) {
  if (level == LogLevel::Error || level == LogLevel::Exception) return {1, 0.35f, 0.35f, 1};
  return level == LogLevel::Warning ? Color{1, 0.9f, 0.3f, 1} : Color{1, 1, 1, 1};
}
}  // namespace

const std::vector<DebugConsole::ConsoleLog>& DebugConsole::listlogs() { return lines; }

void DebugConsole::HandleLog(const std::string& message, const std::string& stackTrace, LogLevel type) {
  lines.push_back({message, stackTrace, type});
  ++gathered;
  if (lines.size() > LOG_LIMITMAX) lines.erase(lines.begin(), lines.end() - LOG_LIMITMIN);
}

void DebugConsole::ClearListLog() {
  lines.clear();
  if (console) console->Lines->DestroyChildren();
}

bool DebugConsole::IsDisplayed() { return console && console->object->Active(); }

void DebugConsole::SetDisplayConsole(bool show) {
  if (!console && show) {
    const Ref<Object> layout = Assets::Load<Object>("DebugConsole");
    if (!layout) return;
    console = Object::Copy(layout, UtilFunctionShell::Instance()->object)->Get<DebugConsole>();
  }
  if (!console) return;
  if (show) {
    console->Window->SetOffsetMin({20, 20});
    console->Window->SetOffsetMax({-20, -20});
  }
  console->object->SetActive(show);
}

void DebugConsole::OnEnable() {
  if (ConsoleSwitch) ConsoleSwitch->SetOnSilently(UtilFunction::isConsoleLog);
  toEnd_ = framesToEnd;
}

void DebugConsole::OnFrame() {
  UtilFunction::StampKeyEscapeTime();  // the back key is the console's
  if (Input::KeyDown(Key::Escape)) return SetDisplayConsole(false);
  ShowNewLines();
  if (toEnd_ > 0) {
    --toEnd_;
    ScrollToBottom();
  }
  ShowMemory();
}

/// Rows are used again: the uppermost becomes the newest.
void DebugConsole::ShowNewLines() {
  const long isNew = std::min({gathered - shown_, static_cast<long>(lines.size()), static_cast<long>(dispMaxLogs)});
  shown_ = gathered;
  if (isNew == 0) return;
  // Who has scrolled up to read stays there.
  Canvas::UpdateAll();
  if (List->Content()->Size().y <= List->Viewport()->Size().y || List->NormalizedPosition().y < 0.001f)
    toEnd_ = framesToEnd;
  for (auto line = lines.end() - isNew; line != lines.end(); ++line) {
    Object* row = Lines->ChildCount() < dispMaxLogs ? Object::Copy(Line, Lines) : Lines->Child(0);
    row->SetAsLastSibling();
    row->SetActive(true);
    Text* text = row->Get<Text>();
    text->SetText(line->message);
    text->SetColor(ColorOf(line->type));
  }
}

void DebugConsole::ShowMemory() {
  const auto now = static_cast<float>(Clock::RealTime());
  if (memoryShownAt_ >= 0 && now < memoryShownAt_ + 1) return;  // it counts files
  memoryShownAt_ = now;
  Memory->SetText(UtilFunction::getCurrentMemory());
}

void DebugConsole::ScrollToBottom() {
  Canvas::UpdateAll();
  List->SetVerticalPosition(0);
}

void DebugConsole::ConsoleSaveLog(std::string logName) {
  if (logName.empty()) logName = UtilFunction::LogFileName("_Log");
  const std::string path = UtilFunction::LogFilePath(logName);
  if (UtilFunction::IsDebugTime) UtilFunction::Log("UtilFunction::ConsoleSaveLog() #0 iniPath=" + path);
  std::string text = "\r\n" + UtilFunction::SubConsoleBody(logName, path, "").body + "\r\n\n";
  for (const ConsoleLog& line : lines)
    text.append("\r\n(").append(NameOf(line.type)).append(") ") += line.message + "\n";
  if (!Files::WriteWhole(path, text)) {
    Log::Warning("*** Warning DebugConsole::ConsoleSaveLog(), can't write " + path);
    return;
  }
  UtilFunction::MailLogFile(logName, path, "");
  if (UtilFunction::IsDebugTime) UtilFunction::Log("UtilFunction::ConsoleSaveLog() #9");
}

void DebugConsole::OnButton_Clear() { ClearListLog(); }
void DebugConsole::OnButton_ClearMemory() {
  UtilFunction::ClearMemory();
  ClearListLog();
}
void DebugConsole::OnButton_LogMemory() { UtilFunction::LogSceneMemory(0); }
void DebugConsole::OnButton_Save() {
  ScrollToBottom();
  ConsoleSaveLog();
}
void DebugConsole::OnButton_Hide() { SetDisplayConsole(false); }
void DebugConsole::OnButton_UniqueID() {
  Device::SetClipboard(
      Format("v{0}_b{1}_{2}", UserVersion::bundleVersion, UtilFunction::strBuildCount(), Device::Id()));
}
void DebugConsole::OnToggle_Console(bool on) {
  if (on == UtilFunction::isConsoleLog) return;
  UtilFunction::isConsoleLog = on;
  if (!on) SetDisplayConsole(false);
}

void DebugConsole::OnBeginDrag(PointerEvent& e) { isMoved_ = e.hit && e.hit->IsBelow(TitleBar); }
void DebugConsole::OnDrag(PointerEvent& e) {
  if (!isMoved_) return;
  const Canvas* canvas = Canvas::Above(object);
  Window->SetAnchoredPosition(Window->AnchoredPosition() + e.delta / canvas->ScaleFactor());
}

void DebugConsole::Describe(Fields& f) {
  FIELDS(f, Window, TitleBar, Memory, List, Lines, Line, ConsoleSwitch);
  CALLS(f, OnButton_Clear);
  f.call("OnButton_Bottom", &DebugConsole::ScrollToBottom);
  CALLS(f, OnButton_ClearMemory, OnButton_LogMemory, OnButton_Save, OnButton_Hide, OnButton_UniqueID, OnToggle_Console);
}
