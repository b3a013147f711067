/*
 * Holds the debug switches and writes the program's log lines. One code byte sets the switches;
 * plain messages and warnings pass only while IsDebugLog is on, errors pass regardless. Each
 * message gets the log clock and its call site appended before it goes to the engine's Log.
 */
#include "core/Log.h"

#include "engine/App.h"
#include "engine/Clock.h"
#include "engine/Component.h"
#include "engine/Format.h"
#include "engine/Log.h"
#include "engine/Object.h"

namespace UtilFunction {
bool IsDebugLog = false, IsDebugHttp = false, IsDebugTime = false, IsDebugMemory = false, isConsoleLog = false;
float m_KeyEscapeTime = 0;
bool isShuttingDown = false;
std::string DebugOpenSceneName;
}  // namespace UtilFunction

namespace {
std::uint8_t debugCode = 0;

/// The message, the log clock and the place that logged it.
std::string Line(std::string_view message, const UtilFunction::Where& where) {
  std::string_view file = where.file_name();
  // Without a '/' the search gives npos, and npos + 1 wraps to 0, so the whole name stays.
  file.remove_prefix(file.find_last_of('/') + 1);
  return Format("{0}\n logtime={1}, Method={2}, File={3}, Line={4}", message, UtilFunction::LogTime(),
                Log::FunctionName(where), file, where.line());
}
}  // namespace

std::uint8_t UtilFunction::UserDebugCode() { return debugCode; }

void UtilFunction::SetUserDebugCode(std::uint8_t code) {
  // One bit per switch: code 9 (1 + 8) turns on IsDebugLog and isConsoleLog and turns the rest
  // off.
  debugCode = code;
  IsDebugLog = code & 1;
  IsDebugHttp = code & 2;
  IsDebugTime = code & 4;
  isConsoleLog = code & 8;
  IsDebugMemory = false;
}

float UtilFunction::LogTime() {
  // The clock starts at the first call, not at program start, so that call returns about 0.
  static const std::int64_t start = Clock::RealMilliseconds();
  return static_cast<float>(Clock::RealMilliseconds() - start) / 1000;
}

void UtilFunction::AppQuit() { App::Quit(); }

void UtilFunction::Log(std::string_view message, const Where& where) {
  if (IsDebugLog) Log::Line(Line(message, where));
}
void UtilFunction::LogWarning(std::string_view message, const Where& where) {
  if (IsDebugLog) Log::Warning(Line(message, where));
}
void UtilFunction::LogError(std::string_view message, const Where& where) { Log::Error(Line(message, where)); }

std::string UtilFunction::LogComponentName(const Component* component) {
  if (!component) {
    LogWarning("*** Warning UtilFunction::GetComponentName() #3 type null");
    return "null";
  }
  const std::string& name = component->object->Name();
  const std::string& type = component->ClassName();
  if (name.empty()) return type;
  // A name that begins with its type needs no addition: with the type Shop, ShopPanel stays as it
  // is, while Left becomes Left(Shop).
  if (StartsWith(name, type) || StartsWith(name, "KxGame") || StartsWith(name, "OpTyped")) return name;
  return name + "(" + type + ")";
}

void UtilFunction::LogTrace(const Component* component, std::string_view step, const Where& where) {
  if (!IsDebugTime) return;
  std::string method = Log::FunctionName(where);
  if (const std::size_t colons = method.rfind("::"); colons != std::string::npos) method.erase(0, colons + 2);
  // Passing where on makes the line name the caller of LogTrace. Log tests IsDebugLog too, so both
  // switches must be on.
  Log(Format(" ---> DebugLoadTime, name={0}, {1}() {2}", LogComponentName(component), method, step), where);
}
