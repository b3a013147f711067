#pragma once

#include <string>
#include <utility>
#include <vector>

#include "engine/base/Log.h"

/// The lines that the log gets while it lives, for tests that need no window.
class LogLines {
 public:
  LogLines()
      : token_(Log::AddReceiver(
            [this](const std::string& line, const std::string&, LogLevel) { lines_.push_back(line); })) {}
  ~LogLines() { Log::RemoveReceiver(token_); }
  LogLines(const LogLines&) = delete;
  LogLines& operator=(const LogLines&) = delete;
  /// Those since the last call.
  std::vector<std::string> Take() { return std::exchange(lines_, {}); }

 private:
  std::vector<std::string> lines_;
  int token_;
};
