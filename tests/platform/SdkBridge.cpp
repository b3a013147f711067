/*
 * Checks the bridge between the game and its platform SDK from both ends: the calls that go out
 * and the answers that come back as text messages. A typical test calls VPPlugController, steps
 * the harness so that SdkDevice can answer, and reads what the handlers wrote into `heard_`.
 * Others feed messages straight into OnEvent and OnEvent2, or look at the last call recorded in
 * Desktop(). The controller and the device are shared objects, so the fixture resets the device
 * before and after a test. Masking in the log, scaling of pictures and the layout of JSON come
 * last.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <functional>
#include <stdexcept>
#include <vector>

#include "core/Upward.h"
#include "engine/assets/Assets.h"
#include "engine/base/Clock.h"
#include "engine/device/DesktopServices.h"
#include "platform/PropertyBuilder.h"
#include "platform/VPPlugController.h"
#include "platform/VPUtils.h"
#include "standin/device/SdkDevice.h"
#include "support/Harness.h"
#include "support/LogLines.h"

namespace {
using Answer = SdkDevice::Answer;

class SdkBridge : public testing::Test {
 protected:
  SdkBridge() { device_.Reset(); }
  // Runs while `game_` still exists, as members are destroyed after this body.
  ~SdkBridge() override {
    ResetDesktop();
    device_.Reset();
  }

  /// Writes down what becomes of a call.
  VPEventHandler Heard() {
    // The first handler is the one for success and marks its answer with a plus, the second marks
    // a failure with a minus. Both write into the fixture, so they must not be called after the
    // test is over.
    return {[this](const std::string& answer) { heard_.push_back("+" + answer); },
            [this](const std::string& answer) { heard_.push_back("-" + answer); }};
  }
  // Hands the answers over and leaves `heard_` empty, so that the next check sees new ones only.
  std::vector<std::string> TakeHeard() { return std::exchange(heard_, {}); }
  static Json Parsed(const std::string& heard) {
    Json json;
    // Skips the plus or minus that Heard put in front, so the string must not be empty.
    EXPECT_TRUE(Json::Parse(std::string_view(heard).substr(1), json)) << heard;
    return json;
  }

  Harness game_;
  SdkDevice& device_ = SdkDevice::Instance();
  VPPlugController& sdk_ = *VPPlugController::Instance();
  std::vector<std::string> heard_;
};

TEST_F(SdkBridge, LoginsComeBackInALaterFrame) {
  // Makes one login and returns its member id. The handler must not be called from within the
  // login itself but in a later step, and then exactly once; callers may rely on having returned
  // before the answer arrives.
  const auto memberOf = [&](const std::function<void()>& login) {
    login();
    EXPECT_TRUE(heard_.empty());
    game_.Step();
    const std::vector<std::string> heard = TakeHeard();
    EXPECT_EQ(heard.size(), 1u);
    return Parsed(heard.at(0))["value"]["member"]["member_id"].Int64();
  };
  const std::int64_t guest = memberOf([&] { sdk_.LoginByProviderSNS("GUEST", "", {}, {}, Heard()); });
  const std::int64_t friendly = memberOf([&] { sdk_.LoginByProviderSNS("GOOGLE", "player-1", {}, {}, Heard()); });
  EXPECT_NE(guest, friendly);
  // The other way of logging in as a guest leads to the same member, and the cached call returns
  // that id at once, as text and without a handler.
  EXPECT_EQ(memberOf([&] { sdk_.LoginByGamePlayIdGuest(Heard()); }), guest);
  EXPECT_EQ(sdk_.LoginByGamePlayIdGuestCache({}), std::to_string(guest));

  struct Case {
    Answer answer;
    const char* heard;
  };
  for (const Case& one : {Case{Answer::Refused, "-{\"response_code\":300,\"result_msg\":\"LOGIC_FAIL\"}"},
                          Case{Answer::Cancelled, "-{\"response_code\":500,\"result_msg\":\"USER_CANCEL\"}"}}) {
    device_.Next("LoginByProviderSNS", one.answer);
    sdk_.LoginByProviderSNS("GOOGLE", "player-1", {}, {}, Heard());
    game_.Step();
    EXPECT_EQ(TakeHeard(), std::vector<std::string>{one.heard});
  }
  // An answer that never comes, or breaks off, calls neither handler, even after a second. Nothing
  // here turns silence into a failure.
  for (const Answer silent : {Answer::Silent, Answer::CutOff}) {
    device_.Next("LoginByProviderSNS", silent);
    sdk_.LoginByProviderSNS("GOOGLE", "player-1", {}, {}, Heard());
    game_.Run(1);
    EXPECT_TRUE(heard_.empty());
  }
}

TEST_F(SdkBridge, PurchasesAreToldUntilTheyAreFinished) {
  // The option makes a login bring purchases that were paid but not finished. Without it the lost
  // answer below would not come back through OnRetryPurchase.
  sdk_.Initialize(PropertyBuilder(7, "k", "s").UseRetryUnfinishedPurchaseOnLogin(true).ToJSON());
  std::vector<std::string> retried;
  sdk_.OnRetryPurchase.Add(&sdk_, [&](const std::string& receipt) { retried.push_back(receipt); });

  device_.Next("purchase", Answer::Cancelled);
  EXPECT_TRUE(sdk_.Purchase("gems", Heard()));
  game_.Step();
  EXPECT_EQ(TakeHeard().at(0)[0], '-');
  // A cancelled purchase was never paid, so there is nothing to tell again.
  EXPECT_TRUE(device_.unfinished.empty());

  // Paid, and the answer is lost on its way: the next login brings it.
  device_.Next("purchase", Answer::CutOff);
  sdk_.Purchase("gems", Heard());
  game_.Step();
  EXPECT_TRUE(heard_.empty());
  sdk_.LoginByProviderSNS("GUEST", "", {}, {}, {});
  game_.Step();
  ASSERT_EQ(retried.size(), 1u);

  // The pieces of the lost answer don't mix with those of the next one.
  device_.Next("purchase", Answer::InParts);
  sdk_.Purchase("gold", Heard());
  game_.Step();
  ASSERT_EQ(heard_.size(), 1u);
  const Json receipt = Parsed(heard_[0])["value"];
  EXPECT_EQ(receipt["store_product_id"].Text(), "gold");
  EXPECT_FALSE(receipt["purchase_token"].Text().empty());
  // Finishing takes both ids from the receipt and removes this purchase alone. The gems, told
  // again but never finished, are the one that remains.
  sdk_.FinishPurchase(receipt["purchase_id"].Text(), receipt["pay_id"].Text());
  EXPECT_EQ(device_.unfinished.size(), 1u);
  EXPECT_FALSE(device_.unfinished.contains(receipt["pay_id"].Text()));
}

TEST_F(SdkBridge, PricesAndTheCountryAreAsked) {
  // Gems get a price of their own, while gold shows the one the device has by default. Both come
  // back as text, not as numbers.
  device_.prices["gems"] = 990'000;
  sdk_.GetPriceLocalization({"gems", "gold"}, Heard());
  sdk_.Request("/geoip/country/code/info", "", "GET", false, {}, Heard());
  sdk_.Request("/unknown", "", "GET", false, {}, Heard());
  game_.Step();
  // The three answers arrive in the order of the calls, which is why the checks below can go by
  // index. The unknown path is answered too, as a failure.
  ASSERT_EQ(heard_.size(), 3u);
  const Json value = Parsed(heard_[0])["value"];
  EXPECT_EQ(value["price_currency_code"].Text(), "JPY") << "that of the region";
  EXPECT_EQ(value["price"].Write(), R"({"gems":"990000","gold":"120000000"})");
  EXPECT_EQ(Parsed(heard_[1])["value"].Text(), "KR");
  EXPECT_EQ(heard_[2][0], '-');
}

TEST_F(SdkBridge, TheLogReachesTheDevice) {
  // Goes through the hook that the core code uses. The record arrives without Initialize and
  // without a step in between.
  Upward().SendLogRecord("downloadtime", "{}");
  EXPECT_EQ(device_.records, (std::vector<std::pair<std::string, std::string>>{{"downloadtime", "{}"}}));
}

TEST_F(SdkBridge, PoliciesPagesAndPermissions) {
  using enum Constants::Android::Permission;
  sdk_.SetPublisherPolicy(true);
  sdk_.CheckPublisherPolicy(Heard());
  // The first two values are the consent in general and the one for the night, as the two
  // questions below show.
  sdk_.SetAdvertisePolicy(true, false, true);
  EXPECT_TRUE(sdk_.IsAdvertiseTerm());
  EXPECT_FALSE(sdk_.IsAdvertiseNightTerm());
  int closed = 0;
  sdk_.OnViewClose.Add(&sdk_, [&](const std::string&) { ++closed; });
  EXPECT_TRUE(sdk_.OpenCustomerCenter("KO", "b"));
  sdk_.OpenTermsAndPolicy();
  // Returns the permissions still missing, not the ones held: both before the grant, none after
  // it.
  EXPECT_EQ(sdk_.HasPermissions({GET_ACCOUNTS, CAMERA}), (VPPlugController::Permissions{GET_ACCOUNTS, CAMERA}));
  sdk_.GrantPermissions({GET_ACCOUNTS, CAMERA}, Heard());
  game_.Step();
  // The policy was asked before the permissions, so its answer comes first.
  EXPECT_TRUE(Parsed(heard_.at(0))["value"]["agree"].Flag());
  EXPECT_EQ(heard_.size(), 2u);
  // One closing for the customer center and one for the terms.
  EXPECT_EQ(closed, 2);
  EXPECT_TRUE(sdk_.HasPermissions({GET_ACCOUNTS, CAMERA}).empty());
}

/// The SDK knows the values by their places.
TEST_F(SdkBridge, CallsHaveTheOrderTheSdkExpects) {
  // `none` is a value that was not given. The star takes the place of the key under which an
  // answer finds its handler, since that key can't be written down in advance.
  const SdkValue none, key = std::string("*");
  const auto text = [](const char* value) { return SdkValue(std::string(value)); };
  struct Case {
    std::function<void()> call;
    std::string method;
    SdkValues values;
  };
  using enum Constants::Android::Permission;
  // The order sent often differs from the order of the parameters: setPushGroup puts the country
  // before the group, and request has the key last where others have it first. A login without a
  // handler sends an empty key, and one without a token sends none. An absent text drops the value
  // altogether, while an empty one is still sent. The alarm's 5000000000 doesn't fit into 32 bits,
  // and the types are compared along with the values.
  const std::vector<Case> cases = {
      {[&] { sdk_.SetPushGroup("group", "KR", Heard()); }, "setPushGroup", {key, text("KR"), text("group")}},
      {[&] { sdk_.Request("/p", "{}", "POST", true, {}, Heard()); },
       "request",
       {text("/p"), text("{}"), text("POST"), true, none, key}},
      {[&] { sdk_.LoginByProviderSNS("FB", "1", "token", {}, Heard()); },
       "LoginByProviderSNS",
       {key, text("FB"), text("1"), text("token"), none}},
      {[&] { sdk_.LoginByProviderSNS("FB", "1", {}, {}, {}); },
       "LoginByProviderSNS",
       {text(""), text("FB"), text("1"), none, none}},
      {[&] { sdk_.CheckPublisherPolicy(std::nullopt, Heard()); }, "checkPublisherPolicy", {key}},
      {[&] { sdk_.CheckPublisherPolicy("", Heard()); }, "checkPublisherPolicy", {key, text("")}},
      {[&] { sdk_.GrantPermissions({GET_ACCOUNTS, CAMERA}, Heard()); },
       "grantPermissions",
       {key, text("android.permission.GET_ACCOUNTS:android.permission.CAMERA")}},
      {[&] { sdk_.Purchase("p", "payload", {}); }, "purchase", {text("p"), text("payload")}},
      {[&] { sdk_.Purchase("p", true, {}); }, "purchase", {text("p"), true}},
      {[&] { sdk_.RegisterAlarm(1, 5'000'000'000, "{}"); },
       "registerAlarm",
       {std::int32_t(1), std::int64_t(5'000'000'000), text("{}")}},
  };
  for (const Case& one : cases) {
    SCOPED_TRACE(one.method);
    one.call();
    // A copy, because the loop below overwrites keys in it.
    ScriptedSdk::Asked asked = Desktop().sdk.asked.back();
    // Where a star is expected, a text of 36 characters passes as a key and is replaced by the
    // star. The loop stops at the shorter list, and a difference in length is still found by the
    // comparison after it.
    for (std::size_t i = 0; i < asked.values.size() && i < one.values.size(); ++i) {
      const std::string* value = std::get_if<std::string>(&asked.values[i]);
      if (one.values[i] == key && value && value->size() == 36) asked.values[i] = key;
    }
    EXPECT_EQ(asked.method, one.method);
    EXPECT_EQ(asked.values, one.values);
  }
  EXPECT_THROW(sdk_.PushPublish({"1"}, "hi", {}), std::logic_error);
}

TEST_F(SdkBridge, StandingAnswersFindTheirListener) {
  for (VPPlugController::StandingEvent* event : {&sdk_.OnRetryPurchase, &sdk_.OnForceClose})
    event->Add(&sdk_, [this](const std::string& answer) { heard_.push_back("!" + answer); });
  struct Case {
    const char* message;
    std::vector<std::string> heard;
    const char* logged;
  };
  const auto expect = [&](const std::vector<Case>& cases) {
    for (const Case& one : cases) {
      SCOPED_TRACE(one.message);
      sdk_.OnEvent(one.message);
      EXPECT_EQ(TakeHeard(), one.heard);
      EXPECT_TRUE(game_.Logged(one.logged));
    }
  };
  // A message is receiver, method and answer, split at the first two bars, so the answer `a|b`
  // keeps its own. An empty answer is still delivered, but a missing second bar is an error.
  // `Main` is not `main`, and its listener hears nothing. With no purchase under way, onPurchase
  // goes to OnRetryPurchase. The log gives the length of an answer or message, 3 for `a|b` and 17
  // for `main|onForceClose`, instead of its text.
  expect({{"main|onPurchase|a|b", {"!a|b"}, "call OnRetryPurchase for iOS. param:(3 characters)"},
          {"main|onForceClose|", {"!"}, "Unregistered callback handler: onForceClose"},
          {"main|onLogout|x", {}, "Unregistered callback handler: onLogout"},
          {"main|onSomething|x", {}, "Callback handler method : onSomething"},
          {"Main|onForceClose|x", {}, "Unregistered callback handler: onForceClose"},
          {"", {}, "VPListener parse error"},
          {"main|onForceClose", {}, "VPListener parse error. source:(17 characters),e:"}});
  // A purchase sends no key, so its answers come addressed to `main`. Its handler stays in place
  // after the first answer and takes precedence over OnRetryPurchase: the later ones are marked
  // with minus and plus, not with the exclamation mark.
  sdk_.Purchase("gems", Heard());
  game_.Step();
  TakeHeard();
  expect({{"main|onPurchaseFail|x", {"-x"}, "onPurchaseFail"}, {"main|onPurchase|y", {"+y"}, "onPurchase"}});

  // The handler of a call hears one answer, and may begin the next call from within.
  std::string second;
  sdk_.Request("/a", "", "GET", false, {},
               {[&](const std::string& answer) {
                  heard_.push_back(answer);
                  sdk_.Request("/b", "", "GET", false, {}, Heard());
                },
                {}});
  // The key is the last of the six values of `request`. It is read before the first answer,
  // because the handler then makes a call of its own, which becomes the last one asked.
  const std::string key = std::get<std::string>(Desktop().sdk.asked.back().values[5]);
  // The second message with the same key finds no handler any more, so `a|b` is heard once.
  for (int i = 0; i < 2; ++i) sdk_.OnEvent(key + "|onRequest|a|b");
  EXPECT_EQ(TakeHeard(), std::vector<std::string>{"a|b"});
}

TEST_F(SdkBridge, LongAnswersCountOnlyWhenWhole) {
  sdk_.OnForceClose.Add(&sdk_, [this](const std::string& answer) { heard_.push_back(answer); });
  LogLines log;
  struct Case {
    const char* name;
    std::vector<const char*> parts;
    std::vector<std::string> heard;
    bool isFault;
  };
  // A part is its number, the count and a piece that may contain bars. The pieces are joined by
  // number, so `b|c` before `a` gives `ab|c`. The same part with the same text is a fault and is
  // ignored, but the same number with another text, or another count, means a new answer and
  // silently drops the old pieces. Numbers outside 1 to the count are reported and do no harm to
  // the rest.
  for (const Case& one : std::vector<Case>{
           {"in any order", {"2|2|b|c", "1|2|a"}, {"ab|c"}, false},
           {"a part twice", {"1|2|a", "1|2|a", "2|2|b"}, {"ab"}, true},
           {"no such part", {"1|2|a", "3|2|c", "0|2|z", "2|2|b"}, {"ab"}, true},
           {"cut off, then another", {"1|2|old", "1|2|a", "2|2|b"}, {"ab"}, false},
           {"cut off, then one with other parts", {"1|3|old", "2|3|old", "1|2|a", "2|2|b"}, {"ab"}, false},
           {"a single one", {"1|1|a"}, {"a"}, false},
           {"no numbers", {"x|1|a", "1|99999999999|a", "1"}, {}, true}}) {
    SCOPED_TRACE(one.name);
    for (const char* part : one.parts) sdk_.OnEvent2(std::string("main|onForceClose|") + part);
    EXPECT_EQ(TakeHeard(), one.heard);
    // Taking the lines in each round keeps a fault of one case from counting for the next.
    const std::vector<std::string> lines = log.Take();
    EXPECT_EQ(std::ranges::any_of(lines, [](const std::string& line) { return line.starts_with("VPListener"); }),
              one.isFault);
  }
  EXPECT_TRUE(game_.Logged("VPListener parse error"));
}

TEST_F(SdkBridge, NoSecretReachesTheLog) {
  const std::string secret = "5ecret";
  // Puts the secret under a member one level down, as in {"value":{"email":"5ecret"}}, so that
  // masking has to look below the top.
  const auto json = [&](const char* member) {
    return R"({"value":{")" + std::string(member) + R"(":")" + secret + R"("}})";
  };
  sdk_.Initialize(PropertyBuilder(7, secret, secret).ExternalAccessToken(secret).ToJSON());
  sdk_.LoginByProviderSNS("FB", secret, secret, secret, Heard());
  sdk_.CheckOldMember(secret, secret, Heard());
  sdk_.Purchase("gems", true, "", secret, secret, Heard());
  sdk_.SendDownloadLog("1", 0, 0, 0, json("udid"));
  sdk_.Request("/p", secret, "GET", true, secret, Heard());
  for (const char* member : {"app_key", "access_token", "provider_user_srl", "passwd", "purchase_token", "receipt",
                             "signedData", "developer_payload", "device_id", "imei", "ci", "email"}) {
    sdk_.Request("/p", json(member), "GET", true, {}, Heard());
    // Here the JSON is a string within JSON, with its quotes escaped, so a look at the outer
    // members alone would miss the secret.
    sdk_.SendELK("x", R"([{"text":")" + std::string("{\\\"") + member + "\\\":\\\"" + secret + R"(\"}"}])");
    // Without any bars these two can't be read as messages, and the error told about them must not
    // quote them. Of the parts below, 1 of 2 is a proper one and 9 of 2 is not.
    sdk_.OnEvent(json(member));
    sdk_.OnEvent2(json(member));
    sdk_.OnEvent2("main|onLogin|1|2|" + json(member));
    sdk_.OnEvent2("main|onLogin|9|2|" + json(member));
  }
  // With a listener but no handler for the purchase, the receipt takes the way through
  // OnRetryPurchase, which writes to the log as well.
  sdk_.OnRetryPurchase.Add(&sdk_, [](const std::string&) {});
  sdk_.Purchase("gems", {});
  sdk_.OnEvent("main|onPurchase|" + json("purchase_token"));
  device_.Next("purchase", Answer::InParts);
  sdk_.Purchase("gems", Heard());
  game_.Step();
  // These two show that the error path and the masking were really reached; a log with nothing in
  // it would pass the checks after them.
  EXPECT_TRUE(game_.Logged("VPListener parse error"));
  EXPECT_TRUE(game_.Logged(R"("passwd":"***")"));
  EXPECT_FALSE(game_.Logged(secret));
  EXPECT_FALSE(game_.Logged("sample-"));
}

TEST_F(SdkBridge, PicturesAreScaledWithinALimit) {
  const std::uint8_t pixels[] = {0, 0, 0, 255, 255, 255, 255, 255};
  const Ref<Texture> source = Texture::Create(2, 1, pixels, true);
  // The width asked for is cut from 400 to 300 while the height stays 200, so the two sides are
  // limited separately and the proportions may change. Halfway between the black and the white
  // pixel the result is a mixture of about 0.5, and the outer columns keep the pure colours.
  const Ref<Texture> wide = VPPlugController::ScaleTexture(*source, 400, 200);
  EXPECT_EQ(wide->Width(), 300);
  EXPECT_EQ(wide->Height(), 200);
  EXPECT_NEAR(wide->PixelAt(150, 0).r, 0.5f, 0.01f);
  EXPECT_EQ(wide->PixelAt(0, 199).r, 0);
  EXPECT_EQ(wide->PixelAt(299, 0).r, 1);
}

TEST(SdkTrace, LaysJsonOutForReading) {
  EXPECT_EQ(VPUtils::ArrangeJSON(R"({"a":[1,2]})"), "{\n   \"a\":[\n      1,\n      2\n   ]\n}");
  EXPECT_EQ(VPUtils::ArrangeJSON(""), "");
  // A masked member loses its whole value, even if that is an object, while its neighbours stay
  // readable. Text that isn't JSON can't be searched for names, so nothing but its length is
  // shown.
  EXPECT_EQ(VPUtils::Masked(R"({"a":1,"token":{"b":2}})"), R"({"a":1,"token":"***"})");
  EXPECT_EQ(VPUtils::Masked("geheim"), "(6 characters)");
}
}  // namespace
