#pragma once

#include "core/log/Log.h"
#include "engine/base/Format.h"

/// The text of a trace, with the place that writes it.
struct TraceText {
  std::string_view format;
  UtilFunction::Where where;
  TraceText(const char* text, UtilFunction::Where at = UtilFunction::Where::current()) : format(text), where(at) {}
};

/// A line of the trace, built only while the trace is on. For source files.
template <class... Args>
void Trace(const TraceText& text, const Args&... args) {
  if (UtilFunction::IsDebugTime) UtilFunction::Log(Format(text.format, args...), text.where);
}
