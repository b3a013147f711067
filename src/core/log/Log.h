#pragma once

#include <atomic>
#include <cstdint>
#include <initializer_list>
#include <source_location>
#include <string>
#include <string_view>

#include "engine/base/Format.h"

class Component;

/// The game's log. Log, LogWarning and LogFormat write only while the debug code has bit 1; LogError always writes and
/// feeds the error file. Test IsDebugTime or IsDebugLog before building a trace text.
///
/// House style: errors begin "*** Error ", warnings "*** Warning ", caught exceptions "*** Exception ", followed by
/// Class::Method() and the details.
namespace UtilFunction {
extern std::atomic<bool> IsDebugLog, IsDebugHttp, IsDebugTime, IsDebugMemory, isConsoleLog;
std::uint8_t UserDebugCode();
void SetUserDebugCode(std::uint8_t code);

/// Seconds since the first call: stamps of the back key, the busy and the wait lists.
float LogTime();
extern float m_KeyEscapeTime;  // the back key acts again half a second later
inline void StampKeyEscapeTime() { m_KeyEscapeTime = LogTime(); }
bool isShuttingDown();
extern std::int32_t nPauseCount;  // how often the application came back from a pause
extern std::string DebugOpenSceneName;
void AppQuit();

using Where = std::source_location;
void Log(std::string_view message, const Where& where = Where::current());
/// LogFormat("{0} of {1}", {done, all})
void LogFormat(std::string_view format, std::initializer_list<FormatArg> args, const Where& where = Where::current());
void LogWarning(std::string_view message, const Where& where = Where::current());
void LogError(std::string_view message, const Where& where = Where::current());
/// Stops in an attached debugger while the debug code has bit 1.
void LogBreak();  // uncalled
/// "Slot_3(SlotHeroCard)", or just the name where it says the type.
std::string LogComponentName(const Component* component);
/// " ---> DebugLoadTime, name=<component>, <method>() #<step>" when the trace is on.
void LogTrace(const Component* component, std::string_view step = "#1", const Where& where = Where::current());
}  // namespace UtilFunction
