#include <gtest/gtest.h>

#include <cstdio>
#include <cstdlib>
#include <deque>
#include <string>

#include "engine/base/Log.h"
#include "support/LastWords.h"

namespace {
/// Tests provoke errors by the hundred, which nobody wants to read as long as all is well. So the terminal gets nothing
/// of the log but the last lines of a test that has failed. With LOG=1 it gets everything, as it comes.
class QuietLog : public testing::EmptyTestEventListener {
  void OnTestStart(const testing::TestInfo&) override {
    Log::Mute(true);
    receiver_ = Log::AddReceiver([this](const std::string& line, const std::string& stack, LogLevel level) {
      constexpr std::size_t told = 40;
      last_.push_back(level == LogLevel::Exception ? line + "\n" + stack : line);
      if (last_.size() > told) last_.pop_front();
    });
  }
  void OnTestEnd(const testing::TestInfo& test) override {
    Log::RemoveReceiver(receiver_);
    Log::Mute(false);
    if (test.result()->Failed()) TellLast();
    last_.clear();
  }
  void TellLast() const {
    if (last_.empty()) return;
    std::fprintf(stderr, "The log's last lines (LOG=1 prints them all, as they come):\n");
    for (const std::string& line : last_) std::fprintf(stderr, "  %s\n", line.c_str());
  }

  int receiver_ = 0;
  std::deque<std::string> last_;
  const LastWords lastWords_{[this] { TellLast(); }};
};

const bool isQuiet = [] {
  if (!std::getenv("LOG")) testing::UnitTest::GetInstance()->listeners().Append(new QuietLog);
  return true;
}();
}  // namespace
