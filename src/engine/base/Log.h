#pragma once

#include <functional>
#include <source_location>
#include <string>
#include <string_view>

enum class LogLevel { Error, Assert, Warning, Log, Exception };

/// The lowest log: safe from any thread. The game's own gated functions stand above it.
namespace Log {
void Write(LogLevel level, std::string_view line);
/// The terminal gets warnings and errors; plain lines only on request. Receivers get all.
void PrintLines(bool on);
/// Now it gets nothing at all: a receiver will print what matters.
void Mute(bool on);
inline void Error(std::string_view line) { Write(LogLevel::Error, line); }
inline void Warning(std::string_view line) { Write(LogLevel::Warning, line); }
inline void Line(std::string_view line) { Write(LogLevel::Log, line); }
/// The exception being handled, with where it was caught; for catch (...) blocks.
void CurrentException(std::string_view where);

/// Receivers are called on the main thread with line, stack and level. Plain lines and warnings have no stack, that of
/// an exception tells where it was thrown.
using Receiver = std::function<void(const std::string& line, const std::string& stack, LogLevel level)>;
int AddReceiver(Receiver receiver);
void RemoveReceiver(int token);
/// Names of the calling functions, innermost first, one a line.
std::string Stack(int skip = 0);
/// "Class::Method" of a source location, without return type and arguments.
std::string FunctionName(const std::source_location& where = std::source_location::current());
}  // namespace Log
