#pragma once

#include "core/Log.h"
#include "engine/Format.h"

/// A line of the trace; its text is only built while the trace is on. For source files.
template <class... Args>
void Trace(std::string_view format, const Args&... args) {
  if (UtilFunction::IsDebugTime) UtilFunction::Log(Format(format, args...));
}
