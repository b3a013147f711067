#include "engine/device/DesktopServices.h"

#include <gtest/gtest.h>

#include <stdexcept>
#include <thread>

#include "engine/base/Clock.h"
#include "engine/objects/Fields.h"
#include "support/Harness.h"

namespace {
/// Stands for the component that hears the platform's SDK.
class SdkListener : public Component {
 public:
  std::vector<std::string> heard;
  void OnEvent(std::string text) { heard.push_back(std::move(text)); }
  void Describe(Fields& f) override { CALLS(f, OnEvent); }
};
REGISTER_COMPONENT(SdkListener);

class ServicesTest : public testing::Test {
 protected:
  // Runs while game_ still exists, since members are destroyed only after TearDown.
  void TearDown() override { ResetDesktop(); }
  Harness game_;
};

TEST_F(ServicesTest, SdkMessagesReachTheNamedObjectInOrder) {
  SdkListener* const listener = Object::Create("Sdk")->Add<SdkListener>();
  SendToObject("Sdk", "OnEvent", "one");
  std::thread([] {
    SendToObject("Sdk", "OnEvent", "two|x");
    SendToObject("Sdk", "Unknown", "");
    // Joining the thread puts its messages in the queue before the step, behind "one".
    SendToObject("Nobody", "OnEvent", "secret");
  }).join();
  EXPECT_TRUE(listener->heard.empty());
  game_.Step();
  EXPECT_EQ(listener->heard, (std::vector<std::string>{"one", "two|x"}));
  EXPECT_TRUE(game_.Logged("Nobody.OnEvent"));
  // The log names the object and the operation, but must not repeat the text sent.
  EXPECT_FALSE(game_.Logged("secret"));
}

TEST_F(ServicesTest, TheSdkIsCalledByName) {
  Desktop().sdk.methods["add"] = [](const SdkValues& values) {
    return std::get<std::int32_t>(values[0]) + std::get<std::int32_t>(values[1]);
  };
  EXPECT_EQ(Services().sdk->Call("add", {2, 3}), SdkValue(5));
  // The unknown name throws, yet the call is still noted with its values, as asked[1] shows.
  EXPECT_THROW(Services().sdk->Call("ad", {true, std::string("x"), {}}), std::invalid_argument);
  ASSERT_EQ(Desktop().sdk.asked.size(), 2u);
  EXPECT_EQ(Desktop().sdk.asked[1].values, (SdkValues{true, std::string("x"), {}}));
}

TEST_F(ServicesTest, SignInsAnswerInALaterFrame) {
  struct Case {
    SocialSignIn::Result result;
    bool loggedIn;
  };
  SocialSignIn& social = *Services().social;
  // Only the first case logs in: an empty first text or a set flag prevents it even without an
  // error.
  for (const Case& one : {Case{{"{}", "", false}, true}, Case{{"", "", false}, false}, Case{{"{}", "", true}, false},
                          Case{{"", "no network", false}, false}}) {
    Desktop().social.result = one.result;
    int answers = 0;
    social.LogIn({"public_profile"}, [&](const SocialSignIn::Result& result) {
      ++answers;
      EXPECT_EQ(result.error, one.result.error);
    });
    EXPECT_EQ(answers, 0);
    game_.Step();
    EXPECT_EQ(answers, 1);
    EXPECT_EQ(social.LoggedIn(), one.loggedIn);
    EXPECT_EQ(social.UserId().empty(), !one.loggedIn);
    // The next case must start logged out, or a failure could pass for a success.
    social.LogOut();
  }

  GameServices& games = *Services().games;
  std::vector<bool> answers;
  // The empty optional stands for a service that never answers, so three requests bring two
  // answers.
  for (const std::optional<bool> answer : {std::optional(true), std::optional(false), std::optional<bool>()}) {
    Desktop().games.answer = answer;
    games.Authenticate([&](bool done) { answers.push_back(done); });
    game_.Step();
  }
  EXPECT_EQ(answers, (std::vector{true, false}));
}

TEST_F(ServicesTest, WhatWasOnItsWayEndsWithTheStandIns) {
  int answers = 0;
  Services().push->onToken.Add([&](const std::string&) { ++answers; });
  Desktop().push.Token("a");
  game_.Step();
  EXPECT_EQ(answers, 1);
  Desktop().push.Token("b");
  Services().games->Authenticate([&](bool) { ++answers; });
  // The token "b" and the sign-in are both still waiting here and must be dropped, so the step
  // below leaves the count at 1.
  ResetDesktop();
  game_.Step();
  EXPECT_EQ(answers, 1);
  EXPECT_FALSE(Services().games->Authenticated());
}

TEST_F(ServicesTest, RemindersWaitUntilTheyAreCancelled) {
  Clock::SetUtc(1'000);
  Services().notifications->Schedule(90, 5'000, "{}");
  // The same number replaces the earlier reminder. The delay is in milliseconds, the clock in
  // seconds: 1,000 * 1,000 + 6,000 = 1,006,000.
  Services().notifications->Schedule(90, 6'000, "{}");
  Services().notifications->Schedule(100, 1, "{}");
  Services().notifications->Cancel(100);
  // Nothing waits under 7, and cancelling it must do no harm to the others.
  Services().notifications->Cancel(7);
  ASSERT_EQ(Desktop().notifications.waiting.size(), 1u);
  EXPECT_EQ(Desktop().notifications.waiting[90].dueMilliseconds, 1'006'000);
}
}  // namespace
