/*
 * Holds the switches of the log and turns messages into finished lines for the engine's log.
 * SetUserDebugCode derives the switches from one code, and the writing functions test them before
 * they build a line. LogError skips that test and also passes its line to Send_LogErrorHandler,
 * which may keep and mail it. LogTrace tests IsDebugTime but writes through Log, so a trace needs
 * both bit 1 and bit 4.
 */
#include "core/log/Log.h"

#include "core/log/LogFiles.h"
#include "core/log/Memory.h"
#include "engine/base/Clock.h"
#include "engine/base/Files.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/objects/App.h"
#include "engine/objects/Component.h"
#include "engine/objects/Object.h"

namespace UtilFunction {
std::atomic<bool> IsDebugLog = false, IsDebugHttp = false, IsDebugTime = false, IsDebugMemory = false,
                  isConsoleLog = false;
float m_KeyEscapeTime = 0;
std::int32_t nPauseCount = 0;
std::string DebugOpenSceneName;
}  // namespace UtilFunction

namespace {
std::uint8_t debugCode = 0;

/// The message, the log clock and the place that logged it.
std::string Line(std::string_view message, const UtilFunction::Where& where) {
  std::string_view file = where.file_name();
  // Without a slash find_last_of gives npos, and npos + 1 is 0, so the name stays whole.
  file.remove_prefix(file.find_last_of('/') + 1);
  const std::string memory = UtilFunction::IsDebugMemory ? ", showMemory=" + UtilFunction::strShowMemory() : "";
  return Format("{0}\n logtime={1}{2}, Method={3}, File={4}, Line={5}", message, UtilFunction::LogTime(), memory,
                Log::FunctionName(where), file, where.line());
}
}  // namespace

std::uint8_t UtilFunction::UserDebugCode() { return debugCode; }

void UtilFunction::SetUserDebugCode(std::uint8_t code) {
  // Code 5 is 1 + 4: lines and time traces are on, HTTP and console are off.
  debugCode = code;
  IsDebugLog = code & 1;
  Log::PrintLines(IsDebugLog);
  IsDebugHttp = code & 2;
  IsDebugTime = code & 4;
  isConsoleLog = code & 8;
  // No bit stands for this one. Each new code switches it off, so it has to be set after this
  // call.
  IsDebugMemory = false;
}

float UtilFunction::LogTime() {
  // The first call fixes the start and so returns about 0. The difference is taken in whole
  // milliseconds before the conversion, since a float could not hold the full clock value exactly.
  static const std::int64_t start = Clock::RealMilliseconds();
  return static_cast<float>(Clock::RealMilliseconds() - start) / 1000;
}

bool UtilFunction::isShuttingDown() { return App::Quitting(); }

void UtilFunction::AppQuit() {
  if (IsDebugTime) Log(Format(" ---> DebugLoadTime, UtilFunction::AppQuit() #1 isShuttingDown={0}", isShuttingDown()));
  App::Quit();
}

void UtilFunction::Log(std::string_view message, const Where& where) {
  if (IsDebugLog) Log::Line(Line(message, where));
}
void UtilFunction::LogFormat(std::string_view format, std::initializer_list<FormatArg> args, const Where& where) {
  if (IsDebugLog) Log::Line(Line(Format(format, args), where));
}
void UtilFunction::LogWarning(std::string_view message, const Where& where) {
  if (IsDebugLog) Log::Warning(Line(message, where));
}
void UtilFunction::LogError(std::string_view message, const Where& where) {
  // Built even while the log is off, because the error file needs it. Both receivers get the same
  // line with the same logtime.
  const std::string line = Line(message, where);
  Log::Error(line);
  Send_LogErrorHandler(line);
}

void UtilFunction::LogBreak() {
  if (!IsDebugLog) return;
  // The kernel writes the process id of the tracer here, and 0 without one. The trap would end a
  // program that no debugger watches, so an unreadable file also means no stop.
  const std::string status = Files::Read("/proc/self/status").value_or("");
  if (Contains(status, "TracerPid:") && !Contains(status, "TracerPid:\t0\n")) __builtin_debugtrap();
}

std::string UtilFunction::LogComponentName(const Component* component) {
  if (!component) {
    LogWarning("*** Warning UtilFunction::GetComponentName() #3 type null");
    return "null";
  }
  const std::string& name = component->object->Name();
  const std::string& type = component->ClassName();
  if (name.empty()) return type;
  // An object "SlotHeroCard_2" of type SlotHeroCard already tells its type and keeps its name.
  if (name.starts_with(type) || name.starts_with("KxGamePlay02")) return name;
  if (name.starts_with("KxGame") || name.starts_with("OpTyped")) {
    LogWarning("*** Warning UtilFunction::GetComponentName() #1 name=" + name + ", typeName=" + type);
    return name;
  }
  return name + "(" + type + ")";
}

void UtilFunction::LogTrace(const Component* component, std::string_view step, const Where& where) {
  if (!IsDebugTime) return;
  std::string method = Log::FunctionName(where);
  // Cuts "Shop::OnEnable" down to "OnEnable". The caller's place is passed on below, or each trace
  // would name LogTrace as its origin.
  if (const std::size_t colons = method.rfind("::"); colons != std::string::npos) method.erase(0, colons + 2);
  Log(Format(" ---> DebugLoadTime, name={0}, {1}() {2}", LogComponentName(component), method, step), where);
}
