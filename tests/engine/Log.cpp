/*
 * Checks that log lines reach their receivers with text, stack and level, and that function names
 * are read from the stack without their decoration. The fixture adds one receiver before a test
 * and removes it after, so heard_ holds what was logged during that test. The functions of
 * LogTestMap are the places whose names have to be found.
 */
#include "engine/base/Log.h"

#include <gtest/gtest.h>

#include <stdexcept>
#include <vector>

namespace {
struct Heard {
  std::string line, stack;
  LogLevel level;
};

class LogTest : public testing::Test {
 protected:
  void SetUp() override {
    token_ = Log::AddReceiver([this](const std::string& line, const std::string& stack, LogLevel level) {
      heard_.push_back({line, stack, level});
    });
  }
  void TearDown() override { Log::RemoveReceiver(token_); }
  int token_ = 0;
  std::vector<Heard> heard_;
};
}  // namespace

// Named functions with external linkage, to be found again in a stack.
struct LogTestMap {
  [[gnu::noinline]] static std::string Where() { return Log::FunctionName(); }
  // The comma stores the name first and then yields the address; neither the pointer result nor
  // the pair argument may show up in the name.
  const std::vector<int>* Cooperators(const std::pair<int, int>&) { return &(where_ = Log::FunctionName(), none_); }
  void operator()(int) const { where_ = Log::FunctionName(); }
  static inline std::string where_;
  std::vector<int> none_;
  template <class T>
  [[gnu::noinline]] std::vector<T> Load(int depth) {
    if (depth == 0) throw std::runtime_error("no such map");
    // Work is left to do after this call, so it is no tail call: Load(2) throws with three frames
    // of Load on the stack.
    std::vector<T> map = Load<T>(depth - 1);
    map.push_back({});
    return map;
  }
};

namespace {
TEST_F(LogTest, ReceiversGetLineStackAndLevel) {
  Log::Warning("one");
  Log::Error("two");
  ASSERT_EQ(heard_.size(), 2u);
  EXPECT_EQ(heard_[0].line, "one");
  EXPECT_EQ(heard_[0].level, LogLevel::Warning);
  EXPECT_EQ(heard_[1].level, LogLevel::Error);
  EXPECT_FALSE(heard_[1].stack.empty());
}

TEST_F(LogTest, AnExceptionTellsWhereItWasThrown) {
  try {
    LogTestMap().Load<int>(2);
  } catch (...) {
    Log::CurrentException("KxGameLobby::OnFrame");
  }
  try {
    throw 5;
  } catch (...) {
    Log::CurrentException("x");
  }
  ASSERT_EQ(heard_.size(), 2u);
  EXPECT_EQ(heard_[0].line, "KxGameLobby::OnFrame: no such map");
  EXPECT_EQ(heard_[0].level, LogLevel::Exception);
  // The prefix is 17 characters with its line break, so the template argument must be gone from
  // the name as well.
  EXPECT_EQ(heard_[0].stack.substr(0, 17), "LogTestMap::Load\n") << heard_[0].stack;
  EXPECT_EQ(heard_[1].line, "x: unknown exception");
}

TEST_F(LogTest, ReceiversMayLogLeaveAndFail) {
  int calls = 0;
  int other = 0;
  // "a" is call 1 and logs a further line, "b" is call 2, which leaves and then throws, and "c" no
  // longer comes here. The fixture's receiver hears all four.
  other = Log::AddReceiver([&](const std::string&, const std::string&, LogLevel) {
    if (++calls == 1) Log::Line("from a receiver");  // reaches the others only
    if (calls == 2) Log::RemoveReceiver(other);
    if (calls == 2) throw std::runtime_error("no disk");
  });
  Log::Line("a");
  Log::Line("b");
  Log::Line("c");
  EXPECT_EQ(calls, 2);
  ASSERT_EQ(heard_.size(), 4u);
  EXPECT_EQ(heard_[1].line, "from a receiver");
}

TEST(Log, FunctionNames) {
  EXPECT_EQ(LogTestMap::Where(), "LogTestMap::Where");
  LogTestMap map;
  map.Cooperators({});
  EXPECT_EQ(LogTestMap::where_, "LogTestMap::Cooperators");
  map(1);
  EXPECT_EQ(LogTestMap::where_, "LogTestMap::operator()");
}
}  // namespace
